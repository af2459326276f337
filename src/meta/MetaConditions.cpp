/*
 * Answers the conditions about bought upgrades, completed tutorials and the daily quest streak.
 * addMetaConditions registers one function for each kind with the resolver. These functions keep
 * nothing between calls: they fetch the manager, the player and the settings anew each time. If
 * one of those is absent the answer is false, even for a condition that is negated.
 */
#include "content/data/conditions/MetaConditions.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "meta/story/ItemShopManager.h"
#include "save/IPlayerModel.h"
#include "state/DailyUtil.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static bool resolveUpgrades(const HasMetaUpgradeCondition& condition) {
  const ItemShopManager* shop = Injection::Get<ItemShopManager>();
  if (!shop) return false;
  // A reference that leads to no item counts as not bought: it makes AllOf fail and lets NoneOf
  // pass.
  const auto isPurchased = [shop](const VeskItemReference<ShopItemDefinition>& item) {
    return item.value() && shop->IsItemPurchased(*item.value());
  };
  // With an empty list AnyOf is false, while AllOf and NoneOf are true.
  switch (condition.m_logic) {
    case ConditionLogic::AnyOf:
      return std::ranges::any_of(condition.m_itemList, isPurchased);
    case ConditionLogic::AllOf:
      return std::ranges::all_of(condition.m_itemList, isPurchased);
    case ConditionLogic::NoneOf:
      return std::ranges::none_of(condition.m_itemList, isPurchased);
  }
  Log::Error("[HasMetaUpgradeCondition] Unexpected value for logic " +
             std::to_string(int32_t(condition.m_logic)));
  return false;
}

static const DailyQuestSettingsDefinition* questSettings() {
  const SettingsDatabase* settings = CMS::settings();
  return settings ? settings->m_dailyQuestSettings.value() : nullptr;
}

// Counts the cycles from the day on which the streak began, so that day itself gives 0. If it
// began on day 17 and today is 20, the length is 3: a target of 3 is met, one of 4 is not.
static bool resolveStreakLength(const DailyQuestStreakLengthCondition& condition) {
  const IPlayerModel* player = Injection::Get<IPlayerModel>();
  const DailyQuestSettingsDefinition* settings = questSettings();
  if (!player || !settings) return false;
  const int64_t today = DailyUtil::CalculateCyclesSinceOrigin(settings->m_refreshSchedule.value());
  const int32_t first = player->DailyQuestStreakStartDay();  // 0 before there was any
  // A start day that lies ahead of today gives 0 and not a negative length. A target of 0 is met
  // even without a streak.
  return (first > 0 ? std::max<int64_t>(today - first, 0) : 0) >= condition.m_targetStreakLength;
}

static bool resolveStreakFulfilled(const DailyQuestStreakFulfilledCondition& condition) {
  const IPlayerModel* player = Injection::Get<IPlayerModel>();
  const DailyQuestSettingsDefinition* settings = questSettings();
  if (!player || !settings) return false;
  const bool isFulfilled = player->DailyQuestsCompletedToday() >= settings->m_questsPerDayForStreak;
  // The inequality turns the answer round when the condition is negated. With 3 quests needed and
  // 3 done it is true, or false if negated.
  return isFulfilled != condition.m_negateLogic;
}

void addMetaConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<HasMetaUpgradeCondition>(resolveUpgrades);
  resolver.AddResolver<TutorialCompletedCondition>([](const TutorialCompletedCondition& condition) {
    const ITutorialManager* manager = Injection::Get<ITutorialManager>();
    const TutorialIdentifier* tutorial = condition.m_tutorial.value();
    // The comparison binds tighter than the conjunctions, so negation affects only the tutorial's
    // state and not a missing manager or identifier.
    return manager && tutorial && manager->IsTutorialCompleted(CmsId(*tutorial)) != condition.m_negateLogic;
  });
  resolver.AddResolver<DailyQuestStreakLengthCondition>(resolveStreakLength);
  resolver.AddResolver<DailyQuestStreakFulfilledCondition>(resolveStreakFulfilled);
}

}  // namespace mirrowen
