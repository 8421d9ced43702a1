#include "engine/data/store.h"
#include "net/external_communicator.h"
#include "net/user_game_info.h"
#include "net/user_service.h"
#include "platform/device.h"

// The guest accounts of this device.

void UserGameInfo::AddDeviceIdToList(const std::string& id, const std::string& source) {
  DeviceIds[id] = source;
}
void UserGameInfo::SetAndSaveDeviceId(const std::string& id) {
  deviceId = id.empty() ? Device::Instance().id : id;
  Store::SetText("deviceId", deviceId);
  Store::SetInt("AccountSet", 1);
}
void UserGameInfo::AccountChosen(const std::string& id) {
  SetAndSaveDeviceId(id);
  OnAccountChosen(id);
}

void UserGameInfo::CheckAccountsAndSelectLastUsed() {
  Json accounts = Json::List();
  for (const auto& [id, source] : DeviceIds)
    accounts.Append(Json::Object({{"deviceId", id}, {"deviceProvider", connectProvider}}));
  UserService& service = ExternalCommunicator::Instance().userService();
  service.OnUserProfilesReceived.Add(this, &UserGameInfo::HandleProfilesList);
  service.GetProfiles({}, accounts, true);
}
void UserGameInfo::HandleProfilesList(Json data) {
  ExternalCommunicator::Instance().userService().OnUserProfilesReceived.Remove(
      this, &UserGameInfo::HandleProfilesList);
  // Without an answer nothing is stored, so that the next start asks again.
  if (!data["profiles"].IsList()) return OnAccountChosen(deviceId);

  double latest = 0;
  std::string chosen;
  for (const Json& profile : data["profiles"].items()) {
    const double login = profile["gameStatistics"]["lastLoginTime"].As<double>();
    if (!profile.Has("user") || !profile["providerToken"].IsText() || login <= latest) continue;
    latest = login;
    chosen = profile["providerToken"].As<std::string>();
  }
  AccountChosen(chosen);
}
