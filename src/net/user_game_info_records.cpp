#include <algorithm>

#include "core/debug_logger.h"
#include "core/q_config.h"
#include "engine/data/records.h"
#include "engine/data/store.h"
#include "net/user_game_info.h"

// Save records and unconfirmed purchases.

namespace {
constexpr int purchaseSlots = 20;
std::string SlotKey(int slot) { return "PurchaseBackup" + std::to_string(slot); }

/// The stored fields of a purchase, in their order.
constexpr std::string PurchageResponds::* purchaseFields[] = {
    &PurchageResponds::orderId,        &PurchageResponds::packageName,
    &PurchageResponds::receipt,        &PurchageResponds::SKU,
    &PurchageResponds::token,          &PurchageResponds::developerPayload,
    &PurchageResponds::externalUserId,
};

/// Joins the fields with "*", or as a JSON list if a field contains one.
std::string PurchaseText(const PurchageResponds& purchase) {
  std::string text;
  Json list = Json::List();
  for (const auto field : purchaseFields) {
    if (field != purchaseFields[0]) text += '*';
    text += purchase.*field;
    list.Append(purchase.*field);
  }
  const bool parted = std::ranges::count(text, '*') == std::ssize(purchaseFields) - 1;
  return parted ? text : list.Print();
}

std::optional<PurchageResponds> ReadPurchase(int slot) {
  if (!Store::Has(SlotKey(slot))) return {};
  const std::string text = Store::GetText(SlotKey(slot));
  std::vector<std::string> parts;
  if (const Json list = Json::Parse(text); list.IsList()) {
    parts = ReadValues<std::string>(list);
  } else {
    for (size_t begin = 0, end; begin <= text.size(); begin = end + 1) {
      end = std::min(text.find('*', begin), text.size());
      parts.push_back(text.substr(begin, end - begin));
    }
  }
  if (parts.size() < std::size(purchaseFields)) {
    LogError("the stored purchase " + std::to_string(slot) + " is incomplete");
    return {};
  }
  PurchageResponds purchase;
  for (size_t i = 0; i < std::size(purchaseFields); ++i) purchase.*purchaseFields[i] = parts[i];
  return purchase;
}
}  // namespace

Json UserGameInfo::getUserData(const std::string& key, bool withBuildVersion) {
  if (const auto cached = userSaveData_.find(key); cached != userSaveData_.end())
    return cached->second;
  const std::string text =
      Store::GetText(withBuildVersion ? QConfig::Config().buildVersion + "_" + key : key);
  const Json record = text.empty() ? Json::Object() : Json::Parse(text);
  if (!record.IsObject()) {  // the damaged text stays in the store
    DebugLogger::NotifyBugsnag("getUserData save file corrupt: " + key);
    return Json::Object();
  }
  return userSaveData_[key] = record;
}
void UserGameInfo::savePlayerData(const std::string& key) {
  const auto record = userSaveData_.find(key);
  if (record == userSaveData_.end()) return Log(LogLevel::Warning, "there is nothing to save");
  Store::SetText(key, record->second.Print());
  Store::Save();
}
void UserGameInfo::SetUserData(const std::string& key, Json jsonObject) {
  userSaveData_[key] = std::move(jsonObject);
}
void UserGameInfo::cleanSaveData(const std::string& key) {
  userSaveData_.erase(key);
  Store::Delete(key);
  Store::Save();
}
Json UserGameInfo::getTutorialData(const std::string& key) {
  const Json tutorial = getUserData(key)["tutorial"];
  return tutorial ? tutorial : Json::Object();
}

void UserGameInfo::SaveConsumablePurchaseData(const PurchageResponds& data) {
  int slot = 0;
  while (slot < purchaseSlots && Store::Has(SlotKey(slot))) ++slot;
  if (slot == purchaseSlots)
    return LogError(
        "Memory capacity exceeded! The amount of stored <SaveConsumablePurchaseData> is bigger "
        "than " +
        std::to_string(purchaseSlots));
  Store::SetText(SlotKey(slot), PurchaseText(data));
  Store::Save();
  Log(LogLevel::Info, "######### Amount of purchases in the backup: " + std::to_string(slot + 1));
}
std::vector<PurchageResponds> UserGameInfo::GetConsumablePurchaseData() const {
  std::vector<PurchageResponds> all;
  for (int slot = 0; slot < purchaseSlots; ++slot)
    if (const auto purchase = ReadPurchase(slot)) all.push_back(*purchase);
  return all;
}
void UserGameInfo::ClearConsumablePurchaseData(const std::string& sku) {
  for (int slot = 0; slot < purchaseSlots; ++slot) {
    if (sku.empty()) {
      Store::Delete(SlotKey(slot));
    } else if (const auto purchase = ReadPurchase(slot); purchase && purchase->SKU == sku) {
      return Store::Delete(SlotKey(slot));
    }
  }
}
