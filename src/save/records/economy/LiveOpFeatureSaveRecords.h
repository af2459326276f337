#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {


// DRAFT
class AbstractLiveOpFeatureDto : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpFeatureDto, VeskItem)
};

// DRAFT
class LiveOpGoalRecordDto : public VeskItem {
  MIRROWEN_RECORD(LiveOpGoalRecordDto, VeskItem)
};

extern const IVeskUnion LiveOpGoalRecordDtoInheritance;

extern const IVeskUnion AbstractLiveOpFeatureDtoInheritance;

}  // namespace mirrowen
