/*
 * Keeps the rows of a table in three places that have to agree: the list in its order, the map
 * from id to row, and the indexes. Rows come in through processAdded and go out through
 * processRemoved, which also set and clear the row's parent. The list holds the references, the
 * map plain pointers.
 */
#include "content/framework/VeskTable.h"

#include <algorithm>

#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "content/framework/ICmsRegistry.h"
#include "content/framework/VeskDatabase.h"
#include "engine/Hash.h"

namespace mirrowen {

MIRROWEN_NO_TABLE(AbstractVeskTable)

AbstractVeskTable::AbstractVeskTable(std::string id, VeskDatabase& database, const RecordType& itemType)
    : m_itemType(itemType), m_parent(&database), m_Id(std::move(id)) {
  // Made from the two ids, so the same table gets the same guid in every run.
  m_Guid.bytes = md5(database.id() + "-" + m_Id);
}

void AbstractVeskTable::setGuid(const Guid&) { throw ContentError("The Guid of a Table cannot be changed'"); }
void AbstractVeskTable::setId(std::string) { throw ContentError("The Id of a Table cannot be changed'"); }

void AbstractVeskTable::Add(Ref<VeskTableItem> row) {
  // Comes before the push, so a refused row never enters the list. A null row takes a place there
  // but has no entry in the map or the indexes.
  if (row) processAdded(*row);
  m_items.push_back(std::move(row));
}

// All or nothing: what refuses the row finds everything as it was.
void AbstractVeskTable::processAdded(VeskTableItem& row) {
  // Stands outside the try: if it throws, nothing has changed yet, and the parent that the row has
  // must stay.
  row.SetParent(this);
  const auto [entry, isNew] = m_byId.emplace(row.id(), &row);
  size_t told = 0;
  try {
    if (!isNew) throw ContentError("Item already exists in " + m_Id + " with key " + row.id());
    // When the third index throws, told is 2, and the second and the first give the row back.
    for (; told < m_indexes.size(); ++told) m_indexes[told]->AddItem(row);
  } catch (...) {
    while (told-- > 0) m_indexes[told]->RemoveItem(row);
    if (isNew) m_byId.erase(entry);
    row.SetParent(nullptr);
    throw;
  }
}

void AbstractVeskTable::processRemoved(VeskTableItem& row) {
  row.SetParent(nullptr);
  auto entry = m_byId.find(row.id());
  if (entry == m_byId.end() || entry->second != &row) {
    // A patch gave it another id since it came.
    entry = std::ranges::find_if(m_byId, [&](const auto& e) { return e.second == &row; });
  }
  m_byId.erase(entry);
  for (IVeskDataIndex* index : m_indexes) index->RemoveItem(row);
}

bool AbstractVeskTable::Remove(VeskTableItem& row) {
  const auto at = std::find(m_items.begin(), m_items.end(), &row);
  if (at == m_items.end()) return false;
  // Keeps the row alive once it has left the list, as processRemoved still works on it.
  const Ref<VeskTableItem> kept = std::move(*at);
  m_items.erase(at);
  processRemoved(*kept);
  return true;
}

void AbstractVeskTable::Clear() {
  const auto rows = std::exchange(m_items, {});
  for (const Ref<VeskTableItem>& row : rows) {
    if (row) processRemoved(*row);
  }
}

// Not all or nothing: if Add refuses a row, the old rows are gone and those before it stay.
void AbstractVeskTable::replaceRows(std::vector<Ref<VeskTableItem>> rows) {
  Clear();
  m_items.reserve(rows.size());
  m_byId.reserve(rows.size());
  for (Ref<VeskTableItem>& row : rows) Add(std::move(row));
}

bool AbstractVeskTable::Contains(const VeskTableItem& row) const { return row.parent() == this; }

VeskTableItem* AbstractVeskTable::FindById(std::string_view id) const {
  const auto entry = m_byId.find(id);
  return entry == m_byId.end() ? nullptr : entry->second;
}

VeskTableItem* AbstractVeskTable::FindById(const CmsId& identity) const {
  if (VeskTableItem* row = FindById(identity.m_Id)) return row;
  return m_registry ? dynamic_cast<VeskTableItem*>(m_registry->GetItem(identity.m_Guid)) : nullptr;
}

void AbstractVeskTable::CmsInsertRegistry(ICmsRegistry& registry) { m_registry = &registry; }

void AbstractVeskTable::CmsChildrenCallback(const CmsChildDelegate& callback) {
  for (const Ref<VeskTableItem>& row : m_items) {
    if (row) callback(*row);
  }
}

// Lets go without telling the rows or the indexes, unlike Clear.
void AbstractVeskTable::OnDispose() {
  m_items.clear();
  m_byId.clear();
  m_indexes.clear();
}

}  // namespace mirrowen
