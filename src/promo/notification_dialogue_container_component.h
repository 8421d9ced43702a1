#pragma once

#include "engine/scene/pool.h"
#include "ui/popups/popup_base.h"

class Label;
class NotificationInfoComponent;
class ScrollView;
class Table;

/// The inbox popup, newest message first.
class NotificationDialogueContainerComponent : public PopupBase {
 public:
  void UpdateMessageInfo();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void ClosePressed() { Close(); }

  Pool<NotificationInfoComponent> MessageInfo;
  Ref<ScrollView> List;
  Ref<Table> MessageGrid;
  Ref<Object> Count, Nothing;
  Ref<Label> TotalMessagesLabel;
};
