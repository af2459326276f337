/*
 * Fetches a published data file over the network, keeps it as a local copy and merges the copy's
 * rows into the loaded content tables. The update first works out a fallback address from the
 * manifest, then compares checksums through a HEAD request if there is a copy, or downloads at
 * once if there is none. A download replaces the copy only after its version and its hash have
 * been checked. Updating and merging share nothing but the file at remoteDataFile(), so a merge
 * sees what the last successful replacement left there.
 */
#include "delivery/RemoteData.h"

#include <array>
#include <charconv>
#include <optional>
#include <stdexcept>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/ContentRemoteData.h"
#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/VersionCompareUtil.h"
#include "delivery/ContentNetwork.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/ISegmentationService.h"
#include "services/IServiceManager.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {

std::filesystem::path remoteDataFile() {
  return Injection::Need<Device>().dataFolder / "DeliveredContent" / "RemoteData.bytes";
}

static std::string urlOf(const std::string& path) {
  return Injection::Need<EnvironmentModel>().GetEnvironmentDataUrl(path);
}

// An empty version, as from a response without that header, counts as not newer, so such a file
// goes on to the hash check.
static bool isForNewerGame(const std::string& version) {
  return !version.empty() &&
         VersionCompareUtil::GameVersion(MIRROWEN_VERSION, version) == VersionComparisonResult::Higher;
}

static void logFailure(const std::string& what, const WebFile& file) {
  const std::string text = what + ". " + file.error;
  file.outcome == WebFile::Outcome::HttpError ? Log::Error(text) : Log::MessageRelease(text);
}

// "1.4.2" as three numbers; what follows a "-" doesn't count.
static std::array<int, 3> numbersOf(const std::string& version) {
  std::array<int, 3> numbers{};
  const char* at = version.data();
  // Without a "-" find() gives npos, which min() cuts down to the length.
  const char* const end = at + std::min(version.find('-'), version.size());
  for (int& number : numbers) {
    const auto [next, error] = std::from_chars(at, end, number);
    if (error != std::errc()) throw std::runtime_error("Not a version: " + version);
    at = next == end ? end : next + 1;
  }
  return numbers;
}

// Prefers the entry for exactly this version, else takes the highest one that isn't newer. With
// entries 1.3.0, 1.4.0 and 1.5.0, game 1.4.2 gets the one of 1.4.0. When no entry is left this
// throws, and GetMostSuitableVersionUrl falls back to the address built from the game's own
// version.
static std::string newestFor(const std::string& gameVersion, const Json& manifest) {
  if (manifest.has(gameVersion)) return manifest[gameVersion].text();
  const Json::Member* best = nullptr;
  std::array<int, 3> highest{};
  for (const Json::Member& member : manifest.members()) {
    if (isForNewerGame(member.name)) continue;
    const std::array<int, 3> numbers = numbersOf(member.name);
    // Arrays compare number by number, so 1.10.0 beats 1.9.5, which a comparison of the texts
    // would get wrong. Of two names with equal numbers the first one stays.
    if (best && numbers <= highest) continue;
    best = &member;
    highest = numbers;
  }
  if (!best) throw std::runtime_error("There is nothing for version " + gameVersion);
  return best->value.text();
}

Async<> UpdateRemoteCmsDataQueueItem::UpdateRemoteData() {
  const std::string latest = urlOf("Data.bytes");
  const std::string fallback = co_await GetMostSuitableVersionUrl();
  Log::MessageRelease("UpdateRemoteCmsDataQueueItem::Using " + fallback + " as fallback for Remote Data");
  // The hash comparison needs a copy to compare with; without one the HEAD request would tell
  // nothing useful.
  const bool isUpToDate =
      co_await (std::filesystem::exists(remoteDataFile()) ? CheckForUpdate(latest, fallback)
                                                          : AttemptRemoteDataDownload(latest, fallback));
  End(isUpToDate ? ExecutionQueueResult::Success : ExecutionQueueResult::Fail);
}

// A manifest that is missing, can't be parsed or has no fitting entry doesn't stop the update:
// each of these cases ends with the address under the game's own version.
Async<std::string> UpdateRemoteCmsDataQueueItem::GetMostSuitableVersionUrl() {
  const std::string url = urlOf("manifest.json");
  const std::string own = urlOf(MIRROWEN_VERSION "/Data.bytes");
  const WebFile manifest = co_await Injection::Need<ContentNetwork>().Get(url);
  if (!manifest.isReceived()) {
    logFailure("Could not GET remote data: " + url, manifest);
    co_return own;
  }
  try {
    co_return urlOf(newestFor(MIRROWEN_VERSION, Json::parse(manifest.bytes)));
  } catch (const std::exception& error) {
    Log::Error("Error while trying to get most suitable version in manifest at " + url + " : " +
               error.what());
  }
  co_return own;
}

// The addresses are taken by value because the coroutine still needs them after its waits, when a
// caller's temporaries may be gone.
Async<bool> UpdateRemoteCmsDataQueueItem::CheckForUpdate(std::string url, std::string fallback) {
  const WebFile head = co_await Injection::Need<ContentNetwork>().Head(url);
  if (!head.isReceived()) {
    logFailure("Could not request HEAD from remote data: " + url, head);
    co_return false;
  }
  if (isForNewerGame(head.header("x-amz-meta-version"))) {
    if (fallback.empty()) co_return false;
    // The fallback becomes the address and an empty one takes its place. If the fallback is also
    // meant for a newer game, the next round ends at the check above instead of asking forever.
    co_return co_await CheckForUpdate(std::exchange(fallback, {}), {});
  }
  const std::string expected = head.header("x-amz-meta-hash");
  if (expected.empty()) {
    Log::MessageRelease(
        "No header with hash found for remote data HEAD request, will proceed straight to download.");
    // The GET brings headers of its own, and a hash is still required there.
    co_return co_await AttemptRemoteDataDownload(url, fallback);
  }
  std::string copy;
  try {
    // A copy that is gone or can't be read ends up empty, which leads to a download rather than to
    // a failure.
    copy = readFile(remoteDataFile()).value_or("");
  } catch (const std::exception& error) {
    Log::Exception("The remote data is fetched anew", error);
  }
  const std::string computed = checksumOf(copy);
  // The test for an empty copy keeps a failed read from passing as up to date, even if the
  // server's hash were that of an empty file.
  if (!copy.empty() && computed == expected) {
    Log::MessageRelease("Remote data hash matches the local computed one. No need to update");
    co_return true;
  }
  if (!copy.empty())
    Log::MessageRelease("Load content hash didn't match the header. Computed: " + computed +
                        ", expected: " + expected + ". Moving to remote file data download");
  co_return co_await AttemptRemoteDataDownload(url, fallback);
}

Async<bool> UpdateRemoteCmsDataQueueItem::AttemptRemoteDataDownload(std::string url, std::string fallback) {
  const WebFile file = co_await Injection::Need<ContentNetwork>().Get(url);
  if (!file.isReceived()) {
    logFailure("Could not GET remote data: " + url, file);
    co_return false;
  }
  // Checked here as well, since this is also reached without a HEAD request, and the file may have
  // changed since one was answered.
  if (isForNewerGame(file.header("x-amz-meta-version"))) {
    if (fallback.empty()) co_return false;
    co_return co_await AttemptRemoteDataDownload(std::exchange(fallback, {}), {});
  }
  const std::string expected = file.header("x-amz-meta-hash");
  const std::string computed = checksumOf(file.bytes);
  if (expected != computed) {
    Log::Error(expected.empty() ? "No header with hash found for remote data."
                                : "Downloaded content hash didn't match the header. Computed: " + computed +
                                      ", expected: " + expected + ". Skipping downloaded file.");
    co_return false;
  }
  // Reached only with a matching hash, so a rejected download leaves the former copy in place.
  replaceFile(remoteDataFile(), file.bytes);
  co_return true;
}

void UpdateBackendSegmentDataItem::Execute() {
  auto* segments = IServiceManager::Find<ISegmentationService>();
  if (!segments) return End(ExecutionQueueResult::Fail);
  // The item stays unfinished until the answer arrives; End() is called from the callback.
  segments->RefreshSegments()->OnComplete(*this, [this](const auto& request) {
    End(request.isSuccess() ? ExecutionQueueResult::Success : ExecutionQueueResult::Fail);
  });
}

template <class T>
static void merge(VeskCmsRegistry& registry, VeskTable<T>& table, const std::vector<Ref<T>>& rows) {
  for (const Ref<T>& row : rows) {
    if (!row) continue;
    if (row->id().empty() || row->guid().empty()) {
      Log::Error("The remote data has a row without an id or a guid for " + table.id() + ". Skipping");
      continue;
    }
    const std::string name = row->id() + " " + row->guid().toString();
    // This reference keeps the old row alive between Remove() and Dispose().
    const Ref<VeskTableItem> known(table.FindById(row->id()));
    // Both lookups must lead to the same row, or both to none for a new one. If the id is known
    // but the guid isn't, null is compared with a row and the remote row is skipped.
    if (registry.GetItem(row->guid()) != known.get()) {
      Log::Error("Trying to load remote data for item " + name +
                 " but the id and guid match two different items. Skipping");
      continue;
    }
    if (known) {
      Log::MessageRelease("Adding remote data: Item " + name +
                          " already exists, replacing with remote data.");
      table.Remove(*known);
      known->Dispose();
    }
    table.Add(row);
  }
}

void mergeRemoteData(CMSService& content) {
  const auto data = make<ContentRemoteData>();
  try {
    const std::optional<std::string> bytes = readFile(remoteDataFile());
    if (!bytes) return;
    // Everything is parsed before the first table is touched, so a broken file leaves the content
    // as it was.
    data->FromBuffer({reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()});
  } catch (const std::exception& error) {
    return Log::Exception("The remote data can't be read", error);
  }
  MonetisationDatabase& store = *CMS::monetisation();
  SettingsDatabase& settings = *CMS::settings();
  merge(content.registry(), *store.m_products, data->m_monetisation_storeProducts);
  merge(content.registry(), *store.m_presentationRules, data->m_monetisation_presentationRules);
  merge(content.registry(), *store.m_pricePoints, data->m_monetisation_pricePoints);
  merge(content.registry(), *store.m_offerIds, data->m_monetisation_offerIds);
  merge(content.registry(), *CMS::liveOps()->m_eventDefinitions, data->m_liveOpDefinition);
  merge(content.registry(), *settings.m_segmentDefinitions, data->m_settings_segments);
  merge(content.registry(), *settings.m_abTestDefinitions, data->m_settings_abTests);
  // Runs once after the last merge, so that it works on the final rows of all the tables.
  content.registry().PropagateRegistry();
}

}  // namespace mirrowen
