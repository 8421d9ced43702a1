#pragma once

#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/drawing/picture.h"
#include "engine/scene/manager.h"
#include "platform/facebook.h"

/// The game's one door to Facebook. Who starts something listens before, and takes himself away
/// when it has ended.
class FacebookManager : public Manager<FacebookManager> {
 public:
  static constexpr const char* friendsPath =
      "/me/friends?fields=first_name,last_name,installed&limit=1000";
  static constexpr const char* invitableFriendsPath =
      "/me/invitable_friends?fields=first_name,last_name,picture,id&limit=1000";

  Event<> OnInitCompleteEvent;
  Event<> OnLoginCallbackSucces;            // every permission that is required was granted
  Event<std::string> OnLoginCallbackError;  // why nobody is logged in

  /// Raises nothing when Facebook has been started before.
  void CallFBInit();
  /// The end of a login, that for publishing too, is told by its two events.
  void CallFBLogin();
  void CallFBLogout();  // and starts the game again

  void addPermission(std::string name, bool isRequired);  // that a login asks for
  enum class Permissions { Granted, Missing, Unknown };
  void checkFacebookPermissions(Reply<Permissions> onComplete);
  bool hasPublishPermissions() const;
  void askPublishPermissions();

  void PostScreenShot(const Shared<Picture>& picture, const std::string& message,
                      Facebook::Done onComplete);
  /// Without a message nothing is asked, and nobody called back.
  void CallAppRequestAsDirectRequest(const std::string& title, const std::string& message,
                                     const std::vector<std::string>& to, Facebook::Done onComplete);
  void TrackPurchase(double dollars);  // tells Facebook, if it is there

 private:
  struct Permission {
    std::string name;
    bool isRequired;
  };

  void LogInToRead();
  void LoginCallback(const FacebookResult& result);
  void FailLogin(const std::string& why);
  Permissions Check(const FacebookResult& result) const;

  bool isStarting_ = false;
  std::vector<Permission> permissions_;
};
