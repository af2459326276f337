#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <set>

#include "board/managers/IBoardOwner.h"
#include "board/orders/OrderEvents.h"
#include "content/data/collection/CardDefinitions.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "economy/CurrencyManager.h"
#include "engine/Console.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "meta/collection/CollectionManager.h"
#include "meta/inbox/InboxManager.h"
#include "meta/story/ProgressionManager.h"
#include "support/EverydayPlayer.h"

namespace mirrowen {
namespace {

// Somebody's first sixty days with the game, with all that it has for them: lessons, story, quests, cards,
// letters, offers and the year's events. The phone is switched off now and then, loses its connection, or
// lies in a drawer for days.
//
//   DAYS=60 build/dev/mirrowen_tests --gtest_filter=*SixtyDaysTest*
//
// prints a line for each day: minutes, customers served, coins, gems and energy earned and spent, megabytes,
// and what was new. The game must have nothing to complain about.
class SixtyDaysTest : public EverydayPlayer {
 protected:
  struct Change {
    float earned = 0, spent = 0;
  };
  struct Day {
    int64_t frames = 0;
    int orders = 0;
    std::map<CurrencyId, Change> wallet;
  };

  SixtyDaysTest() : EverydayPlayer("") {
    Console::written().add(*ear, [this](const ConsoleEntry& entry) {
      if (entry.level != ConsoleLevel::Log) ++complaints[std::string(entry.text)];
    });
    watch();
    board.isDisturbed = true;  // by lessons
  }

  // What happens in the game from now on counts for the day.
  void watch() {
    app->world().layout.add(*ear, [this] {
      ++today.frames;
      countMoney();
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
      const float change = stat->GetValue() - std::exchange(purse[stat->id], stat->GetValue());
      auto& [earned, spent] = today.wallet[stat->id];
      (change > 0 ? earned : spent) += std::abs(change);
    }
  }
  void switchOffFor(double hours) {
    startGame(app->clock()->utcNow() + TimeSpan::fromHours(hours));
    watch();
  }

  // That of an event, if one has its own.
  BoardId eventBoard() const {
    for (const Ref<LiveOpEvent>& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      const bool isRunning =
          event->GetCurrentPhase() && event->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Running;
      if (isRunning && event->board()) return event->board()->boardId();
    }
    return {};
  }
  void sitDown(int moves) {
    const bool isUnderground = luck.unit() < 0.1f;
    if (isUnderground) app->said.raise("connection offline");
    const BoardId ofEvent = eventBoard();
    playSession(moves);
    if (!ofEvent.id.empty() && luck.unit() < 0.3f) playSession(moves, ofEvent);
    if (isUnderground) app->said.raise("connection online");
    lookAround();
  }

  // What the player has seen for the first time, since this was asked last.
  std::string news() {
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
      if (progress.owned == progress.cards) add("album " + room->id());
    }
    add("letters " + std::to_string(Injection::Need<InboxManager>().Messages().size()));
    return text;
  }
  static long megabytes() {
    long total = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> total >> resident;
    return resident * sysconf(_SC_PAGESIZE) / 1'000'000;
  }
  void tellOfDay(int number) {
    std::printf("| %d | %.0f | %d |", number, double(today.frames) / 3600, today.orders);
    for (const CurrencyId id : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy})
      std::printf(" +%.0f −%.0f |", today.wallet[id].earned, today.wallet[id].spent);
    std::printf(" %ld | %s |\n", megabytes(), news().c_str());
    std::fflush(stdout);
    today = {};
  }

  const Ref<Object> ear = make<Object>();
  std::map<std::string, int> complaints;
  Weak<EventDispatcher> bus;
  Day today;
  std::map<CurrencyId, float> purse;
  std::set<std::string> seen;
  Random luck{60};
};

TEST_F(SixtyDaysTest, EachHasSomethingForThePlayer) {
  const char* const said = std::getenv("DAYS");
  const int days = said ? std::atoi(said) : 1;
  for (int day = 1; day <= days && !HasFailure(); ++day) {
    for (const double hours : {4., 5., 4., 11.}) {
      sitDown(said ? 300 : 10);
      if (!said) break;
      const bool isInDrawer = hours == 11 && luck.unit() < 0.07f;
      const double rest = hours + (isInDrawer ? 24 * luck.between(1, 4) : 0);
      luck.unit() < 0.3f ? switchOffFor(rest) : goAway(rest);
    }
    if (said) tellOfDay(day);
  }
  for (const auto& [text, count] : complaints) ADD_FAILURE() << count << " times: " << text;
}

}  // namespace
}  // namespace mirrowen
