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
constexpr float bannerHidden = 200;  // how far up it waits, behind the top bar
constexpr double bannerSlides = 1, bannerStays = 6;
}  // namespace

void TopScreenNotification::CustomStart(const Value& value) {
  const auto data = value.As<Shared<TopScreenNotificationData>>();
  topText->SetText(data->topLine);
  bottomText->SetText(data->bottomLine);
  sparkles->SetActive(data->sparkles);
  shop_ = data->shop;
  CancelCalls("away");
  Slide(bannerHidden, 0);
  CallLater("away", bannerStays,
            [this] { Slide(0, bannerHidden).OnEnd(this, &TopScreenNotification::OnClosePress); });
}
Tween TopScreenNotification::Slide(float from, float to) {
  const auto put = [this](float y) {
    Place place = holder->place();
    place.shift.y = y;
    holder->SetPlace(place);
  };
  put(from);
  return TweenValue(this, from, to, bannerSlides, put).Name("slide");
}
void TopScreenNotification::MessageClicked() {
  StopTween(object(), "slide");
  OpenCurrencyShop(shop_, "ShopUpdateNotification");
  Close();
}
