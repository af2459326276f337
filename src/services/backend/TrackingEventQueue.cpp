/*
 * Stores events as rows of one SQLite table and gives them back oldest first. The connection is
 * made by open at first use, so constructing a queue touches no file. Get only reads: rows stay
 * until Delete is called with their LocalEventId, so an event that could not be sent can be read
 * again.
 */
#include "services/backend/TrackingEventQueue.h"

#include "engine/TimeText.h"

namespace mirrowen {

static constexpr const char* table = R"(
create table if not exists TrackingEventQueueEntry(
  LocalEventId integer primary key autoincrement not null, EventName varchar, EntityId varchar, EntityType varchar,
  EventNamespace varchar, JsonBody varchar, CreationTime datetime);
)";

Database& TrackingEventQueue::open() {
  if (m_connection) return *m_connection;
  m_connection.emplace(m_file);
  // Has to come before the update: SQLite makes sqlite_sequence along with the first autoincrement
  // table.
  m_connection->runAll(table);
  // Numbers begin anew with an empty queue.
  m_connection->run(
      "update sqlite_sequence set seq = 0 where name = 'TrackingEventQueueEntry'"
      " and not exists (select 1 from TrackingEventQueueEntry)");
  return *m_connection;
}

int64_t TrackingEventQueue::QueryRowCount() {
  Rows rows = open().ask("select count(1) from TrackingEventQueueEntry");
  rows.next();
  return rows.integer(0);
}

int64_t TrackingEventQueue::Insert(const TrackingEventQueueEntry& entry) {
  // "yyyy-MM-dd HH:mm:ss"
  std::string time = toIsoText(entry.CreationTime).substr(0, 19);
  // Puts a space where the ISO form has its T: 2024-05-06T07:08:09 becomes 2024-05-06 07:08:09.
  // Texts of this form sort by time, which Get relies on.
  time[10] = ' ';
  open().run(
      "insert into TrackingEventQueueEntry(EventName, EntityId, EntityType, EventNamespace, JsonBody, "
      "CreationTime)"
      " values(?, ?, ?, ?, ?, ?)",
      entry.EventName,
      entry.EntityId,
      entry.EntityType,
      entry.EventNamespace,
      entry.JsonBody,
      time);
  return QueryRowCount();
}

int64_t TrackingEventQueue::Delete(const std::vector<int32_t>& localEventIds) {
  // The call to open also fills m_connection, which the loop then uses directly.
  Database::Transaction transaction(open());
  for (int32_t id : localEventIds) {
    m_connection->run("delete from TrackingEventQueueEntry where LocalEventId = ?", id);
  }
  transaction.commit();
  return QueryRowCount();
}

int64_t TrackingEventQueue::Truncate() {
  // The numbering goes on from where it was until the queue is next opened while empty.
  open().run("delete from TrackingEventQueueEntry");
  return 0;
}

int64_t TrackingEventQueue::Recreate() {
  // The connection is closed before its files go. A write-ahead log left behind would not belong
  // to the new file.
  m_connection.reset();
  for (const char* ending : {"", "-wal", "-shm"}) {
    std::filesystem::path file = m_file;
    std::filesystem::remove(file += ending);
  }
  return QueryRowCount();
}

std::vector<TrackingEventQueueEntry> TrackingEventQueue::Get(int32_t topEntries) {
  std::vector<TrackingEventQueueEntry> entries;
  // Times are kept to the second, so LocalEventId settles the order of events within the same one.
  Rows rows = open().ask(
      "select LocalEventId, EventName, EntityId, EntityType, EventNamespace, JsonBody"
      " from TrackingEventQueueEntry order by CreationTime, LocalEventId limit ?",
      topEntries);
  while (rows.next()) {
    entries.push_back(
        {int32_t(rows.integer(0)), rows.text(1), rows.text(2), rows.text(3), rows.text(4), rows.text(5), {}});
  }
  return entries;
}

}  // namespace mirrowen
