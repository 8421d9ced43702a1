#pragma once

#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/process_wide.h"
#include "engine/scene/manager.h"
#include "ui/asset_bundle_entry.h"

/// The downloaded assets: pictures and templates that change more often than the client. They are
/// loaded after the login, one bundle after the other.
class AssetBundleController : public Manager<AssetBundleController> {
 public:
  /// Registers a bundle. If one with the same file name is registered already, returns that one.
  static Shared<AssetBundleEntry> AddSource(const std::string& url, int version);
  /// Loads all registered bundles. onDone is called after the last one, even if some have failed.
  static void PreloadAll(Callback<> onDone = {}) { Instance().LoadAll(std::move(onDone)); }
  static void UnloadAllAssetBundles();
  static float loadProgress();  // 0 to 1

  /// Returns an asset by its name, or nothing if there is none. T is Shared<Picture> or
  /// TemplateRef. The client's own assets come first, searched in the folders of `paths`
  /// ("ex_assets/Hats/"), then the bundles in the order of their registration.
  template <class T>
  static T GetAsset(const std::string& assetName, const std::vector<std::string>& paths = {}) {
    for (const std::string& path : paths)
      if (T own = BuiltIn<T>(path + assetName)) return own;
    const AssetBundleEntry* entry = FindEntryOf(assetName);
    return entry ? entry->GetAsset<T>(assetName) : T();
  }
  static bool CheckIfAvailable(const std::string& assetName) { return FindEntryOf(assetName); }

 private:
  template <class T>
  static T BuiltIn(const std::string& name);
  static const AssetBundleEntry* FindEntryOf(const std::string& assetName);
  Routine LoadAll(Callback<> onDone);

  static inline ProcessWide<std::vector<Shared<AssetBundleEntry>>> entries_;
};
