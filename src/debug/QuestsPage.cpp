#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/quests/QuestContent.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/QuestFeatures.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CustomerAndQuestRecords.h"

namespace mirrowen {

static void list(DebugPage& page, const std::string& prefix, const std::vector<Ref<Quest>>& quests) {
  for (size_t i = 0; i < quests.size(); ++i) {
    const Ref<Quest> quest = quests[i];
    page.show(quest->definition().id(), quest->GetDescription());
    page.number(prefix + std::to_string(i + 1), quest->progress(), [quest](int64_t progress) {
      quest->AddProgress(int32_t(progress) - quest->progress());
    });
  }
}

static void dailyQuests(DebugPage& page) {
  auto* daily = Injection::Get<DailyQuestManager>();
  if (!daily || daily->quests().empty()) return;
  page.heading("Quests of the day");
  list(page, "Quest", daily->quests());
  page.action("NewQuests", [daily] { daily->BeginDay(); });
  page.number("StreakDays", daily->streak().GetDays(daily->GetDaySet()), [daily](int64_t days) {
    DailyQuestModelDto& progress = Injection::Need<PlayerModel>().dailyQuest.edit();
    progress.m_streakStartDay = daily->GetDaySet() - int32_t(days);
    progress.m_lastCompletedDay = daily->GetDaySet() - 1;
    progress.m_timesLooped = 0;
    daily->onChange.raise();
  });
  const auto* progress = Injection::Need<PlayerModel>().dailyQuest.record();
  page.number("LastClaimedMilestone", progress->m_lastClaimedMilestone, [daily](int64_t days) {
    Injection::Need<PlayerModel>().dailyQuest.edit().m_lastClaimedMilestone = int32_t(days);
    daily->onChange.raise();
  });
}

void questsPage(DebugPage& page) {
  dailyQuests(page);
  const auto* liveOps = Injection::Get<LiveOpsManager>();
  for (const Ref<LiveOpEvent>& event : liveOps ? liveOps->runningEvents() : std::vector<Ref<LiveOpEvent>>()) {
    for (const Ref<AbstractLiveOpFeature>& feature : event->features().all()) {
      const auto* quests = dynamic_cast<const QuestsLiveOpFeature*>(feature.get());
      if (!quests) continue;
      const bool isDaily = dynamic_cast<const DailyQuestsLiveOpFeature*>(quests);
      page.heading(isDaily ? "Quests of the event's day" : "Quests of the season");
      list(page, isDaily ? "EventQuest" : "SeasonQuest", quests->quests());
    }
  }
}

}  // namespace mirrowen
