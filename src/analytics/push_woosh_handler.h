#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Registers the device for push notifications.
class PushWooshHandler : public Manager<PushWooshHandler> {
 public:
  void Init(const std::string& pwApplicationCode, const std::string& googleProjectCode);
  std::string getPushToken() const { return pushToken_; }  // "" until registered

  Json payloadData;  // of the last notification received

 private:
  void OnCreate() override;

  std::string pushToken_;
};
