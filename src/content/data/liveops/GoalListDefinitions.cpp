#include "content/data/liveops/GoalListDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/store/ListProducts.h"

namespace mirrowen {

MIRROWEN_FIELDS(GoalListLiveOpFeatureDefinition,
                FIELD(1, m_defaultGoalTarget).of(AbstractLiveOpTargetDefinitionInheritance))

MIRROWEN_FIELDS(CollectionGoalListLiveOpFeatureDefinition,
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance))

MIRROWEN_FIELDS(ShopGoalListLiveOpFeatureDefinition,
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(3, m_shopSlots),
                FIELD(4, m_hasShopTrack))

MIRROWEN_FIELDS(ShopSlotDefinition,
                FIELD(0, m_upgradeProduct),
                FIELD(1, m_replacementProduct))

}  // namespace mirrowen
