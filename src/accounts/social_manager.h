#pragma once

#include <string>
#include <vector>

#include "analytics/games_roles.h"
#include "engine/base/callback.h"
#include "engine/data/json.h"
#include "engine/drawing/picture.h"
#include "engine/scene/manager.h"

struct FacebookResult;

/// Facebook friends, invitations, pictures of tables that players share, and achievements of the
/// device's games service.
class SocialManager : public Manager<SocialManager> {
 public:
  static constexpr int ONE_DAY = 86400;  // seconds before a friend can be invited again

  // Lists of friends: Facebook's answer, whose "data" is the list. Once a list has arrived, it's
  // kept, and later calls get it at once.
  void GetFriendsList(Callback<Json> onComplete);
  void GetInvitableFriendsList(Callback<Json> onComplete);
  /// For builds whose hosting page has logged in to Facebook.
  void GetFBFriendsListStandalone(Callback<Json> onComplete);

  // Invitations.
  /// Opens the dialogue. Players who aren't logged in to Facebook log in first and have to press
  /// again.
  void OpenFriendsSelector(const std::string& message);
  void ShowInviteFriendsDialog();
  /// The ids of friends invited in the last `cooldownTime` seconds, separated by ",".
  std::string GetUsersInvited(int cooldownTime) const;
  void SendInviteToFriends(std::vector<std::string> ids, const std::string& message);
  /// Asks friends who have the game already to play.
  void AskFriendstoPlay(std::vector<std::string> ids);

  // The camera button of a poker table. The first press takes a picture, the second one opens the
  // popup that shares it. When the button stops waiting for the second press, it must reset
  // IsImageSharingShowing.
  static constexpr const char* OPEN_SHARING = "openSharing";
  static constexpr const char* CLOSE_SHARING = "closeSharing";
  /// Passes what the button shows: OPEN_SHARING with the picture, or CLOSE_SHARING.
  Event<std::string, Shared<Picture>> OnSocialManagerCameraResponse;
  void CameraFeatureClicked(const std::string& presetMessage);
  bool IsImageSharingShowing = false;
  std::string shareFlow;  // where sharing began, for analytics

  void UnlockAchievement(GamesAchievement role);
  void IncrementAchievement(GamesAchievement role, int steps);

 private:
  void RequestFriends(const char* path, Json SocialManager::* kept, Callback<Json> onComplete);
  void appRequestCallback(const FacebookResult& result);
  void SaveFriendsInvitedTimeStamps(const std::vector<std::string>& ids);

  Json friendData_, inviteAbleFriends_;
  std::string message_;
  Shared<Picture> imageSharing_;
  std::string presetMessage_;
};

/// Splits a list of ids that are separated by ",".
std::vector<std::string> SplitIds(const std::string& text);
/// Returns the friends who have the game, in the login call's format: [{"uid": "7001"}].
Json FriendsWhoPlay(const Json& friends);
