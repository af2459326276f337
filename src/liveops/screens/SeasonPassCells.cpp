/*
 * Draws the steps and quests of a season and passes the player's clicks on. Initialise binds a
 * tier cell to an event and a tier, fills both prize sides, hooks their events and ends in
 * Refresh, which reads progress, completion and collection anew and hands each side a state.
 * Clicks come back through those events and end in collecting, a confirmation or a look at the
 * town, and the season is asked again before anything happens. Event, tier and quest are held
 * weakly, so a tier cell whose tier is gone refreshes nothing.
 */
#include "liveops/screens/SeasonPassCells.h"

#include <algorithm>

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/screens/SeasonPassPopups.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/hud/ProgressBarReward.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/quests/Quest.h"
#include "meta/quests/QuestDisplays.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(GenericRewardCell,
            Component,
            (m_rewardGroups,
             m_narrative,
             m_decoration,
             m_narrativeIcon,
             m_decorationIcon,
             m_decorationTag,
             m_decorationTagText,
             m_besides,
             m_ready,
             m_claim,
             m_tick,
             m_lock,
             m_opens),
            (OnClickCell, OnClaim, OnLook))
SCREEN_TYPE(SeasonPassRewardTierProgressIndicator,
            Component,
            (m_locked,
             m_inProgress,
             m_completed,
             m_isDifficult,
             m_progress,
             m_indexLabel,
             m_progressLabel,
             m_targetIcon,
             m_progressBar))
SCREEN_TYPE(SeasonPassRewardTierCell,
            Component,
            (m_freeRewardCell, m_premiumRewardCell, m_tierProgressIndicator))
SCREEN_TYPE(
    SeasonPassQuestCell,
    Component,
    (m_target, m_done, m_questLockedOverlayButton, m_descriptionText, m_progressBar, m_rewards, m_timer),
    (OnLockedQuest))

SceneObject* instantiateNow(const Guid& source, SceneObject& parent) {
  // A missing Assets service ends like an asset of the wrong kind: an error in the log and null.
  // The local reference keeps the asset alive while the template is used.
  auto* assets = Injection::Get<Assets>();
  const Ref<Object> asset = assets ? assets->loadNow(source) : nullptr;
  const auto* look = dynamic_cast<const Template*>(asset.get());
  if (!look) Log::Error("There is no template for a part of an event's screen");
  return look ? &look->instantiate(parent) : nullptr;
}

// ---- What a goal brings

bool GenericRewardCell::SetReward(const RewardDefinition& reward, const Guid& speaker) {
  // The first story and the first town item decide how the cell looks. Further ones of either kind
  // are neither shown nor counted, and null entries are skipped; all the rest are prizes.
  const RewardItemCutscene* story = nullptr;
  const RewardItemShopItem* look = nullptr;
  Rewards prizes;
  for (const Ref<RewardItem>& item : reward.m_rewardItems) {
    const auto* isStory = dynamic_cast<const RewardItemCutscene*>(item.get());
    const auto* isLook = dynamic_cast<const RewardItemShopItem*>(item.get());
    if (isStory && !story) story = isStory;
    if (isLook && !look) look = isLook;
    if (item && !isStory && !isLook) prizes.push_back(item);
  }
  // Group i is laid out for i + 1 prizes: with two prizes only m_rewardGroups[1] is shown and gets
  // prizes 0 and 1. A story or a town item hides all groups, which also clears away what an
  // earlier reward had switched on.
  for (size_t i = 0; i < m_rewardGroups.size(); ++i) {
    const bool isShown = prizes.size() == i + 1 && !story && !look;
    setActive(m_rewardGroups[i], isShown);
    if (!isShown || !m_rewardGroups[i]) continue;
    const auto displays = m_rewardGroups[i]->findAllBelow<RewardImageDisplay>(Inactive::Include);
    for (size_t prize = 0; prize < std::min(displays.size(), prizes.size()); ++prize)
      displays[prize]->SetReward(*prizes[prize], true);
  }
  // Prizes already shown in a group are not handed over here, so an empty list goes in unless a
  // story or a town item has taken their place.
  if (m_besides) m_besides->SetRewards(story || look ? prizes : Rewards());
  // A town item goes before a story: a reward with both shows only the decoration.
  setActive(m_decoration, look);
  setActive(m_narrative, story && !look);
  if (look) {
    // The shop item may be missing. The cast of null is null again, so the icon stays as it was
    // and the tag gets an empty text.
    const auto* item = look->m_shopItem.value();
    const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(item);
    if (m_decorationIcon && option && option->m_icon) m_decorationIcon->Show(assetGuid(option->m_icon));
    if (m_decorationTagText) m_decorationTagText->m_text = item ? Loc::Translate(item->m_name) : "";
  } else if (story && m_narrativeIcon) {
    // The speaker's picture goes before the story's own icon. With neither, the old picture stays.
    const Guid picture = speaker.empty() ? assetGuid(story->m_icon) : speaker;
    if (!picture.empty()) m_narrativeIcon->Show(picture);
  }
  // With three groups, four plain prizes give false and no group is shown. With a story or a town
  // item the number does not matter, since the others go to m_besides.
  return story || look || prizes.size() <= m_rewardGroups.size();
}

void GenericRewardCell::SetState(RewardCellState state, bool isLocked) {
  const bool canTake = state == RewardCellState::Completed && !isLocked;
  // The opening belongs to a change from shut to free that this cell has seen. m_wasShut starts as
  // false, so a cell whose first state can be taken opens without a show, while Locked followed by
  // Completed asks for one. The wish outlasts further calls while the cell is hidden, and is
  // dropped when the prize is locked or collected before it was played.
  m_hasToOpen = canTake && (m_hasToOpen || m_wasShut);
  m_wasShut = !canTake;
  tryOpen(0);
  setActive(m_ready, canTake);
  setActive(m_claim, canTake);
  setActive(m_decorationTag, !canTake);  // it would look out behind the button
  setActive(m_tick, state == RewardCellState::Collected);
  // RewardCellState::Locked alone, a tier not yet reached, brings no padlock. That follows
  // isLocked, and a collected prize has its tick instead.
  setActive(m_lock, isLocked && state != RewardCellState::Collected);
  if (auto* group = object().find<CanvasGroup>())
    group->m_alpha = state == RewardCellState::Collected ? 0.72f : 1;
}

void GenericRewardCell::tryOpen(double wait) {
  // The exchange stands last on purpose: a cell that is not running keeps the wish for onEnabled,
  // and one that runs spends it, so it plays once.
  if (!m_opens || !running() || !std::exchange(m_hasToOpen, false)) return;
  // The wait lies before the start: 0.8 sets the time to -0.8, and the timeline has that long to
  // go before zero.
  m_opens->setTime(-wait);
  m_opens->play();
}

// Behind another screen it waits until the player is back, and the list has come to rest.
void GenericRewardCell::onEnabled() { tryOpen(0.8); }

// Whoever has left meanwhile finds it open.
void GenericRewardCell::onDisabled() {
  if (m_opens && m_opens->playing()) m_opens->skipToEnd();
}

// ---- A tier

static bool isHard(const RewardTierGoal& tier) {
  // The cast is not checked, so the definition behind a tier must be a RewardTierGoalDefinition.
  return static_cast<const RewardTierGoalDefinition&>(tier.definition()).m_isHarderTier;
}

// One of completed, in progress and locked is on at a time. Completion goes first, so a finished
// tier shows as completed even when isActive is true.
void SeasonPassRewardTierProgressIndicator::Setup(const RewardTierGoal& tier, int32_t number, bool isActive) {
  setActive(m_completed, tier.IsCompleted());
  setActive(m_inProgress, isActive && !tier.IsCompleted());
  setActive(m_locked, !isActive && !tier.IsCompleted());
  setActive(m_progress, isActive && !tier.IsCompleted());
  setActive(m_isDifficult, isHard(tier));
  if (m_indexLabel) m_indexLabel->m_text = std::to_string(number);
  if (m_targetIcon) m_targetIcon->SetReward(CurrencyId::SeasonPassPoint);
  if (m_progressLabel) {
    m_progressLabel->m_text =
        std::to_string(tier.GetCompletedAmount()) + "/" + std::to_string(tier.GetRequiredAmount());
  }
  // The amount needed comes first, then the amount reached; the quest cell passes them in the same
  // order.
  if (m_progressBar)
    m_progressBar->SetProgress(float(tier.GetRequiredAmount()), float(tier.GetCompletedAmount()));
}

// Null before Initialise and again once the event or the tier is gone. A result therefore also
// proves that m_liveOp and m_tier can be used, and the other methods lean on that.
SeasonPassLiveOpFeature* SeasonPassRewardTierCell::pass() const {
  return m_liveOp && m_tier ? m_liveOp->TryGetFeatureProcessor<SeasonPassLiveOpFeature>() : nullptr;
}

GenericRewardCell* SeasonPassRewardTierCell::cellOf(SeasonPassSide side) const {
  return side == SeasonPassSide::Free ? m_freeRewardCell.get() : m_premiumRewardCell.get();
}

// It may be called again with another tier: the list does so when the bank's cell moves on to the
// next bank tier.
void SeasonPassRewardTierCell::Initialise(ILiveOpEvent& event, RewardTierGoal& tier) {
  m_liveOp = &event;
  m_tier = &tier;
  for (const SeasonPassSide side : {SeasonPassSide::Free, SeasonPassSide::Premium}) {
    GenericRewardCell* cell = cellOf(side);
    const Ref<RewardDefinition> reward = pass() ? pass()->rewardOf(tier, side) : nullptr;
    if (!cell) continue;
    // A side without a reward is hidden and left alone here, and show skips it as well.
    cell->object().setActive(bool(reward));
    if (!reward) continue;
    const auto* told = pass()->GetConfirmationPopupDefinition(*reward);
    cell->SetReward(*reward, told ? assetGuid(told->m_chathead) : Guid());
    cell->onClaim.set(*this, [this, side] { collect(side); });
    cell->onClicked.set(*this, [this, side] { touch(side); });
    cell->onLook.set(*this, [this, side] { showInTown(*m_liveOp, *m_tier, side, *m_preview); });
  }
  Refresh();
}

// Lessons find the steps by their names.
static std::string nameOf(const RewardTierGoal& tier, const SeasonPassLiveOpFeature& season) {
  const auto tiers = season.AllGoals();
  const auto place = size_t(std::ranges::find(tiers, &tier) - tiers.begin());
  // The first hard tier after an easier one has a name of its own, and that goes before Pending.
  // With tiers 0 to 3 easy and 4 and 5 hard, 4 is SeasonPassRewardTierLast, while 5 ends in its
  // index, or in Pending when it is the active one.
  if (place > 0 && isHard(tier) && !isHard(*tiers[place - 1])) return "SeasonPassRewardTierLast";
  const bool isActive = season.GetActiveRewardGoal() == &tier;
  return "SeasonPassRewardTier" + (isActive ? "Pending" : std::to_string(place));
}

void SeasonPassRewardTierCell::Refresh() {
  if (!pass()) return;
  object().name = nameOf(*m_tier, *pass());
  // Kept for the progress bar of the list, which thus follows what the cells show and not the goal
  // itself. While the list is held, both stand still.
  m_progress = m_tier->shownProgress();
  const bool isActive = pass()->GetActiveRewardGoal() == m_tier.get();
  if (m_tierProgressIndicator) m_tierProgressIndicator->Setup(*m_tier, pass()->NumberOf(*m_tier), isActive);
  // Each cell settles this for itself, so the target moves to the next step when the cells are
  // refreshed after a tier was reached.
  SetFlyTarget(isActive);
  show(SeasonPassSide::Free);
  show(SeasonPassSide::Premium);
}

void SeasonPassRewardTierCell::show(SeasonPassSide side) {
  GenericRewardCell* cell = cellOf(side);
  if (!cell || !pass()->rewardOf(*m_tier, side)) return;
  // A lesson's lock makes the tier look unreached, but a prize already collected stays collected.
  // Without the pass, the golden side of a reached tier gets Completed together with isLocked: a
  // padlock and no claim button.
  const bool canTake = m_tier->IsCompleted() && !m_isLockedForTutorial;
  const RewardCellState reached = canTake ? RewardCellState::Completed : RewardCellState::Locked;
  cell->SetState(pass()->isCollected(*m_tier, side) ? RewardCellState::Collected : reached,
                 side == SeasonPassSide::Premium && !pass()->hasPremiumPass());
}

void SeasonPassRewardTierCell::SetLockedForTutorial(bool isLocked) {
  m_isLockedForTutorial = isLocked;
  Refresh();
}

// A story has the screen to itself, and this cell is gone with its popup then. The season comes back behind
// it.
void SeasonPassRewardTierCell::collect(SeasonPassSide side) {
  // The cell may have been drawn a while ago, so the season is asked again at the click. This also
  // stops a second click on a prize that was just taken.
  if (!pass() || m_isLockedForTutorial || !pass()->CanCollect(*m_tier, side)) return;
  collectReward(*m_liveOp, *m_tier, side, cellOf(side)->object());
}

// A story says first what it is about. Any other prize is taken by its picture as by the button on it.
void SeasonPassRewardTierCell::touch(SeasonPassSide side) {
  if (!pass() || pass()->isCollected(*m_tier, side)) return;
  const GenericRewardCell& cell = *cellOf(side);
  // True comes only for a reward with a story, reached or not, and its popup then does the
  // collecting. For all others the claim button is clicked, if there is one.
  if (showItemConfirmation(*m_liveOp, *m_tier, side, cell.object())) return;
  if (auto* claim = cell.m_claim ? cell.m_claim->find<Button>() : nullptr) claim->click();
}

// The list also measures its bar by this object, so it decides where the bar meets the step as
// well as where the points fly.
SceneObject& SeasonPassRewardTierCell::GetTarget() {
  return m_tierProgressIndicator ? m_tierProgressIndicator->object() : object();
}

void SeasonPassRewardTierCell::SetFlyTarget(bool isTarget) {
  auto* targets = Injection::Get<RewardSettingsController>();
  // The exchange runs first, so the flag is right even without a controller, and an unchanged
  // value ends here: adding and removing stay in pairs. onDestroyed passes false, so a cell signs
  // off before it is gone.
  if (std::exchange(m_isFlyTarget, isTarget) == isTarget || !targets) return;
  if (isTarget) {
    targets->SetCurrencyFlyTarget(CurrencyId::SeasonPassPoint, *this);
  } else {
    targets->RemoveCurrencyFlyTarget(CurrencyId::SeasonPassPoint, *this);
  }
}

// ---- A quest

void SeasonPassQuestCell::Initialise(Quest& quest, const SeasonPassLiveOpFeature* pass) {
  // Compared before m_quest is overwritten. The target is set up only for another quest; the rest
  // is written each time, as progress, state and pass may have changed.
  const bool isNew = m_quest.get() != &quest;
  m_quest = &quest;
  m_pass = pass;
  if (m_target && isNew) m_target->Setup(quest);
  if (m_descriptionText) m_descriptionText->m_text = quest.GetDescription();
  if (m_progressBar) m_progressBar->SetProgress(float(quest.target()), float(quest.progress()));
  if (m_rewards) m_rewards->SetRewards(quest.GetRewards());
  // Off until SetTimer turns it on, so SetTimer has to come after Initialise.
  if (m_timer) m_timer->object().setActive(false);
  setActive(m_done, quest.state() != QuestState::Active);
  // A claimed quest is never covered, while one that is done but not claimed still is as long as
  // the pass is missing.
  const bool needsPass = quest.record()->m_isPremiumQuest && quest.state() != QuestState::Claimed;
  setActive(m_questLockedOverlayButton, needsPass && pass && !pass->hasPremiumPass());
}

void SeasonPassQuestCell::SetTimer(DateTime endTime) {
  if (!m_timer) return;
  m_timer->object().setActive(true);
  // Then only a new day is waited for.
  m_timer->onTimerExpired.set(*this, [this] { m_timer->object().setActive(false); });
  // Started after the handler is set, so an expiry raised from within Initialise would not be
  // missed.
  m_timer->Initialise(endTime);
}

void SeasonPassQuestCell::OnLockedQuest() {
  if (m_pass) m_pass->ShowPremiumPassBuyPopup();
}

}  // namespace mirrowen
