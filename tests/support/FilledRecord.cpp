/*
 * Makes records full of distinct values, and turns records into text by which two of them can be
 * compared. Filler walks the fields of a class and its bases by their descriptions, makes child
 * records as it goes and numbers the values it writes. describeRecord takes the same walk and goes
 * down into children through describeValue. Both work from the field descriptions alone, so a new
 * field of a known kind needs no change here, while a new kind has to be added to both switches.
 */
#include "support/FilledRecord.h"

#include <set>

#include "content/framework/CmsId.h"
#include "content/framework/VeskIdentifiedVariable.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {
namespace {

// The counter, the depth and the families seen belong to one whole tree of records, so one Filler
// serves one outermost make.
class Filler {
 public:
  // Fills the class's own fields first and then those of each base. It calls itself through fill
  // for child records, and m_depth counts how many are open at that moment.
  Ref<VeskItem> make(const RecordType& type) {
    Ref<VeskItem> record = type.create();
    ++m_depth;
    for (const RecordType* level = &type; level; level = level->base) {
      for (const Field& field : level->fields) fill(field, field.in(*record));
    }
    --m_depth;
    return record;
  }

 private:
  // Classes may hold themselves, and this ends it. The outermost record fills its fields at depth
  // 1; one at depth 8 still gets children, but those fill theirs at depth 9, where typesFor gives
  // nothing more.
  static constexpr int deepest = 8;

  void fill(const Field& field, void* member) {
    const FieldType& type = *field.type;
    if (!type.isArray) {
      if (type.kind == FieldKind::Record) {
        // A single field holds one record, so the running number picks the class: at 7 with three
        // classes, 7 % 3 = 1 takes the second. With no classes the field stays as it was created,
        // and the check also keeps the division from having a zero.
        const auto types = typesFor(field);
        if (!types.empty()) *static_cast<RefBase*>(member) = make(*types[size_t(m_next++) % types.size()]);
      } else {
        fillValue(type, member);
      }
    } else if (type.kind == FieldKind::Record) {
      const auto types = typesFor(field);
      // Even without any class this leaves one missing element, so an array of records is never
      // empty.
      type.resize(member, types.size() + 1);  // the last one stays missing
      for (size_t i = 0; i < types.size(); ++i) {
        *static_cast<RefBase*>(type.element(member, i)) = make(*types[i]);
      }
    } else {
      type.resize(member, 2);
      for (size_t i = 0; i < 2; ++i) fillValue(*type.elementType, type.element(member, i));
    }
  }

  // The classes to put into a field. Without a family that is the declared class alone; past the
  // greatest depth it is none.
  std::vector<const RecordType*> typesFor(const Field& field) {
    const RecordType& declared = *field.type->record;
    if (m_depth > deepest) return {};
    if (!field.family) return {&declared};
    std::vector<const RecordType*> types;
    // True only the first time a family turns up, and then every fitting member is taken. Later
    // only the first fitting one is, which keeps the tree from growing with each field: members A,
    // B and C give A, B, C at first and A afterwards.
    const bool isNew = m_families.insert(field.family).second;
    for (const IVeskUnion::Member& member : field.family->members) {
      // A member whose identifier leads to another class would come back from reading as that
      // class, so it is left out.
      const bool readsAsItself = field.family->GetTypeFromIdentifier(member.id) == member.type;
      if (member.type->create && readsAsItself && member.type->isA(declared) && (isNew || types.empty())) {
        types.push_back(member.type);
      }
    }
    return types;
  }

  // Writes a value made from the next number, so that fields mixed up in reading or writing show.
  void fillValue(const FieldType& type, void* member) {
    const int32_t n = ++m_next;
    Guid guid;
    std::memcpy(guid.bytes.data(), &n, sizeof n);
    switch (type.kind) {
      // With only two values to choose from, it is turned round from what the record was created
      // with, so a lost one shows.
      case FieldKind::Bool:
        *static_cast<bool*>(member) = !*static_cast<bool*>(member);
        break;
      case FieldKind::Int32:
      case FieldKind::UInt32:
        std::memcpy(member, &n, sizeof n);
        break;
      // Uses both halves: 3 gives 12884901889, which would shrink to 1 if it went through 32 bits.
      case FieldKind::Int64:
        *static_cast<int64_t*>(member) = (int64_t(n) << 32) + 1;
        break;
      // The half is exact in a float and gets lost if the value passes through an integer.
      case FieldKind::Float:
        *static_cast<float*>(member) = float(n) + 0.5f;
        break;
      case FieldKind::Text:
        *static_cast<std::string*>(member) = "text " + std::to_string(n);
        break;
      case FieldKind::DateTime:
        *static_cast<DateTime*>(member) = DateTime(TimeSpan::TicksPerDay * n, DateTimeKind::Utc);
        break;
      case FieldKind::TimeSpan:
        *static_cast<TimeSpan*>(member) = TimeSpan::fromSeconds(n);
        break;
      case FieldKind::Guid:
        *static_cast<Guid*>(member) = guid;
        break;
      case FieldKind::CmsId:
        *static_cast<CmsId*>(member) = CmsId("id " + std::to_string(n), guid);
        break;
      // The components count up from n, but the number moves on by only one: 7 gives 7, 8, 9 and
      // the next value starts at 8.
      case FieldKind::Floats:
        for (size_t i = 0; i < type.components.size(); ++i)
          static_cast<float*>(member)[i] = float(n + int32_t(i));
        break;
      case FieldKind::Integers:
        for (size_t i = 0; i < type.components.size(); ++i) static_cast<int32_t*>(member)[i] = n + int32_t(i);
        break;
      case FieldKind::Reference:
        static_cast<AbstractVeskItemReference*>(member)->setGuid(guid);
        break;
      // The inner call takes a number of its own, so if the variable took 5, its content gets 6.
      case FieldKind::Variable:
        fillValue(*type.elementType, type.element(member, 0));
        break;
      case FieldKind::Record:
      case FieldKind::Table:
        break;
    }
  }

  std::set<const IVeskUnion*> m_families;
  int32_t m_next = 0;
  int m_depth = 0;
};

std::string describeValue(const FieldType& type, const void* member) {
  switch (type.kind) {
    case FieldKind::Bool:
      return *static_cast<const bool*>(member) ? "yes" : "no";
    // An unsigned value is read as signed, so 4294967295 shows as -1. For comparing that is
    // enough, as different bits still give different texts.
    case FieldKind::Int32:
    case FieldKind::UInt32:
      return std::to_string(*static_cast<const int32_t*>(member));
    case FieldKind::Int64:
      return std::to_string(*static_cast<const int64_t*>(member));
    case FieldKind::Float:
      return std::to_string(*static_cast<const float*>(member));
    case FieldKind::Text:
      return *static_cast<const std::string*>(member);
    case FieldKind::DateTime:
      return std::to_string(static_cast<const DateTime*>(member)->ticks());
    case FieldKind::TimeSpan:
      return std::to_string(static_cast<const TimeSpan*>(member)->ticks());
    case FieldKind::Guid:
      return static_cast<const Guid*>(member)->toString();
    case FieldKind::CmsId:
      return static_cast<const CmsId*>(member)->ToString();
    case FieldKind::Reference:
      return static_cast<const AbstractVeskItemReference*>(member)->guid().toString();
    // Floats are read as integers too, so their bits are compared: 1.0 shows as 1065353216.
    case FieldKind::Floats:
    case FieldKind::Integers: {
      std::string text;
      for (size_t i = 0; i < type.components.size(); ++i) {
        text += std::to_string(static_cast<const int32_t*>(member)[i]) + ",";
      }
      return text;
    }
    case FieldKind::Variable:
      return describeValue(*type.elementType, type.element(const_cast<void*>(member), 0));
    case FieldKind::Record: {
      const auto* child = static_cast<const VeskItem*>(static_cast<const RefBase*>(member)->object());
      return child ? describeRecord(*child) : "none";
    }
    case FieldKind::Table:
      break;
  }
  return {};
}

}  // namespace

// Each call starts with a new Filler, so the numbers begin at 1 again and no family counts as
// seen.
Ref<VeskItem> filledRecord(const RecordType& type) { return Filler().make(type); }

std::string describeRecord(const VeskItem& record) {
  std::string text = std::string(record.recordType().name) + "{";
  for (const RecordType* level = &record.recordType(); level; level = level->base) {
    for (const Field& field : level->fields) {
      if (field.isDeprecated) continue;
      const void* member = field.in(record);
      text += std::string(field.name) + "=";
      if (!field.type->isArray) {
        text += describeValue(*field.type, member);
      } else {
        // Each element ends with a semicolon, so missing ones show as "none;" and arrays of
        // different lengths differ.
        for (size_t i = 0; i < field.type->size(member); ++i) {
          text += describeValue(*field.type->elementType, field.type->element(const_cast<void*>(member), i)) +
                  ";";
        }
      }
      text += "\n";
    }
  }
  return text + "}";
}

}  // namespace mirrowen
