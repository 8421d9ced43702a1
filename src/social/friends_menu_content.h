#pragma once

#include "engine/scene/rows.h"

class BuddyInfoComponent;
class Label;
class ListObjectReferral;
class ScrollView;

/// A page of the friends menu: a list that is brought up to date each time it is shown. It follows
/// its data while it is hidden, too.
class FriendsMenuContent : public Component {
 public:
  void Toggle(bool show, bool privateGameMode);

 protected:
  virtual void Ask() = 0;            // for the data
  virtual bool IsKnown() const = 0;  // they have come
  virtual void Show() = 0;           // what is held
  void Update();                     // asks, and shows that
  void ContinueUpdate();

  bool isPrivateGame_ = false;

 private:
  Ref<Object> LoadingSprite, Failed;
  Ref<ScrollView> scrollView;
};

class FriendsMenuContentFriends : public FriendsMenuContent {
 private:
  void OnCreate() override;
  void Ask() override;
  bool IsKnown() const override;
  void Show() override;

  Rows<BuddyInfoComponent> FriendListObject;
  Ref<Object> FriendListObjectEmpty;  // the last row
  Ref<Object> NoFriends;
  Ref<Label> FriendCodeLabel;
};

class FriendsMenuContentReferrals : public FriendsMenuContent {
 private:
  void OnCreate() override;
  void Ask() override;
  bool IsKnown() const override;
  void Show() override;

  Rows<ListObjectReferral> ReferralListObject;
};
