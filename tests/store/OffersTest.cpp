#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "services/providers/StandInAd.h"
#include "store/IBank.h"
#include "store/bank/BankController.h"
#include "store/bank/MockIAPService.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/screens/BankSections.h"
#include "store/screens/MainBankPopup.h"
#include "store/screens/ProductCallout.h"
#include "store/screens/PurchaseSuccessPopup.h"
#include "support/ConsoleRecorder.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

class OffersTest : public GameWithoutLessons {
 protected:
  void watchAd() {
    auto* ad = app.world().root().findBelow<StandInAd>();
    if (!ad) return;
    frames(330);
    tap(ad->m_close->object());
  }
  // In the order of their places.
  std::vector<std::string> ribbons() {
    std::vector<std::string> texts;
    for (const auto* ribbon : app.world().root().findAllBelow<ProductDisplayValueCalloutDisplay>()) {
      if (ribbon->object().activeInHierarchy()) texts.push_back(ribbon->m_label->m_text);
    }
    return texts;
  }
};

// Below all others at first.
TEST_F(OffersTest, TheShopOpensWhereItWasAskedTo) {
  back();
  for (int visit = 0; visit < 2; ++visit) {
    Injection::Need<IBank>().ShowBank(StorePlacementId::Bank_Section_Gems);
    frames(100);
    const auto* shop = popup<MainBankPopup>();
    ASSERT_TRUE(shop);
    const BankSection2* gems = shop->m_sections->GetSection(StorePlacementId::Bank_Section_Gems);
    ASSERT_TRUE(gems);
    const auto seen = shop->m_scrollView->viewport().worldCorners();
    const auto shown = rectOf(gems->object())->worldCorners();
    const float middle = (shown[0].y + shown[2].y) / 2;
    EXPECT_GT(middle, seen[0].y);
    EXPECT_LT(middle, seen[2].y);
    back();
  }
}

TEST_F(OffersTest, RibbonsSayWhatIsSparedAndWhatIsEnough) {
  back();
  app.said.raise("PlayerLevel 4");
  frames(120);
  Injection::Need<StoreManager>()
      .Products.GetProduct("welcomeBasket")
      ->GetFeature<ProductFeaturePopup>()
      ->ShowPopup();
  frames(60);
  EXPECT_EQ(ribbons(), std::vector<std::string>{"40% less"});
  back();
  NotEnoughGemsPopup::ShowPopup(-60, 160, NotEnoughGemsContext::BoardItem);
  frames(60);
  EXPECT_EQ(ribbons(), (std::vector<std::string>{"Just enough", "Rubber duck included"}));
}

// The back key does what the popup's button does.
TEST_F(OffersTest, BundlesAreUnpackedBeforeTheyAreTaken) {
  back();
  dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>()).ask = nullptr;
  auto* bundle =
      dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct("lunchForSixty"));
  Injection::Need<BankController>().PurchaseProduct(*bundle, nullptr);
  frames(60);
  const auto* bought = popup<PurchaseBundleSuccessPopup>();
  ASSERT_TRUE(bought);
  EXPECT_TRUE(bought->m_open->activeSelf());
  back();
  ASSERT_TRUE(popup<PurchaseBundleSuccessPopup>());
  EXPECT_TRUE(bought->m_take->activeSelf());
  back();
  EXPECT_FALSE(popup<PurchaseBundleSuccessPopup>());
}

// Who had to wait for it may have asked the platform's store, which knows it by that name only.
TEST_F(OffersTest, WhatWasPaidForEarlierIsHandedOverWithItsOrder) {
  back();
  auto* gems = dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct("jarOfGems"));
  PurchaseAttemptData attempt{.Product = Ref(gems), .OrderId = "order 12", .IsResumed = true};
  const auto shownOrder = [&] {
    Injection::Need<BankController>().onPurchaseSuccess.raise(attempt, nullptr);
    frames(60);
    const auto* order = popup<PurchaseSuccessPopup>()->object().findBelow<PurchaseInfoDisplay>();
    const std::string text = order && order->object().activeInHierarchy() ? order->m_idLabel->m_text : "";
    back();
    return text;
  };
  EXPECT_TRUE(shownOrder().ends_with("order 12"));
  attempt.IsResumed = false;
  EXPECT_EQ(shownOrder(), "");
}

// Whatever it costs: it is given, or refused before anything was paid.
TEST_F(OffersTest, EachCanBeBoughtOnce) {
  back();
  auto& bank = Injection::Need<BankController>();
  auto& platform = dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>());
  platform.ask = nullptr;
  int given = 0, refused = 0;
  bank.onPurchaseSuccess.add(app.world(), [&](const auto&, const auto&) { ++given; });
  bank.onPurchaseFailed.add(app.world(), [&](const auto&, PurchaseFailureReason) { ++refused; });
  std::vector<std::string> notSold;
  const ConsoleRecorder console;
  for (const AbstractStoreProductDefinition& row : *CMS::monetisation()->m_products) {
    auto* product =
        dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct(row.id()));
    if (!product) continue;
    SCOPED_TRACE(row.id());
    if (const auto* price = product->Cost<CurrencyCostDefinition>()) {
      CurrencyStat* stat = Injection::Need<CurrencyManager>().GetCurrency(price->m_cost->m_currency);
      ASSERT_TRUE(stat);
      stat->SetValue(float(price->m_cost->m_amount), true);
    }
    const int before = given + refused;
    const int refusedBefore = refused;
    bank.PurchaseProduct(*product, nullptr);
    if (product->Cost<AdCostDefinition>()) watchAd();
    frames(20);
    EXPECT_EQ(given + refused, before + 1);
    if (refused > refusedBefore) notSold.push_back(row.id());
    back();
    back();
  }
  // The season's pass is for those in whose game the season runs.
  EXPECT_EQ(notSold, (std::vector<std::string>{"lanternPassPlus", "lanternPassUpgrade", "lanternPass"}));
  EXPECT_GE(given, 25);
  EXPECT_TRUE(platform.GetPendingPurchases().empty()) << "nobody has paid for nothing";
}

}  // namespace
}  // namespace mirrowen
