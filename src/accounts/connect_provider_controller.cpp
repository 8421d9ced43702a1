#include "accounts/connect_provider_controller.h"

#include <algorithm>

#include "accounts/facebook_manager.h"
#include "core/q_config.h"
#include "engine/data/records.h"
#include "engine/data/store.h"
#include "engine/scene/class_table.h"
#include "net/time_manager.h"
#include "net/user_game_info.h"
#include "platform/facebook.h"
#include "ui/popups/popup_manager.h"

class ConnectToFaceBookDialogue;
class ConnectEmailDialogue;

template class ClassTable<ConnectProviderController>;

namespace {
constexpr const char* connectPopupKey = "ConnectPopupCD";
constexpr int connectPause = 3 * 24 * 60 * 60;  // seconds
}  // namespace

ConnectProvider::ConnectProvider(const Json& entry) : provider(entry.Get("providerName", "")) {
  platformAvailable = provider != PROVIDER_FACEBOOK ||
                      !IsBuiltFor(Platform::Steam, Platform::Standalone, Platform::Plinga);
}
bool ConnectProvider::IsProviderActive() const {
  return platformAvailable && (provider != PROVIDER_FACEBOOK || Facebook::Instance().loggedIn());
}

void ConnectProviderController::InitConnectProviders(const Json& providers) {
  connectProviders_ = ReadRecords<ConnectProvider>(providers);
}
/// Doesn't log in: the player is asked to do so when they use a feature that needs Facebook.
void ConnectProviderController::InitPrelaunchActions() {
  const ConnectProvider* facebook = Find(ConnectProvider::PROVIDER_FACEBOOK);
  if (facebook && facebook->platformAvailable) FacebookManager::Instance().CallFBInit();
}

void ConnectProviderController::CheckConnectPopups() {
  const int now = Saturated<int>(TimeManager::Instance().getUnixTimeSeconds());
  if (Store::Has(connectPopupKey) && now - Store::GetInt(connectPopupKey) < connectPause) return;
  if (UserGameInfo::Instance().level() <= 4) return;
  const bool asksForMail = IsProviderProviderConnected(ConnectProvider::PROVIDER_FACEBOOK) ||
                           IsBuiltFor(Platform::Plinga, Platform::Standalone, Platform::Steam);
  if (asksForMail && IsProviderProviderConnected(ConnectProvider::PROVIDER_EMAIL)) return;
  PopupManager::Instance().AddToQueue(asksForMail ? popupOf<ConnectEmailDialogue>
                                                  : popupOf<ConnectToFaceBookDialogue>);
  Store::SetInt(connectPopupKey, now);
}

const ConnectProvider* ConnectProviderController::Find(const std::string& provider) const {
  const auto found = std::ranges::find(connectProviders_, provider, &ConnectProvider::provider);
  return found == connectProviders_.end() ? nullptr : &*found;
}
bool ConnectProviderController::IsProviderProviderConnectedAndInitiated(
    const std::string& provider) const {
  const ConnectProvider* found = Find(provider);
  return found && found->IsProviderActive();
}
