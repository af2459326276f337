#pragma once

#include <initializer_list>
#include <span>

#include "content/framework/RecordType.h"

namespace mirrowen {

// A family of record classes that one field can hold, each with the type id it is stored under:
//
//   MIRROWEN_UNION(BankCostDefinitionInheritance,
//                  {&RealCostDefinition::Record, 1},
//                  {&CurrencyCostDefinition::Record, 2})
//
// Ids may repeat: a class listed second under an id is written with it and reads back as the first.
class IVeskUnion {
 public:
  struct Member {
    const RecordType* type;
    int32_t id;
  };

  constexpr IVeskUnion(std::string_view name, std::initializer_list<Member> members)
      : name(name), members(members.begin(), members.size()) {}
  IVeskUnion(const IVeskUnion&) = delete;

  // The first class listed with the id, or null.
  const RecordType* GetTypeFromIdentifier(int32_t id) const;
  // The id of exactly that class, or -1.
  int32_t GetIdentifierForType(const RecordType& type) const;
  // The same for the record's own class; -1 for no record.
  int32_t GetIdentifierForItem(const VeskItem* item) const;
  bool IsUnionType(const RecordType& type) const { return GetIdentifierForType(type) != -1; }

  const std::string_view name;
  const std::span<const Member> members;
};

#define MIRROWEN_UNION(Name, ...)                                                           \
  static constexpr std::initializer_list<IVeskUnion::Member> Name##Members = {__VA_ARGS__}; \
  constinit const IVeskUnion Name(#Name, Name##Members);

}  // namespace mirrowen
