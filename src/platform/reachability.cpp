#include "platform/reachability.h"

#include <utility>

#include "engine/network/http.h"
#include "engine/scene/of_world.h"

namespace {
constexpr const char* expectedText = "reachable";
constexpr double answerSeconds = 0.9;  // callers look at the result after a second
constexpr double restSeconds = 5;      // until it checks again by itself
}  // namespace

Reachability& Reachability::Instance() { return OfWorld<Reachability>(); }
Reachability::Reachability() { World::Current().OnAnswers.Add(this, &Reachability::Step); }

void Reachability::VerifyNow() {
  SetStatus(NetworkStatus::PendingVerification);
  Ask();
}
void Reachability::Ask() {
  if (std::exchange(asking_, true)) return;
  askAgain_ = 0;
  const HttpRequest request{
      .url = address_, .seconds = answerSeconds, .connectSeconds = answerSeconds};
  Http::Send(request, this, &Reachability::OnAnswer);
}
void Reachability::OnAnswer(const HttpCall& call) {
  asking_ = false;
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
    if (lost_ == 0) lost_ = now;
    askAgain_ = now + restSeconds;
  } else if (lost_ > 0) {
    offlineSeconds_ = now - std::exchange(lost_, 0);
  }
  SetStatus(outcome);
}
void Reachability::Step() {
  if (askAgain_ > 0 && World::Current().unscaledTime() >= askAgain_) Ask();
}
double Reachability::SecondsOffline() const {
  return lost_ > 0 ? World::Current().unscaledTime() - lost_ : offlineSeconds_;
}
void Reachability::SetStatus(NetworkStatus status) {
  if (std::exchange(status_, status) != status) OnStatusChanged(status);
}
