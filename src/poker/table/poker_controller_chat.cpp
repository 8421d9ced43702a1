#include "analytics/analytics_handler.h"
#include "core/q_config.h"
#include "net/user_game_info.h"
#include "poker/table/poker_client_server_service_component.h"
#include "poker/table/poker_controller.h"
#include "poker/view/chat_data_config.h"
#include "progress/achievements_controller.h"
#include "world/region.h"

// The player's chat and looks.

void PokerController::HandleOnPlayerChat(ChatMessageData message) {
  if (IsInRoom()) client_->SendEmotionMessage(message.chatId, message.type, playerSeatIndex);
  ReportChat(message.chatId);
}
void PokerController::HandleOnPlayerFreeChat(std::string message) {
  ReportChat("FREE_CHAT");
  client_->SendFreeChatMessage(message, playerSeatIndex);
}
void PokerController::ReportChat(const std::string& chatId) {
  AnalyticsHandler::Instance().DeltaChatEvent(location->facts(), chatId);
}
void PokerController::SendAppearance() {
  const UserGameInfo& player = UserGameInfo::Instance();
  client_->UpdateAppearance(player.hatId(), player.shirtId(), player.buttonId(), playerSeatIndex);
}

// The other players' chat and looks, XP and perks.

void PokerController::Q_OnPlayerEmotionEvent(Json payload) {
  const auto type = ParseEnum<ChatMessageData::ChatType>(payload.Get("chatType", ""));
  if (!type) return LogError("client does not support this chat");
  const auto said = ChatDataConfig::getChatMessageDataFor(*type, payload.Get("chatId", ""));
  if (said)
    OnPlayerChatRecieved(payload.Get<int64_t>("userId"), *said, payload.Get<int>("seatIndex"),
                         payload.Get("nickname", ""));
}
void PokerController::Q_OnPublicNotificationSendEvent(Json payload) {
  OnPublicNotificationReceived(PublicNotificationData(payload));
}
void PokerController::Q_OnPlayerIsBackEvent(Json payload) {
  OnPlayerIsBack(PokerPlayerAwayData(payload));
}
void PokerController::Q_OnGainedXpEvent(Json payload) { OnGainedXp(XpData(payload)); }
void PokerController::OnAddXpEvent(Json payload) { OnAddXp(PokerAddXpData(payload)); }
void PokerController::OnPerkStatusEvent(Json payload) { OnPerkStatus(PokerPerks(payload)); }
void PokerController::OnAchievementUpdateEvent(Json payload) {
  AchievementsController::Instance().addProgressions(payload["progressList"]);
}
void PokerController::Q_OnConsumableUpdateEvent(Json payload) {
  OnConsumableUpdate(ConsumablesData(payload));
}
void PokerController::OnAppearaceChangedEvent(Json payload) {
  OnProcessAppearanceChanged(AppearanceUpdateData(payload));
}
