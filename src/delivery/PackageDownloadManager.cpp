/*
 * Keeps one map of packages to be fetched and one of items that wait for them, and tells the
 * delivery service from these and the required story index which files to fetch. Requests come
 * from conditions, through EvaluateShouldDownloadFeaturePackage, or from an item, through
 * RequirePackages; both set levels with raise, which never lowers one. Resolve only reads the
 * result. An item stops waiting only in RefreshPendingDownloadPackageList, so that has to run
 * after a download, or RequireItem goes on answering false for it.
 */
#include "delivery/PackageDownloadManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/data/packages/PackageDatabase.h"
#include "delivery/ContentDownloadPopUp.h"
#include "engine/EnumNames.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "shell/IMetaReloader.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {
namespace {

using Packages = std::vector<const FeaturePackageDefinition*>;

AssetBundleContentDeliveryService& assets() { return Injection::Need<AssetBundleContentDeliveryService>(); }

void log(const std::string& text) { Log::Message("[PackageDownloadManager] " + text); }

// Only for the log: an item that is no table row gives an empty text.
std::string idOf(const IFeaturePackageDependentItem& item) {
  const auto* row = dynamic_cast<const VeskTableItem*>(&item);
  return row ? row->id() : "";
}

// With all that they build upon, each once.
Packages withBasePackages(Packages packages) {
  // Goes by index because the list grows while it is walked, which would invalidate iterators.
  // Bases of bases are reached this way, and packages that build on each other end the loop, since
  // none is added twice.
  for (size_t i = 0; i < packages.size(); ++i) {
    for (const auto& reference : packages[i]->m_basePackages) {
      const FeaturePackageDefinition* base = reference.value();
      if (!base) {
        Log::Error("[PackageDownloadManager] Null base package found in package definition " +
                   packages[i]->id());
      } else if (!contains(packages, base)) {
        packages.push_back(base);
      }
    }
  }
  return packages;
}

// Null references are dropped here. The bases are part of the answer, so an item counts as
// complete only when those are on the device too.
Packages packagesOf(const IFeaturePackageDependentItem& item) {
  Packages packages;
  for (const FeaturePackageDefinition* package : item.GetRequiredFeaturePackages()) {
    if (package) packages.push_back(package);
  }
  return withBasePackages(std::move(packages));
}

}  // namespace

// The service asks this object through Resolve from here on, until Destroy takes the pointer back;
// without that it would keep one to a manager that is gone.
void PackageDownloadManager::Initialize() { assets().SetRequirementResolver(this); }

void PackageDownloadManager::Destroy() { assets().SetRequirementResolver(nullptr); }

// Content may have changed since the packages were made.
static bool isKnown(const OstrelAssetBundleManifestEntry& entry) {
  const PackageDatabase& packages = *CMS::packages();
  const auto isUnknown = [&](const std::string& id) {
    const auto isIt = [&](const auto& package) { return NormalisedPackageId(package->id()) == id; };
    if (std::ranges::any_of(packages.m_featurePackages->rows(), isIt) ||
        std::ranges::any_of(packages.m_progressionPackages->rows(), isIt))
      return false;
    Log::Error("[PackageDownloadManager] Package definition for package id " + id +
               " is null in manifest entry for file " + entry.filename + ".");
    return true;
  };
  // Counts instead of stopping at the first, so that the log has each unknown id of the entry.
  return std::ranges::count_if(entry.packageIds, isUnknown) == 0;  // names them all
}

// A file of the story is wanted up to the required index, and in the background further by the
// buffer. With index 4 and a buffer of 2, a file of package 5 is refused as Immediate (5 > 4) and
// taken as Background (5 <= 6). A request for one of its feature packages gets it in as well,
// whatever its index.
bool PackageDownloadManager::Resolve(const OstrelAssetBundleManifestEntry& entry,
                                     RequirementType level) const {
  // One unknown package is enough to keep the file from being fetched, at either level.
  if (!isKnown(entry)) return false;
  // The level must be the same, not just as high: what is pending as Immediate is not named when
  // Background is asked for.
  const bool isAskedFor = std::ranges::any_of(m_packagesPendingDownload, [&](const auto& pending) {
    return pending.second == level && entry.isIn(NormalisedPackageId(pending.first->id()));
  });
  // A negative index marks a file that belongs to no package of the story, so only requests count.
  if (entry.packageIndex < 0) return isAskedFor;
  const auto& settings = CMS::packages()->m_downloadSettings;
  const int32_t ahead =
      settings ? settings->m_progressionPackageBuffer : PackageDownloadSettings().m_progressionPackageBuffer;
  // Added in 64 bits, so that a large index plus the buffer can't overflow.
  const int64_t reach = int64_t(m_requiredPackageIndex) + (level == RequirementType::Immediate ? 0 : ahead);
  return isAskedFor || entry.packageIndex <= reach;
}

bool PackageDownloadManager::IsPackageDownloaded(const FeaturePackageDefinition& package) const {
  return assets().HasRequiredContentForPackageId(package.id());
}

// A package without an entry gets one here. Levels only rise: Background becomes Immediate, but a
// later Background request leaves Immediate as it is and returns false.
bool PackageDownloadManager::raise(const FeaturePackageDefinition& package, RequirementType level) {
  RequirementType& pending = m_packagesPendingDownload[&package];
  if (pending >= level) return false;
  pending = level;
  return true;
}

// Visits each package even after one turned out to be Immediate, because the evaluation also
// enters packages into the pending map.
RequirementType PackageDownloadManager::EvaluateShouldDownloadAnyFeaturePackage() {
  log("Evaluating feature package downloads...");
  RequirementType highest = RequirementType::None;
  for (const FeaturePackageDefinition& package : *CMS::packages()->m_featurePackages)
    highest = std::max(highest, EvaluateShouldDownloadFeaturePackage(package));
  return highest;
}

// Returns the level at which the package is now pending, and puts what is missing of it and its
// bases into the pending map. None means that it is complete, is not remote or has no reason to be
// fetched yet.
RequirementType PackageDownloadManager::EvaluateShouldDownloadFeaturePackage(
    const FeaturePackageDefinition& package) {
  if (!package.m_remote) return RequirementType::None;
  Packages missing = withBasePackages({&package});
  // Bases that are not remote don't count as missing. The package itself is known to be remote by
  // now.
  std::erase_if(missing, [&](const auto* needed) {
    return (needed != &package && !needed->m_remote) || IsPackageDownloaded(*needed);
  });
  if (missing.empty()) {
    log("Feature package " + package.id() + " already present on device");
    m_packagesPendingDownload.erase(&package);
    return RequirementType::None;
  }
  DataConditionalResolver& resolver = DataConditionalResolver::Instance();
  const auto pending = m_packagesPendingDownload.find(&package);
  // Starts from the level it has already, so a request made by an item stays in force when no
  // condition holds. The force conditions can still raise it to Immediate.
  RequirementType level =
      pending == m_packagesPendingDownload.end() ? RequirementType::None : pending->second;
  if (resolver.ResolveNotEmpty(package.m_forceDownloadConditions, ResolveLogic::All)) {
    level = RequirementType::Immediate;
  } else if (level == RequirementType::None &&
             resolver.ResolveNotEmpty(package.m_preDownloadConditions, ResolveLogic::All)) {
    level = RequirementType::Background;
  }
  if (level == RequirementType::None) return level;
  const std::string isPending =
      level == RequirementType::Immediate ? " pending immediate download" : " pending background download";
  for (const FeaturePackageDefinition* needed : missing) {
    const bool isBase = needed != &package;
    if (raise(*needed, level)) {
      log(isBase ? "- Feature package " + needed->id() + isPending + " as is base package of " + package.id()
                 : "Feature package " + needed->id() + isPending);
    } else if (!isBase) {
      log("- Feature package " + needed->id() + " already pending download");
    }
  }
  return level;
}

// The item is entered only when something is missing, since an entry alone makes it count as
// pending. Asked for twice, it keeps the higher level.
void PackageDownloadManager::RequirePackages(const IFeaturePackageDependentItem& item,
                                             RequirementType level) {
  Packages missing = packagesOf(item);
  std::erase_if(missing, [this](const auto* package) { return IsPackageDownloaded(*package); });
  if (missing.empty()) return;
  log("Feature package dependent item " + idOf(item) + " requiring packages...");
  for (const FeaturePackageDefinition* package : missing) raise(*package, level);
  RequirementType& waiting = m_itemsByRequirementMap[&item];
  waiting = std::max(waiting, level);
}

// The first package with a level decides for the whole item: all its missing packages are then
// required at that level, and the remaining ones are not evaluated here.
void PackageDownloadManager::ResolveRequirePackages(const IFeaturePackageDependentItem& item) {
  log("Resolving required packages for item " + idOf(item));
  for (const FeaturePackageDefinition* package : packagesOf(item)) {
    const RequirementType level = EvaluateShouldDownloadFeaturePackage(*package);
    if (level != RequirementType::None) return RequirePackages(item, level);
  }
}

void PackageDownloadManager::RefreshPendingDownloadPackageList() {
  log("Refreshing pending download package list");
  std::erase_if(m_packagesPendingDownload, [this](const auto& pending) {
    const bool isDownloaded = IsPackageDownloaded(*pending.first);
    if (isDownloaded)
      log("Removing package " + pending.first->id() + " from pending download list as it's been downloaded");
    return isDownloaded;
  });
  // An item that needs two packages goes on waiting when only one has arrived, though that one has
  // left the list above.
  std::erase_if(m_itemsByRequirementMap, [this](const auto& waiting) {
    return std::ranges::all_of(packagesOf(*waiting.first),
                               [this](const auto* package) { return IsPackageDownloaded(*package); });
  });
}

bool PackageDownloadManager::AnyImmediateDownloadsPending() const {
  return std::ranges::any_of(m_packagesPendingDownload, [](const auto& pending) {
    return pending.second == RequirementType::Immediate;
  });
}

bool PackageDownloadManager::HasAllContentForPackageIndex(int32_t index) const {
  return assets().highestDownloadedPackageIndex() >= index;
}

// Null for an atlas that comes with none.
static const FeaturePackageDefinition* GetFeaturePackageForAtlas(const MapSpriteAtlasDefinition& atlas) {
  // A feature package may name the atlas itself or a map area that uses it; either counts.
  const auto isOfAtlas = [&](const auto& item) {
    const auto* area = dynamic_cast<const MapAreaDefinition*>(item.value());
    return item.value() == &atlas || (area && area->m_spriteAtlasInfo.value() == &atlas);
  };
  for (const FeaturePackageDefinition& package : *CMS::packages()->m_featurePackages) {
    if (std::ranges::any_of(package.m_items, isOfAtlas)) return &package;
  }
  return nullptr;
}

// Packages of the story go first: an atlas that one of them names is judged by the story's index
// alone, even if a feature package names it too.
bool PackageDownloadManager::IsAtlasOnDevice(const MapSpriteAtlasDefinition& atlas) const {
  for (const AssetPackageDefinition& package : *CMS::packages()->m_progressionPackages) {
    if (std::ranges::any_of(package.m_spriteAtlases, [&](const auto& own) { return own.value() == &atlas; }))
      return HasAllContentForPackageIndex(package.m_packageIndex);
  }
  const FeaturePackageDefinition* package = GetFeaturePackageForAtlas(atlas);
  return !package || IsPackageDownloaded(*package);
}

// An item without packages misses nothing, as all_of holds for an empty list.
bool PackageDownloadManager::IsItemMissingAssets(const IFeaturePackageDependentItem& item) const {
  return !IsItemPendingAssetDownload(item) &&
         !std::ranges::all_of(packagesOf(item),
                              [this](const auto* package) { return IsPackageDownloaded(*package); });
}

// When something is missing, RequirePackages makes the item pending, so the last line answers
// false. The request is entered even before BeginAsking; only the pop-up is held back until then.
bool PackageDownloadManager::RequireItem(const IFeaturePackageDependentItem& item) {
  if (IsItemMissingAssets(item)) {
    RequirePackages(item, RequirementType::Immediate);
    if (m_mayAsk) ContentDownloadPopUp::ShowPopUpForFeaturePackageUpdate();
  }
  return !IsItemPendingAssetDownload(item);
}

// Unlike RequireItem, this enters no request and leaves the required index alone; it shows the
// pop-up whether or not BeginAsking was called.
bool PackageDownloadManager::RequirePackageIndex(int32_t index) {
  if (HasAllContentForPackageIndex(index)) return true;
  ContentDownloadPopUp::ShowPopUpForPackageIndexUpdate(index,
                                                       ContentDownloadPopUp::ExecutionMode::OptionalUpdate);
  return false;
}

void PackageDownloadManager::MetaReload() {
  constexpr int32_t priority = 90;
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *this,
      priority,
      MetaIdleFlags::Idle | MetaIdleFlags::MetaReload | MetaIdleFlags::PendingImmediateDownload,
      [] { Injection::Need<IMetaReloader>().TryReload(); });
}

// A pending package is shown as such before it is looked up on the device, so one that has arrived
// reads as pending until the list is refreshed.
std::string PackageDownloadManager::DebugGetDownloadStatusOfAllPackages() const {
  std::string text =
      "/////\nPackage Downloads:\n\nPROGRESSION\nHighest content package index present on device: " +
      std::to_string(assets().activePackageIndex()) +
      "\nRequired package index for current progression: " + std::to_string(m_requiredPackageIndex) +
      "\n\nFEATURE\n";
  for (const FeaturePackageDefinition& package : *CMS::packages()->m_featurePackages) {
    const auto pending = m_packagesPendingDownload.find(&package);
    text += package.id();
    text += pending != m_packagesPendingDownload.end()
                ? ": pending download " + std::string(enumName<RequirementType>(int32_t(pending->second)))
            : IsPackageDownloaded(package) ? ": downloaded"
                                           : ": not present on device, not pending download";
    text += "\n";
  }
  return text + "\n";
}

}  // namespace mirrowen
