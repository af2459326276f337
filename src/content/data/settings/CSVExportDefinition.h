#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class CSVExportDefinition : public VeskTableItem {
 public:
  std::string m_container;
  std::string m_itemType;
  std::string m_itemFilter;
  std::vector<std::string> m_properties;
  MIRROWEN_RECORD(CSVExportDefinition, VeskTableItem)
};

}  // namespace mirrowen
