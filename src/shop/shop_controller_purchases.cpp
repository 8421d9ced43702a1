#include <utility>

#include "accounts/social_manager.h"
#include "analytics/analytics_handler.h"
#include "core/debug_logger.h"
#include "engine/base/text.h"
#include "net/user_game_info.h"
#include "shop/chest_reward_animation_data.h"
#include "shop/shop_controller.h"
#include "ui/popups/popup_manager.h"
#include "ui/sound_engine.h"

class ItemBoughtComponent;
class InventoryDialogueContainerComponent;
class ChestRewardAnimation;

// The shop's screens, purchases with chips or gold, and the inventory.

namespace {
/// Returns the kind of item that analytics record, such as "hat" or "chest".
const std::string& AnalyticsKindOf(const ItemData& item) {
  return item.type == "appearance" ? item.appearanceType : item.type;
}
/// Puts on a new hat, shirt or pin, as the backend has already done.
void WearItem(const ItemData& item) {
  UserGameInfo& player = UserGameInfo::Instance();
  const std::string& kind = AnalyticsKindOf(item);
  if (kind == "hat") player.SetHatId(item.itemId);
  if (kind == "shirt") player.SetShirtId(item.itemId);
  if (kind == "pin") player.SetButtonId(item.itemId);
}
}  // namespace

// The screens.

void ShopController::OpenShop(ShopContent content) {
  isShopScreenOpen_ = true;
  OnOpenShop(std::move(content));
}
void ShopController::OpenShopWithCatTag(int64_t tagId) {
  isShopScreenOpen_ = true;
  OnOpenShopWithCatTag(tagId);
}
void ShopController::CloseShop() {
  OnCloseShop();
  isShopScreenOpen_ = false;
}
void ShopController::OnShopClosed() {
  isShopScreenOpen_ = false;
  OnShopClosedEvent();
}
void ShopController::OnCurrencyShopClosed() {
  isCurrencyShopOpen_ = false;
  OnShopClosedEvent();
}

// Purchases with chips or gold. The backend has already booked a purchase when it reports it.

void ShopController::OnItemBought(int callId, Json reply) {
  SoundEngine::PlayAudioFromResource("purchase");
  PopupManager::Instance().Open(popupOf<ItemBoughtComponent>);
  const InventoryData row(reply["inventoryRow"]);
  if (row.itemId != -1) AddItemToInventory(row);
  // The event at the end must come even if this answer is damaged, because others wait for it.
  if (const Shared<ItemData> item = GetItem(row.itemId))
    CallGuarded(*this, "OnItemBought", [&] { ApplyPurchase(*item); });
  else LogError("the bought item isn't in the catalogue: " + reply.Print());
  OnBuyItemCompleteEvent(callId, row.itemId);
}
void ShopController::ApplyPurchase(const ItemData& item) {
  PopupManager::Instance().TriggerAction(popupOf<ItemBoughtComponent>, item.type);
  WearItem(item);
  const Shared<DiscountData> sale = GetDiscountData(item.itemId);
  const int64_t price = sale ? sale->newPrice : item.shopPriceValue;
  const bool forGold = item.shopPriceType == PriceType::Gold;
  const bool forChips = item.shopPriceType == PriceType::Chips;
  const std::string currency = forGold ? "gold" : forChips ? "chips" : "";
  const std::string currencyType = forGold ? "PREMIUM_GRIND" : forChips ? "GRIND" : "";

  AnalyticsHandler& analytics = AnalyticsHandler::Instance();
  UserGameInfo& player = UserGameInfo::Instance();
  if (!currency.empty()) analytics.DeltaEconomyBalanceEvent(currencyType, "item_purchase", -price);
  if (AnalyticsKindOf(item) == "hat")
    SocialManager::Instance().UnlockAchievement(GamesAchievement::ItemBought);
  analytics.DeltaItemBought(AnalyticsKindOf(item), item.name, Upper(player.gender), item.itemId, 1,
                            price, currency, currencyType, bool(sale));
  RegisterItemCollected("shop", item, bool(sale), price, currency, currencyType);

  if (forGold) player.SetGold(Difference(player.gold(), price));
  if (forChips) {
    player.SetChips(Difference(player.chips(), price));
    player.OnNotableChipsGain();
  }
  player.AddGolChipsXp("buy_item",
                       {.itemIds = {item.itemId}, .viewportPos = purchaseTransformPosition});
}

// The inventory.

void ShopController::AddItemToInventory(const InventoryData& row) {
  if (const Shared<InventoryData> own = GetInventoryItem(row.itemId)) own->amount = row.amount;
  else inventory_.push_back(MakeShared<InventoryData>(row));
}
void ShopController::AddItemToInventory(int64_t itemId) {
  InventoryData row;
  row.userId = UserGameInfo::Instance().userId;
  row.itemId = itemId;
  row.amount = Sum(GetInventoryAmount(itemId), 1);
  AddItemToInventory(row);
}
void ShopController::RemoveItemFromInventory(int64_t itemId, int64_t amount) {
  if (const Shared<InventoryData> row = GetInventoryItem(itemId))
    row->amount = Difference(row->amount, amount);
}
void ShopController::RegisterItemCollected(const std::string& source, const ItemData& item,
                                           bool isSale, int64_t price,
                                           const std::string& currencyName,
                                           const std::string& currencyType) const {
  DebugLogger::LogGameEvent("User gained item id " + std::to_string(item.itemId) + ":" + item.name +
                            " from:" + source);
  AnalyticsHandler::Instance().DeltaItemCollected(
      source, AnalyticsKindOf(item), item.name, Upper(UserGameInfo::Instance().gender), item.itemId,
      1, price, currencyName, currencyType, isSale);
}

/// The chests open at once if the player is looking at the inventory and isn't in a game; otherwise
/// their popups wait in the queue.
void ShopController::ConsumeChestsInInventory() {
  PopupManager& popups = PopupManager::Instance();
  const bool atOnce = popups.CheckIfPopupOpen(popupOf<InventoryDialogueContainerComponent>) &&
                      !PopupManager::IsPlaying();
  std::map<int64_t, int64_t> counted;
  for (const Shared<ItemData>& chest : GetInventoryItemsWithTag(GetTagIdFromName("chest"))) {
    const int64_t id = chest->itemId;
    if (++counted[id] <= queuedChests_[id]) continue;
    ++queuedChests_[id];
    const auto opening = MakeShared<ChestRewardAnimationData>();
    opening->itemId = id;
    opening->chestType = chest->animatedAssetIdentifier;
    opening->prizeOrigin = chest->name;
    opening->dropChest = false;
    opening->chestScale = {130, 130, 130};
    opening->chestPos = {0, -45, 0};
    opening->OnComplete = {this, [=, this] { --queuedChests_[id]; }};
    popups.AddToQueue(popupOf<ChestRewardAnimation>, opening, atOnce);
  }
}
