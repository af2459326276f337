#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// A key that skins map to content: the same record looks different under another skin.
class SkinItemId : public VeskTableItem {
  MIRROWEN_RECORD(SkinItemId, VeskTableItem)
};

class AbstractSkinItemReference : public VeskItemReference<SkinItemId> {
 public:
  using VeskItemReference::VeskItemReference;
};

// Leads to a content row of the skin.
class SkinItemReference : public AbstractSkinItemReference {
 public:
  using AbstractSkinItemReference::AbstractSkinItemReference;
};

// Leads to an asset of the skin.
class SkinAssetReference : public AbstractSkinItemReference {
 public:
  using AbstractSkinItemReference::AbstractSkinItemReference;
};

}  // namespace mirrowen
