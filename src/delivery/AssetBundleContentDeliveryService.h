#pragma once

#include <filesystem>
#include <map>
#include <optional>

#include "delivery/AbstractContentDeliveryService.h"
#include "engine/Worker.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// How urgently a file is needed.
enum class RequirementType : int32_t { None, Future, Background, Immediate };

enum class StorageType : int32_t { Embedded, EmbeddedForCopy, Remote };
// Which devices a file is for.
enum class AssetBundleQualityBand : int32_t { Universal, HighQuality, LowQuality };

// An asset that belongs to packages.
struct OstrelAssetBundleManifestEntry {
  std::string asset;     // where it stands among the game's assets: "map/hill.json"
  std::string filename;  // what it is called while it is delivered
  StorageType storageType = StorageType::Remote;
  std::string computedHash;
  int32_t packageIndex = -1;  // of the story's package, if it is in one
  std::vector<std::string> packageIds;
  int64_t fileSize = 0;
  AssetBundleQualityBand qualityBand = AssetBundleQualityBand::Universal;

  bool isIn(const std::string& packageId) const;
  ContentDeliveryFile file() const;
};

// Which of the game's assets come in packages. All others came with the game:
//
//   { "contentVersion": "0.46.1", "entries": [ { "asset": "map/hill.json", "filename": "hill.….bytes", … } ]
//   }
class OstrelAssetBundleManifest final : public ContentDeliveryManifest {
 public:
  static Ref<OstrelAssetBundleManifest> read(std::string bytes);

  std::vector<OstrelAssetBundleManifestEntry> entries;
  std::vector<ContentDeliveryFile> GetAllFiles() const override;
};

// Package ids as both sides write them: "Summer_Fair" is "summer-fair".
std::string NormalisedPackageId(std::string_view id);

// Knows which files are needed, and when.
class IContentDeliveryRequiredFileResolver {
 public:
  // The story needs all packages up to this one.
  virtual int32_t RequiredPackageIndex() const = 0;
  virtual bool Resolve(const OstrelAssetBundleManifestEntry& entry, RequirementType level) const = 0;

 protected:
  ~IContentDeliveryRequiredFileResolver() = default;
};

// Brings the assets that did not come with the game: later parts of the story, features, live events.
class AssetBundleContentDeliveryService final : public AbstractContentDeliveryService {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  AssetBundleContentDeliveryService(std::filesystem::path folder, AssetBundleQualityBand band);

  // Lets the game find what was delivered among its other assets. What arrives later is found after the next
  // time, and what has worn out on the device may be found until then.
  void InitializeAssetCatalog();

  std::string GetBucketURL(const std::string& badge, const std::string& contentPath) const override {
    return AddressOf(badge, contentPath);
  }
  static std::string AddressOf(const std::string& badge, const std::string& contentPath);

  // Null when nobody knows; then nothing is needed.
  void SetRequirementResolver(const IContentDeliveryRequiredFileResolver* resolver) {
    m_requirementResolver = resolver;
  }
  // Something that is needed at this level, or more urgently, is missing.
  bool DoesRequireContentDownload(RequirementType level) const { return !missing(level).empty(); }
  const ContentDeliveryManifest& activeManifest() const { return *m_active; }
  const ContentDeliveryManifest* pendingManifest() const { return m_pending.get(); }
  // Fetches that. Whoever asks for the same level while it runs gets the same queue; another level ends it.
  Ref<ContentDownloadQueue> DownloadContent(RequirementType level);
  // Fetches what is needed now, for a player who waits for it. What can't be had may have been withdrawn:
  // then the version that is published now takes its place, however large. True when that changed something,
  // too.
  Async<bool> DownloadNow();
  // The last one that was begun.
  const ContentDownloadQueue* lastDownload() const { return m_download.get(); }
  // Only when it lacks no more of what is needed than the active one, and nothing that the game shows now.
  void PromotePendingManifest() override;

  // Of the packages of the story, in their order: all up to this one could be used since the last catalogue.
  int32_t highestDownloadedPackageIndex() const { return m_highestDownloadedPackageIndex; }
  // The same as it is now: a newer version, or a damaged file, may have taken some away again.
  int32_t activePackageIndex() const { return m_activePackageIndex; }
  bool HasRequiredContentForPackageId(const std::string& packageId) const;

 private:
  Ref<ContentDeliveryManifest> ReadManifest(std::string bytes) const override {
    return OstrelAssetBundleManifest::read(std::move(bytes));
  }
  bool IsEmbedded(const ContentDeliveryFile&) const override { return false; }
  bool IsInUse(const std::filesystem::path& file) const override;
  const OstrelAssetBundleManifest& active() const {
    return static_cast<const OstrelAssetBundleManifest&>(*m_active);
  }
  // Begins with it when first asked, and waits for it from then on.
  bool haveFilesBeenChecked();
  void copyEmbedded() const;
  bool layOut(const std::map<std::string, std::filesystem::path>& elsewhere) const;
  bool isAccepted(const OstrelAssetBundleManifestEntry& entry) const;
  bool isMissing(const OstrelAssetBundleManifestEntry& entry) const;
  bool isDelivered(const std::string& asset) const;
  std::vector<ContentDeliveryFile> missing(const OstrelAssetBundleManifest& manifest,
                                           RequirementType level) const;
  std::vector<ContentDeliveryFile> missing(RequirementType level) const;

  const AssetBundleQualityBand m_qualityBand;
  const IContentDeliveryRequiredFileResolver* m_requirementResolver = nullptr;
  int32_t m_activePackageIndex = 0, m_highestDownloadedPackageIndex = 0;
  // Where each remote asset is; empty for those that are missing. As it was laid out last.
  std::optional<std::map<std::string, std::filesystem::path>> m_elsewhere;
  Ref<Worker> m_checker;
  Ref<ContentDownloadQueue> m_download;
  RequirementType m_downloadLevel = RequirementType::None;
};

}  // namespace mirrowen
