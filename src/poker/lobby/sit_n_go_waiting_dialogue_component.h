#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "poker/lobby/table_dialogue.h"

class Label;
class WaitingAvatarComponent;

/// The dialogue that is shown while a tournament waits for players, with those who have joined and
/// the time so far. The table stays visible behind it. Seats have the server's numbers.
class SitNGoWaitingDialogueComponent : public TableDialogue {
 public:
  /// The time is in seconds. `showButton`: the player can invite friends.
  void Init(int averageWaitTime, int numPlayers, bool showButton);
  void PlayerJoined(int64_t userId, int seat, const std::string& name, int64_t hatId,
                    const std::string& avatarUrl);
  void PlayerLeft(int seat);

 private:
  void OnFrame() override;
  void LeavePokerGame();
  void OpenFriendsMenu();

  std::vector<Ref<WaitingAvatarComponent>> avatars;
  Ref<Label> waitTimer, averageWait;
  Ref<Object> inviteButton;

  double waited_ = 0;  // seconds for which it was shown
};
