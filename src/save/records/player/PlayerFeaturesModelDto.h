/*
 * Holds a single flag, whether the player is banned from the store, false by default.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class PlayerFeaturesModelDto : public VeskItem {
 public:
  bool m_isStoreBanned = false;
  MIRROWEN_RECORD(PlayerFeaturesModelDto, VeskItem)
};

}  // namespace mirrowen
