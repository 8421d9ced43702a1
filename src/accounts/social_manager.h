#pragma once

#include <string>
#include <vector>

#include "analytics/games_roles.h"
#include "engine/base/reply.h"
#include "engine/data/json.h"
#include "engine/drawing/picture.h"
#include "engine/scene/manager.h"

struct FacebookResult;

/// What the game asks of Facebook about friends, and tells the device's games service. It also
/// takes the pictures of tables that players share.
class SocialManager : public Manager<SocialManager> {
 public:
  static constexpr int ONE_DAY = 86400;  // seconds in which nobody is invited twice

  // Lists of friends: Facebook's answer, with "data", or none. It is asked once in a run; from then
  // on the answer comes within the call.
  void GetFriendsList(Reply<Json> onComplete);
  void GetInvitableFriendsList(Reply<Json> onComplete);
  /// For the builds whose hosting page has logged in to Facebook.
  void GetFBFriendsListStandalone(Reply<Json> onComplete);

  // Invitations.
  /// Opens the dialogue for whoever is logged in to Facebook; others log in and press again.
  void OpenFriendsSelector(const std::string& message);
  void ShowInviteFriendsDialog();
  /// The ids of those invited since, parted by ",".
  std::string GetUsersInvited(int cooldownTime) const;
  void SendInviteToFriends(std::vector<std::string> ids, const std::string& message);
  void AskFriendstoPlay(std::vector<std::string> ids);  // of those who play already

  // The camera of a poker table. The first press takes a picture, the second one opens the popup
  // that shares it. A button that waits no longer sets IsImageSharingShowing back.
  static constexpr const char* OPEN_SHARING = "openSharing";
  static constexpr const char* CLOSE_SHARING = "closeSharing";
  Event<std::string, Shared<Picture>> OnSocialManagerCameraResponse;  // what the button shows
  void CameraFeatureClicked(const std::string& presetMessage);
  bool IsImageSharingShowing = false;
  std::string shareFlow;  // how it began, for analytics

  void UnlockAchievement(GamesAchievement role);
  void IncrementAchievement(GamesAchievement role, int steps);

 private:
  void AskForList(const char* path, Json SocialManager::* kept, Reply<Json> onComplete);
  void appRequestCallback(const FacebookResult& result);
  void SaveFriendsInvitedTimeStamps(const std::vector<std::string>& ids);

  Json friendData_, inviteAbleFriends_;
  std::string message_;
  Shared<Picture> imageSharing_;
  std::string presetMessage_;
};

/// Ids that are parted by ",".
std::vector<std::string> IdsIn(const std::string& text);
/// Of Facebook's friends those who play, as a login sends them: [{"uid": "7001"}].
Json FriendsWhoPlay(const Json& friends);
