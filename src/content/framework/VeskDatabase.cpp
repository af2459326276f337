/*
 * Gives a database its fixed identity, finds its tables by id and names the required fields that
 * are empty. The guid is the MD5 hash of the id, so the same id leads to the same guid in every
 * run, and both setters throw to keep the two in step.
 */
#include "content/framework/VeskDatabase.h"

#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "engine/Hash.h"

namespace mirrowen {

MIRROWEN_FIELDS(VeskDatabase)

VeskDatabase::VeskDatabase(std::string id) : m_Id(std::move(id)) { m_Guid.bytes = md5(m_Id); }

void VeskDatabase::setGuid(const Guid&) { throw ContentError("The Guid of a Database cannot be changed'"); }
void VeskDatabase::setId(std::string) { throw ContentError("The Id of a Database cannot be changed'"); }

AbstractVeskTable* VeskDatabase::GetTable(std::string_view id) const {
  for (const Ref<AbstractVeskTable>& table : m_tables) {
    if (table->id() == id) return table.get();
  }
  return nullptr;
}

std::vector<std::string_view> VeskDatabase::GetMissingFields() const {
  std::vector<std::string_view> missing;
  for (const Field& field : recordType().fields) {
    if (!field.isRequired) continue;
    const void* member = field.in(*this);
    // A required field must be a reference or be held by a Ref: anything that isn't a reference is
    // read as a RefBase, which would misread a plain number.
    const bool isThere = field.type->kind == FieldKind::Reference
                             ? static_cast<const AbstractVeskItemReference*>(member)->hasReference()
                             : bool(*static_cast<const RefBase*>(member));
    if (!isThere) missing.push_back(field.name);
  }
  return missing;
}

}  // namespace mirrowen
