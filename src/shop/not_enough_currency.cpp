#include "core/localization_controller.h"
#include "shop/shop_controller.h"
#include "ui/popups/notice_popup.h"

void ShopController::OpenNotEnoughVirtualCurrency(const std::string& type, const std::string& key) {
  using Texts = LocalizationController;
  ShowNotice(Texts::Text("notenough_title" + type), Texts::Text(key), Texts::Text("ok"),
             NoticePopup::NoticeType::NOTICE,
             {this, [this] { OnNotEnougeVirtualCurrencyDialogClosedEvent(); }});
}
