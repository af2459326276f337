#pragma once

#include <unordered_map>
#include <vector>

#include "content/framework/ICmsRegistry.h"
#include "content/framework/VeskTable.h"
#include "engine/Event.h"

namespace mirrowen {

// The index of all loaded content. Once a database is registered, its tables report every row that they gain
// or lose.
class VeskCmsRegistry : public ICmsRegistry, public IVeskDataIndex {
 public:
  ~VeskCmsRegistry() override { Dispose(); }

  void AddDatabase(VeskDatabase& database) override;
  VeskDatabase* GetDatabase(std::string_view id) const override;
  const std::vector<Ref<VeskDatabase>>& GetDatabases() const { return m_databases; }
  // Those of all databases, in the order in which they were registered.
  std::vector<AbstractVeskTable*> GetTables() const;
  VeskIdentifiedItem* GetItem(const Guid& guid) const override;
  VeskIdentifiedItem* GetItemByPath(std::string_view path) const override;

  void PropagateRegistry() override;
  void PropagateRegistry(IVeskCmsItem& item) override { attach(item, nullptr); }

  void AddItem(VeskTableItem& row) override { addIdentified(row); }
  bool RemoveItem(VeskTableItem& row) override;

  // Ends all content at once: rows lose their identity and their table, so nothing old is found again.
  void Dispose();

  Event<VeskIdentifiedItem&> onItemAdded;
  Event<VeskIdentifiedItem&> onItemRemoved;
  // Either of them has been told.
  Event<VeskCmsRegistry&> onChange;

 private:
  void addIdentified(VeskIdentifiedItem& item);
  void attach(IVeskCmsItem& child, VeskItem* parent);
  void detach(IVeskCmsItem& child);

  std::unordered_map<Guid, Ref<VeskIdentifiedItem>> m_guidIndex;
  std::vector<Ref<VeskDatabase>> m_databases;
};

}  // namespace mirrowen
