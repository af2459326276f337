#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// What the content tool exports as a CSV table: the rows of a container that pass a filter, a column a
// property.
class CSVExportDefinition : public VeskTableItem {
 public:
  std::string m_container;
  std::string m_itemType;
  std::string m_itemFilter;
  std::vector<std::string> m_properties;
  MIRROWEN_RECORD(CSVExportDefinition, VeskTableItem)
};

}  // namespace mirrowen
