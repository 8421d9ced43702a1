#include "promo/notification.h"

#include <charconv>

#include "core/typed_text.h"
#include "engine/base/text.h"
#include "engine/data/records.h"
#include "engine/text/language.h"
#include "net/time_manager.h"

namespace {
/// Reads a time, which the backend sends as text.
double TimeOf(const Json& value) {
  if (value.IsNumber()) return value.As<double>();
  const std::string text = value.As<std::string>();
  double time = -1;
  std::from_chars(text.data(), text.data() + text.size(), time);
  return time;
}
void Replace(std::string& text, const std::string& mark, const std::string& value) {
  for (size_t place = 0; (place = text.find(mark, place)) != text.npos; place += value.size())
    text.replace(place, mark.size(), value);
}
/// Takes the first letters of a name, because a long one would shrink the line that contains it.
void TakeName(const Json& from, std::string_view member, std::string& to) {
  constexpr size_t mostLetters = 20;
  if (from.Take(member, to)) to = FromLetters(Letters(TypedText(to)).substr(0, mostLetters));
}
}  // namespace

Notification::Notification(const Json& data) {
  data.Take("notificationId", notificationId);
  data.Take("senderUserId", senderUserId);
  data.Take("receiverUserId", receiverUserId);
  data.Take("message", message);
  data.Take("type", type);
  data.Take("status", status);
  data.Take("title", title);
  data.Take("key", key);
  data.Take("languageKeyTitle", languageKeyTitle);
  data.Take("languageKeyMessage", languageKeyMessage);
  if (data.Has("time")) time = TimeOf(data["time"]);

  // If two members set the same field, the later one wins.
  const Json params = data["params"], request = data["request"];
  TakeName(params, "name", name);
  TakeName(params, "user_name", userName);
  TakeName(params, "sender_name", senderName);
  TakeName(params, "team_name", teamName);
  params.Take("item_name", itemName);
  params.Take("avatar_image_url", avatarImageUrl);
  params.Take("avatar_image_id", avatarImageId);
  params.Take("team_id", teamId);
  params.Take("teamId", teamId);
  if (params.Has("order_id")) orderId = std::to_string(params["order_id"].As<int64_t>());
  params.Take("score", ownScore);
  params.Take("rank", ownRank);
  params.Take("position", ownRank);
  params.Take("trophy_key", trophyKey);
  params.Take("area_name", areaName);
  params.Take("area_name_language_key", languageKeyAreaName);
  params.Take("game_type", gameType);
  params.Take("game_type_language_key", languageKeyGameType);
  winners = ReadRecords<LbPlayerData>(params["top3"]);
  params.Take("goldPrize", bwGoldPrize);
  params.Take("chipsPrize", bwChipsPrize);
  params.Take("locationName", bwLocationName);
  params.Take("languageKeyLocationName", languageKeyLocationName);
  params.Take("gameId", gameId);
  request.Take("gameId", gameId);
  request.Take("privacyLevel", gamePrivacyLevel);
  request.Take("itemId", itemId);
  request.Take("locationId", locationId);
  request.Take("type", notificationType);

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
  Replace(text, "[user_name]", userName);
  Replace(text, "[item_name]", itemName);
  Replace(text, "[area_name]",
          languageKeyAreaName.empty() ? areaName : Translate(languageKeyAreaName));
  Replace(text, "[trophy_key]", trophyKey);
  Replace(text, "[order_id]", orderId);
  Replace(text, "[team_name]", teamName);
  Replace(text, "[sender_name]", senderName);
  return text;
}
