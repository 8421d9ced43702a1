#include "blackjack/blackjack_records.h"

#include <algorithm>
#include <stdexcept>

#include "core/typed_text.h"
#include "engine/data/records.h"

namespace {
constexpr int maxHands = 4;  // the table has no places for more

Json RequireField(const Json& record, std::string_view name) {
  const Json member = record[name];
  if (!member) throw std::runtime_error("the room's message has no " + std::string(name));
  return member;
}
template <class T>
T RequireField(const Json& record, std::string_view name) {
  return RequireField(record, name).As<T>();
}
}  // namespace

BlackjackHandData::BlackjackHandData(const Json& record)
    : id(std::clamp(RequireField<int>(record, "id"), 0, maxHands)),
      blackjack(RequireField<bool>(record, "blackjack")),
      amountWon(RequireField<int64_t>(record, "amountWon")),
      amountBet(RequireField<int64_t>(record, "amountBet")),
      busted(RequireField<bool>(record, "busted")),
      xpWon(RequireField<int64_t>(record, "xpWon")),
      handValues(ReadValues<int>(RequireField(record, "handValues"))),
      cards(ReadCards(record["cards"])) {
  for (const Json& values : record["handValuesPerCard"].items())
    handValuesPerIndex.push_back(ReadValues<int>(values));
}
std::string HandValueText(const std::vector<int>& values) {
  if (values.empty()) return "";
  return std::to_string(values[0] > 21 && values.size() > 1 ? values[1] : values[0]);
}

BlackjackPlayerData::BlackjackPlayerData(const Json& record)
    : index(RequireField<int>(record, "index")),
      userId(RequireField<int64_t>(record, "userId")),
      chosenBetConfig(record.Get("chosenBetConfig", -1)),
      currentChips(record.Get<int64_t>("currentChips", -1)) {
  const Json player = RequireField(record, "playerData"), looks = RequireField(player, "looks");
  playerLevel = RequireField<int>(player, "level");
  playerGender = RequireField<std::string>(player, "gender");
  playerNickname = CleanName(RequireField<std::string>(player, "nickname"));
  playerShirtId = RequireField<int64_t>(looks, "shirtId");
  playerHatId = RequireField<int64_t>(looks, "hatId");
  playerPinId = RequireField<int64_t>(looks, "pinId");
  if (const Json round = record["initData"])
    bjHands = ReadRecords<BlackjackHandData>(RequireField(round, "hands"));
}

AskBetData::AskBetData(const Json& record)
    : bets(ReadValues<int64_t>(RequireField(record, "bets"))) {}
InitRoundData::InitRoundData(const Json& record)
    : playerHand(RequireField(record, "playerHand")),
      dealerHand(RequireField(record, "dealerHand")) {}
NextDecisionData::NextDecisionData(const Json& record)
    : handId(RequireField<int>(record, "handId")),
      betValue(RequireField<int64_t>(record, "handValue")) {
  for (const char* word : {UserDecision::ACTION_HIT, UserDecision::ACTION_STAND,
                           UserDecision::ACTION_DOUBLE, UserDecision::ACTION_SPLIT})
    if (RequireField<bool>(record, word)) options.emplace_back(word);
}
NewHandData::NewHandData(const Json& record) : newHand(RequireField(record, "newHand")) {}
PlayerActionSplitData::PlayerActionSplitData(const Json& record)
    : hand1(RequireField(record, "hand1")), hand2(RequireField(record, "hand2")) {}
EndRoundData::EndRoundData(const Json& record)
    : hands(ReadRecords<BlackjackHandData>(RequireField(record, "hands"))) {}
