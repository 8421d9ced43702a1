#pragma once

#include "engine/scene/rows.h"
#include "progress/lb_player_info.h"
#include "promo/notification.h"
#include "ui/popups/popup_base.h"

class LoadingIndicator;
class Sprite;

/// The result of a leaderboard or a Big Win event, opened from a message in the inbox: the player's
/// place, their trophy or prize, and the first three places. Its argument is
/// LeaderboardResultArguments.
class LeaderboardResultPopup : public PopupBase {
 public:
  bool CustomCheck(const Value& argument) override;
  void CustomStart(const Value& argument) override;

 private:
  void OnCreate() override;
  bool IsTeams() const;
  bool IsChallenge() const;  // challenges count points
  bool IsMine(const LbPlayerData& winner) const;
  void ShowPlace(bool isBigWin);
  void ShowRows(bool isBigWin);
  void ShowMessage(bool isBigWin);
  void showTrophy();
  void ButtonClaimPressed();

  Rows<LbPlayerInfo> Players;
  Ref<LbPlayerInfo> PlayerSelf;
  Ref<Label> Name, place, chipsWon, goldWon, Message, NameColumnLabel, scoreHeading;
  Ref<Sprite> trophyWon;
  Ref<Object> ButtonOK, ButtonClaim;
  Shared<Notification> notification_;
  Ref<Object> trophy_;  // in the row that shows the player
  Ref<LoadingIndicator> loadingIndicator_;
};
