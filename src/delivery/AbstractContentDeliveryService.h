#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "delivery/ContentDownloadQueue.h"
#include "engine/Async.h"
#include "foundation/Engine.h"

namespace mirrowen {

// One version of what is delivered: which files it has.
class ContentDeliveryManifest : public Object {
 public:
  std::string contentVersion;
  std::string bytes;  // as it arrived

  virtual std::vector<ContentDeliveryFile> GetAllFiles() const = 0;
  // The first one that the net knows by this very name.
  std::optional<ContentDeliveryFile> GetFileByRemoteFilename(std::string_view name) const;
};

// Brings newer versions of one kind of files from the net. A newer version is first pending: it is fetched
// file by file, and takes the place of the active one only when it is all there. What came with the game is
// used where it is, all else lies in a folder of its own below <data folder>/DeliveredContent.
class AbstractContentDeliveryService : public Object {
 public:
  // Looks whether there is a newer version than the active one. False when there is none, or no answer. Where
  // the active one was withdrawn, an older one will do, down to the game's own.
  Async<bool> FetchManifest(bool isWithdrawn = false);
  virtual void PromotePendingManifest();
  // Of the version in use.
  const std::string& contentVersion() const { return m_active->contentVersion; }

 protected:
  // Throws when the manifest that comes with the game is missing.
  AbstractContentDeliveryService(std::filesystem::path folder, Ref<ContentDeliveryManifest> embedded);

  // Null for what can't be read, or names files that would not lie in the folder.
  virtual Ref<ContentDeliveryManifest> ReadManifest(std::string bytes) const = 0;
  virtual std::string GetBucketURL(const std::string& badge, const std::string& contentPath) const = 0;
  virtual bool IsEmbedded(const ContentDeliveryFile& file) const = 0;

  Ref<ContentDeliveryManifest> readStored(const char* name) const;
  // What was found at an earlier start, unless a newer game has come with newer content since.
  void readPending();
  void setPending(Ref<ContentDeliveryManifest> manifest);
  // Those that the active version doesn't have.
  std::vector<ContentDeliveryFile> pendingFiles() const;
  std::filesystem::path pathOf(const ContentDeliveryFile& file) const { return m_folder / file.localName; }
  bool isReady(const ContentDeliveryFile& file) const;
  bool isComplete(const ContentDeliveryManifest& manifest) const;
  // Under way already. Files that are there are left out.
  Ref<ContentDownloadQueue> download(const std::vector<ContentDeliveryFile>& files) const;

  static constexpr const char* ActiveFile = "active_manifest.json";
  static constexpr const char* PendingFile = "pending_manifest.json";

  const std::filesystem::path m_folder;
  const Ref<ContentDeliveryManifest> m_embedded;
  Ref<ContentDeliveryManifest> m_active, m_pending;

  // Files of versions that nobody needs any more.
  void cleanUp() const;
  // Whether the game still reads that one, although the manifest has another version.
  virtual bool IsInUse(const std::filesystem::path&) const { return false; }
};

// What isn't any more what was fetched goes, and comes anew. Reads all of it. Any thread may.
void dropDamaged(const std::filesystem::path& folder, const std::vector<ContentDeliveryFile>& files);

// Where a file of a bucket is published. The badge names a release: the version of its content, or, when it
// is empty, the newest one for this version of the game.
std::string bucketAddress(const std::string& bucketId, std::string badge, const std::string& contentPath);

// Names from outside become paths: these stay where they are put. Empty ones do, too.
bool isFileName(std::string_view name);

// Whether `manifest` is of a higher version.
bool isNewer(const ContentDeliveryManifest& manifest, const ContentDeliveryManifest& than);

}  // namespace mirrowen
