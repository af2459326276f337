/*
 * Joins all the condition kinds into one table, so that a list of DataCondition references can
 * hold objects of different classes. A stored id picks the record of the exact class, and that
 * record's own field numbers, set in the .cpp file of its group, then fill the members. The table
 * takes the address of each class's Record, so every header that declares a listed kind has to be
 * included here. GroupCondition closes the circle: its list uses this same table, which lets a
 * group hold further groups to any depth.
 */
#include "content/data/conditions/DataCondition.h"

#include "content/data/conditions/BoardAndOrderConditions.h"
#include "content/data/conditions/ContentConditions.h"
#include "content/data/conditions/DateConditions.h"
#include "content/data/conditions/DeviceConditions.h"
#include "content/data/conditions/LeaderboardConditions.h"
#include "content/data/conditions/LiveOpConditions.h"
#include "content/data/conditions/MetaConditions.h"
#include "content/data/conditions/PlayerConditions.h"
#include "content/data/conditions/StoreConditions.h"
#include "content/data/conditions/StoreSpendOverTime.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The base has no fields of its own, so whatever a condition asks is in its subclass.
// GroupCondition can name DataConditionInheritance before its definition because the header
// declares it extern. In the union each class has its own id, even below another listed class:
// iOSCondition is 3 and iOSDeviceGenerationCondition, derived from it, is 5. A group under id 9
// could thus hold a PlayerLevelCondition under 100 and a second group under 9. A new kind needs
// its include, its fields and an id not used before; changing an existing id would make stored
// content come up as another class.
MIRROWEN_FIELDS(DataCondition)

MIRROWEN_FIELDS(GroupCondition, FIELD(1, m_logic), FIELD(2, m_conditions).of(DataConditionInheritance))

// 104, 124 and 125 belonged to kinds that are gone: never give them to others.
MIRROWEN_UNION(DataConditionInheritance,
               {&DataCondition::Record, 0},
               {&DeviceCondition::Record, 1},
               {&OSCondition::Record, 2},
               {&iOSCondition::Record, 3},
               {&AndroidCondition::Record, 4},
               {&iOSDeviceGenerationCondition::Record, 5},
               {&DeviceNameCondition::Record, 6},
               {&DeviceModelCondition::Record, 7},
               {&ScreenHasSafeAreaCondition::Record, 8},
               {&GroupCondition::Record, 9},
               {&AppVersionCondition::Record, 10},
               {&AttTrackingStatusCondition::Record, 11},
               {&DeviceSystemMemoryCondition::Record, 12},
               {&PlayerLevelCondition::Record, 100},
               {&StoryProgressionCondition::Record, 101},
               {&NewPlayerCondition::Record, 102},
               {&PlayerInstallVersionCondition::Record, 103},
               {&FeatureCondition::Record, 105},
               {&IdentityLinkedCondition::Record, 106},
               {&MergePathItemOnBoardCondition::Record, 107},
               {&SelectedItemIsHighestLevelCondition::Record, 108},
               {&CustomerOrderCompletedCondition::Record, 109},
               {&ABTestCondition::Record, 110},
               {&EndOfContentCondition::Record, 111},
               {&LiveOpRunningCondition::Record, 112},
               {&CustomerOrderStartedCondition::Record, 113},
               {&IdentifiedVariableCondition::Record, 114},
               {&HasSeasonPassPremiumCondition::Record, 115},
               {&HasPlayedLiveOpCondition::Record, 116},
               {&HasSeasonPassPlusPremiumCondition::Record, 117},
               {&PlayerValueToDateCondition::Record, 118},
               {&CustomerOrderSlotEnteredCooldownCondition::Record, 119},
               {&CustomerOrderSlotPopulatedCondition::Record, 120},
               {&PlayerDaysSincePaymentCondition::Record, 121},
               {&PlayerDaysSinceInstallCondition::Record, 122},
               {&LiveOpProgressCondition::Record, 123},
               {&LeaderboardRankCondition::Record, 126},
               {&PreviousLeaderboardRankCondition::Record, 127},
               {&PreviousLeaderboardLeagueCondition::Record, 128},
               {&EnergyChaserTriggerCondition::Record, 129},
               {&PlayerTimeSinceLastSession::Record, 130},
               {&HasMetaUpgradeCondition::Record, 131},
               {&NumberOfTimesPlayedLopOpCondition::Record, 132},
               {&LiveOpCompletionRateCondition::Record, 133},
               {&LiveOpAllShopUpgradesPurchasedCondition::Record, 134},
               {&TutorialCompletedCondition::Record, 135},
               {&DailyQuestStreakLengthCondition::Record, 136},
               {&DailyQuestStreakFulfilledCondition::Record, 137},
               {&CurrentDateCondition::Record, 200},
               {&DurationCondition::Record, 201},
               {&ChangedLanguageCondition::Record, 202},
               {&CurrentDateRangeCondition::Record, 203},
               {&LiveOpDurationCondition::Record, 204},
               {&AbstractStoreCondition::Record, 300},
               {&StoreProductCondition::Record, 301},
               {&StoreOfferCondition::Record, 302},
               {&StoreSpendOverTime::Record, 310},
               {&SegmentCondition::Record, 400})

}  // namespace mirrowen
