#pragma once

#include <string>

#include "engine/network/http.h"

/// One attempt to send a command of the REST queue, and what came of it.
struct WWWRequest {
  enum class Status { SUCCESS, ERROR };

  std::string method = {};  // the path of the call
  int cmdId = -1;
  int attempt = 1;
  Shared<HttpCall> www = {};
  bool isUnusable = false;  // a successful answer without what it should hold

  Status status() const { return www->IsSuccess() ? Status::SUCCESS : Status::ERROR; }
  bool IsRefused() const { return www->status >= 500 && www->status <= 503; }
  bool IsTimeOut() const {
    return www->state == HttpState::ConnectionTimedOut || www->state == HttpState::TimedOut;
  }
  /// What became of it, for the player; with its address for the log.
  std::string getStatusInfoString(bool trimmedInfo) const;
  const std::string& getErrorMessage() const { return www->message; }
};
