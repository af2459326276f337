/*
 * Lists the kinds of component that a live event can carry, each under its own number, and numbers
 * the fields of the components for phase rewards, character texts and the info popup. The other
 * kinds have their fields numbered next to their own classes and are only named here. The union
 * needs the full class of each kind to reach its Record. The headers for goal tracking and content
 * components themselves include this file's header, so the list stands in the .cpp, where it can
 * include them without a circle.
 */
#include "content/data/liveops/LiveOpEventComponents.h"

#include "content/data/liveops/GoalTrackerComponents.h"
#include "content/data/liveops/LiveOpCharacterTexts.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/liveops/RewardOverrideComponents.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Both base classes have no fields, yet both appear in the union, as 0 and 21. The union's numbers
// have gaps, with 5 to 9 and 12 naming nothing, so a position in the list is not a number:
// LiveOpTutorialsComponent stands sixth but is 10. Give a new component a number of its own, and
// leave the numbers of the others as they are.
MIRROWEN_FIELDS(AbstractLiveOpComponentDefinition)

MIRROWEN_FIELDS(AbstractLiveOpDataComponentDefinition)

MIRROWEN_UNION(AbstractLiveOpComponentDefinitionInheritance,
               {&AbstractLiveOpComponentDefinition::Record, 0},
               {&AssetPackageLiveOpComponent::Record, 1},
               {&MetaItemPreviewPopupReferenceComponent::Record, 2},
               {&RewardOverrideComponent::Record, 3},
               {&LiveOpCutscenesComponent::Record, 4},
               {&LiveOpTutorialsComponent::Record, 10},
               {&LiveOpStartingPhaseRewardComponent::Record, 11},
               {&UICharacterTextLiveOpComponent::Record, 13},
               {&InfoPopupLiveopComponent::Record, 14},
               {&GoalTrackerLiveOpComponent::Record, 15},
               {&GoalTrackerProgressFlyItemIndicatorComponent::Record, 16},
               {&GoalTrackerProgressQuestTooltipIndicatorComponent::Record, 17},
               {&GoalStringFormatLiveOpComponent::Record, 18},
               {&DynamicCharacterLiveOpComponent::Record, 19},
               {&LiveOpNotificationComponent::Record, 20},
               {&AbstractLiveOpDataComponentDefinition::Record, 21},
               {&LiveOpCompletedPhaseRewardComponent::Record, 22},
               {&CoreBackgroundOverrideComponent::Record, 23},
               {&SecondBoardLiveOpComponent::Record, 24},
               {&RewardModifiersLiveOpComponent::Record, 25},
               {&LiveOpItemDefinitionsComponent::Record, 26},
               {&LeaderboardDataComponent::Record, 27},
               {&LiveOpInjectionInterfaceComponent::Record, 28},
               {&LiveOpExtraAssetsDataComponent::Record, 29})

MIRROWEN_FIELDS(LiveOpStartingPhaseRewardComponent,
                FIELD(1, m_rewardDefinition),
                FIELD(2, m_rewardOnPhaseComplete))

MIRROWEN_FIELDS(LiveOpCompletedPhaseRewardComponent, FIELD(1, m_rewardDefinition))

MIRROWEN_FIELDS(UICharacterTextLiveOpComponent,
                FIELD(1, m_foreshadowingText),
                FIELD(2, m_launchText),
                FIELD(3, m_textOptions))

MIRROWEN_FIELDS(InfoPopupLiveopComponent, FIELD(2, m_skinnedInfoPopup))

}  // namespace mirrowen
