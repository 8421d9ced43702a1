#pragma once

#include <vector>

#include "accounts/invite_friends_colum_component.h"
#include "ui/popups/popup_base.h"

class CheckMarkComponent;
class LongList;
class ScrollView;
class TextField;

/// Invites friends from Facebook. Its argument is the list of ids that were invited today,
/// separated by ",".
class InviteFriendsComponent : public PopupBase {
 public:
  void CustomStart(const Value& excludedIds) override;

 private:
  void OnFriendsReceived(const Json& answer, const std::string& excludedIds);
  void Searching();
  void OnCrossClicked();
  void ActionLeft(bool selected);  // selects all friends or none
  void ActionRight();              // invites the selected friends

  Ref<TextField> SearchInput;
  Ref<Object> searchGlass, ClearButton, spinner, nobody;
  Ref<CheckMarkComponent> SelectAll;
  Ref<LongList> populator;
  Ref<ScrollView> friends;
  std::vector<Shared<InviteFriendColumData>> all_, shown_;
};
