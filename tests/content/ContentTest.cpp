/*
 * Loads the game's own content through the default file provider and looks for mistakes in the
 * data rather than in the code. One test walks through everything for references and texts that
 * lead nowhere, one compares the descriptions of items with the amounts they bring, and one checks
 * the positions on the boards. Each builds its own content, separate from the shared service.
 */
#include <gtest/gtest.h>

#include <set>

#include "content/CMSLoader.h"
#include "content/data/CmsInstance.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItem.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskCmsRegistry.h"

namespace mirrowen {
namespace {

// The content as the game loads it, in one language.
class Content {
 public:
  // The databases are registered before the loader gets the registry. A failed load is reported as
  // a test failure, but the constructor still finishes.
  explicit Content(const std::string& language = "") {
    std::vector<VeskDatabase*> databases;
    for (const Ref<VeskDatabase>& database : instance.GetDatabaseList()) {
      registry.AddDatabase(*database);
      databases.push_back(database.get());
    }
    CMSLoader loader(registry);
    loader.AddDatabaseVariantMapping("localisation", "", language);
    EXPECT_TRUE(loader.Load(DefaultCMSFileProvider(), databases));
  }

  template <class T>
  const T& database(std::string_view id) const {
    // The cast is unchecked: the caller must name the class that belongs to the id.
    return *static_cast<const T*>(instance.GetDatabase(id));
  }

  // Declared before the registry, and so destroyed after it, because the registry is given
  // references to these databases.
  CmsInstance instance;
  VeskCmsRegistry registry;
};

// Goes down through all children and builds a path for the messages. A row with the id "Coins"
// turns "" into "/Coins"; an item without an id keeps the path of its parent. Texts and references
// end the descent, so the walk doesn't follow a reference into other rows.
void expectComplete(const Content& content, IVeskCmsItem& item, const std::string& place) {
  auto* row = dynamic_cast<VeskIdentifiedItem*>(&item);
  const std::string path = row && !row->id().empty() ? place + '/' + row->id() : place;
  item.CmsChildrenCallback([&](IVeskCmsItem& child) {
    if (auto* text = dynamic_cast<LocString*>(&child)) {
      EXPECT_TRUE(!text->hasReference() || !text->GetKeyText().empty()) << path << " lacks a text";
    } else if (auto* reference = dynamic_cast<AbstractVeskItemReference*>(&child)) {
      // An empty reference is allowed; one that is set must have its row in the registry.
      EXPECT_TRUE(!reference->hasReference() || content.registry.GetItem(reference->guid())) << path;
    } else {
      expectComplete(content, child, path);
    }
  });
}

TEST(Content, NamesOnlyRowsAndTextsThatExist) {
  const Content content;
  for (const Ref<VeskDatabase>& database : content.instance.GetDatabaseList())
    expectComplete(content, *database, "");
}

// Else nobody knows that it pays to merge first.
TEST(Content, SaysHowMuchATapOnAnItemBrings) {
  for (const char* language : {"", "ja"}) {
    const Content content(language);
    const auto& paths = *content.database<GameplayDatabase>("gameplay").m_entityMergePaths;
    for (const char* path : {"Coins", "Gems", "snacks"}) {
      for (const auto& reference : paths.GetById(path)->m_items) {
        const auto* item = dynamic_cast<GameEntityDefinition*>(reference.value());
        const auto* reward = item->GetComponentDefinition<RewardComponent::Definition>();
        // Only the first reward of an item counts here.
        const int32_t amount = reward->m_rewardDefinition->m_rewardItems.front()->m_rewardAmount;
        const std::string& text = item->m_description.GetKeyText();
        // An amount of 1 needs no mention. Any other must stand in the text in digits, so 25 needs
        // "25" in both languages.
        EXPECT_TRUE(amount == 1 || text.find(std::to_string(amount)) != text.npos) << amount << ": " << text;
      }
    }
  }
}

TEST(Content, LaysOutBoardsOfSevenByNine) {
  const Content content;
  for (const BoardLayoutDefinition& layout :
       *content.database<GameplayDatabase>("gameplay").m_boardLayoutDefinitions) {
    // The cells already used in this layout; adding one a second time fails, which shows two items
    // in one place.
    std::set<std::pair<int, int>> taken;
    for (const Ref<LevelLayoutItem>& item : layout.m_items) {
      const auto [x, y] = item->m_position;
      const GameEntityDefinition* definition = item->GetGameEntityDefinition();
      // Columns run from 0 to 6 and rows from 0 to 8. This ends the test at once, because the next
      // step uses the definition.
      ASSERT_TRUE(definition && x >= 0 && x < 7 && y >= 0 && y < 9) << layout.m_Id << ": " << x << ", " << y;
      // What covers an item may share its cell.
      if (definition->GetComponentDefinition<BlockerComponent::Definition>()) continue;
      EXPECT_TRUE(taken.emplace(x, y).second) << layout.m_Id << " has two items at " << x << ", " << y;
    }
    // There are 63 cells, so at most 62 may be taken; items that only cover others weren't
    // counted.
    EXPECT_LT(taken.size(), 7u * 9u) << layout.m_Id << " leaves no room to play";
  }
}

}  // namespace
}  // namespace mirrowen
