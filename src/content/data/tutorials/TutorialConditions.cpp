/*
 * Describes the conditions that tutorial steps wait for, as field lists and one union that numbers
 * their kinds. The logic condition makes a tree of them: its m_subconditions names the very union
 * that contains it, so a sequence can hold an "or" that holds a click. That union is defined last,
 * and the extern declaration in the header makes it known to the earlier list. Its numbers skip
 * from 6 to 8 and from 16 to 25, so they are not positions.
 */
#include "content/data/tutorials/TutorialConditions.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// An empty list means that the condition has no settings and its kind says everything, as with
// TutorialConditionNoPopUps or TutorialConditionBoardIsFull. The base is empty too but still has
// entry 0 in the union. Activate, consume and reward conditions each declare an m_activationCount
// of their own with number 1; they don't inherit it, so a change to one leaves the others as they
// are.
MIRROWEN_FIELDS(TutorialCondition)

MIRROWEN_FIELDS(TutorialConditionLogic,
                FIELD(1, m_subconditions).of(TutorialConditionInheritance),
                FIELD(3, m_conditionLogic))

MIRROWEN_FIELDS(TutorialConditionClicked, FIELD(1, m_objectKey), FIELD(2, m_buttonPath))

MIRROWEN_FIELDS(TutorialConditionMerge, FIELD(1, m_mergeCount))

MIRROWEN_FIELDS(TutorialConditionBoardOpen, FIELD(1, m_boardDefinition))

MIRROWEN_FIELDS(TutorialConditionActivate, FIELD(1, m_activationCount))

MIRROWEN_FIELDS(TutorialConditionPopupOpen, FIELD(1, m_optionalPopupName))

MIRROWEN_FIELDS(TutorialConditionCustomerSitting, FIELD(1, m_noCustomers))

MIRROWEN_FIELDS(TutorialConditionObjectActivity, FIELD(1, m_objectKey), FIELD(2, m_active))

MIRROWEN_FIELDS(TutorialConditionDelayTime, FIELD(1, m_delayTime))

MIRROWEN_FIELDS(TutorialConditionNoPopUps)

MIRROWEN_FIELDS(TutorialConditionNoCutscenes)

MIRROWEN_FIELDS(TutorialConditionSelect)

MIRROWEN_FIELDS(TutorialConditionStoragePutItem)

MIRROWEN_FIELDS(TutorialConditionStorageRetrieveItem)

MIRROWEN_FIELDS(TutorialConditionConsume, FIELD(1, m_activationCount))

MIRROWEN_FIELDS(TutorialConditionUpgradeActivated)

MIRROWEN_FIELDS(TutorialConditionUpgradeConfirmed)

MIRROWEN_FIELDS(TutorialConditionHoardedProgress, FIELD(1, m_amount))

MIRROWEN_FIELDS(TutorialConditionIsAndroid)

MIRROWEN_FIELDS(TutorialConditionNotificationsPopupCancelled)

MIRROWEN_FIELDS(TutorialConditionBoardHasCustomer, FIELD(1, m_referenceObject))

MIRROWEN_FIELDS(TutorialConditionBoardIsFull)

MIRROWEN_FIELDS(TutorialConditionRewardReceived, FIELD(1, m_activationCount))

MIRROWEN_UNION(TutorialConditionInheritance,
               {&TutorialCondition::Record, 0},
               {&TutorialConditionLogic::Record, 1},
               {&TutorialConditionClicked::Record, 2},
               {&TutorialConditionMerge::Record, 3},
               {&TutorialConditionBoardOpen::Record, 4},
               {&TutorialConditionActivate::Record, 5},
               {&TutorialConditionPopupOpen::Record, 6},
               {&TutorialConditionCustomerSitting::Record, 8},
               {&TutorialConditionObjectActivity::Record, 9},
               {&TutorialConditionDelayTime::Record, 10},
               {&TutorialConditionNoPopUps::Record, 11},
               {&TutorialConditionNoCutscenes::Record, 12},
               {&TutorialConditionSelect::Record, 13},
               {&TutorialConditionStoragePutItem::Record, 14},
               {&TutorialConditionStorageRetrieveItem::Record, 15},
               {&TutorialConditionConsume::Record, 16},
               {&TutorialConditionUpgradeActivated::Record, 25},
               {&TutorialConditionUpgradeConfirmed::Record, 26},
               {&TutorialConditionHoardedProgress::Record, 27},
               {&TutorialConditionIsAndroid::Record, 28},
               {&TutorialConditionNotificationsPopupCancelled::Record, 29},
               {&TutorialConditionBoardHasCustomer::Record, 30},
               {&TutorialConditionBoardIsFull::Record, 31},
               {&TutorialConditionRewardReceived::Record, 32})

}  // namespace mirrowen
