#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {


// DRAFT
class GameplayBonusItemModelDto : public VeskItem {
  MIRROWEN_RECORD(GameplayBonusItemModelDto, VeskItem)
};

// DRAFT
class GameplayCallACustomerDto : public VeskItem {
  MIRROWEN_RECORD(GameplayCallACustomerDto, VeskItem)
};

// DRAFT
class GameplayBoardTrackingModelDto : public VeskItem {
  MIRROWEN_RECORD(GameplayBoardTrackingModelDto, VeskItem)
};

// DRAFT
class GameplayInventoryModelDto : public VeskItem {
  MIRROWEN_RECORD(GameplayInventoryModelDto, VeskItem)
};

// DRAFT
class GameplayItemQueueModelDto : public VeskItem {
  MIRROWEN_RECORD(GameplayItemQueueModelDto, VeskItem)
};

// DRAFT
class GameplayBoardModelDto : public VeskItem {
  MIRROWEN_RECORD(GameplayBoardModelDto, VeskItem)
};

// DRAFT
class GameplayItemDiscoveryModelDto : public VeskItem {
  MIRROWEN_RECORD(GameplayItemDiscoveryModelDto, VeskItem)
};

// DRAFT
class GameplayGlobalTallyModelDto : public VeskItem {
  MIRROWEN_RECORD(GameplayGlobalTallyModelDto, VeskItem)
};

// DRAFT
class GameplayQueueStateDto : public VeskItem {
  MIRROWEN_RECORD(GameplayQueueStateDto, VeskItem)
};

}  // namespace mirrowen
