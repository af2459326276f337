/*
 * Keeps track of which version of a set of files is in use and which one is to follow it.
 * FetchManifest asks the net for the published manifest and hands it to setPending, which stores
 * it; PromotePendingManifest makes it the active one, and cleanUp then removes files that neither
 * version names. How a manifest is read and where its files are published is left to the subclass.
 * readPending judges what is stored against m_active, so the active version has to be settled
 * before it is called.
 */
#include "delivery/AbstractContentDeliveryService.h"

#include <algorithm>
#include <set>

#include "content/framework/VersionCompareUtil.h"
#include "delivery/ContentNetwork.h"
#include "engine/Files.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {

// The result rates the second argument against the first, so `than` goes first. Of two equal
// versions neither is newer: callers that must tell them apart compare their bytes.
bool isNewer(const ContentDeliveryManifest& manifest, const ContentDeliveryManifest& than) {
  return VersionCompareUtil::GameVersion(than.contentVersion, manifest.contentVersion) ==
         VersionComparisonResult::Higher;
}

std::optional<ContentDeliveryFile> ContentDeliveryManifest::GetFileByRemoteFilename(
    std::string_view name) const {
  // GetAllFiles returns a vector of its own, which lives as long as the loop, so the match can be
  // moved out of it without touching the manifest.
  for (ContentDeliveryFile& file : GetAllFiles()) {
    if (file.remoteName == name) return std::move(file);
  }
  return {};
}

static constexpr std::string_view nameCharacters =
    "abcdefghijklmnopqrstuvwxyz"
    "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.";

// No slash is among the characters, so a name can't lead into another folder, and refusing a dot
// in front rules out "." and "..". "hill.bytes" passes; "../hill.bytes" and "map/hill" don't.
bool isFileName(std::string_view name) {
  return !name.starts_with('.') && name.find_first_not_of(nameCharacters) == name.npos;
}

// A full device has no room for it: then the game goes on with what it has.
static bool save(const std::filesystem::path& path, std::string_view bytes) {
  try {
    replaceFile(path, bytes);
    return true;
  } catch (const std::exception& error) {
    std::string which = path.stem();  // "active_manifest"
    std::ranges::replace(which, '_', ' ');
    Log::Exception("Unable to write " + which + ". " + path.string() + " " + std::to_string(bytes.size()),
                   error);
    return false;
  }
}

AbstractContentDeliveryService::AbstractContentDeliveryService(std::filesystem::path folder,
                                                               Ref<ContentDeliveryManifest> embedded)
    : m_folder(std::move(folder)), m_embedded(std::move(embedded)), m_active(m_embedded) {
  // m_active was copied from m_embedded, so this one check lets the other methods use both without
  // looking for null.
  if (!m_embedded) throw std::runtime_error("The content that comes with the game is missing");
}

std::string bucketAddress(const std::string& bucketId, std::string badge, const std::string& contentPath) {
  const std::string host = Injection::Need<MoravelSettings>().GetText("delivery.host", ".content.invalid");
  if (badge.empty()) badge = MIRROWEN_VERSION "-latest";
  // A dot may stand in a file name but not in a badge: "0.46.1" becomes "0_46_1". The hyphen of
  // "-latest" stays.
  std::ranges::replace_if(
      badge, [](char c) { return c == '.' || nameCharacters.find(c) == nameCharacters.npos; }, '_');
  return "https://" + Injection::Need<EnvironmentModel>().engineProjectId() + host +
         "/client_api/v1/buckets/" + bucketId + "/release_by_badge/" + badge +
         "/entry_by_path/content/?path=" + contentPath;
}

Ref<ContentDeliveryManifest> AbstractContentDeliveryService::readStored(const char* name) const {
  try {
    std::optional<std::string> bytes = readFile(m_folder / name);
    // Null stands for a file that isn't there as well as for one that can't be used: to the
    // callers both mean that no such version is stored.
    return bytes ? ReadManifest(std::move(*bytes)) : nullptr;
  } catch (const std::exception& error) {
    Log::Exception(std::string("Going on without ") + name, error);
    return nullptr;
  }
}

static bool isSound(const std::filesystem::path& path, const std::string& checksum) {
  try {
    return checksumOf(readFile(path).value_or("")) == checksum;
  } catch (const std::exception&) {
    return false;
  }
}

// A worn memory keeps the size of a file, but not its bytes.
void dropDamaged(const std::filesystem::path& folder, const std::vector<ContentDeliveryFile>& files) {
  std::error_code ignored;
  for (const ContentDeliveryFile& file : files) {
    const std::filesystem::path path = folder / file.localName;
    // One that can't be read counts as damaged, too, and goes.
    if (std::filesystem::exists(path, ignored) && !isSound(path, file.checksum))
      std::filesystem::remove(path, ignored);
  }
}

void AbstractContentDeliveryService::readPending() {
  m_pending = readStored(PendingFile);
  // Equal bytes can be left behind when the game ended after the active manifest was written but
  // before the pending one was removed. The same version with other bytes stays pending.
  if (m_pending && (isNewer(*m_active, *m_pending) || m_pending->bytes == m_active->bytes))
    m_pending = nullptr;
}

Async<bool> AbstractContentDeliveryService::FetchManifest(bool isWithdrawn) {
  const std::string url = GetBucketURL("", "manifest.json");
  Log::MessageRelease("Downloading pending manifest from: " + url);
  const WebFile file = co_await Injection::Need<ContentNetwork>().Get(url);
  // Without an answer, what was pending before stays so.
  Ref<ContentDeliveryManifest> remote = file.isReceived() ? ReadManifest(file.bytes) : nullptr;
  if (!remote) co_return m_pending != nullptr;
  // Say 0.46.1 is active and 0.45.0 is published now: with isWithdrawn, 0.45.0 becomes pending
  // although it is older. If the game came with 0.45.2, that one is taken instead.
  if (isWithdrawn && isNewer(*m_embedded, *remote)) remote = m_embedded;
  const bool isOlder = isNewer(*m_active, *remote) && !isWithdrawn;
  if (isOlder || remote->bytes == m_active->bytes) {
    // This removes the stored manifest as well, so that a version that is no longer published
    // doesn't come back at the next start.
    setPending(nullptr);
  } else if (!m_pending || remote->bytes != m_pending->bytes) {
    // An answer that equals what is pending doesn't get here, as setPending reads through each
    // pending file that is on the disk.
    setPending(remote);
  }
  cleanUp();
  co_return m_pending != nullptr;
}

static std::set<std::string> localNamesOf(std::initializer_list<Ref<ContentDeliveryManifest>> manifests) {
  std::set<std::string> names;
  for (const Ref<ContentDeliveryManifest>& manifest : manifests) {
    if (!manifest) continue;
    for (const ContentDeliveryFile& file : manifest->GetAllFiles()) names.insert(file.localName);
  }
  return names;
}

std::vector<ContentDeliveryFile> AbstractContentDeliveryService::pendingFiles() const {
  if (!m_pending) return {};
  std::vector<ContentDeliveryFile> files = m_pending->GetAllFiles();
  const std::set<std::string> active = localNamesOf({m_active});
  // Files count as the same when their local names are: what both versions share belongs to the
  // active one and isn't listed.
  std::erase_if(files, [&active](const auto& file) { return active.contains(file.localName); });
  return files;
}

void AbstractContentDeliveryService::setPending(Ref<ContentDeliveryManifest> manifest) {
  m_pending = std::move(manifest);
  if (m_pending) {
    // Where the disk had no room for a manifest, the next start looked at none of its files.
    dropDamaged(m_folder, pendingFiles());
    // When this fails, the manifest still counts as pending for as long as the game runs.
    save(m_folder / PendingFile, m_pending->bytes);
  } else {
    std::error_code ignored;
    std::filesystem::remove(m_folder / PendingFile, ignored);
  }
}

void AbstractContentDeliveryService::PromotePendingManifest() {
  // The disk comes before the member: if the manifest can't be written, the old version stays in
  // use and the new one stays pending, so that a later call can try again.
  if (!m_pending || !save(m_folder / ActiveFile, m_pending->bytes)) return;
  m_active = m_pending;
  setPending(nullptr);
  // m_pending is null by now, so files that only the old version named are no longer needed and
  // go, unless IsInUse holds them back.
  cleanUp();
}

bool AbstractContentDeliveryService::isReady(const ContentDeliveryFile& file) const {
  if (IsEmbedded(file)) return true;
  std::error_code error;
  // On failure file_size gives the largest uintmax_t, which a byteSize of -1 would equal, hence
  // the look at the error. Bytes aren't compared here: a damaged file of the right size counts as
  // ready until dropDamaged has removed it.
  return std::filesystem::file_size(pathOf(file), error) == uintmax_t(file.byteSize) && !error;
}

bool AbstractContentDeliveryService::isComplete(const ContentDeliveryManifest& manifest) const {
  return std::ranges::all_of(manifest.GetAllFiles(), [this](const auto& file) { return isReady(file); });
}

Ref<ContentDownloadQueue> AbstractContentDeliveryService::download(
    const std::vector<ContentDeliveryFile>& files) const {
  auto queue = make<ContentDownloadQueue>();
  for (const ContentDeliveryFile& file : files) {
    // When everything is there already, the queue stays empty but is started and returned just the
    // same, so callers needn't look for null.
    if (!isReady(file))
      queue->Add(make<ContentDownloadQueueItem>(
          file, GetBucketURL(file.overrideBadge, file.remoteName), pathOf(file)));
  }
  queue->Start();
  return queue;
}

void AbstractContentDeliveryService::cleanUp() const {
  const std::set<std::string> needed = localNamesOf({m_active, m_pending});
  std::error_code error;
  // Linked folders aren't entered, so a folder of the game that is linked in below m_folder isn't
  // walked through. If m_folder doesn't exist yet, there are no entries.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(m_folder, error)) {
    // Worn ones may be going at the same time.
    if (!entry.is_regular_file(error) || entry.path().extension() != ".bytes") continue;
    // Written as the manifests write local names: relative to the folder, with forward slashes.
    const std::string name = entry.path().lexically_relative(m_folder).generic_string();
    if (!needed.contains(name) && !IsInUse(entry.path())) std::filesystem::remove(entry.path(), error);
  }
}

}  // namespace mirrowen
