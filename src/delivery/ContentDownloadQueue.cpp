/*
 * Brings single files from the net to their place on the device and sums up how a whole queue of
 * them is doing. Each item skips a file that is already there, otherwise fetches it, checks it
 * against the manifest's size and checksum, and only then writes it; each way out calls End with a
 * result. The queue's sums are worked out from the items at each call, and WhenEnded turns the
 * queue's state into something to wait for.
 */
#include "delivery/ContentDownloadQueue.h"

#include <algorithm>

#include "delivery/ContentNetwork.h"
#include "engine/Files.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

Async<> ContentDownloadQueueItem::download() {
  // Two names may share one file, and the other came first.
  std::error_code isMissing;
  // On an error file_size returns the largest uintmax_t, which a byteSize of -1 would equal, hence
  // the second test.
  if (std::filesystem::file_size(m_path, isMissing) == uintmax_t(file.byteSize) && !isMissing)
    co_return End(ExecutionQueueResult::Success);
  Log::MessageRelease("Loading Remote: " + file.localName + " at " + m_url);
  // The network writes to m_progress while it waits, so the item has to live until this returns.
  const WebFile received = co_await Injection::Need<ContentNetwork>().Get(m_url, &m_progress);
  // Cancelling is noticed once the request has ended, and comes before the other checks, so a
  // cancelled item is Aborted even if the request failed.
  if (isCancelled()) {
    Log::MessageRelease("Web Request with url " + m_url + " has been cancelled.");
    co_return End(ExecutionQueueResult::Aborted);
  }
  if (!received.isReceived()) {
    Log::MessageRelease("Could not download remote bundle: " + m_url + ". " + received.error);
    co_return End(ExecutionQueueResult::Fail);
  }
  const bool isThere = isSound(received.bytes) && save(received.bytes);
  if (isThere) Log::MessageRelease("Successfully downloaded bundle: " + m_url);
  End(isThere ? ExecutionQueueResult::Success : ExecutionQueueResult::Fail);
}

bool ContentDownloadQueueItem::isSound(std::string_view bytes) const {
  const std::string computed = checksumOf(bytes);
  // Compared as text: the manifest has to write its checksums as checksumOf does, in lower-case
  // hex.
  if (computed == file.checksum && int64_t(bytes.size()) == file.byteSize) return true;
  Log::Error("The downloaded file " + m_url + " (" + computed + ") does not match the manifest hash (" +
             file.checksum + "). Downloaded bytes: " + std::to_string(bytes.size()) +
             " expected bytes: " + std::to_string(file.byteSize) + "\nContent file path: " + m_path.string());
  return false;
}

bool ContentDownloadQueueItem::save(std::string_view bytes) {
  try {
    replaceFile(m_path, bytes);
    return true;
  } catch (const std::exception& error) {
    Log::Exception("Caught exception while trying to save downloaded file. " + m_path.string() + ", " +
                       std::to_string(bytes.size()),
                   error);
    // Set for whatever replaceFile throws; the popup then names the size that is missing.
    m_hasNoDiskSpace = true;
    return false;
  }
}

static std::vector<Ref<ContentDownloadQueueItem>> filesOf(const ContentDownloadQueue& queue) {
  std::vector<Ref<ContentDownloadQueueItem>> files;
  // The cast is unchecked, so nothing but ContentDownloadQueueItem may be put in this queue.
  for (const Ref<AbstractQueueItem>& item : queue.GetItems())
    files.emplace_back(static_cast<ContentDownloadQueueItem*>(item.get()));
  return files;
}

int64_t ContentDownloadQueue::size() const {
  int64_t bytes = 0;
  for (const auto& item : filesOf(*this)) bytes += item->file.byteSize;
  return bytes;
}

int64_t ContentDownloadQueue::missingSize() const {
  int64_t bytes = 0;
  for (const auto& item : filesOf(*this)) {
    if (item->result() != ExecutionQueueResult::Success) bytes += item->file.byteSize;
  }
  return bytes;
}

float ContentDownloadQueue::progress() const {
  double arrived = 0;
  for (const auto& item : filesOf(*this)) arrived += double(item->file.byteSize) * item->progress();
  // Weighted by bytes: with 3 MB arrived and half of a 1 MB file it is 3.5 / 4 = 0.875. An empty
  // queue gives 0 instead of dividing by zero.
  return size() > 0 ? float(arrived / double(size())) : 0;
}

bool ContentDownloadQueue::hasNoDiskSpace() const {
  return std::ranges::any_of(filesOf(*this), [](const auto& item) { return item->hasNoDiskSpace(); });
}

Async<bool> ContentDownloadQueue::WhenEnded() {
  while (isRunning()) co_await Injection::Need<World>().nextFrame;
  co_return result() == ExecutionQueueResult::Success;
}

void ContentDownloadQueue::Abort() {
  if (!isRunning()) return;
  // Goes over a copy, so that items leaving m_currentItems when cancelled don't disturb the loop.
  for (const Ref<AbstractQueueItem>& item : std::vector(m_currentItems)) item->Cancel();
  End(ExecutionQueueResult::Aborted);
}

}  // namespace mirrowen
