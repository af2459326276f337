/*
 * Resolves asset references in content to guids, tells whether such an asset is loaded, and
 * gathers the references below a record. The loaded state comes from the injected Assets service,
 * and without that service nothing counts as loaded.
 */
#include "content/framework/VeskAssetReferenceWrapper.h"

#include "content/framework/Fields.h"
#include "engine/assets/Assets.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"

namespace mirrowen {

MIRROWEN_FIELDS(VeskAssetReferenceWrapper, FIELD(0, m_AssetGUID))

MIRROWEN_FIELDS(VeskAssetUrl, FIELD(0, m_Url))

Guid assetGuid(const Ref<VeskAssetReferenceWrapper>& asset) {
  Guid guid;
  if (asset) Guid::parse(asset->m_AssetGUID, guid);
  return guid;
}

bool HasValidAsset(const Ref<VeskAssetReferenceWrapper>& asset) {
  const auto* assets = Injection::Get<Assets>();
  return assets && assets->isLoaded(assetGuid(asset));
}

// Walks depth first and stops at each wrapper. Comparing pointers drops a wrapper met twice, but
// two wrappers with the same guid both stay.
static void collect(IVeskCmsItem& parent, std::vector<VeskAssetReferenceWrapper*>& wrappers) {
  parent.CmsChildrenCallback([&](IVeskCmsItem& child) {
    auto* wrapper = dynamic_cast<VeskAssetReferenceWrapper*>(&child);
    if (!wrapper) return collect(child, wrappers);
    if (!contains(wrappers, wrapper)) wrappers.push_back(wrapper);
  });
}

// The pointers own nothing, so the content must outlive the list.
std::vector<VeskAssetReferenceWrapper*> GetAssetReferenceWrappers(VeskItem& parent) {
  std::vector<VeskAssetReferenceWrapper*> wrappers;
  collect(parent, wrappers);
  return wrappers;
}

}  // namespace mirrowen
