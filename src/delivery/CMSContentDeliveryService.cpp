/*
 * Chooses between the content that came with the game, the stored active version and a pending
 * one, and finds the file for a database. InitializeActiveManifest has to run before files are
 * asked for, since it sets the manifest that lookups start from. DownloadContent brings the files
 * of the pending version, which has to be promoted before lookups see it.
 */
#include "delivery/CMSContentDeliveryService.h"

#include "engine/Files.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {

CMSContentDeliveryService::CMSContentDeliveryService(std::filesystem::path folder)
    : AbstractContentDeliveryService(
          std::move(folder), CMSManifest::read(readFile(programPath("Cms") / "manifest").value_or(""))) {}

void CMSContentDeliveryService::InitializeActiveManifest() {
  m_active = m_embedded;
  const Ref<ContentDeliveryManifest> stored = readStored(ActiveFile);
  if (stored) dropDamaged(m_folder, stored->GetAllFiles());
  // Of the same version, what came later.
  if (stored && !isNewer(*m_active, *stored) && isComplete(*stored)) m_active = stored;
  readPending();
  dropDamaged(m_folder, pendingFiles());
  if (isReadyUpdate()) PromotePendingManifest();
  Log::MessageRelease("The content's version is " + m_active->contentVersion);
}

std::string CMSContentDeliveryService::GetBucketURL(const std::string& badge,
                                                    const std::string& contentPath) const {
  return bucketAddress(Injection::Need<EnvironmentModel>().cmsBucketId(), badge, contentPath);
}

Async<bool> CMSContentDeliveryService::DownloadContent() {
  if (!isUpdateDownloading()) m_download = downloadPending();
  return *m_download;
}

// A still newer version may be found meanwhile.
Async<bool> CMSContentDeliveryService::downloadPending() {
  bool isThere = false;
  // Goes round again when m_pending was replaced during the wait, so the result is that of the
  // last round, and false if there was nothing pending. The Ref in manifest keeps the old one
  // alive, so a new one can't turn up at the same address.
  for (Ref<ContentDeliveryManifest> manifest; m_pending && manifest != m_pending;) {
    manifest = m_pending;
    isThere = co_await download(manifest->GetAllFiles())->WhenEnded();
  }
  co_return isThere;
}

std::optional<ICMSLoaderFileProvider::File> CMSContentDeliveryService::GetDatabaseFile(
    const std::string& databaseId, const std::string& context, const std::string& variant) const {
  const CMSManifestItem* item = activeManifest().GetFileByDatabaseId(databaseId, context, variant);
  if (!item) item = embedded().GetFileByDatabaseId(databaseId, context, variant);
  if (!item) return std::nullopt;
  const ContentDeliveryFile file = item->file();
  // A file that is the same in both versions has the same local name, checksum included, and is
  // read from the game. The item's own variant is passed on, because the lookup may have fallen
  // back to the plain database.
  if (IsEmbedded(file) || !isReady(file))
    return DefaultCMSFileProvider().GetDatabaseFile(databaseId, item->context, item->variant);
  return File{pathOf(file)};
}

void CMSContentDeliveryService::DropDatabaseFile(const std::string& databaseId,
                                                 const std::string& variant) const {
  const CMSManifestItem* const item = activeManifest().GetFileByDatabaseId(databaseId, "", variant);
  std::error_code ignored;
  if (item) std::filesystem::remove(pathOf(item->file()), ignored);
}

}  // namespace mirrowen
