#include "profile/name_component.h"

#include "engine/base/text.h"
#include "engine/input/text_field.h"
#include "engine/scene/class_table.h"
#include "net/external_communicator.h"
#include "net/user_game_info.h"
#include "net/user_service.h"

template class ClassTable<NameComponent, Field<&NameComponent::inputText>>;

void NameComponent::OnStart() {
  ExternalCommunicator::Instance().userService().OnChangedNickName.Add(
      this, &NameComponent::OnChangedNickName);
  inputText->SetValue(Lower(UserGameInfo::Instance().nickname));
}
std::string NameComponent::GetName() const { return inputText->value(); }
void NameComponent::OnChangedNickName(const Json& reply) {
  if (reply.Get<bool>("changed")) OnChangeNameComplete();
  else OnBadUserName();
}
