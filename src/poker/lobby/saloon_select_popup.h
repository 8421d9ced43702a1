#pragma once

#include <string>
#include <vector>

#include "engine/scene/rows.h"
#include "ui/popups/popup_base.h"

class Label;
class Location;
class RemotePicture;
class SaloonSelectPopup;
class Sprite;

/// One saloon in which another table can be opened.
class ListObjectSaloon : public Component {
 public:
  void SetInfo(Ref<Location> location, Ref<SaloonSelectPopup> popup);
  void SetSelected(bool selected);
  /// Locks the saloon and shows the reason, a language key; "" unlocks it.
  void SetLock(const std::string& reason);
  int64_t SaloonId() const;

 private:
  void SaloonPressed();

  Ref<Label> NameLabel, TypeLabel, PlayerAmountLabel, BuyinRangeLabel, LockReasonLabel;
  Ref<Sprite> OutlineSprite, HeaderSprite;
  Ref<RemotePicture> PreviewTexture;
  Ref<Object> LockedHolder, UnlockedHolder;

  Ref<Location> location_;
  Ref<SaloonSelectPopup> popup_;
  bool isLocked_ = false;
};

/// The popup in which the player chooses the saloon of another table. Its argument is a list: the
/// free slot, and the area's saloons.
class SaloonSelectPopup : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;
  void TriggeredAction(const Value&) override;  // when another table gets the focus
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;
  void OpenTable(const Location& saloon);  // only once each time the popup is shown

 private:
  void OnCreate() override;

  Rows<ListObjectSaloon> cards;
  Ref<Object> frame, row;
  std::vector<Ref<ListObjectSaloon>> allCards_;  // includes hidden ones
  bool isOpen_ = false;
};
