// What players wait for and look at, on one core at 1080 × 1920: the start, each room as it opens, moves and
// closes, memory after an hour in all of them, and what a move costs who has played for long. `bench` prints
// it as a table, with what is aimed at. It counts the processor time of the main thread, and of several runs
// the least, so that it holds on a busy machine, too.

#include "Rooms.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <sched.h>
#include <sys/wait.h>
#include <time.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <functional>
#include <iterator>
#include <map>
#include <numeric>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "SlowDisk.h"
#include "board/BoardEvents.h"
#include "board/hud/InventoryPopup.h"
#include "board/hud/ItemDetailsPopup.h"
#include "content/CMSService.h"
#include "content/data/collection/CardDefinitions.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardContext.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/FilesAhead.h"
#include "engine/FrameBudget.h"
#include "engine/Hash.h"
#include "engine/canvas/Button.h"
#include "foundation/MetaBus.h"
#include "meta/characters/CharacterTasks.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackDropRates.h"
#include "meta/collection/PackOpening.h"
#include "meta/hud/MetaHudController.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/quests/DailyQuestScreens.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryTaskPopup.h"
#include "shell/Game.h"
#include "store/IBank.h"
#include "support/BoardPlayer.h"
#include "support/EverydayPlayer.h"
#include "support/Finger.h"
#include "support/TemporaryFolder.h"
#include "support/TownPlayer.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"

using namespace mirrowen;

namespace {

constexpr double lateFrame = 8.3;

double milliseconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// What one run has seen, line by line: "town, panned", its milliseconds, and the most that they may be. What
// begins with "=" stands for itself, all else is a frame of many.
class Notes {
 public:
  explicit Notes(const std::filesystem::path& file) : m_file(file, std::ios::app) {}
  void add(const std::string& what, double number, double most = 0) {
    m_file << what << '\t' << number << '\t' << most << '\n' << std::flush;
  }

 private:
  std::ofstream m_file;
};

class Tour final : public PlayableBoard {
 public:
  Tour(int day, Notes& notes) : m_day(day), m_notes(notes) {
    dynamic_cast<SettableClock&>(*m_app.clock()).utc =
        DateTime(2027, 1, 5, 8, 0, 0) + TimeSpan::fromDays(day);
    m_game.emplace(
        m_app,
        Game::Options{{}, "terms.required = false\ntutorials.enabled = false\ndelivery.packages = false"});
  }

  // Somebody who has played for sixty days has seen the story's end, and all cards.
  void prepare() {
    m_app.stage().drawInterval = 1'000'000;
    waitForTown();
    if (m_day > 1) {
      for (int i = 0; i < 24; ++i) levelUp();
      closeAll();
      Injection::Need<ProgressionManager>().ForceProgressionToAddress("99");
      frame(300);
      closeAll();
      for (const CardDefinition& card : *CMS::collection()->m_cards)
        Injection::Need<CollectionManager>().DebugSetCardCount(card, 1);
      obeyAboutCustomers("town full");
      frame(900);
    }
    for (const CurrencyId currency : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy})
      Injection::Need<CurrencyManager>().GetCurrency(currency)->SetValue(10'000, true);
    settle();
    // The first wish to play is answered with what has to be said before.
    tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
    frame(100);
    settle();
    tellMeta(GameEvents::RequestCloseCore());
    frame(100);
    m_app.stage().drawInterval = 1;
    frame(60);
  }

  // Once with a look at each frame.
  void walk() {
    FrameBudget::isUnlimited = false;
    m_isMeasured = true;
    goRound();
    m_isMeasured = false;
  }
  // As fast as it goes, until somebody who watches would have seen so many frames: with five pictures a
  // second on the way, and all of them in the last round.
  void walkFor(int64_t frames) {
    FrameBudget::isUnlimited = true;
    layOutEvery(10);
    m_hurries = true;
    for (const int64_t end = m_frames + frames; m_frames < end;) goRound();
    m_hurries = false;
    m_app.stage().drawInterval = 1;
    layOutEvery(1);
    goRound();
  }

  void frame(int count = 1) override {
    for (m_frames += count; count > 0; --count) {
      const double began = milliseconds(CLOCK_MONOTONIC), own = milliseconds(CLOCK_THREAD_CPUTIME_ID);
      if (m_hurries) m_app.stage().drawInterval = 12;
      m_app.runFrame();
      m_app.stage().isClosing = false;
      if (!m_isMeasured) continue;
      m_notes.add(m_room, milliseconds(CLOCK_THREAD_CPUTIME_ID) - own, lateFrame);
      // Other threads need some time, as they have between the frames of a display.
      const double left = 10 - (milliseconds(CLOCK_MONOTONIC) - began);
      if (left > 0) usleep(useconds_t(left * 1000));
    }
  }
  void pass(TimeSpan) override { frame(60); }
  void serve(GameplayOrder&) override {}
  void reopen() override {}
  void answerPopups() override { closeAll(); }

 private:
  void layOutEvery(int frames) {
    m_app.world().layout.remove(m_app.stage());
    m_app.world().layout.add(m_app.stage(), [this, frames] {
      if (m_app.world().time.frame % frames == 0) m_app.stage().layOut();
    });
  }
  void goRound() {
    town();
    market();
    popups();
    events();
  }
  void waitForTown() {
    for (int there = 0; there < 200;) {
      frame();
      there = Injection::Get<MetaHudController>() ? there + 1 : 0;
    }
  }
  // What was not asked for is not measured.
  void closeAll() {
    auto& popups = Injection::Need<MoravelUIPopupController>();
    const bool wasMeasured = std::exchange(m_isMeasured, false);
    for (int i = 0; i < 12 && (i < 2 || popups.HasAnyActivePopups()); ++i) {
      popups.ForceCloseAllPopups();
      frame(15);
    }
    frame(45);  // the buttons over the town come back
    m_isMeasured = wasMeasured;
  }
  // Reads what wants to be read first, like the news of an event.
  void settle() {
    for (int i = 0, quiet = 0; i < 60 && quiet < 6; ++i) {
      const bool isQuiet = !Injection::Need<MoravelUIPopupController>().HasAnyActivePopups();
      quiet = isQuiet ? quiet + 1 : 0;
      if (!isQuiet && i % 2 == 0) m_app.stage().back.raise();
      if (!isQuiet && i % 2 == 1)
        TownPlayer(m_app, 1).tapLargest(Injection::Need<OstrelUIController>().object());
      frame(60);
    }
  }
  void measure(const std::string& room, int frames, const std::function<void(int)>& each = {}) {
    m_room = room;
    for (int i = 0; i < frames; ++i) {
      if (each) each(i);
      frame();
    }
  }

  void town() {
    closeAll();
    Stage& stage = m_app.stage();
    const Vector2 from = stage.size() * 0.5f;
    measure("town, still", 120);
    for (int round = 0; round < 4; ++round) {
      const Vector2 way{round % 2 ? -14.f : 14.f, round < 2 ? 9.f : -9.f};
      stage.pointerDown(0, from);
      measure("town, panned", 30, [&](int i) { stage.pointerMove(0, from + way * float(i)); });
      stage.pointerUp(0, from + way * 29.f);
      measure("town, panned", 15);
    }
    for (int round = 0; round < 4; ++round) {
      const float near = round % 2 ? 400 : 60, step = round % 2 ? -11.f : 11.f;
      stage.pointerDown(0, from + Vector2{near, near});
      stage.pointerDown(1, from - Vector2{near, near});
      measure("town, zoomed", 30, [&](int i) {
        const float d = near + step * float(i);
        stage.pointerMove(0, from + Vector2{d, d});
        stage.pointerMove(1, from - Vector2{d, d});
      });
      const float last = near + step * 29;
      stage.pointerUp(0, from + Vector2{last, last});
      stage.pointerUp(1, from - Vector2{last, last});
      measure("town, zoomed", 10);
    }
  }

  static bool isOnBoard() {
    const auto* const handler = Injection::Get<IGridHandler>();
    return handler && handler->isReady();
  }
  void leaveBoard() {
    tellMeta(GameEvents::RequestCloseCore());
    measure("town, back from the board", 120);
  }
  void market() {
    tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
    const auto& loading = Injection::Need<MoravelLoadingScreenController>();
    double own = -milliseconds(CLOCK_THREAD_CPUTIME_ID);
    for (int i = 0; i < 1000 && (!isOnBoard() || loading.isVisible()); ++i) {
      m_room = loading.isThere() ? "board, behind the awning" : "board, opens";
      frame();
    }
    own += milliseconds(CLOCK_THREAD_CPUTIME_ID);
    if (m_isMeasured) m_notes.add("= board there after, ms", own, 200);
    measure("board, there", 60);
    closeAll();
    measure("board, still", 60);
    BoardPlayer player{*this, 1};
    m_room = "board, played";
    for (int i = 0; i < 25 && isOnBoard(); ++i) player.play(1);
    closeAll();
    popup("item", [] { ItemDetailsPopup::ShowPopup(*CMS::gameplay()->m_gameEntities->GetById("tulip")); });
    popup("storage", [] { InventoryPopup::ShowPopup(); });
    popup("no energy", [] { OutOfEnergyPopup::Show(CurrencyId::Energy); });
    leaveBoard();
  }

  void popup(const std::string& name, const std::function<void()>& open) {
    open();
    measure(name + ", opens", 45);
    measure(name + ", still", 20);
    const Vector2 from = m_app.stage().size() * 0.5f + Vector2{0, -200};
    m_app.stage().pointerDown(0, from);
    measure(name + ", scrolled", 30, [&](int i) {
      m_app.stage().pointerMove(0, from + Vector2{0, 22.f * float(i)});
    });
    m_app.stage().pointerUp(0, from + Vector2{0, 660});
    measure(name + ", scrolled", 25);
    m_app.stage().back.raise();
    measure(name + ", closes", 30);
    closeAll();
  }
  void popups() {
    const auto& cards = *CMS::collection();
    popup("tasks", [] { StoryTaskPopup::ShowPopup(); });
    popup("quests", [] { DailyQuestPopup::ShowPopup(); });
    popup("albums", [] { CollectionPopup::ShowPopup(); });
    popup("album", [&] { CollectionCardGalleryPopup::ShowPopup(*cards.m_rooms->begin()); });
    popup("card", [&] { CollectionCardInfoPopup::ShowPopup(*cards.m_cards->begin()); });
    popup("pack's chances", [&] { CollectionPackDropRatePopup::ShowPopup(*cards.m_packs->begin()); });
    GivePack("treasure");
    measure("pack, opened", 250, [&](int i) {
      const Vector2 middle = m_app.stage().size() * 0.5f;
      if (i > 90 && i % 40 == 0) m_app.stage().pointerDown(0, middle);
      if (i > 90 && i % 40 == 2) m_app.stage().pointerUp(0, middle);
    });
    closeAll();
    popup("shop", [] { Injection::Need<IBank>().ShowBank(); });
    popup("letters", [] { InboxPopup::ShowPopup(); });
    constexpr std::pair<const char*, const char*> others[] = {{"settings", "MetaSettingsPopup"},
                                                              {"profile", "ProfilePopup"},
                                                              {"faces", "SelectAvatarPopup"},
                                                              {"languages", "SelectLanguagePopup"},
                                                              {"cards for sale", "CollectionStorePopup"}};
    for (const auto& [name, screen] : others) {
      popup(name, [screen = std::string(screen)] {
        Injection::Need<MoravelUIPopupController>().ShowPopup<PopupBase>(guidOfPath("templates/" + screen));
      });
    }
  }

  // Whatever else has a button over the town.
  void events() {
    closeAll();
    std::vector<Weak<SceneObject>> buttons;
    for (const auto* item :
         Injection::Need<MetaHudController>().object().findAllBelow<AbstractEntrypointItem>())
      if (const Button* button = item->object().findBelow<Button>()) buttons.emplace_back(&button->object());
    const Finger finger(m_app);
    for (const Weak<SceneObject>& button : buttons) {
      closeAll();
      if (!button || !finger.canReach(*button)) continue;
      const Vector2 at = Finger::middleOf(*button);
      popup("pages of events", [&] { finger.tap(at); });
      if (isOnBoard()) leaveBoard();
    }
  }

  const int m_day;
  Notes& m_notes;
  App m_app{"Mirrowen", {.window = false, .size = {1080, 1920}, .touches = {}}};
  std::optional<Game> m_game;
  std::string m_room;
  bool m_isMeasured = false, m_hurries = false;
  int64_t m_frames = 0;
};

// Somebody who has played for some days, and goes on.
class Regular final : public EverydayPlayer {
 public:
  // What comes up by itself gets in its way.
  Regular() { board.isDisturbed = true; }
  void TestBody() override {}

  void live(int days) {
    for (; days > 0; --days) {
      playSession(60);
      if (days % 3 == 0) lookAround();
      goAway(24);
    }
  }
  // What a move costs, in milliseconds of all threads and in kilobytes written.
  std::array<double, 2> costOfMove() {
    closePopups();
    openBoard(BoardId(BoardId::Default));
    answerPopups();
    constexpr int rounds = 4, moves = 40;
    std::array<double, 2> least{1e9, 1e9};
    for (int round = 0; round < rounds; ++round) {
      const double kilobytes = writtenKilobytes(), time = milliseconds(CLOCK_PROCESS_CPUTIME_ID);
      const int merged = done("merged");
      for (int i = 0; i < moves; ++i) {
        Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Energy)->SetValue(100, false);
        board.play(1);
        answerPopups();
      }
      frame(120);  // until all is written
      // Who stands still pays nothing.
      if (done("merged") == merged) continue;
      least[0] = std::min(least[0], (milliseconds(CLOCK_PROCESS_CPUTIME_ID) - time) / moves);
      least[1] = std::min(least[1], (writtenKilobytes() - kilobytes) / moves);
    }
    leaveBoard();
    return least;
  }

 private:
  int done(const std::string& what) const {
    const auto found = board.diary().find(what);
    return found == board.diary().end() ? 0 : found->second;
  }
  static double writtenKilobytes() {
    std::ifstream file("/proc/self/io");
    double number = 0;
    for (std::string word; file >> word >> number;)
      if (word == "wchar:") return number / 1e3;
    return 0;
  }
};

double residentMegabytes() {
  std::ifstream status("/proc/self/statm");
  double all = 0, resident = 0;
  status >> all >> resident;
  return resident * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

// Runs it in a process of its own.
pid_t split(const std::function<void()>& work) {
  std::fflush(stdout);
  const pid_t child = fork();
  if (child != 0) return child;
  // Who was given a core for themselves has to share it with the others, or they would wait for ever.
  sched_param priority;
  if (sched_getscheduler(0) == SCHED_FIFO && sched_getparam(0, &priority) == 0)
    sched_setscheduler(0, SCHED_RR, &priority);
  // What the game tells its terminal is of no use here.
  if (!std::freopen("/dev/null", "w", stdout) || !std::freopen("/dev/null", "w", stderr)) _exit(1);
  work();
  _exit(0);
}

void wait(std::vector<pid_t>& children) {
  for (const pid_t child : std::exchange(children, {})) waitpid(child, nullptr, 0);
}

void stayOnOneCore(int number) {
  cpu_set_t all, one;
  CPU_ZERO(&one);
  sched_getaffinity(0, sizeof all, &all);
  number %= CPU_COUNT(&all);
  for (int core = 0; core < CPU_SETSIZE; ++core)
    if (CPU_ISSET(core, &all) && number-- == 0) CPU_SET(core, &one);
  sched_setaffinity(0, sizeof one, &one);
}

void useFolder(const std::filesystem::path& folder) {
  setenv("XDG_DATA_HOME", (folder / "data").c_str(), 1);
  std::filesystem::create_directories(folder / "data");
}

void play(int day, int core, const std::filesystem::path& folder) {
  useFolder(folder);
  stayOnOneCore(core);
  Notes notes(folder / "notes");
  Tour tour(day, notes);
  tour.prepare();
  tour.walk();
}

// By whoever has played there. From the second time on the game knows what it needs first.
void start(int core, const std::filesystem::path& folder) {
  useFolder(folder);
  stayOnOneCore(core);
  // Here the clock counts, not the work: so nobody else gets that core meanwhile, where that is allowed.
  const sched_param first{sched_get_priority_min(SCHED_RR)};
  (void)sched_setscheduler(0, SCHED_RR, &first);
  for (const char* how : {"changed", "", "", "", "slow", "slow", "slow", "away"}) {
    std::vector<pid_t> child{split([&] {
      const std::string now = std::to_string(milliseconds(CLOCK_MONOTONIC));
      execl("/proc/self/exe", "bench", "start", (folder / "notes").c_str(), now.c_str(), how, nullptr);
    })};
    wait(child);
  }
}

void walkAnHour(int day, int core, const std::filesystem::path& folder) {
  useFolder(folder);
  stayOnOneCore(core);
  Notes notes(folder / "notes");
  Tour tour(day, notes);
  tour.prepare();
  constexpr int64_t halfAnHour = 30 * 60 * 60;
  tour.walkFor(halfAnHour);
  const double half = residentMegabytes();
  tour.walkFor(halfAnHour);
  notes.add("= memory after an hour, MB", residentMegabytes(), 150);
  notes.add("= of it since half an hour, MB", residentMegabytes() - half, 5);
}

// What a move costs mustn't grow with the days.
void playForDays(const std::filesystem::path& first, const std::filesystem::path& last) {
  Regular player;
  player.live(1);
  const std::array before = player.costOfMove();
  player.live(59);
  const std::array after = player.costOfMove();
  for (const auto& [folder, cost] : {std::pair(first, before), std::pair(last, after)}) {
    std::filesystem::create_directories(folder);
    Notes notes(folder / "notes");
    constexpr double chance = 1.5;  // no two moves are alike
    notes.add("= a move, ms", cost[0], chance * before[0]);
    notes.add("= a move, kB written", cost[1], chance * before[1]);
  }
}

// What several runs have seen of something: of each number the least.
struct Row {
  double mean = 1e9, longest = 1e9, late = 1e9, most = 0;
  size_t frames = 0;

  void add(std::vector<double>& times) {
    std::ranges::sort(times);
    frames = times.size();
    // The town moves in every second frame: the middle one would say little.
    mean = std::min(mean, std::reduce(times.begin(), times.end()) / double(times.size()));
    longest = std::min(longest, times.back());
    late = std::min(late, double(std::ranges::count_if(times, [](double t) { return t > lateFrame; })));
  }
};
using Rows = std::map<std::string, Row>;

void read(const std::filesystem::path& folder, Rows& rows, std::vector<std::string>& order) {
  std::ifstream notes(folder / "notes");
  std::map<std::string, std::vector<double>> seen;
  for (std::string what, time, most;
       std::getline(notes, what, '\t') && std::getline(notes, time, '\t') && std::getline(notes, most);) {
    if (std::ranges::find(order, what) == order.end()) order.push_back(what);
    seen[what].push_back(std::stod(time));
    rows[what].most = std::stod(most);
  }
  for (auto& [what, times] : seen) {
    if (what[0] == '=') times = {std::ranges::min(times)};
    rows[what].add(times);
  }
}

void print(const std::string& what, const Rows (&players)[2]) {
  const bool isFrame = what[0] != '=';
  // A still screen draws nothing.
  const bool isStill = what.ends_with(", still");
  bool isReached = true;
  double most = 0;
  std::string cells;
  for (const Rows& rows : players) {
    char cell[60] = "-";
    if (const auto found = rows.find(what); found != rows.end()) {
      const Row& row = found->second;
      most = isStill ? 1 : row.most;
      isReached &= (isFrame && !isStill ? row.longest : row.mean) <= most;
      isFrame
          ? std::snprintf(
                cell, sizeof cell, "%.1f / %.1f, %.0f of %zu", row.mean, row.longest, row.late, row.frames)
          : std::snprintf(cell, sizeof cell, "%.1f", row.mean);
    }
    std::snprintf(cell + 30, 30, "%24s", cell);
    cells += cell + 30;
  }
  std::printf("%-34s%7.1f%s  %s\n",
              what.c_str() + (isFrame ? 0 : 2),
              most,
              cells.c_str(),
              isReached ? "reached" : "MISSED");
}

}  // namespace

// From the command until a finger reaches the town; without a display, in a window that nobody sees.
void measureStart(const char* file, const char* command, std::string_view how) {
  Notes notes(file);
  const double began = std::stod(command);
  if (how == "slow") slowDownDisk(20);
  const bool isSeen = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
  if (!isSeen) setenv("SDL_VIDEODRIVER", "dummy", 0);
  readFilesAhead(Device::detect("mirrowen").dataFolder);
  App app("Mirrowen", {.window = true, .size = {1080, 1920}, .touches = {}});
  const Game game(
      app, Game::Options{{}, "terms.required = false\ntutorials.enabled = false\ndelivery.packages = false"});
  while (!Injection::Get<MetaHudController>() || Injection::Need<MoravelLoadingScreenController>().isShown())
    app.runFrame();
  const char* const what = how == "slow"      ? "= first touch, a read takes 20 ms"
                           : how == "changed" ? "= first touch, much has changed"
                                              : "= first touch after, ms";
  notes.add(what, milliseconds(CLOCK_MONOTONIC) - began, 300);

  const auto playFor = [&app](double seconds) {
    for (const double end = milliseconds(CLOCK_MONOTONIC) + 1000 * seconds;
         milliseconds(CLOCK_MONOTONIC) < end;)
      app.runFrame();
  };
  playFor(3);  // until the town is drawn, and what it needs is known to the next start
  if (how != "away") return;
  SDL_Event away{};
  away.type = SDL_WINDOWEVENT;
  away.window.event = SDL_WINDOWEVENT_MINIMIZED;
  SDL_PushEvent(&away);
  playFor(7);  // at first there is something to be saved and sent
  const auto useOf = [](const std::function<void()>& work) {
    const double wall = milliseconds(CLOCK_MONOTONIC), all = milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    work();
    return 100 * (milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all) / (milliseconds(CLOCK_MONOTONIC) - wall);
  };
  const double use = useOf([&] { playFor(5); });
  // Where there is no display to wait for, SDL asks a thousand times a second whether something has happened.
  const double asking = isSeen ? 0 : useOf([] { SDL_WaitEventTimeout(nullptr, 5000); });
  notes.add("= minimised, % of a core", std::max(use - asking, 0.), 1);
}

void measureRooms() {
  constexpr int runs = 3;
  const int days[] = {1, 60};
  std::vector<std::string> order;
  Rows players[std::size(days)];
  const TemporaryFolder folder;
  const auto folderOf = [&](size_t player, const std::string& name) {
    return folder.path / (std::to_string(days[player]) + "-" + name);
  };
  const auto printAll = [&] {
    for (const std::string& what : std::exchange(order, {})) print(what, players);
    std::fflush(stdout);
  };
  // Each on a core of its own, as far as there are enough.
  int core = 0;
  std::vector<pid_t> walks, lives;
  for (size_t player = 0; player < std::size(days); ++player) {
    for (int run = 0; run < runs; ++run, ++core)
      walks.push_back(split([&] { play(days[player], core, folderOf(player, std::to_string(run))); }));
  }
  for (size_t player = 0; player < std::size(days); ++player, ++core)
    lives.push_back(split([&] { walkAnHour(days[player], core, folderOf(player, "hour")); }));
  lives.push_back(split([&] { playForDays(folderOf(0, "days"), folderOf(1, "days")); }));

  wait(walks);
  for (size_t player = 0; player < std::size(days); ++player) {
    for (int run = 0; run < runs; ++run) read(folderOf(player, std::to_string(run)), players[player], order);
  }
  std::printf("%-34s%7s%24s%24s\n", "Frames: mean / longest, ms, late", "aim", "day 1", "day 60");
  printAll();
  wait(lives);
  for (size_t player = 0; player < std::size(days); ++player) {
    const std::filesystem::path known = folderOf(player, "0");
    std::filesystem::remove(known / "notes");
    std::vector<pid_t> starts{split([&] { start(int(player), known); })};
    wait(starts);
    for (const std::filesystem::path& folder : {known, folderOf(player, "hour"), folderOf(player, "days")})
      read(folder, players[player], order);
  }
  printAll();
}
