/*
 * Sets the stored form of the components that decide when an item fires and how often. The area,
 * effect and booster type are held as base classes, so their fields name the union that lists the
 * concrete ones.
 */
#include "content/data/gameplay/TriggerAndActivationComponents.h"

#include "content/data/gameplay/BoardEffects.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Number 8 is left open between the area and the effect; the numbers need not be continuous.
// Components that are mere flags, such as BoosterComponent, still get an entry with an empty list.
MIRROWEN_FIELDS(PowerupComponent::Definition,
                FIELD(0, m_triggerOnSpawn),
                FIELD(1, m_triggerOnSelection),
                FIELD(2, m_triggerOnMatch),
                FIELD(3, m_triggerOnHit),
                FIELD(4, m_triggerOnCollection),
                FIELD(5, m_triggerOnDeath),
                FIELD(6, m_diesOnTrigger),
                FIELD(7, m_area).of(BoardAreaInheritance),
                FIELD(9, m_effect).of(AbstractBoardEffectInheritance))

MIRROWEN_FIELDS(ActivationMethodComponent::Definition, FIELD(0, m_triggerOnTap))
MIRROWEN_FIELDS(CounterComponent::Definition, FIELD(0, m_triggerCount))
MIRROWEN_FIELDS(DestroyOnActivationComponent::Definition)
MIRROWEN_FIELDS(BoosterComponent::Definition)
MIRROWEN_FIELDS(BoosterTypeComponent::Definition, FIELD(0, m_config).of(BoosterTypeDefinitionInheritance))
MIRROWEN_FIELDS(BoosterTargetActivate::Definition)
MIRROWEN_FIELDS(ActivationLimitComponent::Definition, FIELD(0, m_maxActivations))

}  // namespace mirrowen
