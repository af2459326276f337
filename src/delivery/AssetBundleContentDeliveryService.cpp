/*
 * Lets the game read assets that came over the net as if they stood among its own. The manifest
 * says which files there are, a resolver which of them are needed, and DownloadContent fetches
 * those. InitializeAssetCatalog then notes in m_elsewhere where each one lies and has layOut build
 * a folder of links that shows them beside the game's own assets. Promoting a version changes only
 * which manifest is active: the game goes on with the links it has until InitializeAssetCatalog
 * runs again, and IsInUse keeps their files from cleanUp until then.
 */
#include "delivery/AssetBundleContentDeliveryService.h"

#include <algorithm>
#include <cctype>
#include <fstream>
#include <map>
#include <numeric>
#include <set>

#include "delivery/ContentNetwork.h"
#include "engine/EnumNames.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/assets/Assets.h"
#include "foundation/BuildSettings.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;

// Shows `source` in `target` through links, but for the named files: they lie elsewhere, or nowhere.
void mirror(const fs::path& source,
            const fs::path& target,
            const std::string& below,
            const std::map<std::string, fs::path>& elsewhere) {
  fs::create_directories(target);
  for (const auto& entry : fs::directory_iterator(source)) {
    const std::string name = below + entry.path().filename().string();
    // Missing assets are in the map as well, with an empty path, so a file of the game's own under
    // such a name doesn't show either.
    if (elsewhere.contains(name)) continue;
    // The map is sorted, so the first key from "map/" on tells whether anything in that folder is
    // delivered. With "map/hill.json" among the keys, "map" becomes a real folder and is walked
    // through; a folder without such a key becomes one single link.
    const auto next = elsewhere.lower_bound(name + "/");
    if (next != elsewhere.end() && next->first.starts_with(name + "/")) {
      mirror(entry.path(), target / entry.path().filename(), name + "/", elsewhere);
    } else {
      fs::create_symlink(entry.path(), target / entry.path().filename());
    }
  }
}

// All that decides what is laid out. A folder's time changes with each file that comes or goes, but those who
// pack the game may set it.
std::string planOf(const fs::path& source, const std::map<std::string, fs::path>& elsewhere) {
  std::set<fs::path> folders;
  std::string plan = std::string(MIRROWEN_VERSION " ") + BuildSettings::buildTimestamp + "\n";
  for (const auto& [asset, delivered] : elsewhere) {
    plan += asset + " " + delivered.string() + "\n";
    // For "map/hill.json" this adds "map" and then the empty path, which stands for the source
    // folder itself. Once a folder is in the set its parents are too, so the walk can stop there.
    // Files in these folders are linked one by one, so a new one needs a new layout; folders that
    // are linked whole show it by themselves.
    for (fs::path folder = fs::path(asset).parent_path(); folders.insert(folder).second && !folder.empty();)
      folder = folder.parent_path();
  }
  for (const fs::path& folder : folders) {
    std::error_code isNew;
    // A folder that only delivered assets have isn't in the source: then the error is ignored and
    // the time is a fixed smallest value, so the plan stays the same from start to start.
    const auto changed = fs::last_write_time(source / folder, isNew).time_since_epoch().count();
    plan += (source / folder).string() + " " + std::to_string(changed) + "\n";
  }
  return plan;
}

}  // namespace

std::string NormalisedPackageId(std::string_view id) {
  std::string text(id);
  // "Generated_Summer Fair" first becomes "generated-summer-fair" and then "summer-fair": the
  // prefix is cut last, so that it is found in any spelling. The cast is needed because tolower is
  // undefined for negative values.
  for (char& c : text) c = c == ' ' || c == '_' ? '-' : char(std::tolower(uint8_t(c)));
  constexpr std::string_view prefix = "generated-";
  return text.starts_with(prefix) ? text.substr(prefix.size()) : text;
}

bool OstrelAssetBundleManifestEntry::isIn(const std::string& packageId) const {
  return contains(packageIds, packageId);
}

ContentDeliveryFile OstrelAssetBundleManifestEntry::file() const {
  // The file has the same name in the bucket as on the disk. The badge is left open; missing()
  // fills it in.
  return {filename, filename, computedHash, fileSize};
}

Ref<OstrelAssetBundleManifest> OstrelAssetBundleManifest::read(std::string bytes) {
  const auto manifest = make<OstrelAssetBundleManifest>();
  try {
    const Json json = Json::parse(bytes);
    manifest->contentVersion = json["contentVersion"].text();
    for (const Json& item : json["entries"].elements()) {
      OstrelAssetBundleManifestEntry& entry = manifest->entries.emplace_back();
      entry.asset = item["asset"].text();
      entry.filename = item["filename"].text();
      entry.storageType = StorageType(item["storageType"].integer());
      entry.computedHash = item["computedHash"].text();
      // With -1 a file belongs to no package of the story, and InitializeAssetCatalog leaves it
      // out when it works out the package index.
      entry.packageIndex = item.has("packageIndex") ? int32_t(item["packageIndex"].integer()) : -1;
      for (const Json& id : item["packageIds"].elements())
        entry.packageIds.push_back(NormalisedPackageId(id.text()));
      entry.fileSize = item["fileSize"].integer();
      entry.qualityBand = AssetBundleQualityBand(item["qualityBand"].integer());
    }
  } catch (const std::exception&) {
    return nullptr;
  }
  // A single bad entry makes the whole manifest unusable. Each part of the asset's path is
  // checked, so "map/../../x" and "/map/x" fail. An empty path has no parts and would pass, hence
  // the check before. The ending is required because cleanUp removes nothing but ".bytes" files.
  const bool isSound = std::ranges::all_of(manifest->entries, [](const auto& entry) {
    return !entry.asset.empty() &&
           std::ranges::all_of(fs::path(entry.asset),
                               [](const fs::path& part) { return isFileName(part.string()); }) &&
           isFileName(entry.filename) && entry.filename.ends_with(".bytes") && entry.fileSize >= 0;
  });
  if (!isSound || manifest->contentVersion.empty()) return nullptr;
  // Manifests are compared and stored by these bytes, so they are kept as they came and not
  // written anew from the entries.
  manifest->bytes = std::move(bytes);
  return manifest;
}

std::vector<ContentDeliveryFile> OstrelAssetBundleManifest::GetAllFiles() const {
  std::vector<ContentDeliveryFile> files;
  for (const OstrelAssetBundleManifestEntry& entry : entries) files.push_back(entry.file());
  return files;
}

AssetBundleContentDeliveryService::AssetBundleContentDeliveryService(fs::path folder,
                                                                     AssetBundleQualityBand band)
    : AbstractContentDeliveryService(
          std::move(folder),
          OstrelAssetBundleManifest::read(readFile(programPath("Cms") / "packages.json").value_or(""))),
      m_qualityBand(band) {
  // What was fetched since is on the device, and the files of older versions are gone. Of the same version,
  // what came later counts.
  const Ref<ContentDeliveryManifest> stored = readStored(ActiveFile);
  // m_active is still the embedded one here. The stored one can't be read in the base constructor,
  // where ReadManifest is still pure virtual. readPending has to come after this, as it compares
  // with the version chosen here.
  if (stored && !isNewer(*m_active, *stored)) m_active = stored;
  readPending();
}

std::string AssetBundleContentDeliveryService::AddressOf(const std::string& badge,
                                                         const std::string& contentPath) {
  // The folder goes before every path, so the manifest itself is looked for below "Android/" as
  // well.
  return bucketAddress(Injection::Need<EnvironmentModel>().assetBucketId(), badge, "Android/" + contentPath);
}

bool AssetBundleContentDeliveryService::isAccepted(const OstrelAssetBundleManifestEntry& entry) const {
  return entry.qualityBand == AssetBundleQualityBand::Universal || entry.qualityBand == m_qualityBand;
}

bool AssetBundleContentDeliveryService::isMissing(const OstrelAssetBundleManifestEntry& entry) const {
  // What is marked EmbeddedForCopy is never missing in this sense, as the game has a copy of its
  // own.
  return isAccepted(entry) && entry.storageType == StorageType::Remote && !isReady(entry.file());
}

// Those that came with the game, but are to be kept when a newer one comes without them. What can't be copied
// is used where it is.
void AssetBundleContentDeliveryService::copyEmbedded() const {
  for (const OstrelAssetBundleManifestEntry& entry : active().entries) {
    if (!isAccepted(entry) || entry.storageType != StorageType::EmbeddedForCopy || isReady(entry.file()))
      continue;
    Log::MessageRelease("Requiring to copy an embedded asset to stored data. " + entry.filename);
    const std::string bytes = readFile(programPath("assets") / entry.asset).value_or("");
    // The game's own copy may be of another version than the active manifest names. Stored under
    // this name, it would pass isReady whenever the sizes happen to agree.
    if (checksumOf(bytes) != entry.computedHash) continue;
    const fs::path stored = pathOf(entry.file());
    Log::MessageRelease("Attempting to copy an embedded asset to stored data. " + stored.string());
    try {
      replaceFile(stored, bytes);
    } catch (const std::exception& error) {
      Log::Exception(
          "Unable to copy bundle from streaming assets. " + entry.filename + " to " + stored.string(), error);
    }
  }
}

// They may be large: the game starts meanwhile, and only the town waits for it.
bool AssetBundleContentDeliveryService::haveFilesBeenChecked() {
  if (m_checker) {
    m_checker->finish();
    return true;
  }
  std::vector<ContentDeliveryFile> files = m_active->GetAllFiles();
  std::ranges::move(pendingFiles(), std::back_inserter(files));
  // The worker gets copies of the folder and the list, so it doesn't read members that change here
  // meanwhile.
  m_checker = make<Worker>();
  (void)m_checker->run([folder = m_folder, files = std::move(files)] { dropDamaged(folder, files); });
  return false;
}

void AssetBundleContentDeliveryService::InitializeAssetCatalog() {
  // This comes first: from the second call on it waits until damaged files are gone, so that
  // copyEmbedded can replace them and isReady doesn't count them below.
  const bool isSure = haveFilesBeenChecked();
  copyEmbedded();
  int32_t lowestMissing = INT32_MAX;
  std::string missingFiles;
  std::map<std::string, fs::path> elsewhere;
  for (const OstrelAssetBundleManifestEntry& entry : active().entries) {
    if (!isAccepted(entry) || entry.storageType == StorageType::Embedded) continue;
    const bool isThere = isReady(entry.file());
    // Without an entry in the map, mirror links the game's own copy under this name.
    if (!isThere && entry.storageType == StorageType::EmbeddedForCopy) continue;
    elsewhere[entry.asset] = isThere ? pathOf(entry.file()) : fs::path();
    if (isThere || entry.packageIndex < 0) continue;
    lowestMissing = std::min(lowestMissing, entry.packageIndex);
    missingFiles += "\n" + entry.filename + " => " + std::to_string(entry.packageIndex);
  }
  // If packages 3 and 5 lack files, the lowest is 3 and the index becomes 2. If nothing of the
  // story is missing, it is INT32_MAX. It doesn't go below 0, so a gap in package 0 gives the same
  // index as one in package 1.
  m_activePackageIndex = lowestMissing == INT32_MAX ? INT32_MAX : std::max(lowestMissing - 1, 0);
  // It only grows, so a damaged file of the right size that was counted by mistake could not be
  // taken back. Hence the first call, where the check has just begun, leaves it alone.
  if (isSure)
    m_highestDownloadedPackageIndex = std::max(m_highestDownloadedPackageIndex, m_activePackageIndex);
  Log::MessageRelease("Active package index: " + std::to_string(m_activePackageIndex) + missingFiles);
  Log::MessageRelease("Highest downloaded package index: " + std::to_string(m_highestDownloadedPackageIndex));
  if (m_elsewhere == elsewhere) return;  // the town is only built anew
  // The game goes on reading where it began to, also once nothing is delivered any more.
  const bool isLaidOut = !elsewhere.empty() || (m_elsewhere && !m_elsewhere->empty());
  // On failure m_elsewhere stays as it was: it still names the files that the game reads, so
  // IsInUse protects them, and the next call tries again.
  if (isLaidOut && !layOut(elsewhere)) return;
  if (!isLaidOut) setAssetFolder(programPath("assets"));
  // This has to be set before cleanUp, which asks IsInUse: with the old map, files that are no
  // longer linked would be kept, and new ones of no listed version would not be.
  m_elsewhere = std::move(elsewhere);
  cleanUp();
  // At the start, nobody has looked yet.
  if (auto* assets = Injection::Get<Assets>()) assets->Refresh();
}

bool AssetBundleContentDeliveryService::IsInUse(const fs::path& file) const {
  return m_elsewhere &&
         std::ranges::any_of(*m_elsewhere, [&](const auto& delivered) { return delivered.second == file; });
}

// The game goes on with the assets that it has until the new ones lie there whole.
bool AssetBundleContentDeliveryService::layOut(const std::map<std::string, fs::path>& elsewhere) const {
  const fs::path shown = m_folder / "assets", next = m_folder / "assets.next",
                 last = m_folder / "assets.last";
  constexpr const char* planName = "laidOut.txt";
  const std::string plan = planOf(programPath("assets"), elsewhere);
  std::error_code ignored;
  try {
    // The plan is written into a folder after all its links, so a folder that holds this very plan
    // was finished and shows the same files. It is used again without being rebuilt.
    if (readFile(shown / planName) == plan) {
      setAssetFolder(shown);
      return true;
    }
  } catch (const std::exception& error) {
    Log::Exception("The delivered assets are laid out anew", error);
  }
  try {
    // remove_all takes away links and not what they lead to, so neither the game's assets nor the
    // delivered files are touched. What is found here is left from an attempt that didn't end.
    fs::remove_all(next);
    mirror(programPath("assets"), next, "", elsewhere);
    for (const auto& [asset, delivered] : elsewhere) {
      if (delivered.empty()) continue;
      // A delivered asset may lie in a folder that the game's own assets don't have.
      fs::create_directories((next / asset).parent_path());
      fs::create_symlink(delivered, next / asset);
    }
    std::ofstream(next / planName) << plan;
    fs::remove_all(last);
    // A folder can't be renamed onto one that has something in it, so the old one steps aside
    // first. It is kept until the new one is in place.
    if (fs::exists(shown)) fs::rename(shown, last);
    fs::rename(next, shown);
  } catch (const std::exception& error) {
    Log::Exception("The assets that were delivered can't be laid out", error);
    // If the second rename failed, the old folder is put back under its name.
    if (!fs::exists(shown, ignored)) fs::rename(last, shown, ignored);
    return false;
  }
  setAssetFolder(shown);
  fs::remove_all(last, ignored);
  return true;
}

std::vector<ContentDeliveryFile> AssetBundleContentDeliveryService::missing(
    const OstrelAssetBundleManifest& manifest, RequirementType level) const {
  std::vector<ContentDeliveryFile> files;
  if (!m_requirementResolver) return files;
  for (const OstrelAssetBundleManifestEntry& entry : manifest.entries) {
    // A request below Immediate takes in what is needed at once as well, and new versions of
    // assets that are shown already: PromotePendingManifest holds a version back while it lacks
    // one of those.
    const bool isNeeded = m_requirementResolver->Resolve(entry, level) ||
                          (level < RequirementType::Immediate &&
                           (m_requirementResolver->Resolve(entry, RequirementType::Immediate) ||
                            isDelivered(entry.asset)));  // by an older version
    if (!isNeeded || !isMissing(entry)) continue;
    files.push_back(entry.file());
    // Newer releases may have only what is new.
    files.back().overrideBadge = manifest.contentVersion;
  }
  return files;
}

bool AssetBundleContentDeliveryService::isDelivered(const std::string& asset) const {
  if (!m_elsewhere) return false;
  // An asset in the map with an empty path is known but was missing at the last layout, so it
  // doesn't count as delivered.
  const auto delivered = m_elsewhere->find(asset);
  return delivered != m_elsewhere->end() && !delivered->second.empty();
}

// What comes in time comes from the newest version, so that it is there when that is promoted.
std::vector<ContentDeliveryFile> AssetBundleContentDeliveryService::missing(RequirementType level) const {
  // Immediate needs are met from the active version, as the player waits for what the game can use
  // now. With 0.46.1 active and 0.47.0 pending, Background fetches files of 0.47.0.
  const bool isForLater = m_pending && level < RequirementType::Immediate;
  return missing(isForLater ? static_cast<const OstrelAssetBundleManifest&>(*m_pending) : active(), level);
}

Ref<ContentDownloadQueue> AssetBundleContentDeliveryService::DownloadContent(RequirementType level) {
  if (m_download && m_download->isRunning()) {
    if (m_downloadLevel == level) return m_download;
    // The new list is made afresh from what is on the disk, so files that the ended queue had
    // finished aren't fetched again.
    m_download->Abort();
  }
  m_downloadLevel = level;
  const std::vector<ContentDeliveryFile> files = missing(level);
  // Without a resolver missing() returns nothing, so the resolver can be used here without a check
  // of its own.
  if (!files.empty())
    Log::MessageRelease("RefreshRequiredFiles(" + std::string(enumName<RequirementType>(int32_t(level))) +
                        ") for " + std::to_string(m_requirementResolver->RequiredPackageIndex()) + " / " +
                        std::to_string(m_activePackageIndex) + ", " + std::to_string(files.size()) +
                        " files");
  m_download = download(files);
  return m_download;
}

Async<bool> AssetBundleContentDeliveryService::DownloadNow() {
  const auto fetch = [this](RequirementType level) {
    const Ref<ContentDownloadQueue> files = DownloadContent(level);
    files->concurrentItems = 5;
    return files->WhenEnded();
  };
  if (co_await fetch(RequirementType::Immediate)) co_return true;
  // An older version wouldn't help where the disk is full. Otherwise the manifest is fetched as
  // for a withdrawn version, so that an older one is accepted, too.
  if (m_download->hasNoDiskSpace() || !co_await FetchManifest(true)) co_return false;
  const Ref<ContentDeliveryManifest> before = m_active;
  // A version is pending now, so this level takes its files, those needed at once included. The
  // result isn't looked at: PromotePendingManifest checks for itself what is there.
  co_await fetch(RequirementType::Background);
  PromotePendingManifest();
  // The older version may have had what the newer one lacked.
  co_return m_active != before || !DoesRequireContentDownload(RequirementType::Immediate);
}

void AssetBundleContentDeliveryService::PromotePendingManifest() {
  if (!m_pending) return;
  const auto sizeOf = [](const std::vector<ContentDeliveryFile>& files) {
    // The start value has to be int64_t, as accumulate sums in its type: with a plain 0, more than
    // 2 GB would overflow.
    return std::accumulate(files.begin(), files.end(), int64_t(0), [](int64_t sum, const auto& file) {
      return sum + file.byteSize;
    });
  };
  // The cast holds because ReadManifest and the constructor make manifests of this type and no
  // other.
  const auto& pending = static_cast<const OstrelAssetBundleManifest&>(*m_pending);
  // An older one is for those who can't get what they need of the newer one. It may have come after all.
  if (isNewer(*m_active, pending) && missing(active(), RequirementType::Immediate).empty())
    return setPending(nullptr);
  // An asset that the game shows now would vanish at the next layout if the new version's file for
  // it isn't here yet.
  const bool takesSomeAway = std::ranges::any_of(
      pending.entries, [this](const auto& entry) { return isDelivered(entry.asset) && isMissing(entry); });
  // Sizes are compared, not numbers of files. If the active version lacks 20 MB and the pending
  // one 30 MB, it has to wait; with 20 MB each, or nothing missing in either, it is promoted.
  if (takesSomeAway || sizeOf(missing(pending, RequirementType::Immediate)) >
                           sizeOf(missing(active(), RequirementType::Immediate)))
    return;
  AbstractContentDeliveryService::PromotePendingManifest();
}

bool AssetBundleContentDeliveryService::HasRequiredContentForPackageId(const std::string& packageId) const {
  const std::string id = NormalisedPackageId(packageId);
  // A package that no entry names lacks nothing, so the answer for an unknown id is true. Entries
  // hold normalised ids, which is why the one asked for is normalised first.
  return std::ranges::none_of(active().entries,
                              [&](const auto& entry) { return entry.isIn(id) && isMissing(entry); });
}

}  // namespace mirrowen
