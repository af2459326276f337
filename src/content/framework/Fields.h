/*
 * Turns a list of members into constant tables that let general code read and write records
 * without knowing their classes. FieldTypeOf maps a C++ type to a FieldType, FIELD joins that with
 * a member's name, offset and slot, and MIRROWEN_RECORD_TYPE puts the fields into the class's
 * Record together with its base, size and creator. For arrays and variables the FieldType also
 * carries functions that reach the elements inside. The address of a FieldType doubles as the
 * identity of the type, which TryGet relies on.
 */
#pragma once

// For the .cpp files that declare the fields of records:
//
//   MIRROWEN_FIELDS(RechargeTimerDefinition,          // slot, member
//                   FIELD(1, m_rechargeValue),
//                   FIELD(2, m_startTrigger))
//
// In the order of declaration in the class; the slots are a promise to every stored file. A field that holds
// any class of a family names it, FIELD(3, m_costs).of(BankCostDefinitionInheritance), and takes the next
// slot too.

#include <array>
#include <cstddef>
#include <utility>

#include "content/framework/CmsId.h"
#include "content/framework/VeskIdentifiedVariable.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskUnion.h"
#include "engine/EnumNames.h"
#include "engine/Math.h"
#include "engine/Time.h"

namespace mirrowen {

template <class T>
class VeskTable;

// Left undefined on purpose of the check: a member whose type has no specialisation below does not
// compile as a FIELD.
template <class T>
struct FieldTypeOf;

// Shared between types: a changed name in xyzw touches Vector4, Quaternion and Vector4Int alike.
struct ComponentNames {
  static constexpr std::string_view xy[] = {"x", "y"};
  static constexpr std::string_view xyz[] = {"x", "y", "z"};
  static constexpr std::string_view xyzw[] = {"x", "y", "z", "w"};
  static constexpr std::string_view rgba[] = {"r", "g", "b", "a"};
  static constexpr std::string_view cornerAndSize[] = {"x", "y", "width", "height"};
};

// The arguments fill FieldType in order: the kind, whether it is an array, the names of the parts.
#define MIRROWEN_FIELD_TYPE(Type, ...)                        \
  template <>                                                 \
  struct FieldTypeOf<Type> {                                  \
    static constexpr FieldType type = FieldType{__VA_ARGS__}; \
  };
MIRROWEN_FIELD_TYPE(bool, FieldKind::Bool)
MIRROWEN_FIELD_TYPE(int32_t, FieldKind::Int32)
MIRROWEN_FIELD_TYPE(uint32_t, FieldKind::UInt32)
MIRROWEN_FIELD_TYPE(int64_t, FieldKind::Int64)
MIRROWEN_FIELD_TYPE(float, FieldKind::Float)
MIRROWEN_FIELD_TYPE(std::string, FieldKind::Text)
MIRROWEN_FIELD_TYPE(DateTime, FieldKind::DateTime)
MIRROWEN_FIELD_TYPE(TimeSpan, FieldKind::TimeSpan)
MIRROWEN_FIELD_TYPE(Guid, FieldKind::Guid)
MIRROWEN_FIELD_TYPE(CmsId, FieldKind::CmsId)
MIRROWEN_FIELD_TYPE(Vector2, FieldKind::Floats, false, ComponentNames::xy)
MIRROWEN_FIELD_TYPE(Vector3, FieldKind::Floats, false, ComponentNames::xyz)
MIRROWEN_FIELD_TYPE(Vector4, FieldKind::Floats, false, ComponentNames::xyzw)
MIRROWEN_FIELD_TYPE(Quaternion, FieldKind::Floats, false, ComponentNames::xyzw)
MIRROWEN_FIELD_TYPE(Rect, FieldKind::Floats, false, ComponentNames::cornerAndSize)
MIRROWEN_FIELD_TYPE(Color, FieldKind::Floats, false, ComponentNames::rgba)
MIRROWEN_FIELD_TYPE(Vector2Int, FieldKind::Integers, false, ComponentNames::xy)
MIRROWEN_FIELD_TYPE(Vector3Int, FieldKind::Integers, false, ComponentNames::xyz)
MIRROWEN_FIELD_TYPE(Vector4Int, FieldKind::Integers, false, ComponentNames::xyzw)
MIRROWEN_FIELD_TYPE(RectInt, FieldKind::Integers, false, ComponentNames::cornerAndSize)
#undef MIRROWEN_FIELD_TYPE

template <class E>
requires std::is_enum_v<E>
struct FieldTypeOf<E> {
  // The field is handled as an Int32, so a smaller enumeration would have its neighbours in the
  // record overwritten.
  static_assert(sizeof(E) == 4, "a stored enumeration has 32 bits");
  static constexpr FieldType type{FieldKind::Int32, false, {}, nullptr, enumName<E>};
};

template <class T>
requires std::is_base_of_v<VeskItem, T>
struct FieldTypeOf<Ref<T>> {
  static constexpr FieldType type{FieldKind::Record, false, {}, &T::Record};
};

template <class T>
struct FieldTypeOf<Ref<VeskTable<T>>> {
  static constexpr FieldType type{FieldKind::Table, false, {}, &T::Record};
};

template <class T>
struct FieldTypeOf<VeskIdentifiedVariable<T>> {
  // A variable wraps one value, so the index is ignored and the element is always m_value.
  // elementType then tells how to treat it: for VeskIdentifiedVariable<float>, as a Float.
  static constexpr FieldType type{.kind = FieldKind::Variable,
                                  .element = [](void* variable, size_t) -> void* {
                                    return &static_cast<VeskIdentifiedVariable<T>*>(variable)->m_value;
                                  },
                                  .elementType = &FieldTypeOf<T>::type};
};

// Any reference class: VeskItemReference<T> and what derives from it.
template <class R>
requires std::is_base_of_v<AbstractVeskItemReference, R>
struct FieldTypeOf<R> {
  using Row = std::remove_pointer_t<decltype(std::declval<const R&>().value())>;
  // The row class is taken from what value() returns, so derived reference classes need no entry
  // of their own. It must be complete here, since its Record is named.
  static constexpr FieldType type{FieldKind::Reference, false, {}, &Row::Record};
};

template <class T>
struct FieldTypeOf<std::vector<T>> {
  using Array = std::vector<T>;
  // An array has the kind of its elements plus the array flag: a std::vector<int32_t> is an Int32
  // with true.
  static constexpr FieldType type{
      FieldTypeOf<T>::type.kind,
      true,
      FieldTypeOf<T>::type.components,
      FieldTypeOf<T>::type.record,
      FieldTypeOf<T>::type.enumerator,
      [](const void* array) { return static_cast<const Array*>(array)->size(); },
      [](void* array, size_t size) {
        // Elements that stay would keep old values: an array is always replaced whole.
        static_cast<Array*>(array)->clear();
        static_cast<Array*>(array)->resize(size);
      },
      [](void* array, size_t index) -> void* { return &(*static_cast<Array*>(array))[index]; },
      &FieldTypeOf<T>::type};
};

// A list of flags: std::vector<bool> has no elements that one could point at.
template <>
struct FieldTypeOf<std::vector<uint8_t>> {
  // Each flag takes one byte and starts as 0. Every std::vector<uint8_t> member is therefore
  // stored as flags, not as numbers.
  static constexpr FieldType type{
      FieldKind::Bool,
      true,
      {},
      nullptr,
      nullptr,
      [](const void* array) { return static_cast<const std::vector<uint8_t>*>(array)->size(); },
      [](void* array, size_t size) { static_cast<std::vector<uint8_t>*>(array)->assign(size, 0); },
      [](void* array, size_t index) -> void* { return &(*static_cast<std::vector<uint8_t>*>(array))[index]; },
      &FieldTypeOf<bool>::type};
};

// With no arguments this gives an empty array, so a record without fields needs no special case.
template <class... F>
constexpr std::array<Field, sizeof...(F)> fieldTable(F... fields) {
  return {fields...};
}

template <class T>
constexpr auto recordCreator() -> Ref<VeskItem> (*)() {
  // False for abstract classes and for those with a protected constructor, such as the roots of
  // families; their Record gets a null creator.
  if constexpr (std::is_default_constructible_v<T>) {
    return [] { return Ref<VeskItem>(make<T>()); };
  } else {
    return nullptr;
  }
}

template <class T>
T* VeskItem::TryGet(std::string_view fieldName) {
  // Null when there is no such field and also when T is not its exact type: asking for int32_t on
  // an enumeration field fails, though both are kept as Int32. The pointer leads into this record
  // and lasts no longer than it.
  const Field* field = recordType().find(fieldName);
  return field && field->type == &FieldTypeOf<T>::type ? static_cast<T*>(field->in(*this)) : nullptr;
}

// Each record class specialises this with its table of fields; only MIRROWEN_FIELDS does.
template <class T>
struct RecordFields;

// Works only inside the macros below, where Self names the class. The member's spelling, prefix
// included, becomes the field's name, so renaming a member changes what a lookup by name finds.
#define FIELD(slot, member)                                                                    \
  ::mirrowen::Field {                                                                          \
#member, &::mirrowen::FieldTypeOf < std::remove_const_t < decltype(Self::member)>> ::type, \
        offsetof(Self, member), slot                                                           \
  }

// Slot 0 belongs to the base's table, so the class's own fields begin at 1.
#define MIRROWEN_FIELDS(Class, ...) MIRROWEN_RECORD_TYPE(Class, true, 0, __VA_ARGS__)

// For a class whose fields begin in slot 0, with the base's table behind them.
#define MIRROWEN_FIELDS_BEFORE_BASE(Class, baseSlot, ...) \
  MIRROWEN_RECORD_TYPE(Class, true, baseSlot, __VA_ARGS__)

// For a class in between that adds no table of its own to what is stored.
#define MIRROWEN_NO_TABLE(Class) MIRROWEN_RECORD_TYPE(Class, false, 0)

// The table comes first because the Record's definition uses it. constinit makes the compiler
// refuse a Record that would need work at startup, so other static objects can use it whatever
// their order. Use it once per class, in one .cpp file and inside this namespace; a second
// definition would clash at link time.
#define MIRROWEN_RECORD_TYPE(Class, hasTable, baseSlot, ...)           \
  template <>                                                          \
  struct RecordFields<Class> {                                         \
    using Self = Class;                                                \
    static constexpr auto table = fieldTable(__VA_ARGS__);             \
  };                                                                   \
  constinit const RecordType Class::Record(#Class,                     \
                                           &Class::Base::Record,       \
                                           hasTable,                   \
                                           baseSlot,                   \
                                           RecordFields<Class>::table, \
                                           sizeof(Class),              \
                                           recordCreator<Class>());

}  // namespace mirrowen
