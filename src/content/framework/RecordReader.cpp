#include "content/framework/RecordReader.h"

#include <cmath>

#include "content/framework/CmsId.h"
#include "content/framework/VeskIdentifiedVariable.h"
#include "content/framework/VeskTable.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {

static constexpr int deepestNesting = 64;

static DateTime dateFromBinary(int64_t binary) {
  const uint64_t bits = uint64_t(binary);
  constexpr uint64_t ticks = (uint64_t(1) << 62) - 1;
  const DateTimeKind kinds[] = {
      DateTimeKind::Unspecified, DateTimeKind::Utc, DateTimeKind::Local, DateTimeKind::Local};
  return DateTime(int64_t(bits & ticks), kinds[bits >> 62]);
}

// Whole milliseconds, halves away from zero.
static TimeSpan spanFromSeconds(double seconds) {
  if (std::isnan(seconds)) FlatView::fail("a time span is not a number");
  return TimeSpan::fromSeconds(std::round(seconds * 1000) / 1000);
}

void RecordReader::readRecord(VeskItem& record, const FlatView::Table& table) {
  if (++m_depth > deepestNesting) FlatView::fail("records are nested too deeply");
  record.CmsClearCache();
  const RecordPlan& plan = record.recordType().plan();
  if (!plan.levels.empty()) readLevel(record, plan, plan.levels.size() - 1, table);
  record.OnAfterDeserializeFromBuffer();
  --m_depth;
}

void RecordReader::readLevel(VeskItem& record,
                             const RecordPlan& plan,
                             size_t level,
                             const FlatView::Table& table) {
  if (level > 0) {
    // Without its table, the base's fields stay as they are.
    if (const uint32_t at = m_view.slot(table, plan.levels[level].baseSlot, 4)) {
      readLevel(record, plan, level - 1, m_view.tableAt(m_view.target(at)));
    }
  }
  for (const RecordPlan::Step& step : plan.levels[level].steps) {
    void* member = reinterpret_cast<char*>(&record) + step.offset;
    if (step.isArray) {
      readArray(step, member, table);
    } else if (step.kind <= FieldKind::Float) {
      readScalar(step, member, table);
    } else {
      readValue(step, member, table);
    }
  }
}

void RecordReader::readScalar(const RecordPlan::Step& step, void* member, const FlatView::Table& table) {
  const uint32_t width = step.kind == FieldKind::Bool ? 1 : step.kind == FieldKind::Int64 ? 8 : 4;
  const uint32_t at = m_view.slot(table, step.slot, width);
  if (step.kind == FieldKind::Bool) {
    *static_cast<bool*>(member) = at ? m_view.load<uint8_t>(at) != 0 : step.absent != 0;
  } else if (width == 8) {
    *static_cast<int64_t*>(member) = at ? m_view.load<int64_t>(at) : step.absent;
  } else {
    const uint32_t value = at ? m_view.load<uint32_t>(at) : uint32_t(step.absent);
    std::memcpy(member, &value, sizeof value);
  }
}

void RecordReader::readValue(const RecordPlan::Step& step, void* member, const FlatView::Table& table) {
  const uint32_t width = step.kind == FieldKind::DateTime || step.kind == FieldKind::TimeSpan ? 8 : 4;
  const uint32_t at = m_view.slot(table, step.slot, width);
  switch (step.kind) {
    case FieldKind::Text:
      if (at) {
        static_cast<std::string*>(member)->assign(m_view.text(at));
      } else {
        static_cast<std::string*>(member)->clear();
      }
      break;
    case FieldKind::DateTime:
      *static_cast<DateTime*>(member) = at ? dateFromBinary(m_view.load<int64_t>(at)) : DateTime();
      break;
    case FieldKind::TimeSpan:
      *static_cast<TimeSpan*>(member) = at ? spanFromSeconds(m_view.load<double>(at)) : TimeSpan();
      break;
    case FieldKind::Guid:
      *static_cast<Guid*>(member) = readGuid(table, step.slot);
      break;
    case FieldKind::Reference:
      static_cast<AbstractVeskItemReference*>(member)->setGuid(readGuid(table, step.slot));
      break;
    case FieldKind::CmsId: {
      CmsId& identity = *static_cast<CmsId*>(member);
      identity = CmsId();
      if (at) {
        const FlatView::Table own = m_view.tableAt(m_view.target(at));
        identity.m_Guid = readGuid(own, 0);
        if (const uint32_t id = m_view.slot(own, 1, 4)) identity.m_Id = m_view.text(id);
      }
      break;
    }
    case FieldKind::Floats:
    case FieldKind::Integers:
      if (at) {
        const FlatView::Table own = m_view.tableAt(m_view.target(at));
        readNumbers(*step.field->type, member, &own);
      } else {
        readNumbers(*step.field->type, member, nullptr);
      }
      break;
    case FieldKind::Record:
      readChild(*step.field, *static_cast<RefBase*>(member), table);
      break;
    case FieldKind::Table: {
      auto* rows = static_cast<AbstractVeskTable*>(static_cast<RefBase*>(member)->object());
      if (at) {
        const FlatView::Table own = m_view.tableAt(m_view.target(at));
        readTable(*step.field, *rows, &own);
      } else {
        readTable(*step.field, *rows, nullptr);
      }
      break;
    }
    case FieldKind::BoolVariable: {
      auto& variable = *static_cast<VeskIdentifiedVariable<bool>*>(member);
      variable.m_identifier.setGuid(readGuid(table, step.slot));
      const uint32_t value = m_view.slot(table, step.slot + 1, 1);
      variable.m_value = value && m_view.load<uint8_t>(value) != 0;
      break;
    }
    case FieldKind::FloatVariable: {
      auto& variable = *static_cast<VeskIdentifiedVariable<float>*>(member);
      variable.m_identifier.setGuid(readGuid(table, step.slot));
      const uint32_t value = m_view.slot(table, step.slot + 1, 4);
      variable.m_value = value ? m_view.load<float>(value) : 0;
      break;
    }
    case FieldKind::TimeSpanVariable: {
      auto& variable = *static_cast<VeskIdentifiedVariable<TimeSpan>*>(member);
      variable.m_identifier.setGuid(readGuid(table, step.slot));
      const uint32_t value = m_view.slot(table, step.slot + 1, 8);
      variable.m_value = value ? spanFromSeconds(m_view.load<double>(value)) : TimeSpan();
      break;
    }
    case FieldKind::Bool:
    case FieldKind::Int32:
    case FieldKind::UInt32:
    case FieldKind::Int64:
    case FieldKind::Float:
      break;  // readScalar's
  }
}

Guid RecordReader::readGuid(const FlatView::Table& table, int slot) {
  Guid guid;
  const uint32_t at = m_view.slot(table, slot, 4);
  if (!at) return guid;
  const std::string_view bytes = m_view.text(at);
  if (!bytes.empty() && bytes.size() != guid.bytes.size()) FlatView::fail("a guid has the wrong length");
  std::memcpy(guid.bytes.data(), bytes.data(), bytes.size());
  return guid;
}

void RecordReader::readNumbers(const FieldType& type, void* numbers, const FlatView::Table* table) {
  // Floats and integers alike: absent components are zero bits.
  auto* words = static_cast<char*>(numbers);
  for (size_t i = 0; i < type.components.size(); ++i) {
    const uint32_t at = table ? m_view.slot(*table, int(i), 4) : 0;
    const uint32_t word = at ? m_view.load<uint32_t>(at) : 0;
    std::memcpy(words + 4 * i, &word, sizeof word);
  }
}

void RecordReader::readChild(const Field& field, RefBase& child, const FlatView::Table& table) {
  const uint32_t at = m_view.slot(table, field.slot, 4);
  const RecordType* type = field.type->record;
  if (field.family) {
    const uint32_t idAt = m_view.slot(table, field.typesSlot, 4);
    const int32_t id = idAt ? m_view.load<int32_t>(idAt) : 0;
    type = id < 0 ? nullptr : field.family->GetTypeFromIdentifier(id);
  }
  auto* record = static_cast<VeskItem*>(child.object());
  // A field for records of any class: whoever reads it puts one of the right class there first.
  if (record && type == &VeskItem::Record) type = &record->recordType();
  if (!at || !type || !type->create) {
    child.reset();
    return;
  }
  if (!record || &record->recordType() != type) {
    if (!type->isA(*field.type->record)) return;
    child = type->create();
    record = static_cast<VeskItem*>(child.object());
  }
  readRecord(*record, m_view.tableAt(m_view.target(at)));
}

// Calls read(i, type, target) for each element that is there. `types` may be absent: then all are of
// `declared`.
template <class Read>
static void forEachRecord(FlatView& view,
                          const FlatView::Vector& records,
                          const FlatView::Vector* types,
                          const IVeskUnion* family,
                          const RecordType& declared,
                          Read read) {
  const uint32_t behind = records.at + 4 * records.count;
  for (uint32_t i = 0; i < records.count; ++i) {
    const uint32_t target = view.target(records.at + 4 * i);
    if (target == behind || target >= view.size()) continue;
    const RecordType* type =
        types ? family->GetTypeFromIdentifier(view.load<int32_t>(types->at + 4 * i)) : &declared;
    if (type && type->create && type->isA(declared)) read(i, *type, target);
  }
}

void RecordReader::readChildren(const Field& field, void* array, const FlatView::Table& table) {
  const FieldType& type = *field.type;
  type.resize(array, 0);
  const uint32_t at = m_view.slot(table, field.slot, 4);
  if (!at) return;
  const FlatView::Vector records = m_view.vector(at, 4);
  FlatView::Vector types;
  if (field.family) {
    if (const uint32_t typesAt = m_view.slot(table, field.typesSlot, 4)) types = m_view.vector(typesAt, 4);
    if (types.count != records.count) return;
  }
  type.resize(array, records.count);
  forEachRecord(m_view,
                records,
                field.family ? &types : nullptr,
                field.family,
                *type.record,
                [&](uint32_t i, const RecordType& exact, uint32_t target) {
                  Ref<VeskItem> record = exact.create();
                  readRecord(*record, m_view.tableAt(target));
                  *static_cast<RefBase*>(type.element(array, i)) = record;
                });
}

void RecordReader::readTable(const Field& field, AbstractVeskTable& table, const FlatView::Table* own) {
  std::vector<Ref<VeskTableItem>> rows;
  const uint32_t at = own ? m_view.slot(*own, 0, 4) : 0;
  if (at) {
    const FlatView::Vector records = m_view.vector(at, 4);
    FlatView::Vector types;
    if (field.family) {
      if (const uint32_t typesAt = m_view.slot(*own, 1, 4)) types = m_view.vector(typesAt, 4);
    }
    if (!field.family || types.count == records.count) {
      rows.resize(records.count);
      forEachRecord(m_view,
                    records,
                    field.family ? &types : nullptr,
                    field.family,
                    table.GetItemType(),
                    [&](uint32_t i, const RecordType& exact, uint32_t target) {
                      Ref<VeskItem> record = exact.create();
                      readRecord(*record, m_view.tableAt(target));
                      rows[i] = Ref<VeskTableItem>(static_cast<VeskTableItem*>(record.get()));
                    });
    }
  }
  table.replaceRows(std::move(rows));
}

void RecordReader::readArray(const RecordPlan::Step& step, void* array, const FlatView::Table& table) {
  const FieldType& type = *step.field->type;
  if (step.kind == FieldKind::Record) return readChildren(*step.field, array, table);

  const uint32_t width =
      step.kind == FieldKind::Bool ? 1
      : step.kind == FieldKind::Int64 || step.kind == FieldKind::DateTime || step.kind == FieldKind::TimeSpan
          ? 8
          : 4;
  const uint32_t at = m_view.slot(table, step.slot, 4);
  const FlatView::Vector elements = at ? m_view.vector(at, width) : FlatView::Vector();
  type.resize(array, elements.count);
  for (uint32_t i = 0; i < elements.count; ++i) {
    void* element = type.element(array, i);
    const uint32_t from = elements.at + width * i;
    switch (step.kind) {
      case FieldKind::Int32:
      case FieldKind::UInt32:
      case FieldKind::Float: {
        const uint32_t value = m_view.load<uint32_t>(from);
        std::memcpy(element, &value, sizeof value);
        break;
      }
      case FieldKind::Bool:
        *static_cast<bool*>(element) = m_view.load<uint8_t>(from) != 0;
        break;
      case FieldKind::Int64:
        *static_cast<int64_t*>(element) = m_view.load<int64_t>(from);
        break;
      case FieldKind::DateTime:
        *static_cast<DateTime*>(element) = dateFromBinary(m_view.load<int64_t>(from));
        break;
      case FieldKind::TimeSpan:
        *static_cast<TimeSpan*>(element) = spanFromSeconds(m_view.load<double>(from));
        break;
      case FieldKind::Text:
        if (!m_view.isNothing(m_view.target(from)))
          static_cast<std::string*>(element)->assign(m_view.text(from));
        break;
      case FieldKind::Guid:
        *static_cast<Guid*>(element) = readGuid(m_view.tableAt(m_view.target(from)), 0);
        break;
      case FieldKind::Reference:
        static_cast<AbstractVeskItemReference*>(element)->setGuid(
            readGuid(m_view.tableAt(m_view.target(from)), 0));
        break;
      case FieldKind::CmsId: {
        const uint32_t target = m_view.target(from);
        if (target == elements.at + 4 * elements.count || m_view.isNothing(target)) break;
        const FlatView::Table own = m_view.tableAt(target);
        auto& identity = *static_cast<CmsId*>(element);
        identity.m_Guid = readGuid(own, 0);
        if (const uint32_t id = m_view.slot(own, 1, 4)) identity.m_Id = m_view.text(id);
        break;
      }
      case FieldKind::Floats:
      case FieldKind::Integers:
        if (!m_view.isNothing(m_view.target(from))) {
          const FlatView::Table own = m_view.tableAt(m_view.target(from));
          readNumbers(type, element, &own);
        }
        break;
      default:
        FlatView::fail("there are no lists of this kind");
    }
  }
}

}  // namespace mirrowen
