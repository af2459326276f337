/*
 * Turns a record and everything below it into one FlatBuffers buffer. writeRecord takes the plan
 * of the record's class and writeLevel writes one table for each of its levels, base first, each
 * table pointing to that of its base. FlatBuffers allows no string, vector or other table to be
 * written while a table is open, so writeLevel goes over the fields twice: first for what lies
 * outside, which may lead back into writeRecord for children, then for the table itself. Between
 * the two passes the offsets wait in m_outside, and an offset of 0 leaves the field out.
 */
#include "content/framework/RecordWriter.h"

#include <flatbuffers/flatbuffers.h>

#include <cstring>

#include "content/framework/CmsId.h"
#include "content/framework/ContentError.h"
#include "content/framework/RecordPlan.h"
#include "content/framework/VeskIdentifiedVariable.h"
#include "content/framework/VeskTable.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {

// The place of a slot in the vtable, which begins with two 16-bit sizes: slot 0 is at 4, slot 1 at
// 6.
static constexpr uint16_t entryOf(int slot) { return uint16_t(4 + 2 * slot); }

static int64_t dateToBinary(DateTime date) {
  const uint64_t kind = date.kind() == DateTimeKind::Utc ? 1 : date.kind() == DateTimeKind::Local ? 2 : 0;
  // The kind takes the top two bits and the ticks the 62 below. A local date has kind 2, which
  // sets the sign bit, so its number is negative.
  return int64_t(kind << 62 | uint64_t(date.ticks()));
}

// The id under which a family stores the record; a field and a list have different ones for a missing record.
static int32_t typeIdOf(const Object* record, const IVeskUnion& family, int32_t missing) {
  if (!record) return missing;
  const auto* item = static_cast<const VeskItem*>(record);
  const int32_t id = family.GetIdentifierForItem(item);
  // The family answers -1 for a class that it doesn't have. Such a record stops the whole write,
  // as nothing could tell its class on reading.
  if (id == -1) {
    throw ContentError("Tried to serialize type " + std::string(item->recordType().name) + " to the " +
                       std::string(family.name) + " Union.");
  }
  return id;
}

// Can be declared in a header, which the library's own type no longer can in its newer versions.
class RecordBuilder final : public flatbuffers::FlatBufferBuilder {};

// The last builder goes on to the next writer: a save would spend much of its time on getting memory.
static thread_local std::unique_ptr<RecordBuilder> freeBuilder;

// Takes the spare builder of this thread. A second writer that lives at the same time finds none
// and makes its own.
RecordWriter::RecordWriter()
    : m_builder(freeBuilder ? std::move(freeBuilder) : std::make_unique<RecordBuilder>()) {}
// The spare goes to the thread on which the writer ends, and replaces one that is already there.
RecordWriter::~RecordWriter() { freeBuilder = std::move(m_builder); }

std::span<const uint8_t> RecordWriter::writeRoot(const VeskItem& record) {
  // Drops what the last write left in the builder, which may have served another writer before.
  // This is what ends the life of the bytes returned earlier.
  m_builder->Clear();
  m_builder->Finish(flatbuffers::Offset<void>(writeRecord(record)));
  return {m_builder->GetBufferPointer(), m_builder->GetSize()};
}

RecordWriter::Offset RecordWriter::writeRecord(const VeskItem& record) {
  // Runs for each child record too, and before any of its fields is read, so what it changes is
  // what gets stored. The cast is there because it isn't const.
  const_cast<VeskItem&>(record).OnBeforeSerializeToBuffer();
  const RecordPlan& plan = record.recordType().plan();
  if (plan.levels.empty())
    throw ContentError(std::string(record.recordType().name) + " is not a stored record");
  // The last level is the record's own class; writeLevel works its way down to the outermost base
  // from there.
  return writeLevel(record, plan, plan.levels.size() - 1);
}

RecordWriter::Offset RecordWriter::writeLevel(const VeskItem& record, const RecordPlan& plan, size_t level) {
  const auto& [steps, counts, baseSlot] = plan.levels[level];
  const Offset base = level > 0 ? writeLevel(record, plan, level - 1) : 0;

  // What lies outside the table comes first.
  const size_t first = m_outside.size();
  // Used as a stack: each table takes a stretch from first on and gives it back at the end.
  // Children written in between add theirs and may move the vector, so entries are reached by
  // index, never by a kept reference.
  m_outside.resize(first + steps.size());
  for (size_t i = 0; i < steps.size(); ++i) {
    const Field& field = *steps[i].field;
    if (field.isDeprecated) continue;
    const void* member = field.in(record);
    const Offset offset = field.type->isArray ? writeArray(field, member) : writeOutOfLine(field, member);
    m_outside[first + i].value = offset;
    if (field.type->isArray && field.family) {
      // A second list beside the records, with one class id for each element in the same order. A
      // missing element gets 0, which may also be the id of a class.
      m_outside[first + i].types = writeScalars<int32_t>(field.type->size(member), [&](size_t n) {
        const void* element = field.type->element(const_cast<void*>(member), n);
        return typeIdOf(static_cast<const RefBase*>(element)->object(), *field.family, 0);
      });
    }
  }

  const uint32_t start = m_builder->StartTable();
  const auto addOffset = [&](int slot, Offset offset) {
    // An offset of 0 adds no entry. This also covers arrays without a family: their typesSlot is 0
    // by default, and without this check the entry of slot 0 would be written for them.
    if (offset) m_builder->AddOffset(entryOf(slot), flatbuffers::Offset<void>(offset));
  };
  addOffset(baseSlot, base);
  for (size_t i = 0; i < steps.size(); ++i) {
    const Field& field = *steps[i].field;
    if (field.isDeprecated) continue;
    const void* member = field.in(record);
    addOffset(field.slot, m_outside[first + i].value);
    if (field.type->isArray) {
      addOffset(field.typesSlot, m_outside[first + i].types);
    } else if (field.type->kind == FieldKind::Record && field.family) {
      const Object* child = static_cast<const RefBase*>(member)->object();
      // A missing child is stored as -1. An id of 0 equals the default given here and is left out,
      // so a table without an entry means class 0, not a missing child.
      m_builder->AddElement(entryOf(field.typesSlot), typeIdOf(child, *field.family, -1), 0);
    } else {
      addInline(*field.type, field.slot, steps[i].absent, member);
    }
  }
  m_outside.resize(first);
  return m_builder->EndTable(start);
}

// What lies in the table itself.
void RecordWriter::addInline(const FieldType& type, int slot, int64_t absent, const void* member) {
  const uint16_t entry = entryOf(slot);
  switch (type.kind) {
    case FieldKind::Bool:
      m_builder->AddElement<uint8_t>(entry, *static_cast<const bool*>(member), absent != 0);
      break;
    case FieldKind::Int32:
      m_builder->AddElement(entry, *static_cast<const int32_t*>(member), int32_t(absent));
      break;
    case FieldKind::UInt32:
      m_builder->AddElement(entry, *static_cast<const uint32_t*>(member), uint32_t(absent));
      break;
    case FieldKind::Int64:
      m_builder->AddElement(entry, *static_cast<const int64_t*>(member), absent);
      break;
    case FieldKind::Float: {
      float missing;
      // The plan keeps the bits of the float in the low four bytes, so they are copied, not
      // converted.
      std::memcpy(&missing, &absent, sizeof missing);
      m_builder->AddElement(entry, *static_cast<const float*>(member), missing);
      break;
    }
    case FieldKind::DateTime:
      // A single date is UTC whatever it was called before.
      m_builder->AddElement(
          entry, dateToBinary(static_cast<const DateTime*>(member)->withKind(DateTimeKind::Utc)), int64_t(0));
      break;
    case FieldKind::TimeSpan:
      m_builder->AddElement(entry, static_cast<const TimeSpan*>(member)->totalSeconds(), 0.0);
      break;
    case FieldKind::Variable:  // its value, in the slot behind that of its identifier
      // With the identifier in slot 3 the value goes to slot 4. Its default is 0, not that of a
      // fresh object.
      addInline(*type.elementType, slot + 1, 0, type.element(const_cast<void*>(member), 0));
      break;
    default:
      break;
  }
}

RecordWriter::Offset RecordWriter::writeOutOfLine(const Field& field, const void* member) {
  switch (field.type->kind) {
    case FieldKind::Text: {
      const auto& text = *static_cast<const std::string*>(member);
      return text.empty() ? 0 : m_builder->CreateString(text).o;
    }
    case FieldKind::Guid:
      return writeGuid(*static_cast<const Guid*>(member));
    case FieldKind::Reference:
      return writeGuid(static_cast<const AbstractVeskItemReference*>(member)->guid());
    case FieldKind::Variable:
      return writeGuid(static_cast<const AbstractVeskIdentifiedVariable*>(member)->m_identifier.guid());
    case FieldKind::Floats:
    case FieldKind::Integers:
      return writeNumbers(*field.type, member);
    case FieldKind::CmsId: {
      const auto& identity = *static_cast<const CmsId*>(member);
      // An invalid id counts as missing. Otherwise the guid and the text are written before the
      // table that points to them is opened.
      if (!identity.IsValid()) return 0;
      const Offset guid = writeGuid(identity.m_Guid);
      const Offset id = identity.m_Id.empty() ? 0 : m_builder->CreateString(identity.m_Id).o;
      const uint32_t start = m_builder->StartTable();
      if (guid) m_builder->AddOffset(entryOf(0), flatbuffers::Offset<void>(guid));
      if (id) m_builder->AddOffset(entryOf(1), flatbuffers::Offset<void>(id));
      return m_builder->EndTable(start);
    }
    case FieldKind::Record: {
      const auto* item = static_cast<const VeskItem*>(static_cast<const RefBase*>(member)->object());
      return item ? writeRecord(*item) : 0;
    }
    case FieldKind::Table:
      return writeTable(
          field, static_cast<const AbstractVeskTable&>(*static_cast<const RefBase*>(member)->object()));
    default:
      return 0;
  }
}

RecordWriter::Offset RecordWriter::writeGuid(const Guid& guid) {
  return guid.empty() ? 0 : m_builder->CreateVector(guid.bytes.data(), guid.bytes.size()).o;
}

// Lists hold guids wrapped in a table of their own. An empty guid gives a table without entries,
// so its offset is still not 0 and the element isn't taken for a missing one.
RecordWriter::Offset RecordWriter::writeGuidTable(const Guid& guid) {
  const Offset bytes = writeGuid(guid);
  const uint32_t start = m_builder->StartTable();
  if (bytes) m_builder->AddOffset(entryOf(0), flatbuffers::Offset<void>(bytes));
  return m_builder->EndTable(start);
}

RecordWriter::Offset RecordWriter::writeNumbers(const FieldType& type, const void* numbers) {
  uint32_t words[4] = {};
  // Takes the bits as they are, for floats and integers alike. There is room for four components
  // at most; the words of absent ones stay 0.
  std::memcpy(words, numbers, 4 * type.components.size());
  bool isZero = true;
  for (uint32_t& word : words) {
    if (type.kind == FieldKind::Floats && word == 0x80000000u) word = 0;  // -0 is stored as 0
    isZero = isZero && word == 0;
  }
  // All zeros are the same as no table: the vector (0, -0) ends here too, since its -0 has become
  // 0 above.
  if (isZero) return 0;
  const uint32_t start = m_builder->StartTable();
  // A component of 0 is left out by itself: (0, 2.5) stores only slot 1.
  for (size_t i = 0; i < type.components.size(); ++i) m_builder->AddElement(entryOf(int(i)), words[i], 0u);
  return m_builder->EndTable(start);
}

// Newer versions of the library also want to know how the elements are aligned.
template <class Builder>
static void startVector(Builder& builder, size_t count, size_t size) {
  // This has to be a template: only where the builder's type is a parameter does a call that
  // doesn't fit make the condition false instead of failing to compile.
  if constexpr (requires { builder.StartVector(count, size, size); }) {
    builder.StartVector(count, size, size);
  } else {
    builder.StartVector(count, size);
  }
}

// A missing record points just behind the list, a missing text or number at the end of the buffer. The
// library has no call for either, so the offsets are worked out here.
RecordWriter::Offset RecordWriter::writeOffsets(const std::vector<Offset>& offsets, bool areRecords) {
  // Keeps the place behind the list free of any record that an element could truly point at.
  if (areRecords) m_builder->PushElement<uint32_t>(0);
  startVector(*m_builder, offsets.size(), sizeof(uint32_t));
  // The builder grows from the end of the buffer towards its start, so the last element goes in
  // first.
  for (size_t i = offsets.size(); i-- > 0;) {
    if (offsets[i]) {
      m_builder->PushElement(m_builder->ReferTo(offsets[i]));
    } else if (areRecords) {
      // Offsets count from the element itself. In a list of three, element 0 gets 12 and element 2
      // gets 4, and both lead to the place behind the last one.
      m_builder->PushElement(uint32_t(4 * (offsets.size() - i)));
    } else {
      // GetSize is the distance to the end of the buffer before this element is added, and the
      // element adds its own four bytes: at a size of 40 it stores 44.
      m_builder->PushElement(m_builder->GetSize() + uint32_t(sizeof(uint32_t)));
    }
  }
  return m_builder->EndVector(offsets.size());
}

template <class T, class Value>
RecordWriter::Offset RecordWriter::writeScalars(size_t count, Value value) {
  startVector(*m_builder, count, sizeof(T));
  // Asks for the values from last to first while the vector is open, so the callback must not
  // write to the builder. A count of 0 still gives a vector, just an empty one.
  for (size_t i = count; i-- > 0;) m_builder->PushElement(T(value(i)));
  return m_builder->EndVector(count);
}

RecordWriter::Offset RecordWriter::writeArray(const Field& field, const void* array) {
  const FieldType& type = *field.type;
  const size_t count = type.size(array);
  const auto at = [&](size_t i) -> const void* { return type.element(const_cast<void*>(array), i); };
  switch (type.kind) {
    case FieldKind::Bool:
      return writeScalars<uint8_t>(count, [&](size_t i) { return *static_cast<const bool*>(at(i)); });
    case FieldKind::Int32:
    case FieldKind::UInt32:
      // Signed numbers go through here as well; their 32 bits are stored unchanged.
      return writeScalars<uint32_t>(count, [&](size_t i) { return *static_cast<const uint32_t*>(at(i)); });
    case FieldKind::Int64:
      return writeScalars<int64_t>(count, [&](size_t i) { return *static_cast<const int64_t*>(at(i)); });
    case FieldKind::Float:
      return writeScalars<float>(count, [&](size_t i) { return *static_cast<const float*>(at(i)); });
    case FieldKind::DateTime:
      // Unlike a single date, a date in a list keeps its kind.
      return writeScalars<int64_t>(
          count, [&](size_t i) { return dateToBinary(*static_cast<const DateTime*>(at(i))); });
    case FieldKind::TimeSpan:
      return writeScalars<double>(
          count, [&](size_t i) { return static_cast<const TimeSpan*>(at(i))->totalSeconds(); });
    default:
      break;
  }
  // Empty lists of these two kinds are left out, while those of the other kinds are stored as
  // empty vectors.
  if (count == 0 && (type.kind == FieldKind::Reference || type.kind == FieldKind::Guid)) return 0;
  std::vector<Offset> offsets(count);
  // Lets writeOutOfLine treat an element like a field of its own. It has no family, as writeLevel
  // writes the class ids of the list.
  const Field element{"", type.elementType, 0, 0};
  for (size_t i = 0; i < count; ++i) {
    if (type.kind == FieldKind::Reference) {
      offsets[i] = writeGuidTable(static_cast<const AbstractVeskItemReference*>(at(i))->guid());
    } else if (type.kind == FieldKind::Guid) {
      offsets[i] = writeGuidTable(*static_cast<const Guid*>(at(i)));
    } else {
      offsets[i] = writeOutOfLine(element, at(i));
    }
  }
  return writeOffsets(offsets, type.kind == FieldKind::Record || type.kind == FieldKind::CmsId);
}

RecordWriter::Offset RecordWriter::writeTable(const Field& field, const AbstractVeskTable& table) {
  std::vector<Offset> offsets;
  offsets.reserve(table.Count());
  // All rows are written before the list is opened; an empty row keeps its place as a 0, so the
  // class ids below still match by index.
  for (const Ref<VeskTableItem>& row : table.rows()) offsets.push_back(row ? writeRecord(*row) : 0);
  const Offset records = writeOffsets(offsets, true);
  Offset types = 0;
  if (field.family) {
    types = writeScalars<int32_t>(
        table.Count(), [&](size_t i) { return typeIdOf(table.rows()[i].object(), *field.family, 0); });
  }
  const uint32_t start = m_builder->StartTable();
  // Needs no check for 0: even a table without rows has a list.
  m_builder->AddOffset(entryOf(0), flatbuffers::Offset<void>(records));
  if (types) m_builder->AddOffset(entryOf(1), flatbuffers::Offset<void>(types));
  return m_builder->EndTable(start);
}

}  // namespace mirrowen
