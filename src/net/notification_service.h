#pragma once

#include "net/base_service.h"

/// Backend calls for the inbox: notifications, invitations and gifts.
class NotificationService : public BaseService {
 public:
  NotificationService();

  Event<Json> OnNotificationDataRecieved;
  Event<Json> OnNotificationDataDeleted;
  Event<int, Json> OnNotificationDataAccepted;
  Event<int, Json> OnNotficationRewardClaimed;
  Event<Json> OnNotficationSentGift;
  Event<Json> OnNotficationFriendRequest;

  int GetNotificationList();
  int DeleteNotification(int64_t notificationId);
  int AcceptRequest(int64_t notificationId);
  int ClaimReward(int64_t notificationId);
  int SendFriendRequest(int64_t receiverUserId, const std::string& friendCode);
  int SendGameInvite(int64_t receiverUserId, int64_t gameId);
  int RequestGameInvite(int64_t receiverUserId, const std::string& gameId);
  int SendGift(int64_t receiverUserId, int64_t itemId, bool freeGift);
};
