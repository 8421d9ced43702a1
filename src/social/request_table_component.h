#pragma once

#include "ui/popups/popup_base.h"

/// Asks a friend, whose id is the argument, for an invitation to his private table.
class RequestTableComponent : public PopupBase {
 public:
  void CustomStart(const Value& friendId) override { friendId_ = friendId.As<int64_t>(); }

 private:
  void RequestTablePressed();

  int64_t friendId_ = -1;
};
