#pragma once

#include <string>

#include "engine/drawing/picture.h"
#include "engine/network/download.h"

/// One bundle of downloaded assets.
class AssetBundleEntry {
 public:
  AssetBundleEntry(std::string url, int version);

  const std::string& url() const { return url_; }
  int version() const { return version_; }
  const std::string& assetName() const { return assetName_; }  // the last part of the URL
  bool isLoaded() const { return bool(bundle_); }
  bool wasCachedDownload() const { return wasCachedDownload_; }
  float progress() const;  // 0 to 1; 1 only once the bundle is loaded

  void Load();
  /// Whether loading has ended, successfully or not. Call Finish() then: it takes over the bundle
  /// and returns whether there is one.
  bool IsOver() const { return isLoaded() || (download_ && download_->isOver); }
  bool Finish();

  bool ContainsAsset(const std::string& name) const;
  /// T is Shared<Picture> or TemplateRef. Empty if the asset is of another kind.
  template <class T>
  T GetAsset(const std::string& name) const;
  void Unload();

 private:
  bool CanGet(const std::string& name) const;

  std::string url_;
  int version_;
  std::string assetName_;
  bool wasCachedDownload_ = false;
  Shared<Download> download_;
  Shared<Bundle> bundle_;
};
