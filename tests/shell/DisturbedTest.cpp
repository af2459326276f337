/*
 * Plays short scenes of everyday play through the whole game, once undisturbed and then with an
 * interruption, and demands the same possessions in the end. prepare() leaves a starting state on
 * disk, play() copies it back, runs the scene and returns owned(), a text that can be compared.
 * Meanwhile step() counts the moments and strikes at the chosen one, by throwing or by changing
 * the connection, and play() recovers and tries the scene again. A run that keeps kills also
 * stores the files as they change, and later runs start from those. So prepare() comes first, and
 * a keeping run before any killed one.
 */
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <set>

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "delivery/CMSContentDeliveryService.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardEvents.h"
#include "engine/Database.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/TimeText.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/collection/PackOpening.h"
#include "meta/inbox/InboxManager.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/tipjar/TipJarManager.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/registry/RegistryModel.h"
#include "services/ServiceManager.h"
#include "state/environment/EnvironmentModel.h"
#include "support/BusyPlayer.h"
#include "support/KilledRun.h"
#include "support/Wish.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {
namespace {

// Whatever comes between, players have in the end what an undisturbed run gives, never less and never twice,
// and have seen what they reached.
//
//   DISTURBED=all TMPDIR=/dev/shm build/release/days --gtest_filter='*DisturbedTest*/letter'
//
// tries everything at many moments, DISTURBED=reload only that, DISTURBED=reload3 only at the third step.
// MOMENTS=1000 tries more than six of each kind. Otherwise a few are disturbed once.
class DisturbedTest : public BusyPlayer, public testing::WithParamInterface<Doing> {
 public:
  DisturbedTest() : BusyPlayer(GetParam()) {
    // The hook is static and holds this object, so the destructor has to clear it before another
    // test waits with a finger.
    Finger::onWait = [this] { step(); };
  }
  ~DisturbedTest() override { Finger::onWait = nullptr; }

  // ---- What they have

  std::string owned() {
    if (doing.hasLessons)
      return lessons() < 2 ? "nothing learnt" : "the first lessons";  // all else is chance
    const auto& player = Injection::Need<PlayerModel>();
    std::string text = "day " + story() + ", level " + std::to_string(level().playerLevel());
    const auto add = [&text](const std::string& what, int64_t count) {
      // A count of zero is left out. A scene's promise is looked for as a part of the text, so
      // wording and order here must match the list of scenes.
      if (count != 0) text += ", " + std::to_string(count) + " " + what;
    };
    add("gems", gems());
    add("coins", int64_t(valueOf(CurrencyId::Coins)));
    add("experience", int64_t(valueOf(CurrencyId::Experience)));
    add("tokens", int64_t(valueOf(CurrencyId::LiveOpArcadePoints)));
    if (std::string_view(doing.gives).find("energy") != std::string_view::npos)  // else it comes by itself
      add("more energy", int64_t(valueOf(CurrencyId::Energy) - 100));
    add("places", int64_t(player.mapUpgrades.GetUpgradeRecords().size()));
    int64_t cards = 0, decorations = 0, things = 0;
    // Cards that are still waiting to be shown count too, or an interruption between getting and
    // seeing them would look like a loss.
    for (const CardDefinition& card : *CMS::collection()->m_cards)
      cards += Injection::Need<CollectionManager>().GetCollectedCardCount(card) +
               Injection::Need<CollectionManager>().GetPendingCardCount(card);
    for (const ShopItemDefinition& item : *CMS::content()->m_shopItems)
      decorations += Injection::Need<ItemShopManager>().IsItemPurchased(item);
    // Queue, grid and storage of all boards are added up. An item that merely moves from one to
    // another leaves the sum as it is.
    for (const BoardManager* board : Injection::Need<MultipleBoardsManager>().GetAllBoardManagers())
      things += int64_t(board->model()->itemQueue().GetQueuedItems().size() +
                        board->model()->grid().GetEntityDto().size() +
                        board->model()->inventory().GetStoredEntities().size());
    add("cards", cards);
    add("decorations", decorations);
    add("things", things);
    add("slots", market().model()->inventory().unlockedInventorySlots());
    add("quests", Injection::Need<DailyQuestManager>().GetNumberOfClaimedQuests());
    for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      const auto* season = event->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
      if (season && season->hasPremiumPass()) text += ", a pass";
    }
    for (const auto& result : Injection::Need<RegistryModel>().liveOps.GetLiveOpResults()) {
      if (const auto* ranking = dynamic_cast<const LiveOpResultLeaderboardDto*>(result.get()))
        text += ", rank " + std::to_string(ranking->m_rankReached);
    }
    text += ", " + Loc::selectedLanguage()->code + ", content " +
            Injection::Need<CMSContentDeliveryService>().activeManifest().contentVersion;
    return text;
  }

  // ---- Disturbances

  enum class Disturbance { None, BuiltAnew, Away, Closed, CutOff, Muddled, Killed };
  // In the order of the enum, whose values index this list. The names are also what DISTURBED is
  // compared with.
  static constexpr const char* names[] = {
      "nothing", "reload", "away", "closed", "offline", "muddled", "killed"};
  // Carries nothing. It only leads out of the scene, from however deep, back to play().
  struct Disturbed {};

  void frame(int count = 1) override {
    // Only a longer wait is a moment to strike. It is cut into pieces of at most 5 frames, 12 into
    // 5, 5 and 2, so that watch() also sees popups that are up only briefly.
    if (count > 5) step();
    for (; count > 0; count -= 5) {
      EverydayPlayer::frame(std::min(count, 5));
      watch();
    }
  }

  // Between two things that the player does.
  void step() {
    watch();
    // Steps count from 1 and only while a scene is played, so m_disturbedAt 0 never strikes. The
    // count goes on when the scene is tried again, which is why a run is struck only once. An
    // undisturbed run counts too, and its total tells where others can be struck.
    if (!m_isPlaying || ++m_step != m_disturbedAt || m_disturbance == Disturbance::None) return;
    // With a bad connection the game goes on, so the scene isn't left. The other disturbances end
    // it with an exception.
    if (m_disturbance == Disturbance::CutOff) return app->said.raise("connection offline");
    if (m_disturbance == Disturbance::Muddled) return app->said.raise("connection muddled 0.5");
    throw Disturbed();
  }

  // What tells of something reached. Whoever was disturbed meanwhile may see it once more, others may not.
  void watch() {
    listen();
    const auto* popups = Injection::Get<MoravelUIPopupController>();
    std::set<std::string> shown;
    for (const auto& popup : popups ? popups->GetActivePopups() : std::vector<Ref<PopupInstance>>()) {
      // A popup may be on the list before its object exists or is shown. Only what the player can
      // see counts.
      if (!popup->instance() || !popup->instance()->isShown()) continue;
      const std::string& name = popup->instance()->object().name;
      const auto tells = [&name](const char* part) { return name.find(part) != name.npos; };
      if (tells("Completed") || tells("Podium") || tells("LevelUp") || tells("GodRay") || tells("Result") ||
          tells("Missed"))
        shown.insert(name);
    }
    for (const std::string& name : shown) {
      // A popup that was there at the last look is still the same one, so it isn't a repetition.
      // If it was away in between, its name must be new, unless the run is a disturbed one.
      const bool isNew = m_shown.contains(name) || m_seen.insert(name).second;
      EXPECT_TRUE(isNew || m_disturbance != Disturbance::None) << name << " comes up twice";
      if (!m_keepsKills) continue;
      // The name goes in before the count rises, so that a kept state never refers to a name that
      // isn't there yet. A popup that stays up is listed several times, which does no harm,
      // because play() puts the names into a set.
      m_toldInOrder.push_back(name);
      ++m_told;
    }
    m_shown = std::move(shown);
  }

  // What the player got, and why: for those who look for a fault.
  void listen() {
    auto* bus = Injection::Get<EventDispatcher>();
    // A rebuilt game brings a new bus. Each is subscribed to once, however often watch() comes by.
    if (!bus || m_bus.get() == bus) return;
    m_bus = bus;
    bus->Add<GameEvents::RewardsClaimed>(*app, [this](const GameEvents::RewardsClaimed& claimed) {
      m_diary += "\n  " + claimed.context.value + " " + claimed.reason.value + " " + claimed.rewardId + ":";
      for (const auto& [id, count] : claimed.wallet.Items())
        m_diary += " " + std::to_string(int(count)) + " " + id;
    });
  }

  void disturb() {
    // Taken first, because a new start needs the time at which the old game stopped.
    const DateTime now = m_disturbedOn = app->clock()->utcNow();
    m_shown.clear();
    switch (m_disturbance) {
      case Disturbance::BuiltAnew:
        app->said.raise("reload");
        EverydayPlayer::frame(5);
        return waitForTown();
      case Disturbance::Away:
        return goAway(2);
      // What is left means a new start from the files, without moving the clock.
      default:
        return startGame(now);
    }
  }

  // ---- Kills

  // What a game that was killed has left, and when.
  struct Left {
    TemporaryFolder folder;
    DateTime when;
    size_t told;  // popups until then
  };

  // Each change of a file is a moment at which it could be killed. Many leave the same to the next start.
  void keepWhatAKillLeaves() {
    // The digest of what matters decides. A state that was met before is not kept again, so many
    // changes of files can end in few states to try.
    if (!m_known.insert(whatCounts()).second) return;
    auto left = std::make_unique<Left>();
    left->when = app->clock()->utcNow();
    left->told = m_told;
    // A database may clear its journal away meanwhile.
    for (int tries = 0;; ++tries) {
      try {
        copyAll(folder, left->folder);
        break;
      } catch (const std::filesystem::filesystem_error&) {
        // Ten attempts in all. If the last one fails too, the error goes on to the caller.
        if (tries == 9) throw;
      }
    }
    m_left.push_back(std::move(left));
  }

  // Neither drafts and reports, nor what the backend is told of how the game is played.
  std::string whatCounts() {
    namespace fs = std::filesystem;
    const fs::path data = folder.path / "mirrowen";
    std::string all;
    std::map<std::string, fs::path> saves;
    // The map goes by file name, so a save found in a later folder replaces one of the same name
    // from an earlier folder.
    for (const char* name : {"Models", "Models/whole", "Providers"}) {
      // With an error code a missing folder counts as empty, where it would otherwise throw.
      std::error_code isMissing;
      for (const auto& entry : fs::directory_iterator(data / name, isMissing)) {
        if (entry.path().extension() == ".dat") saves[entry.path().filename()] = entry.path();
      }
    }
    saves["preferences"] = data / "preferences.json";
    for (const auto& [name, file] : saves) all += name + readFile(file).value_or("");
    // For delivered content the names are enough. The bytes of these files are not compared.
    for (const auto& entry : fs::recursive_directory_iterator(data / "DeliveredContent"))
      all += entry.path().filename();

    // The database is read from a copy, so that the one in use is not touched. Its journal files
    // come along, since the latest changes may be only there.
    const TemporaryFolder copy;
    for (const char* name : {"backend.db", "backend.db-journal", "backend.db-wal"}) {
      if (const auto bytes = readFile(data / name)) replaceFile(copy.path / name, *bytes);
    }
    Database backend(copy.path / "backend.db");
    // Each entry joins its columns into one text. A null would make the whole text null in SQL,
    // hence the ifnull, and hex turns binary content into something that can be joined.
    for (const char* table : {"kind || secret || player from identity",
                              "id || ifnull(deleted, '') || language from player",
                              "player || key || value from playerData",
                              "player || name || hex(content) from file",
                              "link || player from giftLink"}) {
      for (Rows rows = backend.ask(std::string("select ") + table); rows.next();) all += rows.text(0);
    }
    return guidOfPath(all).toString();
  }

  void prepare() {
    std::filesystem::remove_all(net());
    if (std::string_view(doing.name) != "package") publishPackages();
    const Json calendar = Json::parse(*readFile(programPath("Cms") / "schedules.json"));
    for (const auto& [name, dates] : calendar.members()) {
      // All schedules but the scene's own are emptied, so that no other event adds rewards or
      // popups.
      const std::string wanted = name == doing.event ? dates.write() : "{}";
      app->said.raise("title liveOpSchedule:" + name + "=" + wanted);
    }
    // A free present of the day would be taken in one run and not in another.
    app->said.raise("title feature_Store-CatalogDailyOffers=false");
    if (doing.story) {
      Injection::Need<ProgressionManager>().ForceProgressionToAddress(doing.story);
      Injection::Need<PlayerModel>().progression.SetPlayerLevelData({9, {}, {}});
    }
    frame(30);
    // Started anew on the scene's day, with the progress set above, so that the town is built to
    // match both.
    startGame(doing.day);
    settle();
    // The fixed starting point from which owned() counts the energy that was won.
    setValue(CurrencyId::Energy, 100);
    if (doing.prepare) doing.prepare(*this);
    frame(60);
    m_begin = app->clock()->utcNow();
    // The game is closed before its folder is copied, so the copy is a finished state. Its clock
    // time is kept as well, and every run but a killed one begins there.
    game.reset();
    copyAll(folder, m_prepared);
  }

  int steps() const { return m_step; }
  // One for all that leave the same.
  const std::vector<std::unique_ptr<Left>>& kills() const { return m_left; }
  int changes() const { return m_changes; }
  DateTime disturbedOn() const { return m_disturbedOn; }
  const std::string& diary() const { return m_diary; }
  const std::set<std::string>& seen() const { return m_seen; }
  // What they have in the end.
  std::string play(Disturbance disturbance, int at, bool keepsKills = false) {
    // One object plays many runs, so the traces of the last one are cleared here. The kept kills
    // stay, because later runs start from them.
    m_keepsKills = keepsKills;
    m_disturbance = disturbance;
    m_disturbedAt = at;
    m_step = 0;
    m_seen.clear();
    m_diary.clear();
    m_shown.clear();
    game.reset();
    if (disturbance == Disturbance::Killed) {
      // Kills are counted from 1 and come from an earlier run that kept them, so at must lie
      // between 1 and the size of kills().
      const Left& left = *m_left[size_t(at - 1)];
      // What was shown before the kill counts as seen. The game need not show it again after the
      // new start.
      m_seen.insert(m_toldInOrder.begin(), m_toldInOrder.begin() + ptrdiff_t(left.told));
      copyAll(left.folder, folder);
      startGame(m_disturbedOn = left.when);
    } else {
      copyAll(m_prepared, folder);
      startGame(m_begin);
    }
    // Watches the files only while the scene is played and settled. It is let go before the last
    // start, whose changes are not to be kept.
    std::optional<EachChange> kills;
    if (m_keepsKills) kills.emplace([this] { keepWhatAKillLeaves(); });
    // The scene can run up to three times, so it must not buy or claim again what it already has.
    for (int tries = 0; tries < 3; ++tries) {
      if (!doing.answersPopups) settle();
      try {
        m_isPlaying = true;
        doing.play(*this);
        m_isPlaying = false;
        // Other runs are done once the scene comes to its end. After a cut connection the first
        // pass may have achieved nothing, so the kind is set to None, the connection comes back
        // and the scene is played once more. The second pass then finds None and stops.
        if (disturbance != Disturbance::CutOff ||
            std::exchange(m_disturbance, Disturbance::None) == Disturbance::None)
          break;
        app->said.raise("connection online");
        frame(300);
      } catch (const Disturbed&) {
        m_isPlaying = false;
        disturb();
      } catch (const std::exception&) {  // the town waits for the connection
        m_isPlaying = false;
        // Only a cut connection excuses other exceptions. In all other runs they are real
        // failures.
        if (disturbance != Disturbance::CutOff) throw;
        m_disturbance = Disturbance::None;
        app->said.raise("connection online");
        waitForTown();
      }
    }
    settle();
    if (kills) m_changes = kills->count();
    kills.reset();
    // A last start shows what was really saved and not just held in memory. It is moved on to the
    // scene's later date if there is one ahead, but never back in time.
    startGame(std::max(app->clock()->utcNow(), doing.later));
    settle();
    frame(300);
    settle();
    return owned();
  }

 private:
  std::vector<std::unique_ptr<Left>> m_left;
  std::set<std::string> m_known;
  int m_changes = 0;
  std::vector<std::string> m_toldInOrder;
  std::atomic<size_t> m_told = 0;  // a worker may ask
  bool m_keepsKills = false;
  Weak<EventDispatcher> m_bus;
  std::string m_diary;
  std::set<std::string> m_shown, m_seen;
  TemporaryFolder m_prepared;
  DateTime m_begin, m_disturbedOn;
  Disturbance m_disturbance = Disturbance::None;
  bool m_isPlaying = false;
  int m_step = 0, m_disturbedAt = 0;
};

TEST_P(DisturbedTest, GivesWhatAnUndisturbedRunGives) {
  const char* wanted = std::getenv("DISTURBED");
  const int mostMoments = wish("MOMENTS", 6);
  const bool isAll = wanted && std::string_view(wanted) == "all";
  prepare();
  // Keeping kills copies the whole folder again and again, so it is done only when killed runs
  // will follow.
  const std::string expected =
      play(Disturbance::None, 0, isAll || (wanted && std::string_view(wanted).starts_with("killed")));
  // Copies, because each further play() clears the step count, the diary and the popups.
  const int steps = this->steps();
  const std::string diary = this->diary();
  const std::set<std::string> seen = this->seen();
  if (wanted) {
    std::cout << doing.name << ", " << steps << " steps, " << changes() << " changes of files that leave "
              << kills().size() << " states: " << expected << "; saw";
    for (const std::string& popup : seen) std::cout << " " << popup;
    std::cout << std::endl;
  }
  // Without this, a scene that never achieves anything would pass, as nothing equals nothing.
  EXPECT_TRUE(expected.find(doing.gives) != expected.npos) << expected;
  if (!wanted) {
    // By default one disturbance has to do: closing at the step that the scene names, or else a
    // reload halfway. With 7 steps that is step 4.
    EXPECT_EQ(doing.closedAt > 0 ? play(Disturbance::Closed, doing.closedAt)
                                 : play(Disturbance::BuiltAnew, (steps + 1) / 2),
              expected)
        << this->diary();
    return;
  }
  for (size_t i = 1; i < std::size(names); ++i) {
    const int last = Disturbance(i) == Disturbance::Killed ? int(kills().size()) : steps;
    if (!isAll && !std::string_view(wanted).starts_with(names[i])) continue;
    // The number behind the name, 3 in "reload3", picks a single moment and is held to the last
    // one. Without a number atoi gives 0, which means that several are tried.
    const int only = isAll ? 0 : std::min(last, std::atoi(wanted + std::strlen(names[i])));
    const int moments = only > 0 ? 1 : std::min(last, mostMoments);
    for (int moment = 0; moment < moments; ++moment) {
      // Spreads the moments evenly from the first to the last. With 21 steps and 6 moments they
      // are 1, 5, 9, 13, 17 and 21. The max keeps a single moment from dividing by zero.
      const int at = only > 0 ? only : 1 + moment * (last - 1) / std::max(moments - 1, 1);
      const std::string when =
          std::string(names[i]) + " at " + std::to_string(at) + " of " + std::to_string(last);
      const std::string has = play(Disturbance(i), at);
      EXPECT_EQ(has, expected) << when << ", " << toIsoText(disturbedOn()) << this->diary()
                               << "\nUndisturbed:" << diary;
      // Checked one way only: a disturbed run may show more than the undisturbed one, but must not
      // leave anything out.
      for (const std::string& popup : seen)
        EXPECT_TRUE(this->seen().contains(popup)) << when << ", " << popup << " was never seen";
    }
  }
}

using Test = BusyPlayer;
// Copies both values into the returned function, since that is called long after this one has
// ended.
constexpr auto has = [](CurrencyId id, float value) { return [=](Test&) { Test::setValue(id, value); }; };

// The first few are those that were lost most easily.
std::vector<Doing> doingsToTry() {
  const DateTime winter(2027, 1, 20), february(2027, 2, 2);
  // Makes a purchase fit to be played again. For the letter box, fewer than 100 gems mean that it
  // was paid for already, and the next pass leaves it alone.
  const auto once = [](const char* product, auto isBought) {
    return [=](Test& player) {
      if (!isBought()) player.buy(product);
    };
  };
  std::vector<Doing> doings = {
      {"letter", winter, "6.1", &Test::writeLetter, &Test::readLetter, "535 gems", february, "paperLanterns"},
      {"link", winter, "2.2", {}, &Test::openLink, "45 gems"},
      {"task", winter, "2.2", has(CurrencyId::Coins, 1000), &Test::doTask, "day 2.3"},
      {.name = "question",
       .day = winter,
       .story = "2.2",
       .prepare = &Test::writeQuestion,
       .play = &Test::answerQuestion,
       .gives = "38 gems",
       .answersPopups = true},
      {.name = "pass",
       .day = {2027, 2, 3},
       .story = "7.1",
       .prepare = &Test::playEvent,
       .play = &Test::buyPass,
       .gives = "a pass",
       .event = "paperLanterns",
       .closedAt = 4},
      {"support", winter, "6.1", {}, &Test::askSupport, "535 gems", february, "paperLanterns"},
      {"payment", winter, "2.2", {}, once("handfulOfGems", [] { return Test::gems() > 40; }), "85 gems"},
      {"level",
       winter,
       "2.2",
       [](Test&) { Test::setValue(CurrencyId::Experience, float(Test::level().experience() - 1)); },
       &Test::riseALevel,
       "level 11"},
      {"pack", winter, "4.1", [](Test&) { GivePack("treasure"); }, &Test::openPack, "6 cards"},
      {"ad", winter, "2.2", {}, &Test::watchAd, "20 more energy"},
      {"refill", winter, "2.2", has(CurrencyId::Gems, 100), &Test::refillEnergy, "100 more energy"},
      {"quests",
       winter,
       "6.1",
       [](Test& player) {
         player.startGame(player.doing.day);  // they are there once the town knows the player's level
         player.frame(60);
         for (const Ref<Quest>& quest : Injection::Need<DailyQuestManager>().quests())
           quest->AddProgress(quest->target());
       },
       &Test::claimQuests,
       "4 quests"},
      {"secondDevice",
       winter,
       "6.1",
       [](Test& player) {
         Test::setValue(CurrencyId::Gems, 77);
         player.changeDevice();
       },
       &Test::fetchProgress,
       "77 gems"},
      {"rivalDevice",
       winter,
       "6.1",
       [](Test& player) {
         Test::setValue(CurrencyId::Gems, 77);
         player.changeDevice();
         // The second device gets progress of its own before the first one's is fetched, so the
         // player has two states to choose from. The 77 gems mark the one from the first device.
         Injection::Need<PlayerModel>().progression.SetPlayerLevelData({8, {}, {}});
         player.frame(60);
       },
       &Test::fetchProgress,
       "77 gems"},
      {"deletion", winter, "2.2", {}, &Test::deleteAccount, "level 1,"},
      {"order", winter, "2.2", &Test::prepareOrder, &Test::serveOrder, "coins"},
      {"slot", winter, "2.2", has(CurrencyId::Gems, 100), &Test::buySlot, "slots"},
      {"decoration",
       winter,
       "2.2",
       has(CurrencyId::Gems, 100),
       once("goldenLetterBox", [] { return Test::gems() < 100; }),
       "1 decorations"},
      {"album", winter, "4.1", &Test::fillRoom, &Test::openPack, "cards"},
      {"tips",
       winter,
       "6.1",
       [](Test&) { Injection::Need<TipJarManager>().DebugSetTips(60); },
       once("saucepan", [] { return Test::gems() > 60; }),
       "185 gems"},
      {"language", winter, "2.2", {}, &Test::chooseLanguage, ", ja,"},
      {"pages", winter, "2.2", {}, &Test::visitPages, "45 gems"},
      {"content", winter, "2.2", {}, &Test::getContent, "content 99.0"},
      {"package", winter, "11.1", {}, &Test::goUpTheHill, "day 12.1"},
      {"chest", winter, "2.2", &Test::getChest, &Test::openChest, "things"},
      {.name = "lesson",
       .day = winter,
       .play = &Test::learn,
       .gives = "the first lessons",
       .hasLessons = true},
      {"ranking",
       {2027, 1, 21},
       "8.1",
       &Test::winRanking,
       &Test::seeItsEnd,
       "rank 1",
       {2027, 1, 24},
       "longQueue"},
      {"tokens",
       {2027, 2, 23},
       "6.1",
       [](Test& player) {
         player.playEvent();
         Test::setValue(CurrencyId::LiveOpArcadePoints, 500);
       },
       [](Test& player) {
         // The limits keep either thing from being bought twice. With 500 tokens the first is
         // bought, and the second follows only while more than 379 are left, so a repeated pass
         // goes on where the last one stopped.
         if (Test::valueOf(CurrencyId::LiveOpArcadePoints) > 499) player.buy("fairGems");
         if (Test::valueOf(CurrencyId::LiveOpArcadePoints) > 379) player.buy("fairCarouselSeat");
       },
       "1 decorations",
       {},
       "toyFair"},
  };
  // How each event ends.
  struct Event {
    const char* name;
    DateTime begin;
    int days;
    const char* story = "9.1";
  };
  const Event events[] = {{"toyWorkshop", {2027, 2, 16}, 5},
                          {"toyWorkshopRanks", {2027, 1, 19}, 5},
                          {"island", {2027, 2, 2}, 5},
                          {"biscuitTin", {2027, 2, 9}, 3, "10.1"},
                          {"stallOpposite", {2027, 2, 12}, 2, "11.1"},
                          {"gift", {2027, 1, 31}, 1},
                          {"lanternNight", {2027, 1, 25}, 6},
                          {"toyFair", {2027, 2, 22}, 6},
                          {"lanternSeason", {2027, 4, 26}, 14},
                          {"paperLanterns", {2027, 2, 1}, 14},
                          {"boatLanterns", {2027, 3, 1}, 14},
                          {"turnipLanterns", {2027, 3, 29}, 14},
                          {"criticsDinner", {2027, 1, 20}, 7, "15"},
                          {"criticsVisit", {2027, 1, 27}, 7, "15"}};
  for (const Event& event : events) {
    // Events promise no certain gift. The empty text is found in any result, so only the
    // comparison with the undisturbed run counts. The last start comes no earlier than the event's
    // end: a begin on 16 February and 5 days give 21 February.
    doings.push_back({event.name,
                      event.begin,
                      event.story,
                      &Test::playEvent,
                      &Test::seeItsEnd,
                      "",
                      event.begin + TimeSpan::fromDays(event.days),
                      event.name});
  }
  // Without a wish only the first five scenes remain, so their place in the list decides what an
  // ordinary run tries.
  if (!std::getenv("DISTURBED")) doings.resize(5);
  return doings;
}
// Scenes are named in the filter by their own names, which therefore have to be unique and made of
// letters and digits.
INSTANTIATE_TEST_SUITE_P(Players, DisturbedTest, testing::ValuesIn(doingsToTry()), [](const auto& doing) {
  return std::string(doing.param.name);
});

}  // namespace
}  // namespace mirrowen
