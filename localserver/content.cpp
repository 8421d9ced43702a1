#include "localserver/content.h"

#include <fmt/format.h>

#include "engine/base/text.h"
#include "engine/drawing/picture_index.h"
#include "localserver/shop.h"
#include "localserver/world.h"

namespace {
using Mistakes = std::vector<std::string>;

void CheckItems(const Backend& backend, const std::string& owner, const Json& itemIds,
                Mistakes& mistakes) {
  if (itemIds.size() == 0) mistakes.push_back(owner + " has no items");
  for (const Json& id : itemIds.items())
    if (!CatalogueItem(backend, id.As<int64_t>()))
      mistakes.push_back(owner + ": there is no item " + id.Print());
}

void CheckCoupons(const Backend& backend, Mistakes& mistakes) {
  for (const auto& [code, coupon] : backend.state()["coupons"].members()) {
    CheckItems(backend, "coupon " + code, coupon["itemIds"], mistakes);
    if (code != Upper(code) || code.find(' ') != code.npos)
      mistakes.push_back("coupon " + code + " must be in capitals and without spaces");
  }
}

void CheckPromotion(const Backend& backend, const std::string& name, const Json& message,
                    Mistakes& mistakes) {
  if (!message) mistakes.push_back(name + " has no message");
  const std::string coupon = message.Get("couponCode", "");
  if (!coupon.empty() && !backend.state()["coupons"].Has(coupon))
    mistakes.push_back(name + ": there is no coupon " + coupon);
  for (const Json& id : message["packages"].items())
    if (!CataloguePackage(backend, id.AsNumber<int64_t>().value_or(0)))
      mistakes.push_back(name + ": there is no package " + id.Print());
  const std::string picture = message["promoImageId"].Print();
  if (message && !message.Has("promoImageURL") && !FindPictureInfo("ex_assets/Promos/" + picture))
    mistakes.push_back(name + ": there is no picture " + picture);
}

void CheckShop(const Backend& backend, Mistakes& mistakes) {
  const Json shop = backend.state()["shop"];
  for (const Json& package : shop["packageList"].items())
    CheckItems(backend, "package " + package["packageId"].Print(), package["itemList"], mistakes);
  for (const Json& sale : shop["discountList"].items()) {
    const std::string name = "the sale of item " + sale["itemId"].Print();
    CheckItems(backend, name, Json::List({sale["itemId"]}), mistakes);
    const Json item = CatalogueItem(backend, sale.Get<int64_t>("itemId"));
    const char* change = item.Has("currencyType") ? "newAmount" : "newPrice";
    if (sale.Get<int64_t>(change) <= 0) mistakes.push_back(name + " has no " + change);
    if (sale.Get<int64_t>("endDate") < sale.Get<int64_t>("startDate"))
      mistakes.push_back(name + " ends before it begins");
  }
}
}  // namespace

std::vector<std::string> FindContentMistakes(const Backend& backend) {
  Mistakes mistakes;
  CheckShop(backend, mistakes);
  CheckCoupons(backend, mistakes);
  const Json state = backend.state();
  if (const Json welcome = state["promotions"]["welcome"])
    CheckItems(backend, "the welcome gift", Json::List({welcome["entry"]["request"]["itemId"]}),
               mistakes);
  for (const char* list : {"days", "later"}) {
    int place = 0;
    for (const Json& row : state["promotions"][list].items())
      CheckPromotion(backend, fmt::format("promotion {} in \"{}\"", ++place, list), row["message"],
                     mistakes);
  }
  for (const Json& message : state["gameData"]["promotionMessages"].items()) {
    const std::string name = "promotion " + message["messageId"].Print();
    CheckPromotion(backend, name, message, mistakes);
    if (message.Get<double>("endTime") < backend.Now()) mistakes.push_back(name + " is over");
  }
  const Json closed = ClosedSaloons(backend);
  for (const Json& one : closed.items())
    if (!SaloonOf(one.Get<int64_t>("locationId")))
      mistakes.push_back("there is no saloon to close: " + one.Print());
  return mistakes;
}
