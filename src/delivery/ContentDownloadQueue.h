#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

// One file of those that may come from the net.
struct ContentDeliveryFile {
  std::string localName;  // below the folder of its kind
  std::string remoteName;
  std::string checksum;  // MD5
  int64_t byteSize = 0;
  // Of the release that has it; empty for the newest one of this game.
  std::string overrideBadge = {};
};

// One file on its way. It comes whole, is checked and is put in its place, or nothing changes.
class ContentDownloadQueueItem final : public AbstractQueueItem {
 public:
  ContentDownloadQueueItem(ContentDeliveryFile file, std::string url, std::filesystem::path path)
      : file(std::move(file)), m_url(std::move(url)), m_path(std::move(path)) {}

  const ContentDeliveryFile file;
  // How much of it has arrived, from 0 to 1.
  float progress() const { return result() == ExecutionQueueResult::Success ? 1 : m_progress; }
  // Why it failed, when it did.
  bool hasNoDiskSpace() const { return m_hasNoDiskSpace; }

 protected:
  void Execute() override { endWith(download()); }

 private:
  Async<> download();
  bool isSound(std::string_view bytes) const;
  bool save(std::string_view bytes);

  const std::string m_url;
  const std::filesystem::path m_path;
  float m_progress = 0;
  bool m_hasNoDiskSpace = false;
};

// What is fetched in one go. The first file that can't be had ends it; what arrived before stays, so the next
// one goes on from there.
class ContentDownloadQueue final : public AbstractExecutionQueue {
 public:
  // From 0 to 1, by bytes.
  float progress() const;
  int64_t size() const;
  // Of the files that have not arrived.
  int64_t missingSize() const;
  bool hasNoDiskSpace() const;

  // True when all of it is there.
  Async<bool> WhenEnded();
  // Whoever waits for it hears that it has failed.
  void Abort();
};

}  // namespace mirrowen
