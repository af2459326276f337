/*
 * Searches record classes along their line of bases and compiles their field tables into the plan
 * that the writer runs over. The first call of plan() on a class ends in compilePlan, which builds
 * a fresh object for the default values and makes one level for each class with a table, the
 * outermost base first. The finished plan is published for later calls and belongs to its
 * RecordType, which deletes it.
 */
#include "content/framework/RecordType.h"

#include <algorithm>
#include <cstring>
#include <mutex>
#include <stdexcept>

#include "content/framework/RecordPlan.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

// Offsets count from the VeskItem, so this relies on that base lying at the very start of the
// object; compile checks it.
void* Field::in(VeskItem& record) const { return reinterpret_cast<char*>(&record) + offset; }

RecordType::~RecordType() { delete m_plan; }

bool RecordType::isA(const RecordType& other) const {
  for (const RecordType* type = this; type; type = type->base) {
    if (type == &other) return true;
  }
  return false;
}

const Field* RecordType::find(std::string_view fieldName) const {
  for (const RecordType* type = this; type; type = type->base) {
    for (const Field& field : type->fields) {
      // The first match ends the search even if it is deprecated or nameless, so such a field also
      // hides one of the same name in a base.
      if (fieldName == field.name) return field.isDeprecated || field.isNameless ? nullptr : &field;
    }
  }
  return nullptr;
}

// The value that a fresh object has in this field, as raw bits in 64: a float of 1 gives
// 0x3F800000. It is 0 for arrays, for other kinds and for abstract classes, which have no fresh
// object.
static int64_t absentValue(const Field& field, const VeskItem* fresh) {
  if (!fresh || field.type->isArray) return 0;
  const void* member = field.in(*fresh);
  int64_t value = 0;
  switch (field.type->kind) {
    case FieldKind::Bool:
      return *static_cast<const bool*>(member);
    case FieldKind::Int32:
      std::memcpy(&value, member, 4);
      // The copy filled only the low half, so -1 is 0xFFFFFFFF here; the cast brings the sign
      // back.
      return int32_t(value);
    case FieldKind::UInt32:
    case FieldKind::Float:
      std::memcpy(&value, member, 4);
      return value;
    case FieldKind::Int64:
      std::memcpy(&value, member, 8);
      return value;
    default:
      return 0;
  }
}

static bool isChild(const Field& field) {
  switch (field.type->kind) {
    case FieldKind::Record:
    case FieldKind::Reference:
    case FieldKind::Table:
    case FieldKind::Variable:
      return !field.isDeprecated;
    default:
      return false;
  }
}

static RecordPlan::Shape shapeOf(const FieldType& type) {
  // Must come before the switch, as the kind of an array is that of its elements.
  if (type.isArray) return RecordPlan::Shape::Array;
  switch (type.kind) {
    case FieldKind::Bool:
      return RecordPlan::Shape::Byte;
    case FieldKind::Int32:
    case FieldKind::UInt32:
    case FieldKind::Float:
      return RecordPlan::Shape::Word;
    case FieldKind::Int64:
      return RecordPlan::Shape::Long;
    case FieldKind::Text:
      return RecordPlan::Shape::Text;
    default:
      return RecordPlan::Shape::Value;
  }
}

static RecordPlan* compile(const RecordType& recordType) {
  std::vector<const RecordType*> line;
  for (const RecordType* type = &recordType; type; type = type->base) line.insert(line.begin(), type);

  const Ref<VeskItem> fresh = recordType.create ? recordType.create() : nullptr;
  // The cast to void gives the start of the whole object. If the record base lies elsewhere, every
  // offset would miss its member.
  if (fresh && dynamic_cast<void*>(fresh.get()) != fresh.get()) {
    throw std::logic_error(std::string(recordType.name) + " must name its record base first");
  }
  auto* plan = new RecordPlan;
  for (const RecordType* type : line) {
    for (const Field& field : type->fields) {
      // Done before the check for a table, so children of a class without one are still walked.
      if (isChild(field)) plan->children.push_back(&field);
    }
    if (!type->hasTable) continue;
    RecordPlan::Level level{{}, {}, type->baseSlot};
    for (const Field& field : type->fields) {
      // The third value is the field's place in a FlatBuffers vtable, behind two 16-bit sizes:
      // slot 3 gives 10.
      level.steps.push_back({&field,
                             field.offset,
                             uint16_t(4 + 2 * field.slot),
                             shapeOf(*field.type),
                             absentValue(field, fresh.get())});
    }
    for (const RecordPlan::Step& step : level.steps) ++level.counts[size_t(step.shape)];
    // Puts steps of one shape next to each other, so the counts are the lengths of these runs.
    // Being stable, it keeps the declared order within a run.
    std::stable_sort(
        level.steps.begin(), level.steps.end(), [](auto& a, auto& b) { return a.shape < b.shape; });
    plan->levels.push_back(std::move(level));
  }
  return plan;
}

const RecordPlan& RecordType::compilePlan() const {
  // Compiling makes an object of the class, whose members may need other plans.
  static std::recursive_mutex mutex;
  std::lock_guard lock(mutex);
  // Asks again under the lock, since another thread may have compiled the plan meanwhile. The
  // release pairs with the acquire in plan(), so whoever sees the pointer sees a finished plan. If
  // compiling throws, the pointer stays null and the next call tries again.
  if (!m_plan) __atomic_store_n(&m_plan, compile(*this), __ATOMIC_RELEASE);
  return *m_plan;
}

}  // namespace mirrowen
