/*
 * Checks what each kind of tracker counts and how many points it makes of it. count prepares a
 * definition, starts a tracker and adds what it reports to score. The tests then play on the
 * board, apply rewards or send events straight over the bus. score is shared and grows within a
 * test, so the expected figures are running totals except where it is set back to 0.
 */
#include "board/BoardRewards.h"
#include "board/GameEvents.h"
#include "board/grid/GridEvents.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/AdEvents.h"
#include "economy/CurrencyEvents.h"
#include "economy/RewardEvents.h"
#include "meta/quests/GameplayTracker.h"
#include "store/IStoreProduct.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

struct Product final : Object, IStoreProduct {
  bool IsActive() const override { return true; }
  std::optional<StoreStock> stock() const override { return {}; }
};

class GameplayTrackerTest : public BoardGame {
 protected:
  void makeManagers() override {
    BoardGame::makeManagers();
    addBoardRewards(*rewards);
  }
  Ref<GameplayTracker> count(Ref<AbstractTrackerDefinition> definition) {
    // Worth of an event that has no amount of its own.
    definition->m_scoreAwarded = 10;
    const auto tracker = make<GameplayTracker>(definition);
    // Reports are signed: what is undone or bought back comes in as a negative number and lowers
    // the score.
    tracker->onTrackerUpdate.add(*this->listener, [this](int32_t worth) { score += worth; });
    tracker->Activate();
    return tracker;
  }
  void merge(const std::string& id) {
    // Two equal items on cells apart, the first dropped on the second. The frames in between let
    // the board take them in and carry out the merge.
    GameEntity& dragged = put(id, {0, 0});
    put(id, {3, 3});
    frame();
    drop(dragged, {3, 3});
    frame(3);
    // Removes what came of the merge, so that the next call finds its cells free.
    contexts->game().GetEntities().front()->Destroy();
    frame();
  }

  const Ref<Object> listener = make<Object>();
  int32_t score = 0;
};

TEST_F(GameplayTrackerTest, ItemsOfAQuestCountHoweverThePlayerGetsThem) {
  const auto tracker = count(make<MakeItemTrackerDefinition>());
  // Only the herb counts. Merging seedlings makes one and brings 10. Merging two herbs makes
  // something else, so the score stays at 10.
  tracker->SetTargets({definition("herb")});
  merge("seedling");
  EXPECT_EQ(score, 10);
  merge("herb");
  EXPECT_EQ(score, 10);

  const auto items = make<RewardItemGameEntity>();
  items->m_items.push_back(make<GameEntityLevelLayoutItem>());
  static_cast<GameEntityLevelLayoutItem&>(*items->m_items[0]).m_entity.setValue(definition("herb"));
  rewards->ApplyReward(ApplyRewardData({items}));
  EXPECT_EQ(score, 20);

  GameEntity& plant = put("potted-plant", {2, 2});
  GameEntity& scissors = put("scissors", {0, 0});
  frame();
  tap(scissors);
  // The plant is selected after the tap on the scissors, so that there is an attempt to use them
  // which can be looked up below.
  plant.set<SelectedComponent>();
  frame();
  PlayerMoveEntity& move =
      *contexts->playerMove().GetGroup(PlayerMoveMatcher().AllOf<BoosterAttemptAction>()).GetSingleEntity();
  // Carries the attempt on by hand as a cut that was triggered. The scissors are both the entity
  // and the booster of the move, the plant is its target.
  auto& cut = contexts->playerMove()
                  .entityFactory()
                  .CreateNewActionOrExtend<BoosterTriggerAction>(&move)
                  .get<BoosterTriggerAction>();
  cut.entity = cut.booster = &scissors;
  cut.target = &plant;
  frame(5);
  // From 20 to 40: the cut plant yields two herbs, each worth 10.
  EXPECT_EQ(score, 40);
}

// Each kind hears of all that happens, and says what that is worth. An event without a price is worth 10.
TEST_F(GameplayTrackerTest, EveryKindCountsWhatItIsFor) {
  GameEntity &herb = put("herb", {0, 0}), &rose = put("rose", {1, 0});
  frame();
  const auto five = [](CurrencyId currency) {
    const auto amount = make<CurrencyAmount>();
    amount->m_currency = currency;
    amount->m_amount = 5;
    return amount;
  };
  const auto product = make<Product>();
  const auto order = make<ProceduralGameplayOrder>(std::vector{definition("herb")});
  const auto gems = five(CurrencyId::Gems), coins = five(CurrencyId::Coins);
  const auto coinReward = make<RewardItemCoin>();
  coinReward->m_rewardAmount = 7;
  const auto herbReward = make<RewardItemGameEntity>();
  herbReward->m_items.push_back(make<GameEntityLevelLayoutItem>());
  static_cast<GameEntityLevelLayoutItem&>(*herbReward->m_items[0]).m_entity.setValue(definition("herb"));
  const auto wishReward = make<RewardItemStoryCustomerItem>();
  // The wish gives the same herb by way of its fallback, and the trackers of items and rewards
  // should see it there.
  wishReward->m_fallbackItem = herbReward->m_items;
  using namespace GameEvents;
  // Pairs a name with a function that sends a copy of the event, so it can be repeated for each
  // kind. The copies still point to the entities, order and product of this test, which therefore
  // have to outlive the table.
  const auto when = [this](const char* what, auto event) {
    return std::pair(what, std::function<void()>([=, this] { metaBus->Dispatch(event); }));
  };
  const auto all = RewardSource::AllRewards;
  // Most kinds have a near miss in here, such as energy of another currency, an amount of 0 or a
  // purchase for coins.
  const std::pair<const char*, std::function<void()>> happenings[] = {
      when("merged", ObjectsMerged{{}, nullptr, nullptr, &herb, board}),
      when("generated", ObjectSpawned{{}, &herb}),
      when("unwrapped", BubbleItemPurchased{{{}, &herb, 5}}),
      when("unwrapped for gems", BubbleItemPurchased{{{}, &rose, 5}}),
      when("served", OrderCompletedEvent(*board->orders(), *order)),
      when("energy", EnergyUsed{{}, 3, CurrencyId::Energy}),
      when("other energy", EnergyUsed{{}, 3, CurrencyId::ToyshopEnergy}),
      when("no energy", EnergyUsed{{}, 0, CurrencyId::Energy}),
      when("energy bought", BoughtEnergyEvent{{}, gems, CurrencyId::Energy, 100}),
      when("skipped", GeneratorCooldown{{}, "", "gem", 60, 5}),
      when("skipped by ad", GeneratorCooldown{{}, "", "adwa", 60, 5}),
      when("shop", StoreItemPurchased{{}, product.get(), gems.get(), ""}),
      when("shop for coins", StoreItemPurchased{{}, product.get(), coins.get(), ""}),
      when("ad", AdWatched{{}, {}}),
      when("sold", ObjectSold{{}, &herb, 2, CurrencyId::Coins}),
      when("sold for nothing", ObjectSold{{}, &herb}),
      when("bought back", BoardItemUnsold{{}, &herb, 2, CurrencyId::Coins}),
      when("spent gems", GameCurrencySpentEvent{{}, CurrencyId::Gems, {}, 12.9f, 0, 0, true, ""}),
      when("spent coins", GameCurrencySpentEvent{{}, CurrencyId::Coins, {}, 3, 0, 0, true, ""}),
      when("coins", RewardAppliedEvent{{}, coinReward, {}, "", all}),
      when("herb", RewardAppliedEvent{{}, herbReward, {}, "", all}),
      when("wish", RewardAppliedEvent{{}, wishReward, {}, "", all}),
  };

  // Applies the changes to a definition and returns it as its base type. From here on the name
  // hides the function make, which is why the kinds below are written with engine::make.
  const auto make = [](auto kind, auto... changes) {
    (changes(*kind), ...);
    return Ref<AbstractTrackerDefinition>(kind);
  };
  // Half of a price of 5 is 2.5, and 2 is counted: fractions are cut off, just as 12.9 spent gems
  // count as 12.
  const auto half = [](auto& kind) { kind.m_scoreMultiplier = 0.5f; };
  const auto ofCoins = [](auto& kind) { kind.m_id = CurrencyId::Coins; };
  // A RewardSourceData left as it was made stands for all sources.
  const auto ofAllCoins = [](CurrencyTrackerDefinition& kind) {
    kind.m_currencies = {engine::make<CurrencyTrackerData>()};
    kind.m_currencies[0]->m_id = CurrencyId::Coins;
    kind.m_currencies[0]->m_validSources = {engine::make<RewardSourceData>()};
  };
  // The tracker of the current balance reports these 40 when coins arrive and not the 7 of the
  // reward. Sending the event alone doesn't change the balance.
  setBalance(CurrencyId::Coins, 40);
  // Each text lists the events that scored, in the order of the table above, with their points.
  // Whatever isn't named there must have scored 0, so an event counted by mistake fails the test
  // as well.
  const std::pair<Ref<AbstractTrackerDefinition>, const char*> kinds[] = {
      {make(engine::make<MergeAnyItemTrackerDefinition>()), "merged 10, "},
      {make(engine::make<MergePathTrackerDefinition>()), "merged 10, "},
      {make(engine::make<MergeGameEntityTrackerDefinition>()), "merged 10, "},
      {make(engine::make<GenerateAnyItemTrackerDefinition>()), "generated 10, "},
      {make(engine::make<GenerateGameEntityTrackerDefinition>()), "generated 10, "},
      {make(engine::make<MakeItemTrackerDefinition>()),
       "merged 10, generated 10, unwrapped 10, unwrapped for gems 10, herb 10, wish 10, "},
      {make(engine::make<RewardTrackerDefinition>()), "herb 10, wish 10, "},
      {make(engine::make<BubbleTrackerDefinition>()), "unwrapped 10, unwrapped for gems 10, "},
      {make(engine::make<BubbleSpendTrackerDefinition>(), half), "unwrapped for gems 2, "},
      {make(engine::make<CustomerTrackerDefinition>()), "served 10, "},
      {make(engine::make<EnergyTrackerDefinition>()), "energy 10, "},
      {make(engine::make<EnergyPurchaseTrackerDefinition>(), half), "energy bought 2, "},
      {make(engine::make<GeneratorSkipTrackerDefinition>(), half), "skipped 2, "},
      {make(engine::make<StoreItemSpendTrackerDefinition>(), half), "shop 2, "},
      {make(engine::make<AdWatchTrackerDefinition>()), "ad 10, "},
      {make(engine::make<SellItemTrackerDefinition>()), "sold 10, bought back -10, "},
      {make(engine::make<GemSpendTrackerDefinition>()), "spent gems 12, "},
      {make(engine::make<CurrencySpentTrackerDefinition>(), ofCoins), "spent coins 3, "},
      {make(engine::make<CurrencyTrackerDefinition>(), ofAllCoins), "coins 7, "},
      {make(engine::make<CurrentCurrencyTrackerDefinition>(), ofCoins), "coins 40, "},
  };
  for (const auto& [kind, expected] : kinds) {
    // The tracker lives for one round only. If it went on listening, its points would mix with
    // those of the next kind.
    const auto tracker = count(kind);
    std::string counted;
    for (const auto& [name, happen] : happenings) {
      // Set back before each event, so the number is that of the event alone and includes nothing
      // from the start of the tracker.
      score = 0;
      happen();
      if (score != 0) counted += std::string(name) + " " + std::to_string(score) + ", ";
    }
    EXPECT_EQ(counted, expected) << kind->recordType().name;
  }
}

TEST_F(GameplayTrackerTest, MoneyCountsByWhereItComesFrom) {
  const auto coins = make<CurrencyTrackerData>();
  const auto all = make<RewardSourceData>(), bank = make<RewardSourceData>();
  bank->m_rewardSource = RewardSource::Bank;
  coins->m_id = CurrencyId::Coins;
  coins->m_validSources = {all};
  // The bank is among all sources too, so this checks that an exclusion outweighs a valid source.
  coins->m_excludedSources = {bank};
  const auto definition = make<CurrencyTrackerDefinition>();
  definition->m_currencies = {coins};
  const auto tracker = count(definition);

  const auto hundred = make<RewardItemCoin>();
  hundred->m_rewardAmount = 100;
  rewards->ApplyReward(ApplyRewardData({hundred}));
  // The same 100 coins, but from the bank: the score stays at 100 instead of 200.
  rewards->ApplyReward(ApplyRewardData({hundred}, {}, {}, {}, {}, RewardSource::Bank));
  EXPECT_EQ(score, 100);
  // Taking the reward back also takes back the 100 points it had brought.
  metaBus->Dispatch(RewardUndoneEvent{.reward = hundred});
  EXPECT_EQ(score, 0);
}

TEST_F(GameplayTrackerTest, WhoHasEnoughHearsNothingMoreOfTheSameMove) {
  const auto first = count(make<MergeAnyItemTrackerDefinition>());
  const auto second = count(make<MergeAnyItemTrackerDefinition>());
  // Both trackers would count the merge, 20 in all. The report of the first switches the second
  // off while the event is still being handed round, and from then on the second has to stay
  // silent, so 10 are left.
  first->onTrackerUpdate.add(*listener, [&](int32_t) { second->Deactivate(); });
  merge("seedling");
  EXPECT_EQ(score, 10);
}

}  // namespace
}  // namespace mirrowen
