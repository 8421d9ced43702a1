#include "hints/hint_base.h"

#include <algorithm>
#include <utility>

#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "hints/hints_controller.h"
#include "ui/popups/popup_manager.h"

template class RecordTable<CustomCheck, Field<&CustomCheck::CheckName>,
                           Field<&CustomCheck::CheckValue>>;
template class ClassTable<HintBase, Field<&HintBase::Name>, Field<&HintBase::ShowAmount>,
                          Field<&HintBase::OnlyInTutorial>, Field<&HintBase::EnterAnimation>,
                          Field<&HintBase::ActiveTime>, Field<&HintBase::LevelCap>,
                          Field<&HintBase::CustomCheckList>, Optional<&HintBase::PokerBabe>,
                          Optional<&HintBase::Message>, Optional<&HintBase::TalkBalloon>>;

namespace {
constexpr double enterSeconds = 0.15;
constexpr double partDelay = 0.25;  // seconds between the appearance of two parts
}  // namespace

bool HintBase::CustomCheck(const Value&) { return !PopupManager::IsDialogueOpen(); }
void HintBase::CustomStart(const Value& blockInterface) {
  ShowHint();
  HintsController::Instance().BlockUI(blockInterface.As<bool>());
}

void HintBase::StoreTemplatePlaces() {
  if (std::exchange(hasTemplatePlaces_, true)) return;
  if (PokerBabe) orgBabePosition_ = PokerBabe->pose.position;
  if (TalkBalloon) orgTalkBalloonScale_ = TalkBalloon->pose.scale;
  if (!Message) return;
  orgMessageScale_ = Message->pose.scale;
  arrow_ = Message->Find("Sprite - Arrow");
  if (arrow_) orgArrowPosition_ = arrow_->pose.position;
}

void HintBase::ShowHint() {
  StoreTemplatePlaces();
  saveData();
  // Figure, balloon and message appear one after the other.
  const double balloonAt = PokerBabe ? 2 * partDelay : partDelay;
  const double messageAt =
      (TalkBalloon ? balloonAt + partDelay : partDelay) + (PokerBabe ? partDelay : 0);
  if (PokerBabe) {
    PokerBabe->SetActive(true);
    PokerBabe->pose.position = glm::vec3(orgBabePosition_, 0);
    if (EnterAnimation)
      TweenPosition(*PokerBabe, orgBabePosition_ + glm::vec2(800, 0), enterSeconds)
          .From()
          .Delay(partDelay)
          .Ease(Easing::OutCirc)
          .Name("enter");
  }
  if (TalkBalloon) PopIn(*TalkBalloon, orgTalkBalloonScale_, balloonAt);
  if (Message) PopIn(*Message, orgMessageScale_, messageAt);
  if (arrow_) {
    arrow_->pose.position = glm::vec3(orgArrowPosition_, 0);
    TweenPosition(*arrow_, orgArrowPosition_ + 25.0f * arrow_->pose.Up(), 0.75)
        .Ease(Easing::InCubic)
        .PingPong()
        .Endless("bob");
  }
  isActive_ = true;
  shownSeconds_ = 0;
}
void HintBase::PopIn(Object& part, glm::vec2 scale, double delay) {
  part.pose.scale = scale;
  if (!EnterAnimation) return;
  TweenScale(part, {0, 0}, enterSeconds).From().Delay(delay).Ease(Easing::OutCirc).Name("enter");
}
bool HintBase::IsReadable() const { return !Message || !IsTweened(*Message); }

void HintBase::saveData() { HintsController::Instance().IncrementHintConditionInt(Name); }
bool HintBase::CustomValidation() {
  return std::ranges::all_of(CustomCheckList, [](const ::CustomCheck& check) {
    return HintsController::Instance().LoadHintConditionInt(check.CheckName) >= check.CheckValue;
  });
}

void HintBase::OnFrame() {
  if (!isActive_ || ActiveTime <= 0) return;
  if (shownSeconds_ < ActiveTime) {
    shownSeconds_ += World::Current().unscaledFrameTime();
    return;
  }
  isActive_ = false;
  CloseHint(false);
}
void HintBase::OnDisable() {
  if (arrow_) StopTween(*arrow_, "bob");
}

void HintBase::CloseHint(bool checkForNextPopup) {
  if (object().Active()) HintsController::Instance().HintClosed(Name);
  Close(checkForNextPopup, false);
}
void HintBase::Close(bool checkForNextPopup, bool forceClosed) {
  if (!forceClosed || !ShowInTutorial) PopupBase::Close(checkForNextPopup, forceClosed);
}
