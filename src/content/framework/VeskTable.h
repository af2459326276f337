#pragma once

#include <unordered_map>
#include <vector>

#include "content/framework/CmsId.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class CmsId;
class VeskDatabase;

// What is told of every row that a table gains or loses.
class IVeskDataIndex {
 public:
  virtual void AddItem(VeskTableItem& row) = 0;
  virtual bool RemoveItem(VeskTableItem& row) = 0;

 protected:
  ~IVeskDataIndex() = default;
};

// The rows of one class, or of a family of classes, inside a database: in order, found by id. A table lives
// as long as its database; only its rows change.
class AbstractVeskTable : public VeskIdentifiedItem {
 public:
  AbstractVeskTable(std::string id, VeskDatabase& database, const RecordType& itemType);

  const Guid& guid() const override { return m_Guid; }
  const std::string& id() const override { return m_Id; }
  void setGuid(const Guid& guid) override;
  void setId(std::string id) override;
  VeskIdentifiedItem* parent() const override { return m_parent.get(); }

  // Throws when the row already has a table, or its id or guid is taken; the table is then as it was.
  void Add(Ref<VeskTableItem> row);
  bool Remove(VeskTableItem& row);
  void Clear();
  bool Contains(const VeskTableItem& row) const;
  size_t Count() const { return m_items.size(); }
  // A row that could not be read is null here.
  const std::vector<Ref<VeskTableItem>>& rows() const { return m_items; }

  VeskTableItem* FindById(std::string_view id) const;
  // By id; where none of the rows has it, by guid among all content, which may give a row of another table.
  VeskTableItem* FindById(const CmsId& identity) const;
  bool CanAcceptItemType(const RecordType& type) const { return type.isA(m_itemType); }
  const RecordType& GetItemType() const { return m_itemType; }

  void AddIndex(IVeskDataIndex& index) { m_indexes.push_back(&index); }
  void RemoveIndex(IVeskDataIndex& index) { std::erase(m_indexes, &index); }

  void CmsInsertRegistry(ICmsRegistry& registry) override;
  void CmsRemoveRegistry() override { m_registry.reset(); }
  bool CmsHasChildren() const override { return !m_items.empty(); }
  void CmsChildrenCallback(const CmsChildDelegate& callback) override;

  bool isHidden = false;
  MIRROWEN_RECORD(AbstractVeskTable, VeskIdentifiedItem)

 protected:
  void OnDispose() override;

 private:
  friend class RecordReader;

  void processAdded(VeskTableItem& row);
  void processRemoved(VeskTableItem& row);
  void replaceRows(std::vector<Ref<VeskTableItem>> rows);

  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
  };

  const RecordType& m_itemType;
  Weak<VeskIdentifiedItem> m_parent;
  Weak<ICmsRegistry> m_registry;
  Guid m_Guid;
  std::string m_Id;
  std::vector<Ref<VeskTableItem>> m_items;
  std::unordered_map<std::string, VeskTableItem*, Hash, std::equal_to<>> m_byId;
  std::vector<IVeskDataIndex*> m_indexes;
};

template <class T>
class VeskTable : public AbstractVeskTable {
 public:
  // Walks the rows, leaving out those that could not be read.
  class Iterator {
   public:
    Iterator(const Ref<VeskTableItem>* at, const Ref<VeskTableItem>* end) : m_at(at), m_end(end) { skip(); }
    T& operator*() const { return static_cast<T&>(**m_at); }
    Iterator& operator++() {
      ++m_at;
      skip();
      return *this;
    }
    bool operator==(const Iterator& other) const { return m_at == other.m_at; }

   private:
    void skip() {
      while (m_at != m_end && !*m_at) ++m_at;
    }
    const Ref<VeskTableItem>* m_at;
    const Ref<VeskTableItem>* m_end;
  };

  VeskTable(std::string id, VeskDatabase& database) : AbstractVeskTable(std::move(id), database, T::Record) {}

  T* GetById(std::string_view id) const { return static_cast<T*>(FindById(id)); }
  T* GetById(const CmsId& identity) const { return dynamic_cast<T*>(FindById(identity)); }

  Iterator begin() const { return {rows().data(), rows().data() + rows().size()}; }
  Iterator end() const { return {rows().data() + rows().size(), rows().data() + rows().size()}; }
};

}  // namespace mirrowen
