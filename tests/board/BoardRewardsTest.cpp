/*
 * Hands out rewards and checks where they arrive: items in the queue of the default board, storage
 * as a slot paid for in its currency. The fixture adds the board rewards to the reward manager,
 * and each reward then goes through ApplyReward(). What is offered to event boards is checked on
 * their definitions alone, without a reward.
 */
#include <gtest/gtest.h>

#include "board/BoardRewards.h"
#include "board/GameplayItemQueueItem.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "economy/RewardEvents.h"
#include "save/gameplay/GameplayModel.h"
#include "support/ConsoleRecorder.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

class BoardRewardsTest : public MetaGame {
 protected:
  void makeManagers() override {
    MetaGame::makeManagers();
    // A model that is already mapped is kept. A new one is initialized before it is mapped, and
    // both come before the boards manager is added.
    if (!Injection::Get<GameplayModel>()) {
      const auto model = make<GameplayModel>();
      model->Initialize();
      Injection::Map<GameplayModel>(model);
    }
    boards = add<MultipleBoardsManager>();
    addBoardRewards(*rewards);
  }
  void SetUp() override {
    MetaGame::SetUp();
    // boards is null until makeManagers() has run, so the base SetUp() has to come first.
    boards->defaultBoardManager()->Initialize();
  }

  static Ref<RewardItemGameEntity> items(const char* id, int32_t amount) {
    const auto reward = make<RewardItemGameEntity>();
    reward->m_rewardAmount = amount;
    reward->m_items.push_back(make<GameEntityLevelLayoutItem>());
    // The cast is unchecked and holds only because the line above has just put this very type at
    // index 0.
    static_cast<GameEntityLevelLayoutItem&>(*reward->m_items[0])
        .m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById(id));
    return reward;
  }
  size_t waiting() const { return boards->defaultBoardManager()->itemQueue()->GetAllItems().size(); }

  MultipleBoardsManager* boards = nullptr;
};

TEST_F(BoardRewardsTest, ItemsWaitBesideTheBoard) {
  std::vector<GameEvents::RewardsClaimed> claimed;
  shellBus->Add<GameEvents::RewardsClaimed>(*clock, [&](const auto& event) { claimed.push_back(event); });
  rewards->ApplyReward(ApplyRewardData({items("hook", 2)}));
  EXPECT_EQ(waiting(), 2u);
  ASSERT_EQ(claimed.size(), 1u);
  // Two hooks fill two places in the queue but are claimed as one wallet entry with the amount 2.
  EXPECT_EQ(claimed[0].wallet.Items(), (std::vector<std::pair<std::string, int32_t>>{{"hook", 2}}));

  const auto gift = make<RewardItemSupportGameEntity>();
  gift->m_entityIds = {"hook", "gloves"};
  rewards->ApplyReward(ApplyRewardData({gift}));
  // The amount counts pieces, not rounds through the list of ids. Two ids add one item here, from
  // 2 to 3, and with an amount of 3 they add three, from 3 to 6.
  EXPECT_EQ(waiting(), 3u);
  gift->m_rewardAmount = 3;
  rewards->ApplyReward(ApplyRewardData({gift}));
  EXPECT_EQ(waiting(), 6u);
  // No gift is large enough to stop the game.
  rewards->ApplyReward(ApplyRewardData({items("hook", INT32_MAX)}));
  EXPECT_LT(waiting(), 2000u);
}

// It would be gone with the event.
TEST_F(BoardRewardsTest, NoBoardOfAnEventTakesWhatIsMeantForTheMarket) {
  for (const BoardDefinition& board : *CMS::gameplay()->m_boardDefinitions) {
    for (const char* tool : {"salt", "gloves", "page"})
      EXPECT_EQ(board.AcceptsItem(tool), board.m_Id == "default") << board.m_Id << " and " << tool;
  }
}

TEST_F(BoardRewardsTest, StorageIsPaidWithItsCurrency) {
  const auto slots = [this] {
    return boards->defaultBoardManager()->inventory()->GetNextSlotCost(CurrencyId::Gems);
  };
  const int32_t price = slots();
  // With a free slot the balance would end at zero without anything being paid.
  ASSERT_GT(price, 0);
  // Exactly the price, so that a balance of 0 afterwards shows that all of it was taken.
  setBalance(CurrencyId::Gems, float(price));
  const auto storage = make<RewardItemStorage>();
  storage->m_currency = CurrencyId::Gems;
  rewards->ApplyReward(ApplyRewardData({storage}));
  EXPECT_EQ(balance(CurrencyId::Gems), 0);
  // slots() asks again each time. A changed price shows that the inventory has moved on to its
  // next slot.
  EXPECT_NE(slots(), price);
}

}  // namespace
}  // namespace mirrowen
