/*
 * Checks how the solver draws a spawn group by weight against a running tally, what health or
 * count an item of a level layout starts with, and when the first item of a kind is announced. The
 * draws and the layouts are asked of the solver directly, so no frame passes in them. The last
 * test instead puts entities on the board and runs frames, so that the game's own systems notice
 * them.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "support/BoardGame.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class SpawningTest : public BoardGame {
 protected:
  static SpawnSolver& solver() { return *Injection::Get<SpawnSolver>(); }
  static Ref<SpawnDefinition> groupsOf(std::initializer_list<int32_t> weights) {
    const auto spawn = make<SpawnDefinition>();
    for (const int32_t weight : weights) {
      spawn->m_items.push_back(make<SpawnDefinitionItem>());
      spawn->m_items.back()->m_weight = weight;
    }
    return spawn;
  }
};

TEST_F(SpawningTest, GroupsComeAsOftenAsTheyWeigh) {
  const struct {
    std::initializer_list<int32_t> weights;
    // How often each group has come already. With weights 3 and 1 and a tally of 3 and 0, group 0
    // has used up its share, so group 1 must come.
    SpawnSolver::Tally tally;
    bool success;
    int32_t group;
    bool tallyReset;
  } cases[] = {
      {{3, 1}, {3, 0}, true, 1, false},       // only the second is left
      {{0, 1, 0}, {0, 1, 0}, true, 1, true},  // all have come: it begins anew
      {{-4, 2}, {}, true, 1, false},
      {{0}, {7}, true, 0, false},  // one alone always comes
      {{0, 0}, {}, false, 0, false},
      {{}, {}, false, 0, false},
  };
  // Listens over all the draws together: two of the cases fail, yet only one error is expected in
  // the end.
  ConsoleRecorder console;
  for (const auto& c : cases) {
    const auto drawn = solver().GetItemsToSpawnAndUpdateTally(*groupsOf(c.weights), c.tally);
    EXPECT_EQ(drawn.success, c.success);
    EXPECT_EQ(drawn.spawnGroupIndex, c.group);
    EXPECT_EQ(drawn.tallyReset, c.tallyReset);
  }
  EXPECT_EQ(console.errors.size(), 1u) << "nothing weighs anything";
}

TEST_F(SpawningTest, LayoutsSayHowMuchAnItemBears) {
  const auto crate = make<GameEntityLevelLayoutItem>();
  crate->m_entity.setValue(definition("crate"));
  // A layout that states 0 still gives an item with one point of health, while 3 stays 3.
  for (const auto& [stated, health] : {std::pair(3, 3), std::pair(0, 1)}) {
    crate->m_health = stated;
    const auto items = solver().SpawnLevelLayoutItem({1, 1}, *crate);
    ASSERT_EQ(items.size(), 1u);
    EXPECT_EQ(items[0]->get<HealthComponent>().currentHealth(), health);
  }
  // One that goes off at the third hit has had its first already.
  const auto volcano = make<GameEntityLevelLayoutItem>();
  volcano->m_entity.setValue(definition("volcano"));
  volcano->m_health = 2;
  const auto items = solver().SpawnLevelLayoutItem({1, 1}, *volcano);
  EXPECT_EQ(items.at(0)->get<CounterComponent>().remainingCount(), 2);
}

// Under sand an item is only seen. The first free one of its kind is news.
TEST_F(SpawningTest, TheFirstOfItsKindIsNewsOnceItIsFree) {
  std::vector<std::string> news;
  // Subscribed before anything is put down, so that news of the buried tulip would be caught too.
  metaBus->Add<GameEvents::ObjectUnlocked>(
      *clock, [&](const GameEvents::ObjectUnlocked& event) { news.push_back(event.entity->definitionId()); });
  GameEntity& tulip = put("tulip", {1, 1});
  GameEntity& sand = put("sand", {1, 1});
  frame();
  const auto kind = GameEntityDtoUtil::GetIdentifierForEntity(tulip);
  EXPECT_TRUE(gameplay->itemDiscovery().HasPlayerSeenItem(kind.get()));
  EXPECT_FALSE(gameplay->itemDiscovery().HasPlayerCreatedItem(kind.get()));
  EXPECT_TRUE(news.empty());
  sand.set<DeadComponent>();
  frame();
  // By the end two tulips are free, but the list may hold only one entry.
  put("tulip", {2, 1});
  frame();
  EXPECT_EQ(news, std::vector<std::string>{"tulip"});
}

}  // namespace
}  // namespace mirrowen
