#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class GameEntityDto : public VeskItem {
  MIRROWEN_RECORD(GameEntityDto, VeskItem)
};

}  // namespace mirrowen
