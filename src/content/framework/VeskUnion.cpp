/*
 * Maps record classes to stored type ids and back by scanning the member list in order, so the
 * first match wins.
 */
#include "content/framework/VeskUnion.h"

#include "content/framework/VeskItem.h"

namespace mirrowen {

const RecordType* IVeskUnion::GetTypeFromIdentifier(int32_t id) const {
  for (const Member& member : members) {
    if (member.id == id) return member.type;
  }
  return nullptr;
}

int32_t IVeskUnion::GetIdentifierForType(const RecordType& type) const {
  for (const Member& member : members) {
    // Compares addresses, so a subclass of a listed class does not match.
    if (member.type == &type) return member.id;
  }
  return -1;
}

int32_t IVeskUnion::GetIdentifierForItem(const VeskItem* item) const {
  return item ? GetIdentifierForType(item->recordType()) : -1;
}

}  // namespace mirrowen
