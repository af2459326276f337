#pragma once

#include "foundation/InjectionContext.h"

namespace mirrowen {

class IFeaturePackageDependentItem;

// Knows which packages of assets are on the device.
class IPackageDownloadManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual bool IsItemMissingAssets(const IFeaturePackageDependentItem& item) const = 0;
  virtual bool IsItemPendingAssetDownload(const IFeaturePackageDependentItem& item) const = 0;

 protected:
  ~IPackageDownloadManager() = default;
};

}  // namespace mirrowen
