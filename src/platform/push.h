#pragma once

#include <string>

#include "engine/base/event.h"

/// Push notifications, and reminders that the device shows by itself.
class Push {
 public:
  static Push& Instance();

  Event<std::string> OnRegistered;  // the token
  Event<std::string> OnFailed;      // the reason
  Event<std::string> OnReceived;    // the content of a notification, as JSON

  virtual void Start(const std::string& applicationCode, const std::string& senderNumber) = 0;
  virtual void Register() = 0;
  virtual std::string token() const = 0;  // "" until it is registered
  virtual std::string hardwareId() const = 0;

  // Tags by which campaigns choose players.
  virtual void SetTag(const std::string& name, int value) = 0;
  virtual void SetTag(const std::string& name, const std::string& value) = 0;

  virtual void SetBadge(int count) = 0;  // on the game's icon
  // A new reminder replaces the one of the same name.
  virtual void Remind(const std::string& name, const std::string& text, int seconds) = 0;
  virtual void Forget(const std::string& name) = 0;
};
