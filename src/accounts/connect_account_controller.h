#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Connects further logins to the player, and takes what he enters to log in by e-mail address.
class ConnectAccountController : public Manager<ConnectAccountController> {
 public:
  Event<std::string> OnLoginComplete;  // nobody is logged in: address and password, joined by ":"
  Event<> OnCorvaneLoginFailed;        // the backend refuses such a login
  Event<bool> OnAccountChoosenConfirmed;

  // The e-mail popup.
  void OpenEmailLogin();
  void OpenEmailConnect();
  /// Logs in, or connects the address to whoever is logged in.
  void Login(const std::string& email, const std::string& password);

  /// A press on "Connect Facebook"; the place is what analytics call the screen. One at a time.
  void ConnectFacebook(const std::string& place);
  void ConnectAccountProvider(const std::string& providerToken, const std::string& provider);
  /// Which of two profiles stays, when what was connected leads to another one.
  void ChooseProfile(const Json& profile, const std::string& verificationToken);

  /// The next start logs in by itself in the way that was entered last.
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
  void TellOf(const std::string& action) const;

  bool facebookConnecting_ = false;
  std::string lastConnectProvider_;
  std::string lastToken_;  // it may hold a password, and is forgotten once it is stored
};
