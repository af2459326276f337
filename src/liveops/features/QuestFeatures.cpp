/*
 * Starts the quests of a live event where there is room, pays for those that are done, and
 * remembers what was paid. A quest stays in m_quests while it runs or waits for its pay; then its
 * record goes to m_finished, which decides how often it may come again. When a quest completes,
 * its listener calls Refresh(): the daily kind first clears out earlier days and then fills
 * today's places, while the seasonal kind just fills what is free. Loaded quests lie still until
 * Activate(); one started on an active feature is activated at once.
 */
#include "liveops/features/QuestFeatures.h"

#include <algorithm>

#include "board/RandomNumberGenerators.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/quests/QuestContent.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/quests/Quest.h"
#include "meta/quests/QuestTracking.h"
#include "services/AnalyticsEvents.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

QuestsLiveOpFeature::~QuestsLiveOpFeature() = default;

void QuestsLiveOpFeature::Activate() {
  m_isActive = true;
  for (const Ref<Quest>& quest : m_quests) quest->Activate();
}

void QuestsLiveOpFeature::Deactivate() {
  m_isActive = false;
  for (const Ref<Quest>& quest : m_quests) quest->Deactivate();
}

void QuestsLiveOpFeature::OnEventStarted() {
  if (m_quests.empty()) Refresh();
}

// Both start() and loadAll() pass their quests through here. Without it a done quest would be
// neither reported nor followed by a Refresh(), and its progress would not reach RegisterChange().
void QuestsLiveOpFeature::listen(Quest& quest) {
  quest.onComplete.add(*this, [this](Quest& completed) {
    trackQuest(completed, QuestEventContext::Completed, m_event);
    Refresh();
  });
  quest.onUpdated.add(*this, [this](Quest& updated) {
    RegisterChange();
    updated.TellProgress();
  });
}

// ---- Beginning

int32_t QuestsLiveOpFeature::timesDone(const QuestDefinition& definition) const {
  const auto last = std::ranges::find_if(
      m_finished, [&](const Ref<AbstractQuestDto>& record) { return record->m_questId.Equals(definition); });
  return last == m_finished.end() ? 0 : (*last)->m_timesCompleted;
}

// A count of -1 has no limit, and 0 is taken as 1. With a count of 3 the quest may come again
// after 2 times, and is used up at 3.
bool QuestsLiveOpFeature::isUsedUp(const QuestDefinition& definition) const {
  return definition.m_repeatCount != -1 && timesDone(definition) >= std::max(definition.m_repeatCount, 1);
}

static bool areConditionsMet(const QuestDefinition& definition) {
  return DataConditionalResolver::Instance().Resolve(definition.m_startConditions, ResolveLogic::All);
}

// The quest is in the list and listened to before it is activated, so a change made by the
// activation is already heard. The record must be of the kind that the feature saves, since
// saveAll() casts without a check.
Ref<Quest> QuestsLiveOpFeature::start(const QuestDefinition& definition,
                                      Ref<AbstractQuestDto> record,
                                      bool isPremium) {
  record->m_isPremiumQuest = isPremium;
  record->m_timesCompleted = timesDone(definition);
  const Ref<Quest> quest = make<Quest>(
      definition, std::move(record), this->definition().m_rewardCurrency, this->definition().m_rewardSource);
  m_quests.push_back(quest);
  listen(*quest);
  if (m_isActive) quest->Activate();
  RegisterChange();
  trackQuest(*quest, QuestEventContext::Started, m_event);
  return quest;
}

// Replaces both lists with the saved ones and drops empty records, so later loops needn't check
// for null. Nothing is activated or reported as started here.
template <class Feature>
void QuestsLiveOpFeature::loadAll(const Feature& saved) {
  m_quests.clear();
  m_finished = {saved.m_finishedQuests.begin(), saved.m_finishedQuests.end()};
  std::erase(m_finished, nullptr);
  for (const auto& record : saved.m_activeQuests) {
    const Ref<Quest> quest =
        record ? Quest::Load(record, definition().m_rewardCurrency, definition().m_rewardSource) : nullptr;
    if (!quest) continue;
    m_quests.push_back(quest);
    listen(*quest);
  }
}

// ---- Ending

bool QuestsLiveOpFeature::isPayable(const Quest& quest) const {
  return quest.state() == QuestState::Complete;
}

std::vector<Ref<Quest>> QuestsLiveOpFeature::GetCompleteQuests() const {
  std::vector<Ref<Quest>> complete;
  std::ranges::copy_if(
      m_quests, std::back_inserter(complete), [this](const Ref<Quest>& quest) { return isPayable(*quest); });
  return complete;
}

// The same quest may be there twice: only this one goes.
void QuestsLiveOpFeature::remove(Quest& quest) {
  // The caller needs a Ref of its own, as the one in the list may be the last. A quest that has
  // already left the list may be passed again.
  quest.Deactivate();
  std::erase(m_quests, &quest);
}

void QuestsLiveOpFeature::setFinished(const Quest& quest) {
  // Its own count misses others that ran beside it, and itself where it was done by asking for less.
  quest.record()->m_timesCompleted = timesDone(quest.definition()) + 1;
  // The old record goes only now, after its count was read: if it said 2, the new one says 3. The
  // new one is put at the end, so m_finished runs from the longest ago to the latest, and
  // startQuests() relies on that.
  std::erase_if(m_finished, [&](const Ref<AbstractQuestDto>& record) {
    return record->m_questId.Equals(quest.definition());
  });
  m_finished.push_back(quest.record());
}

// It is out of the way before it is paid: the rewards may complete other quests, and these look for what
// comes next.
bool QuestsLiveOpFeature::claim(const Ref<Quest>& quest, const std::string& rewardId) {
  // Place and records are kept in case nothing can be given. The Ref passed in must not be the one
  // inside m_quests, because remove() erases that while it is still needed here.
  const auto place = std::ranges::find(m_quests, quest) - m_quests.begin();
  const auto formerlyFinished = m_finished;
  remove(*quest);
  setFinished(*quest);
  ApplyRewardData grant = liveOpGrant(m_event, quest->GetRewards(), {});
  grant.rewardId = rewardId;
  grant.rewardSource = definition().m_rewardSource;
  if (Injection::Need<RewardsManager>().ApplyReward(grant)) {
    quest->SetClaimed();
    trackQuest(*quest, QuestEventContext::Claimed, m_event);
    return true;
  }
  // The former records return, and the quest goes back to its old place. The list may have become
  // shorter while the rewards were applied: with an old place of 4 and 3 quests left, it goes to
  // the end, at 3.
  m_finished = formerlyFinished;
  m_quests.insert(m_quests.begin() + std::min<ptrdiff_t>(place, std::ssize(m_quests)), quest);
  return false;
}

// The list is made before the first payment, so a quest that completes through these rewards isn't
// paid in this call. Those that can't be paid drop out of the result but stay in m_quests.
std::vector<Ref<Quest>> QuestsLiveOpFeature::ClaimCompleteQuests(const std::string& endOfId) {
  std::vector<Ref<Quest>> claimed = GetCompleteQuests();
  const std::string rewardId = m_event.schedule().OccurrenceId() + endOfId;
  std::erase_if(claimed, [&](const Ref<Quest>& quest) { return !claim(quest, rewardId); });
  if (!claimed.empty()) Refresh();
  return claimed;
}

// Hands the rewards to the caller instead of applying them, so the quests are booked as claimed
// right here. Unlike ClaimCompleteQuests(), it doesn't look for new quests afterwards.
Rewards QuestsLiveOpFeature::TakeMissedRewards() {
  Rewards missed;
  for (const Ref<Quest>& quest : GetCompleteQuests()) {
    const Rewards rewards = quest->GetRewards();
    missed.insert(missed.end(), rewards.begin(), rewards.end());
    remove(*quest);
    setFinished(*quest);
    quest->SetClaimed();
    trackQuest(*quest, QuestEventContext::Claimed, m_event);
  }
  return missed;
}

// ---- Saving

template <class Record, class Feature>
static void saveAll(const QuestsLiveOpFeature& quests,
                    const std::vector<Ref<AbstractQuestDto>>& finished,
                    Feature& record) {
  for (const Ref<Quest>& quest : quests.quests()) record.m_activeQuests.push_back(quest->record<Record>());
  for (const Ref<AbstractQuestDto>& done : finished)
    record.m_finishedQuests.emplace_back(static_cast<Record*>(done.get()));
}

// ---- Those of a day

int32_t DailyQuestsLiveOpFeature::today() const {
  // A day for testing goes before the clock. Otherwise the rest of a day is cut off: 2.9 days
  // after the start give 2, and the first day is 0.
  if (dayForTesting) return *dayForTesting;
  DateTime now;
  if (!LiveOpUtil::GetCurrentTime(now) || now < m_event.GetStartDate()) return -1;
  return int32_t((now - m_event.GetStartDate()).totalDays());
}

static int32_t dayOf(const Quest& quest) { return quest.record<DailyQuestDto>()->m_daySet; }

// Days don't wrap round: with 7 sets, day 6 has the last one, and day 7 gives null, so nothing new
// starts then.
const QuestSet* DailyQuestsLiveOpFeature::setOf(int32_t day) const {
  const auto& sets = definition().m_questSets;
  return day >= 0 && size_t(day) < sets.size() ? sets[size_t(day)].get() : nullptr;
}

// Quests of the pass start without it too. Done ones then wait unpaid until the pass is bought, or
// go without pay when their day is over.
bool DailyQuestsLiveOpFeature::isPayable(const Quest& quest) const {
  return QuestsLiveOpFeature::isPayable(quest) && (hasPremium() || !quest.record()->m_isPremiumQuest);
}

bool DailyQuestsLiveOpFeature::canStart(const QuestDefinition& definition) const {
  const bool isThere =
      std::ranges::any_of(m_quests, [&](const auto& quest) { return &quest->definition() == &definition; });
  return !isThere && !isUsedUp(definition) && areConditionsMet(definition);
}

std::vector<Ref<Quest>> DailyQuestsLiveOpFeature::startQuests(const QuestSet& set,
                                                              int32_t day,
                                                              bool isPremium) {
  auto candidates = ExtractValues(isPremium ? set.m_premiumQuestList : set.m_questList);
  std::erase_if(candidates, [this](const QuestDefinition* quest) { return !quest || !canStart(*quest); });
  // Whatever the player has done lately waits for its next turn.
  for (const Ref<AbstractQuestDto>& done : m_finished) {
    // Each turn moves one quest to the end and keeps the order of the rest, so the one done last
    // ends up last. If A and then B were done, A, B, C becomes B, C, A and then C, A, B.
    std::stable_partition(candidates.begin(), candidates.end(), [&](const QuestDefinition* quest) {
      return !done->m_questId.Equals(*quest);
    });
  }
  // A done quest keeps its place until it is paid. Earlier days don't count: with 3 slots, 1 quest
  // of today and 1 left from yesterday, 2 places are free.
  const auto taken = std::ranges::count_if(m_quests, [&](const Ref<Quest>& quest) {
    return dayOf(*quest) == day && quest->record()->m_isPremiumQuest == isPremium;
  });
  const auto places = (isPremium ? definition().m_premiumQuestSlots : definition().m_questSlots) - taken;
  const bool isRandom = !isPremium && set.m_selectionType == QuestSelectionType::Random;

  std::vector<Ref<Quest>> started;
  while (std::ssize(started) < places && !candidates.empty()) {
    const int32_t drawn =
        isRandom ? Injection::Need<RandomNumberGenerators>().gameplay.GetInt(int32_t(candidates.size())) : 0;
    const auto next = candidates.begin() + drawn;
    const auto record = make<DailyQuestDto>();
    record->m_daySet = day;
    record->m_targetMultiplier = 1;
    started.push_back(start(**next, record, isPremium));
    candidates.erase(next);
  }
  return started;
}

// Old quests have to go before new ones start: canStart() refuses a quest that is still in the
// list, so one that comes on two days in a row needs its older self out of the way.
QuestRefresh DailyQuestsLiveOpFeature::Refresh() {
  QuestRefresh changes;
  const int32_t today = this->today();
  if (today < 0) {
    // What follows comes once the day is known again.
    if (auto* season = m_event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>()) season->SetQuestRefresh();
    return changes;
  }
  // Walks through a copy, since claim() and remove() take quests out of m_quests on the way.
  for (const Ref<Quest>& quest : std::vector(m_quests)) {
    if (dayOf(*quest) >= today) continue;
    if (isPayable(*quest)) {
      // On a board nobody would tell the player. One that can't be paid now waits for the next time, too.
      if (!m_event.GetCurrentPhase()->mayTell(0)) continue;
      // A new level waits for the popup that tells of the quest.
      CurrencyStat& stars = *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Experience);
      // Locked before the claim, as the rewards may raise the level. If nothing could be given,
      // the lock is undone and the quest stays for a later try.
      stars.Lock(*quest);
      if (!claim(quest, m_event.schedule().OccurrenceId() + "_refresh")) {
        stars.Unlock(*quest);
        continue;
      }
      changes.completed.push_back(quest);
    }
    // A paid quest is listed here as well as in completed. One that wasn't payable ends here
    // without a record in m_finished, so this go doesn't count against its limit.
    changes.expired.push_back(quest);
    trackQuest(*quest, QuestEventContext::Expired, m_event);
    remove(*quest);
    RegisterChange();
  }
  const QuestSet* set = setOf(today);
  for (const bool isPremium : {false, true}) {
    if (!set) break;
    const auto started = startQuests(*set, today, isPremium);
    changes.started.insert(changes.started.end(), started.begin(), started.end());
  }
  return changes;
}

const QuestDefinition* DailyQuestsLiveOpFeature::GetDummyQuest(bool isPremium) const {
  const QuestSet* set = setOf(today());
  if (!set) return nullptr;
  const auto quests = ExtractValues(isPremium ? set->m_premiumQuestList : set->m_questList);
  return quests.empty() ? nullptr : quests[0];
}

void DailyQuestsLiveOpFeature::save(DailyQuestsLiveOpFeatureDto& record) const {
  saveAll<DailyQuestDto>(*this, m_finished, record);
}

void DailyQuestsLiveOpFeature::load(const DailyQuestsLiveOpFeatureDto& record) { loadAll(record); }

// ---- Those of a season

// One that may come several times can be there twice, but not while its reward waits.
bool SeasonalQuestsLiveOpFeature::canStart(const QuestDefinition& definition) const {
  if (definition.m_repeatCount == -1) return areConditionsMet(definition);
  // Those that run count as if they were done: with a limit of 3, 1 time done and 1 running make
  // 2, so one more may start; with 2 running it may not.
  int32_t times = timesDone(definition);
  for (const Ref<Quest>& quest : m_quests) {
    if (&quest->definition() != &definition) continue;
    if (quest->state() == QuestState::Complete) return false;
    ++times;
  }
  return times < std::max(definition.m_repeatCount, 1) && areConditionsMet(definition);
}

std::vector<const QuestDefinition*> SeasonalQuestsLiveOpFeature::nextQuests(bool isPremium) const {
  // A done quest frees its place at once here, even before it is paid, unlike one of a day.
  const auto running = std::ranges::count_if(m_quests, [isPremium](const Ref<Quest>& quest) {
    return quest->state() == QuestState::Active && quest->record()->m_isPremiumQuest == isPremium;
  });
  const auto places = (isPremium ? definition().m_premiumQuestSlots : definition().m_questSlots) - running;
  std::vector<const QuestDefinition*> next;
  for (const Ref<QuestSet>& set : definition().m_questSets) {
    if (!set) continue;
    auto quests = ExtractValues(isPremium ? set->m_premiumQuestList : set->m_questList);
    std::erase(quests, nullptr);
    // Each quest that is left takes another walk through the set, until there is no more room.
    const auto walks = std::ranges::count_if(quests, [this](const auto* quest) { return !isUsedUp(*quest); });
    // Picks haven't started yet, so canStart() can't see them; a quest with a limit is therefore
    // looked up in the list and picked once at most. Further walks serve the endless ones: with 3
    // places, an endless A and a B for one time, two walks give A, B, A.
    for (ptrdiff_t walk = 0; walk < walks; ++walk) {
      for (const QuestDefinition* quest : quests) {
        if (std::ssize(next) >= places) return next;
        const bool isNew = quest->m_repeatCount == -1 || !contains(next, quest);
        if (isNew && canStart(*quest)) next.push_back(quest);
      }
    }
  }
  return next;
}

QuestRefresh SeasonalQuestsLiveOpFeature::Refresh() {
  // Both sides are picked before the first quest starts. Nothing is paid or removed here, so
  // expired and completed stay empty, and done quests wait for ClaimCompleteQuests() or
  // TakeMissedRewards().
  const auto free = nextQuests(false), premium = nextQuests(true);
  QuestRefresh changes;
  for (const QuestDefinition* quest : free) changes.started.push_back(start(*quest, make<QuestDto>(), false));
  for (const QuestDefinition* quest : premium)
    changes.started.push_back(start(*quest, make<QuestDto>(), true));
  return changes;
}

const QuestDefinition* SeasonalQuestsLiveOpFeature::GetDummyQuest(bool isPremium) const {
  for (const Ref<QuestSet>& set : definition().m_questSets) {
    if (!set) continue;
    const auto quests = ExtractValues(isPremium ? set->m_premiumQuestList : set->m_questList);
    if (std::ranges::any_of(quests, [this](const auto* quest) { return quest && !isUsedUp(*quest); }))
      return quests[0];
  }
  return nullptr;
}

void SeasonalQuestsLiveOpFeature::save(SeasonalQuestsLiveOpFeatureDto& record) const {
  saveAll<QuestDto>(*this, m_finished, record);
}

void SeasonalQuestsLiveOpFeature::load(const SeasonalQuestsLiveOpFeatureDto& record) { loadAll(record); }

}  // namespace mirrowen
