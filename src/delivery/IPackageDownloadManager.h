#pragma once

#include <cstdint>

#include "foundation/InjectionContext.h"

namespace mirrowen {

class IFeaturePackageDependentItem;
class MapSpriteAtlasDefinition;

// Knows which packages of assets are on the device.
class IPackageDownloadManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Whether the assets of the story are there as far as this package.
  virtual bool HasAllContentForPackageIndex(int32_t index) const = 0;
  // Whether those of the map are that come with the story's package that names them first, or else with a
  // feature's. What no package names came with the game.
  virtual bool IsAtlasOnDevice(const MapSpriteAtlasDefinition& atlas) const = 0;
  // Not of what was asked for and is on its way.
  virtual bool IsItemMissingAssets(const IFeaturePackageDependentItem& item) const = 0;
  virtual bool IsItemPendingAssetDownload(const IFeaturePackageDependentItem& item) const = 0;
  // True when it can be used at once. Otherwise its packages come first with the next download, for which the
  // player is asked to wait; the start fetches all that it misses in one go.
  virtual bool RequireItem(const IFeaturePackageDependentItem& item) = 0;
  // The same for the story. The player is asked, and may put it off.
  virtual bool RequirePackageIndex(int32_t index) = 0;

 protected:
  ~IPackageDownloadManager() = default;
};

}  // namespace mirrowen
