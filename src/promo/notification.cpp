#include "promo/notification.h"

#include "core/typed_text.h"
#include "engine/base/text.h"
#include "engine/data/records.h"
#include "engine/text/font.h"
#include "engine/text/language.h"
#include "net/time_manager.h"

namespace {
void Replace(std::string& text, const std::string& mark, const std::string& value) {
  for (size_t place = 0; (place = text.find(mark, place)) != text.npos; place += value.size())
    text.replace(place, mark.size(), value);
}
/// Takes the first letters of a name, because a long one would shrink the line that contains it.
void ReadShortName(const Json& from, std::string_view member, std::string& to) {
  constexpr size_t maxLetters = 20;
  if (from.TryGet(member, to)) to = ToUtf8(ToUtf32(CleanText(to)).substr(0, maxLetters));
}
}  // namespace

Notification::Notification(const Json& data) {
  data.TryGet("notificationId", notificationId);
  data.TryGet("senderUserId", senderUserId);
  data.TryGet("receiverUserId", receiverUserId);
  data.TryGet("message", message);
  if (data.TryGet("type", type)) type = Lower(type);
  data.TryGet("status", status);
  data.TryGet("title", title);
  data.TryGet("key", key);
  data.TryGet("languageKeyTitle", languageKeyTitle);
  data.TryGet("languageKeyMessage", languageKeyMessage);
  time = data["time"].AsNumber<double>().value_or(time);

  // If two members set the same field, the later one wins.
  const Json params = data["params"], request = data["request"];
  ReadShortName(params, "name", name);
  ReadShortName(params, "user_name", userName);
  ReadShortName(params, "sender_name", senderName);
  ReadShortName(params, "team_name", teamName);
  params.TryGet("item_name", itemName);
  params.TryGet("avatar_image_url", avatarImageUrl);
  params.TryGet("avatar_image_id", avatarImageId);
  params.TryGet("team_id", teamId);
  params.TryGet("teamId", teamId);
  if (params.Has("order_id")) orderId = std::to_string(params["order_id"].As<int64_t>());
  params.TryGet("score", ownScore);
  params.TryGet("rank", ownRank);
  params.TryGet("position", ownRank);
  params.TryGet("trophy_key", trophyKey);
  params.TryGet("area_name", areaName);
  params.TryGet("area_name_language_key", languageKeyAreaName);
  params.TryGet("game_type", gameType);
  params.TryGet("game_type_language_key", languageKeyGameType);
  winners = ReadRecords<LbPlayerData>(params["top3"]);
  params.TryGet("goldPrize", bwGoldPrize);
  params.TryGet("chipsPrize", bwChipsPrize);
  params.TryGet("locationName", bwLocationName);
  params.TryGet("languageKeyLocationName", languageKeyLocationName);
  params.TryGet("gameId", gameId);
  request.TryGet("gameId", gameId);
  request.TryGet("privacyLevel", gamePrivacyLevel);
  request.TryGet("itemId", itemId);
  request.TryGet("locationId", locationId);
  request.TryGet("type", notificationType);

  Replace(message, "[user_name]", userName);
  Replace(message, "[item_name]", itemName);
  Replace(message, "[area_name]", areaName);
  Replace(message, "[trophy_key]", trophyKey);
  Replace(message, "[order_id]", orderId);
}

int64_t Notification::Age() const {
  return RoundToEven(float(TimeManager::Instance().serverTime() - time) / 1000);
}

std::string Notification::TextOf(const std::string& textKey) const {
  std::string text = textKey.empty() ? "" : Translate(textKey);
  Replace(text, "[user_name]", WithOwnDirection(userName));
  Replace(text, "[item_name]", itemName);
  Replace(text, "[area_name]",
          languageKeyAreaName.empty() ? areaName : Translate(languageKeyAreaName));
  Replace(text, "[trophy_key]", trophyKey);
  Replace(text, "[order_id]", orderId);
  Replace(text, "[team_name]", WithOwnDirection(teamName));
  Replace(text, "[sender_name]", WithOwnDirection(senderName));
  return text;
}
