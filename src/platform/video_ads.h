#pragma once

#include <string>

#include "engine/base/event.h"

/// Short films: rewarded ones, which the player asks for, and plain ones between two games.
class VideoAds {
 public:
  enum class Kind { Rewarded, Plain };

  static VideoAds& Instance();

  /// The new state of a film, and the tag of its request: "available", "failed", "fetch_failed" or
  /// "show"; for a rewarded film also "incentivized_result_complete" and
  /// "incentivized_result_incomplete".
  Event<Kind, std::string, std::string> OnState;

  virtual void Start(const std::string& publisherKey) = 0;
  virtual bool IsAvailable(Kind kind) const = 0;
  virtual void Fetch(Kind kind, const std::string& tag) = 0;
  virtual void Show(Kind kind, const std::string& tag) = 0;
};
