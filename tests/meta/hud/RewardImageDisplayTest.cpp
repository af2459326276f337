/*
 * Builds a reward display from the Reward template and checks which pictures, amounts and
 * fallbacks it comes to for queue items, grouped rewards, a wish, support gifts and a decoration.
 * SetUp makes one display for the test; show() feeds it queue items, while other tests hand it a
 * reward through SetReward or let a panel make further cells from the same template. What counts
 * is read back from the scene objects, not from the data given in.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Label.h"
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
    const Ref<Object> asset = Injection::Get<Assets>()->loadNow(guidOfPath("templates/frames/Reward"));
    // The cast to a reference throws if the asset is another kind of object. The template is kept
    // because the panel test needs it for its cells.
    source = Ref(&dynamic_cast<Template&>(*asset));
    display = source->instantiate(screen->object()).find<RewardImageDisplay>();
  }
  // The names of all pictures, from the back to the front.
  std::string show(const std::vector<std::string>& items) {
    GameEntityGameplayItemQueueItem entry;
    std::vector<Ref<GameEntityDto>> records;
    for (const std::string& item : items) records.push_back(GameEntityDtoUtil::CreateGameEntityDto(item));
    entry.setGameEntityDto(records);
    // One test calls show() several times on the same display, so what the last call left has to
    // go first.
    display->Clear();
    display->SetQueueItem(entry);
    frame(2);
    std::string pictures;
    for (const AssetImage* image : display->object().findAllBelow<AssetImage>()) {
      // Images with nothing set are skipped. A space follows each name, so the expected texts end
      // in one, and an empty text means no picture at all.
      if (image->isSet()) pictures += image->object().name + " ";
    }
    return pictures;
  }

  Ref<Template> source;
  RewardImageDisplay* display = nullptr;
};

TEST_F(RewardImageDisplayTest, ShowsEachKindOfItemOnce) {
  // Three items of two kinds give two pictures. A single kind, however often it is queued, is
  // shown by the image named "picture" instead.
  EXPECT_EQ(show({"hook", "chestnut", "hook"}), "chestnut hook ");
  EXPECT_EQ(show({"hook", "hook"}), "picture ");
  EXPECT_EQ(show({"neverHeardOf"}), "");
  EXPECT_FALSE(display->HasItems());
}

TEST_F(RewardImageDisplayTest, EqualRewardsShareACell) {
  const auto gift = [](const char* item, int32_t amount) {
    const auto layout = make<GameEntityLevelLayoutItem>();
    layout->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById(item));
    const auto reward = make<RewardItemGameEntity>();
    reward->m_items = {layout};
    reward->m_rewardAmount = amount;
    return reward;
  };
  const auto pack = [] {
    const auto reward = make<RewardItemCollectionPack>();
    reward->m_pack.setValue(CMS::collection()->m_packs->GetById("pocketful"));
    return reward;
  };
  auto& panel = screen->object().createChild("rewards").add<RewardsPanel>();
  panel.m_cell = TemplateOf<RewardImageDisplay>(source);
  // Five rewards come down to three cells: hooks 1 + 2 make x3, two packs make x2, and the lone
  // chestnut shows no number. cells() still has an entry for each reward, so the fourth and fifth
  // repeat the indices 0 and 1.
  panel.SetRewards({gift("hook", 1), pack(), gift("chestnut", 1), gift("hook", 2), pack()});
  std::string shown;
  for (const SceneObject* cell : panel.cells())
    shown += std::to_string(cell->siblingIndex()) + cell->find<RewardImageDisplay>()->m_amount->m_text + " ";
  EXPECT_EQ(shown, "0x3 1x2 2 0x3 1x2 ");
}

TEST_F(RewardImageDisplayTest, ShowsWhatAStoryCustomerWishesFor) {
  const auto hook = make<GameEntityLevelLayoutItem>();
  hook->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById("hook"));
  const auto wish = make<RewardItemStoryCustomerItem>();
  // No other item is set, so the display has to take the fallback.
  wish->m_fallbackItem = {hook};
  display->SetReward(*wish);
  EXPECT_TRUE(display->HasItems());
}

TEST_F(RewardImageDisplayTest, GiftsThatOnlyNewerContentKnowsHaveAPicture) {
  for (const Ref<RewardItem>& gift : Rewards{make<RewardItemSupportGameEntity>(),
                                             make<RewardItemSupportCollectionPack>(),
                                             make<RewardItemSupportShopItem>()}) {
    display->SetReward(*gift, true);
    // These gifts name no ids, yet must not end in the fallback display. The type's name tells
    // which one failed.
    EXPECT_FALSE(display->object().findBelow<FallbackRewardDisplay>()) << gift->recordType().name;
  }
}

TEST_F(RewardImageDisplayTest, ADecorationWithoutAPictureHasItsName) {
  const auto decoration = make<ShopItemDefinition>();
  const auto reward = make<RewardItemShopItem>();
  reward->m_shopItem.setValue(decoration.get());
  display->SetReward(*reward);
  EXPECT_TRUE(display->object().activeSelf());
  EXPECT_TRUE(display->object().findBelow<FallbackRewardDisplay>());
}

}  // namespace
}  // namespace mirrowen
