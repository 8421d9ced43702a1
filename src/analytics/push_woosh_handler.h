#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The registration for push notifications.
class PushWooshHandler : public Manager<PushWooshHandler> {
 public:
  void Init(const std::string& pwApplicationCode, const std::string& googleProjectCode);
  std::string getPushToken() const { return pushToken_; }  // "" until it is registered

  Json payloadData;  // of the last notification that opened the client

 private:
  void OnCreate() override;

  std::string pushToken_;
};
