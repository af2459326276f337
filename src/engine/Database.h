#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// What no program can read any more.
struct DamagedDatabase : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Bytes that are no text.
struct Blob {
  std::string_view bytes;
};

// The answer to a question, row by row.
class Rows {
 public:
  bool next();
  // By the position in the question; nothing reads as zero or an empty text.
  int64_t integer(int column) const;
  std::string text(int column) const;  // and bytes
  bool isNull(int column) const;

 private:
  friend class Database;
  struct Close {
    void operator()(sqlite3_stmt* statement) const;
  };
  Rows(sqlite3& database, std::string_view sql);
  void bind(int index, int64_t value);
  void bind(int index, int32_t value) { bind(index, int64_t(value)); }
  void bind(int index, std::string_view value);
  void bind(int index, Blob value);
  [[noreturn]] void fail() const;

  std::unique_ptr<sqlite3_stmt, Close> m_statement;
};

// A database in one file, which several programs may have open. Values never become part of a command:
//
//   for (Rows rows = database.ask("select name from player where score > ?", 100); rows.next();) …
//   database.run("delete from player where id = ?", id);
//
// What can't be done throws a std::runtime_error, a DamagedDatabase where that is why. For use by one thread
// at a time.
class Database {
 public:
  explicit Database(const std::filesystem::path& file);

  template <class... Values>
  Rows ask(std::string_view sql, const Values&... values) {
    Rows rows(*m_database, sql);
    int index = 0;
    (rows.bind(++index, values), ...);
    return rows;
  }
  // Gives the number of rows that it has changed.
  template <class... Values>
  int64_t run(std::string_view sql, const Values&... values) {
    ask(sql, values...).next();
    return changes();
  }
  // Several commands, to set up the tables.
  void runAll(const char* sql);

  // All or nothing: what isn't committed when this goes has never happened.
  class Transaction {
   public:
    explicit Transaction(Database& database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    void commit();

   private:
    Database* m_database;
  };

 private:
  struct Close {
    void operator()(sqlite3* database) const;
  };
  int64_t changes() const;

  std::unique_ptr<sqlite3, Close> m_database;
};

}  // namespace engine
