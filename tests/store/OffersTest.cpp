/*
 * Plays the shop inside the running game and checks what a player sees, pays and receives. A case
 * brings the game to a state with console lines and manager calls, lets frames pass so that popups
 * and rules can follow, and then reads popups, products or balances. Purchases go either straight
 * to BankController or through a finger on a button, and MockIAPService stands for the platform's
 * store. ShopperTest builds on the same fixture and walks through shop, events and collection,
 * buying what it finds and keeping count of the rewards by product. Popups are looked up again
 * after steps that may close them, since a pointer to one lasts no longer than the popup.
 */
#include <algorithm>
#include <map>
#include <set>

#include "board/BoardEvents.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/BoardManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrderSlot.h"
#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardEvents.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/LiveOpMonetisationFeature.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/features/ShopGoalListLiveOpFeature.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackOpening.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/MetaHudController.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryCustomerPopups.h"
#include "meta/tipjar/TipJarManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "services/ServiceManager.h"
#include "services/providers/ProviderCrashLog.h"
#include "services/providers/StandInAd.h"
#include "state/TimeUtil.h"
#include "store/IBank.h"
#include "store/bank/BankController.h"
#include "store/bank/MockIAPService.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/screens/BankSections.h"
#include "store/screens/EventOfferPopups.h"
#include "store/screens/GreatDealsPopup.h"
#include "store/screens/MainBankPopup.h"
#include "store/screens/MetaHudSaleEntrypoint.h"
#include "store/screens/ProductCallout.h"
#include "store/screens/ProductPopup.h"
#include "store/screens/PurchaseSuccessPopup.h"
#include "store/screens/StandInStorePopup.h"
#include "support/Calendar.h"
#include "support/ConsoleRecorder.h"
#include "support/Finger.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

class OffersTest : public GameWithoutLessons {
 protected:
  // Goes to the default board and back again. The many frames let the board come up before back()
  // leaves it. Cases use this where something has to have happened at a visit, such as a
  // customer's arrival.
  void visitMarket() {
    tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
    frames(900);
    back();
  }
  // Returns at once when no ad is running, so it can be called after a purchase of whatever kind.
  // The wait comes before the tap because the ad has to run for a while before it can be closed.
  void watchAd() {
    auto* ad = app.world().root().findBelow<StandInAd>();
    if (!ad) return;
    frames(330);
    tap(ad->m_close->object());
  }
  // In the order of their places.
  std::vector<std::string> ribbons() {
    // Ribbons that are switched off exist in the scene too and are left out, so the list holds
    // what can be read on the screen.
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
  // The second round opens a shop that has been open before, so the place must not depend on what
  // happens at a first opening only.
  for (int visit = 0; visit < 2; ++visit) {
    Injection::Need<IBank>().ShowBank(StorePlacementId::Bank_Section_Gems);
    frames(100);
    const auto* shop = popup<MainBankPopup>();
    ASSERT_TRUE(shop);
    const BankSection2* gems = shop->m_sections->GetSection(StorePlacementId::Bank_Section_Gems);
    ASSERT_TRUE(gems);
    // Corners 0 and 2 lie opposite each other and give the lowest and highest y. A section from
    // 200 to 400 has its middle at 300, which must lie within the viewport. A section taller than
    // the viewport may stick out and still pass.
    const auto seen = shop->m_scrollView->viewport().worldCorners();
    const auto shown = rectOf(gems->object())->worldCorners();
    const float middle = (shown[0].y + shown[2].y) / 2;
    EXPECT_GT(middle, seen[0].y);
    EXPECT_LT(middle, seen[2].y);
    back();
  }
}

TEST_F(OffersTest, NewGoodsAreLookedAtBeforeTheNextArePaidFor) {
  back();
  auto& placement = *Injection::Need<StoreManager>().Placements.GetPlacement("Bank-Section-Daily Supplies");
  // The section is built from its template under the HUD, without the shop around it. Initialize
  // has to tell it its placement before the button is used.
  const Ref<Object> look = Injection::Need<Assets>().loadNow(guidOfPath("templates/BankSection2"));
  const TemplateOf<BankSection2> source(Ref(dynamic_cast<Template*>(look.get())));
  BankSection2& section = *source.instantiate(Injection::Need<MetaHudController>().object());
  section.Initialize(placement);
  section.m_refreshButton->object().setActive(true);  // a new player's shop has no more to offer yet
  auto& gems = *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems);
  gems.SetValue(100, true);
  frames(1);
  const Finger finger(app);
  // Both rounds expect 95: the first tap pays 5 of the 100 gems, and the second, 15 frames later,
  // must not pay, as the new goods have hardly been seen.
  for (int taps = 0; taps < 2; ++taps) {
    finger.tap(section.m_refreshButton->object());
    finger.wait(15);
    EXPECT_EQ(gems.GetValue(), 95);
  }
  // After 200 frames the button takes taps again. Both fingers go down before either is lifted; 95
  // becomes 90, where two counted taps would leave 85.
  frames(200);
  const Vector2 place = Finger::middleOf(section.m_refreshButton->object());
  for (const int each : {0, 1}) app.stage().pointerDown(each, place);
  for (const int each : {0, 1}) app.stage().pointerUp(each, place);
  EXPECT_EQ(gems.GetValue(), 90) << "two fingers are one tap";
}

// Who has made no more than the garden's first things finds some of them under the counter, and there is
// nothing else.
TEST_F(OffersTest, NewGoodsAreForSaleWhileOthersCanCome) {
  back();
  const GameEntityDefinition& flower = *CMS::gameplay()->m_gameEntities->GetById("blossom");
  const MergePath& garden = *Injection::Need<GameMergeModel>().GetPath(flower);
  // Marks levels 0 to 4 as made, before the store is evaluated, so that the counter is filled from
  // these alone.
  for (int32_t level = 0; level < 5; ++level)
    Injection::Need<GameplayModel>().itemDiscovery().SetItemCreated(*garden.definition, level);
  app.said.raise("PlayerLevel 5");
  visitMarket();
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->SetValue(500, true);
  constexpr const char* counter = "Bank-Section-Daily Supplies";
  auto& store = Injection::Need<StoreManager>();
  // Evaluated anew because the store has been running since before the flowers were known.
  store.Evaluator.Evaluate(*store.Placements.GetPlacement(counter), {.IsRefresh = true});
  frames(60);
  Injection::Need<IBank>().ShowBank(counter);
  frames(100);
  BankSection2* section = popup<MainBankPopup>()->m_sections->GetSection(counter);
  ASSERT_TRUE(section);
  // Looks at the button's own switch, whatever its parents are set to.
  const auto isOffered = [&] { return section->m_refreshButton->object().activeSelf(); };
  EXPECT_FALSE(isOffered());
  // Buys until the stock is gone. Products without a stock are passed over, as nothing would end
  // the loop for them. The 500 gems from above have to cover it all, since a refused purchase that
  // leaves the stock alone would be tried again without end.
  for (const auto& product : store.Products.GetActiveProductsForPlacement(*section->placement())) {
    auto* item = dynamic_cast<StoreProduct*>(product.get());
    while (item && item->stock() && item->stock()->hasStock)
      Injection::Need<BankController>().PurchaseProduct(*item, nullptr);
  }
  frames(60);
  EXPECT_TRUE(isOffered());
  // The button goes away again at once, because what has just been laid out is all there is.
  section->OnRefreshButton();
  frames(60);
  EXPECT_FALSE(isOffered());
}

// Whoever looks at them while they change needn't be told what there is.
TEST_F(OffersTest, TheDaysGoodsGreetOnlyWhoHasNotSeenThem) {
  back();
  app.said.raise("PlayerLevel 5");
  frames(120);
  Injection::Need<IBank>().ShowBank("");
  frames(60);
  ASSERT_TRUE(popup<MainBankPopup>());
  const auto& store = Injection::Need<StoreManager>();
  const auto* goods =
      store.Placements.GetPlacement(StorePlacementId::Bank_Section_DailyBundles)->RefreshCycle();
  // A copy of the date, since the cycle behind the pointer goes on and changes its own.
  const DateTime before = goods->LastCycleRefreshDate();
  dynamic_cast<SettableClock&>(*app.clock()).advance(TimeSpan::fromDays(1));
  frames(180);
  // Shows that the goods did change while the shop was open. Without that, the silence of the
  // greeting would prove nothing.
  EXPECT_GT(goods->LastCycleRefreshDate(), before);
  EXPECT_FALSE(GreatDealsPopup::ShouldShow(PopupControllerScope()));
}

// Who has taken the present of the day from its shelf needn't be offered it.
TEST_F(OffersTest, NobodyIsGreetedWithWhatHeHasTaken) {
  back();
  app.said.raise("PlayerLevel 3");
  frames(60);
  auto& present =
      dynamic_cast<StoreProduct&>(*Injection::Need<StoreManager>().Products.GetProduct("tasteOfTheDay"));
  // The first round shows that the trigger does bring up the popup, so its absence in the second
  // can be put down to the purchase.
  for (const bool isTaken : {false, true}) {
    if (isTaken) Injection::Need<BankController>().PurchaseProduct(present, nullptr);
    frames(300);
    Injection::Need<IBank>().InvokeTriggerPlacement(StorePlacementId::Trigger_Welcome_Morning, nullptr);
    frames(20);
    // The two must differ: not taken means there is a popup, taken means there is none.
    EXPECT_NE(popup<ProductPopup>() != nullptr, isTaken);
    back();
  }
}

// A tap may still be meant for what was there before midnight.
TEST_F(OffersTest, WhatSlidesBelowTheFingerIsNotBought) {
  back();
  Injection::Need<ProgressionManager>().ForceProgressionToAddress("15.Intro");
  // Enough coins, so that it isn't the price that keeps the tap from buying.
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins)->SetValue(20'000, true);
  frames(60);
  auto& bank = Injection::Need<IBank>();
  bank.ShowBank("Bank-Section-Town");
  frames(200);
  int attempts = 0;
  Injection::Need<BankController>().onPurchaseAttempted.add(
      app.world(), [&attempts](const PurchaseAttemptData&) { ++attempts; });
  const auto* section = popup<MainBankPopup>()->m_sections->GetSection("Bank-Section-Town");
  // The rule of the first look is switched off and the last button is watched, so there have to be
  // at least two of them. The others close the gap, and the last one moves.
  const auto looks = section->object().findAllBelow<ProductDisplay>();
  const SceneObject& last = looks.back()->m_purchase->m_button->object();
  const Vector2 before = Finger::middleOf(last);
  bank.DeactivatePresentationRule(looks.front()->product()->PresentationRule()->Definition());
  // Only a few frames, so that the tap follows close upon the move.
  frames(3);
  EXPECT_FALSE(Finger::middleOf(last) == before);
  const Finger finger(app);
  // The finger does reach the button. That no purchase is attempted is then the shop's doing and
  // not a tap that went astray.
  ASSERT_TRUE(finger.canReach(last));
  finger.tap(last);
  EXPECT_EQ(attempts, 0);
}

// The packs of gems come up where his finger is.
TEST_F(OffersTest, WhoTapsTooHighAPriceTwiceBuysNoGemsForMoney) {
  back();
  app.said.raise("PlayerLevel 4");
  frames(120);
  NotEnoughGemsPopup::ShowPopup(-23, 60, NotEnoughGemsContext::BoardItem);
  frames(15);
  auto* shortage = popup<NotEnoughGemsPopup>();
  ASSERT_TRUE(shortage);
  int attempts = 0;
  // The listener is tied to the popup under test, and counts attempts, whether or not they would
  // succeed.
  Injection::Need<BankController>().onPurchaseAttempted.add(
      *shortage, [&attempts](const PurchaseAttemptData&) { ++attempts; });
  const auto* pack = shortage->object().findBelow<ProductDisplay>();
  ASSERT_TRUE(pack);
  // Puts the finger where the pack is before the first tap, as if the player had just tapped there
  // for something else. That tap is swallowed, the next one counts.
  Finger(app).comeFrom(pack->m_purchase->object());
  tap(pack->m_purchase->object());
  EXPECT_EQ(attempts, 0);
  tap(pack->m_purchase->object());
  EXPECT_EQ(attempts, 1) << "meant this time";
}

// It can't be bought again until then.
TEST_F(OffersTest, WhoPaysLaterFindsNoShelfBehindTheMessage) {
  back();
  app.said.raise("PlayerLevel 4");
  frames(120);
  auto& platform = dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>());
  // Nobody taps a till in this case, so the mock must not ask. The payment is then left open
  // instead of being settled.
  platform.ask = nullptr;
  platform.useDeferredPurchases = true;
  NotEnoughGemsPopup::ShowPopup(-23, 60, NotEnoughGemsContext::BoardItem);
  frames(60);
  ASSERT_TRUE(popup<NotEnoughGemsPopup>());
  auto* gems = dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct("jarOfGems"));
  Injection::Need<BankController>().PurchaseProduct(*gems, nullptr);
  frames(60);
  // Two things are checked: the popup that offered the gems is gone, and the message about the
  // open payment is there.
  EXPECT_FALSE(popup<NotEnoughGemsPopup>());
  EXPECT_TRUE(popup<ProductPopup>());
}

// Nobody can tell the day then, and it holds until that is over.
TEST_F(OffersTest, ALowerPriceForWatchingAnAdHoldsWithoutAConnection) {
  visitMarket();
  // Closes what the last call left open, so that the text comes from a popup built now and not
  // from an old label. The popup stays open afterwards, and the next step presses a button on it.
  const auto price = [this] {
    back();
    OutOfEnergyPopup::Show(CurrencyId::Energy);
    frames(60);
    return popup<OutOfEnergyPopup>()->m_costCurrencyContent->object().findBelow<Label>()->m_text;
  };
  const std::string usual = price();
  popup<OutOfEnergyPopup>()->OnPlayEnergyDiscountAdButton();
  watchAd();
  const std::string lower = price();
  EXPECT_NE(lower, usual);
  // The connection goes before the clock moves, so the twenty minutes pass without one. The text
  // must still be the lower price, though the ad was watched some time ago.
  app.said.raise("connection offline");
  dynamic_cast<SettableClock&>(Injection::Need<Clock>()).advance(TimeSpan::fromMinutes(20));
  EXPECT_EQ(price(), lower);
}

TEST_F(OffersTest, NothingCoversTheScreenOnceTheEndOfAPaymentWasRead) {
  back();
  auto& platform = dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>());
  platform.ask = nullptr;
  auto* gems = dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct("jarOfGems"));
  using enum MockIAPService::Outcome;
  // However the payment ends, a popup tells of it and one step back closes it. A cover left over
  // from the waiting would still be found as the top popup.
  for (const auto outcome : {Cancelled, Paid, Deferred}) {
    platform.nextPurchase = {outcome, {}, {}};
    Injection::Need<BankController>().PurchaseProduct(*gems, nullptr);
    frames(60);
    EXPECT_TRUE(Injection::Need<MoravelUIPopupController>().GetTopActivePopup());
    back();
    EXPECT_FALSE(Injection::Need<MoravelUIPopupController>().GetTopActivePopup()) << int(outcome);
  }
}

TEST_F(OffersTest, WhatWasPaidForMeanwhileComesWithTheNextVisit) {
  back();
  auto& platform = dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>());
  const auto gems = [] {
    return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->GetValue();
  };
  const float before = gems();
  platform.ask = nullptr;
  // The payment stays open at first, so no gems may come yet. After the reload the game asks again
  // and finds it settled.
  platform.nextPurchase = {MockIAPService::Outcome::Deferred, {}, {}};
  auto* jar = dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct("jarOfGems"));
  Injection::Need<BankController>().PurchaseProduct(*jar, nullptr);
  frames(60);
  back();
  EXPECT_EQ(gems(), before);
  app.said.raise("reload");
  // Waits up to 1200 frames, but stops as soon as the popup is there, so that it is still open for
  // the check below.
  for (int i = 0; i < 60 && !popup<PurchaseSuccessPopup>(); ++i) frames(20);
  EXPECT_TRUE(popup<PurchaseSuccessPopup>());
  // The jar holds 300, so a player who had 50 now has 350. More than that would mean it was handed
  // over twice.
  EXPECT_EQ(gems(), before + 300);
}

TEST_F(OffersTest, NothingFliesFromAPopupThatTheGameClosesToBeBuiltAnew) {
  back();
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::CollectionPoints)->SetValue(1, true);
  auto* pack = dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct("firstSwap"));
  Injection::Need<BankController>().PurchaseProduct(*pack, nullptr);
  // Only three frames, so that the reload comes while the popup is still busy with its goods.
  frames(3);
  // Made after the purchase, so it hears only what goes wrong from the reload on. The 300 frames
  // that follow give late steps the time to fail.
  const ConsoleRecorder console;
  app.said.raise("reload");
  frames(300);
  EXPECT_EQ(console.errors, std::vector<std::string>());
}

// The second time it is loaded already.
TEST_F(OffersTest, NothingStandsInTownWhoseTemplateIsNoButton) {
  back();
  auto& entryPoints = *Injection::Need<MetaHudController>().entryPointController();
  const auto offer = make<Object>();
  for (int i = 0; i < 2; ++i) {
    // A recorder for each round, because each has to report just one error, also when the template
    // is there from the round before.
    const ConsoleRecorder console;
    // The callback refers to locals of this round, so it has to run before the round ends; the 60
    // frames below leave time for the template to load. It finds no button in the placeholder, and
    // RemoveInvalid then takes the placeholder away and reports it.
    entryPoints.ShowEntryPoint(EntrypointLocation::TopRightVertical,
                               *offer,
                               guidOfPath("templates/BankSection2"),
                               [&](EntrypointPlaceholder& placed) {
                                 EXPECT_FALSE(placed.entrypointItem());
                                 MetaHudSaleEntrypoint::RemoveInvalid(entryPoints, placed, "an offer");
                               });
    frames(60);
    EXPECT_FALSE(entryPoints.GetByTarget(*offer));
    EXPECT_EQ(console.errors.size(), 1u);
  }
}

TEST_F(OffersTest, TheButtonOfAnOfferWithoutEndCountsNoTime) {
  back();
  auto& offer = *Injection::Need<StoreManager>().Products.GetProduct("lunchForSixty");
  // Set by the callback, so the check further down also tells whether the button was placed at
  // all.
  const Label* time = nullptr;
  Injection::Need<MetaHudController>().entryPointController()->ShowEntryPoint(
      EntrypointLocation::TopRightVertical,
      offer,
      guidOfPath("templates/MetaHudSaleEntrypoint"),
      [&](EntrypointPlaceholder& placed) {
        auto& sale = dynamic_cast<MetaHudSaleEntrypoint&>(*placed.entrypointItem());
        sale.SetProduct(offer);
        time = sale.m_timeLabel.get();
      });
  frames(60);
  ASSERT_TRUE(time);
  // The label's parent is what gets hidden, so that is where to look.
  EXPECT_FALSE(time->object().parent()->activeSelf()) << time->m_text;
}

// Support would look for what keeps a player from buying.
TEST_F(OffersTest, ReportsTellThatTheShopIsOpenAgain) {
  // Closed first and open afterwards, since the report must follow the change back and not keep
  // the first answer. The reload is needed for the new value to be read, and the provider is
  // looked up again after it.
  for (const bool isOpen : {false, true}) {
    app.said.raise(std::string("title feature_Monetisation-Feature=") + (isOpen ? "true" : "false"));
    app.said.raise("reload");
    frames(200);
    const auto* reports = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>();
    EXPECT_EQ(reports->GetBreadcrumbs().at("BankIsAvailable"), isOpen ? "True" : "False");
  }
}

TEST_F(OffersTest, AnOpenShopTakesOverThePricesOfThePlatformsStore) {
  back();
  Injection::Need<IBank>().ShowBank(StorePlacementId::Bank_Section_Gems);
  frames(100);
  const auto* section = popup<MainBankPopup>()->m_sections->GetSection(StorePlacementId::Bank_Section_Gems);
  const auto* pack = section->object().findBelow<ProductDisplay>();
  auto* price = dynamic_cast<StoreProduct&>(*pack->product()).PricePoint();
  ASSERT_TRUE(price);
  const std::string before = pack->m_purchase->m_price->m_text;
  // No frame passes between the update and the check: a shop that is already open has to write the
  // new price at once.
  price->UpdateMetadata(StoreProductMetadata{.localizedPriceString = "7 shells"});
  EXPECT_EQ(pack->m_purchase->m_price->m_text, "7 shells");
  // Empty data from the platform must bring back the game's own text and not leave the button
  // blank.
  price->UpdateMetadata({});
  EXPECT_EQ(pack->m_purchase->m_price->m_text, before);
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
  // The packs on offer depend on how much is missing. The first one shown has to be big enough, so
  // the smaller pack may not take its place.
  NotEnoughGemsPopup::ShowPopup(-60, 160, NotEnoughGemsContext::BoardItem);
  frames(60);
  // The whole list is compared, so a ribbon too many or in another order fails as well.
  EXPECT_EQ(ribbons(), (std::vector<std::string>{"Just enough", "Duck not included"}));
  const auto* enough = popup<NotEnoughGemsPopup>()->object().findBelow<ProductDisplay>();
  EXPECT_EQ(enough->product()->Definition().id(), "jarOfGems") << "a handful is not";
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
  // The popup has two steps. The first back only unpacks, so the popup has to be there still, and
  // the second one takes the goods and closes it. The pointer stays good in between because it is
  // the same popup throughout.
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
  // The event is raised by hand, without a payment, so only the message is tested and not the
  // handing over of gems.
  PurchaseAttemptData attempt{.Product = Ref(gems), .OrderId = "order 12", .IsResumed = true};
  // Refers to the attempt itself, so the change of IsResumed further down reaches the second call.
  // It gives an empty text both when there is no order number and when it is hidden.
  const auto shownOrder = [&] {
    Injection::Need<BankController>().onPurchaseSuccess.raise(attempt, nullptr);
    frames(60);
    const auto* order = popup<PurchaseSuccessPopup>()->object().findBelow<PurchaseInfoDisplay>();
    const std::string text = order && order->object().activeInHierarchy() ? order->m_idLabel->m_text : "";
    back();
    return text;
  };
  EXPECT_TRUE(shownOrder().ends_with("order 12"));
  // A purchase that went through without a wait shows no order number, even though it has one.
  attempt.IsResumed = false;
  EXPECT_EQ(shownOrder(), "");
}

TEST_F(OffersTest, AnOfferGoesWithItsPopupOnceItIsBought) {
  back();
  auto& store = Injection::Need<StoreManager>();
  for (const char* id : {"tasteOfTheDay", "welcomeBasket"}) {
    SCOPED_TRACE(id);
    dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>()).ask = nullptr;
    auto* offer = dynamic_cast<StoreProduct*>(store.Products.GetProduct(id));
    ASSERT_TRUE(offer && offer->GetFeature<ProductFeaturePopup>());
    // Switched on by hand, so the case doesn't hang on whether the offer happens to be running.
    offer->Activate(TimeUtil::now());
    offer->GetFeature<ProductFeaturePopup>()->ShowPopup();
    frames(60);
    ASSERT_TRUE(popup<ProductPopup>());
    // Bought past the popup's own button, so the popup has to hear of the purchase from elsewhere
    // to close.
    Injection::Need<BankController>().PurchaseProduct(*offer, nullptr);
    frames(120);
    // Goes back only while a success popup is open. One step more would close the offer's own
    // popup and hide that it had stayed.
    for (int i = 0; i < 4 && popup<PurchaseSuccessPopup>(); ++i) back();
    frames(120);
    EXPECT_FALSE(popup<ProductPopup>());
  }
}

// Whatever it costs: it is given, or refused before anything was paid.
TEST_F(OffersTest, EachCanBeBoughtOnce) {
  back();
  auto& bank = Injection::Need<BankController>();
  auto& platform = dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>());
  platform.ask = nullptr;
  int given = 0, refused = 0;
  // Counts how purchases end. Together the two must grow by exactly one for each product: neither
  // silence nor two answers will do.
  bank.onPurchaseSuccess.add(app.world(), [&](const auto&, const auto&) { ++given; });
  bank.onPurchaseFailed.add(app.world(), [&](const auto&, PurchaseFailureReason) { ++refused; });
  std::vector<std::string> notSold;
  const ConsoleRecorder console;
  for (const AbstractStoreProductDefinition& row : *CMS::monetisation()->m_products) {
    auto* product =
        dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct(row.id()));
    // Other kinds of products have no purchase of this sort and are passed over.
    if (!product) continue;
    SCOPED_TRACE(row.id());
    // The purse is set to exactly the price, so a product that costs more than it says would be
    // refused and turn up in the list below.
    if (const auto* price = product->Cost<CurrencyCostDefinition>()) {
      CurrencyStat* stat = Injection::Need<CurrencyManager>().GetCurrency(price->m_cost->m_currency);
      ASSERT_TRUE(stat);
      stat->SetValue(float(price->m_cost->m_amount), true);
    }
    const int before = given + refused;
    const int refusedBefore = refused;
    bank.PurchaseProduct(*product, nullptr);
    // Those paid with an ad are given only after it was watched, so the ad has to be closed before
    // the counting.
    if (product->Cost<AdCostDefinition>()) watchAd();
    frames(20);
    EXPECT_EQ(given + refused, before + 1);
    if (refused > refusedBefore) notSold.push_back(row.id());
    // Twice, as the message about the goods may have another popup below it. The next product
    // should start from a clear screen.
    back();
    back();
  }
  // The season's pass is for those in whose game the season runs.
  EXPECT_EQ(notSold, (std::vector<std::string>{"lanternPassPlus", "lanternPassUpgrade", "lanternPass"}));
  // A lower bound, so that new rows in the table don't break the test, while a shop that refuses
  // nearly everything does.
  EXPECT_GE(given, 25);
  EXPECT_TRUE(platform.GetPendingPurchases().empty()) << "nobody has paid for nothing";
}

// Also once all of them are there.
TEST_F(OffersTest, WhatStandsInTownIsNotForSaleAgain) {
  back();
  Injection::Need<ProgressionManager>().ForceProgressionToAddress("15.Intro");
  frames(60);
  // Asks the store anew at each call, so the list after the time away is not the one from before.
  const auto offered = [] {
    const auto& store = Injection::Need<StoreManager>();
    return store.Products.GetActiveProductsForPlacement(*store.Placements.GetPlacement("Bank-Section-Town"));
  };
  EXPECT_GE(offered().size(), 6u);
  // Goes through the list as it was at the start, while the purchases take one look after the
  // other off the shelf.
  for (const auto& look : offered()) {
    // Filled up before each purchase and in both currencies, so the money spent on the last look
    // doesn't matter for the next.
    for (const CurrencyId id : {CurrencyId::Coins, CurrencyId::Gems})
      Injection::Need<CurrencyManager>().GetCurrency(id)->SetValue(20'000, true);
    Injection::Need<BankController>().PurchaseProduct(dynamic_cast<StoreProduct&>(*look), nullptr);
    frames(300);
  }
  // Time away and the frames after it give the store the chance to lay everything out again, which
  // it must not do.
  app.said.raise("away 3000");
  frames(600);
  EXPECT_TRUE(offered().empty());
  Injection::Need<MoravelUIPopupController>().ShowPopup(
      assetGuid(CMS::settings()->m_metaModule->m_endOfStoryPopup));
  frames(60);
  const auto* farewell = app.world().root().findBelow<StoryEndOfContentPopup>();
  ASSERT_TRUE(farewell && farewell->isShown());
  // The popup may still come, but its way to the shop has to be switched off when nothing is left
  // there.
  EXPECT_FALSE(farewell->object().child("shop")->activeSelf()) << "leads to an empty shelf";
}

// There is none until another album opens.
TEST_F(OffersTest, WhoHasAllCardsIsSoldNoNewOne) {
  back();
  auto& collection = Injection::Need<CollectionManager>();
  // Opens the collection's store, notes the ids of what it shows and closes it again, so that the
  // next call sees a newly built one.
  const auto isSold = [this] {
    Injection::Need<MoravelUIPopupController>().ShowPopup(
        assetGuid(CollectionManager::config()->m_collectionStorePopup));
    frames(100);
    std::set<std::string> goods;
    for (const auto* shown : app.world().root().findAllBelow<ProductDisplay>())
      goods.insert(shown->product()->Definition().id());
    back();
    return goods.contains("pickForPoints");
  };
  // The pack has to be given before it can wait to be opened. One opened pack leaves cards
  // missing, so a new one is still worth selling.
  GivePack("pocketful");
  collection.OpenPack(*collection.GetWaitingPack());
  EXPECT_TRUE(isSold());
  // One of each card is enough to have them all.
  for (const CardDefinition& card : *CMS::collection()->m_cards) collection.DebugSetCardCount(card, 1);
  EXPECT_FALSE(isSold());
}

TEST_F(OffersTest, ACustomerTakesOnlyHisOwnOffersAlong) {
  back();
  AbstractOrdersManager& orders = *Injection::Need<MultipleBoardsManager>().defaultBoardManager()->orders();
  const auto& rules = *CMS::monetisation()->m_presentationRules;
  // Both rules are added to each timed slot, so it makes no difference which customer comes. One
  // of them is on already and the other is off, which shows later what he brought and what was
  // there without him.
  for (const auto& schedule :
       dynamic_cast<const DefaultOrderSettings&>(*orders.settings()).m_timedSlotSchedules) {
    for (const auto& slot : schedule->m_timedSlotDefinitions) {
      for (const char* rule : {"gems", "toyWorkshop"})
        slot->m_slotDefinition.value()->m_storePresentationRules.emplace_back().setValue(rules.GetById(rule));
    }
  }
  const auto isOn = [&](const char* rule) {
    return Injection::Need<StoreManager>().PresentationRules.GetItem(rules.GetById(rule)->guid())->IsActive();
  };
  EXPECT_TRUE(isOn("gems") && !isOn("toyWorkshop"));
  // Things of each path count as made, so there is something a customer could want, whichever path
  // he picks.
  for (const Ref<MergePath>& path : Injection::Need<GameMergeModel>().GetAllPaths())
    Injection::Need<GameplayModel>().itemDiscovery().SetItemCreated(*path->definition, 7);
  app.said.raise("PlayerLevel 6");
  visitMarket();
  ITimedOrderManager& ferry = *orders.timedOrderManager();
  // He thinks again when two others want the same.
  for (int i = 0; i < 1000 && !ferry.timedSlot()->hasOpenOrder(); ++i) ferry.OnEvaluate();
  ASSERT_TRUE(ferry.timedSlot()->hasOpenOrder());
  EXPECT_TRUE(isOn("gems") && isOn("toyWorkshop"));
  // When the game starts while he is there, the store doesn't know yet what is on.
  for (const char* rule : {"gems", "toyWorkshop"})
    Injection::Need<IBank>().DeactivatePresentationRule(*rules.GetById(rule));
  orders.OnStoreInitialised();
  EXPECT_TRUE(isOn("gems") && isOn("toyWorkshop"));
  orders.CompleteOrder(*ferry.timedSlot()->order());
  // Once he is served, the rule that was on only for him goes. The other one stays, although his
  // slot names it too.
  EXPECT_TRUE(isOn("gems") && !isOn("toyWorkshop"));
}

TEST_F(OffersTest, WhatComesForSomeDaysGoesOnTheNextMorning) {
  back();
  Injection::Need<ProgressionManager>().ForceProgressionToAddress("11.Intro");
  frames(60);
  // Looked up at each call, so nothing is kept over the time away.
  const auto tower = [] { return Injection::Need<StoreManager>().Products.GetProduct("crateTower"); };
  ASSERT_TRUE(tower() && tower()->IsActive());
  const DateTime since = tower()->DateActivated();
  app.said.raise("away 1500");
  frames(600);
  ASSERT_TRUE(tower() && tower()->IsActive());
  // The same date means that the offer ran on. One that had ended and begun anew would be active
  // too, but with a later date.
  EXPECT_EQ(tower()->DateActivated(), since);
}

// Buys as players do: with a finger, where it is sold.
class ShopperTest : public OffersTest {
 protected:
  // Brings the game to where three events run at once. They are delivered before the reload,
  // because the game reads its calendar when it starts, and the level is raised only once the HUD
  // is there. Popups are closed between the waits, as they could hold up what comes next.
  ShopperTest() {
    closeAll();
    for (const char* event : {"toyWorkshop", "toyFair", "lanternSeason"}) deliver(event);
    app.said.raise("reload");
    frames(30);
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) frames(1);
    app.said.raise("PlayerLevel 6");
    for (int i = 0; i < 100 && Injection::Need<LiveOpsManager>().runningEvents().size() < 3; ++i) {
      frames(20);
      closeAll();
    }
    // One of them introduces itself at a visit: the player goes to the others.
    for (const Ref<LiveOpEvent>& event : std::vector(Injection::Need<LiveOpsManager>().runningEvents())) {
      if (event->GetCurrentPhase()->phaseId() != LiveOpPhaseId::Starting) continue;
      event->GetCurrentPhase()->ShowPhasePopup();
      frames(60);
      closeAll();
      frames(60);
    }
    // Added last, so rewards given while the game was set up are not counted.
    metaBus()->Add<RewardAppliedEvent>(
        app.world(), [this](const RewardAppliedEvent& event) { ++received[event.rewardId]; });
  }

  // Open from now on.
  void deliver(const std::string& name) {
    // Takes a known date from the calendar and moves its first occurrence to now, for five days.
    // That is long enough for the story's days to be played while the event runs.
    ScheduleDeliveryData schedule = calendarDate(name);
    const DateTime now = app.clock()->utcNow();
    schedule.m_occurrences[0]->m_startTime = now;
    schedule.m_occurrences[0]->m_endTime = now + TimeSpan::fromDays(5);
    app.said.raise("title liveOpSchedule:" + name + "=" + VeskJson::Write(schedule));
  }
  // Gives the first running event that has the feature, together with the feature. If there is
  // none, both are null, so callers check the feature before they use it.
  template <class Feature>
  static std::pair<LiveOpEvent*, Feature*> find() {
    for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents())
      if (auto* feature = event->TryGetFeatureProcessor<Feature>()) return {event.get(), feature};
    return {};
  }

  static Ref<PopupInstance> top() { return Injection::Need<MoravelUIPopupController>().GetTopActivePopup(); }
  void closeAll() {
    // Ends when no popup is left or after 40 rounds, so a popup that won't close fails a later
    // check and doesn't hang the test.
    for (int i = 0; i < 40 && top(); ++i) {
      // People who talk are left by a button of their own.
      for (const Button* button : app.world().root().findAllBelow<Button>()) {
        const SceneObject* above = &button->object();
        while (above && above->name != "CutsceneOverlay") above = above->parent();
        if (!above || !finger.canReach(button->object())) continue;
        tap(button->object());
        // One tap for each round: it may remove the other buttons, and the pointers in the list
        // would no longer be good.
        break;
      }
      back();
    }
  }

  // Whatever can be bought on this screen, and wasn't yet.
  void buyWhatIsShown() {
    // Comes to an end because each id is noted as tried before it is bought, and findNew passes
    // over those.
    while (ProductDisplay* display = findNew()) {
      // The purchase may take the display off the screen, so it is held weakly and asked for
      // afterwards. The product is held firmly, as its stock is still read at the end.
      const Weak<ProductDisplay> shown(display);
      const Ref<StoreProduct> sold(&dynamic_cast<StoreProduct&>(*display->product()));
      const StoreProduct& product = *sold;
      const std::string id = product.Definition().id();
      SCOPED_TRACE(id);
      tried.insert(id);
      // Counted before the purchase, since the product may look different once it is sold.
      const size_t goods = product.GetRewards().size();
      const SceneObject& button = display->m_purchase->m_button->object();
      scrollTo(button);
      EXPECT_TRUE(finger.canReach(button));
      const Ref<PopupInstance> shop = top();
      // One short first: at a price of 40 the purse holds 39, and nothing may be given. With gems
      // that tap is left out. Then the purse gets exactly 40 and the real tap follows.
      if (const auto* price = product.Cost<CurrencyCostDefinition>()) {
        CurrencyStat& purse = *Injection::Need<CurrencyManager>().GetCurrency(price->m_cost->m_currency);
        purse.SetValue(float(price->m_cost->m_amount - 1), true);
        if (price->m_cost->m_currency != CurrencyId::Gems) tap(button);
        EXPECT_FALSE(received.contains(id));
        frames(40);  // it takes a while to earn the rest
        purse.SetValue(float(price->m_cost->m_amount), true);
      }
      tap(button);
      answer(shop);
      // As many rewards as the product lists. The count is kept over the whole test, so a second
      // delivery would show here or in the sum at the end.
      EXPECT_EQ(received[id], goods);
      if (shown && product.stock() && !product.stock()->hasStock)
        EXPECT_FALSE(shown->m_purchase->m_button->interactable()) << "it is sold out";
    }
  }

  // One after the other, as the stall has them.
  void buyPrizes(const ShopGoalListLiveOpFeature& stall) {
    // Stops at the first round with no prize ready, and after twelve at the latest.
    for (int i = 0; i < 12; ++i) {
      const Ref<PopupInstance> shop = top();
      const auto prizes = app.world().root().findAllBelow<EventShopPrize>();
      const auto isReady = [](const EventShopPrize* prize) {
        return prize->m_buy->object().activeInHierarchy() && prize->m_buy->interactable();
      };
      const auto next = std::ranges::find_if(prizes, isReady);
      if (next == prizes.end()) return;
      // The prizes stand in a row and only the next one can be had, so exactly one button may be
      // ready.
      EXPECT_EQ(std::ranges::count_if(prizes, isReady), 1);
      const auto& product = dynamic_cast<const StoreProduct&>(*stall.GetBuyableProduct());
      const CurrencyAmount& price = *product.Cost<CurrencyCostDefinition>()->m_cost;
      CurrencyStat& tickets = *Injection::Need<CurrencyManager>().GetCurrency(price.m_currency);
      const float all = tickets.GetValue();
      // At a price of 50 the player gets 49, which must buy nothing, even if a later prize costs
      // less. Afterwards the old sum is put back, because it has to last for the whole row.
      tickets.SetValue(float(price.m_amount - 1), true);
      EXPECT_FALSE(stall.CanBuyProducts()) << "a cheaper one behind it has to wait";
      tickets.SetValue(all, true);
      const SceneObject& button = (*next)->m_buy->object();
      scrollTo(button);
      EXPECT_TRUE(finger.canReach(button));
      tap(button);
      answer(shop);
    }
  }

  const Finger finger{app};
  std::map<std::string, size_t> received;  // rewards, by what was bought
  // Kept over all screens, so an offer that comes back on a later day is not bought a second time.
  std::set<std::string> tried;

 private:
  // Looks only at the top popup, as a finger could. Sold out or locked products can't be pressed
  // and are passed over, and null ends the shopping.
  ProductDisplay* findNew() {
    if (!top() || !top()->instance()) return nullptr;
    for (ProductDisplay* display : top()->instance()->object().findAllBelow<ProductDisplay>()) {
      const auto* product = dynamic_cast<StoreProduct*>(display->product());
      if (product && display->object().activeInHierarchy() && display->m_purchase &&
          display->m_purchase->m_button->interactable() && !tried.contains(product->Definition().id()))
        return display;
    }
    return nullptr;
  }
  // Drags the page until the finger can reach the button, at most 30 times. One drag covers no
  // more than a quarter of the screen: at a height of 800 and a button 500 away it is 200, in ten
  // steps of 20. The page follows the finger, so the finger moves against the button's distance.
  // Buttons outside a page are left where they are.
  void scrollTo(const SceneObject& button) {
    const auto* page = button.findAbove<ScrollView>();
    for (int i = 0; page && i < 30 && !finger.canReach(button); ++i) {
      const Vector2 middle = Finger::middleOf(page->viewport().object());
      const float reach = app.stage().size().y / 4;
      const float way = std::clamp(Finger::middleOf(button).y - middle.y, -reach, reach);
      app.stage().pointerDown(0, middle);
      for (int step = 1; step <= 10; ++step) {
        app.stage().pointerMove(0, {middle.x, middle.y - way * float(step) / 10});
        frames(1);
      }
      frames(20);  // held, so that the page doesn't glide on
      app.stage().pointerUp(0, {middle.x, middle.y - way});
      frames(20);
    }
  }
  // The till, an ad, and what shows the goods.
  void answer(const Ref<PopupInstance>& shop) {
    // The till comes up only for purchases with money. Its button is found by name, and the loop
    // ends with the tap, since that may close the till.
    if (const auto* till = popup<StandInStorePopup>()) {
      for (const Button* button : till->object().findAllBelow<Button>()) {
        if (button->object().name != "main") continue;
        tap(button->object());
        break;
      }
    }
    watchAd();
    // Goes back until the shop is on top again, so the caller can look for the next offer on the
    // same screen.
    for (int i = 0; i < 20 && top() && top() != shop; ++i) back();
  }
};

TEST_F(ShopperTest, AFingerBuysEachOfferWhereItIsSold) {
  auto& store = Injection::Need<StoreManager>();
  auto& bank = Injection::Need<IBank>();
  // Each day of the story has its offer, its end has more, and every morning brings other goods.
  for (const char* day : {"4.Intro", "7.Intro", "9.Intro", "11.Intro", "13.Intro", "15"}) {
    SCOPED_TRACE(day);
    app.said.raise(std::string("ProgressionStory ") + day);
    frames(120);
    closeAll();
    // The goods of the day are drawn anew by hand, because the story moves on here without a night
    // in between.
    store.Evaluator.Evaluate(*store.Placements.GetPlacement("Bank-Section-Daily Bundles"),
                             {.IsRefresh = true});
    bank.ShowBank();
    frames(100);
    buyWhatIsShown();
    closeAll();
    // Crates that stand on each other have a popup of their own.
    auto* tower = store.Products.GetProduct("crateTower");
    // On days without the tower the rest of the round is skipped.
    if (!tower || !tower->IsActive()) continue;
    tower->GetFeature<ProductFeaturePopup>()->ShowPopup();
    frames(60);
    // New price data makes an open display write its price again. That must not unlock a crate
    // which still has another one on top of it.
    dynamic_cast<StoreProduct&>(*store.Products.GetProduct("heavyCrate")).PricePoint()->UpdateMetadata({});
    EXPECT_EQ(
        std::ranges::count_if(app.world().root().findAllBelow<ProductDisplay>(),
                              [](const auto* crate) { return crate->m_purchase->m_button->interactable(); }),
        1)
        << "the others stand below it";
    buyWhatIsShown();
    closeAll();
    // The story's end has them all again.
    if (std::string(day) == "11.Intro") {
      frames(60);
      EXPECT_FALSE(app.world().root().findBelow<MetaHudSaleEntrypoint>()) << "nothing is left of them";
    }
  }
  Injection::Need<MoravelUIPopupController>().ShowPopup(
      assetGuid(CollectionManager::config()->m_collectionStorePopup));
  frames(100);
  buyWhatIsShown();
  closeAll();

  app.said.raise("CurrencyTipJar 200");
  Injection::Need<TipJarManager>().ShowTipJarBuyPopup();
  frames(60);
  buyWhatIsShown();
  closeAll();

  // The shop had the season's pass. Now there is more of it, and all at once for who has none.
  const auto [season, pass] = find<SeasonPassLiveOpFeature>();
  ASSERT_TRUE(pass);
  // For the first two visits the player has the pass. Before the third it is taken away and the
  // offer is started again, so that the row which includes the pass has to come back.
  for (int visit = 0; visit < 3; ++visit) {
    if (visit == 2) {
      pass->Debug_RemovePremiumPass();
      season->TryGetFeatureProcessor<LiveOpMonetisationFeature>()->Activate();
      frames(120);
    }
    pass->ShowPremiumPassBuyPopup();
    frames(60);
    const auto* offers =
        Injection::Need<MoravelUIPopupController>().GetPopupOfType<SeasonPremiumPassPlusBuyPopup>();
    ASSERT_TRUE(offers);
    // That row is there exactly when the player has no pass.
    EXPECT_NE(offers->m_passRows.front()->activeSelf(), pass->hasPremiumPass());
    buyWhatIsShown();
    closeAll();
  }
  const AbstractStoreProduct* plain =
      Injection::Need<StoreManager>().Products.GetOfferProduct(*pass->definition().m_seasonPass.value());
  // It may be missing altogether or just be inactive; both are right.
  EXPECT_FALSE(plain && plain->IsActive()) << "offered to who has just bought it with more";

  // Who has the fair's looks finds other prizes in their place at the next one.
  const auto [fair, stall] = find<ShopGoalListLiveOpFeature>();
  ASSERT_TRUE(stall);
  // The tickets are filled up and the event is started again for each visit. The second time the
  // looks are owned already, so the stall has to put other prizes in their place.
  for (int visit = 0; visit < 2; ++visit) {
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::LiveOpArcadePoints)->SetValue(9000, true);
    stall->OnEventStarted();
    fair->GetCurrentPhase()->ShowPhasePopup();
    frames(100);
    buyPrizes(*stall);
    closeAll();
  }

  for (const AbstractStoreProductDefinition& row : *CMS::monetisation()->m_products) {
    // Those without a price only say how others look.
    const auto* offer = dynamic_cast<const StoreProductDefinition*>(&row);
    // The sum over the whole walk: an offer with three rewards must stand at 3. One that was not
    // found stands at 0, and one that was sold twice at 6, and both fail.
    if (offer && offer->m_cost) EXPECT_EQ(received[row.id()], offer->m_rewards.size()) << row.id();
  }
}

}  // namespace
}  // namespace mirrowen
