/*
 * Finds candidates by the last part of a name, which is the row's id, then keeps those whose class
 * fits and whose path ends in the whole name. One match is the answer; none or several give null.
 * The index holds pointers, so the rows must outlive it and stay in place.
 */
#include "RowIndex.h"

#include <algorithm>

#include "content/data/localisation/LocalisationDatabase.h"

namespace mirrowen {

void RowIndex::add(std::string path, VeskTableItem& row) {
  m_rows.emplace(row.m_Id, Entry{std::move(path), &row});
}

// The end must begin at a slash: "b/c" is an end of "a/b/c", but not of "ab/c".
static bool isEndOf(std::string_view name, std::string_view path) {
  return path.ends_with(name) && (path.size() == name.size() || path[path.size() - name.size() - 1] == '/');
}

VeskTableItem* RowIndex::find(std::string_view name, const RecordType& type, std::string& mistake) const {
  std::vector<const Entry*> matches;
  // Without a slash, rfind gives npos and adding 1 wraps to 0, which takes the whole name.
  const auto [begin, end] = m_rows.equal_range(name.substr(name.rfind('/') + 1));
  for (auto at = begin; at != end; ++at) {
    const Entry& entry = at->second;
    if (entry.row->recordType().isA(type) && isEndOf(name, entry.path)) matches.push_back(&entry);
  }
  if (matches.size() == 1) return matches[0]->row;
  // The unread file may hold rows of a derived class or of a base, so both directions count.
  const auto mayHaveIt = [&type](const RecordType* unread) { return unread->isA(type) || type.isA(*unread); };
  if (matches.empty() && std::ranges::any_of(m_unread, mayHaveIt)) return nullptr;
  if (matches.empty()) {
    mistake = "there is no " + std::string(type.name) + " \"" + std::string(name) + '"';
    // Nearly always it is one that was just thought of.
    if (&type == &LocTextDefinition::Record) mistake += " in content/localisation/locTexts.json";
  } else {
    mistake = '"' + std::string(name) + "\" could be";
    for (const Entry* entry : matches) mistake += (entry == matches[0] ? " " : " or ") + entry->path;
  }
  return nullptr;
}

}  // namespace mirrowen
