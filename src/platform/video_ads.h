#pragma once

#include <string>

#include "engine/base/event.h"

/// Short films that the player watches: rewarded ones because he asked for them, plain ones between
/// two games.
class VideoAds {
 public:
  enum class Kind { Rewarded, Plain };

  static VideoAds& Instance();

  /// What has become of a film, and the tag that it was asked for with: "available", "failed",
  /// "fetch_failed" or "show"; of a rewarded one also "incentivized_result_complete" and
  /// "incentivized_result_incomplete".
  Event<Kind, std::string, std::string> OnState;

  virtual void Start(const std::string& publisherKey) = 0;
  virtual bool IsAvailable(Kind kind) const = 0;
  virtual void Fetch(Kind kind, const std::string& tag) = 0;
  virtual void Show(Kind kind, const std::string& tag) = 0;
};
