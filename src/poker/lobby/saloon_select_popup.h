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

/// A saloon where a further table may be opened.
class ListObjectSaloon : public Component {
 public:
  void SetInfo(Ref<Location> location, Ref<SaloonSelectPopup> popup);
  void SetSelected(bool selected);
  /// Why it can't be chosen: a key of the language table, or "".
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

/// Lets the player choose the saloon of a further table. Its argument is a list: the free slot, and
/// the saloons of the area.
class SaloonSelectPopup : public PopupBase {
 public:
  void CustomStart(const Value& slotAndSaloons) override;
  void TriggeredAction(const Value&) override;  // another table has come into view
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;
  void OpenTable(const Location& saloon);  // once for each time that it is shown

 private:
  void OnCreate() override;

  Rows<ListObjectSaloon> cards;
  Ref<Object> frame, row;
  std::vector<Ref<ListObjectSaloon>> made_;  // hidden ones too
  bool isOpen_ = false;
};
