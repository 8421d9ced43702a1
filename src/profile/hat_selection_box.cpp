#include "profile/hat_selection_box.h"

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "shop/item_picture.h"
#include "shop/shop_controller.h"

template class ClassTable<HatSelectionBox, Field<&HatSelectionBox::picture>,
                          Field<&HatSelectionBox::prizeIcon>, Field<&HatSelectionBox::outline>,
                          Field<&HatSelectionBox::prize>, Field<&HatSelectionBox::itemNameLabel>,
                          Field<&HatSelectionBox::discountLabel>,
                          Field<&HatSelectionBox::getButton>, Field<&HatSelectionBox::wearButton>,
                          Field<&HatSelectionBox::check>, Field<&HatSelectionBox::discountObject>,
                          Op<&HatSelectionBox::OnBoxPressed>, Op<&HatSelectionBox::OnWearPressed>,
                          Op<&HatSelectionBox::OnGetPressed>>;
template class ClassTable<HatsPreview, Field<&HatsPreview::table>>;

void HatSelectionBox::InitBox(const Shared<ItemData>& item) {
  item_ = item;
  isOwned_ = item->userOwns();
  const Shared<DiscountData> sale = ShopController::Instance().GetDiscountData(item->itemId);
  const bool isReduced = sale && !isOwned_;
  price_ = isReduced ? sale->newPrice : item->shopPriceValue;
  discountObject->SetActive(isReduced && !sale->discountIndicator.empty());
  if (isReduced) discountLabel->SetText(sale->discountIndicator);
  ShowItemPicture(*picture, *item);
  picture->FitToContent();
  itemNameLabel->SetKey(item->languageKeyName);
  ShowPrice();
  Select(false);
}
void HatSelectionBox::ShowPrice() {
  for (const auto& part : {Ref(prize->object()), Ref(prizeIcon->object()), getButton})
    part->SetActive(!isOwned_);
  prize->SetText(std::to_string(price_));
  prizeIcon->picture = item_->shopPriceType == PriceType::Gold ? "gold" : "chips";
}
void HatSelectionBox::Select(bool select) {
  isSelected_ = select;
  outline->SetAlpha(select ? 1 : 0.3f);
  check->SetActive(select);
  wearButton->SetActive(!select && isOwned_);
  getButton->SetActive(!select && !isOwned_);
  if (select) OnSelected(ItemId());
}
void HatSelectionBox::OnBoxPressed() {
  if (isOwned_ && !isSelected_) Select(true);
}
void HatSelectionBox::OnItemBought() {
  isOwned_ = true;
  ShowPrice();
  Select(true);
}

void HatsPreview::Init(const std::vector<std::string>& pictures) {
  if (pictures.empty()) return;
  size_t next = 0;
  for (const auto& place : table->children()) {
    Sprite& hat = place->Require<Sprite>();
    hat.picture = pictures[next++ % pictures.size()];
    hat.FitToContent();
    place->pose.scale = {0.2f, 0.2f};
  }
}
