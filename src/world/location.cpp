#include "world/location.h"

#include "engine/base/enum.h"
#include "net/user_game_info.h"
#include "world/player_navigation_controller.h"
#include "world/saloon_game.h"

namespace {
std::optional<Location::LocationType> TypeOf(const Json& record) {
  const std::string name = record.Get("type", "UNKNOWN");
  for (const auto& [type, typeName] : enumTable<Location::LocationType>)
    if (!typeName.empty() && typeName == name) return type;
  return {};
}
}  // namespace

const SaloonGame* SaloonGame::Of(Type type) {
  for (const SaloonGame* game : All())
    if (std::ranges::count(game->types, type) > 0) return game;
  return nullptr;
}
std::vector<OpenTable> OpenTables() {
  std::vector<OpenTable> open;
  for (const SaloonGame* game : SaloonGame::All())
    if (game->tables) std::ranges::copy(game->tables(), std::back_inserter(open));
  return open;
}
std::vector<OpenTable> TablesToInviteTo() {
  std::vector<OpenTable> open = OpenTables();
  std::erase_if(open, [](const OpenTable& table) { return !table.hasSeat; });
  return open;
}
bool IsAtAnyOf(const std::vector<OpenTable>& tables, int64_t userId) {
  return std::ranges::any_of(
      tables, [=](const OpenTable& one) { return std::ranges::count(one.users, userId) > 0; });
}

bool Location::IsKnownType(const Json& record) {
  const std::optional<LocationType> type = TypeOf(record);
  if (type == LocationType::BLACKJACK_SALOON) return SaloonGame::Of(*type);
  if (!record.Has("uid") || type) return true;
  LogError("there is no type of saloon named " + record.Get("type", ""));
  return false;
}

Location::Location(const Json& record) : data(record) {
  if (!Parse(record)) Log(LogLevel::Warning, "Parsing failed.");
  checkLocationAccess();
}

bool Location::Parse(const Json& record) {
  if (!record.TryGet("uid", uid_)) {
    Log(LogLevel::Warning, "No unique ID defined in area location data.");
    return false;
  }
  record.TryGet("saloonId", saloonId_);
  const auto read = [&](const char* key, auto& to, const std::string& missing) {
    if (!record.TryGet(key, to)) Log(LogLevel::Warning, "No " + missing + " data.");
  };
  read("index", index_, "index defined in area location");
  read("name", name_, "name defined in area location");
  read("languageKeyName", languageKeyName_, "languageKeyName defined in area");
  type_ = TypeOf(record).value_or(LocationType::UNKNOWN);

  const Json tables = record["template"];
  if (!tables.IsObject() || type_ <= LocationType::STORE) return true;
  if (const SaloonGame* game = SaloonGame::Of(type_); game && game->readRules) {
    rules = game->readRules(tables);
  } else {
    pokerTemplate = MakeShared<PokerTemplate>(tables);
    rules = Shared<SaloonRules>(pokerTemplate.record());
  }
  return true;
}

void Location::SetAccessFlag(ACCESS_FLAG flag) {
  if (flag == accessFlag_) return;
  accessFlag_ = flag;
  Updated("access");
}

bool Location::checkLocationAccess() {
  using enum ACCESS_FLAG;
  const ACCESS_FLAG before = accessFlag_;
  const LocationState* state = PlayerNavigationController::Instance().getLocationState(saloonId_);
  locationState = state ? std::optional(*state) : std::nullopt;
  if (state)
    SetAccessFlag(state->state == LocationState::StateTypes::MAINTENANCE ? NO_ACCES_MAINTENANCE
                                                                         : NO_ACCES_COMINGSOON);
  else if (accessFlag_ != FULL_ACCESS)  // an open saloon stays open
    SetAccessFlag(UserGameInfo::Instance().CheckUnlockStatusLocation(reqLevel(), saloonId_)
                      ? FULL_ACCESS
                      : NO_ACCESS);
  return accessFlag_ != before;
}

int Location::reqLevel() const { return rules ? rules->level : 0; }
int Location::unlockPrice() const { return rules ? rules->unlockPrice : 0; }
std::string Location::description() const { return rules ? rules->description : ""; }
SaloonFacts Location::facts() const {
  return {.type = EnumName(type_),
          .name = name_,
          .uid = uid_,
          .templateId = std::to_string(rules ? rules->worldTemplateId : 0),
          .badge = pokerTemplate ? pokerTemplate->badge : ""};
}

std::string Location::typeKey() const {
  return pokerTemplate ? pokerTemplate->languageKeyDescription : description();
}

namespace {
/// Returns the smallest amount, or 0 for an empty list. A 0 in front of other amounts is ignored.
int64_t LowestAmount(const auto& list, auto amount) {
  int64_t least = 0;
  for (const auto& one : list)
    if (least == 0 || one.*amount < least) least = one.*amount;
  return least;
}
int64_t HighestAmount(const auto& list, auto amount) {
  int64_t most = 0;
  for (const auto& one : list)
    if (most == 0 || one.*amount > most) most = one.*amount;
  return most;
}
}  // namespace

int64_t Location::spinPlayMinBuyin() const {
  return pokerTemplate ? LowestAmount(pokerTemplate->spinAndPlayConfigs, &SpinAndPlayConfig::buyin)
                       : 0;
}
int64_t Location::spinPlayMaxBuyin() const {
  return pokerTemplate ? HighestAmount(pokerTemplate->spinAndPlayConfigs, &SpinAndPlayConfig::buyin)
                       : 0;
}

std::optional<Blind> Location::getBlindByTypeAndLevel(int type, int level) const {
  if (!pokerTemplate) return Blind();
  for (const Blind& blind : pokerTemplate->blindLevels)
    if (blind.type == type && blind.level == level) return blind;
  return {};
}
int64_t Location::getPrize(int place) const {
  if (!pokerTemplate) return 0;
  for (const Prize& prize : pokerTemplate->prizeDistribution)
    if (prize.place == place) return prize.prize;
  return 0;
}
