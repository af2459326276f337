/*
 * Runs a whole game with a tracking service that writes down what it is sent, and checks which
 * events arrive, when and with what parameters. The tests add a Backend to the event tracking, act
 * through track, tellMeta, purchases or messages to the app, let frames pass and then read its
 * records. PlayerFiguresTest also reads the traits that are derived from the same actions. The
 * game is ended while the Backend still lives.
 */
#include "analytics/AnalyticsDispatcher.h"
#include "analytics/PlayerSegmentsManager.h"
#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "economy/CurrencyManager.h"
#include "meta/story/StoryEvents.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/PlayerTraitKeys.h"
#include "services/ServiceManager.h"
#include "store/bank/BankController.h"
#include "store/bank/MockIAPService.h"
#include "store/framework/StoreManager.h"
#include "support/RunningGame.h"
#include "ui/popups/CustomerSupport.h"

namespace mirrowen {
namespace {

struct Backend : Object, IEventTrackingService {
  Request<bool> SubmitEvent(const AnalyticsEventData& event) override {
    // The space after each name lets a test compare the whole order as one string, or find the
    // latest name at its end.
    names += std::string(event.eventName) + " ";
    last = event.parameters;
    told[std::string(event.eventName)].push_back(last);
    const auto taken = make<ServiceRequest<bool>>();
    // The success is raised before the request is handed back, so the answer is there at once.
    taken->RaiseSuccess(true);
    return taken;
  }
  std::string names;
  Json last;
  std::map<std::string, std::vector<Json>> told;
};

class AnalyticsDispatcherTest : public RunningGame {};

TEST_F(AnalyticsDispatcherTest, HoldsBackWhatTellsOfAGameThatIsNotThere) {
  const auto backend = make<Backend>();
  Injection::Get<ServiceManager>()->aggregates.eventTracking.AddService(*backend);
  auto& analytics = *Injection::Get<AnalyticsDispatcher>();
  analytics.SetAvailable(AnalyticsContext::Session);
  // This one and LevelUp have to wait for the board, while UAConversion needs no more than the
  // session.
  track(CurrencySpentEvent{"gskp", 0, {}});
  track(UAConversionEvent{"organic", "7"});
  {
    // The scope closes long before LevelUp is sent. The event must still carry "task", so the
    // group has to be noted when it is tracked.
    const AnalyticsEventGroupScope task("task");
    track(LevelUpEvent{4});
  }
  // Announcing the same context again must neither free the waiting events nor repeat the one
  // already sent.
  analytics.SetAvailable(AnalyticsContext::Session);
  EXPECT_EQ(backend->names, "UAConversion ");
  // The clock is read before the frames pass, so "ts" has to be the time of tracking and not that
  // of sending.
  const DateTime before = app.clock()->utcNow();
  frames(10);
  analytics.SetAvailable(AnalyticsContext::Board);
  EXPECT_EQ(backend->names, "UAConversion CurrencySpent LevelUp ");
  std::string keys;
  for (const Json::Member& member : backend->last.members()) keys += member.name + " ";
  // Compared as one string, the keys are checked for their order as well as for their presence.
  EXPECT_EQ(keys,
            "wlt prg ts sts bid ssid csid svid vid cmsv abv board boids ptfm escp sp branch perf tenv ");
  EXPECT_EQ(backend->last["ts"].text(), toIsoText(before));
  EXPECT_EQ(backend->last["escp"].text(), "task");
  track(RequiredCoinsReachedEvent{100});
  EXPECT_EQ(backend->last["csnp"].write(), R"({"objects":[]})");
  game.reset();
}

class AnalyticsOfAnOpenBoardTest : public GameWithoutLessons {};

TEST_F(AnalyticsOfAnOpenBoardTest, TellWhatLiesThereAndWasDoneWhenItIsLeftByAReload) {
  const auto backend = make<Backend>();
  back();
  tap(Injection::Get<MetaHudController>()->playButton()->object());
  frames(60);
  // Added only after the board was opened, for the test is about what is sent on leaving it.
  Injection::Get<ServiceManager>()->aggregates.eventTracking.AddService(*backend);
  const auto items = Injection::Need<Contexts>().game().GetEntities();
  // A cost of 1 makes each use count as one unit of energy in the sums below.
  const auto generator = std::ranges::find_if(items, [](const GameEntity* item) {
    const auto* component = item->find<GeneratorComponent>();
    return component && component->energyCost() == 1;
  });
  ASSERT_NE(generator, items.end());
  // The event of the second round takes the first use along, so only the second use is left for
  // CoreClosed. Its "nrge" therefore has -1 and not -2, while "teu" counts both and gives 2.
  for (int i = 0; i < 2; ++i) {
    track(RequiredCoinsReachedEvent{100});  // takes along what was done before
    tellMeta(GameEvents::GeneratorUsed{{}, *generator});
  }
  app.said.raise("reload");
  // Stops at the frame in which CoreClosed arrives, so that "last" holds its parameters; after 600
  // frames it gives up and the checks below fail.
  for (int i = 0; i < 600 && !backend->names.ends_with("CoreClosed "); ++i) frames(1);
  EXPECT_EQ(backend->last["board"].text(), "default");
  EXPECT_FALSE(backend->last["csnp"]["objects"].elements().empty());
  const Json& done = backend->last["cdff"];
  ASSERT_EQ(done["nrge"].elements().size(), 1u) << done.write();
  EXPECT_EQ(done["nrge"].elements()[0]["amt"].integer(), -1);
  EXPECT_EQ(done["gena"].elements().size(), 1u);
  EXPECT_EQ(backend->last["prg"]["teu"].integer(), 2);
  game.reset();
}

// What those who run the game decide by.
class PlayerFiguresTest : public GameWithoutLessons {
 protected:
  PlayerFiguresTest() {
    back();
    Injection::Need<ServiceManager>().aggregates.eventTracking.AddService(*backend);
  }
  // The backend is a member of this class and is destroyed before those of the base. Ending the
  // game here keeps it from outliving the backend.
  ~PlayerFiguresTest() override { game.reset(); }

  static int32_t figure(const char* key) {
    return Injection::Need<PlayerModel>().segmentation.traits.GetInt(key);
  }
  const std::vector<Json>& told(const char* event) { return backend->told[event]; }

  const Ref<Backend> backend = make<Backend>();
};

TEST_F(PlayerFiguresTest, APaymentCountsOnceAndWhatCostsGemsIsNone) {
  namespace Keys = PlayerTraitKeys;
  auto& platform = dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>());
  const auto buy = [this](const char* id) {
    auto* product = Injection::Need<StoreManager>().Products.GetProduct(id);
    Injection::Need<BankController>().PurchaseProduct(dynamic_cast<StoreProduct&>(*product), nullptr);
    frames(30);
  };
  const auto wait = [this](TimeSpan time) {
    // The figures are worked out twice for each jump of the clock, so a day that was counted again
    // on a repeat would show.
    dynamic_cast<SettableClock&>(*app.clock()).utc = app.clock()->utcNow() + time;
    for (int i = 0; i < 2; ++i) PlayerSegmentsManager::UpdateSegmentation();
  };
  app.said.raise("PlayerLevel 3");
  frames(60);
  platform.ask = nullptr;
  buy("jarOfGems");
  wait(TimeSpan::fromHours(68));  // three midnights
  buy("handfulOfGems");
  const CurrencyStat& gems = *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems);
  const float before = gems.GetValue();
  buy("packedLunch");
  // The price is read off the balance, so the test doesn't depend on what the content asks for the
  // item.
  const int spent = int(before - gems.GetValue());
  // Who spends like this tells of it, too.
  Injection::Need<CurrencyManager>().SpendCurrency(CurrencyId::Gems, 5, false, {});
  wait(TimeSpan::fromDays(1));
  EXPECT_EQ(figure(Keys::RealMoneySpendCount), 2);
  // The sum is in cents and has the two payments only; what was bought with gems adds nothing.
  EXPECT_EQ(figure(Keys::RealMoneySpendAmountUSD), 99 + 499);
  EXPECT_EQ(figure(Keys::HighestIAPAmount), 499);
  // 68 hours are less than three full days. The figure is 3 because the midnights between are
  // counted, not the hours.
  EXPECT_EQ(figure(Keys::DaysBetweenFirstAndLastPurchase), 3);
  EXPECT_EQ(figure(Keys::DaysSinceSpendingRealMoney), 1);
  EXPECT_EQ(figure(Keys::ActivePlayDaysSinceInstall), 2);
  EXPECT_EQ(figure(Keys::DaysSinceSpendingGems), 1);
  EXPECT_EQ(told("IAPSuccess").size(), 2u);
  // The one event is that of the purchase. The 5 gems that were spent directly raise none, since
  // that is left to the caller.
  ASSERT_EQ(told("CurrencySpent").size(), 1u);
  EXPECT_EQ(told("CurrencySpent")[0]["wltd"].write(),
            R"([{"id":"gems","count":-)" + std::to_string(spent) + "}]");
}

TEST_F(PlayerFiguresTest, SupportIsToldWhoHasPaidALot) {
  // Amounts are in cents, so 200'00 is two hundred dollars. The higher tag replaces the lower one
  // and doesn't join it.
  for (const auto& [cents, tags] : {std::pair(99, R"(["tier 2"])"), std::pair(200'00, R"(["vip"])")}) {
    Injection::Need<PlayerModel>().segmentation.traits.SetInt(
        PlayerTraitKeys::RealMoneySpendAmountUSD, cents, true);
    EXPECT_EQ(CustomerSupport::GetCustomerSupportConfig()["tags"].write(), tags);
  }
  // Before the save is read nobody knows, and nobody loses a tag by it.
  Injection::Need<PlayerModel>().SetLoaded(false);
  EXPECT_FALSE(CustomerSupport::GetCustomerSupportConfig().has("tags"));
  // Put back because the game runs on until the fixture's destructor ends it.
  Injection::Need<PlayerModel>().SetLoaded(true);
}

TEST_F(PlayerFiguresTest, CoinsCountWhenTheyAreEarned) {
  // Looked up at each call and not kept, since the reload below comes between the uses.
  const auto coins = []() -> CurrencyStat& {
    return *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins);
  };
  const auto earned = [] { return figure(PlayerTraitKeys::TotalCoinsEarned); };
  // Sets a known balance before the figure is first read, so that only later changes count.
  coins().SetValue(100, true);
  const int32_t before = earned(), sessions = figure(PlayerTraitKeys::SessionNumber);
  // From 100 to 150 earns 50. The fall to 20 that follows is a loss and takes nothing away from
  // that.
  coins().SetValue(150, true);
  coins().SetValue(20, true);
  EXPECT_EQ(earned() - before, 50);
  EXPECT_EQ(told("RequiredCoinsReached").size(), 1u);

  app.said.raise("reload");
  frames(60);
  waitForGreeting();
  coins().AddToValue(1, true);
  // The one new coin makes 51. Had the 20 from before the reload been counted as well, it would be
  // 71.
  EXPECT_EQ(earned() - before, 51) << "those that were there already are not earned again";
  // A reload goes on with the same session.
  EXPECT_EQ(figure(PlayerTraitKeys::SessionNumber), sessions);
}

TEST_F(PlayerFiguresTest, CustomersCountWhenTheyAreServed) {
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  frames(300);
  const auto orders = Injection::Need<IBoardManager>().orders()->GetCurrentActiveOrders();
  ASSERT_FALSE(orders.empty());
  // News of an order that isn't complete yet must not count as a customer served, so the figure
  // below is 1.
  tellMeta(CustomerOrderUpdated(*orders[0]));
  app.said.raise("CompleteCurrentOrder");
  frames(60);
  EXPECT_EQ(figure(PlayerTraitKeys::TotalCustomersServed), 1);
  for (const Json& order : told("CustomerOrder"))
    EXPECT_EQ(order["wltd"].elements().empty(), order["ctx"].text() != "cmpt") << order.write();
}

TEST_F(PlayerFiguresTest, TheTutorialIsCompleteOnce) {
  // Three levels in a row, of which no more than one may report the end of the tutorial.
  for (const int32_t level : {2, 3, 4}) tellMeta(GameEvents::LevelUp{{}, level, {}});
  EXPECT_EQ(told("TutorialComplete").size(), 1u);
}

}  // namespace
}  // namespace mirrowen
