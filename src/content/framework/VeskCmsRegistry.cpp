/*
 * Makes databases, tables and rows findable by guid and ties each of them, with what lies inside,
 * to this registry. AddDatabase enters the database, then each table with its rows; later rows
 * come and go through AddItem and RemoveItem. An item is indexed and attached before listeners
 * hear of it, and is out of the index and detached before they hear of its removal. Paths are
 * resolved through the list of databases, not through the guid index.
 */
#include "content/framework/VeskCmsRegistry.h"

#include <algorithm>

#include "content/framework/ContentError.h"
#include "content/framework/VeskDatabase.h"

namespace mirrowen {

// Both checks and the insertion come before anything else, so a refused item is neither attached
// nor announced. A guid that is taken throws even if the same item holds it.
void VeskCmsRegistry::addIdentified(VeskIdentifiedItem& item) {
  if (item.guid().empty()) throw ContentError("Cannot register an item with an empty Guid.");
  if (item.id().empty()) throw ContentError("Cannot register an item with empty id");
  if (!m_guidIndex.emplace(item.guid(), Ref<VeskIdentifiedItem>(&item)).second) {
    throw ContentError("Item " + item.id() + " already exists in Cms Registry with key " +
                       item.guid().toString());
  }
  attach(item, nullptr);
  onItemAdded.raise(item);
  onChange.raise(*this);
}

bool VeskCmsRegistry::RemoveItem(VeskTableItem& row) {
  auto entry = m_guidIndex.find(row.guid());
  // The entry under this guid can belong to another item, so the object itself is compared too;
  // otherwise the wrong one would be removed.
  if (entry == m_guidIndex.end() || entry->second != &row) {
    // A patch gave it another guid since it came.
    entry = std::ranges::find_if(m_guidIndex, [&](const auto& e) { return e.second == &row; });
    if (entry == m_guidIndex.end()) return false;
  }
  // Taken out of the entry before the erase, since the index may hold the last reference and the
  // item is still needed for detaching and for the listeners.
  const Ref<VeskIdentifiedItem> item = std::move(entry->second);
  m_guidIndex.erase(entry);
  detach(*item);
  onItemRemoved.raise(*item);
  onChange.raise(*this);
  return true;
}

// Works from the top down: each node gets the registry and its parent before its children are
// visited. The item that the walk starts from gets the parent that the caller passes, which is
// null for identified items.
void VeskCmsRegistry::attach(IVeskCmsItem& child, VeskItem* parent) {
  child.CmsInsertRegistry(*this);
  child.CmsSetParent(parent);
  if (!child.CmsHasChildren()) return;
  child.CmsClearCache();
  // Only records have children.
  auto& record = static_cast<VeskItem&>(child);
  child.CmsChildrenCallback([&](IVeskCmsItem& grandchild) { attach(grandchild, &record); });
}

// Undoes attach for the whole subtree, so records nested in a removed row lose their parent links
// as well.
void VeskCmsRegistry::detach(IVeskCmsItem& child) {
  child.CmsRemoveRegistry();
  if (child.CmsHasChildren()) {
    child.CmsClearCache();
    child.CmsChildrenCallback([&](IVeskCmsItem& grandchild) { detach(grandchild); });
  }
  child.CmsSetParent(nullptr);
}

void VeskCmsRegistry::AddDatabase(VeskDatabase& database) {
  if (GetDatabase(database.id())) throw ContentError("There is already a database " + database.id());
  addIdentified(database);
  m_databases.emplace_back(&database);
  for (const Ref<AbstractVeskTable>& table : database.GetTableList()) {
    addIdentified(*table);
    for (const Ref<VeskTableItem>& row : table->rows()) {
      if (row) addIdentified(*row);
    }
    // The rows already present were entered above; from here on the table reports its changes to
    // this index.
    table->AddIndex(*this);
  }
}

VeskDatabase* VeskCmsRegistry::GetDatabase(std::string_view id) const {
  for (const Ref<VeskDatabase>& database : m_databases) {
    if (database->id() == id) return database.get();
  }
  return nullptr;
}

std::vector<AbstractVeskTable*> VeskCmsRegistry::GetTables() const {
  std::vector<AbstractVeskTable*> tables;
  for (const Ref<VeskDatabase>& database : m_databases) {
    for (const Ref<AbstractVeskTable>& table : database->GetTableList()) tables.push_back(table.get());
  }
  return tables;
}

VeskIdentifiedItem* VeskCmsRegistry::GetItem(const Guid& guid) const {
  const auto entry = m_guidIndex.find(guid);
  return entry == m_guidIndex.end() ? nullptr : entry->second.get();
}

// Takes up to three ids divided by dots. "shop" gives the database, "shop.items" its table and
// "shop.items.sword" the row; the walk ends with null at the first database or table that isn't
// found. Text after a third dot is ignored.
VeskIdentifiedItem* VeskCmsRegistry::GetItemByPath(std::string_view path) const {
  const auto next = [&path] {
    const size_t point = path.find('.');
    const std::string_view part = path.substr(0, point);
    path = point == path.npos ? std::string_view() : path.substr(point + 1);
    return part;
  };
  VeskDatabase* database = GetDatabase(next());
  if (!database || path.empty()) return database;
  AbstractVeskTable* table = database->GetTable(next());
  if (!table || path.empty()) return table;
  return table->FindById(next());
}

// Ties the databases to this registry again without touching the guid index or raising events.
void VeskCmsRegistry::PropagateRegistry() {
  for (const Ref<VeskDatabase>& database : m_databases) attach(*database, nullptr);
}

// Listeners go first, so they hear nothing of the teardown. The index is emptied into a local
// before any item is disposed: lookups by guid then find nothing, and the local keeps each item
// alive until the loop has ended.
void VeskCmsRegistry::Dispose() {
  onItemAdded.clear();
  onItemRemoved.clear();
  onChange.clear();
  const auto items = std::exchange(m_guidIndex, {});
  m_databases.clear();
  for (const auto& [guid, item] : items) item->Dispose();
}

}  // namespace mirrowen
