#pragma once

#include <map>
#include <string>
#include <vector>

#include "delivery/AssetBundleContentDeliveryService.h"
#include "delivery/IPackageDownloadManager.h"
#include "foundation/IManager.h"

namespace mirrowen {

class FeaturePackageDefinition;

// Decides which packages are needed, and when. Those of the story are fetched a few ahead of the player;
// those of features and live events as soon as their conditions hold, or something asks for them.
class PackageDownloadManager final : public IManager,
                                     public IPackageDownloadManager,
                                     public IContentDeliveryRequiredFileResolver {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  void SetRequiredPackageIndex(int32_t index) { m_requiredPackageIndex = index; }
  int32_t RequiredPackageIndex() const override { return m_requiredPackageIndex; }
  bool Resolve(const OstrelAssetBundleManifestEntry& entry, RequirementType level) const override;

  // Looks at the conditions of all packages. What is needed most urgently.
  RequirementType EvaluateShouldDownloadAnyFeaturePackage();
  void RequirePackages(const IFeaturePackageDependentItem& item, RequirementType level);
  // As far as its packages' conditions ask for it.
  void ResolveRequirePackages(const IFeaturePackageDependentItem& item);
  // After each download: what has arrived is not asked for any more.
  void RefreshPendingDownloadPackageList();
  bool AnyImmediateDownloadsPending() const;
  // From now on the player may be asked to wait for single items. What the start misses is fetched in one go.
  void BeginAsking() { m_mayAsk = true; }

  bool HasAllContentForPackageIndex(int32_t index) const override;
  bool IsAtlasOnDevice(const MapSpriteAtlasDefinition& atlas) const override;
  bool IsItemMissingAssets(const IFeaturePackageDependentItem& item) const override;
  bool IsItemPendingAssetDownload(const IFeaturePackageDependentItem& item) const override {
    return m_itemsByRequirementMap.contains(&item);
  }
  bool RequireItem(const IFeaturePackageDependentItem& item) override;
  bool RequirePackageIndex(int32_t index) override;

  // Builds the meta game anew, in the first quiet moment, so that it finds what has arrived.
  void MetaReload();

  std::string DebugGetDownloadStatusOfAllPackages() const;

 private:
  RequirementType EvaluateShouldDownloadFeaturePackage(const FeaturePackageDefinition& package);
  bool IsPackageDownloaded(const FeaturePackageDefinition& package) const;
  // False for one that is pending at that level, or more urgently.
  bool raise(const FeaturePackageDefinition& package, RequirementType level);

  int32_t m_requiredPackageIndex = 0;
  bool m_mayAsk = false;
  std::map<const FeaturePackageDefinition*, RequirementType> m_packagesPendingDownload;
  std::map<const IFeaturePackageDependentItem*, RequirementType> m_itemsByRequirementMap;
};

}  // namespace mirrowen
