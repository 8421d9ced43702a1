#include "core/asset_cache_loader.h"

#include "engine/scene/class_table.h"

template class ClassTable<
    AssetCacheLoader, Field<&AssetCacheLoader::topBar>, Field<&AssetCacheLoader::hints>,
    Field<&AssetCacheLoader::pokerUI>, Field<&AssetCacheLoader::Loader>,
    Field<&AssetCacheLoader::LoadingIndicator>, Field<&AssetCacheLoader::RewardEffectManager>,
    Field<&AssetCacheLoader::AreaAnimationDatas>, Field<&AssetCacheLoader::RegionLocationLabel>,
    Field<&AssetCacheLoader::RegionAreaLabel>, Field<&AssetCacheLoader::RegionMapEnd>,
    Field<&AssetCacheLoader::pokerLocationLabel>, Field<&AssetCacheLoader::blackjackLocationLabel>,
    Field<&AssetCacheLoader::bigwinLocationLabel>, Field<&AssetCacheLoader::LocationLocked>,
    Field<&AssetCacheLoader::regions>, Field<&AssetCacheLoader::area>,
    Field<&AssetCacheLoader::emoticons>>;

namespace {
TemplateRef FindByName(const std::vector<TemplateRef>& templates, std::string_view name) {
  for (const TemplateRef& one : templates) {
    const std::string_view path = one;
    if (path.substr(path.rfind('/') + 1) == name) return one;
  }
  return {};
}
}  // namespace

TemplateRef AssetCacheLoader::GetRegionObject(std::string_view name) const {
  return FindByName(regions, name);
}
TemplateRef AssetCacheLoader::GetAreaObject(std::string_view name) const {
  return FindByName(area, name);
}
TemplateRef AssetCacheLoader::GetEmoticonObject(std::string_view name) const {
  return FindByName(emoticons, name);
}
