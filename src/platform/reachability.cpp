#include "platform/reachability.h"

#include <utility>

#include "engine/network/http.h"
#include "engine/scene/world_singleton.h"

namespace {
constexpr const char* expectedText = "reachable";
constexpr double answerSeconds = 2.8;  // callers look at the result after three seconds
constexpr double restSeconds = 5;      // until it checks again by itself
}  // namespace

Reachability& Reachability::Instance() { return WorldSingleton<Reachability>(); }
Reachability::Reachability() { World::Current().OnAnswers.Add(this, &Reachability::Step); }

void Reachability::VerifyNow() {
  SetStatus(NetworkStatus::PendingVerification);
  SendRequest();
}
void Reachability::SendRequest() {
  if (std::exchange(isRequestPending_, true)) return;
  nextRequestTime_ = 0;
  const HttpRequest request{
      .url = address_, .seconds = answerSeconds, .connectSeconds = answerSeconds};
  Http::Send(request, this, &Reachability::OnAnswer);
}
void Reachability::OnAnswer(const HttpCall& call) {
  isRequestPending_ = false;
  const auto outcome = [&] {
    if (!IsWebAddress(address_)) return NetworkStatus::Error;
    if (call.state != HttpState::Finished) return NetworkStatus::Offline;
    const size_t end = call.body.find_last_not_of("\r\n ");
    return call.IsSuccess() && call.body.substr(0, end + 1) == expectedText
               ? NetworkStatus::NetVerified
               : NetworkStatus::Mismatch;
  }();
  const double now = World::Current().unscaledTime();
  if (outcome != NetworkStatus::NetVerified) {
    if (offlineSince_ == 0) offlineSince_ = now;
    nextRequestTime_ = now + restSeconds;
  } else if (offlineSince_ > 0) {
    offlineSeconds_ = now - std::exchange(offlineSince_, 0);
  }
  SetStatus(outcome);
}
void Reachability::Step() {
  if (nextRequestTime_ > 0 && World::Current().unscaledTime() >= nextRequestTime_) SendRequest();
}
double Reachability::SecondsOffline() const {
  return offlineSince_ > 0 ? World::Current().unscaledTime() - offlineSince_ : offlineSeconds_;
}
void Reachability::SetStatus(NetworkStatus status) {
  if (std::exchange(status_, status) != status) OnStatusChanged(status);
}
