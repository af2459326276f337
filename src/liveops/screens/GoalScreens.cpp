/*
 * Turns an event's goals into what the player sees: a row of prizes on a bar, the next prize with
 * its claim button, a gift, and ranks to climb. Views read the goals in Refresh, popups in
 * OnInitialise; progress and collection stay with the goals, while the screens keep weak
 * references, cells and a few flags. Both scrolling rows set a flag that lateUpdate clears once
 * the layout has given them a width. In the rank popup OnInitialise comes first, then
 * SetHasJustCompletedGoal, then DoCompleteShow, as each relies on what was stored before it.
 */
#include "liveops/screens/GoalScreens.h"

#include <algorithm>

#include "content/data/liveops/LiveOpCharacterTexts.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/RewardItemExtensions.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/features/MilestonePoolLiveOpFeature.h"
#include "liveops/screens/CommunityGoalStories.h"
#include "meta/IRewardPresenter.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocTextField.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpMultipleGoalsProgressBarBase,
            LiveOpView,
            (m_goalParent, m_barFill, m_scrollRect, m_goalCell))
SCREEN_TYPE(LiveOpGoalTierIcon,
            Component,
            (m_prize, m_isMiniGrandPrize, m_isGrandPrize, m_current, m_completed, m_targetNumberText))
SCREEN_TYPE(LiveOpGoalDisplayHelper, LiveOpView, (m_barFill, m_progressText, m_reached, m_rewardContainer))
SCREEN_TYPE(LiveOpsRunningPopup_MiniCookie,
            AbstractLiveOpPhasePopup,
            (m_displayHelper, m_button),
            (OnClaimRewardClicked))
SCREEN_TYPE(LiveOpsRunningPopup_GiftOp, LiveOpRewardsPopup, ())
SCREEN_TYPE(LiveOpBoardRankCell,
            Component,
            (m_locked,
             m_current,
             m_completed,
             m_gone,
             m_light,
             m_ownPoints,
             m_taken,
             m_progressBar,
             m_levelText,
             m_progressText,
             m_rewards))
SCREEN_TYPE(LiveOpBoardRadialProgressController, LiveOpView, (m_progressBar, m_levelText))
SCREEN_TYPE(LiveOpsRunningPopup_TierProgression,
            LiveOpsRunningPopup,
            (m_cellContainer, m_scrollRect, m_rankCell, m_rewardPool, m_rankUpSequence))
SCREEN_TYPE(LiveOpsCompletedPopup_TierProgression,
            LiveOpRewardsPopup,
            (m_rankCell, m_buttonText, m_farewellText))

static std::vector<ILiveOpGoal*> allGoals(const ILiveOpEvent& event) {
  // Goals of one provider stay together, and the providers keep their order. An event without the
  // reward feature gives an empty list, on which the row's Refresh stops. The pointers are
  // borrowed from the providers.
  std::vector<ILiveOpGoal*> goals;
  const auto* behaviour = event.TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>();
  for (const ILiveOpFeatureGoalProvider* provider :
       behaviour ? behaviour->GoalProviders() : std::vector<ILiveOpFeatureGoalProvider*>()) {
    const auto own = provider->Goals();
    goals.insert(goals.end(), own.begin(), own.end());
  }
  return goals;
}

// ---- Goals in a row

void LiveOpGoalTierIcon::answerTap() {
  if (!m_event || !m_goal) return;
  // A collected goal is answered before the phase is looked at, so its story can be read again
  // when the event is no longer running. The check below holds back previews and the way to the
  // counter outside the running phase.
  if (m_goal->HasRewardBeenCollected()) return ShowStoryAgain(*m_event, *m_goal);
  const ILiveOpPhase* phase = m_event->GetCurrentPhase();
  const Ref<RewardDefinition> reward = m_goal->reward();
  if (!phase || phase->phaseId() != LiveOpPhaseId::Running || !reward) return;
  // Without a town prize the tap goes to the popup around this icon, and just for a completed
  // goal. An icon that stands in no such popup then does nothing.
  const ShopItemDefinitionUpgradeOption* prize = townPrizeAmong(reward->m_rewardItems);
  if (!prize) {
    // What waits is taken at the counter.
    auto* page = object().findAbove<AbstractLiveOpPhasePopup>();
    if (page && m_goal->IsCompleted()) page->OnStartSellingButton();
    return;
  }
  MetaItemPreviewData data =
      PrizePreview::dataOf(*prize, m_event->eventDefinition(), m_event->LiveOpId()->id());
  data.liveOpGoalIndex = m_goal->goalIndex();
  m_preview->show(data);
}

void LiveOpGoalTierIcon::Setup(ILiveOpEvent& event,
                               const ILiveOpGoal& goal,
                               bool isCurrent,
                               int64_t pointsBefore) {
  // Compared before m_goal is overwritten. Setup runs again at each Refresh of the row, and this
  // keeps the error below from being logged anew while the icon still shows the same goal.
  const bool isAnother = m_goal != &goal;
  m_event = &event;
  m_goal = &goal;
  if (m_prize) {
    // The handler reads m_event and m_goal when it is called, so a tap acts on the goal that was
    // set last.
    m_prize->onClicked.set(*this, [this] { answerTap(); });
  }
  const Ref<RewardDefinition> reward = goal.reward();
  if (m_prize) m_prize->object().setActive(bool(reward));
  if (m_prize && reward) {
    if (!m_prize->SetReward(*reward) && isAnother) {
      Log::Error("Too many or not enough rewards for available goal icons! Event " +
                 event.eventDefinition().m_Id + ", goal " + std::to_string(goal.goalIndex()));
    }
    // Locked covers two cases: the goal is not reached yet, or it is reached and its prize still
    // waits. The tick in m_completed tells them apart.
    m_prize->SetState(goal.IsCompleted() && goal.HasRewardBeenCollected() ? RewardCellState::Collected
                                                                          : RewardCellState::Locked);
  }
  // A goal of another kind than a collection goal passes as a standard prize and shows its own
  // amount without a sum.
  const auto* content = dynamic_cast<const CollectionGoalDefinition*>(&goal.definition());
  const auto importance = content ? content->m_goalImportance : CollectionGoalImportance::StandardPrize;
  setActive(m_isMiniGrandPrize, importance == CollectionGoalImportance::MiniGrandPrize);
  setActive(m_isGrandPrize, importance == CollectionGoalImportance::BigGrandPrize);
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  const bool isOver = phase && phase->phaseId() == LiveOpPhaseId::Complete;
  setActive(m_completed, goal.IsCompleted());
  // The row passes isCurrent for completed goals too, so completion has to be checked here again.
  setActive(m_current, isCurrent && !goal.IsCompleted() && !isOver);
  if (auto* group = object().find<CanvasGroup>()) group->m_alpha = isOver && !goal.IsCompleted() ? 0.5f : 1;
  // With goals of 10, 20 and 30, pointsBefore is 30 for the third: it shows 60 when this is set
  // and 30 when it is not.
  const bool showsSum = content && content->m_showTargetAmountWithSumOfPreviousGoals;
  // The tick stands where the number was.
  if (m_targetNumberText)
    m_targetNumberText->m_text =
        goal.IsCompleted() ? "" : Loc::GetNumber(goal.GetRequiredAmount() + (showsSum ? pointsBefore : 0));
}

void LiveOpMultipleGoalsProgressBarBase::Refresh() {
  const auto goals = allGoals(*liveOp());
  if (!m_goalParent || !m_goalCell || goals.empty()) return;
  // A scroll is asked for when the first cells are made and stays pending until lateUpdate has
  // done it. Later refreshes reuse the cells and leave the player's own scrolling alone.
  m_hasToScroll = m_hasToScroll || m_cells.empty();
  while (m_cells.size() < goals.size()) m_cells.emplace_back(m_goalCell.instantiate(*m_goalParent));
  int64_t points = 0;
  float done = 0;
  for (size_t i = 0; i < goals.size(); ++i) {
    // done counts the full goals plus the part of the one in work, so it equals i while the goals
    // before i are full. The exact comparison relies on shownProgress() being exactly 1 for a full
    // goal. With progress 1 and 0.5 in the first two of three goals, done goes 0, 1, 1.5, and the
    // third is not current.
    const bool isCurrent = done == float(i);
    if (m_cells[i]) m_cells[i]->Setup(*liveOp(), *goals[i], isCurrent, points);
    // Lessons find them by their names.
    const bool isLast = i + 1 == goals.size();
    if (m_cells[i]) m_cells[i]->object().name = "GoalIcon_" + (isLast ? "Final" : std::to_string(i));
    points += goals[i]->GetRequiredAmount();
    if (isCurrent) done += goals[i]->shownProgress();
  }
  // It begins half a cell before the first place.
  const float places = 2 * float(goals.size()) - 1;
  // The first place lies one unit from the start and the others two units apart, which makes 2n -
  // 1 units. For three goals, done = 1.5 gives (3 - 1) / 5 = 0.4, done = 1 gives 0.2, and done = 3
  // fills the bar.
  m_progress = (done < 1 ? done : 2 * done - 1) / places;
  if (m_barFill) m_barFill->m_value = m_progress;
}

// The first look goes to where the player is.
void LiveOpMultipleGoalsProgressBarBase::lateUpdate() {
  RectTransform* row = m_goalParent ? rectOf(*m_goalParent) : nullptr;
  if (!m_hasToScroll || !m_scrollRect || !row) return;
  const float width = row->size().x, seen = m_scrollRect->viewport().size().x;
  if (width <= seen) return;  // Nothing to scroll, or not laid out yet.
  // Puts the end of the fill a third of the view from its left edge. A row of 900 in a view of 300
  // with progress 0.4 gives (360 - 100) / 600, about 0.43. The clamp stops at the ends of the row.
  m_scrollRect->setNormalizedPosition(
      {std::clamp((m_progress * width - seen / 3) / (width - seen), 0.f, 1.f), 0});
  m_hasToScroll = false;
}

// ---- The next prize

ILiveOpGoal* LiveOpGoalDisplayHelper::GetVisibleGoal() const {
  const auto* provider = feature<ILiveOpFeatureGoalProvider>();
  if (!provider) return nullptr;
  // The first completed goal whose prize is not collected goes before the current one. The result
  // can be null, and the callers check for that.
  for (ILiveOpGoal* goal : provider->Goals()) {
    if (goal->IsCompleted() && !goal->HasRewardBeenCollected()) return goal;
  }
  return provider->CurrentGoal();
}

void LiveOpGoalDisplayHelper::Refresh() {
  ILiveOpGoal* goal = GetVisibleGoal();
  if (!goal) return;
  // Goals whose prizes are collected no longer count. After a goal of 10 was claimed with 3 points
  // in the next one, the sum is 3.
  int64_t sum = 0;
  for (const ILiveOpGoal* other : feature<ILiveOpFeatureGoalProvider>()->Goals()) {
    if (!other->HasRewardBeenCollected()) sum += other->GetCompletedAmount();
  }
  const int64_t required = goal->GetRequiredAmount();
  if (m_barFill) {
    // A completed goal fills the bar whatever the sum is. An open one is capped at 1, because the
    // sum also takes in points of other goals.
    m_barFill->m_value = goal->IsCompleted() ? 1 : std::min(float(sum) / float(required), 1.f);
    m_barFill->m_fillStyle = goal->IsCompleted() ? "fill" : "fillSun";
  }
  if (m_progressText) {
    m_progressText->m_text = std::to_string(sum) + "/" + std::to_string(required);
    m_progressText->object().setActive(!goal->IsCompleted());
  }
  setActive(m_reached, goal->IsCompleted());
  // Reward cells are built for another goal or an empty panel, not at each change of points.
  if (!m_rewardContainer || (m_shownGoal == goal && m_rewardContainer->cells().size())) return;
  m_shownGoal = goal;
  const Ref<RewardDefinition> reward = goal->reward();
  m_rewardContainer->SetRewards(reward ? RewardItemExtensions::GroupRewards(reward->m_rewardItems)
                                       : Rewards());
}

void LiveOpsRunningPopup_MiniCookie::OnInitialise() {
  needFeature<MilestonePoolLiveOpFeature>();
  // Points can come in while the popup is open, so the button is judged again whenever the event
  // changes. The direct call below sets its first state.
  m_phase->liveOpEvent().onChange.set(*this, [this](ILiveOpEvent&) { refresh(); });
  refresh();
}

void LiveOpsRunningPopup_MiniCookie::refresh() {
  const ILiveOpGoal* goal = m_displayHelper ? m_displayHelper->GetVisibleGoal() : nullptr;
  const bool isOpening = m_flight && m_flight->isRunning();
  if (m_button) m_button->m_interactable = goal && goal->IsCompleted() && !isOpening;
}

void LiveOpsRunningPopup_MiniCookie::OnClaimRewardClicked() {
  auto* pool =
      m_phase ? m_phase->liveOpEvent().TryGetFeatureProcessor<MilestonePoolLiveOpFeature>() : nullptr;
  ILiveOpGoal* goal = m_displayHelper ? m_displayHelper->GetVisibleGoal() : nullptr;
  if (!pool || !goal || !goal->IsCompleted() || (m_flight && m_flight->isRunning())) return;
  // The kind of reward is found out before Claim, so the choice below doesn't depend on what
  // claiming changes in the goal.
  const Ref<RewardDefinition> reward = goal->reward();
  const bool hasCards = reward && reward->GetRewardItemType<AbstractRewardItemCollectionPack>();
  const auto flight = pool->Claim(*goal, &m_displayHelper->object());
  // A queue is kept just for card packs, and while it runs it holds back the button. For other
  // rewards m_flight is null, and the next waiting prize can be claimed at once.
  m_flight = hasCards ? flight : nullptr;
  // The button has to be judged again when the cards are done, even if the event itself doesn't
  // change then.
  if (m_flight) m_flight->onComplete.add(*this, [this](AbstractQueueItem&) { refresh(); });
  MergerUIRewardController::Play(flight.get());
  refresh();
}

// ---- The gift

void LiveOpsRunningPopup_GiftOp::OnInitialise() {
  auto* gift = needFeature<GiftOpLiveOpFeature>();
  if (!gift) {
    m_phase->Complete(true);  // it would come again and again
    return Close();
  }
  // Claimed on opening, without a tap. If Claim gives no queue, no rewards are set.
  if (const auto flight = gift->Claim()) SetRewards({}, {flight});
}

// ---- Ranks

void LiveOpBoardRankCell::Initialize(
    int64_t score, float progress, int32_t rank, bool isComplete, bool isCurrent, const Rewards& rewards) {
  // Two flags give three looks: completed, current, and locked when neither holds. Both flags are
  // set for the highest rank in the completed popup: it then looks completed, but m_ownPoints
  // stays on.
  setActive(m_completed, isComplete);
  setActive(m_gone, isComplete);
  setActive(m_current, isCurrent && !isComplete);
  setActive(m_ownPoints, isCurrent);
  setActive(m_taken, isCurrent && !isComplete && !rewards.empty());
  setActive(m_locked, !isCurrent && !isComplete);
  if (m_progressBar) m_progressBar->m_value = isComplete ? 1 : std::clamp(progress, 0.f, 1.f);
  if (m_levelText) m_levelText->m_text = std::to_string(rank);
  // A rank left behind shows no number. The highest one, complete and current at once, still shows
  // the score.
  if (m_progressText) m_progressText->m_text = isComplete && !isCurrent ? "" : std::to_string(score);
  if (m_rewards) m_rewards->SetRewards(isComplete ? Rewards() : rewards, true);
}

void LiveOpBoardRadialProgressController::Refresh() {
  const auto* provider = feature<ILiveOpFeatureGoalProvider>();
  const auto goals = provider ? provider->Goals() : std::vector<ILiveOpGoal*>();
  if (goals.empty()) return;
  const ILiveOpGoal* next = provider->CurrentGoal();  // none once the last rank is reached
  // Without a next goal the ring is full and the text is the number of goals: with five goals, all
  // reached, it shows 5.
  if (m_progressBar) m_progressBar->m_value = next ? next->shownProgress() : 1;
  if (m_levelText) m_levelText->m_text = std::to_string(next ? next->goalIndex() : int32_t(goals.size()));
}

static Rewards rewardsOf(const ILiveOpGoal* goal) {
  const Ref<RewardDefinition> reward = goal ? goal->reward() : nullptr;
  return reward ? reward->m_rewardItems : Rewards();
}

static Rewards earnedRewards(const std::vector<ILiveOpGoal*>& goals) {
  Rewards earned;
  // Grouping waits until the loop has ended, so that the same currency from several goals can
  // become one entry. Goals without a reward add nothing.
  for (const ILiveOpGoal* goal : goals) {
    if (!goal->IsCompleted()) continue;
    const Rewards own = rewardsOf(goal);
    earned.insert(earned.end(), own.begin(), own.end());
  }
  return RewardItemExtensions::GroupRewards(earned);
}

// Money is added up there.
static size_t placeAmong(const Rewards& earned, const RewardItem& prize) {
  // After adding up, the single amount of one goal need not be in the list as an object, so a
  // currency is found by its record type. Other items are found by identity.
  const bool isMoney = dynamic_cast<const IRewardItemCurrency*>(&prize);
  const auto place = std::ranges::find_if(earned, [&](const Ref<RewardItem>& item) {
    return isMoney ? &item->recordType() == &prize.recordType() : item.get() == &prize;
  });
  // No match gives earned.size(), one past the last index.
  return size_t(place - earned.begin());
}

static size_t rankIn(const std::vector<ILiveOpGoal*>& goals) {
  // With goals done in order this is the number completed: done, done, open gives 2. When all are
  // done it is goals.size(), which must not be used as an index.
  const auto open = std::ranges::find_if(goals, [](const auto* goal) { return !goal->IsCompleted(); });
  return size_t(open - goals.begin());
}

// Above each rank stands what reaching it brings: the last goal brings one rank more than there are goals.
void LiveOpsRunningPopup_TierProgression::OnInitialise() {
  const auto* provider = needFeature<CollectionGoalListLiveOpFeature>();
  if (!provider || !m_cellContainer || !m_rankCell) return;
  const auto goals = provider->Goals();
  // Destroying a child can change the holder's list, so the loop walks over a copy.
  for (const Ref<SceneObject>& old : std::vector(m_cellContainer->children())) old->destroy();
  m_previousCell.reset();
  // The loop below takes an empty m_currentCell to mean that the current rank hasn't come yet, so
  // no old value may stay.
  m_currentCell.reset();
  m_hasToScroll = true;
  int64_t points = 0;
  // One round more than there are goals. The last cell has no goal to work on and is current when
  // nothing is left to do. With goals of 10 and 20 and 5 points in the second, the scores are 0,
  // 15 and 30.
  for (size_t i = 0; i <= goals.size(); ++i) {
    const ILiveOpGoal* goal = i < goals.size() ? goals[i] : nullptr;
    const bool isCurrent = goal ? provider->CurrentGoal() == goal : !provider->CurrentGoal();
    LiveOpBoardRankCell* cell = m_rankCell.instantiate(*m_cellContainer);
    if (!cell) return;
    cell->Initialize(points + (isCurrent && goal ? goal->GetCompletedAmount() : 0),
                     !goal       ? 1
                     : isCurrent ? goal->shownProgress()
                                 : 0,
                     int32_t(i),
                     goal && goal->IsCompleted(),
                     isCurrent,
                     rewardsOf(i > 0 ? goals[i - 1] : nullptr));
    // Lights the cell right after the current one, since the goal that leads to it is in work.
    setActive(cell->m_light, i > 0 && provider->CurrentGoal() == goals[i - 1]);
    // Overwritten until the current cell is found, so it ends as the rank just before. It stays
    // null when the current rank is the first.
    if (!m_currentCell && !isCurrent) m_previousCell = cell;
    if (isCurrent) m_currentCell = cell;
    if (goal) points += goal->GetRequiredAmount();
  }
  const Rewards earned = earnedRewards(goals);
  if (m_rewardPool) m_rewardPool->SetRewards(earned, true);
  const size_t rank = rankIn(goals);
  const Rewards newest = rank > 0 ? rewardsOf(goals[rank - 1]) : Rewards();
  // At rank 2 the newest reward is that of goals[1], and its first item stands for the whole. The
  // place is then used as an index into the pool's cells, which relies on them having the order of
  // the earned rewards.
  const size_t place = newest.empty() ? earned.size() : placeAmong(earned, *newest.front());
  const auto cells = m_rewardPool ? m_rewardPool->cells() : std::vector<SceneObject*>();
  m_newestPrize = place < cells.size() ? cells[place] : nullptr;
}

void LiveOpsRunningPopup_TierProgression::SetHasJustCompletedGoal() {
  LiveOpsRunningPopup::SetHasJustCompletedGoal();
  // Uses the cell and the prize that OnInitialise has found. If one is missing, nothing is hidden
  // and no sequence plays.
  m_hasRankedUp = m_rankUpSequence && m_previousCell && m_newestPrize;
  // Until it comes.
  if (m_hasRankedUp) m_newestPrize->place.scale = {0, 0, 1};
}

void LiveOpsRunningPopup_TierProgression::DoCompleteShow() {
  LiveOpsRunningPopup::DoCompleteShow();
  // Reading the flag also clears it, so one completed goal plays the sequence once.
  if (!std::exchange(m_hasRankedUp, false)) return;
  const auto bind = [this](const char* part, SceneObject& actual) {
    if (SceneObject* standIn = m_rankUpSequence->object().child(part))
      m_rankUpSequence->bind(*standIn, &actual);
  };
  bind("previousCell", m_previousCell->object());
  if (m_currentCell) bind("currentCell", m_currentCell->object());
  bind("newRewardPoolCell", *m_newestPrize);
  m_rankUpSequence->setTime(0);
  m_rankUpSequence->play();
}

void LiveOpsRunningPopup_TierProgression::lateUpdate() {
  RectTransform* row = m_cellContainer ? rectOf(*m_cellContainer) : nullptr;
  if (!m_hasToScroll || !m_currentCell || !m_scrollRect || !row) return;
  const float width = row->size().x, seen = m_scrollRect->viewport().size().x;
  if (width <= seen) return;  // Nothing to scroll, or not laid out yet.
  // Brings the current cell to the middle of the view. At 500 in a row of 1000 with a view of 400
  // this gives (500 - 200) / 600 = 0.5; at 100 it would be negative and is clamped to the left
  // end.
  const float at = needRect(m_currentCell->object()).m_anchoredPosition.x;
  m_scrollRect->setNormalizedPosition({std::clamp((at - seen / 2) / (width - seen), 0.f, 1.f), 0});
  m_hasToScroll = false;
}

void LiveOpsCompletedPopup_TierProgression::OnInitialise() {
  const ILiveOpEvent& event = m_phase->liveOpEvent();
  const auto* provider = needFeature<CollectionGoalListLiveOpFeature>();
  if (!provider) return;
  const auto goals = provider->Goals();
  const size_t rank = rankIn(goals);
  // At the highest rank there is no goals[rank], so its progress is given as 1 instead of being
  // read.
  const bool isHighest = rank == goals.size();
  if (m_rankCell)
    m_rankCell->Initialize(provider->TotalScore(),
                           isHighest ? 1 : goals[rank]->shownProgress(),
                           int32_t(rank),
                           isHighest,
                           true,
                           {});
  auto* collected = event.TryGetFeatureProcessor<CollectRewardItemsFromBoardLiveOpFeature>();
  Ref<MergerRewardUISequenceQueue> flight = collected ? collected->TakeFlight() : nullptr;
  // The list shown matches the queue: it is taken from the one that exists, or else built from the
  // completed goals and queued below.
  const Rewards rewards = flight ? flight->RewardItems() : earnedRewards(goals);
  // Who left the game before has them, but hasn't seen them arrive.
  if (!flight && !rewards.empty())
    flight = Injection::Need<IRewardPresenter>().QueueRewards(rewards, {}, FlySourceType::UI);
  if (flight) {
    flight->WaitFor(*this);
    flight->BlockTouches();  // somebody may talk next
  }
  SetRewards(rewards, {flight});
  // The button's text changes when there is nothing to take; UpdateText() applies the new
  // reference.
  if (m_buttonText && rewards.empty()) {
    m_buttonText->m_locText = m_farewellText;
    m_buttonText->UpdateText();
  }
  sayGoodbye();
}

}  // namespace mirrowen
