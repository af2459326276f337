#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/managers/GridManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/store/MonetisationDatabase.h"
#include "store/bank/BankController.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

// The shelves under the counter, beside a board with something on it.
class BoardItemsListTest : public BoardGame {
 protected:
  void makeManagers() override {
    BoardGame::makeManagers();
    store = add<StoreManager>();
    bank = add<BankController>();
    addBoardRewards(*rewards);
  }
  // The player has made the first levels of the garden, and one item of it is left.
  void makeGarden(int32_t levels) {
    const MergePath& path = *Injection::Get<GameMergeModel>()->GetPath(*definition("tulip"));
    for (int32_t level = 0; level < levels; ++level) {
      gameplay->itemDiscovery().SetItemCreated(*path.definition, level);
    }
    board->grid()->SetGameEntityDtos({GameEntityDtoUtil::CreateGameEntityDto(*definition("tulip"))});
  }
  std::map<std::string, int32_t> shelves() const {
    std::map<std::string, int32_t> prices;
    const auto* placement = store->Placements.GetPlacement("Bank-Section-Daily Supplies");
    for (const auto& product : store->Products.GetActiveProductsForPlacement(*placement)) {
      const auto* plain = dynamic_cast<const StoreProduct*>(product.get());
      if (plain) prices[product->Definition().id()] = plain->Cost<CurrencyCostDefinition>()->m_cost->m_amount;
    }
    return prices;
  }
  StorePresentationRule& shelf() {
    return *store->PresentationRules.GetItem(
        CMS::monetisation()->m_presentationRules->GetById("shelf")->guid());
  }

  StoreManager* store = nullptr;
  BankController* bank = nullptr;
};

TEST_F(BoardItemsListTest, SellsWhatThePlayerHasGrownOutOf) {
  makeGarden(6);
  store->StartupEvaluation();
  store->Evaluator.Evaluate(shelf(), {.IsInitialEvaluation = true});
  const auto sold = shelves();
  EXPECT_FALSE(sold.empty());
  const MergePath& path = *Injection::Get<GameMergeModel>()->GetPath(*definition("tulip"));
  for (const auto& [id, price] : sold) {
    EXPECT_LT(path.GetLevelNumber(*definition(id)), 5) << id;
    EXPECT_GT(price, 0) << id;
  }
}

TEST_F(BoardItemsListTest, WhatWasBoughtForGemsMayComeInBubbles) {
  makeGarden(6);
  store->StartupEvaluation();
  store->Evaluator.Evaluate(shelf(), {.IsInitialEvaluation = true});
  setBalance(CurrencyId::Gems, 1000);
  const auto* placement = store->Placements.GetPlacement("Bank-Section-Daily Supplies");
  StoreProduct* product = nullptr;
  for (const auto& offer : store->Products.GetActiveProductsForPlacement(*placement)) {
    if (auto* plain = dynamic_cast<StoreProduct*>(offer.get())) product = plain;
  }
  ASSERT_TRUE(product);
  ASSERT_EQ(product->Cost<CurrencyCostDefinition>()->m_cost->m_currency, CurrencyId::Gems);
  bank->PurchaseProduct(*product, nullptr);
  const auto& history = gameplay->boards().defaultBoard().bonusItem().purchaseHistory();
  ASSERT_EQ(history.size(), 1u);
  EXPECT_EQ(GameEntityDtoUtil::FindGameEntityDefinition(history[0]->m_gameEntity.get())->id(),
            product->Definition().id());
}

}  // namespace
}  // namespace mirrowen
