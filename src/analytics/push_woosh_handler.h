#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The registration for push notifications, which is not made yet.
class PushWooshHandler : public Manager<PushWooshHandler> {
 public:
  void Init(const std::string& /*pwApplicationCode*/, const std::string& /*googleProjectCode*/) {}
  std::string getPushToken() const { return ""; }

  Json payloadData;  // of the last notification that opened the client

 private:
  void OnCreate() override;
};
