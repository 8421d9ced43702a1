#pragma once

#include <string>

#include "engine/base/event.h"

struct HttpCall;

/// Analytics and texts use these names.
enum class NetworkStatus { Offline, PendingVerification, Error, Mismatch, NetVerified };

/// Tells whether the internet can really be reached: asks an address for its known text.
/// While it can't, it asks again by itself and reports every change.
class Reachability final : public Tracked {
 public:
  static Reachability& Instance();
  Reachability();

  Event<NetworkStatus> OnStatusChanged;

  NetworkStatus status() const { return status_; }
  void SetAddress(std::string address) { address_ = std::move(address); }
  /// Asks now and answers within a second. It passes through PendingVerification, so that an
  /// unchanged outcome is reported again.
  void VerifyNow();
  /// For a routine: co_await Until([] { return Reachability::Instance().Settled(); });
  bool Settled() const { return status_ != NetworkStatus::PendingVerification; }
  /// How long it is, or last was, without a connection.
  double SecondsOffline() const;

 private:
  void Ask();
  void OnAnswer(const HttpCall& call);
  void Step();
  void SetStatus(NetworkStatus status);

  std::string address_;
  NetworkStatus status_ = NetworkStatus::PendingVerification;
  bool asking_ = false;
  double askAgain_ = 0;                   // when, in unscaled time; 0: not by itself
  double lost_ = 0, offlineSeconds_ = 0;  // lost_ 0: it is there
};
