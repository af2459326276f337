#pragma once

#include "delivery/IPackageDownloadManager.h"
#include "foundation/Engine.h"

namespace mirrowen {

// None of the packages that content asks for is on the device. Remembers what was wanted last.
struct NoFiles : Object, IPackageDownloadManager {
  bool HasAllContentForPackageIndex(int32_t) const override { return true; }
  bool IsAtlasOnDevice(const MapSpriteAtlasDefinition&) const override { return true; }
  bool IsItemMissingAssets(const IFeaturePackageDependentItem&) const override { return true; }
  bool IsItemPendingAssetDownload(const IFeaturePackageDependentItem&) const override { return false; }
  bool RequireItem(const IFeaturePackageDependentItem& item) override {
    wanted = &item;
    return false;
  }
  bool RequirePackageIndex(int32_t) override { return true; }
  const IFeaturePackageDependentItem* wanted = nullptr;
};

}  // namespace mirrowen
