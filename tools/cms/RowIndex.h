#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// Finds rows by the names that authors use: a path "database/table/row", or any end of it that is enough to
// tell the row from others of its kind.
class RowIndex {
 public:
  void add(std::string path, VeskTableItem& row);
  // The file with the rows of that class can't be read: none of them is missing.
  void addUnread(const RecordType& type) { m_unread.push_back(&type); }
  // The only row of that class with that name. Otherwise null, and `mistake` says why, if it is one.
  VeskTableItem* find(std::string_view name, const RecordType& type, std::string& mistake) const;

 private:
  struct Entry {
    std::string path;
    VeskTableItem* row;
  };
  std::multimap<std::string, Entry, std::less<>> m_rows;  // by id
  std::vector<const RecordType*> m_unread;
};

}  // namespace mirrowen
