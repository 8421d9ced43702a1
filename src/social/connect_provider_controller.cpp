#include "social/connect_provider_controller.h"

#include <algorithm>

#include "core/q_config.h"
#include "engine/data/records.h"
#include "engine/scene/class_table.h"
#include "platform/facebook.h"
#include "social/user_facebook_authentication.h"

template class ClassTable<ConnectProviderController>;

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
void ConnectProviderController::InitPrelaunchActions() {
  const ConnectProvider* facebook = Find(ConnectProvider::PROVIDER_FACEBOOK);
  if (facebook && facebook->platformAvailable && !facebook->IsProviderActive())
    UserFacebookAuthentication::Instance().JustInit();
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
