#pragma once

#include <string>

#include "ui/popups/popup_base.h"

class Label;

/// The popup that reports a player for bad behaviour. Argument: {"userId": 5, "nickName": "Ann"}.
class ReportPlayer : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;

 private:
  void CallReportService(std::string reason);

  Ref<Label> subTitleText;
  int64_t userId_ = -1;
};

/// The popup that reports an offensive name. Argument: the player's id.
class ReportUsernameView : public PopupBase {
 public:
  void CustomStart(const Value& userId) override { userId_ = userId.As<int64_t>(); }

 private:
  void OnReport();

  int64_t userId_ = -1;
};
