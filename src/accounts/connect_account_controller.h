#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Connects further logins to the player's profile, and handles the login by e-mail address.
class ConnectAccountController : public Manager<ConnectAccountController> {
 public:
  /// Passes "address:password" when a player who isn't logged in has entered them.
  Event<std::string> OnLoginComplete;
  /// Raised when the backend refuses an e-mail login.
  Event<> OnCorvaneLoginFailed;
  Event<bool> OnAccountChoosenConfirmed;

  // The e-mail popup.
  void OpenEmailLogin();
  void OpenEmailConnect();
  /// Logs in or, if the player is logged in already, connects the address to their profile.
  void Login(const std::string& email, const std::string& password);

  /// Called when "Connect Facebook" is pressed; further presses are ignored until it has ended.
  /// `place` names the screen for analytics.
  void ConnectFacebook(const std::string& place);
  void ConnectAccountProvider(const std::string& providerToken, const std::string& provider);
  /// Chooses the profile to keep when a newly connected login belongs to another one.
  void ChooseProfile(const Json& profile, const std::string& verificationToken);

  /// Stores the last way to log in, so that the next start uses it without asking.
  void SaveLastLogin();
  const std::string& lastConnectProvider() const { return lastConnectProvider_; }

 private:
  void OnCreate() override;

  void OnFacebookLoggedInSucces();
  void OnFacebookLoginFailed(std::string);
  void StopListening();
  void OnConnectAccountProviderResponse(Json reply);
  void OnChooseProfileResponse(Json reply);
  void OnCorvaneLoginResponse(Json reply);
  void ShowLoadingUntilAnswered(int callId);
  void ReportToAnalytics(const std::string& action) const;

  bool facebookConnecting_ = false;
  std::string lastConnectProvider_;
  std::string lastToken_;  // may contain a password, so it's cleared as soon as it's stored
};
