/*
 * Joins parts that an event can have: trackers that count, access to its goal providers, a gift,
 * and the trade of coins for stars. Reports of the trackers go out through one signal, which the
 * currency feature follows. The reward behaviour gathers the goal providers in Initialize, which
 * must run before its other methods can answer; the main provider leads until it is done, then the
 * bonus bank. Gift and trade note their use only after RewardsManager has given the reward.
 */
#include "liveops/features/LiveOpFeatures.h"

#include <algorithm>

#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/MilestonePoolLiveOpFeature.h"
#include "meta/IRewardPresenter.h"
#include "meta/ITutorialManager.h"
#include "meta/quests/GameplayTracker.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "services/Analytics.h"
#include "services/PlayerTraitKeys.h"

namespace mirrowen {

TrackerLiveOpFeature::~TrackerLiveOpFeature() = default;

void TrackerLiveOpFeature::Initialize() {
  for (const Ref<AbstractTrackerDefinition>& tracked : definition().m_trackers) {
    if (!tracked) continue;
    const auto tracker = make<GameplayTracker>(tracked);
    tracker->onTrackerUpdate.add(*this, [this](int32_t score) {
      // Counted before it is passed on, so whoever reads the count while being told already finds
      // this report in it.
      ++m_reports;
      onTrackerUpdate.raise(score);
    });
    m_trackers.push_back(tracker);
  }
}

void TrackerLiveOpFeature::Activate() {
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Activate();
}

void TrackerLiveOpFeature::Deactivate() {
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Deactivate();
}

int64_t TrackerLiveOpFeature::GetScoreAwarded() const {
  int64_t score = 0;
  for (const Ref<GameplayTracker>& tracker : m_trackers) score += tracker->GetScoreAwarded();
  return score;
}

void TrackerLiveOpFeature::DebugForceUpdate(const AbstractTrackerDefinition* tracker) {
  // Runs over a copy, so the loop holds even if a listener changes the list. A null argument
  // updates every tracker; otherwise the definition must be the same object.
  for (const Ref<GameplayTracker>& own : std::vector(m_trackers)) {
    if (!tracker || &own->definition() == tracker) own->DebugForceUpdate();
  }
}

void RewardBehaviourLiveOpFeature::Initialize() {
  m_bonusBank = m_event.TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
  // The order is the precedence, as mainProvider takes the first that the event has. With both
  // reward tiers and a collection list, the tiers lead. The bank stands last, so it is at the
  // front only where it is alone.
  for (ILiveOpFeatureGoalProvider* provider : std::initializer_list<ILiveOpFeatureGoalProvider*>{
           m_event.TryGetFeatureProcessor<RewardTiersLiveOpFeature>(),
           m_event.TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>(),
           m_event.TryGetFeatureProcessor<MilestonePoolLiveOpFeature>(),
           m_bonusBank}) {
    if (provider) m_allGoalProviders.push_back(provider);
  }
  for (ILiveOpFeatureGoalProvider* provider : m_allGoalProviders) {
    provider->onGoalComplete.add(*this, [this](ILiveOpGoal& goal) { onGoalComplete.raise(goal); });
  }
  if (!mainProvider()) {
    Log::Error("Event " + m_event.eventDefinition().m_Id + " rewards goals, but has none");
    return;
  }
  // Completed goals end the event only where the definition asks for it, and only if the provider
  // itself says that its logic is complete.
  mainProvider()->onAllGoalsCompleted.add(*this, [this](int64_t) {
    const bool endsWithGoals = definition().m_liveOpEndBehaviour == LiveOpEndBehaviour::OnAllGoalsCollected;
    if (endsWithGoals && IsLogicComplete()) onFeatureLogicFinished.raise(*this);
  });
}

CollectRewardItemsFromBoardLiveOpFeature::~CollectRewardItemsFromBoardLiveOpFeature() = default;

void CollectRewardItemsFromBoardLiveOpFeature::SetFlight(Ref<MergerRewardUISequenceQueue> flight) {
  m_flight = std::move(flight);
}

Ref<MergerRewardUISequenceQueue> CollectRewardItemsFromBoardLiveOpFeature::TakeFlight() {
  return std::exchange(m_flight, nullptr);
}

// The bank never leads: where it is the only provider, it stands first and the answer is null, as
// with no provider at all.
ILiveOpFeatureGoalProvider* RewardBehaviourLiveOpFeature::mainProvider() const {
  ILiveOpFeatureGoalProvider* first = m_allGoalProviders.empty() ? nullptr : m_allGoalProviders.front();
  return first == m_bonusBank ? nullptr : first;
}

// A season and a pool count their own.
int32_t RewardBehaviourLiveOpFeature::GetBreadcrumbNotifications() const {
  if (m_event.TryGetFeatureProcessor<ISeasonPassLiveOpFeature>()) return 0;
  int32_t waiting = 0;
  for (const ILiveOpFeatureGoalProvider* provider : m_allGoalProviders) {
    waiting += int32_t(std::ranges::count_if(provider->Goals(), [](const ILiveOpGoal* goal) {
      return goal->IsCompleted() && !goal->HasRewardBeenAcknowledged();
    }));
  }
  return waiting;
}

// Without a main provider this is true. GetActiveGoal builds on that: where it is false, there is
// a provider to ask.
bool RewardBehaviourLiveOpFeature::IsLogicComplete() const {
  const auto* provider = dynamic_cast<const AbstractLiveOpFeature*>(mainProvider());
  return !provider || provider->IsLogicComplete();
}

// Goes over to the bank when the main goals are collected, while GetActiveGoal does so when their
// logic is complete, so the two needn't change at the same moment. Null if the bank's turn has
// come and there is none.
ILiveOpFeatureGoalProvider* RewardBehaviourLiveOpFeature::CurrentGoalProvider() const {
  ILiveOpFeatureGoalProvider* main = mainProvider();
  return main && !main->HasCollectedAllGoals() ? main : m_bonusBank;
}

ILiveOpGoal* RewardBehaviourLiveOpFeature::GetActiveGoal() const {
  if (!IsLogicComplete()) return mainProvider()->ActiveGoal();
  return m_bonusBank ? m_bonusBank->ActiveGoal() : nullptr;
}

std::string RewardBehaviourLiveOpFeature::GetActiveGoalProgressString() const {
  if (m_bonusBank && IsLogicComplete()) return m_bonusBank->GetProgressString(0);
  // While the main goals are open, their provider writes the text and is handed what the bank has
  // collected, 0 without a bank.
  const int64_t overflow = m_bonusBank ? m_bonusBank->GetCollectedGoalCurrency() : 0;
  return mainProvider() ? mainProvider()->GetProgressString(overflow) : std::string();
}

void IncrementCurrencyLiveOpFeature::Activate() {
  auto* tracker = m_event.TryGetFeatureProcessor<TrackerLiveOpFeature>();
  // Whatever these words say, there is none.
  if (!tracker)
    return Log::Error("IncrementCurrencyLiveOpFeature Active with TrackerLiveOpFeature present! (" +
                      m_event.eventDefinition().m_Id + ")");
  tracker->onTrackerUpdate.add(m_whileActive, [this](int32_t score) {
    auto* currencies = Injection::Get<CurrencyManager>();
    CurrencyStat* stat = currencies ? currencies->GetCurrency(definition().m_rewardCurrency) : nullptr;
    // A report of 5 adds 5 to the currency. Without the manager or the currency, that report adds
    // nothing.
    if (stat) stat->AddToValue(float(score), false);
  });
}

// ---- The gift

Ref<MergerRewardUISequenceQueue> GiftOpLiveOpFeature::Claim() {
  AbstractLiveOpPhase* phase = m_event.GetCurrentPhase();
  const bool canClaim =
      phase && phase->phaseId() == LiveOpPhaseId::Running && phase->state() == LiveOpPhaseState::Running;
  if (m_rewardsClaimed || !canClaim || !definition().m_rewards) return nullptr;
  ApplyRewardData grant(*definition().m_rewards,
                        RewardContext::Gift(),
                        RewardReasonGift::GiftOp(),
                        m_event.LiveOpId() ? m_event.LiveOpId()->m_Id : std::string());
  const GivenRewards gift =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::UI);
  // Nothing is marked when the grant fails, so the gift can be claimed again. Once it has worked,
  // the flag blocks a second claim and the phase is completed.
  if (!gift.isGiven) return nullptr;
  m_rewardsClaimed = true;
  phase->Complete(true);
  return gift.flight;
}

Ref<AbstractLiveOpResultDto> GiftOpLiveOpFeature::CreateResult() const { return make<LiveOpResultGoalDto>(); }

// ---- Coins for stars

const CoinDonationSettings* CoinDonationLiveOpFeature::settings() const {
  const auto* own =
      m_event.eventDefinition().TryGetLogicFeatureDefinition<CoinDonationLiveOpFeatureDefinition>();
  return own ? own->m_coinDonationSettings.get() : nullptr;
}

std::optional<int32_t> CoinDonationLiveOpFeature::GetCostForStarDonation() const {
  const CoinDonationSettings* settings = this->settings();
  // No reward means no price either, so Exchange stops before coins could be taken for nothing.
  if (!settings || settings->m_costLevel.empty() || GetDonationReward().empty()) return std::nullopt;
  const auto& levels = settings->m_costLevel;
  // The price follows the uses and stays at the last level. With costs 100, 200 and 300, the first
  // trade costs 100, the second 200, and the sixth, at 5 uses, still 300. A negative count is read
  // as 0, and the check for an empty list above keeps the size minus one from wrapping.
  return levels[std::min(size_t(std::max(m_donationUses, 0)), levels.size() - 1)];
}

Rewards CoinDonationLiveOpFeature::GetDonationReward() const {
  Rewards reward = settings() ? settings()->m_convertedReward : Rewards();
  std::erase(reward, nullptr);
  return reward;
}

Ref<MergerRewardUISequenceQueue> CoinDonationLiveOpFeature::Exchange(SceneObject& from) {
  const auto* lessons = Injection::Get<ITutorialManager>();
  auto* currencies = Injection::Get<CurrencyManager>();
  const bool isFree = lessons && lessons->IsFreePurchase(TutorialFreePurchaseId::StarExchange);
  const auto cost = GetCostForStarDonation();
  if (!cost || !currencies) return nullptr;
  if (!isFree && !currencies->CanAffordToSpendCurrency(CurrencyId::Coins, float(*cost))) return nullptr;
  const ApplyRewardData stars(GetDonationReward(),
                              RewardContext::InGameCost(CurrencyId::Coins),
                              RewardReasonCoins::BakeOut(),
                              "Stars",
                              "coin_to_star",
                              RewardSource::StarExchange);
  const AnalyticsEventGroupScope together;
  const GivenRewards given =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(stars, {&from}, FlySourceType::UI);
  // The coins are spent after the stars were given, so a failed grant costs nothing.
  if (!given.isGiven) return nullptr;
  // A free exchange leaves the count alone, so it doesn't make the next paid one dearer.
  if (!isFree) {
    currencies->SpendCurrency(CurrencyId::Coins, float(*cost), true, "coin_to_star");
    Injection::Need<PlayerModel>().segmentation.traits.IncrementInt(PlayerTraitKeys::StarExchangesBought);
    ++m_donationUses;
    RegisterChange();
  }
  return given.flight;
}

void CoinDonationLiveOpFeature::save(CoinDonationLiveOpFeatureDto& record) const {
  // The count decides the price; a run that lost it would start again at the first level.
  record.m_timesUsedCoinDonation = m_donationUses;
}

void CoinDonationLiveOpFeature::load(const CoinDonationLiveOpFeatureDto& record) {
  m_donationUses = record.m_timesUsedCoinDonation;
}

Ref<AbstractLiveOpResultDto> DefaultLiveOpResultFeature::CreateResult() const {
  return make<LiveOpResultGoalDto>();
}

}  // namespace mirrowen
