#include "poker/table/poker_player.h"

#include <utility>

#include "core/typed_text.h"
#include "engine/base/log.h"
#include "engine/data/records.h"

void PokerPlayer::ParseDict(const Json& record) {
  playerData = record["playerData"];
  if (!playerData.IsObject()) return LogError("a player without data was skipped");

  const auto read = [&](const char* key, auto& to) { record.TryGet(key, to); };
  read("phpId", phpId);
  for (const char* key : {"index", "seatId"})
    if (record.TryGet(key, seatId)) seatIndex = seatId;
  read("user_id", userId);
  read("player_name", playerName);
  read("gametype", gameType);
  read("type", type);
  read("chips", chips);
  read("chipsDeducted", chipsDeducted);
  read("isBot", isBot);
  read("autoTopoffBank", autoTopoffBank);
  read("hascards", hasCards);
  read("isAway", isAway);
  read("isInRebuyMode", isInRebuyMode);
  read("chipsBroughtToTable", chipsBroughtToTable);
  if (record.Has("playerCards")) playerCards = ReadCards(record["playerCards"]);
  read("handbetamount", handBetAmount);

  const auto readData = [&](const char* key, auto& to) { playerData.TryGet(key, to); };
  readData("facebookId", facebookId);
  readData("dsvId", playerDsvId);
  readData("level", playerLevel);
  readData("chipsBank", chipsBank);
  playerNickname = CleanName(playerData.Get("nickname", playerNickname));
  readData("email", playerEmail);
  readData("gender", playerGender);
  readData("firstname", playerFirstName);
  readData("lastname", playerLastName);
  readData("looks", playerLooks);
  readData("avatarUrl", avatarUrl);
  if (playerData.Has("isElite")) isElite = playerData["isElite"].As<double>() > 0;
  if (const Json list = playerData["consumables"]) consumables = ReadRecords<ConsumableData>(list);
  if (!avatarUrl.empty() && avatarUrl.find("http") == avatarUrl.npos)
    avatarUrl = "https://" + avatarUrl;
  readData("badgeData", badgeData);

  playerHatId = playerLooks.Get<int64_t>("hatId", -1);
  playerShirtId = playerLooks.Get<int64_t>("shirtId", -1);
  playerPinId = playerLooks.Get<int64_t>("pinId", -1);
}

std::vector<PokerPlayer> ReadPlayers(const Json& records) {
  std::vector<PokerPlayer> players;
  for (const Json& record : records.items())
    if (PokerPlayer player(record); player.playerData.IsObject())
      players.push_back(std::move(player));
  return players;
}
