#pragma once

#include "engine/scene/manager.h"

/// The player's inbox, which is not shown yet.
class NotificationsController : public Manager<NotificationsController> {
 public:
  void ClearNotificationBadge() {}
  int totalMessages() const { return 0; }  // that he has not seen
  void CheckForImportantMessages() {}
};
