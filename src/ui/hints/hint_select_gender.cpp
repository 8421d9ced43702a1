#include "ui/hints/hint_select_gender.h"

#include "core/q_config.h"
#include "engine/base/random.h"
#include "engine/scene/class_table.h"
#include "net/external_communicator.h"
#include "net/user_game_info.h"
#include "net/user_service.h"
#include "social/connect_provider_controller.h"
#include "ui/loading/loading_indicator.h"

template class ClassTable<HintSelectGender, Tap<&HintSelectGender::ButtonMale>,
                          Tap<&HintSelectGender::ButtonFemale>>;

namespace {
constexpr float timeOut = 25;  // seconds: the request itself has 20

/// Where players bring a name along.
bool HasOwnName() {
  return IsBuiltFor(Platform::Standalone, Platform::Steam, Platform::Plinga) ||
         ConnectProviderController::Instance().IsProviderProviderConnected("android");
}
}  // namespace

void HintSelectGender::OnCreate() {
  loadingIndicator_ = object().Get<LoadingIndicator>();
  UserGameInfo::Instance().OnNameChanged.Add(this, &HintSelectGender::OnNameChanged);
  ExternalCommunicator& backend = ExternalCommunicator::Instance();
  backend.userService().OnChangeCharacter.Add(this, &HintSelectGender::OnChangeCharacter);
  backend.errorService().OnErrorReceived.Add(this, &HintSelectGender::OnErrorReceived);
}

void HintSelectGender::SelectGender(const std::string& gender) {
  if (loadingIndicator_->IsLoading()) return;
  UserGameInfo& player = UserGameInfo::Instance();
  const std::string name = HasOwnName() && !isNicknameRefused_
                               ? player.nickname
                               : "player" + std::to_string(Random::Whole(0, 999999));
  player.NameToCheck = name;
  callId_ = ExternalCommunicator::Instance().userService().ChangeCharacter(name, gender);
  loadingIndicator_->StartLoading(callId_, timeOut, true);
}

void HintSelectGender::OnNameChanged(int cmdId) {
  loadingIndicator_->FinishLoading(cmdId);
  CloseHint(false);
}
/// A refused name is asked for again with the next choice, under another one.
void HintSelectGender::OnChangeCharacter(int cmdId, Json reply) {
  if (cmdId != callId_ || reply.Get<bool>("nameAllowed")) return;
  isNicknameRefused_ = true;
  loadingIndicator_->CancelLoading();
}
void HintSelectGender::OnErrorReceived(ErrorMessageObject error) {
  if (error.CmdId == callId_) loadingIndicator_->CancelLoading();
}
