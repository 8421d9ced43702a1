#include "ui/asset_bundle_entry.h"

#include <fmt/format.h>

#include "engine/base/log.h"

AssetBundleEntry::AssetBundleEntry(std::string url, int version)
    : url_(std::move(url)), version_(version), assetName_(url_.substr(url_.rfind('/') + 1)) {}

float AssetBundleEntry::progress() const {
  if (isLoaded()) return 1;
  return download_ ? float(0.99 * download_->progress) : 0;
}

void AssetBundleEntry::Load() {
  if (isLoaded()) return;
  wasCachedDownload_ = Downloads::Has(url_, version_);
  download_ = Downloads::Load(url_, version_);
}
bool AssetBundleEntry::Finish() {
  if (isLoaded()) return true;
  Log(LogLevel::Info, "DOWNLOAD COMPLETE:" + assetName_);
  if (!download_->bundle) LogError("ERROR:  - " + download_->error);
  bundle_ = download_->bundle;
  return isLoaded();
}

bool AssetBundleEntry::ContainsAsset(const std::string& name) const {
  if (!isLoaded()) Log(LogLevel::Warning, "Asset bundle not loaded");
  return isLoaded() && bundle_->Contains(name);
}

bool AssetBundleEntry::CanGet(const std::string& name) const {
  if (!isLoaded()) LogError("Asset bundle not loaded.");
  return isLoaded() && bundle_->Contains(name);
}
template <>
Shared<Picture> AssetBundleEntry::GetAsset(const std::string& name) const {
  if (!CanGet(name)) return {};
  const Shared<Picture> picture = bundle_->LoadPicture(name);
  if (!picture)
    LogError(fmt::format("Asset found with name: {} could not be returned as type: Picture", name));
  return picture;
}
template <>
TemplateRef AssetBundleEntry::GetAsset(const std::string& name) const {
  if (!CanGet(name)) return {};
  const TemplateRef made = bundle_->LoadTemplate(name);
  if (!made)
    LogError(
        fmt::format("Asset found with name: {} could not be returned as type: Template", name));
  return made;
}

void AssetBundleEntry::Unload() {
  if (bundle_) bundle_->Unload();
  bundle_ = {};
  download_ = {};
}
