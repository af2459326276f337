/*
 * Turns quests into analytics events and hands them to track(). A single quest becomes one event
 * with its requirements, its live event and the currencies it pays, while quests of the day go out
 * together with one entry apiece. Requirements come from the targets of the quest's trackers,
 * looked up in the merge model where there is one.
 */
#include "meta/quests/QuestTracking.h"

#include <algorithm>

#include "board/items/GameMergeModel.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/quests/QuestContent.h"
#include "economy/CurrencyName.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpEvent.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/GameplayTracker.h"
#include "meta/quests/Quest.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

static QuestTrackerData requirement(const std::string& tracker, const GameEntityDefinition& item) {
  QuestTrackerData data{tracker, GetItemTypeForEntity(item), {}, 0};
  const auto* merging = Injection::Get<GameMergeModel>();
  // Without a merge model, or for an item on no path, the path stays empty and the level 0.
  if (const MergePath* path = merging ? merging->GetPath(item) : nullptr) {
    data.path = path->id();
    data.level = path->GetLevelNumber(item);
  }
  return data;
}

void trackQuest(const Quest& quest, const char* context, const ILiveOpEvent& event) {
  QuestEvent told;
  told.questId = quest.definition().id();
  told.context = context;
  told.amount = quest.target();
  for (const Ref<GameplayTracker>& tracker : quest.trackers()) {
    const std::string name = GetTrackerName(tracker->definition());
    for (const GameEntityDefinition* item : tracker->targets())
      if (item) told.requirements.push_back(requirement(name, *item));
    // A tracker without targets still gets a row with its name; one whose targets are all null
    // gets none.
    if (tracker->targets().empty()) told.requirements.push_back({name, {}, {}, 0});
  }
  told.eventId = event.eventDefinition().id();
  told.eventInstanceId = event.instanceId();
  // The type of the record decides, and whatever is not daily counts as seasonal, so such a quest
  // with the premium flag is told as "seasonal_premium". The record must not be null.
  told.questType = dynamic_cast<const DailyQuestDto*>(quest.record().get()) ? "daily" : "seasonal";
  if (quest.record()->m_isPremiumQuest) told.questType += "_premium";
  told.timesCompleted = quest.record()->m_timesCompleted;
  for (const Ref<RewardItem>& reward : quest.GetRewards()) {
    // Rewards other than currencies are left out of the list.
    const auto* currency = dynamic_cast<const IRewardItemCurrency*>(reward.get());
    if (currency) told.rewardList.Add(CurrencyName::FromEnum(currency->Currency()), reward->m_rewardAmount);
  }
  track(std::move(told));
}

void trackDailyQuests(const std::vector<Ref<Quest>>& quests, const char* context) {
  if (quests.empty()) return;
  const auto& list = Injection::Need<DailyQuestManager>();
  // The day set of the first quest stands for all of them, so the list must not mix sets.
  DailyQuestEvent told{quests[0]->record<DailyQuestDto>()->m_daySet, context, {}};
  for (const Ref<Quest>& quest : quests)
    told.quests.push_back(
        {std::to_string(list.GetQuestAnalyticsId(*quest)), quest->definition().id(), quest->target()});
  track(std::move(told));
}

}  // namespace mirrowen
