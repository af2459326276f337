/*
 * Gives the tutorial trigger classes their stored layout and gathers them into one family.
 * MIRROWEN_FIELDS builds a class's static Record from its list of slots and members, and the union
 * at the end pairs that Record with a number. A new trigger needs both: without the field list its
 * Record is declared but never defined and the program does not link, and without a union entry
 * the family does not know the class. The includes bring in row classes that the header only
 * forward-declares, because the type of a reference field takes the address of the row class's
 * Record.
 */
#include "content/data/tutorials/TutorialTriggers.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The root has no fields but still gets a table, an empty one, which MIRROWEN_NO_TABLE would leave
// out. Its constructor is protected, so its Record carries no creator, although the union lists it
// as 0. In the lists below, members stand in class order while slots need not rise: the currency
// trigger keeps m_currency in slot 3, m_logic in 2 and m_value in 1. Renumbering them to look tidy
// would make stored values land in the wrong members. A new field takes a slot still free in its
// class, and a new class a number still free in the union.
MIRROWEN_FIELDS(TutorialTriggerDefinition)

MIRROWEN_FIELDS(BoardItemTutorialTriggerDefinition,
                FIELD(1, m_targets),
                FIELD(2, m_requiredBoardSpaces),
                FIELD(3, m_ignoreBlockedStatus))

MIRROWEN_FIELDS(CustomerOrderStartedTutorialTriggerDefinition, FIELD(1, m_customer))

MIRROWEN_FIELDS(DeeplinkTutorialTriggerDefinition, FIELD(1, m_type))

MIRROWEN_FIELDS(EntrypointTutorialTriggerDefinition, FIELD(1, m_referenceObject))

MIRROWEN_FIELDS(FeatureTutorialTriggerDefinition, FIELD(1, m_feature), FIELD(2, m_featureActive))

MIRROWEN_FIELDS(GeneratorCooldownTutorialTriggerDefinition,
                FIELD(1, m_targets),
                FIELD(2, m_checkForBuffer),
                FIELD(3, m_waitForHint))

MIRROWEN_FIELDS(LiveOpBoardNotSeenTutorialTriggerDefinition, FIELD(1, m_eventId), FIELD(2, m_sessionCount))

MIRROWEN_FIELDS(CurrencyTutorialTriggerDefinition, FIELD(3, m_currency), FIELD(2, m_logic), FIELD(1, m_value))

MIRROWEN_FIELDS(QueuedItemTutorialTriggerDefinition, FIELD(1, m_target), FIELD(2, m_minCount))

MIRROWEN_FIELDS(AdsTutorialTriggerDefinition, FIELD(1, m_productRef))

MIRROWEN_FIELDS(LiveOpDeeplinkTutorialTriggerDefinition, FIELD(1, m_eventId))

MIRROWEN_FIELDS(CustomerOrderReadyTutorialTriggerDefinition, FIELD(1, m_boardDef))

MIRROWEN_FIELDS(HasShopItemTriggerDefinition,
                FIELD(1, m_shopItem),
                FIELD(2, m_requiresMultipleVariants),
                FIELD(3, m_negate))

MIRROWEN_FIELDS(BoardOpenTriggerDefinition, FIELD(2, m_negate), FIELD(1, m_boardDefinition))

MIRROWEN_FIELDS(BoardHasCustomerTriggerDefinition, FIELD(1, m_referenceObject))

MIRROWEN_FIELDS(OrderReadyTutorialTriggerDefinition, FIELD(1, m_rewardSource))

MIRROWEN_FIELDS(TutorialIsCompletedTriggerDefinition, FIELD(1, m_referenceObject))

MIRROWEN_FIELDS(SocialProfileActiveTriggerDefinition, FIELD(1, m_negateLogic))

MIRROWEN_FIELDS(PopupOpenTriggerDefinition,
                FIELD(1, m_popupName),
                FIELD(2, m_popupMustBeOnTop),
                FIELD(3, m_shouldUseNonPopupLayer),
                FIELD(4, m_uiLayer))

MIRROWEN_FIELDS(LiveOpRewardReadyTriggerDefinition, FIELD(1, m_eventId))

MIRROWEN_FIELDS(StoreInitialisedTriggerDefinition)

MIRROWEN_FIELDS(BoardFullTriggerDefinition, FIELD(1, m_boardDef), FIELD(2, m_playerLevel))

MIRROWEN_FIELDS(StorageItemTriggerDefinition, FIELD(1, m_itemsInStorage), FIELD(2, m_playerLevel))

MIRROWEN_FIELDS(CollectionSameCardTwiceTriggerDefinition)

MIRROWEN_FIELDS(MapMultipleUpgradeUnlockTriggerDefinition, FIELD(1, m_potentialUpgrades))

MIRROWEN_UNION(TutorialTriggerDefinitionInheritance,
               {&TutorialTriggerDefinition::Record, 0},
               {&BoardItemTutorialTriggerDefinition::Record, 1},
               {&CustomerOrderStartedTutorialTriggerDefinition::Record, 2},
               {&DeeplinkTutorialTriggerDefinition::Record, 3},
               {&EntrypointTutorialTriggerDefinition::Record, 4},
               {&FeatureTutorialTriggerDefinition::Record, 5},
               {&GeneratorCooldownTutorialTriggerDefinition::Record, 6},
               {&LiveOpBoardNotSeenTutorialTriggerDefinition::Record, 7},
               {&CurrencyTutorialTriggerDefinition::Record, 8},
               {&QueuedItemTutorialTriggerDefinition::Record, 9},
               {&AdsTutorialTriggerDefinition::Record, 10},
               {&LiveOpDeeplinkTutorialTriggerDefinition::Record, 11},
               {&CustomerOrderReadyTutorialTriggerDefinition::Record, 12},
               {&HasShopItemTriggerDefinition::Record, 13},
               {&BoardOpenTriggerDefinition::Record, 14},
               {&BoardHasCustomerTriggerDefinition::Record, 15},
               {&OrderReadyTutorialTriggerDefinition::Record, 16},
               {&TutorialIsCompletedTriggerDefinition::Record, 17},
               {&SocialProfileActiveTriggerDefinition::Record, 18},
               {&PopupOpenTriggerDefinition::Record, 19},
               {&LiveOpRewardReadyTriggerDefinition::Record, 20},
               {&StoreInitialisedTriggerDefinition::Record, 21},
               {&BoardFullTriggerDefinition::Record, 22},
               {&StorageItemTriggerDefinition::Record, 23},
               {&CollectionSameCardTwiceTriggerDefinition::Record, 24},
               {&MapMultipleUpgradeUnlockTriggerDefinition::Record, 25})

}  // namespace mirrowen
