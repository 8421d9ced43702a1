#include "blackjack/blackjack_records.h"

#include <algorithm>
#include <stdexcept>

#include "core/typed_text.h"
#include "engine/data/records.h"

namespace {
constexpr int mostHands = 4;  // the table has no places for more

Json Needed(const Json& record, std::string_view name) {
  const Json member = record[name];
  if (!member) throw std::runtime_error("the room's message has no " + std::string(name));
  return member;
}
template <class T>
T Needed(const Json& record, std::string_view name) {
  return Needed(record, name).As<T>();
}
}  // namespace

BlackjackHandData::BlackjackHandData(const Json& record)
    : id(std::clamp(Needed<int>(record, "id"), 0, mostHands)),
      blackjack(Needed<bool>(record, "blackjack")),
      amountWon(Needed<int64_t>(record, "amountWon")),
      amountBet(Needed<int64_t>(record, "amountBet")),
      busted(Needed<bool>(record, "busted")),
      xpWon(Needed<int64_t>(record, "xpWon")),
      handValues(ReadValues<int>(Needed(record, "handValues"))),
      cards(ReadCards(record["cards"])) {
  for (const Json& values : record["handValuesPerCard"].items())
    handValuesPerIndex.push_back(ReadValues<int>(values));
}
std::string HandValueText(const std::vector<int>& values) {
  if (values.empty()) return "";
  return std::to_string(values[0] > 21 && values.size() > 1 ? values[1] : values[0]);
}

BlackjackPlayerData::BlackjackPlayerData(const Json& record)
    : index(Needed<int>(record, "index")),
      userId(Needed<int64_t>(record, "userId")),
      chosenBetConfig(record.Get("chosenBetConfig", -1)),
      currentChips(record.Get<int64_t>("currentChips", -1)) {
  const Json player = Needed(record, "playerData"), looks = Needed(player, "looks");
  playerLevel = Needed<int>(player, "level");
  playerGender = Needed<std::string>(player, "gender");
  playerNickname = ShownName(Needed<std::string>(player, "nickname"));
  playerShirtId = Needed<int64_t>(looks, "shirtId");
  playerHatId = Needed<int64_t>(looks, "hatId");
  playerPinId = Needed<int64_t>(looks, "pinId");
  if (const Json round = record["initData"])
    bjHands = ReadRecords<BlackjackHandData>(Needed(round, "hands"));
}

AskBetData::AskBetData(const Json& record) : bets(ReadValues<int64_t>(Needed(record, "bets"))) {}
InitRoundData::InitRoundData(const Json& record)
    : playerHand(Needed(record, "playerHand")), dealerHand(Needed(record, "dealerHand")) {}
NextDecisionData::NextDecisionData(const Json& record)
    : handId(Needed<int>(record, "handId")), betValue(Needed<int64_t>(record, "handValue")) {
  for (const char* word : {UserDecision::ACTION_HIT, UserDecision::ACTION_STAND,
                           UserDecision::ACTION_DOUBLE, UserDecision::ACTION_SPLIT})
    if (Needed<bool>(record, word)) options.emplace_back(word);
}
NewHandData::NewHandData(const Json& record) : newHand(Needed(record, "newHand")) {}
PlayerActionSplitData::PlayerActionSplitData(const Json& record)
    : hand1(Needed(record, "hand1")), hand2(Needed(record, "hand2")) {}
EndRoundData::EndRoundData(const Json& record)
    : hands(ReadRecords<BlackjackHandData>(Needed(record, "hands"))) {}
