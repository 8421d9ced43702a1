#pragma once

#include <glm/vec3.hpp>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The bonus that the player may collect every few hours. UserGameInfo has its times and what the
/// next one pays; rows in the shop and elsewhere only show them.
class CollectBonusController : public Manager<CollectBonusController> {
 public:
  double SecondsLeft() const;  // 0: it is due
  bool IsDue() const;          // and known
  bool IsWaiting() const { return callId_ != -1; }
  /// Asks for it. It flies from that point of the viewport, whatever is open by then.
  void Collect(glm::vec3 from);

  /// Whether the device reminds the player of the next one.
  bool IsPushReminderEnabled() const;
  void SetPushReminder(bool on);

 private:
  void OnCreate() override;
  void OnAnswer(const Json& reply, glm::vec3 from);
  void TakeNext(const Json& reply);
  void Remind(double seconds);

  int callId_ = -1;
};
