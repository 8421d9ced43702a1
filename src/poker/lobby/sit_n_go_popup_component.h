#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/drawing/picture.h"
#include "poker/lobby/table_dialogue.h"
#include "poker/table/tournament_records.h"
#include "profile/badge_controller.h"

class Label;
class LoadingIndicator;
class Location;
class Texture;

/// One level of a badge: won, next to win, or not available yet.
class SitNGoBadgeComponent : public Component {
 public:
  void SetPicture(const Shared<Picture>& badge);
  void ShowInactive();
  void ShowWon();
  void ShowNext(int wins, int needed);

 private:
  void Show(bool isWon, bool isNext);

  Ref<Texture> image, bigImage;
  Ref<Object> checkMark, next;
  Ref<Label> progressionLabel;
};

/// The popup with the rules. Any press closes it and has no other effect.
class SitNGoInfoComponent : public Component {
 public:
  void OpenPopup() { object().SetActive(true); }
  void ClosePopup() { object().SetActive(false); }

 private:
  void OnCreate() override;
};

/// The dialogue before and after a Sit&Go. It shows the terms, prizes and badges; after a game also
/// the player's place, and a button to play again.
class SitNGoPopupComponent : public TableDialogue {
 public:
  void Init(const SitNGoResultData* result /* none in the lobby */, Ref<Location> location);

 private:
  void OnCreate() override;
  void Fill();
  void FillRules();
  void FillPrizes();
  void FillAccess();
  void FillBadges();
  void ProcessResult();
  int64_t PrizeOf(int place) const;
  void Credit(int place, const Label& from);
  void ShowWinPopup(const BadgeLevel& level);
  void OpenInfo();
  void CloseWinPopup();
  void OnPlay();
  void OnExit();
  void OnUnlock();

  Ref<Label> title, subtitle, firstPrize, secondPrize, startingChips, blindsStart, blindLevels,
      motivation, buyin, unlockLevel, unlockPrice, playLabel, infoChips, infoBlinds, badgeWonText;
  std::vector<Ref<SitNGoBadgeComponent>> badges;
  Ref<Object> badgeBox, playButton, lockedArea, unlockButton, badgeWonPopup, badgeWonFrame, header;
  Ref<Texture> badgeWonTexture;
  Ref<SitNGoInfoComponent> infoPopup;

  Ref<Location> location_;
  std::optional<SitNGoResultData> result_;
  std::string badgeType_;
  Ref<LoadingIndicator> loading_;
};
