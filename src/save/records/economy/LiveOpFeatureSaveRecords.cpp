#include "save/records/economy/LiveOpFeatureSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpFeatureDto)

MIRROWEN_FIELDS(LiveOpGoalRecordDto)

MIRROWEN_UNION(LiveOpGoalRecordDtoInheritance)  // DRAFT

MIRROWEN_UNION(AbstractLiveOpFeatureDtoInheritance)  // DRAFT

}  // namespace mirrowen
