#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

// Names an asset (a template, a picture, a sound, a scene) by its guid. Who shows it loads it.
class VeskAssetReferenceWrapper : public VeskItem {
 public:
  std::string m_AssetGUID;
  MIRROWEN_RECORD(VeskAssetReferenceWrapper, VeskItem)
};

// What to load the asset by; none for a missing reference.
Guid assetGuid(const Ref<VeskAssetReferenceWrapper>& asset);
// Whether the asset is loaded at this moment, by whomever.
bool HasValidAsset(const Ref<VeskAssetReferenceWrapper>& asset);

// Names an asset by its web address.
class VeskAssetUrl : public VeskItem {
 public:
  std::string m_Url;
  MIRROWEN_RECORD(VeskAssetUrl, VeskItem)
};

// Every asset named below a record, each wrapper once.
std::vector<VeskAssetReferenceWrapper*> GetAssetReferenceWrappers(VeskItem& parent);

}  // namespace mirrowen
