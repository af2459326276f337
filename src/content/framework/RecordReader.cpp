/*
 * Fills content records from a FlatBuffers buffer, guided by the RecordPlan of each class. A
 * record is read from its most derived level down to its base, one table for each level. Plain
 * members are written directly; the others go to the value and array readers, which come back to
 * the record functions for nested records. Offsets are followed through m_view, whose checks and
 * budget turn damage into a ContentError. In a table that is present, a member whose slot is
 * absent gets its default, so a record can be read over an older state.
 */
#include "content/framework/RecordReader.h"

#include <cmath>

#include "content/framework/CmsId.h"
#include "content/framework/VeskIdentifiedVariable.h"
#include "content/framework/VeskTable.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {

// Bounds the recursion, and with it the stack. Only records within records count, not the base
// tables of one record.
static constexpr int deepestNesting = 64;

// The two highest bits tell the kind.
static DateTime readDate(const uint8_t* from) {
  const uint64_t binary = FlatView::load<uint64_t>(from);
  // Indexed by the two bits, 0 to 3; both 2 and 3 mean local time.
  constexpr DateTimeKind kinds[] = {
      DateTimeKind::Unspecified, DateTimeKind::Utc, DateTimeKind::Local, DateTimeKind::Local};
  return DateTime(int64_t(binary & ((uint64_t(1) << 62) - 1)), kinds[binary >> 62]);
}

// Whole milliseconds, halves away from zero.
static TimeSpan readSpan(const uint8_t* from) {
  const double seconds = FlatView::load<double>(from);
  // Checked first, because rounding would pass a NaN on.
  if (std::isnan(seconds)) FlatView::fail("a time span is not a number");
  // For example, 1.2346 seconds becomes 1234.6, then 1235, then 1.235.
  return TimeSpan::fromSeconds(std::round(seconds * 1000) / 1000);
}

// How many bytes an element takes in a list.
static uint32_t widthOf(FieldKind kind) {
  if (kind == FieldKind::Bool) return 1;
  // What takes four bytes is either a number itself or an offset to a text or table elsewhere.
  return kind == FieldKind::Int64 || kind == FieldKind::DateTime || kind == FieldKind::TimeSpan ? 8 : 4;
}

void RecordReader::readLevel(VeskItem& record, const RecordPlan::Level& level, const Table& table) {
  // A copy that nobody else sees stays in registers while members are written.
  const Table own = table;
  // The steps come one shape after the other.
  const RecordPlan::Step* step = level.steps.data();
  char* const members = reinterpret_cast<char*>(&record);
  // All six calls advance the same step pointer, so they must follow the order in which the plan
  // sorts its steps. With counts of 2 words and 1 byte, the first call takes steps 0 and 1 and the
  // second starts at step 2.
  const auto forEach = [&](RecordPlan::Shape shape, auto read) {
    for (int n = level.counts[size_t(shape)]; n > 0; --n, ++step) read(members + step->offset);
  };
  forEach(RecordPlan::Shape::Word, [&](char* member) {
    const uint8_t* value = own.entry(step->entry, 4);
    // Copies the bits unchanged, so integers and floats share this shape.
    std::memcpy(member, value ? static_cast<const void*>(value) : &step->absent, 4);
  });
  forEach(RecordPlan::Shape::Byte, [&](char* member) {
    // Any byte but zero becomes 1, so a bool member never holds another bit pattern.
    const uint8_t* value = own.entry(step->entry, 1);
    *member = value ? *value != 0 : char(step->absent);
  });
  forEach(RecordPlan::Shape::Long, [&](char* member) {
    const uint8_t* value = own.entry(step->entry, 8);
    std::memcpy(member, value ? static_cast<const void*>(value) : &step->absent, 8);
  });
  forEach(RecordPlan::Shape::Text, [&](char* member) {
    const uint8_t* value = own.entry(step->entry, 4);
    // An absent text empties the member, so nothing of an earlier read stays.
    reinterpret_cast<std::string*>(member)->assign(value ? m_view.text(value) : std::string_view());
  });
  // These two get the caller's table: handing on a reference to the local copy would let other
  // code see it.
  forEach(RecordPlan::Shape::Value, [&](char* member) { readValue(*step->field, member, table); });
  forEach(RecordPlan::Shape::Array, [&](char* member) { readArray(*step->field, member, table); });
}

// Returns whether the tables reached down to the lowest base. If a class has three levels and the
// middle table names no base, the loop stops at level 1, the result is false, and the members of
// level 0 keep what they had.
bool RecordReader::readRecord(VeskItem& record, uint32_t position) {
  if (++m_depth > deepestNesting) FlatView::fail("records are nested too deeply");
  Table table = m_view.tableAt(position);
  const std::vector<RecordPlan::Level>& levels = record.recordType().plan().levels;
  const RecordPlan::Level* level = levels.data() + levels.size();
  while (true) {
    readLevel(record, *--level, table);
    // The lowest level has no base to follow, so its baseSlot is not looked at.
    const uint8_t* base = level == levels.data() ? nullptr : table.slot(level->baseSlot, 4);
    if (!base) break;
    table = m_view.table(base);
  }
  // Runs once for each record, after every level that was found has been read.
  record.OnAfterDeserializeFromBuffer();
  --m_depth;
  return level == levels.data();
}

Ref<VeskItem> RecordReader::makeRecord(const RecordType& type, uint32_t position) {
  // Paid before the object is made, so data that runs out of budget fails without the allocation.
  // An object of 640 bytes costs 10.
  m_view.chargeObject(type.size);
  Ref<VeskItem> record = type.create();
  readRecord(*record, position);
  return record;
}

void RecordReader::readValue(const Field& field, void* member, const Table& table) {
  const FieldKind kind = field.type->kind;
  switch (kind) {
    case FieldKind::DateTime: {
      const uint8_t* value = table.slot(field.slot, 8);
      *static_cast<DateTime*>(member) = value ? readDate(value) : DateTime();
      break;
    }
    case FieldKind::TimeSpan: {
      const uint8_t* value = table.slot(field.slot, 8);
      *static_cast<TimeSpan*>(member) = value ? readSpan(value) : TimeSpan();
      break;
    }
    case FieldKind::Guid:
      *static_cast<Guid*>(member) = readGuid(table, field.slot);
      break;
    case FieldKind::Reference:
      // Stores only the guid; attaching the record is left to the registry.
      static_cast<AbstractVeskItemReference*>(member)->setGuid(readGuid(table, field.slot));
      break;
    case FieldKind::CmsId: {
      const uint8_t* value = table.slot(field.slot, 4);
      *static_cast<CmsId*>(member) = value ? readIdentity(m_view.table(value)) : CmsId();
      break;
    }
    case FieldKind::Floats:
    case FieldKind::Integers: {
      const uint8_t* value = table.slot(field.slot, 4);
      if (value) {
        const Table numbers = m_view.table(value);
        readNumbers(*field.type, member, &numbers);
      } else {
        // Null sets every component to zero, where skipping the call would leave old numbers.
        readNumbers(*field.type, member, nullptr);
      }
      break;
    }
    case FieldKind::Record:
      readChild(field, *static_cast<RefBase*>(member), table);
      break;
    case FieldKind::Table:
      // The member must already hold its table object, as the rows are put into it and no table is
      // made here.
      readRows(field, static_cast<AbstractVeskTable&>(*static_cast<RefBase*>(member)->object()), table);
      break;
    case FieldKind::Variable: {
      // A variable takes two neighbouring slots: the guid of its identifier, then its own value.
      static_cast<AbstractVeskIdentifiedVariable*>(member)->m_identifier.setGuid(readGuid(table, field.slot));
      // Eight bytes are enough for the widest scalar that readElement may load from here.
      constexpr uint8_t zero[8] = {};
      const FieldType& type = *field.type->elementType;
      const uint8_t* value = table.slot(field.slot + 1, widthOf(type.kind));
      readElement(type, field.type->element(member, 0), value ? value : zero);
      break;
    }
    default:
      break;  // has a shape of its own
  }
}

// A guid is stored as a list of bytes. An absent or empty one gives a default Guid; any other
// wrong length is damage.
Guid RecordReader::readGuid(const Table& table, int slot) {
  Guid guid;
  const uint8_t* value = table.slot(slot, 4);
  if (!value) return guid;
  const std::string_view bytes = m_view.text(value);
  if (!bytes.empty() && bytes.size() != guid.bytes.size()) FlatView::fail("a guid has the wrong length");
  std::memcpy(guid.bytes.data(), bytes.data(), bytes.size());
  return guid;
}

CmsId RecordReader::readIdentity(const Table& table) {
  const uint8_t* id = table.slot(1, 4);
  // The guid is in slot 0 and the id in slot 1.
  return {id ? std::string(m_view.text(id)) : std::string(), readGuid(table, 0)};
}

void RecordReader::readNumbers(const FieldType& type, void* numbers, const Table* table) {
  // Floats and integers alike: absent components are zero bits.
  constexpr uint32_t zero = 0;
  for (size_t i = 0; i < type.components.size(); ++i) {
    // The component's index is also its slot, so component 2 comes from slot 2 and lands at byte
    // 8.
    const uint8_t* value = table ? table->slot(int(i), 4) : nullptr;
    std::memcpy(static_cast<char*>(numbers) + 4 * i, value ? static_cast<const void*>(value) : &zero, 4);
  }
}

void RecordReader::readChild(const Field& field, RefBase& child, const Table& table) {
  const uint8_t* value = table.slot(field.slot, 4);
  const RecordType* type = field.type->record;
  if (field.family) {
    const uint8_t* id = table.slot(field.typesSlot, 4);
    // A missing class id is looked up as 0.
    type = field.family->GetTypeFromIdentifier(id ? FlatView::load<int32_t>(id) : 0);
  }
  auto* record = static_cast<VeskItem*>(child.object());
  // A field for records of any class: whoever reads it puts one of the right class there first.
  if (record && type == &VeskItem::Record) type = &record->recordType();
  // Also covers a class that can't be created; the old child is let go, not kept.
  if (!value || !type || !type->create) return child.reset();
  if (record && &record->recordType() == type) {
    // A child of the same class is read over in place, so pointers to it stay valid. What it had
    // cached belongs to the old content and is cleared first.
    record->CmsClearCache();
    readRecord(*record, m_view.target(value));
  } else if (type->isA(*field.type->record)) {
    // Reached only for the declared class or one derived from it, so the reference can't come to
    // hold an unrelated record.
    child = makeRecord(*type, m_view.target(value));
  } else {
    child.reset();
  }
}

// Hands over the records of a list, one by one, with null for those that are missing or of no known class.
template <class Take>
void RecordReader::readRecords(const Field& field, const Table& table, int slot, int typesSlot, Take take) {
  // Slots are passed in because a list may sit in the field's own table or in one that wraps it.
  const uint8_t* value = table.slot(slot, 4);
  const FlatView::Vector records = value ? m_view.vector(value, 4) : FlatView::Vector();
  FlatView::Vector types;
  if (field.family) {
    const uint8_t* ids = table.slot(typesSlot, 4);
    if (ids) types = m_view.vector(ids, 4);
    // Without knowing which is which there is nothing to read.
    if (types.count != records.count) return;
  }
  const RecordType& declared = *field.type->record;
  for (uint32_t i = 0; i < records.count; ++i) {
    const uint32_t position = m_view.target(records.data + 4 * i);
    // An offset that leads just behind the list also marks a missing record. With three offsets at
    // positions 100, 104 and 108, that place is 112, so a 12 in the first or a 4 in the last means
    // nothing is there.
    const bool isMissing =
        position == m_view.positionOf(records.data + 4 * records.count) || m_view.isNothing(position);
    const RecordType* type =
        field.family ? field.family->GetTypeFromIdentifier(FlatView::load<int32_t>(types.data + 4 * i))
                     : &declared;
    const bool isKnown = type && type->create && type->isA(declared);
    // A record that can't be made is still handed over, as null, so that those after it keep their
    // index.
    take(isMissing || !isKnown ? nullptr : makeRecord(*type, position));
  }
}

void RecordReader::readRows(const Field& field, AbstractVeskTable& rows, const Table& table) {
  std::vector<Ref<VeskTableItem>> read;
  if (const uint8_t* value = table.slot(field.slot, 4)) {
    // The field leads to a table of its own, with the rows in slot 0 and their class ids in slot
    // 1.
    readRecords(field, m_view.table(value), 0, 1, [&](Ref<VeskItem> record) {
      read.push_back(Ref<VeskTableItem>(static_cast<VeskTableItem*>(record.get())));
    });
  }
  // Done last, so damage among the rows throws before the old ones are replaced. An absent field
  // leaves the table without rows.
  rows.replaceRows(std::move(read));
}

void RecordReader::readArray(const Field& field, void* array, const Table& table) {
  const FieldType& type = *field.type;
  // Emptied first, so an absent list gives an empty array and old elements don't show through.
  type.resize(array, 0);
  if (type.kind == FieldKind::Record) {
    std::vector<Ref<VeskItem>> records;
    readRecords(field, table, field.slot, field.typesSlot, [&](Ref<VeskItem> record) {
      records.push_back(std::move(record));
    });
    // Sized by what was handed over, which is nothing when the class ids don't match the records.
    type.resize(array, records.size());
    for (size_t i = 0; i < records.size(); ++i)
      *static_cast<RefBase*>(type.element(array, i)) = std::move(records[i]);
    return;
  }
  const uint8_t* value = table.slot(field.slot, 4);
  if (!value) return;
  const uint32_t width = widthOf(type.kind);
  const FlatView::Vector elements = m_view.vector(value, width);
  // The count has been checked against the buffer by now, so a damaged one fails before it can ask
  // for a huge array.
  type.resize(array, elements.count);
  for (uint32_t i = 0; i < elements.count; ++i) {
    readElement(type, type.element(array, i), elements.data + width * i);
  }
}

// Here from is the place of the element itself: a scalar is read there, and for the other kinds an
// offset is followed from it.
void RecordReader::readElement(const FieldType& type, void* element, const uint8_t* from) {
  switch (type.kind) {
    case FieldKind::Bool:
      *static_cast<bool*>(element) = *from != 0;
      break;
    case FieldKind::Int32:
    case FieldKind::UInt32:
    case FieldKind::Float:
      std::memcpy(element, from, 4);
      break;
    case FieldKind::Int64:
      std::memcpy(element, from, 8);
      break;
    case FieldKind::DateTime:
      *static_cast<DateTime*>(element) = readDate(from);
      break;
    case FieldKind::TimeSpan:
      *static_cast<TimeSpan*>(element) = readSpan(from);
      break;
    case FieldKind::Text:
      // A missing text leaves the element as resize made it; following the offset could fail the
      // whole read.
      if (!m_view.isNothing(m_view.target(from)))
        static_cast<std::string*>(element)->assign(m_view.text(from));
      break;
    case FieldKind::Guid:
      *static_cast<Guid*>(element) = readGuid(m_view.table(from), 0);
      break;
    case FieldKind::Reference:
      static_cast<AbstractVeskItemReference*>(element)->setGuid(readGuid(m_view.table(from), 0));
      break;
    case FieldKind::CmsId:
      if (!m_view.isNothing(m_view.target(from)))
        *static_cast<CmsId*>(element) = readIdentity(m_view.table(from));
      break;
    case FieldKind::Floats:
    case FieldKind::Integers:
      if (!m_view.isNothing(m_view.target(from))) {
        const Table numbers = m_view.table(from);
        readNumbers(type, element, &numbers);
      }
      break;
    default:
      // Lists of records don't come here, since readArray handles them before it reads single
      // elements.
      FlatView::fail("there are no lists of this kind");
  }
}

}  // namespace mirrowen
