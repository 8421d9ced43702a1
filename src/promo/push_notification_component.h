#pragma once

#include "ui/popups/popup_base.h"

class Label;

/// Asks for permission to send push notifications.
class PushNotificationComponent : public PopupBase {
 public:
  bool CustomCheck(const Value& argument) override;
  void SetMessage(int messageId);  // 1: about free chips, 2: tournaments, 3: offers

 private:
  void YesPressed();

  Ref<Label> Message;
};
