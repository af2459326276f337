/*
 * Builds the town's daily quest screens from what DailyQuestManager holds. The button opens
 * DailyQuestPopup, whose DoPlace makes the cells for the quests and the streak's gifts once and
 * then listens to the manager. Claims go from the cells and the popup to the manager, and the
 * screens redraw on its onChange or on a quest's onUpdated. A claimed quest also sends a spark to
 * the next gift, whose cell holds its bar back until the spark lands. After a night with unclaimed
 * rewards, DailyQuestMissedRewardsPopup comes first and asks for the list when it closes.
 */
#include "meta/quests/DailyQuestScreens.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "board/managers/IBoardOwner.h"
#include "content/data/conditions/LiveOpConditions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "economy/RewardItemExtensions.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/ILiveOpPhase.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/MetaPriorityManager.h"
#include "meta/hud/ProgressBarReward.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/quests/DailyQuestChains.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "meta/quests/QuestDisplays.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/BreadcrumbUIController.h"

namespace mirrowen {

// The first list of names holds the header's fields and the second its button methods, so a rename
// there has to be repeated here.
SCREEN_TYPE(MetaHudDailyQuestButton, AbstractEntrypointItem, (m_breadcrumb), (OnEntryPointButton))
SCREEN_TYPE(DailyQuestCell,
            Component,
            (m_text, m_progress, m_target, m_rewards, m_hardMark),
            (ClaimReward, OnClickGoButton))
SCREEN_TYPE(DailyQuestMilestoneCell, Component, (m_days, m_rewards, m_daysBehind, m_today, m_overlap))
SCREEN_TYPE(DailyQuestPopup,
            DefaultSoundsPopupBase,
            (m_quests,
             m_milestones,
             m_questCell,
             m_milestoneCell,
             m_milestoneScroll,
             m_completedToday,
             m_streakDays,
             m_timeRemaining,
             m_dayCompletion,
             m_dayCounts,
             m_spark),
            (ClaimCurrentMilestone, OnInfoPopup))
SCREEN_TYPE(DailyQuestMissedRewardsPopup, DefaultSoundsPopupBase, (m_rewards), (ClaimYesterdaysRewards))

static DailyQuestManager& manager() { return Injection::Need<DailyQuestManager>(); }

// ---- In town

int32_t MetaHudDailyQuestButton::GetBreadcrumbNumber() const { return manager().GetBreadcrumbAmount(); }

void MetaHudDailyQuestButton::Initialise() {
  manager().onChange.add(*this, [this] { UpdateViewState(); });
  // onChange tells of later changes, so the first number is fetched by hand.
  UpdateViewState();
}

void MetaHudDailyQuestButton::UpdateViewState() { m_breadcrumb->SetBreadcrumb(GetBreadcrumbNumber()); }

void MetaHudDailyQuestButton::OnEntryPointButton() {
  // The popup reads the content's settings without asking whether there are any, so the button
  // asks IsEnabled first.
  if (DailyQuestManager::IsEnabled()) DailyQuestPopup::ShowPopup();
}

// ---- A quest

void DailyQuestCell::Initialise(Quest& quest) {
  m_quest = &quest;
  m_text->m_text = quest.GetDescription();
  m_target->Setup(quest);
  m_rewards->SetRewards(RewardItemExtensions::GroupRewards(quest.GetRewards()), true);
  m_hardMark->setActive(quest.isSuperHard());
  // Progress of a single quest arrives here, and the cell doesn't wait for the manager's onChange.
  quest.onUpdated.add(*this, [this](Quest&) { show(); });
  show();
}

// Draws the bar and sets off the animator. It can run from onEnabled before Initialise has set a
// quest, hence the check. A quest that is neither complete nor claimed sets no trigger and leaves
// the animator as it is.
void DailyQuestCell::show() {
  if (!m_quest) return;
  m_progress->SetProgress(float(m_quest->target()), float(m_quest->progress()));
  const QuestState state = m_quest->state();
  m_progress->m_progressBarFill->m_fillStyle = state == QuestState::Complete ? "fillSun" : "fill";
  auto& animator = *object().find<Animator>();
  if (state == QuestState::Complete) animator.setTrigger("Ready");
  if (state == QuestState::Claimed) animator.setTrigger("Claimed");
}

// Claim returns nothing and does nothing for an unfinished quest, so the state is read afterwards
// to decide about the spark. The rewards fly from their panel, the spark from the progress bar.
void DailyQuestCell::ClaimReward() {
  if (!m_quest) return;
  manager().Claim(*m_quest, m_rewards->object());
  auto* list = object().findAbove<DailyQuestPopup>();
  if (list && m_quest->state() == QuestState::Claimed) list->LetSparkFly(m_progress->object());
}

// What belongs to an event counts on the event's board, if it has one. Who hasn't begun it yet is invited.
void DailyQuestCell::OnClickGoButton() {
  // Goes from the quest's definition to its event, from there to the board, and to a phase if that
  // board isn't open. Each step may give null, and then the player is sent to play: on the event's
  // board, or with no event on whatever BoardOf gives for null.
  const LiveOpRunningCondition* condition = m_quest ? EventOf(m_quest->definition()) : nullptr;
  const ILiveOpEvent* event = condition ? RunningEvent(condition->m_eventId.value()) : nullptr;
  const IBoardOwner* board = event ? event->board() : nullptr;
  ILiveOpPhase* phase = board && !board->isOpen() ? event->GetCurrentPhase() : nullptr;
  if (!phase) return tellMeta(GameEvents::RequestPlayCore(BoardOf(event)));
  // The other way needs no Close here, as the popup closes itself on RequestPlayCore. The phase
  // popup sends no such message from here, so the list is closed by hand first.
  if (auto* list = object().findAbove<DailyQuestPopup>()) list->Close();
  phase->ShowPhasePopup();
}

// ---- A gift of the streak

void DailyQuestMilestoneCell::Initialise(const DailyQuestMilestoneDefinition& milestone) {
  m_milestone = &milestone;
  m_rewards->SetRewards(
      RewardItemExtensions::GroupRewards(RewardItemExtensions::GetItems(milestone.m_rewards)), true);
  // The day includes the rounds already done: with a loop of 28 days and one round behind, the
  // gift for 7 days reads 35. It is written once, when the cell is made.
  m_days->m_text = std::to_string(manager().streak().GetDayOf(milestone));
  manager().onChange.add(*this, [this] {
    // As long as the spark's flight in LetSparkFly; change both together, or the bar moves before
    // the spark arrives or long after.
    m_wait = 1;  // for the spark
    show();
  });
  show();
}

// Compares addresses, so the cell must hold the very definition that the settings give out.
bool DailyQuestMilestoneCell::isNext() const {
  return m_milestone && manager().streak().GetNextMilestone() == m_milestone.get();
}

void DailyQuestMilestoneCell::onEnabled() {
  // Forgetting the last trigger makes show() send it again, which it would otherwise skip as
  // unchanged.
  m_state.clear();
  show();
}

void DailyQuestMilestoneCell::show() {
  if (!m_milestone) return;
  const DailyQuestStreak& streak = manager().streak();
  // Ready means next in line and no gift taken today; whether enough days are there is not asked.
  // Once today's gift is taken, the following one stays locked until the new day resets that mark.
  const bool isReady = isNext() && !streak.HasClaimedToday();
  const std::string state = streak.HasClaimed(*m_milestone) ? "Claimed"
                            : isReady                       ? "LockedtoReady"
                                                            : "Locked";
  // onChange comes often, and a trigger set again would start the same animation anew.
  if (std::exchange(m_state, state) != state) object().find<Animator>()->setTrigger(state);
  showDays();
}

// The way to it from the gift before: the days that are behind, and today's part.
void DailyQuestMilestoneCell::showDays() {
  // Ends as the days of the gift before this one, or 0 for the first. That relies on the content
  // listing the gifts by rising days; empty entries are passed over.
  int32_t before = 0;
  for (const Ref<DailyQuestMilestoneDefinition>& milestone :
       DailyQuestManager::settings()->m_streakMilestones) {
    if (milestone.get() == m_milestone.get()) break;
    if (milestone) before = milestone->m_daysRequired;
  }
  const DailyQuestStreak& streak = manager().streak();
  const int32_t today = manager().GetDaySet();
  // One that is due already waits until today counts, too.
  const int32_t daysLeft =
      std::max(streak.GetDayOf(*m_milestone) - streak.GetDays(today) + (streak.HasCounted(today) ? 1 : 0), 1);
  // At least 1, as it is divided by below.
  const auto all = float(std::max(m_milestone->m_daysRequired - before, 1));
  // Take gifts at 3 and 7 days, a streak begun on day 100, and today 104. Four days are done, so 3
  // are left of 4, and 0.25 lies behind. Once today counts there are five, but the added 1 keeps 3
  // left, so the bar doesn't jump. On day 102, just counted, 5 are left of 4, which would give
  // -0.25 and is cut to 0.
  const float behind = std::max(1 - float(daysLeft) / all, 0.0f);
  needRect(m_daysBehind->object()).m_anchorMax.x = behind;
  m_daysBehind->object().setActive(isNext() && behind > 0);
  RectTransform& part = needRect(m_today->object());
  // Today's part is one day wide, from 0.25 to 0.5 in that example, and its left end is drawn back
  // by the overlap to leave no gap at the round end.
  part.m_anchorMin.x = std::max(behind - m_overlap, 0.0f);
  part.m_anchorMax.x = behind + 1 / all;
  // A day that has brought the gift before is no part of it.
  m_today->object().setActive(isNext() && float(daysLeft) <= all);
}

// Never back: what is done is done.
void DailyQuestMilestoneCell::update() {
  // Runs on below zero, which does no harm, as onChange sets it anew.
  m_wait -= float(world().time.delta);
  // The list still hangs there while the game begins anew.
  const auto* daily = Injection::Get<DailyQuestManager>();
  // Without quests there would be a division by zero below.
  if (m_wait > 0 || !daily || !isNext() || daily->quests().empty()) return;
  // Counts what was claimed, not what was completed: with 2 of 5 taken the bar goes to 0.4. It
  // fills at one whole bar a second, so a step of 0.2 takes a fifth of a second.
  const float today = float(daily->GetNumberOfClaimedQuests()) / float(daily->quests().size());
  if (m_today->m_value < today)
    m_today->m_value = std::min(m_today->m_value + float(world().time.delta), today);
}

// ---- The list

void DailyQuestPopup::ShowPopup() {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (popups) popups->ShowPopup<DailyQuestPopup>(assetGuid(DailyQuestManager::settings()->m_dailyQuestPopup));
}

void DailyQuestPopup::ShowWhenQuiet() {
  Injection::Need<MetaPriorityManager>().WhenQuiet(manager(), 0, MetaIdleFlags::Idle, [] { ShowPopup(); });
}

void DailyQuestPopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  // The cells are made once and keep their quests, so another set can't be shown in an open popup.
  // That is why onNewDay closes it.
  for (const Ref<Quest>& quest : manager().quests()) m_questCell.instantiate(*m_quests)->Initialise(*quest);
  for (const Ref<DailyQuestMilestoneDefinition>& milestone :
       DailyQuestManager::settings()->m_streakMilestones) {
    if (milestone) m_milestoneCell.instantiate(*m_milestones)->Initialise(*milestone);
  }
  manager().onChange.add(*this, [this] { show(); });
  manager().onNewDay.add(*this, [this] { Close(); });
  hearMeta<GameEvents::RequestPlayCore>(*this, [this](const auto&) { Close(); });
  const auto countDown = [this] {
    const TimeSpan left = manager().GetTimeToRefresh();
    m_timeRemaining->m_text = Loc::FormatTimeSpanTarget(left);
    // The parent is hidden along with the label when no time is left.
    m_timeRemaining->object().parent()->setActive(left > TimeSpan());
  };
  Injection::Need<TimersManager>().onTick.add(*this, countDown);
  // Fills in the time at once instead of at the next tick.
  countDown();
  // Has to come before show(), which compares with it. Otherwise opening the list on a day that
  // already counts would play m_dayCounts as if it had just happened.
  m_hasCounted = manager().streak().HasCounted(manager().GetDaySet());
  show();
}

void DailyQuestPopup::show() {
  const auto write = [](Label& label, const char* text, const Loc::Replacements& gaps) {
    label.m_text = Loc::GetTranslationById(text);
    for (const auto& [key, value] : gaps) label.m_text = Loc::DoReplacement(label.m_text, key, value);
  };
  const DailyQuestManager& quests = manager();
  // With 3 wanted, a fourth finished quest still reads 3 of 3.
  const int32_t wanted = DailyQuestManager::settings()->m_questsPerDayForStreak;
  // The day counts once enough are done. Those beyond that have their own rewards.
  const int32_t done = std::min(quests.GetNumberOfCompletedQuests(), wanted);
  const DailyQuestStreak& streak = quests.streak();
  const int32_t today = quests.GetDaySet();
  // Who was paid for the last day only this morning has the days for a gift, and gets it with today's.
  const bool isGiftWaiting = streak.CanClaimNextMilestone(today) && !streak.HasCounted(today);
  write(*m_completedToday,
        isGiftWaiting ? "quests-today-gift" : "quests-today",
        {{"DONE", std::to_string(done)}, {"ALL", std::to_string(wanted)}});
  write(*m_streakDays, "quests-streak", {{"DAYS", std::to_string(streak.GetDays(today))}});
  m_dayCompletion->setActive(quests.CanClaimNextMilestone());
  // Exchanged on each call, so the timeline plays on the change from not counted to counted and
  // not on later redraws. With a gift to take, m_dayCompletion stands in for it.
  const bool hadCounted = std::exchange(m_hasCounted, streak.HasCounted(today));
  if (m_hasCounted && !hadCounted && !quests.CanClaimNextMilestone()) m_dayCounts->play();
}

// Null when no cell holds the next gift; the callers then neither scroll nor send a spark.
DailyQuestMilestoneCell* DailyQuestPopup::nextMilestone() const {
  for (const auto& cell : m_milestones->children()) {
    auto* milestone = cell->find<DailyQuestMilestoneCell>();
    if (milestone && milestone->isNext()) return milestone;
  }
  return nullptr;
}

void DailyQuestPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  scrollToNextMilestone();
}

void DailyQuestPopup::scrollToNextMilestone() {
  DailyQuestMilestoneCell* next = nextMilestone();
  if (!next) return;
  // The view's own scrolling is stopped before the tween takes over the position.
  m_milestoneScroll->stop();
  RectTransform& content = *m_milestoneScroll->m_content;
  const float to = scrollPositionOf(*m_milestoneScroll, next->object()).x;
  tweenMember(world(), content, content.m_anchoredPosition.x, to, AutoScrollTarget::Time)
      ->ease(AutoScrollTarget::Easing);
}

void DailyQuestPopup::LetSparkFly(SceneObject& from) {
  const DailyQuestMilestoneCell* next = nextMilestone();
  if (!next) return;
  m_spark->setActive(true);
  m_spark->setWorldPosition(from.worldPosition());
  // The target is read once at the start, so the spark doesn't follow a list that scrolls
  // meanwhile.
  const Ref<Tween> flight = tweenWorldMove(*m_spark, next->m_today->object().worldPosition(), 1);
  flight->ease(Ease::InOutSine);
  flight->completed.add(*this, [this] { m_spark->setActive(false); });
}

void DailyQuestPopup::ClaimCurrentMilestone() {
  manager().ClaimNextMilestone(*m_dayCompletion);
  // Comes after the claim, so that the gift looked up is already the following one.
  scrollToNextMilestone();
}

void DailyQuestPopup::OnInfoPopup() {
  const Guid popup = assetGuid(DailyQuestManager::settings()->m_dailyQuestInfoPopup);
  Injection::Need<MoravelUIPopupController>().ShowPopup(popup);
}

// ---- What was missed

void DailyQuestMissedRewardsPopup::ShowPopup(const Rewards& rewards,
                                             const Ref<MergerRewardUISequenceQueue>& flight) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups) return;
  popups->ShowPopup<DailyQuestMissedRewardsPopup>(
      assetGuid(DailyQuestManager::settings()->m_dailyQuestMissedRewardsPopup),
      [rewards, flight](DailyQuestMissedRewardsPopup& popup) {
        // The rewards and the flight are captured by value, so setting up the popup doesn't depend
        // on the caller's variables. Without a flight the rewards are just shown.
        popup.m_rewards->SetRewards(rewards, true);
        if (flight) {
          flight->BlockTouches();
          flight->LeaveWith(popup, popup.m_rewards.get());
        }
        popup.onClosed.add(popup, [flight](BaseLayerElement&) {
          // The stars may have brought a level, which comes first.
          if (!flight || !flight->isRunning()) return DailyQuestPopup::ShowWhenQuiet();
          // While the flight still runs, the list waits for its end; otherwise it is asked for as
          // soon as this popup closes.
          flight->onComplete.add(*flight, [](AbstractQueueItem&) { DailyQuestPopup::ShowWhenQuiet(); });
        });
      });
}

}  // namespace mirrowen
