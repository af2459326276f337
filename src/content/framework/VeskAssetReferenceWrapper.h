#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

// Names an asset (a template, a picture, a sound, a scene) by its guid.
class VeskAssetReferenceWrapper : public VeskItem {
 public:
  std::string m_AssetGUID;
  MIRROWEN_RECORD(VeskAssetReferenceWrapper, VeskItem)
};

}  // namespace mirrowen
