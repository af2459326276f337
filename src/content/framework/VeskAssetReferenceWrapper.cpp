#include "content/framework/VeskAssetReferenceWrapper.h"

#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

MIRROWEN_FIELDS(VeskAssetReferenceWrapper, FIELD(0, m_AssetGUID))

MIRROWEN_FIELDS(VeskAssetUrl, FIELD(0, m_Url))

Guid assetGuid(const Ref<VeskAssetReferenceWrapper>& asset) {
  Guid guid;
  if (asset) Guid::parse(asset->m_AssetGUID, guid);
  return guid;
}

static void collect(IVeskCmsItem& parent, std::vector<VeskAssetReferenceWrapper*>& wrappers) {
  parent.CmsChildrenCallback([&](IVeskCmsItem& child) {
    auto* wrapper = dynamic_cast<VeskAssetReferenceWrapper*>(&child);
    if (!wrapper) return collect(child, wrappers);
    if (!contains(wrappers, wrapper)) wrappers.push_back(wrapper);
  });
}

std::vector<VeskAssetReferenceWrapper*> GetAssetReferenceWrappers(VeskItem& parent) {
  std::vector<VeskAssetReferenceWrapper*> wrappers;
  collect(parent, wrappers);
  return wrappers;
}

}  // namespace mirrowen
