#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/Database.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// An event that waits to be sent.
struct TrackingEventQueueEntry {
  int32_t LocalEventId = 0;  // given by the queue
  std::string EventName;
  // The player, as the backend calls them; empty when nobody was signed in.
  std::string EntityId;
  std::string EntityType;
  std::string EventNamespace;
  std::string JsonBody;
  DateTime CreationTime;
};

// Keeps events on the device until the backend has them. Belongs to a worker.
class TrackingEventQueue {
 public:
  explicit TrackingEventQueue(std::filesystem::path file) : m_file(std::move(file)) {}

  // Each gives the number of events that wait afterwards, and throws when it can't be done.
  int64_t QueryRowCount();
  int64_t Insert(const TrackingEventQueueEntry& entry);
  int64_t Delete(const std::vector<int32_t>& localEventIds);
  int64_t Truncate();
  // Begins with a new file.
  int64_t Recreate();
  // The oldest first.
  std::vector<TrackingEventQueueEntry> Get(int32_t topEntries);

 private:
  Database& open();

  const std::filesystem::path m_file;
  std::optional<Database> m_connection;
};

}  // namespace mirrowen
