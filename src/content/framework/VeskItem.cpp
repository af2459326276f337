/*
 * Turns records into bytes and back, and walks the children of a record by means of its type's
 * field table. Record classes therefore need no walking code of their own.
 */
#include "content/framework/VeskItem.h"

#include "content/framework/Fields.h"
#include "content/framework/RecordReader.h"
#include "content/framework/RecordWriter.h"

namespace mirrowen {

constinit const RecordType VeskItem::Record("VeskItem", nullptr, false, 0, {}, sizeof(VeskItem), nullptr);

std::vector<uint8_t> VeskItem::ToBuffer() const {
  RecordWriter writer;
  // The span doesn't own its bytes, so they are copied while the writer still exists.
  const std::span<const uint8_t> bytes = writer.writeRoot(*this);
  return {bytes.begin(), bytes.end()};
}

void VeskItem::FromBuffer(std::span<const uint8_t> buffer) {
  // Comes before the reading, so that nothing cached from the old fields outlives them.
  CmsClearCache();
  RecordReader(buffer).readRoot(*this);
}

// The parent link is gone before OnDispose runs, so an override can't reach the parent through
// CmsParent.
void VeskItem::Dispose() {
  m_cmsParent.reset();
  OnDispose();
}

bool VeskItem::CmsHasChildren() const { return !recordType().plan().children.empty(); }

// References and the identifiers of variables are part of the record itself and are visited even
// when empty. Other children are visited only when set.
static void visitChild(const FieldType& type, void* member, const IVeskCmsItem::CmsChildDelegate& callback) {
  switch (type.kind) {
    case FieldKind::Reference:
      callback(*static_cast<AbstractVeskItemReference*>(member));
      break;
    case FieldKind::Variable:
      callback(static_cast<AbstractVeskIdentifiedVariable*>(member)->m_identifier);
      break;
    default:
      if (Object* child = static_cast<RefBase*>(member)->object()) callback(*static_cast<VeskItem*>(child));
  }
}

void VeskItem::CmsChildrenCallback(const CmsChildDelegate& callback) {
  for (const Field* field : recordType().plan().children) {
    void* member = field->in(*this);
    if (!field->type->isArray) {
      visitChild(*field->type, member, callback);
      continue;
    }
    // The size is asked anew in each round, so the walk still ends correctly if the callback
    // shortens the array.
    for (size_t i = 0; i < field->type->size(member); ++i) {
      visitChild(*field->type->elementType, field->type->element(member, i), callback);
    }
  }
}

}  // namespace mirrowen
