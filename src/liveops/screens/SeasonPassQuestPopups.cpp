/*
 * Fills and drives two popups: one shows finished quests with the sum of their rewards, the other
 * turns yesterday's quests into today's, cell by cell. Looks for cells and popups come from the
 * season's assets, and without those no cell is made. Rewards are queued when the first popup is
 * filled, start flying as it closes, and only after they land is onAllArrived raised. The second
 * popup hands its completed quests to showCompleteQuests when it is placed, and spins its cells
 * once it is fully shown.
 */
#include "liveops/screens/SeasonPassQuestPopups.h"

#include <algorithm>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardItemExtensions.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "liveops/AbstractLiveOpPhase.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/screens/SeasonPassPopups.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

SCREEN_TYPE(SeasonPassQuestCompletePopup, DefaultSoundsPopupBase, (m_questCellContainer, m_rewards))
SCREEN_TYPE(SeasonPassQuestRefreshCell, Component, (m_previousQuestCell, m_newQuestCell))
SCREEN_TYPE(SeasonPassQuestRefreshPopup,
            DefaultSoundsPopupBase,
            (m_refreshCellContainer, m_season),
            (OnSeasonPassClicked))

bool isDaily(const Quest& quest) { return dynamic_cast<const DailyQuestDto*>(quest.record().get()); }

// Two yes-or-no choices pick one of four looks: a premium quest of the day takes
// m_dailyPremiumQuestCellPopup, a plain quest of the season m_seasonalQuestCellPopup. Null comes
// back when the event has no season assets or the cell could not be made.
SeasonPassQuestCell* makeQuestCell(const ILiveOpEvent& event, Quest& quest, SceneObject& parent) {
  const auto* assets = seasonAssets(event);
  if (!assets) return nullptr;
  const bool isPremium = quest.record()->m_isPremiumQuest;
  const SkinAssetReference& look =
      isDaily(quest)
          ? (isPremium ? assets->m_dailyPremiumQuestCellPopup : assets->m_dailyQuestCellPopup)
          : (isPremium ? assets->m_seasonalPremiumQuestCellPopup : assets->m_seasonalQuestCellPopup);
  auto* cell = instantiateNow<SeasonPassQuestCell>(skinnedAsset(look), parent);
  if (cell) cell->Initialise(quest, event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>());
  return cell;
}

// ---- Done

void SeasonPassQuestCompletePopup::Initialise(const std::vector<Ref<Quest>>& quests,
                                              const ILiveOpEvent& event) {
  Rewards rewards;
  for (const Ref<Quest>& quest : quests) {
    // Without a container no cell appears, but the quest's rewards are still counted below.
    if (m_questCellContainer) makeQuestCell(event, *quest, *m_questCellContainer);
    const Rewards own = quest->GetRewards();
    rewards.insert(rewards.end(), own.begin(), own.end());
  }
  // Grouped before both uses, so that the panel and the flight work from the same list: playFlight
  // gives the panel's cells to this flight as its starting places.
  rewards = RewardItemExtensions::GroupRewards(rewards);
  if (m_rewards) m_rewards->SetRewards(rewards);
  // Only queued here; playFlight sets it going.
  m_flight = MergerUIRewardController::Queue(rewards);
  // From now on a new level waits for the flight.
  for (const Ref<Quest>& quest : quests)
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Experience)->Unlock(*quest);
}

// Runs twice in a normal close, from DoHide and again from DoCompleteClose. Start positions are
// therefore set only while the flight is still stopped, so the second call doesn't move what is
// already in the air.
void SeasonPassQuestCompletePopup::playFlight() {
  if (m_flight && m_rewards && m_flight->state() == ExecutionQueueState::Stopped)
    m_flight->ResetPosition(m_rewards->cells(), false);
  MergerUIRewardController::Play(m_flight.get());
}

void SeasonPassQuestCompletePopup::DoHide() {
  // Hiding without closing leaves the flight waiting. It starts before the base class hides the
  // popup, while the reward cells are still in place.
  if (isToClose()) playFlight();
  DefaultSoundsPopupBase::DoHide();
}

// Also when it is closed by force: counters that wait for the flight would stand still.
void SeasonPassQuestCompletePopup::DoCompleteClose() {
  playFlight();
  DefaultSoundsPopupBase::DoCompleteClose();
  // It outlives the popup, and so does whoever waits for it.
  const auto arrived = std::exchange(onAllArrived, {});
  const auto flight = std::exchange(m_flight, nullptr);
  // With no flight, or one that isn't running, nothing would report completion later, so the
  // waiting listeners are told at once.
  if (!flight || !flight->isRunning()) return arrived.raise();
  flight->onComplete.add(*flight, [arrived](AbstractQueueItem&) { arrived.raise(); });
}

// On false nothing was shown and `next` will not be called, so the caller has to go on by itself.
// On true `next` follows after the flight, provided `owner` still exists when the popup's turn
// comes.
bool showCompleteQuests(const ILiveOpEvent& event,
                        const std::vector<Ref<Quest>>& quests,
                        const Object& owner,
                        std::function<void()> next) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* assets = seasonAssets(event);
  const Guid popup = assets ? skinnedAsset(assets->m_skinQuestCompletedPopup) : Guid();
  if (!popups || popup.empty()) return false;
  // At once: the page that asks for it comes after it.
  auto& looks = Injection::Need<Assets>();
  const Ref<AssetLoad> look = looks.load(popup);
  looks.loadNow(popup);
  popups->ShowPopup<SeasonPassQuestCompletePopup>(
      popup,
      [quests, event = Weak(&event), owner = Weak(&owner), next = std::move(next)](
          SeasonPassQuestCompletePopup& shown) {
        // Added before the popup may be closed again below, so that `next` also runs when there
        // was nothing to show.
        if (owner) shown.onAllArrived.add(*owner, next);
        // Its turn may come while the game is taken down to be built anew.
        const bool canShow = event && Injection::Get<MergerUIRewardController>();
        canShow ? shown.Initialise(quests, *event) : shown.Close();
      });
  return true;
}

// ---- New ones

void SeasonPassQuestRefreshCell::Initialise(Quest* previous, Quest& next, DateTime refreshTime) {
  // A new quest may have no predecessor; then the old cell is switched off.
  if (m_previousQuestCell) m_previousQuestCell->object().setActive(previous);
  if (m_previousQuestCell && previous) m_previousQuestCell->Initialise(*previous, nullptr);
  if (!m_newQuestCell) return;
  m_newQuestCell->Initialise(next, nullptr);
  m_newQuestCell->SetTimer(refreshTime);
}

void SeasonPassQuestRefreshCell::Spin() {
  if (auto* animator = object().find<Animator>()) animator->setTrigger("Spin");
}

void SeasonPassQuestRefreshPopup::Initialise(ILiveOpEvent& event, const QuestRefresh& refresh) {
  m_liveOp = &event;
  m_completeQuests = refresh.completed;
  // The name and the completed quests are set before the early return, so they are there even if
  // no cells can be built.
  m_season->m_text = Loc::Translate(event.eventDefinition().m_Name);
  const auto* assets = seasonAssets(event);
  const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  if (!assets || !season || !m_refreshCellContainer) return;
  for (size_t i = 0; i < refresh.started.size(); ++i) {
    Quest& next = *refresh.started[i];
    const SkinAssetReference& look = next.record()->m_isPremiumQuest
                                         ? assets->m_refreshPremiumQuestCellWrapperPopup
                                         : assets->m_refreshQuestCellWrapperPopup;
    auto* cell = instantiateNow<SeasonPassQuestRefreshCell>(skinnedAsset(look), *m_refreshCellContainer);
    if (!cell) continue;
    // Old and new quests are paired by position. With three started and two expired, the third
    // cell gets null and shows only its new quest; expired ones beyond the number started don't
    // appear.
    Quest* previous = i < refresh.expired.size() ? refresh.expired[i].get() : nullptr;
    cell->Initialise(previous, next, season->GetNextDailyQuestRefreshTime());
    m_cells.emplace_back(cell);
  }
}

// What yesterday's have brought comes first.
void SeasonPassQuestRefreshPopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  // Taken out of the member, so placing the popup again doesn't show the same quests twice.
  const auto done = std::exchange(m_completeQuests, {});
  if (!done.empty() && m_liveOp) showCompleteQuests(*m_liveOp, done, *this);
}

void SeasonPassQuestRefreshPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  (void)spin();
}

// One after the other.
Async<> SeasonPassQuestRefreshPopup::spin() {
  // `held` keeps the object in memory across the waits, while `self` tells after each frame
  // whether to go on.
  const Weak<SeasonPassQuestRefreshPopup> self(this);
  const Ref<SeasonPassQuestRefreshPopup> held(this);
  // Emptying m_cells lets each cell spin only once. Cells start six frames apart: the first at
  // once, the second after 6 frames, the third after 12.
  for (const Weak<SeasonPassQuestRefreshCell>& cell : std::exchange(m_cells, {})) {
    if (cell) cell->Spin();
    for (int frame = 0; frame < 6; ++frame) co_await world().nextFrame;
    if (!self) co_return;
  }
}

void SeasonPassQuestRefreshPopup::OnSeasonPassClicked() {
  playClick();
  // Fetched before Close, so that nothing is read from the popup after it.
  ILiveOpPhase* phase = m_liveOp ? m_liveOp->GetCurrentPhase() : nullptr;
  Close();
  if (phase) phase->ShowPhasePopup();
}

// Three outcomes: new quests give the refresh popup, which brings up the completed ones itself;
// completed quests alone give the completion popup; neither gives null. The items keep their own
// copies of the lists, as they may be shown long after `refresh` is gone.
Ref<AbstractQueueItem> makeQuestRefreshPopupItem(AbstractLiveOpPhase& phase, const QuestRefresh& refresh) {
  const auto* assets = seasonAssets(phase.liveOpEvent());
  const Guid popup = assets ? skinnedAsset(assets->m_skinQuestRefreshPopup) : Guid();
  if (popup.empty() || refresh.started.empty()) {
    // Then only what yesterday's quests have brought is told.
    const Guid done = assets ? skinnedAsset(assets->m_skinQuestCompletedPopup) : Guid();
    if (done.empty() || refresh.completed.empty()) return nullptr;
    return make<ShowPopupQueueItem<SeasonPassQuestCompletePopup>>(
        done, about(phase.liveOpEvent(), [quests = refresh.completed](auto& shown, auto& event) {
          shown.Initialise(quests, event);
        }));
  }
  return make<ShowPopupQueueItem<SeasonPassQuestRefreshPopup>>(
      popup,
      about(phase.liveOpEvent(), [refresh](auto& shown, auto& event) { shown.Initialise(event, refresh); }));
}

}  // namespace mirrowen
