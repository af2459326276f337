#pragma once

#include "content/CMSLoader.h"
#include "delivery/CMSManifest.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Knows which version of the content's databases the game runs with, and brings newer ones from the net.
class CMSContentDeliveryService final : public AbstractContentDeliveryService, public ICMSLoaderFileProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  explicit CMSContentDeliveryService(std::filesystem::path folder);

  // Chooses the newest version that is complete on this device. Once, at the start.
  void InitializeActiveManifest();
  const CMSManifest& activeManifest() const { return static_cast<const CMSManifest&>(*m_active); }
  const CMSManifest* pendingManifest() const { return static_cast<const CMSManifest*>(m_pending.get()); }

  // Fetches what the pending version still lacks. False when something is missing afterwards. Whoever asks
  // while it runs waits for the same download.
  Async<bool> DownloadContent();
  bool isUpdateDownloading() const { return m_download && !m_download->done(); }
  // All of the pending version is on this device.
  bool isReadyUpdate() const { return m_pending && isComplete(*m_pending); }

  // From the active version, or from what came with the game where that has no such file.
  std::optional<File> GetDatabaseFile(const std::string& databaseId,
                                      const std::string& context,
                                      const std::string& variant) const override;
  // It can't be read: it is fetched anew, and until then what came with the game counts.
  void DropDatabaseFile(const std::string& databaseId, const std::string& variant) const;

 private:
  Ref<ContentDeliveryManifest> ReadManifest(std::string bytes) const override {
    return CMSManifest::read(std::move(bytes));
  }
  std::string GetBucketURL(const std::string& badge, const std::string& contentPath) const override;
  bool IsEmbedded(const ContentDeliveryFile& file) const override { return embedded().has(file.localName); }
  const CMSManifest& embedded() const { return static_cast<const CMSManifest&>(*m_embedded); }
  Async<bool> downloadPending();

  std::optional<Async<bool>> m_download;
};

}  // namespace mirrowen
