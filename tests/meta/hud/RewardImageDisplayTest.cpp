#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/assets/Assets.h"
#include "meta/hud/RewardImageDisplay.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "support/OpenBoard.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {
namespace {

class RewardImageDisplayTest : public OpenBoard {
 protected:
  void SetUp() override {
    OpenBoard::SetUp();
    const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/frames/Reward"));
    display = dynamic_cast<Template&>(*source).instantiate(screen->object()).find<RewardImageDisplay>();
  }
  // The names of all pictures, from the back to the front.
  std::string show(const std::vector<std::string>& items) {
    GameEntityGameplayItemQueueItem entry;
    std::vector<Ref<GameEntityDto>> records;
    for (const std::string& item : items) records.push_back(GameEntityDtoUtil::CreateGameEntityDto(item));
    entry.setGameEntityDto(records);
    display->Clear();
    display->SetQueueItem(entry);
    frame(2);
    std::string pictures;
    for (const AssetImage* image : display->object().findAllBelow<AssetImage>()) {
      if (image->isSet()) pictures += image->object().name + " ";
    }
    return pictures;
  }

  RewardImageDisplay* display = nullptr;
};

TEST_F(RewardImageDisplayTest, ShowsEachKindOfItemOnce) {
  EXPECT_EQ(show({"hook", "chestnut", "hook"}), "chestnut hook ");
  EXPECT_EQ(show({"hook", "hook"}), "picture ");
  EXPECT_EQ(show({"neverHeardOf"}), "");
  EXPECT_FALSE(display->HasItems());
}

TEST_F(RewardImageDisplayTest, ShowsWhatAStoryCustomerWishesFor) {
  const auto hook = make<GameEntityLevelLayoutItem>();
  hook->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById("hook"));
  const auto wish = make<RewardItemStoryCustomerItem>();
  wish->m_fallbackItem = {hook};
  display->SetReward(*wish);
  EXPECT_TRUE(display->HasItems());
}

}  // namespace
}  // namespace mirrowen
