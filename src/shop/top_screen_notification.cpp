#include "shop/top_screen_notification.h"

#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "engine/text/label.h"
#include "shop/open_currency_shop.h"
#include "shop/shop_controller.h"
#include "ui/popups/popup_manager.h"

class SpecialOfferPopup;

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
/// Waits until the offer's own popup is closed, because it would cover the banner. If the offer was
/// bought there, there is nothing left to announce.
Routine TopScreenNotification::SlideInAndOut() {
  co_await Until(
      [] { return !PopupManager::Instance().CheckIfPopupOpen(popupOf<SpecialOfferPopup>); });
  if (!ShopController::Instance().specialOfferData) co_return OnClosePress();
  Slide(hiddenShift, 0);
  co_await Seconds(visibleSeconds);
  Slide(0, hiddenShift).OnEnd(this, &TopScreenNotification::OnClosePress);
}
void TopScreenNotification::SetShift(float y) {
  Place place = holder->place();
  place.shift.y = y;
  holder->SetPlace(place);
}
Tween TopScreenNotification::Slide(float from, float to) {
  SetShift(from);
  return TweenValue(this, from, to, slideSeconds, [this](float y) { SetShift(y); }).Name("slide");
}
void TopScreenNotification::MessageClicked() {
  StopTween(object(), "slide");
  OpenCurrencyShop(shop_, "ShopUpdateNotification");
  Close();
}
