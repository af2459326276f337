#include "delivery/CMSContentDeliveryService.h"

#include <algorithm>

#include "content/framework/VersionCompareUtil.h"
#include "delivery/ContentNetwork.h"
#include "engine/Files.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {

static constexpr const char* activeFile = "active_manifest.json";
static constexpr const char* pendingFile = "pending_manifest.json";

static bool isNewer(const CMSManifest& manifest, const CMSManifest& than) {
  return VersionCompareUtil::GameVersion(than.contentVersion, manifest.contentVersion) ==
         VersionComparisonResult::Higher;
}

static Ref<CMSManifest> readManifest(const std::filesystem::path& path) {
  std::optional<std::string> bytes = readFile(path);
  return bytes ? CMSManifest::read(std::move(*bytes)) : nullptr;
}

// A full device has no room for it: then the game goes on with what it has.
static bool save(const std::filesystem::path& path, std::string_view bytes) {
  try {
    replaceFile(path, bytes);
    return true;
  } catch (const std::exception& error) {
    Log::Exception("Caught exception while trying to save downloaded file. " + path.string(), error);
    return false;
  }
}

CMSContentDeliveryService::CMSContentDeliveryService(std::filesystem::path folder)
    : m_folder(std::move(folder)), m_embedded(readManifest(programPath("Cms") / "manifest")) {
  if (!m_embedded) throw std::runtime_error("The content that comes with the game is missing");
  m_active = m_embedded;
}

void CMSContentDeliveryService::InitializeActiveManifest() {
  m_active = m_embedded;
  m_pending = readManifest(m_folder / pendingFile);
  const Ref<CMSManifest> stored = readManifest(m_folder / activeFile);
  // Of the same version, what came later.
  if (stored && !isNewer(*m_active, *stored) && isComplete(*stored)) m_active = stored;
  if (isReadyUpdate() && !isNewer(*m_active, *m_pending)) PromotePendingManifest();
  Log::MessageRelease("The content's version is " + m_active->contentVersion);
}

std::string CMSContentDeliveryService::GetBucketURL(const std::string& contentPath) const {
  const auto& environment = *Injection::Get<EnvironmentModel>();
  const std::string host = Injection::Get<MoravelSettings>()->GetText("delivery.host", ".content.invalid");
  std::string badge = MIRROWEN_VERSION "-latest";
  std::ranges::replace(badge, '.', '_');
  return "https://" + environment.engineProjectId() + host + "/client_api/v1/buckets/" +
         environment.cmsBucketId() + "/release_by_badge/" + badge +
         "/entry_by_path/content/?path=" + contentPath;
}

Async<bool> CMSContentDeliveryService::FetchManifest() {
  const std::string url = GetBucketURL("manifest.json");
  Log::MessageRelease("Downloading pending manifest from: " + url);
  const Async<WebFile> getting = Injection::Get<ContentNetwork>()->Get(url);
  const WebFile file = co_await getting;
  // Without an answer, what was pending before stays so.
  const Ref<CMSManifest> remote = file.isReceived() ? CMSManifest::read(file.bytes) : nullptr;
  if (!remote) co_return m_pending != nullptr;
  const bool isOlder = isNewer(*m_active, *remote);
  if (isOlder || remote->bytes == m_active->bytes) {
    setPending(nullptr);
  } else if (!m_pending || remote->bytes != m_pending->bytes) {
    setPending(remote);
  }
  cleanUp();
  co_return m_pending != nullptr;
}

void CMSContentDeliveryService::setPending(Ref<CMSManifest> manifest) {
  m_pending = std::move(manifest);
  if (m_pending) {
    save(m_folder / pendingFile, m_pending->bytes);
  } else {
    std::error_code ignored;
    std::filesystem::remove(m_folder / pendingFile, ignored);
  }
}

Async<bool> CMSContentDeliveryService::DownloadContent() {
  if (!isUpdateDownloading()) m_download = downloadPending();
  return *m_download;
}

// A still newer version may be found meanwhile.
Async<bool> CMSContentDeliveryService::downloadPending() {
  bool isThere = false;
  for (Ref<CMSManifest> manifest; m_pending && manifest != m_pending;) {
    manifest = m_pending;
    const Async<bool> downloading = download(manifest);
    isThere = co_await downloading;
  }
  co_return isThere;
}

Async<bool> CMSContentDeliveryService::download(Ref<CMSManifest> manifest) {
  for (const CMSManifestItem& item : std::vector(manifest->items)) {
    if (isReady(item)) continue;
    const Async<bool> downloading = download(item);
    const bool isThere = co_await downloading;
    if (!isThere) co_return false;
  }
  co_return true;
}

Async<bool> CMSContentDeliveryService::download(CMSManifestItem item) {
  const std::string url = GetBucketURL(item.GetFilenameRemote());
  const Async<WebFile> getting = Injection::Get<ContentNetwork>()->Get(url);
  const WebFile file = co_await getting;
  if (!file.isReceived()) {
    Log::MessageRelease("Could not download " + url + ": " + file.error);
    co_return false;
  }
  const std::string computed = checksumOf(file.bytes);
  if (computed != item.checksum || int64_t(file.bytes.size()) != item.byteSize) {
    Log::Error("The downloaded file " + url + " (" + computed + ") does not match the manifest hash (" +
               item.checksum + "). Downloaded bytes: " + std::to_string(file.bytes.size()) +
               " expected bytes: " + std::to_string(item.byteSize));
    co_return false;
  }
  co_return save(pathOf(item), file.bytes);
}

void CMSContentDeliveryService::PromotePendingManifest() {
  if (!m_pending || !save(m_folder / activeFile, m_pending->bytes)) return;
  m_active = m_pending;
  setPending(nullptr);
  cleanUp();
}

std::filesystem::path CMSContentDeliveryService::pathOf(const CMSManifestItem& item) const {
  return m_folder / item.GetFilenameLocal();
}

bool CMSContentDeliveryService::isReady(const CMSManifestItem& item) const {
  if (m_embedded->has(item)) return true;
  std::error_code error;
  return std::filesystem::file_size(pathOf(item), error) == uintmax_t(item.byteSize) && !error;
}

bool CMSContentDeliveryService::isComplete(const CMSManifest& manifest) const {
  return std::ranges::all_of(manifest.items, [this](const CMSManifestItem& item) { return isReady(item); });
}

std::optional<ICMSLoaderFileProvider::File> CMSContentDeliveryService::GetDatabaseFile(
    const std::string& databaseId, const std::string& context, const std::string& variant) const {
  const CMSManifestItem* item = m_active->GetFileByDatabaseId(databaseId, context, variant);
  if (!item) item = m_embedded->GetFileByDatabaseId(databaseId, context, variant);
  if (!item) return std::nullopt;
  if (m_embedded->has(*item) || !isReady(*item))
    return DefaultCMSFileProvider().GetDatabaseFile(databaseId, item->context, item->variant);
  return File{pathOf(*item)};
}

void CMSContentDeliveryService::DropDatabaseFile(const std::string& databaseId,
                                                 const std::string& variant) const {
  const CMSManifestItem* const item = m_active->GetFileByDatabaseId(databaseId, "", variant);
  std::error_code ignored;
  if (item) std::filesystem::remove(pathOf(*item), ignored);
}

// Files of versions that nobody needs any more.
void CMSContentDeliveryService::cleanUp() const {
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(m_folder, error)) {
    if (!entry.is_regular_file() || entry.path().extension() != ".bytes") continue;
    const std::string name = std::filesystem::relative(entry.path(), m_folder).generic_string();
    const auto isNeededBy = [&](const CMSManifest* manifest) {
      return manifest && std::ranges::any_of(manifest->items, [&](const CMSManifestItem& item) {
               return item.GetFilenameLocal() == name;
             });
    };
    if (!isNeededBy(m_active.get()) && !isNeededBy(m_pending.get()))
      std::filesystem::remove(entry.path(), error);
  }
}

}  // namespace mirrowen
