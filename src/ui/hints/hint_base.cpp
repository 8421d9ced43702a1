#include "ui/hints/hint_base.h"

#include <algorithm>
#include <utility>

#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "ui/hints/hints_controller.h"

template class RecordTable<CustomCheck, Field<&CustomCheck::CheckName>,
                           Field<&CustomCheck::CheckValue>>;
template class ClassTable<HintBase, Field<&HintBase::Name>, Field<&HintBase::ShowAmount>,
                          Field<&HintBase::OnlyInTutorial>, Field<&HintBase::EnterAnimation>,
                          Field<&HintBase::ActiveTime>, Field<&HintBase::LevelCap>,
                          Field<&HintBase::CustomCheckList>, Optional<&HintBase::PokerBabe>,
                          Optional<&HintBase::Message>, Optional<&HintBase::TalkBalloon>>;

namespace {
constexpr double enterSeconds = 0.15;
constexpr double step = 0.25;  // from one part to the next
}  // namespace

void HintBase::CustomStart(const Value& blockInterface) {
  ShowHint();
  HintsController::Instance().BlockUI(blockInterface.As<bool>());
}

void HintBase::Remember() {
  if (std::exchange(mInit, true)) return;
  if (PokerBabe) mOrgBabePosition = PokerBabe->pose.position;
  if (TalkBalloon) mOrgTalkBalloonScale = TalkBalloon->pose.scale;
  if (!Message) return;
  mOrgMessageScale = Message->pose.scale;
  mArrow = Message->Find("Sprite - Arrow");
  if (mArrow) mOrgArrowPosition = mArrow->pose.position;
}

void HintBase::ShowHint() {
  Remember();
  saveData();
  // One after the other.
  const double balloonAt = PokerBabe ? 2 * step : step;
  const double messageAt = (TalkBalloon ? balloonAt + step : step) + (PokerBabe ? step : 0);
  if (PokerBabe) {
    PokerBabe->SetActive(true);
    PokerBabe->pose.position = glm::vec3(mOrgBabePosition, 0);
    if (EnterAnimation)
      TweenPosition(*PokerBabe, mOrgBabePosition + glm::vec2(800, 0), enterSeconds)
          .From()
          .Delay(step)
          .Ease(Easing::OutCirc)
          .Name("enter");
  }
  if (TalkBalloon) PopIn(*TalkBalloon, mOrgTalkBalloonScale, balloonAt);
  if (Message) PopIn(*Message, mOrgMessageScale, messageAt);
  if (mArrow) {
    mArrow->pose.position = glm::vec3(mOrgArrowPosition, 0);
    TweenPosition(*mArrow, mOrgArrowPosition + 25.0f * mArrow->pose.Up(), 0.75)
        .Ease(Easing::InCubic)
        .ThereAndBack()
        .Endless("bob");
  }
  mIsActive = true;
  mTimer = 0;
}
void HintBase::PopIn(Object& part, glm::vec2 scale, double delay) {
  part.pose.scale = scale;
  if (!EnterAnimation) return;
  TweenScale(part, {0, 0}, enterSeconds).From().Delay(delay).Ease(Easing::OutCirc).Name("enter");
}

void HintBase::saveData() { HintsController::Instance().IncrementHintConditionInt(Name); }
bool HintBase::CustomValidation() {
  return std::ranges::all_of(CustomCheckList, [](const ::CustomCheck& check) {
    return HintsController::Instance().LoadHintConditionInt(check.CheckName) >= check.CheckValue;
  });
}

void HintBase::OnFrame() {
  if (!mIsActive || ActiveTime <= 0) return;
  if (mTimer < ActiveTime) {
    mTimer += World::Current().unscaledFrameTime();
    return;
  }
  mIsActive = false;
  CloseHint(false);
}
void HintBase::OnDisable() {
  if (mArrow) StopTween(*mArrow, "bob");
}

void HintBase::CloseHint(bool checkForNextPopup) {
  if (object().Active()) HintsController::Instance().HintClosed(Name);
  Close(checkForNextPopup, false);
}
void HintBase::Close(bool checkForNextPopup, bool forceClosed) {
  if (!forceClosed || !ShowInTutorial) PopupBase::Close(checkForNextPopup, forceClosed);
}
