#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "promo/notification.h"

/// The player's inbox as the backend keeps it: gifts, requests, invitations, results, receipts. It
/// counts what he has not seen, and announces what is new.
class NotificationsController : public Manager<NotificationsController> {
 public:
  /// Oldest first. No id is in it twice. Empty until the backend has answered.
  const std::vector<Shared<Notification>>& GetNotificationList() const { return list_; }

  // What the player does with an entry. Both give the id of the call.
  int AcceptRequest(int64_t notificationId);
  int DeleteNotification(int64_t notificationId);  // from the list at once
  void RemoveLocalNotification(int64_t notificationId);
  void DeleteInvitations(const std::string& gameId);  // he is on his way to that table

  // Only what was marked as seen counts as seen, in later runs too.
  int totalMessages() const;  // that he has not seen
  bool IsNotificationSeen(int64_t notificationId) const;
  void SaveNotificationSeen(int64_t notificationId);
  void ClearNotificationBadge() {}  // of the game's icon, which has none here
  void ShowDeals();

  /// Offers the prizes of Big Wins that have ended, now or as soon as the list is there.
  void CheckForImportantMessages();

  // Announcements. As long as nobody listens, a message of the client's own shows for a moment and
  // news from the backend don't.
  Event<Shared<Notification>> OnShowPopup;
  void showMessage(const Shared<Notification>& notification);
  Event<bool> OnHoldPopup;  // true: they have to wait
  void HoldNotificationPopup(bool hold) { OnHoldPopup(hold); }

 private:
  void OnCreate() override;
  void OnNotificationDataRecieved(Json reply);
  void FetchAgain();
  void OnNotificationDataAccepted(int callId, Json reply);
  void OnNotificationDataDeleted(Json reply);
  void Add(const Json& entry);
  void Announce();
  void Publish();
  void ShowForAMoment(const Notification& notification);

  std::vector<Shared<Notification>> list_;
  bool isListThere_ = false;
  bool isCheckDue_ = false;  // for prizes, with the first list
  int prevTotalMessages_ = 0;
  Ref<Object> message_;
};
