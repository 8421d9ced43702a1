#pragma once

#include <vector>

#include "engine/data/json.h"
#include "ui/popups/popup_base.h"

class ChooseAccountSelectionButton;

/// Opens when a newly connected login already belongs to another profile: the player must choose
/// which of the two to keep. Its argument is the backend's answer.
class ChooseAccountPopup : public PopupBase {
 public:
  void CustomStart(const Value& reply) override;

 private:
  void OnCreate() override;
  void Choose(size_t place);
  void ContinuePressed();
  void OnConfirmResponse(bool confirmed);

  std::vector<Ref<ChooseAccountSelectionButton>> profiles;
  Json data_, chosen_;
};
