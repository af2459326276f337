/*
 * Plays the tip jar through its states, from unavailable over filling and full to purchasing,
 * cooldown or hibernation, against a store that one object fakes. Tests set the points, move the
 * clock with pass or restart, and then call the manager's Setup and Try methods, because the jar
 * takes note of passed time in those calls. Payments are played by setting the fake store's flags
 * and raising its events. The balance of gems and the isPresented flag show what the player would
 * get and see.
 */
#include "board/orders/OrderEvents.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/shops/TipJarDefinition.h"
#include "meta/tipjar/TipJarManager.h"
#include "store/IBank.h"
#include "store/IStoreManager.h"
#include "store/IStoreProduct.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

// Sells the jar, and remembers when it did.
struct JarStore final : Object, IBank, IStoreManager, IStoreProduct {
  // The product counts as active just while its presentation rule is, so the rule methods below
  // switch both at once.
  bool IsActive() const override { return isPresented; }
  std::optional<StoreStock> stock() const override { return {}; }

  void ShowBank(const std::string&) override {}
  bool IsBankOpen() const override { return false; }
  bool IsAnythingOffered(const std::string&) const override { return false; }
  // Whatever definition is asked for, the answer is this same object, so events raised with *store
  // concern the product that the jar looks up. The cast is needed because the method is const but
  // hands out a mutable product.
  IStoreProduct* GetProduct(const AbstractStoreProductDefinition&) const override {
    return const_cast<JarStore*>(this);
  }
  void ShowProductPopup(const AbstractStoreProductDefinition&) override {}
  bool IsPurchasePending(const AbstractStoreProductDefinition&) const override { return isBeingPaid; }
  bool IsPaymentAwaited(const AbstractStoreProductDefinition&) const override { return isAwaited; }
  void InvokeTriggerPlacement(const std::string&, const Object*) override {}
  bool ActivatePresentationRule(const AbstractStorePresentationRuleDefinition&,
                                Object*,
                                const std::string&) override {
    // The exchange gives back the former value: a first call finds false and returns true, a
    // second one finds true and returns false. So true means that the rule was newly activated.
    return !std::exchange(isPresented, true);
  }
  void DeactivatePresentationRule(const AbstractStorePresentationRuleDefinition&) override {
    isPresented = false;
  }
  IStoreProduct* FindOffer(const StoreOfferId&) const override { return nullptr; }
  void ShowOfferPopup(const StoreOfferId&) override {}
  bool ActivatePlacement(const AbstractStorePlacementDefinition&) override { return true; }
  void DeactivatePlacement(const AbstractStorePlacementDefinition&) override {}
  void EvaluateOffers() override {}
  bool HasUnseenProducts() const override { return false; }

  StoreRegistryObjectReport GetProductReport(const AbstractStoreProductDefinition*) const override {
    StoreRegistryObjectReport report;
    // Just the time of the last purchase is filled in, whichever product is asked about. The end
    // of the cooldown is counted from it.
    report.totals.lastPurchaseTimestamp = lastPurchase;
    return report;
  }
  StoreRegistryObjectReport GetOfferReport(const StoreOfferId*) const override { return {}; }
  // The result is a reference, so it needs a member that outlives the call.
  const StoreRegistryReport& GetDailyReport() const override { return none; }
  std::optional<StoreStock> GetOfferStock(const StoreOfferId*) const override { return {}; }

  StoreRegistryReport none;
  DateTime lastPurchase;
  // The tests write the last two flags by hand, while the rule methods keep isPresented. Payment
  // under way and payment awaited are separate answers, so that a test can set one without the
  // other.
  bool isPresented = false, isBeingPaid = false, isAwaited = false;
};

class TipJarTest : public MetaGame {
 protected:
  void makeManagers() override {
    MetaGame::makeManagers();
    // The store is mapped twice, once for each interface, and the feature is switched on, before
    // the manager is added, so that what it looks up while being added is already there.
    Injection::Map<IBank>(store);
    Injection::Map<IStoreManager>(store);
    FeatureModel::GetFeature(GameFeature::Store_TipJar)->SetActive(true);  // it waits for a level
    jar = add<TipJarManager>();
    addTipJarRewards(*rewards);
  }
  // Sets the balance and doesn't add to it: tip(149) followed by tip(150) leaves 150 points, not
  // 299.
  void tip(float points) { setBalance(CurrencyId::TipJarPoints, points); }

  // Belongs to the fixture and not to the managers, so it is there before makeManagers maps it,
  // and its flags outlast a restart.
  const Ref<JarStore> store = make<JarStore>();
  TipJarManager* jar = nullptr;
};

// The saucepan holds 300 gems and opens at 150.
TEST_F(TipJarTest, IsBoughtAndBeginsAgain) {
  // There is no jar until SetupTipJarStatus has begun one, even with the feature active.
  EXPECT_EQ(jar->status(), TipJarStatus::Unavailable);
  tip(7);
  jar->SetupTipJarStatus();
  EXPECT_EQ(jar->status(), TipJarStatus::Filling);
  // With 7 points the jar is below its opening level of 150, so it offers nothing yet.
  EXPECT_EQ(jar->GetCurrentTipJarRewardAmount(), 0);
  tip(149);
  EXPECT_FALSE(jar->CanBuyTipJar());
  tip(150);
  EXPECT_TRUE(jar->CanBuyTipJar());

  const float before = balance(CurrencyId::Gems);
  // The purchase has to be in the report before the reward is applied, because the cooldown that
  // begins there is measured from it.
  store->lastPurchase = clock->utc;
  rewards->ApplyReward(ApplyRewardData({make<RewardItemTipJar>()}));
  // It pays the 150 points that were in it, not the 300 it could hold.
  EXPECT_EQ(balance(CurrencyId::Gems), before + 150);
  EXPECT_EQ(jar->status(), TipJarStatus::Cooldown);
  EXPECT_FALSE(store->isPresented);
  EXPECT_TRUE(jar->GetRewardModifiers().empty());

  // The cooldown lasts two days. After one day the call returns when it will end and changes
  // nothing; after 1 + 1.5 = 2.5 days it is over.
  pass(TimeSpan::fromDays(1));
  EXPECT_EQ(jar->TryEndCooldown(), store->lastPurchase + TimeSpan::fromDays(2));
  EXPECT_EQ(jar->status(), TipJarStatus::Cooldown);
  pass(TimeSpan::fromDays(1.5));
  // Without the server's time the cooldown stays, though its two days are over by now. Once the
  // time is known again, the same call ends it.
  services->serverTime.reset();
  jar->TryEndCooldown();
  EXPECT_EQ(jar->status(), TipJarStatus::Cooldown) << "the device's clock proves nothing";
  services->serverTime = clock->utc;
  jar->TryEndCooldown();
  jar->SetupTipJarStatus();
  EXPECT_EQ(jar->status(), TipJarStatus::Filling);
  // The next jar begins empty: the points that were paid out must not be counted again.
  EXPECT_EQ(balance(CurrencyId::TipJarPoints), 0);
}

// A full jar stays for two days: 1 + 0.5 = 1.5 days are too few, another day makes 2.5 and it
// falls asleep. The half day passes during a restart, so the beginning of the wait has to be saved
// with the player.
TEST_F(TipJarTest, AFullOneSleepsWhenNobodyBuysIt) {
  jar->SetupTipJarStatus();
  // Kept to prove further down that the jar after the sleep is a different one.
  const std::string first = player->tipJar.activeTipJarId();
  tip(300);
  EXPECT_EQ(jar->status(), TipJarStatus::Full);
  jar->SetupTipJarStatus();
  pass(TimeSpan::fromDays(1));
  restart(TimeSpan::fromDays(0.5));
  jar->SetupTipJarStatus();
  jar->TryStartHibernation();
  EXPECT_EQ(jar->status(), TipJarStatus::Full);
  pass(TimeSpan::fromDays(1));
  jar->TryStartHibernation();
  EXPECT_EQ(jar->status(), TipJarStatus::Hibernation);

  // It wakes up as if the game had never been closed.
  restart(TimeSpan::fromDays(4));
  // Four days after it fell asleep it still sleeps, after five it wakes. Ending the hibernation
  // and setting up the next jar are two calls, in this order.
  jar->TryEndHibernation();
  EXPECT_EQ(jar->status(), TipJarStatus::Hibernation);
  pass(TimeSpan::fromDays(1));
  jar->TryEndHibernation();
  jar->SetupTipJarStatus();
  EXPECT_EQ(jar->status(), TipJarStatus::Filling);
  EXPECT_NE(player->tipJar.activeTipJarId(), first);
  // The new jar has been full for one day. If it took over the time at which the first one got
  // full, it would be asleep at once.
  tip(300);
  pass(TimeSpan::fromDays(1));
  jar->TryStartHibernation();
  EXPECT_EQ(jar->status(), TipJarStatus::Full) << "the next one stays as long";
}

// A gift filled it: no order tells that it is full.
TEST_F(TipJarTest, AGiftThatFillsItIsNotLost) {
  jar->SetupTipJarStatus();
  tip(300);
  // This second tells two moments apart. The two days are expected to run from the call below, not
  // from the moment the points came in, which would give an end one second earlier.
  pass(TimeSpan::fromSeconds(1));
  EXPECT_EQ(jar->TryStartHibernation(), clock->utc + TimeSpan::fromDays(2));
  EXPECT_EQ(jar->status(), TipJarStatus::Full);
}

TEST_F(TipJarTest, WaitsForAPaymentWithAllThatIsInIt) {
  jar->SetupTipJarStatus();
  tip(300);
  // The status follows the store's answer at once, without an event: a full jar is Purchasing as
  // long as the payment runs.
  store->isBeingPaid = true;
  EXPECT_EQ(jar->status(), TipJarStatus::Purchasing) << "it would fall asleep, and begin anew";
  store->isBeingPaid = false;
  store->isAwaited = true;
  store->onPurchaseDeferred.raise(*store);
  EXPECT_EQ(jar->status(), TipJarStatus::Purchasing);
  EXPECT_FALSE(store->isPresented) << "it would be sold twice";
  EXPECT_TRUE(jar->GetRewardModifiers().empty());
  // Nine days are far more than the two a full jar stays. As the store still awaits the payment,
  // the jar neither sleeps nor empties, and the reward below pays the whole 300.
  restart(TimeSpan::fromDays(9));
  jar->SetupTipJarStatus();
  EXPECT_EQ(jar->status(), TipJarStatus::Purchasing);
  const float before = balance(CurrencyId::Gems);
  rewards->ApplyReward(ApplyRewardData({make<RewardItemTipJar>()}));
  EXPECT_EQ(balance(CurrencyId::Gems), before + 300);
}

// One that was paid for elsewhere, or long ago.
TEST_F(TipJarTest, TellsWhatItPaysWhenAnotherOneHasBegun) {
  jar->SetupTipJarStatus();
  // 12 points are below the opening level, so the reward pays the least a jar can be sold for,
  // 150. The amount told afterwards is what was paid, not the 0 that 12 points would give.
  tip(12);
  const float before = balance(CurrencyId::Gems);
  rewards->ApplyReward(ApplyRewardData({make<RewardItemTipJar>()}));
  EXPECT_EQ(balance(CurrencyId::Gems), before + 150);
  EXPECT_EQ(jar->GetCurrentTipJarRewardAmount(), 150);
}

TEST_F(TipJarTest, GoesOnWhenNothingComesOfAPayment) {
  jar->SetupTipJarStatus();
  // 200 points lie between the 150 that open the jar and the 300 that fill it, so it is Filling
  // and on sale at the same time.
  tip(200);
  // Of the same type but another object: the jar must compare the product an event brings with its
  // own before it reacts.
  const Ref<JarStore> another = make<JarStore>();
  store->onPurchaseDeferred.raise(*another);
  EXPECT_EQ(jar->status(), TipJarStatus::Filling) << "something else was bought";
  store->onPurchaseDeferred.raise(*store);
  store->onPurchaseFailed.raise(*another);
  EXPECT_EQ(jar->status(), TipJarStatus::Purchasing);
  store->onPurchaseFailed.raise(*store);
  EXPECT_EQ(jar->status(), TipJarStatus::Filling);
  EXPECT_TRUE(store->isPresented);
  // Support knows that this one came to nothing.
  store->onPurchaseDeferred.raise(*store);
  rewards->ApplyReward(ApplyRewardData({make<RewardItemSupportTipJarInProgress>()}));
  EXPECT_EQ(jar->status(), TipJarStatus::Filling);
  // Nobody ever told what became of this one.
  store->onPurchaseDeferred.raise(*store);
  // Here isAwaited was left false, so after the restart the store knows of no payment and the jar
  // goes back to Filling. Where it is true, the jar keeps waiting.
  restart();
  jar->SetupTipJarStatus();
  EXPECT_EQ(jar->status(), TipJarStatus::Filling);
}

TEST_F(TipJarTest, SupportCanFillIt) {
  jar->SetupTipJarStatus();
  const auto listener = make<Object>();
  int32_t full = 0;
  jar->onCollectGemsFull.add(*listener, [&] { ++full; });
  const auto points = make<RewardItemTipJarPoint>();
  points->m_rewardAmount = 200;
  // The first gift makes 200 points and announces nothing, the second passes 300 and announces
  // once. So the expected count after each gift is gift - 1: 0, then 1.
  for (int32_t gift : {1, 2}) {
    ApplyRewardData data({points});
    data.rewardSource = RewardSource::CustomerSupport;
    rewards->ApplyReward(data);
    EXPECT_EQ(full, gift - 1);
  }
  EXPECT_EQ(jar->status(), TipJarStatus::Full);
}

TEST_F(TipJarTest, AnnouncesEachLevelOnce) {
  jar->SetupTipJarStatus();
  // Sets the points and asks which level is due. The levels are shares of the 300: 0.5 at 150
  // points and 1 at 300. With 180 points the answer is 0.5, the level passed, and not the exact
  // share of 0.6.
  const auto reachedAt = [this](float points) {
    tip(points);
    return jar->GetReachedMilestone();
  };
  EXPECT_EQ(reachedAt(149), std::nullopt);
  EXPECT_EQ(reachedAt(180), 0.5f);
  jar->RecordMilestoneSeen(0.5f);
  EXPECT_EQ(reachedAt(299), std::nullopt);
  EXPECT_EQ(reachedAt(300), 1.f);
  jar->RecordMilestoneSeen(1);
  // The two calls lead past the sleep to a new jar. What was seen belongs to the old one, so 0.5
  // is due again.
  jar->DebugForceHibernation();
  jar->DebugSkipWaiting();
  EXPECT_EQ(reachedAt(180), 0.5f) << "of the next jar";
}

TEST_F(TipJarTest, IsNotThereWithoutContentOrWithADamagedId) {
  jar->SetupTipJarStatus();
  PlayerModelDto saved;
  player->tipJar.SaveToDto(saved);
  // An id that can't be read is dropped on loading and leaves an empty one. The jar still counts
  // as filling, so a damaged save doesn't take it away.
  saved.m_tipJar->m_activeTipJarId = "saucepan";
  player->tipJar.LoadFromDto(saved);
  EXPECT_EQ(player->tipJar.activeTipJarId(), "");
  EXPECT_EQ(jar->status(), TipJarStatus::Filling);
  // With no active jar in the settings, a restart and a new setup leave nothing to fill.
  CMS::settings()->m_tipJarConfig->m_activeTipJar = {};
  restart();
  jar->SetupTipJarStatus();
  EXPECT_EQ(jar->status(), TipJarStatus::Unavailable);
}

}  // namespace
}  // namespace mirrowen
