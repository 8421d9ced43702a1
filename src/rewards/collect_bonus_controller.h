#pragma once

#include <glm/vec3.hpp>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The bonus that the player can collect every few hours. UserGameInfo holds its times and the next
/// amount; rows in the shop and elsewhere only display them.
class CollectBonusController : public Manager<CollectBonusController> {
 public:
  double SecondsLeft() const;  // 0: it can be collected
  bool IsDue() const;          // false while its time is unknown
  bool IsWaiting() const { return callId_ != -1; }
  /// Requests the bonus. It flies from that point of the viewport, whatever is open by then.
  void Collect(glm::vec3 from);

  /// Returns whether the device reminds the player of the next bonus.
  bool IsPushReminderEnabled() const;
  void SetPushReminder(bool on);

 private:
  void OnCreate() override;
  void OnAnswer(const Json& reply, glm::vec3 from);
  void ReadNextBonus(const Json& reply);
  void Remind(double seconds);

  int callId_ = -1;
};
