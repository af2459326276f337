#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// What a board entity is made of: one definition for each of its components.
class AbstractComponentDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractComponentDefinition, VeskTableItem)
};

class AbstractEntityDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractEntityDefinition, VeskTableItem)
};

// The saved form of a component.
class AbstractComponentDto : public VeskItem {
  MIRROWEN_RECORD(AbstractComponentDto, VeskItem)
};

}  // namespace mirrowen
