/*
 * Collects record classes by walking bases, field types and union members recursively.
 */
#include "content/framework/RecordCatalogue.h"

#include "content/framework/VeskUnion.h"

namespace mirrowen {

void RecordCatalogue::add(const RecordType& type) {
  // Entering the class before its fields ends the recursion for classes that contain themselves.
  if (!m_types.emplace(type.name, &type).second) return;
  if (type.base) add(*type.base);
  for (const Field& field : type.fields) {
    if (field.type->record) add(*field.type->record);
    if (!field.family) continue;
    for (const IVeskUnion::Member& member : field.family->members) add(*member.type);
  }
}

}  // namespace mirrowen
