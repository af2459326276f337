#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class DynamicMapCharacterConfig : public VeskTableItem {
 public:
  Guid m_character;
  int32_t m_markers = 0;  // DRAFT vector of child tables
  int32_t m_poses = 0;  // DRAFT vector of child tables
  MIRROWEN_RECORD(DynamicMapCharacterConfig, VeskTableItem)
};

}  // namespace mirrowen
