/*
 * Gives table rows their stored identity fields and a weak link to one table, which is dropped on
 * disposal.
 */
#include "content/framework/VeskTableItem.h"

#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "content/framework/VeskTable.h"

namespace mirrowen {

MIRROWEN_NO_TABLE(VeskIdentifiedItem)
MIRROWEN_FIELDS(VeskTableItem, FIELD(0, m_Guid).nameless(), FIELD(1, m_Id).nameless())

void VeskIdentifiedItem::OnDispose() {
  setGuid(Guid());
  setId({});
}

VeskIdentifiedItem* VeskTableItem::parent() const { return m_parent.get(); }

// Null passes the check and detaches the row, so a move to another table takes SetParent(nullptr)
// first.
void VeskTableItem::SetParent(AbstractVeskTable* table) {
  if (table && m_parent) throw ContentError("Item " + m_Id + " already has a parent.");
  m_parent = table;
}

void VeskTableItem::OnDispose() {
  VeskIdentifiedItem::OnDispose();
  m_parent.reset();
}

}  // namespace mirrowen
