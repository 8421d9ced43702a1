#include "world/confirm_join_game_dialogue.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "world/player_navigation_controller.h"

template class ClassTable<ConfirmJoinGameDialogue, Field<&ConfirmJoinGameDialogue::Message>,
                          Tap<&ConfirmJoinGameDialogue::JoinGame>,
                          Tap<&ConfirmJoinGameDialogue::ClosePopup>>;

void ConfirmJoinGameDialogue::CustomStart(const Value& reason) {
  Message->SetKey(reason.As<std::string>());
}
void ConfirmJoinGameDialogue::ClosePopup() {
  PlayerNavigationController::Instance().ClearNextGameToJoin();
  Close();
}
void ConfirmJoinGameDialogue::Close(bool checkForNextPopup, bool forceClosed) {
  if (forceClosed) PlayerNavigationController::Instance().ClearNextGameToJoin();
  PopupBase::Close(checkForNextPopup, forceClosed);
}
