/*
 * Builds small gameplay content by hand and checks what the merge and recipe models look up from
 * it. The fixture opens the content service in its constructor and closes it in its destructor, so
 * no test sees the definitions of another. The helpers put items and paths into that shared
 * database, and a test then calls Initialize() on a model, which takes no content as an argument
 * and finds it there. Content therefore has to be complete before that call.
 */
#include <gtest/gtest.h>

#include "board/items/GameMergeModel.h"
#include "board/items/RecipeModel.h"
#include "content/CMSService.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/Recipes.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class GameMergeModelTest : public testing::Test {
 protected:
  GameMergeModelTest() { CMSService::Initialize(); }
  ~GameMergeModelTest() override { CMSService::Dispose(); }

  // Gives back the known definition of an id or adds a new one, so two paths that name "tulip"
  // refer to one object. The reference stays usable after the local pointer ends because the
  // database holds the definition.
  GameEntityDefinition& item(const std::string& id) {
    if (GameEntityDefinition* known = CMS::gameplay()->m_gameEntities->GetById(id)) return *known;
    const auto definition = make<GameEntityDefinition>();
    definition->m_Id = id;
    definition->m_Guid = Guid::unique();
    CMS::gameplay()->m_gameEntities->Add(definition);
    return *definition;
  }
  GameplayMergePathDefinition& path(const std::string& id, std::initializer_list<const char*> items) {
    const auto definition = make<GameplayMergePathDefinition>();
    definition->m_Id = id;
    definition->m_Guid = Guid::unique();
    // A path refers to its items by guid, and item() creates those that don't exist yet. The order
    // of the names is the order of the levels, beginning at 0.
    for (const char* name : items) definition->m_items.emplace_back(item(name).guid());
    CMS::gameplay()->m_entityMergePaths->Add(definition);
    return *definition;
  }
  // Makes the item a generator of the first item of a path.
  void letGenerate(const char* generator, GameplayMergePathDefinition& what) {
    // The path entry is wrapped in a group, the group in a spawn definition and that in the spawn
    // list. The item needs two components: one that makes it a generator and one that says what it
    // brings.
    const auto entry = make<MergePathLevelLayoutItem>();
    entry->m_mergePath.setValue(&what);
    const auto group = make<SpawnDefinitionItem>();
    group->m_items.push_back(entry);
    const auto list = make<GeneratorSpawnList::Definition>();
    list->m_generatorSpawn = make<SpawnDefinition>();
    list->m_generatorSpawn->m_items.push_back(group);
    item(generator).m_components.push_back(make<GeneratorComponent::Definition>());
    item(generator).m_components.push_back(list);
  }

  GameMergeModel model;
};

TEST_F(GameMergeModelTest, AnItemBelongsToTheFirstPathThatListsIt) {
  path("flowers", {"seedling", "tulip", "rose", "sunflower"});
  path("gifts", {"ribbon", "tulip", "bouquet"});
  ConsoleRecorder console;
  model.Initialize();
  // The second listing of "tulip" is reported once, and the item stays with "flowers", which was
  // added first. The highest level count is 4, the length of "flowers".
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_EQ(model.GetPath(item("tulip"))->id(), "flowers");
  EXPECT_EQ(model.maxMergeLevels(), 4);
  const MergePath& gifts = *model.GetMergePathById("gifts");
  EXPECT_TRUE(gifts.IsMaxLevel(item("bouquet")));
  // An item of another path has level -1 here. Level 3 lies past the end, as "gifts" names three
  // items and levels count from 0.
  EXPECT_EQ(gifts.GetLevelNumber(item("seedling")), -1);
  EXPECT_EQ(gifts.GetDefinitionAtLevel(3), nullptr);
}

TEST_F(GameMergeModelTest, ShopsBeginAtTheFirstLevelThatTheyHave) {
  const MergePath flowers(path("flowers", {"seedling", "tulip", "bouquet"}));
  EXPECT_EQ(flowers.StoreFirstProductLevel(), 0);
  // The higher level gets its product first, so the answer 1 for "tulip" shows that the lowest
  // level counts and not the order of adding. The path was built and asked before, so the answer
  // is worked out anew from the components.
  for (const char* sold : {"bouquet", "tulip"}) {
    item(sold).m_components.push_back(make<StoreProductComponent::Definition>());
  }
  EXPECT_EQ(flowers.StoreFirstProductLevel(), 1);
}

TEST_F(GameMergeModelTest, GeneratorsLeadToPathsAndOnFromThere) {
  auto& flowers = path("flowers", {"seedling", "tulip"});
  auto& pots = path("pots", {"shard", "pot"});
  path("rest", {"stone"});
  // The pot brings flowers and the tulip brings pots, which makes a circle. Both links are in the
  // content before Initialize(), since generatedPaths is checked after it.
  letGenerate("pot", flowers);
  letGenerate("tulip", pots);
  model.Initialize();
  MergePath* const flowerPath = model.GetPath(flowers);
  MergePath* const potPath = model.GetPath(pots);
  EXPECT_EQ(potPath->generatedPaths, std::vector{flowerPath});
  EXPECT_EQ(model.GetMergePathsFromGameEntityDefinition(item("pot")), std::vector{flowerPath});
  // The two lead to each other.
  EXPECT_EQ(model.ExpandMergePaths({potPath}), (std::vector{potPath, flowerPath}));
  // What is used up one day is nothing that orders may count on.
  item("pot").m_components.push_back(make<GeneratorTemporary::Definition>());
  // The component was added after Initialize() and still counts, so this question is answered from
  // the components the item has at the moment of the call.
  EXPECT_TRUE(model.GetMergePathsFromGameEntityDefinition(item("pot")).empty());
}

TEST_F(GameMergeModelTest, ARecipeTakesExactlyItsTwoItems) {
  // The raw pointer that is returned serves to compare identities below; the database keeps the
  // recipe alive after the local pointer is gone.
  const auto add = [&](const char* id, const char* first, const char* second) {
    const auto recipe = make<MergeRecipeDefinition>();
    recipe->m_Id = id;
    recipe->m_Guid = Guid::unique();
    recipe->m_first.setGuid(item(first).guid());
    recipe->m_second.setGuid(item(second).guid());
    CMS::gameplay()->m_recipeDefinitions->Add(recipe);
    return recipe.get();
  };
  const auto* pair = add("pair", "egg", "egg");
  const auto* cake = add("cake", "egg", "flour");
  RecipeModel recipes;
  recipes.Initialize();
  EXPECT_EQ(recipes.HasMergePathRecipeForEntities(item("egg"), item("egg")), pair);
  // The items are given in the reverse order of the recipe and still match. A single shared item
  // is not enough, as egg and stone show.
  EXPECT_EQ(recipes.HasMergePathRecipeForEntities(item("flour"), item("egg")), cake);
  EXPECT_EQ(recipes.HasMergePathRecipeForEntities(item("egg"), item("stone")), nullptr);
  // "pair" names the egg twice but is listed once, so the result is 2 and not 3.
  EXPECT_EQ(recipes.GetRecipesForEntity(item("egg")).size(), 2u);
}

}  // namespace
}  // namespace mirrowen
