/*
 * Checks how much energy and waiting an item is worth, depending on the generators that the player
 * has on the board or in the storage. The tests put generators down and ask the model again, with
 * no refresh in between, so its records have to follow such changes by themselves. The helpers
 * look up a record by item id and turn a missing one into -1.
 */
#include <gtest/gtest.h>

#include "board/items/ItemEffortModel.h"
#include "board/managers/InventoryManager.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class ItemEffortModelTest : public BoardGame {
 protected:
  const ItemEffortRecord* find(const std::string& id) const {
    return Injection::Get<ItemEffortModel>()->TryGetEffortRecord(*definition(id));
  }
  // A missing record gives -1, which can't be mistaken for an effort of 0.
  float energyOf(const std::string& id) const { return find(id) ? find(id)->energyEffort : -1; }
  float waitingFor(const std::string& id) const { return find(id) ? find(id)->cooldownEffort : -1; }

  static GameplayMergePathDefinition* path(const char* id) {
    return CMS::gameplay()->m_entityMergePaths->GetById(id);
  }
  // Lets an item of a path bring items of another for nothing, four of them.
  void letBring(const char* item, const char* what) {
    // One use is expected to yield one first-level item, and both the capacity and the limit are
    // 4, so one such generator stands for four items. Its energy cost is 0, which leaves the
    // making of the generator itself as the energy to be paid.
    const auto output = make<Lvl1OutputObjectData>();
    output->m_mergePath.setValue(path(what));
    output->m_lvl1ExpectedValue = 1;
    const auto outputs = make<Lvl1Output::Definition>();
    outputs->m_output = {output};
    const auto generator = make<GeneratorComponent::Definition>();
    generator->m_inventoryCapacity = 4;
    generator->m_energyCost = 0;
    const auto usedUp = make<GeneratorTemporary::Definition>();
    usedUp->m_limit = 4;
    auto& components = definition(item)->m_components;
    components.insert(components.end(), {generator, outputs, usedUp});
  }
};

// Two tools of the garden count, and of three the better ones.
TEST_F(ItemEffortModelTest, OnlyTheBestGeneratorsCount) {
  // With no generator on the board there is no record at all, rather than one with zeros.
  EXPECT_FALSE(find("seedling"));
  put("house-garden", {1, 1});
  const float energy = energyOf("seedling"), waiting = waitingFor("seedling");
  EXPECT_GT(energy, 0);
  EXPECT_GT(waiting, 0);
  // Two items merge into one of the next level, so level 3 takes 2 * 2 * 2 = 8 of the first level
  // and eight times the energy.
  EXPECT_FLOAT_EQ(energyOf(path("garden")->GetDefinitionForLevel(3)->id()), 8 * energy);
  put("house-garden", {2, 1});
  put("bucket", {3, 1});
  // A second generator doesn't make an item cheaper in energy, it only halves the waiting. The
  // bucket as the third changes neither value.
  EXPECT_FLOAT_EQ(energyOf("seedling"), energy);
  EXPECT_FLOAT_EQ(waitingFor("seedling"), waiting / 2) << "both recharge at a time";
}

TEST_F(ItemEffortModelTest, ThoseInTheStorageCountAsWell) {
  GameEntity& house = put("house-garden", {1, 1});
  const float energy = energyOf("seedling");
  ASSERT_EQ(board->inventory()->StoreGameEntity(house), InvalidStorageReason::None);
  // Storing leaves the entity on the board, so it is destroyed here. From then on the effort can
  // come only from the stored one.
  house.Destroy();
  EXPECT_FLOAT_EQ(energyOf("seedling"), energy);
}

TEST_F(ItemEffortModelTest, WhatIsUsedUpHasToBeMadeAgain) {
  letBring("herb", "fruit");
  letBring("blueberries", "garden");  // and so on in a circle
  put("house-garden", {1, 1});
  const float herb = energyOf("herb");
  // Level n takes 2^n first-level items and one herb gives four, with herbs counted whole. Levels
  // 0 to 2 need 1, 2 and 4 items and so one herb, level 3 needs 8 and two herbs, level 4 needs 16
  // and four herbs.
  const float herbs[] = {1, 1, 1, 2, 4};
  for (int32_t level = 0; level < 5; ++level) {
    EXPECT_FLOAT_EQ(energyOf(path("fruit")->GetDefinitionForLevel(level)->id()), herbs[level] * herb);
  }
}

}  // namespace
}  // namespace mirrowen
