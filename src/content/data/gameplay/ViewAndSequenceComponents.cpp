/*
 * Sets the stored form of the components for an item's sequences, sprites, portals and movement.
 */
#include "content/data/gameplay/ViewAndSequenceComponents.h"

#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Both sequence components use the same two numbers for the same fields. SpriteChooserComponent
// lists none, because its index belongs to the component and not to the definition.
MIRROWEN_FIELDS(PowerupSequenceComponent::Definition,
                FIELD(0, m_sequenceEntity),
                FIELD(1, m_sequenceTemplate))

MIRROWEN_FIELDS(CollectionSequenceComponent::Definition,
                FIELD(0, m_sequenceEntity),
                FIELD(1, m_sequenceTemplate))

MIRROWEN_FIELDS(FollowAttachComponent::Definition)
MIRROWEN_FIELDS(SpriteChooserComponent::Definition)
MIRROWEN_FIELDS(PortalComponent::Definition, FIELD(0, m_function))
MIRROWEN_FIELDS(ViewPortalComponent::Definition, FIELD(0, m_entranceOffset), FIELD(1, m_scaleShrink))
MIRROWEN_FIELDS(CullingComponent::Definition, FIELD(0, m_layerName))
MIRROWEN_FIELDS(IgnoreImpulseComponent::Definition)

}  // namespace mirrowen
