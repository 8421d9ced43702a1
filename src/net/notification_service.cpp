#include "net/notification_service.h"

#include "net/user_game_info.h"

NotificationService::NotificationService() {
  On("GetNotifications", OnNotificationDataRecieved);
  On("DeleteNotification", OnNotificationDataDeleted);
  On("AcceptRequest", OnNotificationDataAccepted);
  On("ClaimNotificationReward", OnNotficationRewardClaimed);
  On("SendGift", OnNotficationSentGift);
  On("SendFriendRequest", OnNotficationFriendRequest);
}

int NotificationService::GetNotificationList() {
  const UserGameInfo& player = UserGameInfo::Instance();
  return Call("v1.0/notification/get-notifications.json",
              {{"token", player.token}, {"userId", player.userId}});
}
int NotificationService::DeleteNotification(int64_t notificationId) {
  const UserGameInfo& player = UserGameInfo::Instance();
  return Call(
      "v1.0/notification/delete-notification.json",
      {{"notificationId", notificationId}, {"token", player.token}, {"userId", player.userId}});
}
int NotificationService::AcceptRequest(int64_t notificationId) {
  const UserGameInfo& player = UserGameInfo::Instance();
  return Call(
      "v1.0/notification/accept-request.json",
      {{"notificationId", notificationId}, {"token", player.token}, {"userId", player.userId}},
      {.isTransaction = true});
}
int NotificationService::ClaimReward(int64_t notificationId) {
  return Call("v1.0/notification/claim-notification-reward.json",
              {{"notificationId", notificationId}}, {.isTransaction = true});
}
int NotificationService::SendFriendRequest(int64_t receiverUserId, const std::string& friendCode) {
  return Call("v1.0/notification/send-friend-request.json",
              {{"receiverUserId", receiverUserId}, {"referralCode", friendCode}},
              {.isTransaction = true});
}
int NotificationService::SendGameInvite(int64_t receiverUserId, int64_t gameId) {
  return Call("v1.0/notification/send-game-invite.json",
              {{"receiverUserId", receiverUserId},
               {"gameId", gameId},
               {"userId", UserGameInfo::Instance().userId}},
              {.needsReply = false});
}
int NotificationService::RequestGameInvite(int64_t receiverUserId, const std::string& gameId) {
  return Call("v1.0/notification/request-game-invite.json",
              {{"receiverUserId", receiverUserId},
               {"userId", UserGameInfo::Instance().userId},
               {"gameId", gameId}},
              {.needsReply = false});
}
int NotificationService::SendGift(int64_t receiverUserId, int64_t itemId, bool freeGift) {
  return Call("v1.0/notification/send-gift.json",
              {{"receiverUserId", receiverUserId}, {"itemId", itemId}, {"freeGift", freeGift}},
              {.isTransaction = true});
}
