#include "content/data/gameplay/BoosterDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(BoosterTypeDefinition,
                FIELD(0, m_activationConfirmationDescription),
                FIELD(1, m_confirmationButtonDescription))

MIRROWEN_FIELDS(BoosterCloneDefinition,
                FIELD(1, m_maxLevel))

MIRROWEN_FIELDS(BoosterInstantTimeSkipDefinition,
                FIELD(1, m_minutesToSkip))

MIRROWEN_FIELDS(BoosterDefinition,
                FIELD(1, m_currencyId),
                FIELD(2, m_boosterGameEntity),
                FIELD(3, m_boosterTimeline),
                FIELD(4, m_entityToSpawn))

MIRROWEN_UNION(BoosterTypeDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
