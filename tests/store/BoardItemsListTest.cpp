#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/managers/GridManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/store/MonetisationDatabase.h"
#include "economy/AdsManager.h"
#include "store/bank/BankController.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"
#include "support/BoardGame.h"
#include "support/EndlessAds.h"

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
    services->ads = ads.get();
    add<AdsManager>();
    ads->InitialiseSdk();
  }
  // The player has made the first levels of the garden, and one item of it is left.
  void makeGarden(int32_t levels) {
    // Levels count from 0, so makeGarden(6) marks 0 to 5. Calling it again with a higher number
    // adds levels and takes none back, which is how a case lets the garden grow.
    const MergePath& path = *Injection::Get<GameMergeModel>()->GetPath(*definition("tulip"));
    for (int32_t level = 0; level < levels; ++level) {
      gameplay->itemDiscovery().SetItemCreated(*path.definition, level);
    }
    board->grid()->SetGameEntityDtos({GameEntityDtoUtil::CreateGameEntityDto(*definition("tulip"))});
  }
  // Maps the id of each plain product to its price. Products of another class are passed over, and
  // the others must have a price in a currency, since it is read without a check. An id that turns
  // up twice keeps its first price and fails the test.
  std::map<std::string, int32_t> shelves() const {
    std::map<std::string, int32_t> prices;
    const auto* placement = store->Placements.GetPlacement("Bank-Section-Daily Supplies");
    for (const auto& product : store->Products.GetActiveProductsForPlacement(*placement)) {
      const auto* plain = dynamic_cast<const StoreProduct*>(product.get());
      if (!plain) continue;
      const std::string& id = product->Definition().id();
      const int32_t price = plain->Cost<CurrencyCostDefinition>()->m_cost->m_amount;
      EXPECT_TRUE(prices.emplace(id, price).second) << id << " lies on two shelves";
    }
    return prices;
  }
  // How often each thing can still be bought.
  static std::map<std::string, int32_t> stockOf(const StorePresentationRule& rule) {
    // Adds up by id, so a product found in two nested rules counts with both stocks. Inactive
    // products are left out.
    std::map<std::string, int32_t> stock;
    for (const auto& product : rule.GetProductsRecursive()) {
      const auto* feature = product->GetFeature<ProductFeatureStock>();
      if (feature && product->IsActive()) stock[product->Definition().id()] += feature->RemainingStock();
    }
    return stock;
  }
  StorePresentationRule& shelf() {
    return *store->PresentationRules.GetItem(
        CMS::monetisation()->m_presentationRules->GetById("shelf")->guid());
  }
  // A customer who can't wait for ever is there when the shop opens.
  ITimedOrderManager& openForGuest() {
    // The path override has to be set before OnEvaluate, so that the order asks for something from
    // the tulip's path. The store is evaluated only once the order is open, as its rules then find
    // the customer waiting.
    put("bucket", {3, 3});
    makeGarden(6);
    frame();
    levelUp(2);
    ITimedOrderManager& timed = *board->orders()->timedOrderManager();
    timed.timedCustomerMergePathOverride = Injection::Get<GameMergeModel>()->GetPath(*definition("tulip"));
    timed.OnEvaluate();
    EXPECT_TRUE(timed.timedSlot() && timed.timedSlot()->hasOpenOrder());
    Injection::Map<IPlayerModel>(player);
    store->StartupEvaluation();
    store->EvaluateConditionItems();
    store->PresentationRules.ActivatePendingRules();
    EXPECT_TRUE(shelf().IsActive());
    return timed;
  }
  StoreProducts onSaleForGuest() {
    // The trigger is raised before each reading, so a second call shows what has changed since the
    // first.
    store->Placements.InvokeTriggerPlacement("Bank-PopupInitialiseTrigger", nullptr);
    StoreProducts products = store->Products.GetActiveProductsForPlacement(
        *store->Placements.GetPlacement("Bank-Section-TimedCustomer"));
    // The customer stands there, too.
    std::erase_if(products, [](const auto& product) { return !dynamic_cast<StoreProduct*>(product.get()); });
    return products;
  }

  const Ref<EndlessAds> ads = make<EndlessAds>();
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
    // Levels 0 to 5 were made, and goods have to stay below number 5, so the best thing grown is
    // not for sale.
    EXPECT_LT(path.GetLevelNumber(*definition(id)), 5) << id;
    EXPECT_GT(price, 0) << id;
  }
}

TEST_F(BoardItemsListTest, NewGoodsAreOfferedOnlyWhereThereAreSome) {
  makeGarden(5);
  store->StartupEvaluation();
  store->Evaluator.Evaluate(shelf(), {.IsInitialEvaluation = true});
  auto* placement = store->Placements.GetPlacement("Bank-Section-Daily Supplies");
  const auto few = shelves();
  EXPECT_FALSE(few.empty());
  // Five levels leave nothing to exchange, the sixth does. The refresh is paid for with an ad, so
  // the shelves change only after the ad has ended with its reward.
  EXPECT_FALSE(placement->RefreshCycle()->BringsNewGoods());
  makeGarden(6);
  EXPECT_TRUE(placement->RefreshCycle()->BringsNewGoods());
  placement->RefreshCycle()->InvokeAdRefresh();
  ads->end(RewardedAdEndState::RewardGiven);
  EXPECT_NE(shelves(), few);
}

// Somebody may save gems for what lies there.
TEST_F(BoardItemsListTest, LooksAndRestartsLeaveTheShelvesAsTheyAre) {
  openForGuest();
  auto all = stockOf(shelf());
  ASSERT_FALSE(all.empty());
  // The expected stock is lowered by hand before the purchase. From then on neither an evaluation
  // for showing nor a round trip through the saved form may fill it up again: 1 left becomes 0 and
  // has to stay 0.
  --all.begin()->second;
  store->Products.GetProduct(all.begin()->first)->OnPurchase();
  store->Evaluator.Evaluate(*store->Placements.GetPlacement("Bank-Section-Daily Supplies"),
                            {.IsShowEvaluation = true});
  EXPECT_EQ(stockOf(shelf()), all);
  StorePresentationRule loaded(const_cast<StorePresentationRuleDefinition&>(shelf().Definition()));
  loaded.FromDto(shelf().ToDto());
  EXPECT_EQ(stockOf(loaded), all);
}

TEST_F(BoardItemsListTest, WhatWasBoughtForGemsMayComeInBubbles) {
  makeGarden(6);
  store->StartupEvaluation();
  store->Evaluator.Evaluate(shelf(), {.IsInitialEvaluation = true});
  setBalance(CurrencyId::Gems, 1000);
  const auto* placement = store->Placements.GetPlacement("Bank-Section-Daily Supplies");
  StoreProduct* product = nullptr;
  // The last plain product on the shelf is taken. The 1000 gems have to cover its price, or the
  // history below stays empty.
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

// For as long as that customer waits, and no longer.
TEST_F(BoardItemsListTest, SellsWhatTheCustomerInAHurryWants) {
  ITimedOrderManager& timed = openForGuest();
  const GameEntityDefinition& wanted = *timed.timedSlot()->order()->GetOrderItems()[0]->gameEntityDefinition;
  const MergePath& path = *Injection::Get<GameMergeModel>()->GetPath(wanted);

  // Checked first, because the loop would pass without looking at anything if nothing were for
  // sale.
  EXPECT_FALSE(onSaleForGuest().empty());
  for (const auto& product : onSaleForGuest()) {
    const GameEntityDefinition& sold = *definition(product->Definition().id().c_str());
    EXPECT_EQ(Injection::Get<GameMergeModel>()->GetPath(sold), &path);
    // The wanted item itself may be sold here, so equal levels are allowed.
    EXPECT_LE(path.GetLevelNumber(sold), path.GetLevelNumber(wanted));
  }
  timed.TimeoutOrder(*timed.timedSlot()->order());
  EXPECT_TRUE(onSaleForGuest().empty());
}

// Who leaves as soon as the board is seen needs nothing any more.
TEST_F(BoardItemsListTest, SellsNothingForACustomerWhoseTimeIsUp) {
  auto& order = dynamic_cast<TimedProceduralGameplayOrder&>(*openForGuest().timedSlot()->order());
  ASSERT_FALSE(onSaleForGuest().empty());
  // Moves the start back by the whole duration: an order of 30 minutes begun at 12:00 now began at
  // 11:30 and is over. No frame passes and nobody calls TimeoutOrder, so the trigger has to notice
  // it by itself.
  order.startTime = order.startTime - order.orderDuration;
  EXPECT_TRUE(onSaleForGuest().empty());
}

}  // namespace
}  // namespace mirrowen
