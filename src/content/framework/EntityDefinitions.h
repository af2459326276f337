#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// What a board entity is made of: one definition for each of its components.
class AbstractComponentDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractComponentDefinition, VeskItem)

 protected:
  AbstractComponentDefinition() = default;
};

class AbstractEntityDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractEntityDefinition, VeskTableItem)
};

// The saved form of a component.
class AbstractComponentDto : public VeskItem {
  MIRROWEN_RECORD(AbstractComponentDto, VeskItem)
};

}  // namespace mirrowen
