#pragma once

#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/drawing/picture.h"
#include "engine/scene/manager.h"
#include "platform/facebook.h"

/// Starts Facebook, logs the player in and posts for them. Subscribe to an event before the call
/// that raises it, and unsubscribe when the call has ended.
class FacebookManager : public Manager<FacebookManager> {
 public:
  static constexpr const char* friendsPath =
      "/me/friends?fields=first_name,last_name,installed&limit=1000";
  static constexpr const char* invitableFriendsPath =
      "/me/invitable_friends?fields=first_name,last_name,picture,id&limit=1000";

  Event<> OnInitCompleteEvent;
  Event<> OnLoginCallbackSucces;            // all required permissions were granted
  Event<std::string> OnLoginCallbackError;  // passes the reason

  /// Starts Facebook. Does nothing, and raises no event, if it has been started already.
  void CallFBInit();
  /// Logs in. One of the two login events follows, also after askPublishPermissions().
  void CallFBLogin();
  void ForgetLogin();   // the next start asks the player how to log in
  void CallFBLogout();  // also restarts the game

  /// Adds a permission that the next login asks for.
  void addPermission(std::string name, bool isRequired);
  enum class Permissions { Granted, Missing, Unknown };
  void checkFacebookPermissions(Callback<Permissions> onComplete);
  bool hasPublishPermissions() const;
  void askPublishPermissions();

  void PostScreenShot(const Shared<Picture>& picture, const std::string& message,
                      Facebook::Done onComplete);
  /// Sends a request to these friends. Without a message it does nothing and doesn't call
  /// onComplete.
  void CallAppRequestAsDirectRequest(const std::string& title, const std::string& message,
                                     const std::vector<std::string>& to, Facebook::Done onComplete);
  void TrackPurchase(double dollars);  // does nothing if Facebook isn't running

 private:
  struct Permission {
    std::string name;
    bool isRequired;
  };

  void LogInToRead();
  void LoginCallback(const FacebookResult& result);
  Permissions ParsePermissions(const FacebookResult& result) const;

  bool isStarting_ = false;
  std::vector<Permission> permissions_;
};
