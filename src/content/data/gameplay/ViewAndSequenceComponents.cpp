#include "content/data/gameplay/ViewAndSequenceComponents.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(PowerupSequenceComponent::Definition,
                FIELD(0, m_sequenceEntity),
                FIELD(1, m_sequenceTemplate))

MIRROWEN_FIELDS(CullingComponent::Definition,
                FIELD(0, m_layerName))

MIRROWEN_FIELDS(ViewPortalComponent::Definition,
                FIELD(0, m_entranceOffset),
                FIELD(1, m_scaleShrink))

}  // namespace mirrowen
