#pragma once

#include <set>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Fetches players' profiles, and knows whom the player may still ask to be his friend.
class ProfileController : public Manager<ProfileController> {
 public:
  /// Gives the call's id. The last profile is told at once when it is younger than 5 seconds: -1.
  int GetProfile(int64_t userId);
  Event<Json> OnRequestSuccess;  // the profile that was asked for last

  void SendFriendRequest(int64_t userId);
  bool CheckFriendToAdd(int64_t userId) const;  // nobody that he is, knows or has asked
  Event<> OnFriendsListUpdated;

 private:
  void OnCreate() override;
  void OnFriendsListUpdatedEvent();

  Json profile_;  // none until the first answer
  int64_t userId_ = -1;
  double receivedAt_ = 0;
  int lastCall_ = -1;
  std::set<int64_t> addFriendList_;  // friends, and those asked in this run
};
