#include "accounts/connect_to_face_book_dialogue.h"

#include "accounts/connect_account_controller.h"
#include "core/localization_controller.h"
#include "core/ui_tools.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"

template class ClassTable<ConnectToFaceBookDialogue,
                          Field<&ConnectToFaceBookDialogue::fbBonusAmountLabel>,
                          Tap<&ConnectToFaceBookDialogue::ConnectPressed>>;

void ConnectToFaceBookDialogue::CustomStart(const Value&) {
  const std::string bonus =
      UITools::StringFormatCurrencyWithoutSymbol(UserGameInfo::Instance().faceBookBonusChips);
  fbBonusAmountLabel->SetText(
      LocalizationController::Localize(*fbBonusAmountLabel, "connectfb_content1", {bonus}));
}
void ConnectToFaceBookDialogue::ConnectPressed() {
  ConnectAccountController::Instance().ConnectFacebook("ConnectToFacebookPopup");
  Close();
}
