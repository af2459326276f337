#pragma once

#include "content/CMSLoader.h"
#include "delivery/CMSManifest.h"
#include "engine/Async.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Knows which version of the content the game runs with, and brings newer ones from the net. A newer version
// is first pending: it is fetched file by file, and takes the place of the active one only when all its files
// are on this device. The files lie in <data folder>/DeliveredContent/CMS; those that came with the game are
// used where they are.
class CMSContentDeliveryService final : public Object, public ICMSLoaderFileProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  explicit CMSContentDeliveryService(std::filesystem::path folder);

  // Chooses the newest version that is complete on this device. Once, at the start.
  void InitializeActiveManifest();
  const CMSManifest& activeManifest() const { return *m_active; }
  const CMSManifest* pendingManifest() const { return m_pending.get(); }

  // Looks whether there is a newer version than the active one. False when there is none, or no answer.
  Async<bool> FetchManifest();
  // Fetches what the pending version still lacks. False when something is missing afterwards. Whoever asks
  // while it runs waits for the same download.
  Async<bool> DownloadContent();
  bool isUpdateDownloading() const { return m_download && !m_download->done(); }
  // All of the pending version is on this device.
  bool isReadyUpdate() const { return m_pending && isComplete(*m_pending); }
  void PromotePendingManifest();

  // From the active version, or from what came with the game where that has no such file.
  std::optional<File> GetDatabaseFile(const std::string& databaseId,
                                      const std::string& context,
                                      const std::string& variant) const override;
  // It can't be read: it is fetched anew, and until then what came with the game counts.
  void DropDatabaseFile(const std::string& databaseId, const std::string& variant) const;

 private:
  std::string GetBucketURL(const std::string& contentPath) const;
  std::filesystem::path pathOf(const CMSManifestItem& item) const;
  bool isReady(const CMSManifestItem& item) const;
  bool isComplete(const CMSManifest& manifest) const;
  Async<bool> downloadPending();
  Async<bool> download(Ref<CMSManifest> manifest);
  Async<bool> download(CMSManifestItem item);
  void setPending(Ref<CMSManifest> manifest);
  void cleanUp() const;

  const std::filesystem::path m_folder;
  Ref<CMSManifest> m_embedded, m_active, m_pending;
  std::optional<Async<bool>> m_download;
};

}  // namespace mirrowen
