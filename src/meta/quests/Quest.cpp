/*
 * Runs one quest on top of its saved record. Its trackers report points to AddProgress, which
 * updates the record, stops the trackers once the target is reached and raises onComplete and then
 * onUpdated. The state isn't stored but worked out from the claimed flag, the progress and the
 * target, so changed content or a changed record shows at once. Load finds the content for a saved
 * record; Activate must follow before anything is counted.
 */
#include "meta/quests/Quest.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/quests/QuestTrackerAssets.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/TimersManager.h"
#include "engine/Hash.h"
#include "engine/Unicode.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/quests/GameplayTracker.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

Quest::Quest(const QuestDefinition& definition,
             Ref<AbstractQuestDto> record,
             CurrencyId currency,
             RewardSource source)
    : m_definition(definition),
      m_record(std::move(record)),
      m_currency(currency),
      m_source(source),
      m_lastReported(m_record->m_progress) {
  // Read through the member, since the parameter has been moved from. The definition is kept by
  // reference and must outlive the quest.
  m_record->m_questId = CmsId(definition);
  if (auto* daily = dynamic_cast<DailyQuestDto*>(m_record.get())) daily->m_target = target();
  for (const Ref<AbstractTrackerDefinition>& counted : definition.m_trackers) {
    if (!counted) continue;
    const auto tracker = make<GameplayTracker>(counted);
    // Only trackers without targets of their own take the quest's items, so a tracker's own list
    // always wins. If both are empty, every item counts.
    if (tracker->targets().empty()) tracker->SetTargets(ExtractValues(definition.m_gameEntities));
    tracker->onTrackerUpdate.add(*this, [this](int32_t score) { AddProgress(score); });
    m_trackers.push_back(tracker);
  }
}

Ref<Quest> Quest::Load(Ref<AbstractQuestDto> record, CurrencyId currency, RewardSource source) {
  const QuestDatabase& quests = *CMS::quests();
  const QuestDefinition* definition = quests.m_questDefinitions->GetById(record->m_questId);
  // A record doesn't say which table its quest is from, so the daily ones are searched when the
  // general ones don't have it.
  if (!definition) definition = quests.m_dailyQuestDefinintions->GetById(record->m_questId);
  if (!definition) {
    Log::Error("Unable to find quest in via CmsId: " + record->m_questId.ToString());
    return nullptr;
  }
  CMSService::SharedRegistry().PropagateRegistry(*record);  // its rewards name rows
  return make<Quest>(*definition, std::move(record), currency, source);
}

void Quest::Activate() {
  if (state() != QuestState::Active) return;
  const auto* timers = Injection::Get<TimersManager>();
  // The start time is set only while it is still the default, so activating a loaded quest again
  // keeps the first one.
  if (timers && m_record->m_startTime == DateTime()) m_record->m_startTime = timers->GetServerPreferredNow();
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Activate();
}

void Quest::Deactivate() {
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Deactivate();
}

void Quest::AddProgress(int32_t score) {
  if (state() != QuestState::Active) return;
  const Ref<Quest> alive(this);  // whoever hears that it is complete may drop it
  // Added in 64 bits so that large scores can't overflow, then kept between 0 and a billion:
  // progress 3 with a score of -5 becomes 0.
  m_record->m_progress = int32_t(std::clamp<int64_t>(int64_t(progress()) + score, 0, 1'000'000'000));
  if (state() == QuestState::Complete) {
    // Trackers stop before onComplete is raised, so what its listeners set off isn't counted by
    // them. Time and count are in the record by then too.
    Deactivate();
    const auto* timers = Injection::Get<TimersManager>();
    if (timers) m_record->m_completionTime = timers->GetServerPreferredNow();
    ++m_record->m_timesCompleted;
    onComplete.raise(*this);
  }
  onUpdated.raise(*this);
}

void Quest::SetClaimed() {
  // The exchange sets the flag and tells whether it was set before, so a second claim raises
  // nothing.
  if (std::exchange(m_record->m_rewardClaimed, true)) return;
  Deactivate();
  onUpdated.raise(*this);
}

QuestState Quest::state() const {
  if (m_record->m_rewardClaimed) return QuestState::Claimed;
  return progress() >= target() ? QuestState::Complete : QuestState::Active;
}

int32_t Quest::progress() const {
  // What was done stays done, also when newer content asks for more.
  const bool wasDone = m_record->m_completionTime != DateTime();
  return wasDone ? std::max(m_record->m_progress, target()) : m_record->m_progress;
}

int32_t Quest::target() const {
  const auto* daily = dynamic_cast<const DailyQuestDto*>(m_record.get());
  const float multiplier = std::max(1.f, daily ? daily->m_targetMultiplier : 1);
  // The multiplier can only raise the target, and fractions are cut off: 10 at 1.25 is 12.5 and
  // becomes 12, while 10 at 0.5 stays 10. The upper bound is applied before the cast, which would
  // be undefined for a float too large for int32_t.
  return int32_t(std::min(multiplier * float(m_definition.m_targetAmount), 1e9f));
}

Rewards Quest::GetRewards() const {
  const auto* daily = dynamic_cast<const DailyQuestDto*>(m_record.get());
  const bool areDrawn = daily && !daily->m_rewards.empty();
  // Overwritten rewards are used only where nothing was drawn; a daily quest with drawn rewards
  // ignores them.
  return areDrawn || m_overwriteRewards.empty() ? GetRawRewards() : m_overwriteRewards;
}

Rewards Quest::GetRawRewards() const {
  // Those of the day are drawn once.
  const auto* daily = dynamic_cast<const DailyQuestDto*>(m_record.get());
  Rewards rewards = daily ? daily->m_rewards : Rewards();
  const bool areDrawn = !rewards.empty();
  if (!areDrawn && m_definition.m_rewards) rewards = m_definition.m_rewards->m_rewardItems;
  if (m_definition.m_defaultCurrencyReward > 0) {
    const auto currency =
        m_currency == CurrencyId::SeasonPassPoint ? CurrencyId::SeasonPassPoint : CurrencyId::Coins;
    // An event's quest is about its points.
    rewards.insert(areDrawn ? rewards.end() : rewards.begin(),
                   CreateCurrencyReward(currency, m_definition.m_defaultCurrencyReward));
  }
  return rewards;
}

const TrackerAssetDefinition* Quest::GetAssets() const {
  return m_trackers.empty() ? nullptr : GetAssetsForTracker(m_trackers[0]->definition());
}

bool Quest::isSuperHard() const {
  return lowerCase(m_definition.id()).find("superhard") != std::string::npos;
}

bool Quest::CountsLike(const Quest& other) const {
  // An empty list is part of nothing here, although it means every item. So a tracker for all
  // items matches only another with an empty list, through the equality below.
  const auto isPartOf = [](const auto& some, const auto& all) {
    return !some.empty() && std::ranges::all_of(some, [&](const auto* item) { return contains(all, item); });
  };
  // Compared pair by pair, so both quests need equally many trackers in the same order.
  return std::ranges::equal(m_trackers, other.m_trackers, [&](const auto& a, const auto& b) {
    return &a->definition().recordType() == &b->definition().recordType() &&
           (a->targets() == b->targets() || isPartOf(a->targets(), b->targets()) ||
            isPartOf(b->targets(), a->targets()));
  });
}

std::string Quest::GetDescription() const {
  const LocString& own = m_definition.m_descriptionOverride;
  const TrackerAssetDefinition* assets = GetAssets();
  if (!own.hasReference() && !assets) {
    Log::Error(m_definition.id() + " has no trackers");
    return {};
  }
  const std::string what = m_trackers.empty() ? "" : m_trackers[0]->GetTargetString(target() == 1);
  return Loc::TranslateWithReplacements(own.hasReference() ? own : assets->m_description,
                                        {{"TARGET", what}, {"COUNT", std::to_string(target())}});
}

void Quest::TellProgress() {
  // Listeners may let go of the quest while they are told, and it is still used afterwards.
  const Ref<Quest> alive(this);
  tellMeta(GameEvents::QuestUpdatedEvent{{}, this});
  auto* notes = Injection::Get<AbstractFeedbackCellController>();
  // takeReport changes what counts as reported, so it is asked last, when there is somebody to
  // notify.
  if (notes && state() != QuestState::Claimed && takeReport()) notes->Notify(*this);
}

bool Quest::takeReport() {
  int32_t interval = m_definition.m_reportIntervalOverride;
  const TrackerAssetDefinition* assets = GetAssets();
  if (interval < 1) interval = std::max(assets ? assets->m_reportingInterval : 1, 1);
  const bool isDone = state() == QuestState::Complete;  // the player wants to know that at once
  // With interval 5 and 10 reported last, progress 14 stays silent and 15 reports and moves the
  // mark to 15. A complete quest skips this test.
  if (progress() < m_lastReported + interval && !isDone) return false;
  m_lastReported += interval;
  return true;
}

Guid Quest::GetCellTemplate() const { return guidOfPath("templates/quests/QuestFeedbackCell"); }

}  // namespace mirrowen
