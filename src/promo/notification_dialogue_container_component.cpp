#include "promo/notification_dialogue_container_component.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "core/top_bar_controller.h"
#include "engine/input/scroll_view.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"
#include "promo/notification_info_component.h"
#include "promo/notifications_controller.h"

template class ClassTable<NotificationDialogueContainerComponent,
                          Field<&NotificationDialogueContainerComponent::MessageInfo>,
                          Field<&NotificationDialogueContainerComponent::MessageGrid>,
                          Field<&NotificationDialogueContainerComponent::List>,
                          Field<&NotificationDialogueContainerComponent::Count>,
                          Field<&NotificationDialogueContainerComponent::Nothing>,
                          Field<&NotificationDialogueContainerComponent::TotalMessagesLabel>,
                          Tap<&NotificationDialogueContainerComponent::ClosePressed>>;

namespace {
int64_t InboxIdOf(const Shared<Notification>& one) { return one->notificationId; }
}  // namespace

void NotificationDialogueContainerComponent::OnCreate() {
  TopBarController::Instance().OnNotificationUpdateEvent.Add(this,
                                                             [this](int) { UpdateMessageInfo(); });
  UserGameInfo::Instance().OnLanguageChanged.Add(
      this, &NotificationDialogueContainerComponent::UpdateMessageInfo);
}
void NotificationDialogueContainerComponent::OnEnable() {
  UpdateMessageInfo();
  List->ToStart();
  TopBarController::Instance().OnNotificationIconUpdate(0);
}

/// A message keeps its row, because the row may be waiting for an answer.
void NotificationDialogueContainerComponent::UpdateMessageInfo() {
  if (!object().Active()) return;
  const std::vector<Shared<Notification>> all =
      NotificationsController::Instance().GetNotificationList();
  std::map<int64_t, Ref<NotificationInfoComponent>> rows;
  for (const auto& row : MessageInfo.Shown()) rows[row->notificationId()] = row;
  for (const auto& [id, row] : rows) {
    const bool isThere = std::ranges::count(all, id, &InboxIdOf) > 0;
    if (!isThere && !row->IsWaiting()) row->object().SetActive(false);
  }
  int place = 0;
  for (const Shared<Notification>& one : all | std::views::reverse) {
    const auto known = rows.find(one->notificationId);
    NotificationInfoComponent& row = known == rows.end() ? MessageInfo.Next() : *known->second;
    row.object().name = "Message: " + std::to_string(one->notificationId);
    row.UpdateInfo(one);
    row.object().SetIndexInParent(size_t(place++));
    row.object().SetActive(true);
  }
  MessageGrid->Layout();
  TotalMessagesLabel->SetText(std::to_string(all.size()));
  Count->SetActive(!all.empty());
  Nothing->SetActive(all.empty());
}
