#pragma once

#include "engine/scene/rows.h"
#include "ui/popups/popup_base.h"

class Button;
class Label;
class LoadingIndicator;
class ShopInfoItem;

/// The popup with hats that match the dress code of a Big Win, for players who wear another hat.
/// The table waits until the player puts one on or closes the popup. The argument is the event's
/// id.
class HatSelectionView : public PopupBase {
 public:
  void CustomStart(const Value& bigWinId) override;
  void Closed() override;

 private:
  void OnCreate() override;
  void Init();
  void OnBoxSelected(int64_t itemId);
  void Refresh(int64_t hat);  // -1: none
  void DonePressed();

  Rows<ShopInfoItem> selectionBox;
  Ref<Button> DoneButton;
  Ref<Label> dressCodeLabel;
  Ref<Object> NoHats;
  int64_t itemSelected_ = -1, bigWinId_ = -1;
  bool isApplied_ = false;
  Ref<LoadingIndicator> loadingIndicator_;
};
