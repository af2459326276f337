/*
 * Opens the two popups about items from their real templates and reads what a player would see in
 * them. The details popup is set up again and again with different items, and each Setup also
 * marks its item as found, so the order of the calls decides what later ones show. The chest popup
 * is followed from locking the chest, through choosing and confirming, to the chest leaving the
 * board. Rewards are caught by a handler of the test, which only notes them.
 */
#include <gtest/gtest.h>

#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/hud/ItemDetailsPopup.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "economy/RewardScope.h"
#include "engine/Files.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Theme.h"
#include "engine/canvas/Toggle.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class ItemPopupsTest : public BoardGame {
 protected:
  // The theme is put in use before any template is made into a popup.
  ItemPopupsTest() { Theme::use(Theme::load(assetPath("theme.json"))); }
  // Each call makes a canvas of its own. The scene owns the popup, so the reference is good until
  // the object is destroyed.
  template <class Popup>
  Popup& open(const std::string& name) {
    SceneObject& canvas = world->root().createChild("canvas");
    canvas.add<Canvas>();
    const Template popup(*readFile(assetPath("templates/" + name + ".json")), assetPath(""));
    return *popup.instantiate(canvas).find<Popup>();
  }
  // What a player sees in a row of cells.
  static std::string cells(const Weak<SceneObject>& parent) {
    std::string all;
    for (const Ref<SceneObject>& cell : parent->children()) {
      const auto* image = cell->find<ItemDetailImage>();
      all += image->m_lockedMark->activeSelf() ? '?' : image->m_currentMark->activeSelf() ? '!' : 'x';
    }
    return all;
  }
};

TEST_F(ItemPopupsTest, DetailsShowAsMuchAsThePlayerHasFound) {
  ItemDetailsPopup& popup = open<ItemDetailsPopup>("ItemDetailsPopup");
  auto& found = Injection::Get<GameplayModel>()->itemDiscovery();
  const auto& garden = *Injection::Get<GameMergeModel>()->GetPath(*definition("seedling"))->definition;
  // Only the first step of this path is known, which gives the x in the bucket's "x?" below.
  found.SetItemSeen(garden, 0);
  popup.Setup(*definition("bucket"));
  EXPECT_EQ(popup.m_itemLevel->m_text, "Level 2");
  EXPECT_EQ(cells(popup.m_pathItemParent), "?!???");
  EXPECT_EQ(cells(popup.m_generatorItemParent), "x?");
  EXPECT_TRUE(popup.m_generatorWrapper->activeSelf());

  // Looking at the herb also marks it as found. That is why the bucket's row, "x?" before, reads
  // "xx" afterwards.
  popup.Setup(*definition("herb"));
  EXPECT_EQ(cells(popup.m_pathItemParent), "x!??????");
  EXPECT_FALSE(popup.m_generatorWrapper->activeSelf());
  popup.Setup(*definition("bucket"));
  EXPECT_EQ(cells(popup.m_generatorItemParent), "xx");
  // The next level would add nothing new here, so its part is left out. The basket's next level
  // does, and there the whole row is shown.
  EXPECT_FALSE(popup.m_generatorNextLevelWrapper->activeSelf());
  // All that it will make, since one thing is new.
  popup.Setup(*definition("basket"));
  EXPECT_EQ(cells(popup.m_generatorNextLevelItemParent), "xx?");
  EXPECT_FALSE(popup.m_itemDescription->object().activeSelf());

  popup.Setup(*definition("mirror"));
  EXPECT_TRUE(popup.m_itemDescription->m_text.starts_with("Tap it twice to copy")) << "nothing else tells";
  EXPECT_FALSE(popup.m_itemLevel->object().activeSelf());
}

TEST_F(ItemPopupsTest, WhatComesTogetherIsShownTogether) {
  ItemDetailsPopup& popup = open<ItemDetailsPopup>("ItemDetailsPopup");
  // A reference into the content itself, so the change below is what the popup reads.
  auto& groups = GetSpawnDefinition(*definition("bucket"))->m_items;
  const auto both = make<SpawnDefinitionItem>();
  for (const auto& group : std::vector(groups)) both->m_items.push_back(group->m_items[0]);
  // The right side is built before the assignment, so groups[0] is still the old first group. With
  // A and B for the two things, the list becomes A+B, A, A+B. The repeated pair gets no cell of
  // its own, which leaves two.
  groups = {both, groups[0], make<SpawnDefinitionItem>(*both)};
  popup.Setup(*definition("bucket"));
  EXPECT_EQ(cells(popup.m_generatorItemParent), "??");
  // Marks A as found. The pair stays locked while B is unknown, but the cell with A alone opens:
  // "?x".
  popup.Setup(*both->m_items[0]->GetGameEntityDefinition());
  popup.Setup(*definition("bucket"));
  EXPECT_EQ(cells(popup.m_generatorItemParent), "?x") << "one of the two is still to be found";
  popup.Setup(*both->m_items[1]->GetGameEntityDefinition());
  popup.Setup(*definition("bucket"));
  EXPECT_EQ(cells(popup.m_generatorItemParent), "xx");
}

TEST_F(ItemPopupsTest, DetailsNameWhatMakesTheItem) {
  ItemDetailsPopup& popup = open<ItemDetailsPopup>("ItemDetailsPopup");
  // A hidden label counts as empty, whatever text it may still hold from the item before.
  const auto source = [&](const char* item) {
    popup.Setup(*definition(item));
    const Label& label = *popup.m_itemDescription;
    return label.object().activeSelf() ? label.m_text : "";
  };
  // Marks an item as found through its path and level, without showing it in the popup.
  const auto see = [&](const char* item) {
    const MergePath& path = *Injection::Get<GameMergeModel>()->GetPath(*definition(item));
    const int32_t level = path.GetLevelNumber(*definition(item));
    Injection::Get<GameplayModel>()->itemDiscovery().SetItemSeen(*path.definition, level);
  };
  EXPECT_EQ(source("rose"), "") << "the player has yet to find it";
  // None of these stands on the board yet. That they have been found is enough to be named.
  for (const char* item : {"bucket", "basket", "tractor", "luggage"}) see(item);
  EXPECT_EQ(source("rose"), "Comes from: Garden Tractor");
  // Now two makers are at hand, and they go before a better one that the player only knows.
  put("bucket", {2, 2});
  put("basket", {3, 3});
  frame();
  EXPECT_EQ(source("rose"), "Comes from: Watering Jug") << "the best that he has";
  EXPECT_EQ(source("basket"), "Comes from: Lost Suitcase") << "by way of the gloves";
  EXPECT_EQ(source("coin"), "") << "only purses lie in it";
}

TEST_F(ItemPopupsTest, AChestGivesOneOfItsThingsOnce) {
  // Static, because the handler captures nothing, and cleared, because it outlives a run of the
  // test.
  static std::vector<std::string> given;
  given.clear();
  // Stands in for the real giving. The flags are read inside it, at the moment the reward is
  // given.
  rewards->AddKind<RewardItemGameEntity>(nullptr, [](RewardItemGameEntity& reward, const auto&, auto&) {
    given.push_back(reward.m_items[0]->GetGameEntityDefinition()->id());
    EXPECT_EQ(RewardScope::Flags(), RewardScopeFlags::PrioritiseInItemQueue) << "it comes next";
  });
  GameEntity& gift = put("gift", {3, 3});
  // Works on a copy with a null added, which is then written back whole. The gap must get no cell,
  // hence one cell fewer than there are choices.
  auto choices = gift.get<ChoiceChestComponent>().itemChoices();
  choices.push_back(nullptr);  // content may have gaps
  gift.get<ChoiceChestComponent>().itemChoices = choices;
  frame();
  ChoiceChestOpenedPopup& popup = open<ChoiceChestOpenedPopup>("ChoiceChestOpenedPopup");
  popup.Initialize(gift);
  // Setting up the popup locks the chest, so it can't be used otherwise while the choice is open.
  EXPECT_TRUE(gift.has<LockedComponent>());
  const auto cells = popup.m_contentOptionsGrid->findAllBelow<ChoiceChestOptionCell>();
  ASSERT_EQ(cells.size(), choices.size() - 1);
  popup.OnConfirmPressed();  // nothing is chosen
  EXPECT_FALSE(gift.has<DeadComponent>());
  cells[1]->m_toggle->set(true);
  popup.Show();  // it takes taps while it comes, and goes only then
  // Confirmed twice in a row, yet the list below must hold exactly one id, that of the second
  // option.
  popup.OnConfirmPressed();
  popup.OnConfirmPressed();
  EXPECT_EQ(given,
            std::vector<std::string>{cells[1]->rewardEntity()->m_items[0]->GetGameEntityDefinition()->id()});
  popup.object().destroy();
  // The chest leaves the board only in the frames after the choice.
  frame(3);
  EXPECT_EQ(at({3, 3}), "");
}

}  // namespace
}  // namespace mirrowen
