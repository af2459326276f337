#include "content/framework/VeskCmsRegistry.h"

#include <algorithm>

#include "content/framework/ContentError.h"
#include "content/framework/VeskDatabase.h"

namespace mirrowen {

void VeskCmsRegistry::addIdentified(VeskIdentifiedItem& item) {
  if (item.guid().empty()) throw ContentError("Cannot register an item with an empty Guid.");
  if (item.id().empty()) throw ContentError("Cannot register an item with empty id");
  if (!m_GuidIndex.emplace(item.guid(), Ref<VeskIdentifiedItem>(&item)).second) {
    throw ContentError("Item " + item.id() + " already exists in Cms Registry with key " +
                       item.guid().toString());
  }
  attach(item, nullptr);
  OnItemAdded.raise(item);
}

bool VeskCmsRegistry::RemoveItem(VeskTableItem& row) {
  auto entry = m_GuidIndex.find(row.guid());
  if (entry == m_GuidIndex.end() || entry->second != &row) {
    // A patch gave it another guid since it came.
    entry =
        std::find_if(m_GuidIndex.begin(), m_GuidIndex.end(), [&](const auto& e) { return e.second == &row; });
    if (entry == m_GuidIndex.end()) return false;
  }
  const Ref<VeskIdentifiedItem> item = std::move(entry->second);
  m_GuidIndex.erase(entry);
  detach(*item);
  OnItemRemoved.raise(*item);
  return true;
}

void VeskCmsRegistry::attach(IVeskCmsItem& child, VeskItem* parent) {
  child.CmsInsertRegistry(*this);
  child.CmsSetParent(parent);
  if (!child.CmsHasChildren()) return;
  child.CmsClearCache();
  // Only records have children.
  auto& record = static_cast<VeskItem&>(child);
  child.CmsChildrenCallback([&](IVeskCmsItem& grandchild) { attach(grandchild, &record); });
}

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
    table->AddIndex(*this);
  }
}

VeskDatabase* VeskCmsRegistry::GetDatabase(std::string_view id) const {
  for (const Ref<VeskDatabase>& database : m_databases) {
    if (database->id() == id) return database.get();
  }
  return nullptr;
}

VeskIdentifiedItem* VeskCmsRegistry::GetItem(const Guid& guid) const {
  const auto entry = m_GuidIndex.find(guid);
  return entry == m_GuidIndex.end() ? nullptr : entry->second.get();
}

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

void VeskCmsRegistry::PropagateRegistry() {
  for (const Ref<VeskDatabase>& database : m_databases) attach(*database, nullptr);
}

void VeskCmsRegistry::Dispose() {
  OnItemAdded.clear();
  OnItemRemoved.clear();
  const auto items = std::exchange(m_GuidIndex, {});
  m_databases.clear();
  for (const auto& [guid, item] : items) item->Dispose();
}

}  // namespace mirrowen
