/*
 * Plays the shop through the fixture's game and checks what is on sale, sold out or over as level,
 * time, purchases and restarts change it. A test sets the level, the gems or the clock, lets time
 * pass with wait, and then reads placements, products and rules back from the store. Where the
 * loaded rows don't offer the case, definitions are built in place and turned into products or
 * rules by StoreConstructors or AddDynamicRule. Cases that need the whole game anew leave the
 * task, stop it listening, call restart and then openStore; what stands between those last two
 * happens before the shop opens.
 */
#include <set>

#include "board/BoardRewards.h"
#include "content/data/conditions/PlayerConditions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreOfferId.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreConstructors.h"
#include "store/framework/StoreHierarchyUtil.h"
#include "store/screens/BankSections.h"
#include "support/ConsoleRecorder.h"
#include "support/FakeLiveOps.h"
#include "support/StoreGame.h"

namespace mirrowen {
namespace {

class StoreTest : public StoreGame {
 protected:
  // Keeps the order in which the placement returns its products, so comparisons with Rows check
  // the order too. The placement has to exist, as the pointer is dereferenced at once.
  std::vector<std::string> onSale(const std::string& placement) const {
    std::vector<std::string> rows;
    const AbstractStorePlacement* shown = store->Placements.GetPlacement(placement);
    for (const auto& product : store->Products.GetActiveProductsForPlacement(*shown)) {
      rows.push_back(product->Definition().id());
    }
    return rows;
  }
  StoreRegistryObjectReport offer(const std::string& row) const {
    return store->GetOfferReport(CMS::monetisation()->m_offerIds->GetById(row));
  }
};

using Rows = std::vector<std::string>;

TEST_F(StoreTest, OffersWhatThePlayersLevelAllows) {
  EXPECT_EQ(onSale("Bank-Section-Gems"), (Rows{"handfulOfGems", "jarOfGems", "bathtubOfGems"}));
  Rows today = onSale("Bank-Section-Daily Bundles");
  today.resize(3);  // the rest changes from day to day
  EXPECT_EQ(today, (Rows{"tasteOfTheDay", "snackBreak", "packedLunch"}));
  EXPECT_EQ(onSale("Bank-Section-Offers"), Rows());
  setLevel(4);
  EXPECT_EQ(onSale("Bank-Section-Offers"), Rows{"welcomeBasket"});
}

TEST_F(StoreTest, RemembersWhatWasSoldUntilNewGoodsCome) {
  setLevel(3);
  setBalance(CurrencyId::Gems, 100);
  buy("packedLunch");
  buy("packedLunch");
  EXPECT_FALSE(product("packedLunch").stock()->hasStock);
  restartStore();
  // Sold out and over are two things: without stock the product is still active. After the restart
  // the empty stock has to come from the player's records.
  EXPECT_TRUE(product("packedLunch").IsActive());
  EXPECT_FALSE(product("packedLunch").stock()->hasStock);
  wait(TimeSpan::fromDays(1));
  EXPECT_TRUE(product("packedLunch").stock()->hasStock);
}

TEST_F(StoreTest, MakesAUniqueOfferOnce) {
  setLevel(4);
  ASSERT_EQ(onSale("Bank-Section-Offers"), Rows{"welcomeBasket"});
  restartStore(TimeSpan::fromHours(1));
  EXPECT_EQ(onSale("Bank-Section-Offers"), Rows{"welcomeBasket"});
  // The offer lasts three days. One hour of it passed with the restart, which leaves 71 hours, or
  // 2 whole days; a duration begun anew by the restart would still give 3.
  EXPECT_EQ(product("welcomeBasket").GetFeature<ProductFeatureDuration>()->GetRemainingTime().days(), 2);
  wait(TimeSpan::fromDays(3));
  EXPECT_EQ(onSale("Bank-Section-Offers"), Rows());
  // First the running store and then a freshly started one get the chance to bring the offer back.
  // A single activation in the totals shows that neither did.
  wait();
  restartStore();
  EXPECT_EQ(onSale("Bank-Section-Offers"), Rows());
  EXPECT_EQ(offer("welcomeBasket").totals.activeTimes, 1);
}

TEST_F(StoreTest, NewContentBringsNothingBackThatWasOver) {
  product("jarOfGems").Deactivate(clock->utc);
  constexpr const char* older = "of older content";
  // A text that differs from the current checksum makes the saved state look as if other content
  // had written it.
  for (const auto& rule : player->monetisation.GetPresentationRuleStates()) rule->m_stateChecksum = older;
  restartStore();
  EXPECT_EQ(onSale("Bank-Section-Gems"), (Rows{"handfulOfGems", "bathtubOfGems"}));
  for (const auto& rule : player->monetisation.GetPresentationRuleStates())
    EXPECT_NE(rule->m_stateChecksum, older) << "it would be asked anew at each start";
}

TEST_F(StoreTest, NewerContentLeavesTheDaysParcelsAlone) {
  const auto parcels = [this] {
    const Rows rows = onSale("Bank-Section-Daily Bundles");
    return std::set(rows.begin(), rows.end());
  };
  const auto before = parcels();
  for (const auto& rule : player->monetisation.GetPresentationRuleStates()) {
    for (const auto& state : rule->m_productStates) state->m_stateChecksum = "of older content";
  }
  restartStore();
  EXPECT_EQ(parcels(), before);
}

// The device's clock says nothing about when an offer ends.
TEST_F(StoreTest, EndsOffersByTheServersTimeAlone) {
  setLevel(4);
  // Without a server time the store can't tell that the three days are over, so thirty days on the
  // device leave the offer on.
  services->serverTime.reset();
  wait(TimeSpan::fromDays(30));
  EXPECT_TRUE(product("welcomeBasket").IsActive());
  services->serverTime = clock->utc;
  wait();
  EXPECT_FALSE(product("welcomeBasket").IsActive());
}

TEST_F(StoreTest, EndsAnOfferThatIsBought) {
  setLevel(4);
  buy("welcomeBasket");
  EXPECT_FALSE(product("welcomeBasket").IsActive());
  EXPECT_EQ(offer("welcomeBasket").totals.purchaseTimes, 1);
  const StoreRegistryReport& report = store->GetDailyReport();
  ASSERT_EQ(report.recordsPurchase.size(), 1u);
  EXPECT_EQ(report.recordsPurchase[0].realMoneyValueInCents, 299);
  EXPECT_EQ(report.recordsPurchase[0].placement,
            store->Placements.GetPlacement("Bank-Section-Offers")->guid());
}

// While the store is switched off nothing of it is loaded, and nothing may be saved in its place.
TEST_F(StoreTest, KeepsItsSaveWhileItIsSwitchedOff) {
  setLevel(4);
  const size_t saved = player->monetisation.GetPresentationRuleStates().size();
  // With nothing saved beforehand, the comparison at the end would hold for 0 and 0 and prove
  // nothing.
  ASSERT_GT(saved, 0u);
  task->Exit();
  task->stopListening();
  FeatureModel::GetFeature(GameFeature::Monetisation_Feature)->SetRemoteActivationOverride(false);
  restart();
  openStore();
  // Reporting a change and waiting gives the store an occasion to save. Its rules are not loaded
  // now, so writing them would empty the list.
  store->RegisterChange();
  wait();
  EXPECT_EQ(player->monetisation.GetPresentationRuleStates().size(), saved);
}

// It opens as soon as the backend says so.
TEST_F(StoreTest, IsSwitchedOnWhileTheGameIsPlayed) {
  setLevel(4);
  GameFeature& shop = *FeatureModel::GetFeature(GameFeature::Monetisation_Feature);
  const auto setActive = [&](bool isOn) {
    shop.SetRemoteActivationOverride(isOn);
    shop.SetActive(isOn);
  };
  task->Exit();
  task->stopListening();
  setActive(false);
  restart();
  openStore();
  setBalance(CurrencyId::Gems, 0);
  buy("handfulOfGems");
  EXPECT_EQ(balance(CurrencyId::Gems), 0);
  setActive(true);
  wait();
  EXPECT_TRUE(product("welcomeBasket").IsActive());
  // The offer came at level 4, before the restart. Opening the shop resumes it, and that counts as
  // no new activation.
  EXPECT_EQ(offer("welcomeBasket").totals.activeTimes, 0) << "the same offer as before";
  buy("handfulOfGems");
  EXPECT_EQ(balance(CurrencyId::Gems), 50);
}

TEST_F(StoreTest, MadeUpProductsCanBeTriedOut) {
  const auto definition = make<MockStoreCompositeDynamicProductDefinition>();
  const auto made = StoreConstructors::MakeProduct(*definition, product("packedLunch"));
  auto& mock = dynamic_cast<AbstractCompositeProduct&>(*made);
  mock.EvaluateProducts({.IsInitialEvaluation = true});
  ASSERT_EQ(mock.GetEvaluatedProducts().size(), 6u);
  const auto& last = dynamic_cast<StoreProduct&>(*mock.GetEvaluatedProducts().back());
  EXPECT_EQ(last.Definition().id(), "DummyProduct5");
  EXPECT_EQ(last.GetRewards().front()->m_rewardAmount, 70);
  EXPECT_EQ(mock.GetProducts().size(), 6u);
}

// Content may lack the amount, and every shelf looks at it.
TEST_F(StoreTest, NothingIsSoldForAPriceWithoutAmount) {
  const ConsoleRecorder console;
  const auto row = make<StoreProductDefinition>();
  // The cost has a type but no amount, which must end in one reported failure and an error on the
  // console, not in a free purchase.
  row->m_cost = make<CurrencyCostDefinition>();
  const auto made = StoreConstructors::MakeProduct(*row, product("packedLunch"));
  int failures = 0;
  bank->onPurchaseFailed.add(*world, [&](const auto&, PurchaseFailureReason) { ++failures; });
  bank->PurchaseProduct(dynamic_cast<StoreProduct&>(*made), nullptr);
  EXPECT_EQ(failures, 1);
  EXPECT_FALSE(console.errors.empty());
}

TEST_F(StoreTest, WhatIsNamedByItsIdIsShownLikeAnyOtherItem) {
  const auto row = make<StoreProductDefinition>();
  const auto hooks = make<RewardItemSupportGameEntity>();
  hooks->m_entityIds = {"hook"};
  row->m_rewards = {hooks};
  const auto offer = make<StoreProduct>(*row, nullptr);
  EXPECT_EQ(GetItems(*offer->GetFirstReward()).size(), 1u);
}

TEST_F(StoreTest, AListChoosesWhatItShows) {
  const auto row = make<CompositeListProductDefinition>();
  for (const char* id : {"handfulOfGems", "jarOfGems", "bathtubOfGems"})
    row->m_candidates.emplace_back().setValue(CMS::monetisation()->m_products->GetById(id));
  const auto limit = make<OutputLimitCompositeListLogic>();
  // Of three candidates the first two are shown. The limit doesn't move on: buying the first
  // leaves the same two.
  limit->m_outputCount = 2;
  const struct {
    Ref<AbstractCompositeListSelectionLogic> logic;
    // Without logic the whole list stays as it is. The cyclic logic puts what was bought at the
    // end, so handful, jar, bathtub becomes jar, bathtub, handful.
    Rows before, after;  // the first is bought
  } cases[] = {
      {nullptr,
       {"handfulOfGems", "jarOfGems", "bathtubOfGems"},
       {"handfulOfGems", "jarOfGems", "bathtubOfGems"}},
      {limit, {"handfulOfGems", "jarOfGems"}, {"handfulOfGems", "jarOfGems"}},
      {make<CyclicCompositeListLogic>(),
       {"handfulOfGems", "jarOfGems", "bathtubOfGems"},
       {"jarOfGems", "bathtubOfGems", "handfulOfGems"}},
  };
  for (const auto& test : cases) {
    // One row serves all cases, so the logic has to be set before the product is made from it.
    row->m_selectionLogic = test.logic;
    const auto made = StoreConstructors::MakeProduct(*row, product("packedLunch"));
    auto& list = dynamic_cast<AbstractCompositeProduct&>(*made);
    const auto evaluate = [&] {
      list.EvaluateProducts({.IsInitialEvaluation = true});
      Rows rows;
      for (const auto& shown : list.GetEvaluatedProducts()) rows.push_back(shown->Definition().id());
      return rows;
    };
    EXPECT_EQ(evaluate(), test.before);
    const Ref<AbstractStoreProduct> first = list.GetEvaluatedProducts().front();
    first->Activate(clock->utc);
    first->OnPurchase();
    EXPECT_EQ(evaluate(), test.after);
  }
}

TEST_F(StoreTest, EachParcelOfTheDayComesOnceBeforeAnyComesAgain) {
  std::set<std::string> seen;
  for (int day = 0; day < 3; ++day) {
    // toolRoll only leads to the product that holds the parcels; inactive ones may be among its
    // children, hence the look at IsActive.
    for (const auto& parcel : product("toolRoll").ParentProduct()->GetProducts())
      if (parcel->IsActive()) seen.insert(parcel->Definition().id());
    wait(TimeSpan::fromDays(1));
  }
  EXPECT_EQ(seen.size(), 9u);
}

TEST_F(StoreTest, AProductMovesToJustBeforeAnother) {
  AbstractStoreProduct& owner = product("packedLunch");
  std::map<std::string, Ref<AbstractStoreProduct>> made;
  for (const char* id : {"handfulOfGems", "jarOfGems", "bathtubOfGems", "heavyCrate"})
    made[id] = StoreConstructors::MakeProduct(*CMS::monetisation()->m_products->GetById(id), owner);
  // The index refers to the list before the product is taken out. Handful moved to 2 lands before
  // the bathtub, which stood at 2, though the bathtub is at 1 once handful is out. An index of -1
  // means the front, and one past the end means the back.
  const struct {
    const char* id;
    int32_t index;
    Rows after;
  } cases[] = {
      {"handfulOfGems", 2, {"jarOfGems", "handfulOfGems", "bathtubOfGems"}},
      {"bathtubOfGems", -1, {"bathtubOfGems", "handfulOfGems", "jarOfGems"}},
      {"jarOfGems", 1, {"handfulOfGems", "jarOfGems", "bathtubOfGems"}},
      {"heavyCrate", 9, {"handfulOfGems", "jarOfGems", "bathtubOfGems", "heavyCrate"}},
  };
  for (const auto& test : cases) {
    StoreHierarchyProductList list(owner);
    list.AddProducts({made["handfulOfGems"], made["jarOfGems"], made["bathtubOfGems"]});
    list.InsertProduct(test.index, made[test.id]);
    Rows rows;
    for (const auto& item : list.GetProducts()) rows.push_back(item->Definition().id());
    EXPECT_EQ(rows, test.after);
    list.RemoveAllProducts();
    EXPECT_TRUE(list.GetProducts().empty());
  }
}

// The list at its end chooses one of two.
TEST_F(StoreTest, ATrackShowsOnlyWhatCanBeHad) {
  const auto row = [](const char* id) { return CMS::monetisation()->m_products->GetById(id); };
  const auto one = make<OutputLimitCompositeListLogic>();
  one->m_outputCount = 1;
  const auto last = make<CompositeListProductDefinition>();
  last->m_selectionLogic = one;
  for (const char* id : {"handfulOfGems", "bathtubOfGems"}) last->m_candidates.emplace_back(row(id));
  const auto track = make<OfferTrackProductDefinition>();
  track->m_candidates.emplace_back(row("jarOfGems"));
  track->m_repeatingComposite.setValue(last.get());
  const auto rule = make<StorePresentationRuleDefinition>();
  rule->m_products.emplace_back(track.get());
  StorePresentationRule& offers = store->PresentationRules.AddDynamicRule(*rule);
  store->PresentationRules.ActivateOrStartEvaluatingItem(offers);
  Rows shown;
  // The rule has a single product, the track. Its own candidate comes first and the repeating list
  // follows with the one it may show, giving jar and then handful.
  for (const auto& offer : dynamic_cast<OfferTrackStoreProduct&>(*offers.GetProducts()[0]).GetOffersLeft())
    shown.push_back(offer->Definition().id());
  EXPECT_EQ(shown, (Rows{"jarOfGems", "handfulOfGems"}));
}

// Once it has come, an offer stays until its end is called, whatever has brought it.
TEST_F(StoreTest, SomethingBringsAnOfferAndSomethingElseEndsIt) {
  const auto atLevel = [](int32_t level) {
    const auto condition = make<PlayerLevelCondition>();
    condition->m_compare = ConditionComparison::Equals;
    // Conditions hold one less than the level that setLevel takes, so level 3 is stored as 2.
    // Equals makes the trigger true at that level alone and not above it.
    condition->m_playerLevel = level - 1;
    const auto trigger = make<StoreConditionPresentationRuleTrigger>();
    trigger->m_conditions = {condition};
    return trigger;
  };
  const auto control = make<TriggerActivationControlDefinition>();
  control->m_activateTriggers = {atLevel(3)};
  control->m_deactivateTriggers = {atLevel(5)};
  const auto rule = make<StorePresentationRuleDefinition>();
  rule->m_activation = control;
  StorePresentationRule offer(*rule);
  std::string days;
  for (int32_t level = 2; level <= 6; ++level) {
    setLevel(level);
    const bool isOn = offer.ActivationControl().CanBeActive();
    if (isOn != offer.IsActive()) isOn ? offer.Activate(clock->utc) : offer.Deactivate(clock->utc);
    days += isOn ? "+" : "-";
  }
  // Level 3 brings the offer and 5 ends it. Neither trigger holds at 2, 4 or 6: there the state
  // left before goes on, off at 2, on at 4 and off at 6.
  EXPECT_EQ(days, "-++--");
}

// An event may end before its offer could come.
TEST_F(StoreTest, WhatItsOwnerHasEndedComesNoMore) {
  const auto condition = make<PlayerLevelCondition>();
  condition->m_compare = ConditionComparison::HigherOrEqual;
  // One less than the level again, so level 3 (stored as 2) fails it and level 5 (stored as 4)
  // meets it.
  condition->m_playerLevel = 4;
  const auto control = make<ConditionalActivationControlDefinition>();
  control->m_conditions = {condition};
  const auto row = make<StorePresentationRuleDefinition>();
  row->m_activation = control;
  row->m_registeredAutomatically = false;
  row->m_products.emplace_back().setValue(CMS::monetisation()->m_products->GetById("jarOfGems"));
  auto& rules = store->PresentationRules;
  StorePresentationRule& rule = rules.AddDynamicRule(*row);
  // The ended run comes first. The rule is then still off, and the second run shows that asking
  // for it again works after it was ended.
  for (const bool hasEnded : {true, false}) {
    setLevel(3);
    // At level 3 the condition fails, so the rule is only watched. Ending it must stop the
    // watching too, or level 5 would bring it.
    rules.ActivateOrStartEvaluatingItem(rule);
    if (hasEnded) rules.DeactivateItem(rule);
    setLevel(5);
    EXPECT_NE(rule.IsActive(), hasEnded);
  }
}

TEST_F(StoreTest, AnEventThatBeginsBeforeTheShopOpensHasItsOffers) {
  task->Exit();
  task->stopListening();
  restart();
  // The game is there but the shop isn't open yet. The request has to be kept until openStore.
  store->PresentationRules.ActivateOrStartEvaluatingItem(*product("lateNight").PresentationRule());
  openStore();
  EXPECT_TRUE(product("lateNight").IsActive());
}

// Content may have lost it since, and nobody else would end them.
TEST_F(StoreTest, OffersEndAtAStartThatFindsTheirEventGone) {
  StorePresentationRule& offers = *product("lateNight").PresentationRule();
  offers.SetTargetContext(nullptr, "an event that is gone");
  store->PresentationRules.ActivateOrStartEvaluatingItem(offers);
  wait();
  task->Exit();
  task->stopListening();
  restart();
  // Has to be in place before openStore, since the offers are expected to be over as soon as the
  // shop is open.
  Injection::Map<ILiveOpsManager>(make<FakeLiveOps>());
  openStore();
  EXPECT_FALSE(product("lateNight").IsActive());
}

// An event's offers are looked at once it asks for them. Those that are on already are never asked for.
TEST_F(StoreTest, WhatIsOnOfferAtAStartStillEnds) {
  const_cast<StorePresentationRuleDefinition&>(product("packedLunch").PresentationRule()->Definition())
      .m_registeredAutomatically = false;
  restartStore();
  EXPECT_TRUE(product("packedLunch").IsActive());
  // The rule depends on this feature, so the offer ends only if the store still looks at a rule
  // that nobody asked for.
  FeatureModel::GetFeature(GameFeatureId("Store-CatalogDailyOffers"))->SetActive(false);
  wait();
  EXPECT_FALSE(product("packedLunch").IsActive());
}

// An event may come twice while the game is open.
TEST_F(StoreTest, WhatWasSoldOutIsThereAgainWhenItsEventComesAgain) {
  auto& rules = store->PresentationRules;
  StorePresentationRule& event = *product("lateNight").PresentationRule();
  for (int run = 0; run < 2; ++run) {
    rules.ActivateOrStartEvaluatingItem(event);
    EXPECT_TRUE(product("lateNight").IsActive() && product("lateNight").stock()->hasStock) << run;
    setBalance(CurrencyId::Gems, 12);
    buy("lateNight");
    EXPECT_FALSE(product("lateNight").stock()->hasStock);
    rules.DeactivateItem(event);
    EXPECT_FALSE(product("lateNight").IsActive()) << "nobody needs it any more";
  }
}

// Its owner would find an offer of three days for a year, and nothing in the morning.
TEST_F(StoreTest, WhatAClockThatRanAheadHasSeenIsForgotten) {
  const auto morning = [&] { return store->Placements.GetPlacement("Trigger-Welcome-Morning"); };
  const TimeSpan year = TimeSpan::fromDays(365);
  services->serverTime.reset();
  // Without a server time the device's clock is all there is, so both the offer's start and the
  // date of seeing lie a year ahead.
  restartStore(year);
  setLevel(4);
  morning()->RegisterSeen(SeenType::Trigger);
  wait();
  clock->utc = clock->utc - year;
  services->serverTime = clock->utc;
  restartStore();
  // Counted from a start a year ahead, 365 and 3 days would be left.
  EXPECT_LE(product("welcomeBasket").GetFeature<ProductFeatureDuration>()->GetRemainingTime().days(), 3);
  // The date of seeing has to be older than the last refresh; one from next year would let the
  // placement pass for seen until then.
  EXPECT_GT(morning()->RefreshCycle()->LastCycleRefreshDate(), morning()->DateSeen());
}

// Content may say so by mistake.
TEST_F(StoreTest, NoPlaceIsInsideItself) {
  const ConsoleRecorder console;
  const auto place = [](const char* id) {
    return dynamic_cast<PresencePlacementDefinition*>(CMS::monetisation()->m_placements->GetById(id));
  };
  auto* gems = place("Bank-Section-Gems");
  gems->m_ParentPlacement.setValue(place("Bank-PopupPlacement"));
  place("Bank-PopupPlacement")->m_ParentPlacement.setValue(gems);
  restartStore();
  EXPECT_EQ(console.errors.size(), 2u);
  // There is nothing to expect here but that the call returns and doesn't go up the parents for
  // ever.
  store->Placements.GetPlacement("Bank-PopupPlacement")->RegisterSeen(SeenType::Popup);
  place("Bank-PopupPlacement")->m_ParentPlacement = {};
}

TEST_F(StoreTest, BringsNewGoodsAtTheSameHourEachDay) {
  struct Case {
    int hours;  // of local time ahead
    TimeSpan now;
    bool isNew;
  };
  auto row = make<RefreshCyclePlacementFeatureDefinition>();
  row->m_refreshTime = TimeSpan::fromDays(1);
  // With a day between refreshes, the hour of the start is what counts: goods change at ten each
  // day from 2023 on.
  row->m_refreshCycleStart = DateTime(2023, 1, 1, 10);
  const DateTime today(2026, 3, 2);
  // The first update is at eleven yesterday, so the cycle stands at ten yesterday, 14 hours before
  // midnight. At 9.9 hours and at exactly ten it stays there; at 10.1 it moves to ten today.
  for (const Case& test : {Case{0, TimeSpan::fromHours(9.9), false},
                           Case{0, TimeSpan::fromHours(10), false},
                           Case{0, TimeSpan::fromHours(10.1), true}}) {
    services->serverTime = today - TimeSpan::fromHours(13);  // yesterday, after ten
    PlacementFeatureRefreshCycle cycle(*row, *store->Placements.GetPlacement("Bank-Section-Gems"));
    cycle.Update();
    ASSERT_EQ(cycle.LastCycleRefreshDate(), today - TimeSpan::fromHours(14));
    services->serverTime = today + test.now;
    cycle.Update();
    EXPECT_EQ(cycle.LastCycleRefreshDate(),
              today + TimeSpan::fromHours(10) - (test.isNew ? TimeSpan() : TimeSpan::fromDays(1)));
  }
  // A device that had run ahead for a week doesn't keep its player waiting for one.
  PlacementFeatureRefreshCycle cycle(*row, *store->Placements.GetPlacement("Bank-Section-Gems"));
  // A week ahead, the last refresh lies six days after today. Back at eleven today, that date is
  // in the future and has to fall back to ten today.
  services->serverTime = today + TimeSpan::fromDays(7);
  cycle.Update();
  services->serverTime = today + TimeSpan::fromHours(11);
  cycle.Update();
  EXPECT_EQ(cycle.LastCycleRefreshDate(), today + TimeSpan::fromHours(10));
}

// It stays half past eleven for whoever sets the time zone back every hour.
TEST_F(StoreTest, ALongEveningBringsNoNewGoods) {
  setLevel(3);
  setBalance(CurrencyId::Gems, 100);
  wait(TimeSpan::fromHours(23.5));
  buy("packedLunch");
  buy("packedLunch");
  for (int hour = 1; hour <= 20; ++hour) {
    // Each hour that passes is taken off the local time again: after three hours the offset is
    // minus three, and it's still 23:30.
    clock->offset = TimeSpan::fromHours(-hour);
    wait(TimeSpan::fromHours(1));
    ASSERT_FALSE(product("packedLunch").stock()->hasStock) << hour;
  }
  // 31 minutes lead from 23:30 to 00:01, with the offset left where it is.
  wait(TimeSpan::fromMinutes(31));
  EXPECT_TRUE(product("packedLunch").stock()->hasStock) << "the next morning has come there";
}

TEST_F(StoreTest, NewGoodsForGemsPutOffNoneOfTheNextMorning) {
  auto& cycle = *store->Placements.GetPlacement("Bank-Section-Daily Supplies")->RefreshCycle();
  // Read before the refresh that costs the 5 gems, as that one must not move the date.
  const DateTime morning = cycle.NextCycleRefreshDate();
  setBalance(CurrencyId::Gems, 5);
  cycle.InvokeCurrencyRefresh();
  EXPECT_EQ(balance(CurrencyId::Gems), 0);
  EXPECT_EQ(cycle.NextCycleRefreshDate(), morning);
}

TEST(StoreHierarchyUtil, NamesThingsTheSameForEver) {
  // The guid is written out because records keep guids; with another way of making them, old
  // records would match nothing.
  EXPECT_EQ(StoreHierarchyUtil::CreateGuidFromString("abc").toString(),
            "98500190-d23c-b04f-d696-3f7d28e17f72");
}

TEST(ArrangeRows, FillsRowsWithoutChangingTheOrder) {
  // The values don't matter. The three differ by address, and that's what ArrangeRows gets to tell
  // the cells apart.
  const int one = 0, two = 0, three = 0;
  using Cells = std::vector<std::pair<int32_t, const void*>>;
  using Result = std::vector<std::vector<size_t>>;
  // Two cells of 1 leave no room for the 2 in a row of 3, and the 3 needs its own row. The last 1
  // would fit beside the 2, but that would break the order.
  EXPECT_EQ(ArrangeRows(Cells{{1, &one}, {1, &one}, {2, &one}, {3, &one}, {1, &one}}, 3),
            (Result{{0, 1}, {2}, {3}, {4}}));
  // The same widths 1, 1, 2 as at the start of the case above, but with different pointers the
  // break comes after the first cell and not after the second.
  EXPECT_EQ(ArrangeRows(Cells{{1, &one}, {1, &two}, {2, &three}}, 3), (Result{{0}, {1, 2}}));
}

// For a day after an event is over, whoever took part finds offers.
TEST_F(StoreTest, OffersFollowAnEventThatIsOver) {
  const auto rule = make<StorePresentationRuleDefinition>();
  const auto control = make<ConditionalActivationControlDefinition>();
  const auto range = make<ActivationControlRelativeLiveOpDateRange>();
  rule->m_activation = control;
  control->m_DateRange = range;
  range->m_LiveOpId.setValue(CMS::liveOps()->m_eventIds->GetById("Toyshop"));
  // Both ends of the range are measured from the end of the event; only the second gets an offset,
  // so the range is the day that follows.
  for (auto* date : {&range->m_startDate, &range->m_endDate}) {
    *date = make<DateTimeRelative>();
    (*date)->m_relativeTo = DateTimeEventRelativeTo::EndOfEvent;
    (*date)->m_comparison = DateTimeEventRelativeComparison::After;
  }
  range->m_endDate->m_offset = TimeSpan::fromDays(1);
  StorePresentationRule offers(*rule);
  const auto isOffered = [&] {
    return offers.ActivationControl().ReadyToEvaluate() && offers.ActivationControl().CanBeActive();
  };
  EXPECT_FALSE(isOffered());

  const auto result = make<LiveOpResultGoalDto>();
  result->m_liveOpId = CmsId(*range->m_LiveOpId.value());
  // The event ends now, so the offer holds at once, and a day later it's over.
  result->m_endTime = clock->utc;
  registry->liveOps.AddLiveOpEventResult(result);
  EXPECT_TRUE(isOffered());
  wait(TimeSpan::fromDays(1));
  EXPECT_FALSE(isOffered());
}

}  // namespace
}  // namespace mirrowen
