#pragma once

#include <string>

#include "engine/network/http.h"

/// One attempt to send a command of the REST queue, and its result.
struct WWWRequest {
  enum class Status { SUCCESS, ERROR };

  std::string method = {};  // path of the call
  int cmdId = -1;
  int attempt = 1;
  Shared<HttpCall> www = {};
  bool isUnusable = false;  // a successful reply that lacks the expected data

  Status status() const { return www->IsSuccess() ? Status::SUCCESS : Status::ERROR; }
  bool IsRefused() const { return www->status >= 500 && www->status <= 503; }
  bool IsTimeOut() const {
    return www->state == HttpState::ConnectionTimedOut || www->state == HttpState::TimedOut;
  }
  /// Describes the result: trimmed for the player, or with URL and details for the log.
  std::string getStatusInfoString(bool trimmedInfo) const;
  const std::string& getErrorMessage() const { return www->message; }
};
