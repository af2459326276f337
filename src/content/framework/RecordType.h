#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "foundation/Engine.h"

namespace mirrowen {

class IVeskUnion;
class RecordType;
class VeskItem;
struct RecordPlan;

// What a field holds. Arrays hold many of the same.
enum class FieldKind : uint8_t {
  Bool,
  Int32,  // enumerations too
  UInt32,
  Int64,
  Float,
  Text,
  DateTime,
  TimeSpan,
  Guid,
  CmsId,
  Floats,     // a vector, rectangle or colour: a table of two to four numbers
  Integers,   // the same of integers
  Reference,  // a VeskItemReference to a table row
  Record,     // a child record, or one of a family of them
  Table,      // a VeskTable of a database
  Variable,   // a VeskIdentifiedVariable: takes two slots, the identifier and the value
};

// One member type, described once for every field that has it.
struct FieldType {
  FieldKind kind;
  bool isArray = false;
  std::span<const std::string_view> components = {};  // the names of Floats and Integers
  const RecordType* record = nullptr;                 // the class that a Reference, Record or Table names
  std::string_view (*enumerator)(int32_t value) = nullptr;  // an enumeration's names; empty where it has none

  // Arrays only. Variables have the last two as well: their one element is their value.
  size_t (*size)(const void* array) = nullptr;
  void (*resize)(void* array, size_t size) = nullptr;
  void* (*element)(void* array, size_t index) = nullptr;
  const FieldType* elementType = nullptr;
};

// One stored field of a record class: see MIRROWEN_FIELDS in Fields.h for how they are declared.
struct Field {
  const char* name;
  const FieldType* type;
  uint32_t offset;
  int16_t slot;
  bool isDeprecated = false;
  bool isSecret = false;
  bool isRequired = false;
  bool isNameless = false;
  const IVeskUnion* family = nullptr;  // of records that may be any class of a family
  int16_t typesSlot = 0;               // where the family's type ids lie
  const IVeskUnion* familyOfIds = nullptr;

  // What follows a FIELD(…) in a table of fields. Each gives a changed copy.

  // Read from old saves, never written again.
  constexpr Field deprecated() const {
    Field field = *this;
    field.isDeprecated = true;
    return field;
  }
  // Never shown in logs, dumps and exports.
  constexpr Field secret() const {
    Field field = *this;
    field.isSecret = true;
    return field;
  }
  // A child or reference of a database that the game reads unchecked.
  constexpr Field required() const {
    Field field = *this;
    field.isRequired = true;
    return field;
  }
  // Can't be had by its name.
  constexpr Field nameless() const {
    Field field = *this;
    field.isNameless = true;
    return field;
  }
  // Holds any class of the family, not just the declared one. The type ids take the next slot, or the one
  // given.
  constexpr Field of(const IVeskUnion& types, int16_t slotOfIds = 0) const {
    Field field = *this;
    field.family = &types;
    field.typesSlot = slotOfIds ? slotOfIds : int16_t(slot + 1);
    return field;
  }
  // Holds type ids of the family's classes, not records.
  constexpr Field idsOf(const IVeskUnion& types) const {
    Field field = *this;
    field.familyOfIds = &types;
    return field;
  }

  void* in(VeskItem& record) const;
  const void* in(const VeskItem& record) const { return in(const_cast<VeskItem&>(record)); }
};

// A record class as data: its name, its base and its own fields in the order of their declaration. Writing,
// reading, JSON, copying, access by name and the walk over children all run over this table.
class RecordType {
 public:
  constexpr RecordType(std::string_view name,
                       const RecordType* base,
                       bool hasTable,
                       int16_t baseSlot,
                       std::span<const Field> fields,
                       uint32_t size,
                       Ref<VeskItem> (*create)())
      : name(name),
        base(base),
        hasTable(hasTable),
        baseSlot(baseSlot),
        fields(fields),
        size(size),
        create(create) {}
  RecordType(const RecordType&) = delete;
  ~RecordType();

  const std::string_view name;   // a nested class as Outer::Inner
  const RecordType* const base;  // null for VeskItem
  const bool hasTable;           // false for a class in between that stores no table of its own
  const int16_t baseSlot;        // where its table keeps the base's
  const std::span<const Field> fields;
  const uint32_t size;              // of an object
  Ref<VeskItem> (*const create)();  // null for an abstract class

  bool isA(const RecordType& other) const;
  // By stored name, in this class or a base. Null for what is deprecated, too: what is written there would
  // never be saved.
  const Field* find(std::string_view fieldName) const;
  // The table compiled for speed, made at first use. Safe from any thread.
  const RecordPlan& plan() const {
    const RecordPlan* plan = __atomic_load_n(&m_plan, __ATOMIC_ACQUIRE);
    return plan ? *plan : compilePlan();
  }

 private:
  const RecordPlan& compilePlan() const;

  mutable const RecordPlan* m_plan = nullptr;
};

}  // namespace mirrowen
