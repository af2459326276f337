/*
 * Runs purchases for real money against a store whose answers the tests control, and checks that
 * gems and payments agree whatever goes wrong in between. MoodyStore keeps the payments and
 * survives the game, while startAgain tears the game down and builds it again from one of two
 * saved files. The first cases each play one mishap by hand; the last draws steps at random, calls
 * check after each and ends each day with settle. For that sum to work, whatever is sold there
 * turns into gems.
 */
#include <set>

#include "content/data/rewards/RewardItems.h"
#include "support/ConsoleRecorder.h"
#include "support/StoreGame.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

// The platform's store on a bad day. A test decides what becomes of each payment, and when the game hears of
// it.
class MoodyStore final : public IIAPService {
 public:
  struct Payment {
    StorePurchase purchase;
    // Asked may become Paid, Late or Failed, and Late becomes Paid or Failed. The game turns Paid
    // into Confirmed, and either of these may be Refunded.
    enum State : uint8_t { Asked, Late, Paid, Confirmed, Failed, Refunded } state = Asked;
    int days = 0;  // that it takes to pay
  };

  void Initialise(const std::vector<Product>& products) override {
    m_products = products;
    if (!std::exchange(m_isInitialized, true)) onInitialized.raise();
  }
  bool IsInitialized() const override { return m_isInitialized && isReached; }
  std::vector<Product> GetProductList() const override { return m_products; }
  std::vector<StorePurchase> GetPendingPurchases() const override {
    std::vector<StorePurchase> paid;
    for (const Payment& payment : payments) {
      // Paid and not yet confirmed: this is how a game that was restarted can learn of payments it
      // missed.
      if (payment.state == Payment::Paid) paid.push_back(payment.purchase);
    }
    return paid;
  }
  void PurchaseItem(const std::string& storeId,
                    const std::string& purchaseId,
                    const std::string& productGuid) override {
    // The transaction id is the index in payments, and the methods below turn it back into one, so
    // payments may be added but never removed or moved.
    payments.push_back(
        {{std::to_string(payments.size()), storeId, purchaseId, productGuid, receipt, "Moody", "order"}});
  }
  // Takes the purchase by value, as it's needed after the wait. The state is read only then, so a
  // refund or a lost connection in the meantime counts.
  Async<bool> VerifyReceipt(StorePurchase purchase) override {
    if (isSlow) {
      const Async<> waiting = m_checks.emplace_back().async();
      co_await waiting;
    }
    // Throwing means that nothing is known, which is not the same as false, the answer for a
    // payment that isn't Paid.
    if (!isReached) throw std::runtime_error("There is no connection");
    co_return payments[size_t(std::stoi(purchase.transactionId))].state == Payment::Paid;
  }
  void ConfirmPendingPurchase(const std::string& transactionId) override {
    // A confirmation without connection is lost; the payment stays Paid and turns up among the
    // pending ones again.
    if (isReached) payments[size_t(std::stoi(transactionId))].state = Payment::Confirmed;
  }
  void finishChecks() {
    // The list is emptied first, since a finished check may let the game start another, which then
    // waits for the next call.
    for (AsyncSource<>& check : std::exchange(m_checks, {})) check.finish();
  }

  static constexpr const char* receipt = "for the two stores alone";
  std::vector<Payment> payments;
  bool isReached = true, isSlow = false;

 private:
  std::vector<Product> m_products;
  std::vector<AsyncSource<>> m_checks;
  bool m_isInitialized = false;
};

// Somebody buys for money, by turns on two phones with a game each, while the store answers late, twice or
// never, the disk is full, the connection is gone, prices change, money is given back, and the game is killed
// or built anew. In the end one of the phones has what was paid for, and each has it once.
//
//   SEED=7 DAYS=1000 ./test --gtest_filter='TillTest.*'
class TillTest : public StoreGame {
 protected:
  using Payment = MoodyStore::Payment;

  TillTest() : StoreGame(make<MoodyStore>()) {
    storage.onWrite = [this] { save(); };
  }
  void makeManagers() override {
    StoreGame::makeManagers();
    // Entities give nothing here and the pass gives gems, so that one balance tells all that was
    // granted. The pass can be granted only during a season.
    rewards->AddKind<RewardItemGameEntity>(nullptr, [](auto&, const auto&, auto&) {});
    rewards->AddKind<RewardItemSeasonPremiumPass>(
        [](auto&, const auto&) { return isSeason; },
        [](auto&, const auto&, auto&) {
          Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->AddToValue(10'000, true);
        });
  }

  int gems() const { return int(balance(CurrencyId::Gems)); }
  std::string rowOf(const Payment& payment) const {
    Guid guid;
    (void)Guid::parse(payment.purchase.productGuid, guid);
    return store->Products.GetProduct(guid)->Definition().id();
  }
  int valueOf(const Payment& payment) const {
    static const std::map<std::string, int> values = {
        {"handfulOfGems", 50}, {"jarOfGems", 300}, {"heavyCrate", 60}, {"lanternPass", 10'000}};
    return values.at(rowOf(payment));
  }
  bool isPaid(const Payment& payment) const {
    return payment.state == Payment::Paid || payment.state == Payment::Confirmed;
  }
  bool isGiven(const Payment& payment) const {
    return player->monetisation.IsTransactionGranted(payment.purchase.transactionId);
  }
  // The gems of this phone are those of the payments that it knows.
  void check() {
    // Gems start at 0 each day, hence only payments since then count. With a handful and a jar
    // granted the balance must be 350; a handful granted twice would make it 400.
    int given = 0;
    for (size_t i = yesterday; i < till.payments.size(); ++i) {
      const Payment& payment = till.payments[i];
      if (!isGiven(payment)) continue;
      EXPECT_TRUE(isPaid(payment) || payment.state == Payment::Refunded) << diary;
      given += valueOf(payment);
    }
    EXPECT_EQ(gems(), given) << diary;
  }

  void save() { files[phone] = VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer(); }
  // Unless killed, the game is saved to the old phone's file before phone changes. A killed one
  // falls back on what was last written. In a kill, checks and writes under way end before the new
  // game starts; otherwise they stay open and may answer while the new one runs.
  void startAgain(bool isKilled, int days = 0, int onPhone = -1) {
    if (!isKilled) save();
    task->Exit();
    task->stopListening();
    endMeta();
    if (isKilled) storage.finish(), till.finishChecks();  // nobody is left to hear of it
    pass(TimeSpan::fromDays(days));
    if (onPhone >= 0) phone = onPhone;
    player->Reset();
    player->LoadFromDto(*VeskDataVersion::Unwrap(files[phone], PlayerModelDto::Record));
    startMeta();
    openStore();
  }

  // Of those in that state, any; what happens to it is told to the diary.
  Payment* change(Payment::State from, Payment::State to, const char* what) {
    std::vector<Payment*> found;
    for (Payment& payment : till.payments) {
      if (payment.state == from) found.push_back(&payment);
    }
    if (found.empty()) return nullptr;
    // The upper bound is excluded. The pointer holds only until the next payment is added.
    Payment* chosen = found[size_t(chance.between(0, int32_t(found.size())))];
    chosen->state = to;
    diary += std::string("\n  ") + what + " " + rowOf(*chosen);
    return chosen;
  }
  void buyAny() {
    const char* const rows[] = {"handfulOfGems", "jarOfGems", "heavyCrate", "lanternPass"};
    const char* row = rows[chance.between(0, 4)];
    diary += std::string("\n  buys ") + row;
    // Has to be asked before buy, which may itself put the product on its way.
    const bool isOnItsWay = bank->IsPurchasePending(product(row));
    const size_t before = till.payments.size();
    buy(row);
    EXPECT_FALSE(isOnItsWay && till.payments.size() > before) << diary;
  }
  void raisePrice() {
    auto& cost = const_cast<RealCostDefinition&>(*product("jarOfGems").Cost<RealCostDefinition>());
    cost.m_pricePoint = product(chance.unit() < 0.5f ? "handfulOfGems" : "bathtubOfGems")
                            .Cost<RealCostDefinition>()
                            ->m_pricePoint;
  }

  void step() {
    using enum Payment::State;
    const auto toggle = [this](bool& is, const char* what) {
      is = !is;
      diary += std::string("\n  ") + (is ? "" : "not ") + what;
    };
    const auto tell = [this](const Payment* paid) {
      if (paid) till.onPurchased.raise(StorePurchase(paid->purchase));
    };
    const auto fail = [this](const Payment* failed) {
      if (failed)
        till.onPurchaseFailed.raise(std::string(failed->purchase.purchaseId),
                                    PurchaseFailureReason::UserCancelled);
    };
    // Draws 0 to 22: buying and paying have three chances each, and 21 and 22 fall to the default.
    switch (chance.between(0, 23)) {
      case 0:
      case 1:
      case 2:
        return buyAny();
      case 3:
      case 4:
      case 5:
        return tell(change(Asked, Paid, "pays for"));
      case 6:
        return fail(change(Asked, Failed, "doesn't pay for"));
      case 7:
        if (const Payment* late = change(Asked, Late, "will pay later for"))
          till.onPurchaseDeferred.raise(std::string(late->purchase.purchaseId));
        return;
      case 8:
        return tell(change(Late, Paid, "has paid for"));
      case 9:
        return fail(change(Late, Failed, "hasn't paid for"));
      case 10:
        return tell(change(Paid, Paid, "is told again of"));
      case 11:
        return toggle(till.isSlow, "a slow store");
      case 12:
        return toggle(storage.isSlow, "a slow disk");
      case 13:
        return toggle(storage.isFull, "a full disk");
      case 14:
        // Player data and store go offline together. The event is raised either way, and
        // IsInitialized tells the game which it is.
        toggle(till.isReached, "online");
        playerData.isReached = till.isReached;
        return till.onInitialized.raise();
      case 15:
        return toggle(isSeason, "a season");
      case 16:
        diary += "\n  the store has checked";
        return till.finishChecks();
      case 17:
        diary += "\n  built anew";
        return startAgain(false);
      case 18: {
        const int days = chance.between(0, 2) * 11;
        leaveTheTill(days);
        diary += "\n  killed, and away for " + std::to_string(days) + " days";
        if (days > 0) raisePrice();
        return startAgain(true, days);
      }
      case 19:
        leaveTheTill(0);
        diary += "\n  takes the other phone";
        return startAgain(false, 0, 1 - phone);
      case 20:
        change(chance.unit() < 0.5f ? Paid : Confirmed, Refunded, "gets the money back for");
        return;
      default:
        diary += "\n  a quiet moment";
        bank->CompleteNextPendingPurchase();
    }
  }

  // Nobody stands there for days, but who pays at a counter may take some.
  void leaveTheTill(int days) {
    using enum Payment::State;
    // Each turn takes one payment out of Asked, so this ends. The game is told nothing and has to
    // find the paid ones at a later start.
    while (change(Asked, chance.unit() < 0.5f ? Paid : Failed, "leaves while paying for")) {
    }
    for (Payment& payment : till.payments) {
      // Days add up over absences of 0, 11 or 22: after 11 and 11 a payment is still Late at 22, a
      // third 11 makes 33 and it fails.
      if (payment.state == Late && (payment.days += days) > 25) payment.state = Failed;
    }
  }

  // All is well again, and the game was started twice on each phone.
  void settle() {
    using enum Payment::State;
    till.isReached = playerData.isReached = isSeason = true;
    till.isSlow = storage.isSlow = storage.isFull = false;
    till.finishChecks();
    storage.finish();
    while (change(Asked, Failed, "")) {
    }
    while (change(Late, Failed, "")) {
    }
    std::set<std::string> given;
    // Phones 0, 1, 0, 1. The first start saves what the current phone has in memory; the later
    // ones are kills and have to live on what was written.
    for (int i = 0; i < 4; ++i) {
      startAgain(i > 0, 0, i % 2);
      while (bank->HasPendingPurchase()) bank->CompleteNextPendingPurchase();
      check();
      for (const Payment& payment : till.payments) {
        // Collected over both phones, since it's enough if one of them has granted a payment.
        if (isGiven(payment)) given.insert(payment.purchase.transactionId);
      }
    }
    for (size_t i = yesterday; i < till.payments.size(); ++i) {
      const Payment& payment = till.payments[i];
      EXPECT_TRUE(!isPaid(payment) || given.contains(payment.purchase.transactionId))
          << rowOf(payment) << diary;
    }
    EXPECT_TRUE(till.GetPendingPurchases().empty()) << diary;
  }

  // Static, so the reward lambda needs no fixture. It also outlives one, and settle sets it back
  // to true.
  static inline bool isSeason = true;
  MoodyStore& till = dynamic_cast<MoodyStore&>(Injection::Need<IIAPService>());
  std::vector<uint8_t> files[2];
  int phone = 0;
  size_t yesterday = 0;  // payments of earlier days
  std::string diary;
  Random chance{uint64_t(wish("SEED", 1))};
};

TEST_F(TillTest, GivesOnceThoughTheGameIsBuiltAnewMeanwhile) {
  till.isSlow = storage.isSlow = true;
  const int before = gems();
  buy("handfulOfGems");
  till.payments[0].state = Payment::Paid;
  till.onPurchased.raise(till.payments[0].purchase);
  // The old game's check is still waiting when the new game takes up the same payment. Whatever
  // waits is answered at once below, and 50 gems are due, not 100.
  startAgain(false);
  bank->CompleteNextPendingPurchase();
  till.finishChecks();
  EXPECT_EQ(gems(), before + 50);
  storage.finish();
}

TEST_F(TillTest, GivesWhatTheStoreCouldNotVouchForAtFirst) {
  const ConsoleRecorder console;
  const int before = gems();
  buy("handfulOfGems");
  till.payments[0].state = Payment::Paid;
  till.isReached = false;
  till.onPurchased.raise(till.payments[0].purchase);
  EXPECT_EQ(gems(), before);
  EXPECT_TRUE(bank->IsPurchasePending(product("handfulOfGems"))) << "nobody pays twice";
  till.isReached = true;
  till.onInitialized.raise();
  bank->CompleteNextPendingPurchase();
  EXPECT_EQ(gems(), before + 50);
}

TEST_F(TillTest, TakesNoMoneyAgainWhileAPaymentIsChecked) {
  till.isSlow = true;
  buy("handfulOfGems");
  till.payments[0].state = Payment::Paid;
  till.onPurchased.raise(till.payments[0].purchase);
  buy("handfulOfGems");
  EXPECT_EQ(till.payments.size(), 1u);
  till.finishChecks();
}

TEST_F(TillTest, TellsWhoWasToPayLaterThatNothingCameOfIt) {
  buy("jarOfGems");
  const std::string purchase = till.payments[0].purchase.purchaseId;
  till.payments[0].state = Payment::Late;
  till.onPurchaseDeferred.raise(purchase);
  // The failure below names only the purchase id, so which product it stood for has to last
  // through the restart.
  startAgain(false, 2);
  std::string told;
  bank->onPurchaseFailed.add(*world, [&](const PurchaseAttemptData& failed, PurchaseFailureReason) {
    told = failed.Product->Definition().id();
  });
  till.onPurchaseFailed.raise(purchase, PurchaseFailureReason::PaymentDeclined);
  EXPECT_EQ(told, "jarOfGems");
}

TEST_F(TillTest, GivesWhatIsPaidForOnce) {
  for (int days = wish("DAYS", 20); days > 0 && !HasFailure(); --days) {
    const ConsoleRecorder console;
    diary.clear();
    yesterday = till.payments.size();
    setBalance(CurrencyId::Gems, 0);
    save();
    // Both phones begin the day alike, with 0 gems and the same known payments, or check could
    // fail on the one that was left behind.
    files[1 - phone] = files[phone];
    for (int i = 0; i < 40 && !HasFailure(); ++i) {
      step();
      check();
    }
    settle();
    // Without any message the search below would find no receipt and prove nothing.
    EXPECT_FALSE(console.messages.empty());
    for (const auto* lines : {&console.messages, &console.errors}) {
      for (const std::string& line : *lines) EXPECT_EQ(line.find(till.receipt), line.npos) << line;
    }
  }
}

}  // namespace
}  // namespace mirrowen
