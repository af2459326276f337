#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Guid.h"

namespace mirrowen {

class AbstractVeskTable;

// A record with an identity: a row, a table or a database.
class VeskIdentifiedItem : public VeskItem {
 public:
  virtual const Guid& guid() const = 0;
  virtual const std::string& id() const = 0;
  virtual void setGuid(const Guid& guid) = 0;
  virtual void setId(std::string id) = 0;
  virtual VeskIdentifiedItem* parent() const = 0;
  MIRROWEN_RECORD(VeskIdentifiedItem, VeskItem)

 protected:
  void OnDispose() override;
};

// A row of a table: its guid is unique across all content, its id inside its table.
class VeskTableItem : public VeskIdentifiedItem {
 public:
  const Guid& guid() const override { return m_Guid; }
  const std::string& id() const override { return m_Id; }
  void setGuid(const Guid& guid) override { m_Guid = guid; }
  void setId(std::string id) override { m_Id = std::move(id); }
  VeskIdentifiedItem* parent() const override;

  Guid m_Guid;
  std::string m_Id;
  MIRROWEN_RECORD(VeskTableItem, VeskIdentifiedItem)

 protected:
  void OnDispose() override;

 private:
  friend class AbstractVeskTable;
  void SetParent(AbstractVeskTable* table);

  Weak<AbstractVeskTable> m_parent;
};

}  // namespace mirrowen
