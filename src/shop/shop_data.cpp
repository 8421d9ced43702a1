#include "shop/shop_data.h"

#include <algorithm>

#include "core/ui_tools.h"
#include "engine/base/text.h"
#include "engine/text/language.h"
#include "net/time_manager.h"
#include "shop/shop_controller.h"
#include "shop/special_offer_data.h"

namespace {
/// Reads the fields of one record. A value of the wrong type counts as missing.
struct RecordReader {
  const Json& data;

  void operator()(std::string_view name, std::string& to) const {
    if (const Json value = data[name]; value.IsText()) to = value.As<std::string>();
  }
  void operator()(std::string_view name, bool& to) const {
    const Json value = data[name];
    if (value.kind() == Json::Kind::Bool || value.IsNumber()) to = value.As<bool>();
  }
  template <Number T>
  void operator()(std::string_view name, T& to) const {
    if (const Json value = data[name]; value.IsNumber()) to = value.As<T>();
  }
  void operator()(std::string_view name, PriceType& to) const {
    if (const Json value = data[name]; value.IsNumber()) to = PriceType(value.As<int>());
  }
  template <class T>
  void operator()(std::string_view name, std::vector<T>& to) const {
    to = ReadValues<T>(data[name]);
  }
  /// Reads six hexadecimal digits without a leading "#".
  void operator()(std::string_view name, Color& to) const {
    if (const Json value = data[name]; value.IsText())
      to = UITools::HexToColor(value.As<std::string>().substr(0, 6), to);
  }
  void ReadUrl(std::string_view name, std::string& to) const {
    (*this)(name, to);
    to = WithoutBackslashes(to);
  }
};
}  // namespace

ItemData::ItemData(const Json& data) {
  const RecordReader read{data};
  read("itemId", itemId);
  read("type", type);
  read("appearanceType", appearanceType);
  read("currencyType", currencyType);
  read("consumableType", consumableType);
  read("amount", amount);
  read("name", name);
  read("languageKeyName", languageKeyName);
  read("languageKeyDescription", languageKeyDescription);
  read("image", image);
  read("offerImageId", offerImageId);
  read.ReadUrl("imageUrl", imageUrl);
  read.ReadUrl("offerImageUrl", offerImageUrl);
  read("animatedAssetIdentifier", animatedAssetIdentifier);
  read("shirtColor", shirtColor);
  read("shopActive", shopActive);
  read("gender", gender);
  read("level", level);
  read("shopPriceType", shopPriceType);
  read("shopPriceValue", shopPriceValue);
  read("isFreeGift", isFreeGift);
  read("bestValue", bestValue);
  read("fakeAmount", fakeAmount);
  read("tags", tags);
  for (const auto& [category, value] : data["priority"].members()) {
    const auto id = ParseNumber<int64_t>(category), place = value.AsNumber<int64_t>();
    if (id && place) priority[*id] = *place;
  }
}
bool ItemData::HasTag(int64_t tagId) const { return std::ranges::find(tags, tagId) != tags.end(); }
int64_t ItemData::PriorityIn(int64_t categoryId) const {
  const auto found = priority.find(categoryId);
  return found == priority.end() ? 0 : found->second;
}
int64_t ItemData::userOwnsAmount() const {
  return ShopController::Instance().GetInventoryAmount(itemId);
}

InventoryData::InventoryData(const Json& data) {
  const RecordReader read{data};
  read("userId", userId);
  read("itemId", itemId);
  read("amount", amount);
}

PackageData::PackageData(const Json& data) {
  const RecordReader read{data};
  read("packageId", packageId);
  read("name", name);
  read("description", description);
  read("sku", sku);
  if (sku.find("http") != sku.npos) sku = WithoutBackslashes(sku);
  read("displayOrder", displayOrder);
  read("dollarPrice", dollarPrice);
  read("currency", currency);
  read("currencyPrice", currencyPrice);
  read("discountPercentage", discountPercentage);
  read("imageId", imageId);
  read("itemList", items);
  read("packageContainerList", packageContainers);
  read("tags", tags);
  read("userSegmentIds", userSegmentIds);
}
Shared<ItemData> PackageData::GetFirstItem() const {
  return items.empty() ? Shared<ItemData>() : ShopController::Instance().GetItem(items[0]);
}
int PackageData::GetDolarValueInCents() const {
  return UITools::ConvertVersionStringToInt(dollarPrice);
}
int64_t PackageData::GetChipsValue() const {
  const Shared<ItemData> item = GetFirstItem();
  return item && item->IsCurrency() ? item->amount : 0;
}
double PackageData::GetChipsPerCentValue() const {
  const int cents = GetDolarValueInCents();
  return cents > 0 ? double(GetChipsValue()) / cents : 0;
}
bool PackageData::HasTag(const std::string& tag) const {
  return std::ranges::find(tags, tag) != tags.end();
}
bool PackageData::IsForSegment(int segment) const {
  return std::ranges::any_of(userSegmentIds, [=](int id) { return id == segment || id == 0; });
}

DiscountData::DiscountData(const Json& data) {
  const RecordReader read{data};
  read("itemId", itemId);
  read("desc", desc);
  read("discountIndicator", discountIndicator);
  read("engagementGroup", engagementGroup);
  read("orgPrice", orgPrice);
  read("newPrice", newPrice);
  read("newAmount", newAmount);
  read("startDate", startDate);
  read("endDate", endDate);
  read("percentage", percentage);
  read("bestDeal", bestDeal);
  read("userSegments", userSegments);
}
bool DiscountData::IsActive() const {
  const auto now = int64_t(TimeManager::Instance().getUnixTimeSeconds());
  return startDate <= now && now <= endDate;
}

CategoryData::CategoryData(const Json& data) {
  const RecordReader read{data};
  read("catId", catId);
  read("parentId", parentId);
  read("label", name);
  read("description", description);
  read("languageKeyLabel", languageKeyLabel);
  read("image", image);
  read("order", order);
  read("tags", tags);
  read("packageContainers", packageContainers);
  read("headerColor", headerColor);
  read("buttonColor", buttonColor);
  read("backdropColor", backdropColor);
  children = ReadShared<CategoryData>(data["children"]);
}

TagData::TagData(const Json& data) {
  const RecordReader read{data};
  read("tagId", tagId);
  read("name", name);
  read("description", description);
  read("image", image);
}

SpecialOfferData::SpecialOfferData(const Json& data) {
  const RecordReader read{data};
  read("offerId", offerId);
  read("referenceText", referenceName);
  read("type", offerType);
  read("title", title);
  read("titleLangKey", titleLangKey);
  read("subTitle", subTitle);
  read("subTitleLangKey", subTitleLangKey);
  read("value", value);
  read("valueLangKey", valueLangKey);
  read("dealsText", dealsText);
  read("dealsTextLangKey", dealsTextLangKey);
  read("topLineNotification", topLineNotification);
  read("topLineNotificationLangKey", topLineNotificationLangKey);
  const auto color = [&](const char* name, Color& to) {
    to = UITools::HexToColor(data.Get(name, ""), to);
  };
  color("titleColor", titleColor);
  color("subTitleColor", subTitleColor);
  color("valueColor", valueColor);
  timerTxtColor = titleColor;  // readable on the same background
  color("durationColor", timerTxtColor);
  color("topGradientColor", topGradientColor);
  color("bottomGradientColor", bottomGradientColor);
  color("buttonLeftColor", buttonLeftColor);
  color("buttonRightColor", buttonRightColor);
  color("dealsBackgroundColor", dealsBackgroundColor);
  color("dealsStripeColor", dealsStripeColor);
  color("dealsTextColor", dealsTextColor);
  read("duration", duration);
  int64_t start = 0;
  read("durationStartTime", start);
  durationStartTime = double(start);
  read.ReadUrl("imageUrl", imageUrl);
  read.ReadUrl("dealsImageUrl", dealsImageUrl);
  read("shopTab", shopTabs);
  for (std::string& tab : shopTabs) tab = Lower(tab);
  read("showToplineNotification", showToplineNotification);
  read("showOfferDirectly", showOfferDirectly);
  if (const Json package = data["packageData"]; package.IsObject())
    packageData = MakeShared<PackageData>(package);
}
bool SpecialOfferData::HasShopTab(const std::string& tab) const {
  return std::ranges::find(shopTabs, tab) != shopTabs.end();
}
double SpecialOfferData::SecondsLeft() const {
  const double passed = TimeManager::Instance().getUnixTimeSeconds() - durationStartTime;
  return std::max(double(duration) - passed, 0.0);
}
std::string OfferText(const std::string& key, const std::string& text) {
  return HasText(key) ? Translate(key) : text;
}
