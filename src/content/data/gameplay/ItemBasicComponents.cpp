/*
 * Pairs the fields of the basic item components with numbers and works out an item's current
 * health on first use.
 */
#include "content/data/gameplay/ItemBasicComponents.h"

#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/ComponentDefinitions.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// These first five definitions have no fields: all that counts is whether an item has the
// component.
MIRROWEN_FIELDS(GridOccupierComponent::Definition)
MIRROWEN_FIELDS(MatchableComponent::Definition)
MIRROWEN_FIELDS(SelectableComponent::Definition)
MIRROWEN_FIELDS(DraggableComponent::Definition)
MIRROWEN_FIELDS(CollectableComponent::Definition)
MIRROWEN_FIELDS(BlockerComponent::Definition,
                FIELD(0, m_blockedComponents).idsOf(EcsComponentDefinitionInheritance))
MIRROWEN_FIELDS(HealthComponent::Definition, FIELD(0, m_startingHealth), FIELD(1, m_maxHealth))
MIRROWEN_FIELDS(DepthComponent::Definition, FIELD(0, m_layer), FIELD(1, m_offset))
MIRROWEN_FIELDS(ViewEntityComponent::Definition, FIELD(0, m_viewEntity))
MIRROWEN_FIELDS(ViewTemplateComponent::Definition, FIELD(0, m_template))

int32_t HealthComponent::currentHealth() const {
  // Filled on the first read and then kept, so a later change of startingHealth no longer shows
  // here. The method is const, so the field has to be mutable.
  if (!m_currentHealth) m_currentHealth = startingHealth();
  return *m_currentHealth;
}

}  // namespace mirrowen
