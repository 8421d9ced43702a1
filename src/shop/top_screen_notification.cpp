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
  Place place = holder->place();
  place.shift.y = bannerHidden;
  holder->SetPlace(place);
  TweenValue(this, bannerHidden, 0, bannerSlides, [this](float y) {
    Place now = holder->place();
    now.shift.y = y;
    holder->SetPlace(now);
  }).Name("slide");
  CallLater("away", bannerStays + bannerSlides, [this] { SlideAway(); });
}
void TopScreenNotification::SlideAway() {
  TweenValue(this, 0, bannerHidden, bannerSlides,
             [this](float y) {
               Place now = holder->place();
               now.shift.y = y;
               holder->SetPlace(now);
             })
      .Name("slide")
      .OnEnd(this, &TopScreenNotification::OnClosePress);
}
void TopScreenNotification::MessageClicked() {
  StopTween(object(), "slide");
  OpenCurrencyShop(shop_, "ShopUpdateNotification");
  Close();
}
