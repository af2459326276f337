#pragma once

#include <filesystem>

#include "engine/Async.h"
#include "foundation/ExecutionQueue.h"

namespace mirrowen {

class CMSService;

// Rows that are published between two versions of the game: products, live events, segments, A/B tests. They
// come as one file, of which this device keeps a copy, and join the content whenever that is loaded.

// <data folder>/DeliveredContent/RemoteData.bytes
std::filesystem::path remoteDataFile();

// Brings the copy up to date. The newest file counts, unless it is meant for newer versions of the game: then
// the manifest names the one for ours. A copy that can't be replaced stays as it is.
class UpdateRemoteCmsDataQueueItem final : public AbstractQueueItem {
 protected:
  void Execute() override { endWith(UpdateRemoteData()); }

 private:
  Async<> UpdateRemoteData();
  Async<std::string> GetMostSuitableVersionUrl();
  Async<bool> CheckForUpdate(std::string url, std::string fallback);
  Async<bool> AttemptRemoteDataDownload(std::string url, std::string fallback);
};

// Asks the backend which groups of players this one belongs to now.
class UpdateBackendSegmentDataItem final : public AbstractQueueItem {
 protected:
  void Execute() override;
};

// Puts the rows of the copy into their tables, in place of those with the same identity. One whose id and
// guid belong to two different rows is left out.
void mergeRemoteData(CMSService& content);

}  // namespace mirrowen
