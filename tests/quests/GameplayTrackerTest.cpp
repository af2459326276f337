/*
 * Checks what quest trackers count: items made, money earned by source, and merges. The fixture's
 * count() activates a tracker and adds what it reports to one shared score, so a test plays on the
 * board or applies a reward and then compares the running total. The score is not set back between
 * steps, and two trackers in one test add to the same sum.
 */
#include "board/BoardRewards.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/RewardEvents.h"
#include "meta/quests/GameplayTracker.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class GameplayTrackerTest : public BoardGame {
 protected:
  void makeManagers() override {
    BoardGame::makeManagers();
    addBoardRewards(*rewards);
  }
  // Sets 10 points per counted item or merge, so a score of 20 means two of them. Targets may
  // still be set after activation, as the item test does.
  Ref<GameplayTracker> count(Ref<AbstractTrackerDefinition> definition) {
    definition->m_scoreAwarded = 10;
    const auto tracker = make<GameplayTracker>(definition);
    tracker->onTrackerUpdate.add(*this->listener, [this](int32_t worth) { score += worth; });
    tracker->Activate();
    return tracker;
  }
  // Drags one of two equal items onto the other and lets the frames run until the merge is done.
  // The first entity in the game context is then destroyed, which clears the result away for the
  // next call on the same cells; this relies on the board holding nothing else.
  void merge(const std::string& id) {
    GameEntity& dragged = put(id, {0, 0});
    put(id, {3, 3});
    frame();
    drop(dragged, {3, 3});
    frame(3);
    contexts->game().GetEntities().front()->Destroy();
    frame();
  }

  const Ref<Object> listener = make<Object>();
  int32_t score = 0;
};

TEST_F(GameplayTrackerTest, ItemsOfAQuestCountHoweverThePlayerGetsThem) {
  const auto tracker = count(make<MakeItemTrackerDefinition>());
  tracker->SetTargets({definition("herb")});
  merge("seedling");
  EXPECT_EQ(score, 10);
  // Two herbs are put down and merged into something else. Neither placing nor using up a target
  // item scores, so the total stays 10.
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
  plant.set<SelectedComponent>();
  frame();
  // The selected plant and the tapped scissors must have left exactly one booster attempt by now;
  // the trigger below is attached to that same move.
  PlayerMoveEntity& move =
      *contexts->playerMove().GetGroup(PlayerMoveMatcher().AllOf<BoosterAttemptAction>()).GetSingleEntity();
  auto& cut = contexts->playerMove()
                  .entityFactory()
                  .CreateNewActionOrExtend<BoosterTriggerAction>(&move)
                  .get<BoosterTriggerAction>();
  // The scissors are both the entity that acts and the booster that is used.
  cut.entity = cut.booster = &scissors;
  cut.target = &plant;
  frame(5);
  // From 20 to 40: cutting the plant counts two items at 10 each.
  EXPECT_EQ(score, 40);
}

TEST_F(GameplayTrackerTest, MoneyCountsByWhereItComesFrom) {
  const auto coins = make<CurrencyTrackerData>();
  // No source is set on the first one, and it lets through a reward given without a source. Bank
  // is shut out although that entry is among the valid sources, so exclusion wins.
  const auto all = make<RewardSourceData>(), bank = make<RewardSourceData>();
  bank->m_rewardSource = RewardSource::Bank;
  coins->m_id = CurrencyId::Coins;
  coins->m_validSources = {all};
  coins->m_excludedSources = {bank};
  const auto definition = make<CurrencyTrackerDefinition>();
  definition->m_currencies = {coins};
  const auto tracker = count(definition);

  const auto hundred = make<RewardItemCoin>();
  hundred->m_rewardAmount = 100;
  rewards->ApplyReward(ApplyRewardData({hundred}));
  rewards->ApplyReward(ApplyRewardData({hundred}, {}, {}, {}, {}, RewardSource::Bank));
  // Money counts by its amount, 100 for 100 coins, not by the 10 points that count() sets. The
  // second hundred came from the bank and adds nothing.
  EXPECT_EQ(score, 100);
  // Undoing a reward reports a negative amount, 100 - 100 = 0.
  metaBus->Dispatch(RewardUndoneEvent{.reward = hundred});
  EXPECT_EQ(score, 0);
}

TEST_F(GameplayTrackerTest, WhoHasEnoughHearsNothingMoreOfTheSameMove) {
  const auto first = count(make<MergeAnyItemTrackerDefinition>());
  const auto second = count(make<MergeAnyItemTrackerDefinition>());
  // Runs in the middle of the report of a merge, before the second tracker has had its turn. If
  // the second were still told, the shared score would be 20 instead of 10.
  first->onTrackerUpdate.add(*listener, [&](int32_t) { second->Deactivate(); });
  merge("seedling");
  EXPECT_EQ(score, 10);
}

}  // namespace
}  // namespace mirrowen
