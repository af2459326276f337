#pragma once

#include <optional>
#include <string_view>

#include "content/framework/VeskItem.h"

namespace mirrowen {

// How the columns of a CSVMatrix lead from a row to a field: by the stored names, and in lists by the class
// of an element, [HealthComponent+Definition].
struct CSVPath {
  // Up to the next point, which it leaves out, too.
  static std::string_view TakeSegment(std::string_view& path);
  static bool EqualIgnoringCase(std::string_view a, std::string_view b);
  // By a class's short name, or with the classes around it: Outer+Inner.
  static bool MatchesType(const RecordType& type, std::string_view name);
  // Tables show of these records only what they cost, or how many are wanted: too little to make one.
  static bool IsToldInANumber(const FieldType& type);
  // The place in a list that "[2]" names; none for the name of a class.
  static std::optional<size_t> PlaceIn(std::string_view indexer);
  // The record that a member owns, or null.
  static VeskItem* ItemIn(const void* reference);
  // The first of its class in the record's list.
  static VeskItem* FindByType(const VeskItem& owner, const Field& list, std::string_view typeName);
  // The same in the nearest of the rows from which the owner inherits. Null for none.
  static VeskItem* FindInherited(const VeskItem& owner, const Field& list, std::string_view typeName);
};

}  // namespace mirrowen
