#include "ui/popups/popup_base.h"

#include <utility>

#include "engine/drawing/widget.h"
#include "engine/input/touch_stop.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "ui/popups/popup_manager.h"

template class ClassTable<
    PopupBase, Field<&PopupBase::PopupId>, Field<&PopupBase::PopupName>,
    Field<&PopupBase::ForceCloseWhenOtherOpens>, Field<&PopupBase::CloseOther>,
    Field<&PopupBase::NoForceClose>, Field<&PopupBase::ShowInPoker>, Field<&PopupBase::ShowInShop>,
    Field<&PopupBase::ShowInTutorial>, Field<&PopupBase::Priority>, Field<&PopupBase::Animated>,
    Field<&PopupBase::UseBlocker>, Tap<&PopupBase::OnClosePress>>;

namespace {
constexpr const char *tweenName = "popup", *fadeName = "popup fade";

/// Returns the part that a popup's opening animation scales: the frame, not the scrim behind it.
Object& AnimatedPart(const PopupBase& popup) {
  const auto frame = popup.object().Find("Frame");
  return frame ? *frame : popup.object();
}
/// Ignores taps while the popup closes, because a double click would do everything twice.
void BlockTouches(const PopupBase& popup, bool stop) {
  popup.object().GetOrAdd<TouchStop>().SetEnabled(stop);
}
}  // namespace

void PopupBase::Open() {
  NotifyClosed();  // it may still be open for an earlier request
  shown_ = true;
  Object& moving = AnimatedPart(*this);
  StopTween(moving, tweenName);
  StopTween(object(), fadeName);
  closing_ = false;
  BlockTouches(*this, false);
  moving.pose.scale = {1, 1};
  const bool wasOpen = object().Active();
  object().SetActive(true);
  // It may lie below something that was shown later. Panels that become active are in front anyway.
  if (wasOpen)
    for (const Ref<Panel>& each : object().GetAllBelow<Panel>(true)) each->BringToFront();
  const auto panel = object().Get<Panel>();
  if (panel) panel->alpha = 1;
  if (!Animated) return;
  TweenScale(moving, {0.01f, 0.01f}, 0.5).From().Name(tweenName);
  if (panel) TweenAlpha(*panel, 0, 0.25).From().Name(fadeName);
}

void PopupBase::Close(bool checkForNextPopup, bool) {
  if (closing_) return;
  if (!Animated) return Hide(checkForNextPopup);
  closing_ = true;
  BlockTouches(*this, true);
  TweenScale(AnimatedPart(*this), {0, 0}, 0.25)
      .Name(tweenName)
      .OnEnd(this, &PopupBase::Hide, checkForNextPopup);
  if (const auto panel = object().Get<Panel>())
    TweenAlpha(*panel, 0, 0.25).Ease(Easing::InQuad).Name(fadeName);
}

void PopupBase::Hide(bool checkForNextPopup) {
  closing_ = false;
  BlockTouches(*this, false);
  PopupManager::Instance().ClosedPopup(*this);
  object().SetActive(false);
  NotifyClosed();
  if (checkForNextPopup) PopupManager::Instance().CheckForPopup();
}
void PopupBase::NotifyClosed() {
  if (!std::exchange(shown_, false)) return;
  CallGuarded(*this, "Closed", [this] { Closed(); });
}
