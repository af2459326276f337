/*
 * Binds the members of the tutorial commands that change the game to numbered fields. A command
 * with an empty list carries no data: its kind alone says what to do. The items for the reward
 * queue differ in kind and go through LevelLayoutItemInheritance, while the other fields are plain
 * values, rows or a single reward.
 */
#include "content/data/tutorials/TutorialGameCommands.h"

#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/settings/TipJarTimerDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Refers to the next tutorial by its row, so the tutorial is not stored inside the command.
MIRROWEN_FIELDS(TutorialCommandTutorial, FIELD(1, m_nextTutorial))

MIRROWEN_FIELDS(TutorialCommandSetTutorialCompleted, FIELD(1, m_tutorialToComplete))

MIRROWEN_FIELDS(TutorialCommandNotificationsPermission)

MIRROWEN_FIELDS(TutorialCommandNotificationsPermissionPrompt)

MIRROWEN_FIELDS(TutorialCommandEnsureCurrencyBalance, FIELD(1, m_currency), FIELD(2, m_balance))

MIRROWEN_FIELDS(TutorialCommandSetTipJar, FIELD(1, m_tipJar))

MIRROWEN_FIELDS(TutorialCommandForceFeedTheDogReady)

MIRROWEN_FIELDS(TutorialCommandAddToRewardQueue,
                FIELD(3, m_logic),
                FIELD(1, m_items).of(LevelLayoutItemInheritance))

MIRROWEN_FIELDS(TutorialCommandApplyReward, FIELD(1, m_rewardToApply), FIELD(2, m_showRewardUIFlow))

MIRROWEN_FIELDS(TutorialCommandPrestigeCardTutorialPack)

MIRROWEN_FIELDS(TutorialCommandRestrictLiveOpPopups, FIELD(1, m_allowedLiveOps))

MIRROWEN_FIELDS(TutorialCommandMarkAllCollectionAlbumsAsSeen)

}  // namespace mirrowen
