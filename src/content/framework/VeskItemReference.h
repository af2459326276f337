#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// How a record points at a table row: by guid, found through the registry at the first read and kept as long
// as the row is there. After a reload it finds the new row. A row set directly is held and needs no registry.
class AbstractVeskItemReference : public IVeskCmsItem {
 public:
  const Guid& guid() const { return m_Guid; }
  void setGuid(const Guid& guid);
  bool hasReference() const { return !m_Guid.empty(); }
  // The id of the row, or an empty text when there is none.
  std::string rowId() const;

  void CmsSetParent(VeskItem*) override {}
  void CmsInsertRegistry(ICmsRegistry& registry) override;
  void CmsRemoveRegistry() override;
  void CmsClearCache() override;

 protected:
  AbstractVeskItemReference() = default;
  ~AbstractVeskItemReference() = default;

  // The row when it is of that class, else null.
  VeskIdentifiedItem* resolve(const RecordType& type) const;
  void setRow(VeskIdentifiedItem* row);

 private:
  Guid m_Guid;
  Weak<Object> m_registry;
  mutable Weak<VeskIdentifiedItem> m_cachedValue;
  Ref<VeskIdentifiedItem> m_heldRow;
};

template <class T = VeskIdentifiedItem>
class VeskItemReference : public AbstractVeskItemReference {
 public:
  VeskItemReference() = default;
  explicit VeskItemReference(T* row) { setValue(row); }
  explicit VeskItemReference(const Guid& guid) { setGuid(guid); }

  // The row, or null when there is no reference, no such row, or one of another class.
  T* value() const { return static_cast<T*>(resolve(T::Record)); }
  void setValue(T* row) { setRow(row); }
};

// The rows of references, null where one does not resolve.
template <class T>
std::vector<T*> ExtractValues(const std::vector<VeskItemReference<T>>& references) {
  std::vector<T*> rows;
  rows.reserve(references.size());
  for (const auto& reference : references) rows.push_back(reference.value());
  return rows;
}

}  // namespace mirrowen
