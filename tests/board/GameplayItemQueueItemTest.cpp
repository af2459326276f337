/*
 * Checks that board items written to save records lead back to their content definitions, both
 * alone and as entries of the item queue. The fixture fills the content with two items joined by
 * one merge path, so a record can name an item by path and level or by its id. The tests turn
 * layout items, definitions or plain ids into records through GameEntityDtoUtil and then look them
 * up again. Content is shared state: it is initialized before anything is added and disposed of
 * after each test.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class GameplayItemQueueItemTest : public testing::Test {
 protected:
  GameplayItemQueueItemTest() {
    CMSService::Initialize();
    // The order matters: places on the path are counted from 0, so "seedling" is level 0 and
    // "tulip" is level 1, which makes level 2 the first one beyond the end.
    for (const char* id : {"seedling", "tulip"}) {
      const auto item = make<GameEntityDefinition>();
      item->m_Id = id;
      item->m_Guid = Guid::unique();
      CMS::gameplay()->m_gameEntities->Add(item);
      path->m_items.emplace_back().setGuid(item->guid());
    }
    path->m_Id = "flowers";
    path->m_Guid = Guid::unique();
    CMS::gameplay()->m_entityMergePaths->Add(path);
  }
  ~GameplayItemQueueItemTest() override { CMSService::Dispose(); }

  GameEntityDefinition* item(const char* id) { return CMS::gameplay()->m_gameEntities->GetById(id); }
  Ref<GameEntityDto> saved(int32_t level) {
    MergePathLevelLayoutItem layoutItem;
    layoutItem.m_mergePath.setValue(path.get());
    layoutItem.m_level = level;
    return GameEntityDtoUtil::CreateGameEntityDto(layoutItem);
  }

  // Members are made before the constructor's body runs, so the body can already fill the path and
  // hand it to the content.
  const Ref<GameplayMergePathDefinition> path = make<GameplayMergePathDefinition>();
};

TEST_F(GameplayItemQueueItemTest, SavedItemsLeadBackToTheirDefinitions) {
  const auto find = [](const Ref<GameEntityDto>& dto) {
    return GameEntityDtoUtil::FindGameEntityDefinition(dto.get());
  };
  EXPECT_EQ(find(saved(1)), item("tulip"));
  EXPECT_EQ(find(GameEntityDtoUtil::CreateGameEntityDto(*item("tulip"))), item("tulip"));
  // What content no longer has, or a damaged save names.
  EXPECT_EQ(find(saved(2)), nullptr);
  EXPECT_EQ(find(saved(-1)), nullptr);
  EXPECT_EQ(find(GameEntityDtoUtil::CreateGameEntityDto("rose")), nullptr);
  // A record without any identifier is looked up like an unknown one and gives null.
  EXPECT_EQ(find(make<GameEntityDto>()), nullptr);
}

TEST_F(GameplayItemQueueItemTest, ALayoutItemThatNamesNothingIsNotSaved) {
  ConsoleRecorder console;
  EXPECT_EQ(GameEntityDtoUtil::CreateGameEntityDto(MergePathLevelLayoutItem()), nullptr);
  EXPECT_EQ(GameEntityDtoUtil::CreateGameEntityDto(GameEntityLevelLayoutItem()), nullptr);
  // Neither refusal is silent: two empty layout items, two errors.
  EXPECT_EQ(console.errors.size(), 2u);
}

TEST_F(GameplayItemQueueItemTest, AnEntryComesBackAsItWasSaved) {
  GameEntityGameplayItemQueueItem entry, loaded;
  EXPECT_FALSE(entry.IsValid());
  // Of the three, the null is dropped. The "rose" stays although content does not know it, since
  // an entry keeps records and not definitions.
  entry.setGameEntityDto({nullptr, GameEntityDtoUtil::CreateGameEntityDto("rose"), saved(1)});
  EXPECT_EQ(entry.gameEntityDto().size(), 2u);

  const Ref<GameplayItemQueueDto> dto = entry.ToDto();
  // With the null gone, index 0 is the "rose", so the tulip at index 1 has to survive a hole
  // before it.
  static_cast<GameplayGameEntityItemQueueDto&>(*dto).m_entities[0] = nullptr;  // as from a damaged save
  loaded.FromDto(dto.get());
  // Loading from null leaves the entry as it was; the checks below still see what the line before
  // has loaded.
  loaded.FromDto(nullptr);
  EXPECT_EQ(loaded.guid(), entry.guid());
  EXPECT_TRUE(loaded.ContainsGameEntity(*item("tulip")));
  EXPECT_FALSE(loaded.ContainsGameEntity(*item("seedling")));
}

}  // namespace
}  // namespace mirrowen
