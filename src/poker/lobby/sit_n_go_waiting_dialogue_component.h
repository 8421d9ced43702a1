#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "poker/lobby/table_dialogue.h"

class Label;
class WaitingAvatarComponent;

/// Who has come to a tournament's table so far, and how long that has taken. The table stays in
/// sight below it. Seats are those of the server.
class SitNGoWaitingDialogueComponent : public TableDialogue {
 public:
  void Init(int averageWaitTime, int numPlayers, bool showButton);  // seconds; to invite friends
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

  double waited_ = 0;  // seconds, for as long as it was shown
};
