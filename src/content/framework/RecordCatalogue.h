#pragma once

#include <map>
#include <string_view>

#include "content/framework/RecordType.h"

namespace mirrowen {

// The record classes that a root can hold, found along its fields: whoever has the roots has them all, and
// nothing beside them can be named from outside.
class RecordCatalogue {
 public:
  void add(const RecordType& type);

  const std::map<std::string_view, const RecordType*>& types() const { return m_types; }

 private:
  std::map<std::string_view, const RecordType*> m_types;
};

}  // namespace mirrowen
