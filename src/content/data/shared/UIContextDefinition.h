/*
 * Declares a table item that carries a single flag, which is off until set.
 */
#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class UIContextDefinition : public VeskTableItem {
 public:
  bool m_enabled = false;
  MIRROWEN_RECORD(UIContextDefinition, VeskTableItem)
};

extern const IVeskUnion UIContextDefinitionInheritance;

}  // namespace mirrowen
