#pragma once

#include "content/framework/VeskTable.h"

namespace mirrowen {

enum class TableVisibility { Shown, Hidden };

// The root record of one content file: settings records and tables. A database declares its tables as
// members,
//
//   const Ref<VeskTable<TipJarDefinition>> m_tipJars = addTable<TipJarDefinition>("tipJars");
//
// and lists them with its fields, FIELD(4, m_tipJars), with the family where rows are of several classes. It
// is read again in place: whoever holds a table keeps it through every reload.
class VeskDatabase : public VeskIdentifiedItem {
 public:
  const Guid& guid() const override { return m_Guid; }
  const std::string& id() const override { return m_Id; }
  void setGuid(const Guid& guid) override;
  void setId(std::string id) override;
  VeskIdentifiedItem* parent() const override { return nullptr; }

  AbstractVeskTable* GetTable(std::string_view id) const;
  const std::vector<Ref<AbstractVeskTable>>& GetTableList() const { return m_tables; }
  // The names of the empty fields that the game can't do without. A file with any must not be used.
  std::vector<std::string_view> GetMissingFields() const;
  MIRROWEN_RECORD(VeskDatabase, VeskIdentifiedItem)

 protected:
  explicit VeskDatabase(std::string id);

  template <class T>
  Ref<VeskTable<T>> addTable(const char* id, TableVisibility visibility = TableVisibility::Shown) {
    auto table = make<VeskTable<T>>(id, *this);
    table->isHidden = visibility == TableVisibility::Hidden;
    m_tables.push_back(table);
    return table;
  }

  void OnDispose() override {}  // its tables end on their own

 private:
  Guid m_Guid;
  std::string m_Id;
  std::vector<Ref<AbstractVeskTable>> m_tables;
};

}  // namespace mirrowen
