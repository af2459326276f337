#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class VeskDatabase;

// Finds any content by guid, and attaches the references of records so that they find theirs.
class ICmsRegistry : public Object {
 public:
  virtual void AddDatabase(VeskDatabase& database) = 0;
  virtual VeskDatabase* GetDatabase(std::string_view id) const = 0;
  virtual VeskIdentifiedItem* GetItem(const Guid& guid) const = 0;
  // "database", "database.table" or "database.table.row", by ids.
  virtual VeskIdentifiedItem* GetItemByPath(std::string_view path) const = 0;
  VeskIdentifiedItem* GetReference(const Guid& guid) const { return GetItem(guid); }

  // Links every record to its parent and attaches every reference: all databases, or one record made at run
  // time.
  virtual void PropagateRegistry() = 0;
  virtual void PropagateRegistry(IVeskCmsItem& item) = 0;
};

}  // namespace mirrowen
