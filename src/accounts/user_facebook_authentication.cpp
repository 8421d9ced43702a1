#include "accounts/user_facebook_authentication.h"

#include <utility>

#include "accounts/facebook_manager.h"
#include "accounts/login_reply.h"
#include "accounts/social_manager.h"
#include "analytics/push_woosh_handler.h"
#include "engine/scene/class_table.h"
#include "net/external_communicator.h"
#include "net/user_game_info.h"
#include "net/user_service.h"

template class ClassTable<UserFacebookAuthentication>;

void UserFacebookAuthentication::Authenticate(bool bindAccount, bool) {
  bindAccount_ = bindAccount;
  authenticating_ = true;
  StartLogin();
}
void UserFacebookAuthentication::JustInit() {
  authenticating_ = false;
  StartLogin();
}
void UserFacebookAuthentication::StartLogin() {
  if (Facebook::Instance().initialized()) return onInitFB();
  FacebookManager& facebook = FacebookManager::Instance();
  facebook.OnInitCompleteEvent.Remove(this, &UserFacebookAuthentication::onInitFB);
  facebook.OnInitCompleteEvent.Add(this, &UserFacebookAuthentication::onInitFB);
  facebook.CallFBInit();
}

void UserFacebookAuthentication::onInitFB() {
  FacebookManager& facebook = FacebookManager::Instance();
  facebook.OnInitCompleteEvent.Remove(this, &UserFacebookAuthentication::onInitFB);
  RemoveLoginHandlers();
  facebook.OnLoginCallbackSucces.Add(this, &UserFacebookAuthentication::OnFBLogin);
  facebook.OnLoginCallbackError.Add(this, &UserFacebookAuthentication::OnFBLoginError);
  facebook.addPermission("user_friends", false);
  facebook.addPermission("public_profile", true);
  facebook.addPermission("email", false);
  facebook.addPermission("user_about_me", false);
  facebook.CallFBLogin();
}
void UserFacebookAuthentication::RemoveLoginHandlers() {
  FacebookManager& facebook = FacebookManager::Instance();
  facebook.OnLoginCallbackSucces.Remove(this, &UserFacebookAuthentication::OnFBLogin);
  facebook.OnLoginCallbackError.Remove(this, &UserFacebookAuthentication::OnFBLoginError);
}

void UserFacebookAuthentication::OnFBLogin() {
  RemoveLoginHandlers();
  OnFbLoggedInComplete();
  if (!std::exchange(authenticating_, false)) return;
  SocialManager::Instance().GetFriendsList(
      {this, [this](const Json& answer) { LogInToBackend(FriendsWhoPlay(answer)); }});
}
void UserFacebookAuthentication::OnFBLoginError(std::string error) {
  RemoveLoginHandlers();
  bindAccount_ = authenticating_ = false;
  Log(LogLevel::Warning, "ERROR:" + error);  // the player may just have closed the dialogue
  OnFacebookError(error);
}

void UserFacebookAuthentication::LogInToBackend(const Json& friends) {
  UserGameInfo& player = UserGameInfo::Instance();
  for (const Json& one : friends.items()) player.facebookFriendIds.push_back(one.Get("uid", ""));
  UserService& service = ExternalCommunicator::Instance().userService();
  service.OnUserLoggedIn.Remove(this, &UserFacebookAuthentication::OnUserLoggedIn);
  service.OnUserLoggedIn.Add(this, &UserFacebookAuthentication::OnUserLoggedIn);
  service.DoLogin(Facebook::Instance().token().text, "facebook", player.realDeviceId, bindAccount_,
                  friends, PushWooshHandler::Instance().getPushToken(), "");
}
void UserFacebookAuthentication::OnUserLoggedIn(Json reply) {
  bindAccount_ = false;
  ExternalCommunicator::Instance().userService().OnUserLoggedIn.Remove(
      this, &UserFacebookAuthentication::OnUserLoggedIn);
  UserGameInfo& player = UserGameInfo::Instance();
  player.getUserData("general").Add("lastlogin", "facebook");
  player.savePlayerData("general");
  ApplyLogin(reply);
  player.connectProvider = "FACEBOOK";
  player.socialConnectProvider = "facebook";
  OnComplete();
}
