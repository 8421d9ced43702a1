#pragma once

#include "ui/popups/popup_base.h"

class Label;
class Location;
class RemotePicture;

/// Presents a saloon that was unlocked, and reports which button the player has pressed.
class UnlockDefaultSaloonComponent : public Component {
 public:
  enum class PopupActions { Close, PlayPoker, TravelToArea };

  void SetContent(Ref<Location> location);
  Event<PopupActions> OnPopupEvent;
  Ref<Location> currentLocation;

  virtual void ActionPressed() { OnPopupEvent(PopupActions::PlayPoker); }
  void Close() { OnPopupEvent(PopupActions::Close); }

 private:
  Ref<Label> txtTitle, txtName, txtDesciption;
  Ref<RemotePicture> textureBanner;
};
/// The same for an area; its button takes the player there.
class UnlockAreaComponent : public UnlockDefaultSaloonComponent {
 public:
  void ActionPressed() override { OnPopupEvent(PopupActions::TravelToArea); }
};

/// The popup that presents a new saloon or area. Its argument is the saloon.
class UnlockedFeatureView : public PopupBase {
 public:
  bool CustomCheck(const Value& location) override;  // waits while the saloon is closed
  void CustomStart(const Value& location) override;
  void TriggeredAction(const Value& location) override;  // called when a saloon is unlocked

 private:
  using SaloonWindow = UnlockDefaultSaloonComponent;

  void OnCreate() override;
  void CloseWindow() { HandlePopupEvent(*saloonWindow, SaloonWindow::PopupActions::Close); }
  void HandlePopupEvent(SaloonWindow& window, SaloonWindow::PopupActions action);

  Ref<UnlockDefaultSaloonComponent> saloonWindow, areaWindow;
};
