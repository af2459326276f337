#include "save/records/board/BoardPartSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(GameplayBonusItemModelDto)

MIRROWEN_FIELDS(GameplayCallACustomerDto)

MIRROWEN_FIELDS(GameplayBoardTrackingModelDto)

MIRROWEN_FIELDS(GameplayInventoryModelDto)

MIRROWEN_FIELDS(GameplayItemQueueModelDto)

MIRROWEN_FIELDS(GameplayBoardModelDto)

MIRROWEN_FIELDS(GameplayItemDiscoveryModelDto)

MIRROWEN_FIELDS(GameplayGlobalTallyModelDto)

MIRROWEN_FIELDS(GameplayQueueStateDto)

}  // namespace mirrowen
