#include "poker/table/poker_player.h"

#include <utility>

#include "core/typed_text.h"
#include "engine/base/log.h"
#include "engine/data/records.h"

void PokerPlayer::ParseDict(const Json& record) {
  playerData = record["playerData"];
  if (!playerData.IsObject()) return LogError("a player without data was skipped");

  record.TryGet("phpId", phpId);
  for (const char* key : {"index", "seatId"})
    if (record.TryGet(key, seatId)) seatIndex = seatId;
  record.TryGet("user_id", userId);
  record.TryGet("player_name", playerName);
  record.TryGet("gametype", gameType);
  record.TryGet("type", type);
  record.TryGet("chips", chips);
  record.TryGet("chipsDeducted", chipsDeducted);
  record.TryGet("isBot", isBot);
  record.TryGet("autoTopoffBank", autoTopoffBank);
  record.TryGet("hascards", hasCards);
  record.TryGet("isAway", isAway);
  record.TryGet("isInRebuyMode", isInRebuyMode);
  record.TryGet("chipsBroughtToTable", chipsBroughtToTable);
  if (record.Has("playerCards")) playerCards = ReadCards(record["playerCards"]);
  record.TryGet("handbetamount", handBetAmount);

  playerData.TryGet("facebookId", facebookId);
  playerData.TryGet("dsvId", playerDsvId);
  playerData.TryGet("level", playerLevel);
  playerData.TryGet("chipsBank", chipsBank);
  playerNickname = CleanName(playerData.Get("nickname", playerNickname));
  playerData.TryGet("email", playerEmail);
  playerData.TryGet("gender", playerGender);
  playerData.TryGet("firstname", playerFirstName);
  playerData.TryGet("lastname", playerLastName);
  playerData.TryGet("looks", playerLooks);
  playerData.TryGet("avatarUrl", avatarUrl);
  if (playerData.Has("isElite")) isElite = playerData["isElite"].As<double>() > 0;
  if (const Json list = playerData["consumables"]) consumables = ReadRecords<ConsumableData>(list);
  if (!avatarUrl.empty() && avatarUrl.find("http") == avatarUrl.npos)
    avatarUrl = "https://" + avatarUrl;
  playerData.TryGet("badgeData", badgeData);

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
