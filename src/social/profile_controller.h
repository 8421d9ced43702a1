#pragma once

#include <set>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Requests players' profiles, and knows who can still be sent a friend request.
class ProfileController : public Manager<ProfileController> {
 public:
  /// Requests a profile and returns the call's id. If it is the last profile and less than 5 s old,
  /// raises OnRequestSuccess immediately and returns -1.
  int GetProfile(int64_t userId);
  Event<Json> OnRequestSuccess;  // the profile that was requested last

  void SendFriendRequest(int64_t userId);
  bool CheckFriendToAdd(int64_t userId) const;  // false: the player, a friend or already asked
  Event<> OnFriendsListUpdated;

 private:
  void OnCreate() override;
  void OnFriendsListUpdatedEvent();

  Json profile_;  // none until the first answer
  int64_t userId_ = -1;
  double receivedAt_ = 0;
  int lastCall_ = -1;
  std::set<int64_t> asked_;  // players asked in this run who aren't friends yet
};
