#pragma once

#include <string>
#include <vector>

#include "core/asset_bundle_entry.h"
#include "engine/base/lasting.h"
#include "engine/base/reply.h"
#include "engine/scene/manager.h"

/// The downloaded assets: pictures and templates that change more often than the client. They are
/// loaded once after the login, one bundle after the other.
class AssetBundleController : public Manager<AssetBundleController> {
 public:
  /// Registers a bundle. The name of its file is its identity: the first one of a name counts.
  static Shared<AssetBundleEntry> AddSource(const std::string& url, int version);
  /// Loads all that are registered. The handler hears when every one has been tried.
  static void PreloadAll(Reply<> onDone = {}) { Instance().LoadAll(std::move(onDone)); }
  static void UnloadAllAssetBundles();
  static float loadProgress();  // 0 to 1

  /// An asset by its name, with T a Shared<Picture> or a TemplateRef: the client's own from the
  /// first folder that has it ("ex_assets/Hats/"), else that of the first bundle which holds the
  /// name. Empty when there is none.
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
  Routine LoadAll(Reply<> onDone);

  static inline Lasting<std::vector<Shared<AssetBundleEntry>>> entries_;
};
