#include "accounts/invite_friends_colum_component.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "ui/widgets/check_mark_component.h"
#include "ui/widgets/remote_picture.h"

template class ClassTable<
    InviteFriendsColumComponent, Field<&InviteFriendsColumComponent::profilePicture>,
    Field<&InviteFriendsColumComponent::userName>, Op<&InviteFriendsColumComponent::OnChecked>>;

void InviteFriendsColumComponent::Init(const Shared<InviteFriendColumData>& data) {
  data_ = data;
  const std::string name = data->firstName + " " + data->lastName;
  object().name = name;
  userName->SetText(name);
  object().Require<CheckMarkComponent>().SetStatus(data->isSelected);
  profilePicture->Show(data->imageUrl);
}
