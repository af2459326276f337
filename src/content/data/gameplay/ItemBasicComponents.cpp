#include "content/data/gameplay/ItemBasicComponents.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(ViewEntityComponent::Definition,
                FIELD(0, m_viewEntity))

MIRROWEN_FIELDS(ViewTemplateComponent::Definition,
                FIELD(0, m_template))

MIRROWEN_FIELDS(DepthComponent::Definition,
                FIELD(0, m_layer),
                FIELD(1, m_offset))

MIRROWEN_FIELDS(HealthComponent::Definition,
                FIELD(0, m_startingHealth),
                FIELD(1, m_maxHealth))

}  // namespace mirrowen
