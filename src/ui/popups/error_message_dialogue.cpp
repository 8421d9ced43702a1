#include "ui/popups/error_message_dialogue.h"

#include <utility>

#include "engine/input/button.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<
    ErrorMessageDialogue, Field<&ErrorMessageDialogue::titleLabel>,
    Field<&ErrorMessageDialogue::messageLabel>, Field<&ErrorMessageDialogue::messageLabel2>,
    Field<&ErrorMessageDialogue::buttonLabel>, Field<&ErrorMessageDialogue::headerSprite>,
    Field<&ErrorMessageDialogue::closeButton>, Field<&ErrorMessageDialogue::applyButton>,
    Field<&ErrorMessageDialogue::backgroundBlocker>, Tap<&ErrorMessageDialogue::ButtonPressed>,
    Tap<&ErrorMessageDialogue::CloseButtonPressed>>;

void ErrorMessageDialogue::Init(ErrorMessageDialogueSettings settings) {
  dialogueSettings_ = std::move(settings);
  const ErrorMessageDialogueSettings& now = dialogueSettings_;
  titleLabel->SetKey(now.titleText);
  messageLabel->SetKey(now.messageText);
  messageLabel2->SetKey(now.messageText2);
  buttonLabel->SetKey(now.buttonText);
  headerSprite->color = now.headerColor;
  applyButton->SetGlow(now.buttonColor);
  closeButton->object().SetActive(now.hasCloseButton);
  applyButton->object().SetActive(now.hasApplyButton);
  backgroundBlocker->SetActive(now.backgroundBlocker);
  messageLabel2->object().SetActive(!now.messageText2.empty());
}

void ErrorMessageDialogue::OnConnectionRestored() {
  if (dialogueSettings_.callbackOnRestore) ButtonPressed();
  else if (dialogueSettings_.closeOnRestore) CloseButtonPressed();
}
void ErrorMessageDialogue::ButtonPressed() {
  const Callback<> callback = dialogueSettings_.callback;  // a copy: it may show another message
  if (dialogueSettings_.closeOnButtonPress) CloseButtonPressed();
  callback();
}
void ErrorMessageDialogue::CloseButtonPressed() { object().SetActive(false); }
