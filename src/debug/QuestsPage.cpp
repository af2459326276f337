/*
 * Shows the quests of the day, of running events and of the season, and lets their progress,
 * streak and day be changed. questsPage writes the daily ones first, then goes through the running
 * events, whose quest features are told apart by their type. Both ways end in list, which writes
 * the quests and a button to complete them together. writeDay steers an event's day through one
 * field, dayForTesting, and refreshes after each change.
 */
#include <algorithm>
#include <optional>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/quests/QuestContent.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CustomerAndQuestRecords.h"

namespace mirrowen {
namespace {

DailyQuestManager& daily() { return Injection::Need<DailyQuestManager>(); }

void list(DebugPage& page, const std::string& prefix, const std::vector<Ref<Quest>>& quests) {
  for (size_t i = 0; i < quests.size(); ++i) {
    const Ref<Quest> quest = quests[i];
    page.show(quest->definition().id(),
              quest->GetDescription() + " (0 to " + std::to_string(quest->target()) + ")");
    page.number(prefix + std::to_string(i + 1), quest->progress(), [quest](int64_t progress) {
      // AddProgress takes a difference, so the wanted value is first held between 0 and the target
      // and the present progress is taken off. At 3 of 10, entering 25 adds 7, and entering 1 adds
      // -2. The clamp comes before the narrowing to 32 bits, so a very large number can't wrap
      // round.
      quest->AddProgress(int32_t(std::clamp<int64_t>(progress, 0, quest->target())) - quest->progress());
    });
  }
  page.action("Complete" + prefix + "s", [quests] {
    for (const Ref<Quest>& quest : quests) quest->AddProgress(quest->target() - quest->progress());
  });
}

void dailyQuests(DebugPage& page) {
  // The manager is checked before daily() is called, as daily() needs it to be there.
  if (!Injection::Get<DailyQuestManager>() || daily().quests().empty()) return;
  page.heading("Quests of the day");
  list(page, "Quest", daily().quests());
  page.action("NewQuests", [] { daily().BeginDay(); });
  page.number("SetDailyQuestStreak", daily().streak().GetDays(daily().GetDaySet()), [](int64_t days) {
    DailyQuestModelDto& progress = Injection::Need<PlayerModel>().dailyQuest.edit();
    // Moves the start back by the wanted length and marks yesterday as completed, so the streak
    // reaches up to today without today's quests being done. On day 20, a streak of 5 starts on
    // day 15 and was last completed on day 19.
    progress.m_streakStartDay = daily().GetDaySet() - int32_t(days);
    progress.m_lastCompletedDay = daily().GetDaySet() - 1;
    progress.m_timesLooped = 0;
    // Raised after the fields are set, so listeners see the finished change.
    daily().onChange.raise();
  });
  const DailyQuestModelDto& saved = Injection::Need<PlayerModel>().dailyQuest.saved();
  page.number("SetDailyQuestLastClaimedMilestone", saved.m_lastClaimedMilestone, [](int64_t days) {
    Injection::Need<PlayerModel>().dailyQuest.edit().m_lastClaimedMilestone = int32_t(days);
    daily().onChange.raise();
  });
}

// Without a valid date no day begins, and none ends.
void writeDay(DebugPage& page,
              const Weak<DailyQuestsLiveOpFeature>& quests,
              const Weak<SeasonPassLiveOpFeature>& season) {
  // The callbacks below all go through this. It stores the day, or nothing for the real one, and
  // then refreshes through the season pass if the event has one, otherwise through the quests
  // themselves.
  const auto set = [quests, season](std::optional<int32_t> day) {
    if (!quests) return;
    quests->dayForTesting = day;
    season ? season->SetQuestRefresh() : void(quests->Refresh());
  };
  const std::optional<int32_t> day = quests->dayForTesting;
  // Both flags and the number write the same field, where -1 stands for an invalid date. Switching
  // either flag off therefore clears whatever day was forced, and switching this one on begins at
  // day 1.
  page.flag(
      "UseDayOverwrite", day && day != -1, [set](bool isOn) { set(isOn ? std::optional(1) : std::nullopt); });
  page.number("SetCurrentQuestDay", quests->today(), [set](int64_t chosen) { set(int32_t(chosen)); });
  page.flag(
      "ForceInvalidDate", day == -1, [set](bool isOn) { set(isOn ? std::optional(-1) : std::nullopt); });
}

void eventQuests(DebugPage& page, const LiveOpEvent& event) {
  for (const Ref<AbstractLiveOpFeature>& feature : event.features().all()) {
    // Features that aren't about quests are skipped here. The second cast then picks out the daily
    // kind, which alone gets the controls for the day.
    auto* quests = dynamic_cast<QuestsLiveOpFeature*>(feature.get());
    if (!quests) continue;
    auto* ofDay = dynamic_cast<DailyQuestsLiveOpFeature*>(quests);
    page.heading(ofDay ? "Quests of the event's day" : "Quests of the season");
    if (ofDay) {
      // Full days since the start, with the fraction cut off: 2.75 days show as 2.
      page.show("CurrentDayUsingRealTime",
                std::to_string(int64_t((LiveOpUtil::now() - event.GetStartDate()).totalDays())));
      writeDay(page, Weak(ofDay), Weak(event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>()));
    }
    list(page, ofDay ? "EventQuest" : "SeasonQuest", quests->quests());
    page.action(ofDay ? "RefreshEventQuests" : "RefreshSeasonQuests", [quests = Weak(quests)] {
      if (quests) quests->Refresh();
    });
  }
}

}  // namespace

void questsPage(DebugPage& page) {
  dailyQuests(page);
  const auto* liveOps = Injection::Get<LiveOpsManager>();
  if (!liveOps) return;
  for (const Ref<LiveOpEvent>& event : liveOps->runningEvents()) eventQuests(page, *event);
  if (page.options.empty()) page.heading("There are no quests now.");
}

}  // namespace mirrowen
