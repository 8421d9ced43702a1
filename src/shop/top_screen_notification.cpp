#include "shop/top_screen_notification.h"

#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "engine/text/label.h"
#include "shop/open_currency_shop.h"

template class ClassTable<
    TopScreenNotification, Field<&TopScreenNotification::topText>,
    Field<&TopScreenNotification::bottomText>, Field<&TopScreenNotification::sparkles>,
    Field<&TopScreenNotification::holder>, Tap<&TopScreenNotification::MessageClicked>>;

namespace {
constexpr float hiddenShift = 200;  // upward shift that hides it behind the top bar
constexpr double slideSeconds = 1, visibleSeconds = 6;
}  // namespace

void TopScreenNotification::CustomStart(const Value& value) {
  const auto data = value.As<Shared<TopScreenNotificationData>>();
  topText->SetText(data->topLine);
  bottomText->SetText(data->bottomLine);
  sparkles->SetActive(data->sparkles);
  shop_ = data->shop;
  StopTween(object(), "slide");
  StopRoutines();
  SetShift(hiddenShift);
  SlideInAndOut();
}
Routine TopScreenNotification::SlideInAndOut() {
  SlideTo(0);
  co_await Seconds(visibleSeconds);
  SlideTo(hiddenShift).OnEnd(this, &TopScreenNotification::OnClosePress);
}
void TopScreenNotification::SetShift(float y) {
  Place place = holder->place();
  place.shift.y = y;
  holder->SetPlace(place);
}
Tween TopScreenNotification::SlideTo(float y) {
  return TweenValue(this, holder->place().shift.y, y, slideSeconds,
                    [this](float now) { SetShift(now); })
      .Name("slide");
}
void TopScreenNotification::MessageClicked() {
  StopTween(object(), "slide");
  OpenCurrencyShop(shop_, "ShopUpdateNotification");
  Close();
}
