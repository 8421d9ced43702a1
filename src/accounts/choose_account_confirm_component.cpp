#include "accounts/choose_account_confirm_component.h"

#include <algorithm>

#include "accounts/connect_account_controller.h"
#include "core/localization_controller.h"
#include "core/typed_text.h"
#include "core/ui_tools.h"
#include "engine/input/button.h"
#include "engine/input/text_field.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<ChooseAccountConfirmComponent,
                          Field<&ChooseAccountConfirmComponent::txtSubtitle>,
                          Field<&ChooseAccountConfirmComponent::txtFooter>,
                          Field<&ChooseAccountConfirmComponent::CodeInput>,
                          Field<&ChooseAccountConfirmComponent::ConfirmButton>,
                          Tap<&ChooseAccountConfirmComponent::Confirmed>>;

namespace {
constexpr const char* confirmCode = "5273";

/// Returns name, level and chips. Profiles without a name can only be told apart by their chips.
std::vector<std::string> DescribeProfile(const Json& profile) {
  return {CleanName(profile.Get("nickname", "")), std::to_string(profile.Get<int>("level")),
          UITools::StringFormatCurrency(profile.Get<int64_t>("chips"))};
}
}  // namespace

void ChooseAccountConfirmComponent::OnCreate() {
  CodeInput->OnChange.Add(this, [this] { ConfirmButton->SetEnabled(IsCodeCorrect()); });
}
void ChooseAccountConfirmComponent::CustomStart(const Value& choice) {
  const auto argument = choice.As<Json>();
  const Json chosen = argument["choosenUserData"];
  const std::vector<Json>& users = argument["data"]["userObjects"].items();
  const auto other =
      std::ranges::find_if(users, [&, id = chosen.Get<int64_t>("userId")](const Json& one) {
        return one.Get<int64_t>("userId") != id;
      });
  std::vector<std::string> kept = DescribeProfile(chosen);
  kept.push_back(confirmCode);
  txtSubtitle->SetText(
      LocalizationController::Localize(*txtSubtitle, "confirmchoose_subtitle", kept));
  txtFooter->object().SetActive(other != users.end());
  if (other != users.end())
    txtFooter->SetText(LocalizationController::Localize(*txtFooter, "confirmchoose_footer",
                                                        DescribeProfile(*other)));
  confirmed_ = false;
  CodeInput->SetValue("");
  ConfirmButton->SetEnabled(false);
}

bool ChooseAccountConfirmComponent::IsCodeCorrect() const {
  return CodeInput->value() == confirmCode;
}
void ChooseAccountConfirmComponent::Confirmed() {
  if (!IsCodeCorrect()) return;
  confirmed_ = true;
  Close();
}
void ChooseAccountConfirmComponent::Closed() {
  ConnectAccountController::Instance().OnAccountChoosenConfirmed(confirmed_);
}
