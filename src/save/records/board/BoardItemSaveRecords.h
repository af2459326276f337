#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {


// DRAFT
class GameEntityDto : public VeskItem {
  MIRROWEN_RECORD(GameEntityDto, VeskItem)
};

}  // namespace mirrowen
