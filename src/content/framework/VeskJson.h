#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "content/framework/VeskItem.h"

namespace mirrowen {

class IVeskUnion;
class MemberReport;

// The JSON form of records, for what the backend delivers and for saves that are texts. An object starts with
// its class, "$type", and has a member for each stored field, in the order of the slots:
//
//   { "$type": "GiftLinkDefinition", "m_Guid": "…", "m_Id": "spring", "m_activationLimit": 5, … }
//
// A reference is an object with "m_Guid"; a list is written as { "$type": …, "$values": [ … ] } and may be a
// plain array; dates are UTC. Only classes that the field can hold are ever made.
class VeskJson {
 public:
  static std::string Write(const VeskItem& record);
  // Lists the record and what stands in it among the members that an object tells an error report.
  static void Report(MemberReport& report, std::string_view name, const VeskItem* record);

  // Takes what the text has for the record and leaves the rest as it was. Throws ContentError when the text
  // is no JSON, or a value doesn't fit its field; the record must then not be used.
  static void Read(VeskItem& record, std::string_view json);
  // The class that the text begins with; empty when it begins with something else.
  static std::string ClassOf(std::string_view json);
  // The members of an object in their order, each as a text of its own.
  static std::vector<std::pair<std::string, std::string>> Members(std::string_view json);
  // Makes the class of the family that the text names.
  static Ref<VeskItem> Create(const IVeskUnion& family, std::string_view json);
};

}  // namespace mirrowen
