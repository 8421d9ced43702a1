#pragma once

#include "engine/scene/rows.h"
#include "progress/leaderboard_row.h"
#include "promo/notification.h"
#include "ui/popups/popup_base.h"

class LoadingIndicator;
class Sprite;

/// What a board or a Big Win has brought, told by a message of the inbox: the player's place,
/// his trophy or prize, and the first three. Its argument is the message, and whether it is a Big
/// Win's.
class LeaderboardResultPopup : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;

 private:
  void OnCreate() override;
  bool IsTeams() const;
  bool IsChallenge() const;  // which counts points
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
  Ref<Object> trophy_;  // of the row that shows the player
  Ref<LoadingIndicator> loadingIndicator_;
};
