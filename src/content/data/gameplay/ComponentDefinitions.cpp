/*
 * Lists the component types that an item definition may hold, each with the number that stands for
 * it. GameEntityDefinition names this union for its list of components, whose elements are
 * references to a common base, so the number is what says which concrete type an element has. An
 * entry takes the nested Definition of a component, which holds the data from the content, and not
 * the component class around it. The six component headers are included because an entry needs the
 * full class to name its Definition.
 */
#include "content/data/gameplay/ComponentDefinitions.h"

#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {

// No number appears twice, and they rise with gaps: 5 is followed by 7, and 22 by 33. A gap does
// no harm, as an entry carries its own number and not its place in the list. Two types may look
// the same but for this number: the definitions of LiveOpItemComponent and LiveOpBoardIdComponent
// both have a single field, 0, of the same type, and differ here as 21 and 91. A new component
// needs an entry here, its header above and a field table of its own, as in
// BoardBehaviourComponents.cpp. Entry 0 is the base itself.
MIRROWEN_UNION(EcsComponentDefinitionInheritance,
               {&AbstractComponentDefinition::Record, 0},
               {&ViewTemplateComponent::Definition::Record, 2},
               {&ViewEntityComponent::Definition::Record, 3},
               {&MatchableComponent::Definition::Record, 4},
               {&GridOccupierComponent::Definition::Record, 5},
               {&DepthComponent::Definition::Record, 7},
               {&BlockerComponent::Definition::Record, 8},
               {&SelectableComponent::Definition::Record, 9},
               {&ActivationMethodComponent::Definition::Record, 10},
               {&DraggableComponent::Definition::Record, 11},
               {&GeneratorPassive::Definition::Record, 12},
               {&HealthComponent::Definition::Record, 13},
               {&GeneratorTemporary::Definition::Record, 14},
               {&GeneratorGlobalSpawnList::Definition::Record, 15},
               {&CollectableComponent::Definition::Record, 16},
               {&GeneratorBuffer::Definition::Record, 17},
               {&GeneratorSpawnList::Definition::Record, 18},
               {&GeneratorComponent::Definition::Record, 20},
               {&LiveOpItemComponent::Definition::Record, 21},
               {&LinkedEntitiesComponent::Definition::Record, 22},
               {&CounterComponent::Definition::Record, 33},
               {&BoosterComponent::Definition::Record, 36},
               {&CullingComponent::Definition::Record, 42},
               {&PowerupComponent::Definition::Record, 45},
               {&FollowAttachComponent::Definition::Record, 47},
               {&ExpansionComponent::Definition::Record, 54},
               {&PortalComponent::Definition::Record, 55},
               {&ViewPortalComponent::Definition::Record, 56},
               {&IgnoreImpulseComponent::Definition::Record, 57},
               {&PowerupSequenceComponent::Definition::Record, 60},
               {&CollectionSequenceComponent::Definition::Record, 62},
               {&RewardComponent::Definition::Record, 67},
               {&SellableComponent::Definition::Record, 68},
               {&BonusItemComponent::Definition::Record, 69},
               {&TimerLockComponent::Definition::Record, 70},
               {&SpriteChooserComponent::Definition::Record, 71},
               {&CustomerTargetComponent::Definition::Record, 72},
               {&RetireComponent::Definition::Record, 73},
               {&BonusItemSpawnerComponent::Definition::Record, 74},
               {&StoreProductComponent::Definition::Record, 75},
               {&SellConditionComponent::Definition::Record, 76},
               {&ChoiceChestComponent::Definition::Record, 77},
               {&ConsumeComponent::Definition::Record, 78},
               {&DestroyOnActivationComponent::Definition::Record, 79},
               {&QueueComponent::Definition::Record, 80},
               {&SpawnOnDeathComponent::Definition::Record, 81},
               {&ActivationLimitComponent::Definition::Record, 82},
               {&BoosterTargetActivate::Definition::Record, 83},
               {&BoosterTypeComponent::Definition::Record, 84},
               {&IgnoreTapGeneratorHint::Definition::Record, 85},
               {&Lvl1Output::Definition::Record, 86},
               {&ChestSpawnWarningComponent::Definition::Record, 90},
               {&LiveOpBoardIdComponent::Definition::Record, 91})

}  // namespace mirrowen
