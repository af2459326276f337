/*
 * Keeps the player's list of daily quests in step with the day, follows their progress and pays
 * for them. Refresh is at the centre: on activation and on each tick it compares the day of the
 * list with today, starts a new day through BeginDay and replaces quests whose event has ended.
 * m_quests holds the living quests, and save() copies their records into the player's data after
 * the list has changed. Claims count towards m_streak, which has gifts of its own. Initialize must
 * run before Refresh, or the saved list would look empty and be drawn anew.
 */
#include "meta/quests/DailyQuestManager.h"

#include <algorithm>

#include "board/RandomNumberGenerators.h"
#include "content/CMSService.h"
#include "content/data/conditions/LiveOpConditions.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "economy/RewardItemExtensions.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/IRewardPresenter.h"
#include "meta/MetaPriorityManager.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/quests/DailyQuestChains.h"
#include "meta/quests/DailyQuestScreens.h"
#include "meta/quests/Quest.h"
#include "meta/quests/QuestTracking.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "services/AnalyticsEvents.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/MomentScope.h"
#include "state/DailyUtil.h"
#include "state/TimeUtil.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

bool DailyQuestManager::IsEnabled() {
  return FeatureModel::IsFeatureActive(GameFeature::Meta_DailyQuests) && settings();
}

const DailyQuestSettingsDefinition* DailyQuestManager::settings() {
  return CMS::settings()->m_dailyQuestSettings.value();
}

// Goes through edit(), which has the data saved; code that only reads uses saved() instead.
static DailyQuestModelDto& record() { return Injection::Need<PlayerModel>().dailyQuest.edit(); }

void DailyQuestManager::Initialize() {
  // Activate may come more than once. A list that is already loaded is left alone, so its quests
  // don't get their handlers twice.
  if (!IsEnabled() || !m_quests.empty()) return;
  for (const Ref<DailyQuestDto>& quest : Injection::Need<PlayerModel>().dailyQuest.saved().m_quests) {
    add(Quest::Load(quest, CurrencyId::Coins));
  }
  // Until Refresh learns the day, that of the saved list is the latest one known.
  m_today = std::max(m_today, GetDaySet());
  // One that has come to ask for less was done unnoticed.
  const auto isDone = [](const Ref<Quest>& quest) { return quest->state() != QuestState::Active; };
  // The counter is only ever raised here. With two quests done and a counter of 1 it becomes 2.
  const auto done = int32_t(std::ranges::count_if(m_quests, isDone));
  if (done > GetNumberOfCompletedQuests()) record().m_questsCompletedToday = done;
  // What was booked before is gone.
  remind();
}

void DailyQuestManager::UnsubscribeFromEvents() {
  onChange.clear();
  onNewDay.clear();
}

void DailyQuestManager::Destroy() { m_quests.clear(); }

void DailyQuestManager::Activate() {
  Initialize();
  Refresh();
  auto& timers = Injection::Need<TimersManager>();
  timers.onTick.set(*this, [this] { Refresh(); });
  onChange.raise();
}

void DailyQuestManager::Deactivate() { Injection::Need<TimersManager>().onTick.remove(*this); }

// ---- Days

// At midnight he may be in the shop, or in the middle of a board or a lesson.
static bool isPlayerBusy() {
  // Without a priority manager he counts as free.
  const auto* priorities = Injection::Get<MetaPriorityManager>();
  return priorities && !priorities->IsQuiet();
}

void DailyQuestManager::Refresh() {
  if (!IsEnabled()) return;
  // A negative number means that the day isn't known. The list then stays as it is, and a later
  // tick looks again.
  const int32_t today = DailyUtil::CalculateCyclesSinceOrigin(settings()->m_refreshSchedule.value());
  if (today < 0) {  // only the server knows
    if (auto* time = IServiceManager::Find<IServerTimeService>()) (void)time->RefreshServerTime();
    return;
  }
  // A list that is ahead of today is taken back only when HasBegunSince agrees. Otherwise it is
  // kept, and nothing new is drawn until the day has caught up with it.
  if (GetDaySet() > today && DailyUtil::HasBegunSince(GetDaySet(), today)) returnTo(today);
  m_today = std::max(m_today, today);
  // Who has still to be paid for the last day is paid when he has time for it; also a gift of a streak that
  // is over.
  const bool isGiftDue =
      !m_quests.empty() && m_streak.IsOver(m_today) && m_streak.CanClaimNextMilestone(GetDaySet());
  // Waits only when there is something to be paid and the player is busy. The gift is asked for
  // separately, because GetBreadcrumbAmount counts one only if the day of the list has counted for
  // the streak.
  const bool mustWait = (GetBreadcrumbAmount() > 0 || isGiftDue) && isPlayerBusy();
  // A draw without any result leaves GetDaySet at -1, so it is m_lastDrawn that keeps such a day
  // from being drawn again at every tick.
  if (GetDaySet() < m_today && m_lastDrawn < m_today && !mustWait) BeginDay();
  replaceQuestsOfPastEvents();
}

// The clock had run ahead. The list that it brought is that of today.
void DailyQuestManager::returnTo(int32_t today) {
  // Before the loop, since GetDaySet reads the day from the quests and would give the new one
  // afterwards.
  m_streak.ReturnTo(today, GetDaySet());
  for (const Ref<Quest>& quest : m_quests) quest->record<DailyQuestDto>()->m_daySet = today;
  // m_lastDrawn has to go back, too. Left at 15 after a return to day 10, it would hold back every
  // new list until day 16.
  m_today = m_lastDrawn = today;
  save();
  onChange.raise();
}

void DailyQuestManager::BeginDay() {
  const MomentScope moment("GenerateNewDailyQuests", std::to_string(m_today));
  // This and the reason below are read first: takeMissedRewards turns complete quests into claimed
  // ones, and the list is emptied later.
  const std::string formerDay = std::to_string(GetDaySet());
  const bool isForQuests =
      std::ranges::any_of(m_quests, [](const auto& quest) { return quest->state() == QuestState::Complete; });
  const Rewards missed = RewardItemExtensions::GroupRewards(takeMissedRewards());
  Ref<MergerRewardUISequenceQueue> flight;
  if (!missed.empty()) {
    using Reason = RewardReasonDailyQuest;
    // The suffix keeps this grant apart from those of single quests: "41_autoclaimed" beside
    // "41_2".
    const ApplyRewardData grant(missed,
                                RewardContext::DailyQuest(),
                                isForQuests ? Reason::Quest() : Reason::Streak(),
                                formerDay + "_autoclaimed");
    flight =
        Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::UI).flight;
    if (flight) flight->LeavePacksClosed();
  }

  std::vector<const QuestDefinition*> before;
  // These pointers are only compared with those of newly drawn quests, so they needn't keep the
  // old quests alive.
  for (const Ref<Quest>& quest : m_quests) before.push_back(&quest->definition());
  m_quests.clear();
  m_lastDrawn = m_today;
  auto& random = Injection::Need<RandomNumberGenerators>().gameplay;
  for (const DailyQuestChainDefinition* chain : ExtractValues(settings()->m_dailyQuestChains)) {
    if (!chain) continue;
    std::vector<Ref<Quest>> drawn;
    // Nobody is asked to do the same thing twice on one day, or again on the next, unless there is hardly
    // anything else.
    for (int tries = 0; tries < 10 && (tries == 0 || isAskedAlready(drawn, before)); ++tries) {
      // Each try throws away the one before, and the tenth stands whatever it is. Drawn quests
      // join m_quests only after the loop, where they are also activated; until then
      // isAskedAlready compares them with yesterday's and with those of earlier chains.
      drawn.clear();
      for (const Ref<DailyQuestDto>& quest : DrawDailyQuests(*chain, m_today, random))
        drawn.push_back(Quest::Load(quest, CurrencyId::Coins));
    }
    for (const Ref<Quest>& quest : drawn) add(quest);
  }
  trackDailyQuests(m_quests, QuestEventContext::Started);
  m_streak.BeginDay(m_today);
  // Before the events, so that whoever listens finds the record and the list alike.
  save();
  onNewDay.raise();
  onChange.raise();
  showPopups(missed, flight);
}

bool DailyQuestManager::isAskedAlready(const std::vector<Ref<Quest>>& drawn,
                                       const std::vector<const QuestDefinition*>& before) const {
  // The quests of one draw aren't compared with each other, so a chain's repeats with higher
  // targets don't count as asked twice.
  return std::ranges::any_of(drawn, [&](const Ref<Quest>& quest) {
    return quest &&
           (contains(before, &quest->definition()) ||
            std::ranges::any_of(m_quests, [&](const auto& other) { return quest->CountsLike(*other); }));
  });
}

// Null for one whose content is gone.
void DailyQuestManager::add(Ref<Quest> quest) {
  if (!quest) return;
  listen(*quest);
  m_quests.push_back(std::move(quest));
}

void DailyQuestManager::listen(Quest& quest) {
  // The handlers come before Activate, so that nothing the quest raises while it starts goes
  // unheard.
  quest.onComplete.add(*this, [this](Quest& completed) { onQuestCompleted(completed); });
  quest.onUpdated.add(*this, [this](Quest& updated) { onQuestUpdated(updated); });
  quest.Activate();
}

void DailyQuestManager::save() {
  auto& quests = record().m_quests;
  quests.clear();
  // The order matters: GetDaySet reads the first quest, and GetQuestAnalyticsId counts positions.
  for (const Ref<Quest>& quest : m_quests) quests.push_back(quest->record<DailyQuestDto>());
}

// That which drew the quest; the first one when it is gone from the content.
static const DailyQuestChainDefinition* chainOf(const DailyQuestDto& quest) {
  const auto chains = ExtractValues(DailyQuestManager::settings()->m_dailyQuestChains);
  const auto chain = std::ranges::find_if(
      chains, [&](const auto* other) { return other && quest.m_parentChainID.Equals(*other); });
  if (chain != chains.end()) return *chain;
  Log::Error("Tried to refresh event quest but chain has been deleted: " + quest.m_parentChainID.ToString());
  // Null when there are no chains, and possibly when the first entry is null; the caller then
  // draws nothing.
  return chains.empty() ? nullptr : chains[0];
}

// One that is done stays until the player has taken what it brings.
void DailyQuestManager::replaceQuestsOfPastEvents() {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  // Before the events are loaded, a condition that fails doesn't mean that its event is over.
  if (!liveOps || !liveOps->areEventsLoaded()) return;
  for (size_t i = 0; i < m_quests.size(); ++i) {
    const Ref<Quest> quest = m_quests[i];
    const LiveOpRunningCondition* event = EventOf(quest->definition());
    if (!event || quest->state() == QuestState::Complete) continue;
    if (DataConditionalResolver::Instance().Resolve(*event)) continue;
    const DailyQuestChainDefinition* chain = chainOf(*quest->record<DailyQuestDto>());
    auto& random = Injection::Need<RandomNumberGenerators>().gameplay;
    // Drawn for the day of the list and not for today, because the whole list has to share one
    // day. Of the result only the first quest is used, as one place is to be filled.
    const auto drawn =
        chain ? DrawDailyQuests(*chain, GetDaySet(), random) : std::vector<Ref<DailyQuestDto>>();
    const Ref<Quest> next = drawn.empty() ? nullptr : Quest::Load(drawn[0], CurrencyId::Coins);
    // Without a substitute the old quest stays, and the next Refresh tries again.
    if (!next) continue;
    quest->Deactivate();
    listen(*next);
    // Takes the same place, so the other quests keep their analytics numbers.
    m_quests[i] = next;
    save();
    onChange.raise();
  }
}

// ---- What is shown

void DailyQuestManager::onQuestCompleted(Quest& quest) {
  trackDailyQuests({Ref(&quest)}, QuestEventContext::Completed);
  // Equal and not more, so that this is tracked once: with 3 quests needed, the third tells it and
  // the fourth doesn't. The day itself counts only with the claims, in countDay.
  if (++record().m_questsCompletedToday == settings()->m_questsPerDayForStreak)
    m_streak.Track(QuestEventContext::Completed, GetDaySet());
}

void DailyQuestManager::onQuestUpdated(Quest& quest) {
  record();  // to be saved
  if (isFirstOfItsKind(quest)) quest.TellProgress();
  onChange.raise();
}

// Of those that count the same, only the next one to be done tells how far it is.
bool DailyQuestManager::isFirstOfItsKind(const Quest& quest) const {
  // With targets of 5, 10 and 20, only the first tells its progress while it is active, then the
  // second. The strict comparison also keeps a quest from standing in its own way.
  return std::ranges::none_of(m_quests, [&](const Ref<Quest>& other) {
    return other->state() == QuestState::Active && other->target() < quest.target() &&
           other->CountsLike(quest);
  });
}

void DailyQuestManager::showPopups(const Rewards& missed, const Ref<MergerRewardUISequenceQueue>& flight) {
  // Missed rewards have the screen to themselves; the popup with the new list isn't opened from
  // here then.
  if (!missed.empty()) return DailyQuestMissedRewardsPopup::ShowPopup(missed, flight);
  const TutorialDefinition* lesson = settings()->m_tutorial.value();
  const auto* tutorials = Injection::Get<ITutorialManager>();
  // Where content names a lesson, the list doesn't open by itself before that is completed. A
  // missing tutorial manager counts as not completed.
  if (lesson && !(tutorials && tutorials->IsTutorialCompleted(CmsId(*lesson->m_identifier.value())))) return;
  isPlayerBusy() ? DailyQuestPopup::ShowWhenQuiet() : DailyQuestPopup::ShowPopup();
}

int32_t DailyQuestManager::GetDaySet() const {
  // -1 is lower than any known day, so an empty list always looks out of date to Refresh.
  return m_quests.empty() ? -1 : m_quests[0]->record<DailyQuestDto>()->m_daySet;
}

// By the day of the list itself: that of a former day only waits for a connection, or for the player to take
// what it has brought, and who has travelled west since has the list of tomorrow already.
TimeSpan DailyQuestManager::GetTimeToRefresh() const {
  // The day of the list ends where the next one begins. For a list that is overdue the result is
  // zero, not a negative time.
  const DateTime end = DailyUtil::GetTimeForCycles(settings()->m_refreshSchedule.value(), GetDaySet() + 1);
  return std::max(end - TimeUtil::now(), TimeSpan());
}

int32_t DailyQuestManager::GetNumberOfCompletedQuests() const {
  return Injection::Need<PlayerModel>().DailyQuestsCompletedToday();
}

static int32_t count(const std::vector<Ref<Quest>>& quests, QuestState state) {
  return int32_t(
      std::ranges::count_if(quests, [state](const auto& quest) { return quest->state() == state; }));
}

int32_t DailyQuestManager::GetNumberOfClaimedQuests() const { return count(m_quests, QuestState::Claimed); }

int32_t DailyQuestManager::GetQuestAnalyticsId(const Quest& quest) const {
  // Positions count from 1, and 0 means not found. Quests that share a definition get the number
  // of the first of them.
  const auto first = std::ranges::find_if(
      m_quests, [&](const Ref<Quest>& other) { return &other->definition() == &quest.definition(); });
  return first == m_quests.end() ? 0 : int32_t(first - m_quests.begin()) + 1;
}

int32_t DailyQuestManager::GetBreadcrumbAmount() const {
  // A waiting gift of the streak adds one, however many are due: two complete quests and a gift
  // make 3.
  return count(m_quests, QuestState::Complete) + (CanClaimNextMilestone() ? 1 : 0);
}

// Not about a former day's list, which is about to change: the new one waits for a quiet moment.
std::vector<TutorialDefinition*> DailyQuestManager::GetTutorials() const {
  if (m_quests.empty()) return {};
  // An unknown day is negative and so doesn't hold the lesson back.
  if (GetDaySet() < DailyUtil::CalculateCyclesSinceOrigin(settings()->m_refreshSchedule.value())) return {};
  return {settings()->m_tutorial.value()};
}

// ---- What is paid

static ApplyRewardData grantOf(const Rewards& rewards, RewardReason reason, std::string id) {
  return ApplyRewardData(rewards, RewardContext::DailyQuest(), std::move(reason), std::move(id));
}

static bool give(const ApplyRewardData& grant, SceneObject& from) {
  const GivenRewards given =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {&from}, FlySourceType::UI);
  if (given.flight) Injection::Need<IRewardPresenter>().Play(given.flight);
  // Callers mark something as claimed only when this is true.
  return given.isGiven;
}

void DailyQuestManager::Claim(Quest& quest, SceneObject& from) {
  if (quest.state() != QuestState::Complete) return;
  using Reason = RewardReasonDailyQuest;
  // The quest itself isn't claimed yet, hence the 1. With 3 needed, the third claim has the streak
  // as its reason, while those before and after have the quest.
  const bool isEnough = GetNumberOfClaimedQuests() + 1 == settings()->m_questsPerDayForStreak;
  const std::string day = std::to_string(quest.record<DailyQuestDto>()->m_daySet);
  const ApplyRewardData grant = grantOf(quest.GetRewards(),
                                        isEnough ? Reason::Streak() : Reason::Quest(),
                                        day + "_" + std::to_string(GetQuestAnalyticsId(quest)));
  // When the grant is refused, the quest stays complete and can be claimed again.
  if (!give(grant, from)) return;
  quest.SetClaimed();
  trackDailyQuests({Ref(&quest)}, QuestEventContext::Claimed);
  // Comes after SetClaimed, because this step and takeDayCompletion both count the claimed quests,
  // including this one.
  countDay();
  const Rewards forAll = takeDayCompletion();
  if (!forAll.empty()) give(grantOf(forAll, Reason::DayCompletion(), day), from);

  remind();
  onChange.raise();
}

// Calls whoever has done something of their last list for the next one.
void DailyQuestManager::remind() {
  auto* notifications = Injection::Get<LocalNotificationManager>();
  // While nobody knows the day, what is booked already holds.
  if (!notifications || GetNumberOfClaimedQuests() == 0 || !DailyUtil::HasValidServerTime()) return;
  const auto reminders = ExtractValues(settings()->m_notifications);
  notifications->ScheduleNotifications(*this, {reminders.begin(), reminders.end()});
}

void DailyQuestManager::countDay() {
  // With 3 needed out of 5, this calls CountDay at the third, fourth and fifth claim, so it has to
  // cope with the same day again.
  if (GetNumberOfClaimedQuests() >= settings()->m_questsPerDayForStreak) m_streak.CountDay(GetDaySet());
}

// Once, when all quests are paid.
Rewards DailyQuestManager::takeDayCompletion() {
  Rewards rewards;
  if (GetNumberOfClaimedQuests() < std::ssize(m_quests)) return rewards;
  for (const Ref<Quest>& quest : m_quests) {
    // Reading the flag also clears it in the record, so a second call finds nothing. Each quest
    // that had it gives its rewards once more.
    if (!std::exchange(quest->record<DailyQuestDto>()->m_giveOnCompletion, false)) continue;
    const Rewards again = quest->GetRewards();
    rewards.insert(rewards.end(), again.begin(), again.end());
  }
  return rewards;
}

bool DailyQuestManager::CanClaimNextMilestone() const {
  // The day must have counted first, which takes enough claimed quests.
  return !m_quests.empty() && m_streak.HasCounted(GetDaySet()) && m_streak.CanClaimNextMilestone(GetDaySet());
}

void DailyQuestManager::ClaimNextMilestone(SceneObject& from) {
  if (!CanClaimNextMilestone()) return;
  // Relies on the check above for there being a next milestone.
  const DailyQuestMilestoneDefinition& next = *m_streak.GetNextMilestone();
  const std::string days = std::to_string(next.m_daysRequired);
  if (!give(
          grantOf(
              RewardItemExtensions::GetItems(next.m_rewards), RewardReasonDailyQuest::DayCompletion(), days),
          from))
    return;
  // Tracked while the paid milestone is still the next one; SetNextMilestoneClaimed moves on from
  // it.
  m_streak.Track(QuestEventContext::Claimed, GetDaySet());
  m_streak.SetNextMilestoneClaimed();
  onChange.raise();
}

// All that the player has done and not taken, when the day is over. A gift of the streak can wait, unless the
// streak ends.
Rewards DailyQuestManager::takeMissedRewards() {
  // Everything collected here is marked as claimed before BeginDay grants it, so the result must
  // not be dropped.
  Rewards missed;
  const auto add = [&missed](const Rewards& rewards) {
    missed.insert(missed.end(), rewards.begin(), rewards.end());
  };
  if (m_quests.empty()) return missed;
  std::vector<Ref<Quest>> complete, expired;
  for (const Ref<Quest>& quest : m_quests) {
    // Stops all quests first, so that none makes progress while the list is being settled.
    quest->Deactivate();
    if (quest->state() == QuestState::Active) expired.push_back(quest);
    if (quest->state() == QuestState::Complete) complete.push_back(quest);
  }
  trackDailyQuests(expired, QuestEventContext::Expired);
  for (const Ref<Quest>& quest : complete) {
    add(quest->GetRewards());
    quest->SetClaimed();
  }
  trackDailyQuests(complete, QuestEventContext::AutoClaimed);
  // Only after the loop, so that quests claimed just now help the day to count and may complete
  // it.
  countDay();
  add(takeDayCompletion());
  const bool isDayComplete = GetNumberOfClaimedQuests() == std::ssize(m_quests);
  const int32_t day = GetDaySet();
  // With a quest left undone and the streak still running, the gifts stay for the player to claim.
  if (!isDayComplete && !m_streak.IsOver(m_today)) return missed;
  // Several gifts may be due at once. The number of milestones bounds the loop, so it ends even if
  // CanClaimNextMilestone stays true.
  for (size_t i = 0; i < settings()->m_streakMilestones.size() && m_streak.CanClaimNextMilestone(day); ++i) {
    add(RewardItemExtensions::GetItems(m_streak.GetNextMilestone()->m_rewards));
    m_streak.Track(QuestEventContext::AutoClaimed, day);
    m_streak.SetNextMilestoneClaimed();
  }
  return missed;
}

}  // namespace mirrowen
