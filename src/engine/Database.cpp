/*
 * Wraps SQLite so that statements and connections are released by their owners and failures become
 * exceptions. A Rows prepares its statement when it is made, gets its values bound by
 * Database::ask, and does its work in next, after which the columns of the current row can be
 * read. A Transaction rolls back unless its commit succeeded.
 */
#include "engine/Database.h"

#include <sqlite3.h>

#include "engine/FilesAhead.h"

namespace engine {

// SQLite keeps the error of the latest call on the connection, so this must come before any other
// call on it.
[[noreturn]] static void failOf(sqlite3* database) {
  const int error = sqlite3_errcode(database);
  if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB) throw DamagedDatabase(sqlite3_errmsg(database));
  throw std::runtime_error(sqlite3_errmsg(database));
}

void Rows::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Rows::Rows(sqlite3& database, std::string_view sql) {
  sqlite3_stmt* statement = nullptr;
  const int result = sqlite3_prepare_v2(&database, sql.data(), int(sql.size()), &statement, nullptr);
  // Owned before the check, so that a throw from here still releases it.
  m_statement.reset(statement);
  if (result != SQLITE_OK) failOf(&database);
}

void Rows::fail() const { failOf(sqlite3_db_handle(m_statement.get())); }

void Rows::bind(int index, int64_t value) {
  if (sqlite3_bind_int64(m_statement.get(), index, value) != SQLITE_OK) fail();
}

void Rows::bind(int index, std::string_view value) {
  // Without data, an empty text would pass for none.
  const char* data = value.data() ? value.data() : "";
  // SQLITE_TRANSIENT makes SQLite copy the bytes, since the rows may outlive the values that were
  // passed to ask. Parameters count from 1, columns from 0.
  if (sqlite3_bind_text64(m_statement.get(), index, data, value.size(), SQLITE_TRANSIENT, SQLITE_UTF8) !=
      SQLITE_OK) {
    fail();
  }
}

void Rows::bind(int index, Blob value) {
  const auto [bytes] = value;
  if (sqlite3_bind_blob64(
          m_statement.get(), index, bytes.data() ? bytes.data() : "", bytes.size(), SQLITE_TRANSIENT) !=
      SQLITE_OK) {
    fail();
  }
}

bool Rows::next() {
  const int result = sqlite3_step(m_statement.get());
  if (result != SQLITE_ROW && result != SQLITE_DONE) fail();
  return result == SQLITE_ROW;
}

int64_t Rows::integer(int column) const { return sqlite3_column_int64(m_statement.get(), column); }

std::string Rows::text(int column) const {
  const unsigned char* text = sqlite3_column_text(m_statement.get(), column);
  // Asked after sqlite3_column_text, which may convert the value: the size is then that of the
  // UTF-8 text. Using it keeps zero bytes inside the value.
  const int size = sqlite3_column_bytes(m_statement.get(), column);
  return text ? std::string(reinterpret_cast<const char*>(text), size_t(size)) : std::string();
}

bool Rows::isNull(int column) const { return sqlite3_column_type(m_statement.get(), column) == SQLITE_NULL; }

// With statements still open, sqlite3_close_v2 puts off the closing until the last is finalized,
// so a Rows may outlive its Database.
void Database::Close::operator()(sqlite3* database) const { sqlite3_close_v2(database); }

Database::Database(const std::filesystem::path& file) {
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
  sqlite3* database = nullptr;
  const int result = sqlite3_open(file.c_str(), &database);
  // sqlite3_open usually gives a handle even when it fails, and that must be closed too.
  m_database.reset(database);
  if (result != SQLITE_OK) throw std::runtime_error("can't open " + file.string());
  keepInMind(file);
  keepInMind(file.string() + "-wal");  // what a run that was killed has left
  std::filesystem::permissions(file,
                               std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  // Another program may be writing.
  sqlite3_busy_timeout(database, 5000);
  runAll("pragma journal_mode = wal; pragma synchronous = normal;");
}

void Database::runAll(const char* sql) {
  if (sqlite3_exec(m_database.get(), sql, nullptr, nullptr, nullptr) != SQLITE_OK) failOf(m_database.get());
}

int64_t Database::changes() const { return sqlite3_changes(m_database.get()); }

Database::Transaction::Transaction(Database& database) : m_database(&database) {
  // Takes the write lock at once, so waiting for another writer happens here and not halfway
  // through. SQLite has no nested begin: a second Transaction on the same connection throws.
  database.runAll("begin immediate");
}

Database::Transaction::~Transaction() {
  // Doesn't go through runAll, which could throw out of a destructor.
  if (m_database) sqlite3_exec(m_database->m_database.get(), "rollback", nullptr, nullptr, nullptr);
}

void Database::Transaction::commit() {
  m_database->runAll("commit");
  // Reached when the commit has worked; if it throws, the destructor still rolls back. Commit at
  // most once, as the pointer is null afterwards.
  m_database = nullptr;
}

}  // namespace engine
