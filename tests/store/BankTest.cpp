/*
 * Checks that the bank takes a price and gives the goods together, and that money paid through the
 * platform's store is answered with the goods exactly once, whatever interrupts the purchase. A
 * payment passes through three places that outlive the game: the mock platform's ledger, the links
 * kept in the backend's player data, and the player's file. A payment stays pending on the
 * platform until the goods are saved; after restartStore the bank finds what is still pending, and
 * CompleteNextPendingPurchase grants it. The later fixtures add ads, a store that opens late, and
 * a game killed at any recorded moment.
 */
#include "analytics/BankAnalyticsManager.h"
#include "board/GameEvents.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyStat.h"
#include "economy/RewardEvents.h"
#include "engine/Files.h"
#include "save/SupportCase.h"
#include "services/Analytics.h"
#include "store/bank/PurchaseLinks.h"
#include "support/ConsoleRecorder.h"
#include "support/EndlessAds.h"
#include "support/StoreGame.h"

namespace mirrowen {
namespace {

class BankTest : public StoreGame {
 protected:
  // Starts without gems, so that a balance in these tests is just what was granted.
  void SetUp() override {
    StoreGame::SetUp();
    setBalance(CurrencyId::Gems, 0);
  }
  float gems() const { return balance(CurrencyId::Gems); }
  // The text by which a payment names its product to the platform.
  std::string guidOf(const std::string& row) const { return product(row).Definition().guid().toString(); }
};

TEST_F(BankTest, TakesGemsOnlyWhenThereAreEnough) {
  setLevel(3);
  int32_t missing = 0;
  bank->onPurchaseFailedNotEnoughGems.add(
      *world, [&](const PurchaseAttemptData&, int32_t amount) { missing = amount; });
  // The lunch costs 15, so one gem is missing. The failed attempt must leave both balances as they
  // were.
  setBalance(CurrencyId::Gems, 14);
  const float energy = balance(CurrencyId::Energy);
  buy("packedLunch");
  EXPECT_EQ(missing, 1);
  EXPECT_EQ(gems(), 14);
  EXPECT_EQ(balance(CurrencyId::Energy), energy);
  setBalance(CurrencyId::Gems, 15);
  buy("packedLunch");
  EXPECT_EQ(gems(), 0);
  EXPECT_EQ(balance(CurrencyId::Energy), energy + 100);
}

TEST_F(BankTest, TakesNothingForGoodsThatFail) {
  // Puts a handler that throws in place of the one that gives this kind of reward, so the purchase
  // breaks off while the goods are given.
  rewards->AddKind<RewardItemCollectionPack>(
      nullptr, [](auto&, const auto&, auto&) { throw std::runtime_error("no album"); });
  const ConsoleRecorder console;
  setBalance(CurrencyId::CollectionPoints, 15);
  buy("pocketfulForPoints");
  EXPECT_EQ(balance(CurrencyId::CollectionPoints), 15);
  rewards->AddKind<RewardItemGameEntity>(
      nullptr, [](auto&, const auto&, auto&) { throw std::runtime_error("no board"); });
  buy("tasteOfTheDay");
  EXPECT_TRUE(product("tasteOfTheDay").stock()->hasStock) << "what is free can still be had";
}

TEST_F(BankTest, ConfirmsAPaymentOnceTheGoodsAreOnTheDisk) {
  buy("handfulOfGems");
  EXPECT_EQ(gems(), 50);
  EXPECT_TRUE(platform->GetPendingPurchases().empty());
  // The goods can't be written now. They are given in memory, but the payment stays unconfirmed,
  // so a crash can't lose what was paid for.
  storage.isFull = true;
  buy("handfulOfGems");
  EXPECT_EQ(gems(), 100);
  EXPECT_EQ(platform->GetPendingPurchases().size(), 1u);
}

// The game ended after the goods were saved, and before the platform's store heard of it.
TEST_F(BankTest, GrantsAPaymentOnce) {
  storage.isFull = true;
  buy("handfulOfGems");
  storage.isFull = false;
  // A copy, since the payment leaves the pending list once it is confirmed and is still needed for
  // the second event.
  const StorePurchase purchase = platform->GetPendingPurchases().at(0);
  restartStore();
  ASSERT_TRUE(bank->HasPendingPurchase());
  bank->CompleteNextPendingPurchase();
  // Still 50: the goods are recognised as given, so what remains is to confirm the payment.
  EXPECT_EQ(gems(), 50);
  EXPECT_TRUE(platform->GetPendingPurchases().empty());
  // A store that tells of it once more changes nothing.
  platform->onPurchased.raise(purchase);
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), 50);
}

// The game ended between the payment and the goods.
TEST_F(BankTest, GrantsWhatWasPaidBeforeTheGameEnded) {
  // The bank no longer hears the platform, so the payment reaches the ledger and nothing is
  // granted, as if the game had ended in between.
  bank->stopListening();
  platform->PurchaseItem("mirrowen.usd99", "lost", guidOf("handfulOfGems"));
  EXPECT_EQ(gems(), 0);
  restartStore();
  ASSERT_TRUE(bank->HasPendingPurchase());
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), 50);
  restartStore();
  EXPECT_FALSE(bank->HasPendingPurchase());
}

// Its ledger outlives the game.
TEST_F(BankTest, ThePlatformsStoreRemembersWhatWasPaid) {
  bank->stopListening();
  platform->PurchaseItem("mirrowen.usd99", "lost", guidOf("handfulOfGems"));
  // A second service that shares nothing with the first but the ledger file.
  const MockIAPService again(folder.path / "ledger.json");
  ASSERT_EQ(again.GetPendingPurchases().size(), 1u);
  EXPECT_EQ(again.GetPendingPurchases()[0].purchaseId, "lost");
}

TEST_F(BankTest, GrantsNothingThatTheStoreDoesNotVouchFor) {
  const ConsoleRecorder console;
  // Raises the event with no payment in the ledger behind it. The receipt and the product it names
  // aren't enough to get anything.
  platform->onPurchased.raise({.transactionId = "made up",
                               .storeId = "mirrowen.usd999",
                               .purchaseId = "made up",
                               .productGuid = guidOf("bathtubOfGems"),
                               .receipt = "trust me"});
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), 0);
  EXPECT_EQ(console.errors.size(), 2u);
}

// Paid for the smallest, asks for the largest.
TEST_F(BankTest, GrantsOnlyWhatThePaymentIsThePriceOf) {
  const ConsoleRecorder console;
  bank->stopListening();
  platform->PurchaseItem("mirrowen.usd99", "cheap", guidOf("bathtubOfGems"));
  restartStore();
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), 0);
  // Neither granted nor confirmed: the payment stays in the ledger.
  EXPECT_EQ(platform->GetPendingPurchases().size(), 1u);
}

// The price was raised and the row written anew while the payment was on its way, for a month.
TEST_F(BankTest, DeliversWhatWasOnOfferWhateverItCostsNow) {
  platform->useDeferredPurchases = true;
  buy("handfulOfGems");
  // The deferred purchase has left one link in the backend, which tells what was on offer.
  ASSERT_EQ(playerData.values.size(), 1u);
  auto& cost = dynamic_cast<const RealCostDefinition&>(*product("handfulOfGems").Cost<RealCostDefinition>());
  // Gives the row the price of the largest pack, so the price that was paid no longer fits the
  // product.
  const_cast<RealCostDefinition&>(cost).m_pricePoint =
      product("bathtubOfGems").Cost<RealCostDefinition>()->m_pricePoint;
  std::string& link = playerData.values.begin()->second;
  const std::string guid = guidOf("handfulOfGems");
  // The link now names a row that content doesn't have. If the old guid weren't in it, find would
  // give npos and replace would throw, which fails the test.
  link.replace(link.find(guid), guid.size(), Guid::unique().toString());
  restartStore(TimeSpan::fromDays(31));
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), 50);
  EXPECT_TRUE(platform->GetPendingPurchases().empty());
  // With the goods delivered, the link has done its work and is removed.
  EXPECT_TRUE(playerData.values.empty());
}

TEST_F(BankTest, SaysSoWhenWhatWasPaidForIsGone) {
  const ConsoleRecorder console;
  bank->stopListening();
  platform->PurchaseItem("mirrowen.usd99", "lost", Guid::unique().toString());
  restartStore();
  int interrupted = 0;
  bank->onPurchaseInterrupted.add(*world, [&](const PurchaseAttemptData& attempt) {
    ++interrupted;
    // Listeners get no product here, as the guid fits no row, and must be ready for that. The
    // purchase id still tells them which payment it is.
    EXPECT_FALSE(attempt.Product);
    EXPECT_EQ(attempt.PurchaseId, "lost");
  });
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(interrupted, 1);
  // Left unconfirmed, so the payment isn't used up without goods.
  EXPECT_EQ(platform->GetPendingPurchases().size(), 1u);
}

TEST_F(BankTest, TakesNoMoneyForWhatNobodyWouldRemember) {
  std::vector<PurchaseFailureReason> failures;
  bank->onPurchaseFailed.add(
      *world, [&](const PurchaseAttemptData&, PurchaseFailureReason reason) { failures.push_back(reason); });
  // The link can't be stored. The purchase is refused before the platform is asked for money, and
  // nothing is left behind: no payment, no purchase in progress, no awaited link.
  playerData.isReached = false;
  buy("handfulOfGems");
  EXPECT_EQ(failures, std::vector{PurchaseFailureReason::PurchasingUnavailable});
  EXPECT_TRUE(platform->GetPendingPurchases().empty());
  EXPECT_FALSE(bank->HasPurchaseInProgress());
  EXPECT_FALSE(PurchaseLinks::IsAwaited("handfulOfGems"));
}

// A newer version of the game, on another phone, may still need it.
TEST_F(BankTest, KeepsWhatItCannotReadOfPayments) {
  const std::string unknown = "BankPricePoint:mirrowen.usd99", empty = "BankPricePoint:mirrowen.usd999";
  playerData.values[unknown] = "in a later form";
  playerData.values[empty] = R"({"records": []})";
  restartStore();
  // What can't be parsed is kept, while an entry that can be read and holds no records is cleared
  // away.
  EXPECT_TRUE(playerData.values.contains(unknown));
  EXPECT_FALSE(playerData.values.contains(empty));
}

// The sanitizer would tell of what is left of it.
TEST_F(BankTest, ForgetsAPurchaseThatTheBackendNeverHeardOf) {
  // The backend takes the request and never replies, so the purchase is still open when the
  // fixture is torn down.
  playerData.answers = false;
  buy("handfulOfGems");
  EXPECT_TRUE(bank->HasPurchaseInProgress());
}

// Analytics can join the tap, the payment, the goods and the end of it.
TEST_F(BankTest, TellsAllOfAPurchaseUnderItsId) {
  std::vector<std::string> told;
  const auto note = [&] { told.push_back(AnalyticsEventGroupScope::TryGetScopeId()); };
  const auto noteOf = [&](const PurchaseAttemptData& attempt) {
    note();
    EXPECT_EQ(attempt.PurchaseId, told.back());
  };
  bank->onPurchaseAttempted.add(*world, noteOf);
  bank->onPurchaseInProgress.add(*world, noteOf);
  bank->onPurchaseSuccess.add(*world,
                              [&](const PurchaseAttemptData& bought, const auto&) { noteOf(bought); });
  bank->onPurchaseFailed.add(*world, [&](const PurchaseAttemptData& failed, auto) { noteOf(failed); });
  shellBus->Add<GameEvents::RewardsClaimed>(*world, [&](const auto&) { note(); });
  MockIAPService::Answer answer;
  // Keeps the answer for later, so that it is given after buy has returned. The id has to be in
  // force again when the purchase goes on.
  platform->ask = [&](const IIAPService::Product&, MockIAPService::Answer given) { answer = given; };
  for (const bool isBought : {true, false}) {
    told.clear();
    buy("handfulOfGems");
    answer(isBought);
    // Four notes when it is bought: attempted, in progress, rewards claimed, success. Three when
    // it isn't, with the failure last. All must carry the same id.
    EXPECT_EQ(told, std::vector<std::string>(isBought ? 4 : 3, told.front()));
    EXPECT_NE(told.front(), "");
  }
  // The id must not stay behind for events that have nothing to do with a purchase.
  EXPECT_EQ(AnalyticsEventGroupScope::TryGetScopeId(), "");
}

TEST_F(BankTest, SellsOtherThingsWhileOneIsPaidFor) {
  std::vector<MockIAPService::Answer> answers;
  platform->ask = [&](const IIAPService::Product&, MockIAPService::Answer given) {
    answers.push_back(given);
  };
  std::vector<PurchaseFailureReason> failures;
  bank->onPurchaseFailed.add(
      *world, [&](const PurchaseAttemptData&, PurchaseFailureReason reason) { failures.push_back(reason); });
  buy("handfulOfGems");
  buy("handfulOfGems");
  EXPECT_EQ(failures, std::vector{PurchaseFailureReason::DuplicateTransaction});
  buy("jarOfGems");
  // Three taps but two questions to the platform: the second tap on the same product was turned
  // away before it got there.
  ASSERT_EQ(answers.size(), 2u);
  // The later purchase is answered first. It must finish on its own and leave the earlier one
  // open.
  answers[1](true);
  EXPECT_EQ(gems(), 300);
  EXPECT_TRUE(bank->HasPurchaseInProgress());
  answers[0](false);
  EXPECT_EQ(failures.back(), PurchaseFailureReason::UserCancelled);
  EXPECT_FALSE(bank->HasPurchaseInProgress());
}

TEST_F(BankTest, DeliversADeferredPaymentLater) {
  platform->useDeferredPurchases = true;
  int deferred = 0;
  bank->onDeferredPurchase.add(*world, [&](const PurchaseAttemptData&) { ++deferred; });
  buy("jarOfGems");
  buy("jarOfGems");
  EXPECT_EQ(deferred, 1) << "nobody pays twice because it takes long";
  // Passes a copy, so that the event doesn't refer into the pending list while the bank handles
  // it.
  platform->onPurchased.raise(StorePurchase(platform->GetPendingPurchases().at(0)));
  EXPECT_EQ(gems(), 0) << "it waits for a quiet moment";
  platform->SetOpen(true);  // and it tells what was paid for
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), 300);
  // Once delivered, the product isn't held back as a duplicate any more: 300 and 300 are 600.
  platform->useDeferredPurchases = false;
  buy("jarOfGems");
  EXPECT_EQ(gems(), 600);
}

TEST_F(BankTest, APaymentEndsNoOtherOfTheSamePrice) {
  platform->useDeferredPurchases = true;
  buy("heavyCrate");
  platform->useDeferredPurchases = false;
  buy("handfulOfGems");
  // The crate is still unpaid. The finished payment must clear the link of its own product, not
  // that of another at the same price.
  EXPECT_TRUE(PurchaseLinks::IsAwaited("heavyCrate"));
}

// It can be had once, and is as good as there.
TEST_F(BankTest, SellsNothingThatIsOnItsWay) {
  setLevel(4);
  bank->stopListening();
  platform->PurchaseItem("mirrowen.usd299", "paid", guidOf("welcomeBasket"));
  // The restarted bank knows of the payment but hasn't granted it yet, which is when a second tap
  // must be refused.
  restartStore();
  std::vector<PurchaseFailureReason> failures;
  bank->onPurchaseFailed.add(
      *world, [&](const PurchaseAttemptData&, PurchaseFailureReason reason) { failures.push_back(reason); });
  buy("welcomeBasket");
  EXPECT_EQ(failures, std::vector{PurchaseFailureReason::DuplicateTransaction});
  std::string order;
  bank->onPurchaseSuccess.add(*world, [&](const PurchaseAttemptData& bought, const auto&) {
    // Tells listeners that the goods come from an earlier payment and not from a tap just now.
    EXPECT_TRUE(bought.IsResumed);
    order = bought.OrderId;
  });
  EXPECT_EQ(platform->GetPendingPurchases().size(), 1u);
  order = platform->GetPendingPurchases()[0].orderId;
  bank->CompleteNextPendingPurchase();
  EXPECT_FALSE(order.empty());
  EXPECT_EQ(gems(), 200);
}

// Whatever goes wrong once the goods are the player's.
TEST_F(BankTest, GrantsOnceAlthoughListenersFail) {
  const ConsoleRecorder console;
  metaBus->Add<RewardAppliedEvent>(*world, [](const auto&) { throw std::runtime_error("applied"); });
  metaBus->Add<GameEvents::StoreItemPurchased>(*world, [](const auto&) { throw std::runtime_error("sold"); });
  bank->onPurchaseSuccess.add(*world, [](const auto&, const auto&) { throw std::runtime_error("shown"); });
  buy("handfulOfGems");
  EXPECT_EQ(gems(), 50);
  // One error for each of the three listeners. None of them stops the others, the confirmation or
  // the end of the purchase.
  EXPECT_EQ(console.errors.size(), 3u);
  EXPECT_FALSE(bank->HasPurchaseInProgress());
  EXPECT_TRUE(platform->GetPendingPurchases().empty());
  restartStore();
  EXPECT_FALSE(bank->HasPendingPurchase());
}

TEST_F(BankTest, AnalyticsHearWhyNothingCameOfAPayment) {
  struct Listener final : Object, IAnalytics {
    // Joins the event's name and two of its parameters into one line, so that a case can be
    // compared as a whole.
    void SubmitEvent(const Ref<AnalyticsEventData>& event) override {
      heard = std::string(event->eventName) + " " + event->parameters["otc"].text() + " " +
              event->parameters["frs"].write();
    }
    std::string heard;
  };
  const auto analytics = make<Listener>();
  Injection::Map<IAnalytics>(analytics);
  add<BankAnalyticsManager>()->Initialize();
  using Reason = PurchaseFailureReason;
  // ExistingPurchasePending is told in two ways: without a transaction id as failed, with one as
  // interrupted, since then something was paid.
  const std::tuple<Reason, const char*, const char*> cases[] = {
      {Reason::PurchasingUnavailable, "", "IAPFail purchasingUnavailable 0"},
      {Reason::UserCancelled, "", "IAPCancel userCancelled 4"},
      {Reason::ExistingPurchasePending, "", "IAPFail failed 1"},
      {Reason::ExistingPurchasePending, "paid", "IAPFail interrupted 7"}};
  for (const auto& [reason, transaction, told] : cases) {
    bank->onPurchaseFailed.raise({.Product = Ref(&product("handfulOfGems")), .TransactionId = transaction},
                                 reason);
    EXPECT_EQ(analytics->heard, told);
  }
}

// An error while the goods are given leaves the payment for the next start, and the shop open.
TEST_F(BankTest, KeepsThePaymentWhenTheGoodsFail) {
  // Static, so the reward handler can read it without a capture and sees the change made later. It
  // keeps its value after the test, hence the assignment that follows.
  static bool isBroken;
  isBroken = true;
  // Has to be called again after each restartStore, before the pending purchase is completed.
  const auto addPass = [this] {
    rewards->AddKind<RewardItemSeasonPremiumPass>(nullptr, [](auto&, const auto&, auto&) {
      if (isBroken) throw std::runtime_error("no season");
      Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->AddToValue(1, true);
    });
  };
  const ConsoleRecorder console;
  addPass();
  std::vector<PurchaseFailureReason> failures;
  std::vector<std::string> cases;
  shellBus->Add<GameEvents::SupportCase>(*world, [&](const auto& told) { cases.push_back(told.name); });
  bank->onPurchaseFailed.add(*world,
                             [&](const auto&, PurchaseFailureReason reason) { failures.push_back(reason); });
  buy("lanternPass");
  EXPECT_EQ(failures, std::vector{PurchaseFailureReason::ExistingPurchasePending});
  EXPECT_FALSE(bank->HasPurchaseInProgress());
  // Paid but not granted. Such a payment blocks a second purchase of the pass, though not the
  // shop.
  EXPECT_EQ(bank->DebugGetPayments(), std::vector<std::string>{"lanternPass | Waiting"});
  buy("lanternPass");
  EXPECT_EQ(failures.back(), PurchaseFailureReason::DuplicateTransaction) << "it is paid for";
  EXPECT_EQ(platform->GetPendingPurchases().size(), 1u);
  restartStore();
  addPass();
  EXPECT_EQ(bank->DebugGetPayments(), std::vector<std::string>{"lanternPass | Found"});
  bank->CompleteNextPendingPurchase();
  // The goods failed once more, but no third failure is raised beyond the first one and the
  // duplicate.
  EXPECT_EQ(failures.size(), 2u) << "who waits for the next season is told so once";

  isBroken = false;
  restartStore();
  addPass();
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), 1);
  EXPECT_TRUE(platform->GetPendingPurchases().empty());
  // The goods failed twice and one case was opened; the grant that works closes it.
  EXPECT_EQ(cases, (std::vector<std::string>{"ApplyRewardFailed_MetaReload", "RewardFailureResolved"}));
}

// For testers, who build the game anew around it.
TEST_F(BankTest, TheNextPurchaseEndsAsRehearsed) {
  using Outcome = MockIAPService::Outcome;
  std::vector<float> seen;
  const auto look = [&] { seen.push_back(gems()); };
  // The two callbacks run before and after the outcome, so each purchase adds two balances to
  // seen.
  platform->nextPurchase = {Outcome::Cancelled, look, look};
  buy("jarOfGems");
  platform->nextPurchase = {Outcome::Deferred, look, look};
  buy("jarOfGems");
  EXPECT_EQ(platform->GetPendingPurchases().size(), 1u);
  const auto awaited = PurchaseLinks::FindAwaited();
  ASSERT_TRUE(awaited);
  EXPECT_EQ(awaited->storeId, platform->GetPendingPurchases()[0].storeId);
  platform->nextPurchase = {Outcome::Paid, look, look};
  buy("handfulOfGems");
  // Cancelled and deferred leave 0 on both sides; the paid one goes from 0 to 50.
  EXPECT_EQ(seen, std::vector<float>({0, 0, 0, 0, 0, 50}));
  // A rehearsal is good for one purchase, so this one takes the usual way and is paid.
  buy("handfulOfGems");
  EXPECT_EQ(gems(), 100);
}

// Puts the ads in place before AdsManager is added and starts their SDK afterwards, when the
// manager is there to hear of it.
class AdShopTest : public BankTest {
 protected:
  void makeManagers() override {
    BankTest::makeManagers();
    services->ads = ads.get();
    add<AdsManager>();
    ads->InitialiseSdk();
  }
  const Ref<EndlessAds> ads = make<EndlessAds>();
};

TEST_F(AdShopTest, AnAdPaysOnceItWasWatchedToItsEnd) {
  const float energy = balance(CurrencyId::Energy);
  // The dismissed ad comes first, which also shows that it doesn't stop the next one from paying.
  for (const bool isWatched : {false, true}) {
    buy("snackBreak");
    ads->end(isWatched ? RewardedAdEndState::RewardGiven : RewardedAdEndState::Dismissed);
    EXPECT_EQ(balance(CurrencyId::Energy), isWatched ? energy + 15 : energy);
  }
}

TEST_F(AdShopTest, WhoHasHadAllSnacksOfTheDayMayStillHaveItsCards) {
  // Two ads for snacks, then one for cards. HasAdShown is asked before the ad is ended, so a
  // refused purchase fails at its own row.
  for (const char* row : {"snackBreak", "snackBreak", "pocketfulForAnAd"}) {
    buy(row);
    ASSERT_TRUE(Injection::Need<AdsManager>().HasAdShown()) << row;
    ads->end(RewardedAdEndState::RewardGiven);
  }
}

class LateStoreTest : public BankTest {
 protected:
  // Set in the constructor, because gtest calls SetUp after it and the store must not have been
  // asked before.
  LateStoreTest() { platform->failures = 3; }
  bool isThereAfter(int seconds) {
    // Goes in steps of one second, so that waits which start within this time also run out within
    // it.
    for (int i = 0; i < seconds; ++i) pass(TimeSpan::fromSeconds(1));
    return bank->IsStoreAvailable();
  }
};

// After 20 seconds, 40 more, and 60 more.
TEST_F(LateStoreTest, IsAskedAgainAndAgain) {
  // The waits add up to 120 seconds: at 115 the last one is still running, at 125 it is over.
  EXPECT_FALSE(isThereAfter(115));
  EXPECT_TRUE(isThereAfter(10));
  buy("handfulOfGems");
  EXPECT_EQ(gems(), 50);
}

TEST_F(LateStoreTest, IsAskedEveryFourMinutesHoweverLongItWasClosed) {
  constexpr int times = 20;
  platform->FailAgain(times);
  // A wait that kept growing past four minutes would fall behind these steps; here the store is
  // open after 80 minutes.
  for (int i = 0; i < times; ++i) pass(TimeSpan::fromMinutes(4));
  EXPECT_TRUE(bank->IsStoreAvailable());
}

// What a game that was killed finds at its next start: the player's file, what the backend keeps, and what
// the platform's store remembers.
struct Remains {
  std::string moment;
  std::vector<uint8_t> disk;
  std::map<std::string, std::string> backend;
  std::string ledger;
};

// Records what a killed game would leave behind at each change of its lasting data, then starts
// the game from each of these records. watch has to be called before the purchase, and startFrom
// takes the hooks out again.
class KilledGameTest : public BankTest {
 protected:
  std::vector<uint8_t> playerAsFile() const { return VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer(); }
  void remember(const std::string& moment) {
    // A ledger file that isn't there yet counts as an empty list.
    remains.push_back(
        {moment, disk, playerData.values, readFile(folder.path / "ledger.json").value_or("[]")});
  }
  // Before and after each change of anything that outlives the game.
  void watch() {
    // What the file holds before the purchase. From here on disk changes just when the storage
    // writes, so the earlier moments have the old player.
    disk = playerAsFile();
    playerData.onWrite = [this] { remember("before the backend hears of it"); };
    storage.onWrite = [this] {
      remember("before the player is saved");
      disk = playerAsFile();
      remember("after the player was saved");
    };
    platform->ask = [this](const IIAPService::Product&, const MockIAPService::Answer& answer) {
      remember("while the store asks");
      answer(true);
    };
  }
  // As if the game had been killed there, and started again some time later.
  void startFrom(const Remains& found) {
    // The hooks go first: ending the old game may save, which would add moments and overwrite
    // disk.
    playerData.onWrite = storage.onWrite = {};
    task->Exit();
    task->stopListening();
    endMeta();
    playerData.values = found.backend;
    // The file has to be replaced before ReadLedger, as the platform service lives on and takes
    // its payments from there.
    replaceFile(folder.path / "ledger.json", found.ledger);
    platform->ReadLedger();
    // Clears what the running game had before the found file is loaded.
    player->Reset();
    player->LoadFromDto(*VeskDataVersion::Unwrap(found.disk, PlayerModelDto::Record));
    startMeta();
    openStore();
    while (bank->HasPendingPurchase()) bank->CompleteNextPendingPurchase();
  }

  std::vector<uint8_t> disk;
  std::vector<Remains> remains;
};

TEST_F(KilledGameTest, WhatWasPaidForIsGivenOnceWheneverItHappens) {
  watch();
  buy("handfulOfGems");
  remember("at the end");
  int paid = 0;
  // Goes through a copy, so that found stays valid even if remains should grow.
  for (const Remains& found : std::vector(remains)) {
    SCOPED_TRACE(found.moment);
    // A payment counts as made while the ledger holds it. At the end it has been confirmed and is
    // gone from the ledger, so that moment is named.
    const bool isPaid = found.ledger != "[]" || found.moment == "at the end";
    paid += isPaid;
    startFrom(found);
    EXPECT_EQ(gems(), isPaid ? 50 : 0);
    EXPECT_TRUE(platform->GetPendingPurchases().empty()) << "the store is told that all is well";
    // Nor does the start after that give anything.
    startFrom({found.moment, playerAsFile(), playerData.values, found.ledger});
    EXPECT_EQ(gems(), isPaid ? 50 : 0);
  }
  // Guards against a test that passes because no moment after the payment was recorded.
  EXPECT_GE(paid, 4) << "of " << remains.size();
}

// Gems go and energy comes in one step.
TEST_F(KilledGameTest, NoGemsAreSpentForNothing) {
  setLevel(3);
  setBalance(CurrencyId::Gems, 15);
  const float energy = balance(CurrencyId::Energy);
  watch();
  buy("packedLunch");
  // Makes sure that the finished purchase is also written, so that moments around a save exist.
  Injection::Need<ModelManager>().ForceSave(false);
  remember("at the end");
  for (const Remains& found : std::vector(remains)) {
    SCOPED_TRACE(found.moment);
    startFrom(found);
    // Either both sides of the exchange are in the file or neither: 0 gems with 100 more energy,
    // or the gems with the old energy.
    EXPECT_EQ(balance(CurrencyId::Energy), gems() == 0 ? energy + 100 : energy);
  }
  EXPECT_EQ(gems(), 0);
}

}  // namespace
}  // namespace mirrowen
