/*
 * Joins the tiers, the quests and the purchases of a season. Initialize() finds the neighbouring
 * features in the event, which keep their own goals and quests; what is saved here is just which
 * purchases were made. The flag of the pass is handed on to the global variables and to the quest
 * features, and decides which prizes Collect() pays. TakePendingAction() renews the quests while
 * the event runs; in the phase for collecting rewards it pays the done ones and then empties the
 * extra storage.
 */
#include "liveops/features/SeasonPassLiveOpFeature.h"

#include <algorithm>
#include <cmath>

#include "board/hud/InventoryQuestions.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "content/data/conditions/VariableModifiers.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/StoreOfferId.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LiveOpMonetisationFeature.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/screens/SeasonPassQuestPopups.h"
#include "meta/IRewardPresenter.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "services/AnalyticsEvents.h"
#include "store/IBank.h"
#include "store/IStoreProduct.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

// A season isn't whole without it.
template <class Feature>
static void checkFor(const LiveOpEvent& event, const std::string& name) {
  if (!event.TryGetFeatureProcessor<Feature>())
    Log::Error("SeasonPassLiveOpFeature: Could not find " + name + " (" + event.eventDefinition().m_Id + ")");
}

// Has to run before the other methods, which use what is gathered here. Both kinds of quest
// feature end up in m_quests. A missing feature is logged and the event goes on, while the bonus
// bank may be absent without a word.
void SeasonPassLiveOpFeature::Initialize() {
  m_tiers = m_event.TryGetFeatureProcessor<RewardTiersLiveOpFeature>();
  m_bonusBank = m_event.TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
  for (const Ref<AbstractLiveOpFeature>& feature : m_event.features().all()) {
    if (auto* quests = dynamic_cast<QuestsLiveOpFeature*>(feature.get())) m_quests.push_back(quests);
  }
  checkFor<RewardTiersLiveOpFeature>(m_event, "RewardTiersLiveOpFeature");
  checkFor<DailyQuestsLiveOpFeature>(m_event, "DailyQuestsLiveOpFeature");
  checkFor<SeasonalQuestsLiveOpFeature>(m_event, "SeasonalQuestsLiveOpFeature");
  checkFor<LiveOpMonetisationFeature>(m_event, "MonetisationLiveOpFeature");
}

// Its points count for the tiers: what the player holds of them says nothing.
void SeasonPassLiveOpFeature::Activate() {
  auto* currencies = Injection::Get<CurrencyManager>();
  CurrencyStat* points = currencies ? currencies->GetCurrency(CurrencyId::SeasonPassPoint) : nullptr;
  if (points) points->SetValue(0, false);
  SetQuestRefresh();
  setPremium();
}

// Takes back what the pass changes but leaves its flag alone, so the next Activate() puts the
// modifiers in force again.
void SeasonPassLiveOpFeature::Deactivate() {
  if (auto* variables = IdentifiedVariablesContext::GlobalContext())
    variables->RemoveModifiers(definition().m_seasonPassModifiers);
}

void SeasonPassLiveOpFeature::registerModifiers() {
  auto* variables = IdentifiedVariablesContext::GlobalContext();
  if (variables && m_hasPremiumPass) variables->RegisterModifiers(definition().m_seasonPassModifiers);
}

// Each quest feature has its own copy of the flag. This must follow a change of m_hasPremiumPass,
// or done daily quests of the pass would stay unpaid; after load() it is Activate() that calls it.
void SeasonPassLiveOpFeature::setPremium() {
  registerModifiers();
  for (QuestsLiveOpFeature* quests : m_quests) quests->SetPremium(m_hasPremiumPass);
}

// ---- The pass

void SeasonPassLiveOpFeature::SetPremiumPassBought() {
  if (std::exchange(m_hasPremiumPass, true)) {
    return Log::Error(
        "[RewardsManager] - Attempting to reward Season Premium Pass but player already has it.");
  }
  setPremium();
  track(PremiumPassActivatedEvent());
  // Comes after setPremium(): a done pass quest of an earlier day is payable only once its feature
  // knows of the pass, and until then Refresh() would throw it out unpaid.
  for (QuestsLiveOpFeature* quests : m_quests) quests->Refresh();
  RegisterChange();
}

void SeasonPassLiveOpFeature::SetPremiumPlusPassBought() {
  if (std::exchange(m_hasPremiumPassPlus, true)) {
    return Log::Error(
        "[RewardsManager] - Attempting to reward Season Premium Pass Plus but player already has it.");
  }
  // The bigger pass brings the smaller one with it. Who has that already skips the call, which
  // would log an error.
  if (!m_hasPremiumPass) SetPremiumPassBought();
  RegisterChange();
}

void SeasonPassLiveOpFeature::SetExtraStorageBought() {
  if (std::exchange(m_hasExtraStorage, true)) {
    return Log::Error(
        "[RewardsManager] - Attempting to reward Season Extra Storage but player already has it.");
  }
  if (auto* board = Injection::Get<IDefaultBoardManager>(); board && board->inventory())
    board->inventory()->RefreshSlots();
  RegisterChange();
}

void SeasonPassLiveOpFeature::Debug_RemovePremiumPass() {
  // Goes first so that the modifiers are taken back. With the flag off, setPremium() then
  // registers none and just tells the quests.
  Deactivate();
  m_hasPremiumPass = m_hasPremiumPassPlus = m_hasExtraStorage = false;
  setPremium();
  RegisterChange();
}

void SeasonPassLiveOpFeature::ShowPremiumPassBuyPopup() const {
  auto* bank = Injection::Get<IBank>();
  const StoreOfferId* offer =
      m_hasPremiumPass ? definition().m_seasonPassUpsell.value() : definition().m_seasonPass.value();
  if (bank && offer) bank->ShowOfferPopup(*offer);
}

// ---- Its tiers

template <class Feature>
static void addGoals(const Feature* feature, std::vector<RewardTierGoal*>& goals) {
  // The cast below has no check, so the features passed here must hold nothing but
  // RewardTierGoals. Null, as for a season without a bonus bank, adds none.
  if (!feature) return;
  for (ILiveOpGoal* goal : feature->Goals()) goals.push_back(static_cast<RewardTierGoal*>(goal));
}

// The ordinary tiers come before those of the bonus bank. The searches below take the first match,
// so this order decides which tier is shown.
std::vector<RewardTierGoal*> SeasonPassLiveOpFeature::AllGoals() const {
  std::vector<RewardTierGoal*> goals;
  addGoals(m_tiers, goals);
  addGoals(m_bonusBank, goals);
  return goals;
}

// The first reward, which asks for nothing, is none of them.
int32_t SeasonPassLiveOpFeature::NumberOf(const RewardTierGoal& tier) const {
  // A list longer than the definition's means that there is a first reward. A bonus tier with
  // index 30 is then number 31, and otherwise 30; an ordinary tier keeps its index in both cases.
  const bool hasFirstReward = m_tiers && m_tiers->Goals().size() > m_tiers->definition().GetGoals().size();
  return tier.goalIndex() + (tier.isBonusBankGoal() && hasFirstReward);
}

RewardTierGoal* SeasonPassLiveOpFeature::GetCompleteUnacknowledgedRewardGoal() const {
  for (RewardTierGoal* goal : AllGoals()) {
    if (goal->IsCompleted() && !goal->HasRewardBeenAcknowledged()) return goal;
  }
  return nullptr;
}

RewardTierGoal* SeasonPassLiveOpFeature::GetActiveRewardGoal() const {
  // A tier that is reached but not acknowledged goes first, then the first that isn't reached,
  // then the very last. Null comes back when there are no tiers.
  if (RewardTierGoal* toShow = GetCompleteUnacknowledgedRewardGoal()) return toShow;
  const auto goals = AllGoals();
  const auto next = std::ranges::find_if(goals, [](const auto* goal) { return !goal->IsCompleted(); });
  if (next != goals.end()) return *next;
  return goals.empty() ? nullptr : goals.back();
}

// A tier that is reached but not acknowledged keeps this false. With no tiers at all it is true.
bool SeasonPassLiveOpFeature::AllGoalsComplete() const {
  return std::ranges::all_of(AllGoals(), [](const auto* goal) { return goal->HasRewardBeenAcknowledged(); });
}

int32_t SeasonPassLiveOpFeature::GetReachedTiers() const {
  return int32_t(std::ranges::count_if(AllGoals(), [](const auto* tier) { return tier->IsCompleted(); }));
}

Ref<RewardDefinition> SeasonPassLiveOpFeature::rewardOf(const RewardTierGoal& tier,
                                                        SeasonPassSide side) const {
  return side == SeasonPassSide::Free ? tier.reward() : tier.premiumReward();
}

bool SeasonPassLiveOpFeature::isCollected(const RewardTierGoal& tier, SeasonPassSide side) const {
  return side == SeasonPassSide::Free ? tier.HasRewardBeenCollected() : tier.HasPremiumRewardBeenCollected();
}

// Tiers reached before the pass was bought open their premium prize as soon as it is. A side
// without a reward gives false, so Collect() can use rewardOf() without a check for null.
bool SeasonPassLiveOpFeature::CanCollect(const RewardTierGoal& tier, SeasonPassSide side) const {
  const bool isOpen = side == SeasonPassSide::Free || m_hasPremiumPass;
  return isOpen && tier.IsCompleted() && rewardOf(tier, side) && !isCollected(tier, side);
}

// Marked in the same step: whatever happens then, it isn't paid twice.
Ref<MergerRewardUISequenceQueue> SeasonPassLiveOpFeature::Collect(RewardTierGoal& tier,
                                                                  SeasonPassSide side,
                                                                  SceneObject& from) {
  if (!CanCollect(tier, side)) return nullptr;
  const bool isFree = side == SeasonPassSide::Free;
  const std::string what = std::to_string(tier.goalIndex()) + (isFree ? "" : "_premium");
  // A copy, because the other side's items may be added to it and the definition must keep its own
  // list.
  Rewards rewards = rewardOf(tier, side)->m_rewardItems;
  // One that begins anew leaves no prize behind.
  const SeasonPassSide other = isFree ? SeasonPassSide::Premium : SeasonPassSide::Free;
  const auto* present = dynamic_cast<const BonusBankRewardTierGoal*>(&tier);
  // Both sides then go out in one grant. CanCollect() still sees to it that the other one is left
  // out if it was already taken, or belongs to a pass the player doesn't have.
  if (present && present->isRepeating() && CanCollect(tier, other)) {
    const Rewards& more = rewardOf(tier, other)->m_rewardItems;
    rewards.insert(rewards.end(), more.begin(), more.end());
  }
  ApplyRewardData grant = liveOpGrant(m_event, rewards, what);
  grant.rewardSource = RewardSource::SeasonPass;
  // The first, which asks for nothing, is there at once; the others wait their turn beside the board.
  const RewardScope scope(tier.GetRequiredAmount() > 0 ? RewardScopeFlags::None
                                                       : RewardScopeFlags::PrioritiseInItemQueue);
  const GivenRewards given =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {&from}, FlySourceType::UI);
  // Without a grant the tier stays unmarked, so CanCollect() remains true and the prize can be
  // asked for again.
  if (given.isGiven) isFree ? tier.SetRewardAsCollected() : tier.SetPremiumRewardAsCollected();
  return given.flight;
}

const SeasonPassGoalConfirmationPopupData* SeasonPassLiveOpFeature::GetConfirmationPopupDefinition(
    const RewardDefinition& reward) const {
  // The first cutscene among the items decides, and later ones aren't looked at. Its own popup
  // goes before the season's list, where the guid of the cutscene is the key.
  for (const Ref<RewardItem>& item : reward.m_rewardItems) {
    const auto* story = dynamic_cast<const RewardItemCutscene*>(item.get());
    if (!story) continue;
    if (story->m_confirmationPopupData) return story->m_confirmationPopupData.get();
    for (const Ref<SeasonPassGoalPopupDefinition>& popup : definition().m_popupDefinitions) {
      if (popup && popup->m_key.guid() == story->m_cutscene.guid()) return popup->m_popupData.get();
    }
    return nullptr;
  }
  return nullptr;
}

int32_t SeasonPassLiveOpFeature::GetBreadcrumbNotifications() const {
  // A tier can count twice: with the pass, one tier with both prizes open and 3 done quests make
  // 5.
  int32_t sum = 0;
  for (const RewardTierGoal* tier : AllGoals()) {
    sum += CanCollect(*tier, SeasonPassSide::Free);
    sum += CanCollect(*tier, SeasonPassSide::Premium);
  }
  for (const QuestsLiveOpFeature* quests : m_quests) sum += int32_t(quests->GetCompleteQuests().size());
  return sum;
}

// ---- What it has to show

DateTime SeasonPassLiveOpFeature::GetNextDailyQuestRefreshTime() const {
  // Days run from the hour the event began, as in DailyQuestsLiveOpFeature::today(), not from
  // midnight. After 2.25 days the next refresh is at the start plus 3 days; before the start it is
  // at the start plus 1.
  const TimeSpan played = std::max(LiveOpUtil::now() - m_event.GetStartDate(), TimeSpan());
  return m_event.GetStartDate() + TimeSpan::fromDays(std::floor(played.totalDays()) + 1);
}

Ref<AbstractQueueItem> SeasonPassLiveOpFeature::TakePendingAction() {
  const LiveOpPhaseId phase = m_event.GetCurrentPhase()->phaseId();
  if (phase == LiveOpPhaseId::Running) return refreshQuests();
  if (phase != LiveOpPhaseId::CollectRewards) return nullptr;
  // What these bring may still reach a tier.
  m_event.features().Activate();
  for (QuestsLiveOpFeature* quests : m_quests) quests->ClaimCompleteQuests("_autoclaimed");
  m_event.features().Deactivate();
  return returnStoredItems();
}

// At each start of the game, and once a day. Who is on a board then gets the new ones there, and in town what
// the last ones have brought.
Ref<AbstractQueueItem> SeasonPassLiveOpFeature::refreshQuests() {
  DateTime now;
  // While the time isn't known, m_nextQuestRefresh stays as it was, and the next call tries again.
  if (!LiveOpUtil::GetCurrentTime(now)) return nullptr;
  AbstractLiveOpPhase& phase = *m_event.GetCurrentPhase();
  // Goes on when the day is over, or earlier if the last refresh ran while mayTell(0) was false
  // and it is true now. That refresh held back done quests of earlier days, and this one can pay
  // them.
  if (now < m_nextQuestRefresh && !(m_hasUnpaidQuests && phase.mayTell(0))) return nullptr;
  m_nextQuestRefresh = GetNextDailyQuestRefreshTime();
  m_hasUnpaidQuests = !phase.mayTell(0);
  if (!m_bonusBank && AllGoalsComplete()) return nullptr;
  QuestRefresh news;
  bool hasPlayed = false;
  for (QuestsLiveOpFeature* quests : m_quests) {
    const QuestRefresh refresh = quests->Refresh();
    if (!dynamic_cast<DailyQuestsLiveOpFeature*>(quests)) continue;
    // Asked after Refresh(), so a quest paid just now counts as well. Seasonal quests don't get
    // this far: they are renewed, but not told of.
    hasPlayed = quests->HasCompletedAnyQuest();
    news = refresh;
  }
  // New ones are no news for a full morning. What the last ones have brought is paid, and has to be told.
  const bool areNew = hasPlayed && !news.started.empty() && phase.mayTell(2);
  return areNew || !news.completed.empty() ? makeQuestRefreshPopupItem(phase, news) : nullptr;
}

// The row of the storage that came with the pass closes now. What lay there waits beside the board.
Ref<AbstractQueueItem> SeasonPassLiveOpFeature::returnStoredItems() {
  auto* board = m_hasExtraStorage ? Injection::Get<IDefaultBoardManager>() : nullptr;
  InventoryManager* storage = board ? board->inventory() : nullptr;
  if (!storage || !board->itemQueue()) return nullptr;
  std::vector<Ref<GameEntityDto>> items;
  for (InventorySlot* slot : storage->GetExtraSlots()) {
    if (!slot->m_storedEntity) continue;
    // The slot is emptied as its item moves on, so the item is never in both places and a second
    // call has nothing to return.
    items.push_back(std::exchange(slot->m_storedEntity, nullptr));
    board->itemQueue()->AddItems({items.back()}, true);
  }
  storage->RefreshSlots();
  if (items.empty()) return nullptr;
  storage->RegisterChange();
  const Guid popup = assetGuid(storage->definition()->m_returnItemsPopup);
  // The function keeps its own copy of the list, as the popup is shown after this method has
  // returned.
  return make<ShowPopupQueueItem<InventoryReturnItemsPopup>>(
      popup, [items](InventoryReturnItemsPopup& shown) { shown.Setup(items); });
}

// ---- Saving

void SeasonPassLiveOpFeature::save(SeasonPassLiveOpFeatureDto& record) const {
  record.m_hasPurchasedPremiumPass = m_hasPremiumPass;
  record.m_hasPurchasedUpgradedPass = m_hasPremiumPassPlus;
  record.m_hasPurchasedExtraStorage = m_hasExtraStorage;
}

void SeasonPassLiveOpFeature::load(const SeasonPassLiveOpFeatureDto& record) {
  m_hasPremiumPass = record.m_hasPurchasedPremiumPass;
  m_hasPremiumPassPlus = record.m_hasPurchasedUpgradedPass;
  m_hasExtraStorage = record.m_hasPurchasedExtraStorage;
  // The energy of the hours away comes before the event is active, and needs its room.
  const ILiveOpPhase* phase = m_event.GetCurrentPhase();
  // In another phase, or with none, the modifiers wait for Activate(), which also tells the quests
  // of the pass.
  if (phase && phase->phaseId() == LiveOpPhaseId::Running) registerModifiers();
}

}  // namespace mirrowen
