#pragma once

#include "ui/popups/popup_base.h"

/// The popup that asks a friend for an invitation to a private table. Argument: the friend's id.
class RequestTableComponent : public PopupBase {
 public:
  void CustomStart(const Value& friendId) override { friendId_ = friendId.As<int64_t>(); }

 private:
  void RequestTablePressed();

  int64_t friendId_ = -1;
};
