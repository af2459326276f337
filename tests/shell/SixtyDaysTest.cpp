/*
 * Plays a made-up player's days and tallies each of them, then turns the errors logged on the way
 * into failures. The test body sets the rhythm of visits and rests, while sitDown() and
 * beGreeted() do the playing. The listeners of watch() and the answerPopups() override fill
 * `today` in passing, so the playing code needn't report anything. tellOfDay() prints that tally
 * and empties it, whereas purse and seen outlast days and restarts, so that changes can be told
 * from what was there before. After startGame(), watch() has to be called again for the next
 * stretch to count.
 */
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>

#include "board/grid/GameGridGraph.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/collection/CardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "economy/CurrencyManager.h"
#include "engine/Console.h"
#include "engine/TimeText.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/LiveOpFeatures.h"
#include "meta/collection/CollectionManager.h"
#include "meta/inbox/InboxManager.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ProgressionManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "store/bank/BankController.h"
#include "store/framework/StoreManager.h"
#include "support/EverydayPlayer.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {
namespace {

// Somebody's first sixty days with the game, with all that it has for them: lessons, story, quests, cards,
// letters, offers and the year's events. The phone is switched off now and then, loses its connection, or
// lies in a drawer for days.
//
//   scripts/build release days && DAYS=60 FROM=2027-10-20 build/release/days --gtest_filter=*SixtyDaysTest*
//
// prints a line for each day: minutes, customers served, the fewest who waited, free cells at the worst
// moment, popups before the first touch of each visit, coins, gems and energy earned, spent and held, events,
// what was new, and the names of those popups. The game may log no error. With PICTURES=FOLDER it also takes
// one of the market and of the town on the evenings of some days. With KNOWN=FOLDER LIVED=30 it goes on from
// there with what somebody has in that folder (as XDG_DATA_HOME).
class SixtyDaysTest : public EverydayPlayer {
 protected:
  struct Change {
    float earned = 0, spent = 0;
  };
  // The tally of one day. fewest and free are minima, so they begin high; a printed 99 means that
  // no look at the market gave a lower number.
  struct Day {
    int64_t frames = 0;
    int orders = 0, fewest = 99, free = 99;
    std::vector<std::vector<std::string>> greetings;  // of each visit
    std::map<CurrencyId, Change> wallet;
    std::string fullBoard;
  };

  static DateTime firstDay() {
    DateTime day(2027, 1, 5);
    // Without FROM the first day is 5 January 2027, from midnight on.
    if (const char* const said = std::getenv("FROM")) parseIsoText(said, day);
    return day;
  }

  SixtyDaysTest() : EverydayPlayer("", firstDay()) {
    // Errors are counted by their text, so one that is logged 200 times ends as a single failure
    // with that count.
    Console::written().add(*ear, [this](const ConsoleEntry& entry) {
      if (entry.level == ConsoleLevel::Error) ++errors[std::string(entry.text)];
    });
    if (const char* const known = std::getenv("KNOWN")) {
      // The running game has to end before its folder is emptied and filled with the known one.
      game.reset();
      std::filesystem::remove_all(folder.path);
      std::filesystem::copy(known, folder.path, std::filesystem::copy_options::recursive);
      startGame(app->clock()->utcNow());
      // The text is dropped, but the call puts what the player already has into seen. Without it
      // the first printed day would list all that as new.
      news();
    }
    watch();
    board.isDisturbed = true;  // by lessons
  }

  // What happens in the game from now on counts for the day.
  void watch() {
    app->world().layout.add(*ear, [this] {
      ++today.frames;
      countMoney();
      // The bus can change while the game runs, so it is compared at each layout. Without this
      // return a listener would be added every frame, and one order would count many times.
      if (bus.get() == metaBus()) return;
      bus = metaBus();
      if (!bus) return;
      bus->Add<OrderCompletedEvent>(*ear, [this](const auto&) { ++today.orders; });
    });
  }
  void countMoney() {
    const auto* currencies = Injection::Get<CurrencyManager>();
    if (!currencies) return;
    for (const Ref<CurrencyStat>& stat : currencies->GetCurrencies()) {
      // The purse takes the new value and gives back the old one: from 100 to 70 is a change of
      // −30, so 30 is spent. A currency met for the first time starts at 0 here, so its opening
      // balance counts as earned. Earning 50 and spending 20 between two looks shows as 30 earned.
      const float change = stat->GetValue() - std::exchange(purse[stat->id], stat->GetValue());
      auto& [earned, spent] = today.wallet[stat->id];
      (change > 0 ? earned : spent) += std::abs(change);
    }
  }
  void switchOffFor(double hours) {
    // The purse is kept over the restart, so a balance that is loaded again isn't earned twice; a
    // difference made meanwhile does count.
    startGame(app->clock()->utcNow() + TimeSpan::fromHours(hours));
    watch();
  }

  void answerPopups() override {
    // The popups go first, and then the market is sampled. Boards of events are left out, as their
    // orders and cells would mix with the market's minima.
    EverydayPlayer::answerPopups();
    if (!isOnBoard() || Injection::Need<IBoardManager>().boardId() != BoardId(BoardId::Default)) return;
    const auto& board = Injection::Need<IBoardManager>();
    today.fewest = std::min(today.fewest, int(board.orders()->GetCurrentActiveOrders().size()));
    const auto& handler = Injection::Need<IGridHandler>();
    const int free = int(handler.gridGraph()->emptyNodes().count());
    today.free = std::min(today.free, free);
    // Overwritten whenever the board is full, so the day keeps its last such moment.
    if (free == 0) today.fullBoard = describeBoard(handler, *board.orders());
  }
  // What lies there, and what customers want instead.
  static std::string describeBoard(const IGridHandler& handler, AbstractOrdersManager& orders) {
    std::map<std::string, int> items;
    for (const GameGridNode* node : handler.grid()->GetNodes()) {
      for (const GameEntity* item : node->GetEntities())
        if (item->definition()) ++items[item->definition()->id()];
    }
    // An example of the result is "2 a, 1 b, wanted: a (there) c;" with one semicolon for each
    // order. The items are sorted by id, as the map keeps them so.
    std::string text;
    for (const auto& [id, count] : items) text += std::to_string(count) + " " + id + ", ";
    text += "wanted:";
    for (const Ref<GameplayOrder>& order : orders.GetCurrentActiveOrders()) {
      for (const Ref<EntityGameplayOrderItem>& item : order->GetOrderItems())
        if (item->gameEntityDefinition)
          text += " " + item->gameEntityDefinition->id() + (item->isOnBoard ? " (there)" : "");
      text += ";";
    }
    return text;
  }

  void takePictures(int day) {
    const char* const folder = std::getenv("PICTURES");
    // With 60 days this makes seven evenings: day 1, then 10, 20 and so on up to 60.
    if (!folder || (day != 1 && day % 10 != 0)) return;
    const auto take = [&](const char* place) {
      // The 60 frames have to be drawn at the larger size before the picture is saved. Afterwards
      // the small size and the huge interval keep drawing from slowing down the remaining days.
      app->stage().drawInterval = 1;
      app->resize({540, 960});
      frame(60);
      EXPECT_TRUE(app->picture().savePng(std::filesystem::path(folder) /
                                         (std::string(place) + " " + std::to_string(day) + ".png")));
      app->resize({270, 480});
      app->stage().drawInterval = 1'000'000;
    };
    closePopups();
    take("town");
    openBoard(BoardId(BoardId::Default));
    answerPopups();  // and lessons
    take("market");
    leaveBoard();
    closePopups();
  }

  // That of an event, if one has its own.
  BoardId eventBoard() const {
    for (const Ref<LiveOpEvent>& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      // A listed event may have no phase, or another one than Running, and then its board isn't
      // used. The first match wins; the empty id at the end tells sitDown() that there is none.
      const bool isRunning =
          event->GetCurrentPhase() && event->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Running;
      if (isRunning && event->board()) return event->board()->boardId();
    }
    return {};
  }
  void sitDown(int moves) {
    const bool isUnderground = luck.unit() < 0.1f;
    if (isUnderground) app->said.raise("connection offline");
    // The market takes what energy is left.
    const BoardId ofEvent = eventBoard();
    // The id is tested first, so a random number is drawn here only if there is such a board. The
    // same seed therefore leads to other choices once the events differ.
    if (!ofEvent.id.empty() && luck.unit() < 0.3f) playSession(moves, ofEvent);
    playSession(moves);
    // The connection returns before the town is visited, so looking around and buying happen
    // online.
    if (isUnderground) app->said.raise("connection online");
    lookAround();
    treatTheTown();
  }

  // After the story coins buy looks for the town, and dinners for its critics.
  void treatTheTown() {
    if (!EndOfContentManager::IsAtEndOfContent()) return;
    const auto& store = Injection::Need<StoreManager>();
    const AbstractStorePlacement* const shelf = store.Placements.GetPlacement("Bank-Section-Town");
    // At most one look is bought per call, since the first purchase returns. The dinners below
    // have their turn only when nothing on this shelf could be bought.
    for (const auto& look : store.Products.GetActiveProductsForPlacement(*shelf)) {
      auto* const product = dynamic_cast<StoreProduct*>(look.get());
      if (!product || !product->CanAfford()) continue;
      Injection::Need<BankController>().PurchaseProduct(*product, nullptr);
      bought.push_back(product->Definition().id());
      frame(200);
      closePopups();
      return;
    }
    // The loop goes through its own copy of the list, because frames pass inside it and the
    // running events may change meanwhile.
    for (const Ref<LiveOpEvent>& event : std::vector(Injection::Need<LiveOpsManager>().runningEvents())) {
      auto* const dinners = event->TryGetFeatureProcessor<CoinDonationLiveOpFeature>();
      // It goes on until an exchange is refused. An event without this feature gives null and is
      // passed over.
      while (dinners && dinners->Exchange(Injection::Need<OstrelUIController>().object())) {
        bought.push_back("dinner");
        frame(200);
      }
    }
  }

  // One thing after the other, until the town is quiet.
  std::vector<std::string> beGreeted() {
    std::vector<std::string> all;
    // Three rounds without popups end the loop at once. A round with popups sets quiet to 0, which
    // the loop's step makes 1, so two more empty rounds must follow it.
    for (int quiet = 0; quiet < 3; ++quiet) {
      const std::vector<std::string> met = closePopups();
      all.insert(all.end(), met.begin(), met.end());
      if (!met.empty()) quiet = 0;
      frame(60);
    }
    return all;
  }

  // What the player has seen for the first time, since this was asked last.
  std::string news() {
    // Asking changes the answer: what is named goes into seen, and a second call right after would
    // return an empty text. So a printed day asks once.
    std::string text;
    const auto add = [&](const std::string& thing) {
      if (seen.insert(thing).second) text += (text.empty() ? "" : ", ") + thing;
    };
    add("level " +
        std::to_string(
            Injection::Need<ProgressionManager>().playerLevel()->path().currentNode()->playerLevel()));
    add("story " + Injection::Need<PlayerModel>().CurrentStoryAddress());
    for (const Ref<LiveOpEvent>& event : Injection::Need<LiveOpsManager>().runningEvents())
      add("event " + event->eventDefinition().id());
    const auto& cards = Injection::Need<CollectionManager>();
    for (const RoomDefinition* room : cards.GetAvailableRooms()) {
      const RoomProgress progress = cards.GetProgress(*room);
      // A room with 8 of 9 cards isn't mentioned; with the ninth its album is, once.
      if (progress.owned == progress.cards) add("album " + room->id());
    }
    for (const Ref<InboxMessage>& letter : Injection::Need<InboxManager>().Messages()) {
      if (letter->IsVisible()) add("letter " + letter->Id());
    }
    for (const GameplayMergePathDefinition& path : *CMS::gameplay()->m_entityMergePaths) {
      // The flags are in the order of the path's items, so made[2] belongs to the third item.
      const auto made = Injection::Need<GameplayModel>().itemDiscovery().GetCreatedValuesForPath(path);
      for (size_t level = 0; level < made.size(); ++level) {
        if (made[level]) add(path.m_items[level].value()->id());
      }
    }
    // Purchases bypass seen and can appear again on later days. The exchange empties the list for
    // the next call.
    for (const std::string& thing : std::exchange(bought, {})) text += ", bought " + thing;
    return text;
  }
  void tellOfDay(int number) {
    // At 60 frames a second 3600 make a minute, so 90,000 frames are printed as 25.
    std::printf("| %d | %.0f | %d | %d | %d |",
                number,
                double(today.frames) / 3600,
                today.orders,
                today.fewest,
                today.free);
    for (const auto& greeting : today.greetings) std::printf(" %zu", greeting.size());
    std::printf(" |");
    // The first two numbers are the day's, the third is what is held now: +120 −50 170 for
    // somebody who had 100 before.
    for (const CurrencyId id : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy})
      std::printf(" +%.0f −%.0f %.0f |", today.wallet[id].earned, today.wallet[id].spent, purse[id]);
    for (const Ref<LiveOpEvent>& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      std::printf(" %s", event->schedule().TemplateId().c_str());
      for (const Ref<AbstractLiveOpFeature>& feature : event->features().all()) {
        const auto* goals = dynamic_cast<const ILiveOpFeatureGoalProvider*>(feature.get());
        if (goals) std::printf(" %.0f%%", goals->GetTotalProgress() * 100);
      }
    }
    std::printf(" | %s |", news().c_str());
    for (const auto& greeting : today.greetings) {
      for (const std::string& popup : greeting) std::printf(" %s", popup.c_str());
      std::printf(" /");
    }
    std::puts("");
    // The text after the colon stays empty if the board was never found full, however few orders
    // there were.
    if (today.orders < 15) std::printf("No room on day %d: %s\n", number, today.fullBoard.c_str());
    std::fflush(stdout);
    // This has to come last, as the greetings are read twice above.
    today = {};
  }

  const Ref<Object> ear = make<Object>();
  std::map<std::string, int> errors;
  // Being weak, it doesn't keep the bus of an ended game alive; watch() then sees a different one
  // and listens to that.
  Weak<EventDispatcher> bus;
  Day today;
  std::map<CurrencyId, float> purse;
  std::set<std::string> seen;
  std::vector<std::string> bought;
  // The fixed seed repeats the same random choices from run to run, as long as the game behaves
  // the same.
  Random luck{60};
};

TEST_F(SixtyDaysTest, EachHasSomethingForThePlayer) {
  const char *const said = std::getenv("DAYS"), *const lived = std::getenv("LIVED");
  // Without DAYS this is a short check: one day, one visit of 10 moves and no printed line. With
  // DAYS=60 LIVED=30 the days 31 to 60 are played.
  const int days = said ? std::atoi(said) : 1;
  for (int day = lived ? std::atoi(lived) + 1 : 1; day <= days && !HasFailure(); ++day) {
    const DateTime midnight = app->clock()->utcNow().date();
    // The hour is when the rest after a visit ends, not when the visit begins. 32 is 8 o'clock the
    // next morning, so from the second day on visits begin at about 8, 12, 17 and 21, and the pass
    // with 32 is the evening.
    for (const int hour : {12, 17, 21, 32}) {
      today.greetings.push_back(beGreeted());
      sitDown(said ? 300 : 10);
      if (hour == 32) takePictures(day);
      if (!said || HasFailure()) break;
      // Only the night can grow into days in a drawer. These aren't numbered, so 60 played days
      // can span more of the calendar, which is why midnight is taken anew for each.
      const bool isInDrawer = hour == 32 && luck.unit() < 0.07f;
      // Time spent playing shortens the rest: who stops at 12:30 is back after 4.5 hours, at
      // 17:00.
      const TimeSpan untilNext = midnight + TimeSpan::fromHours(hour) - app->clock()->utcNow();
      const double rest = untilNext.totalHours() + (isInDrawer ? 24 * luck.between(1, 4) : 0);
      luck.unit() < 0.3f ? switchOffFor(rest) : goAway(rest);
    }
    if (said) tellOfDay(day);
  }
  // Logged errors don't end the run early, as they become failures only here, after the last day.
  for (const auto& [text, count] : errors) ADD_FAILURE() << count << " times: " << text;
}

}  // namespace
}  // namespace mirrowen
