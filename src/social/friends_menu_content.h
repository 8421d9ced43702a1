#pragma once

#include "engine/scene/rows.h"

class BuddyInfoComponent;
class Label;
class ListObjectReferral;
class ScrollView;

/// A page of the friends menu: a list that is requested each time the page is shown. It is also
/// updated while it is hidden.
class FriendsMenuContent : public Component {
 public:
  void Toggle(bool show, bool privateGameMode);

 protected:
  virtual void RequestData() = 0;    // ContinueUpdate() follows with the answer
  virtual bool IsKnown() const = 0;  // whether data has arrived
  virtual bool IsLoading() const = 0;
  virtual void Show() = 0;  // fills the list
  void ContinueUpdate();

  bool isPrivateGame_ = false;

 private:
  Ref<Object> LoadingSprite, Failed;
  Ref<ScrollView> scrollView;
};

class FriendsMenuContentFriends : public FriendsMenuContent {
 private:
  void OnCreate() override;
  void RequestData() override;
  bool IsKnown() const override;
  bool IsLoading() const override;
  void Show() override;

  Rows<BuddyInfoComponent> FriendListObject;
  Ref<Object> FriendListObjectEmpty;  // the last row, which invites friends from Facebook
  Ref<Object> NoFriends;
  Ref<Label> FriendCodeLabel;
};

class FriendsMenuContentReferrals : public FriendsMenuContent {
 private:
  void OnCreate() override;
  void RequestData() override;
  bool IsKnown() const override;
  bool IsLoading() const override;
  void Show() override;

  Rows<ListObjectReferral> ReferralListObject;
};
