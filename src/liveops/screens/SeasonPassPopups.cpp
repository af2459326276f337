/*
 * Runs the page of a season and what opens from it. On a look at the page, finished quests are
 * claimed while the tiers are held at their old state; when the lights have flown, newly reached
 * tiers are marked as told, the last is announced in a popup, and the tiers are released to catch
 * up. Prizes are taken through collectReward, straight from a cell or from the popup that first
 * tells of a story. Popups set themselves up later than they are asked for, so they get weak
 * references and close when one of these is gone.
 */
#include "liveops/screens/SeasonPassPopups.h"

#include <algorithm>
#include <utility>

#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "economy/TimersManager.h"
#include "engine/Tween.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Toggle.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/screens/SeasonPassQuestPopups.h"
#include "meta/MetaPriorityManager.h"
#include "meta/chat/ChatNodeInstances.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/tutorials/TutorialWidgets.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "ui/input/UILayerUtil.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"
#include "ui/widgets/BreadcrumbUIController.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpsRunningPopup_SeasonPass,
            AbstractLiveOpPhasePopup,
            (m_activatePremiumPassButton, m_offersPass, m_offersSupper),
            (OnActivatePremiumPassButton))
SCREEN_TYPE(SeasonPassPopup_RewardTierController,
            LiveOpView,
            (m_rewardTiersContainer,
             m_progressBarContainer,
             m_progressBarFill,
             m_ticketActive,
             m_scrollRect,
             m_rewardTierFirstCell,
             m_rewardTierCell,
             m_bonusBankRewardTierCell,
             m_tab))
SCREEN_TYPE(SeasonPassPopup_QuestController,
            LiveOpView,
            (m_questCellWrapper, m_noMoreQuestsWrapper, m_dailyQuestRefreshWrapper, m_dailyQuestRefreshTimer))
SCREEN_TYPE(LiveOpBreadcrumb, LiveOpView, (m_text, m_changes))
SCREEN_TYPE(SeasonPassRewardTierUnlockedPopup, DefaultSoundsPopupBase, (m_tierProgressIndicator))
SCREEN_TYPE(SeasonPassItemConfirmationPopup,
            DefaultSoundsPopupBase,
            (m_label,
             m_decorationText,
             m_narrativeIcon,
             m_container,
             m_decorationSection,
             m_previewButton,
             m_confirmButton,
             m_lockNoSeasonPass,
             m_lockNoQuestCompleted),
            (OnConfirm, OnPreview))

const SeasonPassRunningPhaseAssets* seasonAssets(const ILiveOpEvent& event) {
  // Null for an event without a running phase, and for one whose extra assets are of another kind.
  // Callers then go on without the skin or the popup.
  const ILiveOpPhase* running = event.GetPhase(LiveOpPhaseId::Running);
  return running ? dynamic_cast<const SeasonPassRunningPhaseAssets*>(
                       running->definition().m_extraPhaseAssets.get())
                 : nullptr;
}

template <class Popup>
static void show(const Guid& source, std::function<void(Popup&)> setUp) {
  // Without a controller or with an empty id nothing happens and setUp is not called. Where other
  // steps hang on the popup, the caller has to test the id first, as CheckForCompletedMilestones
  // does.
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups || source.empty()) return;
  popups->ShowPopup<Popup>(source, std::move(setUp));
}

// ---- The page

static const SeasonPassLiveOpFeature* seasonOf(const ILiveOpPhase* phase) {
  return phase ? phase->liveOpEvent().TryGetFeatureProcessor<SeasonPassLiveOpFeature>() : nullptr;
}

void LiveOpsRunningPopup_SeasonPass::OnInitialise() {
  needFeature<SeasonPassLiveOpFeature>();
  // Used for the first look and for each change of the event. The button goes by
  // hasPremiumPassPlus, the two texts by hasPremiumPass: with the pass but without the plus, the
  // button stays and m_offersSupper replaces m_offersPass.
  const auto offerPass = [this](ILiveOpEvent& event) {
    const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    setActive(m_activatePremiumPassButton, season && !season->hasPremiumPassPlus());
    setActive(m_offersPass, season && !season->hasPremiumPass());
    setActive(m_offersSupper, season && season->hasPremiumPass());
  };
  offerPass(m_phase->liveOpEvent());
  m_phase->liveOpEvent().onChange.set(*this, offerPass);
}

// What was done since the last look is paid before anything is shown: a popup that is never seen loses
// nothing. The page itself comes after those that tell of it.
void LiveOpsRunningPopup_SeasonPass::DoPlace() {
  AbstractLiveOpPhasePopup::DoPlace();
  auto* tiers = object().findBelow<SeasonPassPopup_RewardTierController>(Inactive::Include);
  // Open has to come before claimQuests, because it lifts the hold that claimQuests is about to
  // set. The other way round, the tiers would show the new points before the lights had reached
  // them.
  if (tiers) tiers->Open();
  claimQuests();
}

// The pass may have been bought meanwhile, and with it quests that are done. A page that is still on its way
// as the game is left tells nothing.
void LiveOpsRunningPopup_SeasonPass::DoCompleteShow() {
  AbstractLiveOpPhasePopup::DoCompleteShow();
  // DoPlace has claimed once already. While those lights are under way nothing is claimed on top
  // of them; otherwise this second round picks up what has been added since.
  if (running() && !m_areLightsUnderWay) claimQuests();
}

// It is kept, and the next look may be at another season.
void LiveOpsRunningPopup_SeasonPass::DoCompleteClose() {
  AbstractLiveOpPhasePopup::DoCompleteClose();
  // Without a phase seasonOf gives null, so claimQuests and CheckForCompletedMilestones do nothing
  // until the page is given one again.
  m_phase.reset();
  auto* tiers = object().findBelow<SeasonPassPopup_RewardTierController>(Inactive::Include);
  if (tiers) tiers->Close();
}

void LiveOpsRunningPopup_SeasonPass::claimQuests() {
  const auto* season = seasonOf(m_phase.get());
  // This return has to stay ahead of Hold, or the tiers would be held with nobody to release them.
  if (!season || !m_phase->liveOpEvent().IsRunningEventLogic()) return;
  auto* tiers = object().findBelow<SeasonPassPopup_RewardTierController>(Inactive::Include);
  if (tiers) tiers->Hold();
  // A new level waits until the stars for it have flown.
  CurrencyStat& stars = *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Experience);
  // The Unlock below needs the same owner and must be reached on every path: a return in between
  // would leave the stars locked.
  stars.Lock(*this);
  std::vector<Ref<Quest>> claimed;
  // Each list claims for itself. The results are gathered, so that one flight shows them all.
  for (QuestsLiveOpFeature* quests : season->quests()) {
    const auto own = quests->ClaimCompleteQuests();
    claimed.insert(claimed.end(), own.begin(), own.end());
  }
  // The lights are to be seen on their way to the tiers.
  const auto goOn = [this] {
    // Lowered before anything else, as DoCompleteShow reads it to decide whether it may claim.
    m_areLightsUnderWay = false;
    // Who has closed the page meanwhile, or looks at the pass or a new level, is told at the next look.
    const auto* priorities = Injection::Get<MetaPriorityManager>();
    // A page that is not Shown yet only lowers the flag here. DoCompleteShow then claims again and
    // comes back to this point, and until a Release the tiers stay held.
    const bool isLevelDue = priorities && priorities->AreProcessesRunning(MetaIdleFlags::ProgressionQueue);
    if (state() == UiShowHideState::Shown && !isLevelDue) CheckForCompletedMilestones();
  };
  // With nothing claimed no flight is asked for. True is taken to mean that the flight calls goOn
  // at its end; in all other cases it is called below, so the tiers do not wait for a flight that
  // never comes.
  m_areLightsUnderWay = !claimed.empty() && showCompleteQuests(m_phase->liveOpEvent(), claimed, *this, goOn);
  stars.Unlock(*this);
  if (!m_areLightsUnderWay) goOn();
}

// All that were reached since the last look count as told; the last of them is shown.
void LiveOpsRunningPopup_SeasonPass::CheckForCompletedMilestones() {
  const auto* season = seasonOf(m_phase.get());
  if (!season) return;
  Weak<RewardTierGoal> reached;
  // Marking a tier as told is what makes the next call return another one and lets the loop end. A
  // tier that costs nothing is marked too but is no news: if tiers of 0, 10 and 20 points come in
  // this order, the popup shows the one of 20.
  while (RewardTierGoal* tier = season->GetCompleteUnacknowledgedRewardGoal()) {
    tier->SetRewardAsAcknowledged();
    if (tier->GetRequiredAmount() > 0) reached = tier;
  }
  const auto* assets = seasonAssets(m_phase->liveOpEvent());
  const Guid news = reached && assets ? skinnedAsset(assets->m_skinRewardTierUnlockedPopup) : Guid();
  // Empty when nothing was reached, and also without a skin for the popup. The tiers still have to
  // be released, so this cannot simply return.
  if (news.empty()) return showTiers(false);
  // The id is only filled when a tier was reached, so it can be dereferenced here. Its number is
  // taken now, while the season is at hand.
  show<SeasonPassRewardTierUnlockedPopup>(
      news, [reached, number = season->NumberOf(*reached), self = Weak(this)](auto& popup) {
        // Added before the popup is filled or closed, so that one which closes at once, because
        // its tier is gone, releases the tiers all the same.
        if (self) popup.onClosed.add(*self, [self](BaseLayerElement&) { self->showTiers(true); });
        reached ? popup.Initialise(*reached, number) : popup.Close();
      });
}

void LiveOpsRunningPopup_SeasonPass::showTiers(bool hasReached) {
  auto* tiers = object().findBelow<SeasonPassPopup_RewardTierController>(Inactive::Include);
  if (tiers) tiers->Release(hasReached);
  auto* lesson = object().find<TutorialUITrigger>();
  if (lesson) lesson->TryTriggerTutorial();
  // The list is led to a waiting prize only when nothing else moves it: after a reached tier
  // Release scrolls by itself, and a lesson puts the list at its top.
  if (tiers && !hasReached && !(lesson && lesson->isTeaching())) tiers->LeadToPrize();
}

void LiveOpsRunningPopup_SeasonPass::OnActivatePremiumPassButton() {
  const auto* season = seasonOf(m_phase.get());
  if (!season) return;
  // The page may still be open when the season is over. What the player could have had of the golden side is
  // offered at its farewell.
  if (m_phase->endDate() <= Injection::Need<TimersManager>().GetServerPreferredNow()) return Close();
  season->ShowPremiumPassBuyPopup();
}

// ---- The tiers

RewardTierGoal* SeasonPassPopup_RewardTierController::GetBonusBankTier() const {
  // One cell stands for all bank tiers, and this picks its tier: the first with something to take,
  // else the first not completed, else the first of all. With A and B completed, C open and a
  // prize waiting in B, it is B; once that is taken it is C. Null only when the season has no bank
  // tier. The season itself must be there, so callers test it first.
  const auto* season = feature<SeasonPassLiveOpFeature>();
  RewardTierGoal *first = nullptr, *next = nullptr;
  for (RewardTierGoal* tier : season->AllGoals()) {
    if (!tier->isBonusBankGoal()) continue;
    if (season->CanCollect(*tier, SeasonPassSide::Free) || season->CanCollect(*tier, SeasonPassSide::Premium))
      return tier;
    if (!first) first = tier;
    if (!next && !tier->IsCompleted()) next = tier;
  }
  return next ? next : first;
}

void SeasonPassPopup_RewardTierController::SetupVisuals() {
  auto* season = feature<SeasonPassLiveOpFeature>();
  const auto tiers = season->AllGoals();
  for (RewardTierGoal* tier : tiers) {
    // Only a front tier that costs nothing gets the cell for the first step; one that needs even a
    // single point looks like the rest.
    const bool isFirst = tier == tiers.front() && tier->GetRequiredAmount() == 0;
    if (tier->isBonusBankGoal() && tier != GetBonusBankTier()) continue;
    const auto& source = tier->isBonusBankGoal() ? m_bonusBankRewardTierCell
                         : isFirst               ? m_rewardTierFirstCell
                                                 : m_rewardTierCell;
    // A missing template leaves this tier out and the others go on. With the bank tiers skipped
    // above, an index in m_cells is therefore no tier number.
    SeasonPassRewardTierCell* cell = source ? source.instantiate(*m_rewardTiersContainer) : nullptr;
    if (!cell) continue;
    cell->Initialise(*liveOp(), *tier);
    m_cells.emplace_back(cell);
  }
  // New cells need the first scroll again, so the flags go back to those of a fresh opening, a
  // hold included.
  Open();
}

void SeasonPassPopup_RewardTierController::Open() {
  if (m_tab) m_tab->set(true);
  m_isHeld = false;
  // This only asks for the scroll. growBar carries it out once, when the steps have been arranged;
  // a time of 0 makes it a jump, while Release asks for a glide of 0.4.
  m_hasToScroll = true;
  m_hasLed = false;
  m_scrollTime = 0;
}

void SeasonPassPopup_RewardTierController::Close() {
  // The page outlives its closing, so onDestroyed does not come to sign the cells off. The next
  // Refresh makes the active one a target again.
  for (const Weak<SeasonPassRewardTierCell>& cell : m_cells) {
    if (cell) cell->SetFlyTarget(false);
  }
}

void SeasonPassPopup_RewardTierController::Refresh() {
  auto* season = feature<SeasonPassLiveOpFeature>();
  if (!season || !m_rewardTiersContainer) return;
  setActive(m_ticketActive, season->hasPremiumPass());
  // The page may have been kept from another season.
  if (std::ranges::any_of(m_cells, [](const auto& cell) { return !cell || !cell->tier(); })) {
    // The list is emptied before the cells are destroyed, so nothing can meet half of it, and the
    // empty list then leads to SetupVisuals.
    for (const Weak<SeasonPassRewardTierCell>& cell : std::exchange(m_cells, {})) {
      if (cell) cell->object().destroy();
    }
  }
  if (m_cells.empty()) return SetupVisuals();
  // Held cells keep the old progress while the lights fly; Release catches up. New cells are made
  // before this test, so a held page is not left empty.
  if (m_isHeld) return;
  for (const Weak<SeasonPassRewardTierCell>& cell : m_cells) {
    if (!cell || !cell->tier()) continue;
    // The bank's cell is given over to the tier that is due now, while the others only refresh.
    // Since its own tier is a bank tier, GetBonusBankTier finds at least that one and is not null
    // here.
    const bool isOther = cell->tier()->isBonusBankGoal() && cell->tier() != GetBonusBankTier();
    isOther ? cell->Initialise(*liveOp(), *GetBonusBankTier()) : cell->Refresh();
  }
  // One was taken. Where no other can be seen, on to the next.
  const auto waiting = std::ranges::count_if(m_cells, [this](const auto& cell) { return hasPrize(cell); });
  // Only a falling number moves the list: from 3 to 2 it leads on, from 2 to 3 it stays. Cells are
  // counted and not sides, so taking the free prize while the golden one beside it still waits
  // changes nothing.
  if (std::exchange(m_waitingPrizes, waiting) > waiting) leadToNearestPrize(InSight::Part);
}

void SeasonPassPopup_RewardTierController::Release(bool hasReached) {
  // The hold has to go first, or Refresh would return before it came to the cells.
  m_isHeld = false;
  Refresh();
  if (!hasReached) return;
  // The scroll itself follows in the next growBar. m_hasLed is set along with it, so that a later
  // LeadToPrize does not pull the list away from the tier just reached.
  m_hasToScroll = m_hasLed = true;
  m_scrollTime = 0.4f;
}

void SeasonPassPopup_RewardTierController::LeadToPrize() {
  // Once for each opening, as Open lowers the flag again.
  if (!std::exchange(m_hasLed, true)) leadToNearestPrize(InSight::Whole);
}

bool SeasonPassPopup_RewardTierController::hasPrize(const Weak<SeasonPassRewardTierCell>& cell) const {
  const auto* season = feature<SeasonPassLiveOpFeature>();
  return season && cell && cell->tier() &&
         (season->CanCollect(*cell->tier(), SeasonPassSide::Free) ||
          season->CanCollect(*cell->tier(), SeasonPassSide::Premium));
}

void SeasonPassPopup_RewardTierController::leadToNearestPrize(InSight enough) {
  // Of two, to the one nearer to where the season goes on.
  std::vector<SceneObject*> prizes;
  // hasPrize also tests that the cell still lives, so it can be dereferenced. The plain pointers
  // are not kept beyond this call.
  for (const Weak<SeasonPassRewardTierCell>& cell : m_cells) {
    if (hasPrize(cell)) prizes.push_back(&cell->object());
  }
  leadListToNearest(prizes, enough);
}

void SeasonPassPopup_RewardTierController::lateUpdate() {
  // The lesson is asked each time instead of announcing itself. That costs little, because
  // SetLockedForTutorial returns early when nothing has changed.
  const auto* lesson = object().findAbove<TutorialUITrigger>();
  SetLockedForTutorial(lesson && lesson->isTeaching());
  // A held bar stands still, so as not to run ahead of the lights. As long as a scroll is due
  // growBar runs even so, for the scroll is done there.
  if (!m_isHeld || m_hasToScroll) growBar();
}

// Who has taken the first prize already only listens.
void SeasonPassPopup_RewardTierController::SetLockedForTutorial(bool isLocked) {
  const auto* season = feature<SeasonPassLiveOpFeature>();
  SeasonPassRewardTierCell* first = m_cells.empty() ? nullptr : m_cells.front().get();
  if (!season || !first || !first->tier() || first->isLockedForTutorial() == isLocked) return;
  // Only locking is refused here. Unlocking goes through, so a lock that was set is lifted when
  // the lesson ends, whatever was taken meanwhile.
  if (isLocked && season->isCollected(*first->tier(), SeasonPassSide::Free)) return;
  first->SetLockedForTutorial(isLocked);
  if (!isLocked || !m_scrollRect) return;
  // A y of 1 is the top and 0 the bottom. The pending scroll is dropped as well, or growBar would
  // carry the list away from the first step.
  m_scrollRect->setNormalizedPosition({0, 1});
  m_hasToScroll = false;
}

// From lantern to lantern, down to where the player stands. The first look goes there.
void SeasonPassPopup_RewardTierController::growBar() {
  const auto* season = feature<SeasonPassLiveOpFeature>();
  RectTransform* bar = m_progressBarContainer ? rectOf(*m_progressBarContainer) : nullptr;
  RectTransform* fill = m_progressBarFill ? rectOf(*m_progressBarFill) : nullptr;
  if (!season || !bar || !fill || m_cells.empty()) return;
  // How far along the bar a step's target lies, in the bar's own units. The value has to grow from
  // step to step, as it becomes the length of the fill.
  const auto depthOf = [bar](SeasonPassRewardTierCell& cell) {
    return bar->rect().bottom() - bar->toLocal(UILayerUtil::CalculateScreenCenter(cell.GetTarget())).y;
  };
  // The steps lie in a heap before they are arranged for the first time.
  if (m_cells.size() > 1 && m_cells[0] && m_cells[1] && depthOf(*m_cells[0]) >= depthOf(*m_cells[1])) return;
  // Full steps add their whole distance, and the first unfinished one adds its share and ends the
  // loop. With targets at 100, 200 and 300 and progress 1, 0.5 and 0, depth is 100, then 100 + 100
  // * 0.5 = 150.
  float depth = 0, before = 0;
  for (const Weak<SeasonPassRewardTierCell>& cell : m_cells) {
    // Left before the fill is touched: the bar keeps its length until Refresh has made new cells.
    if (!cell || !cell->tier()) return;
    const float here = depthOf(*cell);
    // The bank is open once the bar comes to it, and has one of its own.
    const float progress = cell->tier()->isBonusBankGoal() ? 1 : cell->progress();
    depth = before + (here - before) * progress;
    if (progress < 1) break;
    before = here;
  }
  // Never shorter than 30, even when nothing has been earned yet.
  fill->m_sizeDelta.y = std::max(depth, 30.f);
  const float height = bar->size().y;
  // Without a height the wish is kept and tried again at the next call. It counts as done when the
  // whole bar fits into the view, since there is nothing to scroll then.
  if (!m_hasToScroll || !m_scrollRect || height <= 0) return;
  m_hasToScroll = false;
  const float seen = m_scrollRect->viewport().size().y;
  if (height <= seen) return;
  // The view ends in the middle of a step: of one that only begins, there would be nothing but its padlock.
  float end = height;
  // Best would be depth + seen / 2, with the player's place in the middle of the view; the nearest
  // step, or the end of the bar, is taken for it. With height 1000, seen 400 and depth 450 the
  // wish is 650, and of steps at 620 and 720 the first wins.
  for (const Weak<SeasonPassRewardTierCell>& cell : m_cells) {
    const float middle = cell ? depthOf(*cell) : height;
    if (std::abs(middle - depth - seen / 2) < std::abs(end - depth - seen / 2)) end = middle;
  }
  // In that example (620 - 400) / (1000 - 400) is 0.37, which makes a y of 0.63. An end above the
  // first full view, say 300, would give less than nothing and is clamped to the top. The divisor
  // is above zero, as shorter bars have returned already.
  const Vector2 there{0, 1 - std::clamp((end - seen) / (height - seen), 0.f, 1.f)};
  if (m_scrollTime == 0) return m_scrollRect->setNormalizedPosition(there);
  tweenScroll(*m_scrollRect, there, m_scrollTime)->ease(Ease::InOutSine);
}

// ---- The quests

static bool isLocked(const Quest& quest, const SeasonPassLiveOpFeature& season) {
  return quest.record()->m_isPremiumQuest && !season.hasPremiumPass();
}

// The highest stands on top: those of the day before those of the season, the pass's own first, and then
// whichever is nearest to its end.
static int32_t placeOf(const Quest& quest, bool isDaily) {
  // A claimed quest gets -1 and sinks to the end. A quest of the season at 9 of 10 gets 90, one of
  // the day at 3 of 5 gets 160, and one of the day that needs the pass gets 1125 at 1 of 4.
  // Without a target it counts as full, which also avoids a division by zero.
  if (quest.state() == QuestState::Claimed) return -1;
  const int32_t day = !isDaily ? 0 : quest.record()->m_isPremiumQuest ? 1100 : 100;
  return day + (quest.target() > 0 ? int32_t(100 * quest.progress() / quest.target()) : 100);
}

void SeasonPassPopup_QuestController::Refresh() {
  const auto* season = feature<SeasonPassLiveOpFeature>();
  if (!season || !m_questCellWrapper) return;
  std::vector<std::pair<int32_t, Ref<Quest>>> ranked;
  bool hasDaily = false;
  for (const QuestsLiveOpFeature* quests : season->quests()) {
    const bool isDaily = dynamic_cast<const DailyQuestsLiveOpFeature*>(quests);
    for (const Ref<Quest>& quest : quests->quests()) {
      ranked.emplace_back(placeOf(*quest, isDaily), quest);
      // A daily quest that the pass still locks does not count, so a player without the pass is
      // told when new ones come.
      hasDaily = hasDaily || (isDaily && !isLocked(*quest, *season));
    }
  }
  // Stable, so that quests of equal rank keep the order of their lists. SetupQuests compares the
  // order too, and would make the cells anew for a needless swap.
  std::ranges::stable_sort(ranked, std::greater(), [](const auto& entry) { return entry.first; });
  std::vector<Ref<Quest>> all;
  for (const auto& [place, quest] : ranked) all.push_back(quest);
  const bool isOver = season->AllGoalsComplete();
  // At most one of the two is shown, and only when no daily quest is open to the player: the
  // farewell when all goals are complete, else the wait for the next day.
  setActive(m_noMoreQuestsWrapper, !hasDaily && isOver);
  setActive(m_dailyQuestRefreshWrapper, !hasDaily && !isOver);
  if (m_dailyQuestRefreshTimer) m_dailyQuestRefreshTimer->Initialise(season->GetNextDailyQuestRefreshTime());
  // With the season complete and no daily quest left, the empty list clears away all cells.
  SetupQuests(isOver && !hasDaily ? std::vector<Ref<Quest>>() : all);
}

// Cells are only made anew when there are other quests.
void SeasonPassPopup_QuestController::SetupQuests(const std::vector<Ref<Quest>>& quests) {
  const auto* season = feature<SeasonPassLiveOpFeature>();
  // The order counts as well as the quests: one that overtakes another by its progress also has
  // the cells made anew. A cell that is gone matches nothing.
  const bool isSame = std::ranges::equal(m_cells, quests, [](const auto& cell, const auto& quest) {
    return cell && cell->quest() == quest.get();
  });
  if (!isSame) {
    for (const Weak<SeasonPassQuestCell>& cell : std::exchange(m_cells, {})) {
      if (cell) cell->object().destroy();
    }
    for (const Ref<Quest>& quest : quests)
      m_cells.emplace_back(makeQuestCell(*liveOp(), *quest, *m_questCellWrapper));
  }
  for (const Weak<SeasonPassQuestCell>& cell : m_cells) {
    // Should a cell be missing it is passed over here, and as it cannot match its quest, the next
    // Refresh makes the list again.
    if (!cell || !cell->quest()) continue;
    cell->Initialise(*cell->quest(), season);
    if (!isDaily(*cell->quest())) continue;
    // Days count from the start of the event, beginning with 0: a quest of day 0 ends one day
    // after the start, one of day 2 three days after it.
    const int32_t day = cell->quest()->record<DailyQuestDto>()->m_daySet;
    cell->SetTimer(liveOp()->GetStartDate() + TimeSpan::fromDays(day + 1));
  }
}

void LiveOpBreadcrumb::Refresh() {
  const int32_t waiting = liveOp()->GetBreadcrumbNotifications();
  object().setActive(waiting > 0);
  if (!m_text) return;
  // The former text is taken out as the new one goes in. The effect plays for 2 to 3, but not for
  // 3 to 3, nor for 1 to 0, where the whole mark is hidden.
  const std::string former = std::exchange(m_text->m_text, std::to_string(waiting));
  if (m_changes && waiting > 0 && m_text->m_text != former) m_changes->play();
}

void SeasonPassRewardTierUnlockedPopup::Initialise(const RewardTierGoal& tier, int32_t number) {
  // The tier is not passed as active; being reached, it shows as completed whatever that flag
  // says.
  if (m_tierProgressIndicator) m_tierProgressIndicator->Setup(tier, number, false);
}

// ---- Taking a prize

static const RewardItemCutscene* storyOf(const RewardDefinition& reward) {
  // The first story counts, the same that GenericRewardCell draws.
  for (const Ref<RewardItem>& item : reward.m_rewardItems) {
    if (const auto* story = dynamic_cast<const RewardItemCutscene*>(item.get())) return story;
  }
  return nullptr;
}

// Whoever is called away in the middle of it finds it waiting in town.
static void keepUntilTold(const RewardItemCutscene& story, AbstractQueueItem& telling) {
  auto& waiting = Injection::Need<PlayerModel>().pendingMetaRewardsModel;
  const auto kept = make<PendingMetaRewardItemDto>();
  kept->m_cutscene = CmsId(story.m_cutscene.rowId(), story.m_cutscene.guid());
  // Written down before the telling starts and taken out only when it completes. The handler looks
  // for the very record made here, so that others waiting in the list stay.
  waiting.edit().m_items.push_back(kept);
  telling.onComplete.add(waiting,
                         [&waiting, kept](AbstractQueueItem&) { std::erase(waiting.edit().m_items, kept); });
}

void collectReward(ILiveOpEvent& event, RewardTierGoal& tier, SeasonPassSide side, SceneObject& cell) {
  auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  const Ref<RewardDefinition> reward = season ? season->rewardOf(tier, side) : nullptr;
  if (!reward) return;
  const Ref<MergerRewardUISequenceQueue> flight = season->Collect(tier, side, cell);
  const auto* look = townPrizeAmong(reward->m_rewardItems);
  // Added behind what Collect has queued, so the thing for the town comes up after the flight of
  // the other prizes.
  if (flight && look) flight->Add(make<PrizeInTown>(*look, "SeasonPass"));
  if (!flight || !storyOf(*reward)) return MergerUIRewardController::Play(flight.get());
  keepUntilTold(*storyOf(*reward), *flight);
  // The story has the screen to itself; all popups are gone by now.
  const auto queue = make<CancellableExecutionQueue>();
  // First the prizes and the story, then the page of the season, which is how the player gets back
  // to it.
  queue->Add(flight);
  // The phase of this moment is asked for, and not the one in which the cell was made. Without one
  // there is no page to return to, so the flight starts alone and the queue is let go.
  auto* phase = dynamic_cast<AbstractLiveOpPhase*>(event.GetCurrentPhase());
  if (!phase) return flight->Start();
  queue->Add(makePhasePopupItem<AbstractLiveOpPhasePopup>(*phase));
  phase->TryImmediateProcessAction(queue);
}

bool showItemConfirmation(ILiveOpEvent& event, RewardTierGoal& tier, SeasonPassSide side, SceneObject& cell) {
  const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  const Ref<RewardDefinition> reward = season ? season->rewardOf(tier, side) : nullptr;
  const auto* assets = seasonAssets(event);
  // False tells the caller that there is nothing to explain, and that it may take the prize
  // itself. A town item alone does not bring up the popup; it takes a story.
  if (!reward || !assets || !storyOf(*reward)) return false;
  const SkinAssetReference& popup = side == SeasonPassSide::Free
                                        ? assets->m_skinMetaItemConfirmationPopup
                                        : assets->m_skinMetaItemConfirmationPremiumPopup;
  show<SeasonPassItemConfirmationPopup>(
      skinnedAsset(popup),
      [event = Weak<ILiveOpEvent>(&event), tier = Weak(&tier), side, cell = Weak(&cell)](auto& popup) {
        const bool isThere = event && tier && cell;
        isThere ? popup.Initialise(*event, *tier, side, *cell) : popup.Close();
      });
  return true;
}

void SeasonPassItemConfirmationPopup::Initialise(ILiveOpEvent& event,
                                                 RewardTierGoal& tier,
                                                 SeasonPassSide side,
                                                 SceneObject& cell) {
  m_liveOp = &event;
  m_tier = &tier;
  m_side = side;
  m_cell = &cell;
  const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  // showItemConfirmation has made sure of the season, the reward and a story in it, so none of
  // them is tested again, not even for the error text below. Another caller would have to do the
  // same.
  const Ref<RewardDefinition> reward = season->rewardOf(tier, side);
  const auto* told = season->GetConfirmationPopupDefinition(*reward);
  if (!told)
    Log::Error("Missing popup data! " + event.eventDefinition().m_Id + ", " +
               storyOf(*reward)->m_cutscene.rowId());
  if (m_label && told) m_label->m_text = Loc::TranslateWithReplacements(told->m_description);
  if (m_narrativeIcon && told && told->m_chathead) {
    // The speaker can only talk once the picture is drawn. Both the handler and the label's text
    // are in place before Show, so neither is missing if the drawing is done at once.
    m_narrativeIcon->onDrawn.add(*this, [this](const SceneObject& speaker) {
      if (m_label) LetSpeak(speaker, m_label->m_text);
    });
    m_narrativeIcon->Show(assetGuid(told->m_chathead));
  }
  const auto* look = townPrizeAmong(reward->m_rewardItems);
  setActive(m_decorationSection, look);
  if (look && m_decorationText) m_decorationText->m_text = Loc::Translate(look->m_name);
  // The large picture is preferred, and the ordinary icon stands in where there is none.
  if (look && m_container)
    m_container->Show(assetGuid(look->m_largePreviewIcon ? look->m_largePreviewIcon : look->m_icon));

  // At most one lock is shown, and the missing pass goes first: a golden prize on an unreached
  // tier speaks only of the pass. With neither lock the prize can be confirmed.
  const bool lacksPass = side == SeasonPassSide::Premium && !season->hasPremiumPass();
  const bool lacksQuests = !lacksPass && !tier.IsCompleted();
  setActive(m_lockNoSeasonPass, lacksPass);
  setActive(m_lockNoQuestCompleted, lacksQuests);
  setActive(m_confirmButton, !lacksPass && !lacksQuests);
}

void SeasonPassItemConfirmationPopup::OnConfirm() {
  playClick();
  // Copied before Close, so that whatever closing does to these members, the prize is still taken.
  // Each is tested afterwards, since the event may have gone by then.
  const auto event = m_liveOp;
  const auto tier = m_tier;
  const auto cell = m_cell;
  Close();
  if (event && tier && cell) collectReward(*event, *tier, m_side, *cell);
}

void SeasonPassItemConfirmationPopup::OnPreview() {
  if (!m_liveOp || !m_tier) return;
  playClick();
  showInTown(*m_liveOp, *m_tier, m_side, *m_preview);
}

void showInTown(const ILiveOpEvent& event,
                const RewardTierGoal& tier,
                SeasonPassSide side,
                PrizePreview& preview) {
  const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  const Ref<RewardDefinition> reward = season ? season->rewardOf(tier, side) : nullptr;
  const auto* look = reward ? townPrizeAmong(reward->m_rewardItems) : nullptr;
  // A reward without anything for the town ends here, so callers need not test for it.
  if (!look) return;
  MetaItemPreviewData data = PrizePreview::dataOf(*look, event.eventDefinition(), "SeasonPass");
  const auto* assets = seasonAssets(event);
  const Guid popup = assets ? skinnedAsset(assets->m_skinMetaItemPreviewPopup) : Guid();
  // Only replaced when the season names a popup of its own; otherwise what dataOf has chosen
  // stays.
  if (!popup.empty()) data.previewDisplayTemplate = popup;
  data.isPremium = side == SeasonPassSide::Premium;
  data.liveOpGoalIndex = season->NumberOf(tier) - 1;  // shown as one more
  preview.show(data);
}

}  // namespace mirrowen
