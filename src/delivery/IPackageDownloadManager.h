#pragma once

#include <cstdint>

#include "foundation/InjectionContext.h"

namespace mirrowen {

class IFeaturePackageDependentItem;

// Knows which packages of assets are on the device.
class IPackageDownloadManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Whether the assets of the story are there as far as this package.
  virtual bool HasAllContentForPackageIndex(int32_t index) const = 0;
  virtual bool IsItemMissingAssets(const IFeaturePackageDependentItem& item) const = 0;
  virtual bool IsItemPendingAssetDownload(const IFeaturePackageDependentItem& item) const = 0;

 protected:
  ~IPackageDownloadManager() = default;
};

}  // namespace mirrowen
