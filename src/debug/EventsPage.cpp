#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shops/ShopDefinition.h"
#include "debug/DebugOptions.h"
#include "engine/Hash.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/CurrencySpendTracker.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/features/LiveOpGoal.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/leaderboards/LocalLeaderboard.h"
#include "liveops/screens/AwardMetaItemRewardQueueItem.h"
#include "meta/popups/ConfirmationPopup.h"
#include "meta/rewards/RewardsPopupController.h"
#include "meta/story/CustomItemShopCell.h"
#include "services/ICommunityGoalService.h"
#include "services/ILeaderboardService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// ---- One event

ILiveOpFeatureGoalProvider* goalsOf(const LiveOpEvent& event) {
  auto* goals = event.TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>();
  return goals ? goals->CurrentGoalProvider() : nullptr;
}

// So much less than the goal wants. It is told like what is played for, so that all who count it hear of it.
void reachGoal(const LiveOpEvent& event, int64_t shortfall) {
  ILiveOpFeatureGoalProvider* provider = goalsOf(event);
  const ILiveOpGoal* goal = provider ? provider->CurrentGoal() : nullptr;
  const int64_t missing = goal ? goal->GetRequiredAmount() - goal->GetCompletedAmount() - shortfall : 0;
  if (missing <= 0) return;
  auto* points = event.TryGetFeatureProcessor<TrackerLiveOpFeature>();
  if (!points || points->definition().m_trackers.empty()) return provider->AddProgress(missing);
  const Ref<AbstractTrackerDefinition> tracker = points->definition().m_trackers.front();
  const int32_t score = std::exchange(tracker->m_scoreAwarded, int32_t(missing));
  points->DebugForceUpdate(tracker.get());
  tracker->m_scoreAwarded = score;
}

// Nothing is granted.
void collectAllTiers(const SeasonPassLiveOpFeature& season) {
  for (RewardTierGoal* tier : season.AllGoals()) {
    tier->IncreaseCollectedAmount(tier->GetRequiredAmount() - tier->GetCompletedAmount(), false);
    if (!tier->HasRewardBeenCollected()) tier->SetRewardAsCollected();
    if (!tier->HasPremiumRewardBeenCollected()) tier->SetPremiumRewardAsCollected();
  }
}

// `say lanternSeasonScore 200` in a script of touches earns as many points, -200 takes them away.
void writeEvent(DebugPage& page, const Ref<LiveOpEvent>& event) {
  const std::string name = event->eventDefinition().m_Id;
  AbstractLiveOpPhase* phase = event->GetCurrentPhase();
  page.heading(name);
  page.show("Starts", toIsoText(event->GetStartDate()));
  page.show("Ends", toIsoText(event->GetEndDate()));
  if (phase) {
    page.show("Phase", phase->toldName());
    page.show("Phase ends", toIsoText(phase->GetTimerDate()));
  }
  page.action(name + "NextPhase", [phase = Weak(phase)] {
    if (phase) phase->Complete();
  });
  if (const ILiveOpFeatureGoalProvider* provider = goalsOf(*event)) {
    page.show("Progress", provider->GetProgressString(0));
    // Spending counts like earning, for events that are won by it.
    auto* list = event->TryGetFeatureProcessor<AbstractGoalListLiveOpFeature>();
    static Ref<CurrencySpendTracker> spending;
    page.flag(name + "CountsSpending",
              spending && spending->IsTrackingProgress(),
              [list = Weak(list)](bool counts) {
                if (spending) spending->StopTracking();
                spending = counts && list ? make<CurrencySpendTracker>(*list) : nullptr;
                if (spending) spending->StartTracking();
              });
    const auto earn = [event, list = Weak(list)](int64_t points) {
      if (points < 0 && list) return list->RemoveProgress(-points);
      if (ILiveOpFeatureGoalProvider* goals = goalsOf(*event)) goals->AddProgress(points);
    };
    page.number(name + "Score", 0, earn, 10);
  }
  if (auto* season = event->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()) {
    page.flag(name + "Pass", season->hasPremiumPass(), [season = Weak(season)](bool isBought) {
      if (season) isBought ? season->SetPremiumPassBought() : season->Debug_RemovePremiumPass();
    });
    page.action("UnlockBonusBankAndCollectAllRewards",
                [season = Weak(season)] {
                  if (season) collectAllTiers(*season);
                })
        .isFinal = true;
  }
  if (auto* all = event->TryGetFeatureProcessor<CommunityGoalLiveOpFeature>())
    page.number(
        "CommunityGoalProgress", all->GetTotalCommunityCollectionAmount(), [all = Weak(all)](int64_t total) {
          if (all) all->DebugSetTotal(total);
        });
  auto* ranking = event->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
  if (!ranking || !ranking->leaderboard()) return;
  page.show("Ranking", ranking->leaderboard()->leaderboardId());
  if (ranking->leaderboard()->targetScore())
    page.action("AllSimulatedPlayersReachLeaderboardTarget", [event, ranking = Weak(ranking)] {
      if (!ranking) return;
      auto* race = dynamic_cast<const LocalLeaderboard*>(ranking->leaderboard());
      const_cast<LocalLeaderboard*>(race)->Debug_AllSimulatedPlayersReachTarget();
      if (AbstractLiveOpPhase* running = event->GetCurrentPhase()) running->TryComplete();
    });
}

// ---- All of them

std::string eventsAtAGlance() {
  const auto* liveOps = Injection::Get<LiveOpsManager>();
  if (!liveOps) return "There is no meta game";
  std::string text = std::to_string(liveOps->runningEvents().size()) + " events";
  for (const Ref<LiveOpEvent>& event : liveOps->runningEvents()) {
    text += "\n" + event->eventDefinition().m_Id;
    if (const AbstractLiveOpPhase* phase = event->GetCurrentPhase())
      text += ": " + phase->toldName() + " until " + toIsoText(phase->GetTimerDate());
  }
  return text;
}

template <class F>
void forEvents(F act) {
  for (const Ref<LiveOpEvent>& event : std::vector(Injection::Need<LiveOpsManager>().runningEvents()))
    act(*event);
}

void writeGoals(DebugPage& page) {
  page.action("RefreshServerTime", [] { IServiceManager::Find<IServerTimeService>()->RefreshServerTime(); });
  page.action("ReinitialiseEvents", [] { Injection::Need<LiveOpsManager>().ReinitialiseEvents(); });
  page.action("SkipCoinCollectorMilestone", [] {
    forEvents([](const LiveOpEvent& event) {
      auto* goals = event.TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>();
      if (!goals) return;
      reachGoal(event, 0);
      goals->AwardCompleteGoal();
    });
  });
  page.action("CompleteCoinCollectorMilestone",
              [] { forEvents([](const LiveOpEvent& event) { reachGoal(event, 0); }); });
  page.action("AlmostCompleteCoinCollectorMilestone",
              [] { forEvents([](const LiveOpEvent& event) { reachGoal(event, 1); }); });
}

// A shop of an event where coins buy gems.
void buyFromShop() {
  const auto slot = make<CustomItemShopSlotDefinition>();
  slot->m_currencyId = CurrencyId::Coins;
  slot->m_cost = 10;
  slot->m_items = {CreateCurrencyReward(CurrencyId::Gems, 1)};
  make<AwardMetaItemRewardQueueItem>(slot)->Start();
}

// What the decoration costs there, and whether the player really wants it.
void sell(CustomItemShopCell& cell, ShopItemDefinitionUpgradeOption& decoration) {
  const auto reward = make<RewardItemShopItem>();
  reward->m_shopItem.setValue(&decoration);
  const auto slot = make<CustomItemShopSlotDefinition>();
  slot->m_currencyId = CurrencyId::Coins;
  slot->m_cost = 10;
  slot->m_items = {reward};
  slot->m_iconTemplate = decoration.m_icon;
  cell.Initialize(*slot);
  cell.onItemSelected.add(cell, [&cell, slot, name = decoration.m_name](const auto&) {
    Injection::Need<MoravelUIPopupController>().ShowPopup<ConfirmationPopup>(
        guidOfPath("templates/ConfirmationPopup"), [&](ConfirmationPopup& question) {
          const auto buy = [cell = Weak(&cell), slot] {
            make<AwardMetaItemRewardQueueItem>(slot)->Start();
            if (cell) cell->UpdateVisuals();
          };
          question.Initialise(Loc::Translate(name), buy, {});
        });
  });
}

// The same for decorations, to see how such a shop looks.
void showDecorationShop() {
  Injection::Need<MoravelUIPopupController>().ShowPopup<DefaultSoundsPopupBase>(
      guidOfPath("templates/debug/DecorationShop"), [](DefaultSoundsPopupBase& shop) {
        std::vector<CustomItemShopCell*> cells = shop.object().findAllBelow<CustomItemShopCell>();
        for (const auto& row : CMS::content()->m_shopItems->rows()) {
          auto* decoration = dynamic_cast<ShopItemDefinitionUpgradeOption*>(row.get());
          if (!decoration || cells.empty()) continue;
          sell(*cells.back(), *decoration);
          cells.pop_back();
        }
      });
}

// What an event pays at its end, out of the jar of that tier.
void showJar(int64_t tier) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<LiveOpRewardsPopupController>(
      guidOfPath("templates/JarPopup"), [tier](LiveOpRewardsPopupController& popup) {
        popup.SetReward(*CMS::content()->m_rewards->GetById("deepPockets"), int32_t(tier));
      });
}

// ---- What all players share

// "lanternNight 3 50"
struct Words {
  explicit Words(const std::string& text) {
    const size_t first = text.find(' '), second = text.find(' ', first + 1);
    name = text.substr(0, first);
    if (first != text.npos) number = std::atoi(text.c_str() + first);
    if (second != text.npos && first != text.npos) score = std::atoi(text.c_str() + second);
  }
  std::string name;
  int32_t number = 0, score = 0;
};

void logTotal(ServiceRequest<Ref<ICommunityGoalProgress>>& request) {
  if (request.isError())
    return Log::Error("Fetching current goal total score failed. " + request.error().ToString());
  Log::MessageRelease(std::to_string(request.GetResponseData()->achievedTotalScore));
}

void writeBackend(DebugPage& page) {
  page.heading("On the backend: a name, its version, and for a score the score");
  page.text("LoadLeaderboard", "", [](const std::string& text) {
    auto* service = IServiceManager::Find<IRemoteLeaderboardService>();
    if (const Words of(text); service) service->LoadLeaderboard(of.name, of.number);
  });
  page.text("GetCurrentGoalValue", "", [](const std::string& text) {
    auto* service = IServiceManager::Find<ICommunityGoalService>();
    if (const Words of(text); service)
      service->GetCommunityGoalProgress(of.name, of.number)
          ->OnComplete(Injection::Need<LiveOpsManager>(), logTotal);
  });
  page.text("SendScore", "", [](const std::string& text) {
    auto* service = IServiceManager::Find<ICommunityGoalService>();
    if (const Words of(text); service) service->SendScore(of.name, of.number, of.score);
  });
}

}  // namespace

void eventsPage(DebugPage& page) {
  const auto* liveOps = Injection::Get<LiveOpsManager>();
  if (!liveOps) return;
  page.heading("Live Ops");
  page.display("ToggleLiveOpDebugBar", eventsAtAGlance);
  writeGoals(page);
  page.action("EventShopBuysGem", buyFromShop);
  page.action("ShowDecorationShop", showDecorationShop);
  page.number("ShowJarOfTier", 1, showJar);
  for (const Ref<LiveOpEvent>& event : liveOps->runningEvents()) writeEvent(page, event);
  writeBackend(page);
}

}  // namespace mirrowen
