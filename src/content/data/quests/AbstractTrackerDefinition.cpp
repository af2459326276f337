#include "content/data/quests/AbstractTrackerDefinition.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractTrackerDefinition,
                FIELD(0, m_scoreAwarded))

MIRROWEN_UNION(AbstractTrackerDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
