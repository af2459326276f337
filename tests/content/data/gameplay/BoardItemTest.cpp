/*
 * Checks what board items are made of once loaded, how Validate corrects the entries of a level
 * layout, and which item ids a board's filter lets in. The first test writes a gameplay database
 * to a buffer and reads it into a second one that belongs to a registry, so that its references
 * have to find the new rows. The other tests build their definitions in memory and run tables of
 * cases over them.
 */
#include <gtest/gtest.h>

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/framework/VeskCmsRegistry.h"
#include "engine/Hash.h"

namespace mirrowen {
namespace {

template <class T>
T& addRow(const Ref<VeskTable<T>>& table, const char* id) {
  const auto row = make<T>();
  row->m_Id = id;
  // Hashing the table's id together with the row's gives equal ids in different tables different
  // guids, and the same row the same guid on each run.
  row->m_Guid.bytes = md5(table->id() + id);
  table->Add(row);
  return *row;
}

// A null component is allowed: the item then has a list with one null entry, which the health test
// uses.
Ref<GameEntityDefinition> itemWith(Ref<AbstractComponentDefinition> component) {
  const auto item = make<GameEntityDefinition>();
  item->m_components = {std::move(component)};
  return item;
}

// A generator, its path of two items, and a layer, written to a file and read back.
TEST(BoardItem, FindsAllItIsMadeOfInLoadedContent) {
  std::vector<uint8_t> file;
  {
    // Lives only inside this block, so that the checks below cannot lean on the objects written
    // here; just the bytes get out.
    const auto content = make<GameplayDatabase>("gameplay");
    EntityLayer& front = addRow(content->m_entityLayers, "front");
    front.m_order = 5;
    // Only base holds components. Seedling and tulip merely name it, so what tulip answers about
    // matching and depth is inherited.
    GameEntityDefinition& base = addRow(content->m_gameEntities, "base");
    const auto depth = make<DepthComponent::Definition>();
    depth->m_layer.setValue(&front);
    base.m_components = {make<MatchableComponent::Definition>(), depth};
    GameplayMergePathDefinition& path = addRow(content->m_entityMergePaths, "flowers");
    for (const char* id : {"seedling", "tulip"}) {
      GameEntityDefinition& item = addRow(content->m_gameEntities, id);
      item.m_baseDefinition.setValue(&base);
      path.m_items.emplace_back(&item);
    }
    GameEntityDefinition& pot = addRow(content->m_gameEntities, "pot");
    const auto output = make<MergePathLevelLayoutItem>();
    output->m_mergePath.setValue(&path);
    // Levels count from zero: seedling is 0 and tulip is 1, which makes tulip the output of the
    // pot.
    output->m_level = 1;
    const auto list = make<GeneratorSpawnList::Definition>();
    list->m_generatorSpawn = make<SpawnDefinition>();
    list->m_generatorSpawn->m_items = {make<SpawnDefinitionItem>()};
    list->m_generatorSpawn->m_items[0]->m_items = {output, nullptr};
    pot.m_components = {list};
    file = content->ToBuffer();
  }
  const auto content = make<GameplayDatabase>("gameplay");
  VeskCmsRegistry registry;
  // The database joins the registry before it is read, and the registry is propagated afterwards,
  // when the rows with their references exist.
  registry.AddDatabase(*content);
  content->FromBuffer(file);
  registry.PropagateRegistry();

  const GameEntityDefinition* tulip = content->m_gameEntities->GetById("tulip");
  const GameplayMergePathDefinition* path = content->m_entityMergePaths->GetById("flowers");
  EXPECT_EQ(path->GetLevelForDefinition(tulip), 1);
  EXPECT_EQ(path->GetDefinitionForLevel(1), tulip);
  // The path has the levels 0 and 1, so 2 and -1 lie just outside on either side.
  EXPECT_EQ(path->GetDefinitionForLevel(2), nullptr);
  EXPECT_EQ(path->GetDefinitionForLevel(-1), nullptr);
  EXPECT_TRUE(tulip->HasComponentDefinition<MatchableComponent::Definition>());
  // The 5 is the order of the front layer, reached from tulip through base and its depth
  // component.
  EXPECT_EQ(tulip->GetDepth(), 5);

  GeneratorSpawnList spawns;
  spawns.SetDefinition(
      content->m_gameEntities->GetById("pot")->GetComponentDefinition<GeneratorSpawnList::Definition>());
  // Comparing pointers shows that the spawn list leads to the very row in the table. The cast only
  // matches the element type of the list.
  EXPECT_EQ(spawns.GetAllGeneratedDefinitions(), std::vector{const_cast<GameEntityDefinition*>(tulip)});
}

TEST(LevelLayoutItem, ValidateKeepsAnItemOnItsMergePath) {
  const auto path = make<GameplayMergePathDefinition>();
  MergePathLevelLayoutItem item;
  item.m_mergePath.setValue(path.get());
  // The level is pulled into the range from 0 to the number of items less one, so with three items
  // 3 becomes 2 and -1 becomes 0. An empty path has no valid level and gives -1.
  const struct {
    size_t items;
    int32_t level, valid;
  } cases[] = {{3, 3, 2}, {3, -1, 0}, {3, 1, 1}, {0, 1, -1}};
  for (const auto& [items, level, valid] : cases) {
    path->m_items.resize(items);
    item.m_level = level;
    item.Validate();
    EXPECT_EQ(item.m_level, valid) << items << " items, level " << level;
  }
}

TEST(LevelLayoutItem, ValidateKeepsHealthWithinWhatTheItemCanTake) {
  const auto health = make<HealthComponent::Definition>();
  const auto counter = make<CounterComponent::Definition>();
  health->m_maxHealth = 5;
  counter->m_triggerCount = 3;
  // A maximum of 0 sets no upper limit: 7 stays 7, while 0 is still raised to 1.
  const auto endless = make<HealthComponent::Definition>();
  endless->m_maxHealth = 0;
  // Health stays between 1 and what the component allows: 9 falls to 5 by the maximum health, or
  // to 3 by the trigger count. Without either component it becomes 0, whatever was given.
  const struct {
    Ref<AbstractComponentDefinition> component;
    int32_t health, valid;
  } cases[] = {
      {health, 0, 1}, {health, 9, 5}, {counter, 9, 3}, {endless, 7, 7}, {endless, 0, 1}, {nullptr, 7, 0}};
  for (const auto& [component, given, valid] : cases) {
    const auto entity = itemWith(component);
    GameEntityLevelLayoutItem item;
    item.m_entity.setValue(entity.get());
    item.m_health = given;
    item.Validate();
    EXPECT_EQ(item.m_health, valid) << given;
  }
}

// Filters come with downloaded content: a bad one must neither end nor stall the game.
TEST(BoardDefinition, AcceptsItemsByItsFilter) {
  BoardDefinition board;
  // An empty or blank filter lets the item in. Otherwise it is a regular expression searched for
  // anywhere in the id, so shell finds event_shell_2, while ^ ties it to the start. A pattern that
  // does not compile accepts nothing, not even an id equal to it.
  const struct {
    const char *filter, *item;
    bool isAccepted;
  } cases[] = {{"", "tulip", true},
               {"  ", "tulip", true},
               {"^event_", "event_shell", true},
               {"shell", "event_shell_2", true},
               {"^event_", "old_event_shell", false},
               {"(", "(", false},
               {"(a+)+$", "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa!", false}};
  // In the last case nested repeats meet a long run of a and a final exclamation mark, where a
  // backtracking matcher tries exponentially many splits. The answer is false anyway; what matters
  // is that it comes soon.
  for (const auto& [filter, item, isAccepted] : cases) {
    board.m_gameEntityFilter = filter;
    EXPECT_EQ(board.AcceptsItem(item), isAccepted) << filter;
  }
}

}  // namespace
}  // namespace mirrowen
