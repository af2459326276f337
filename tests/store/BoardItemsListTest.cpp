#include "board/GameEntityDtoUtil.h"
#include "board/managers/GridManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/store/MonetisationDatabase.h"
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

}  // namespace
}  // namespace mirrowen
