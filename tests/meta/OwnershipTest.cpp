/*
 * Plays random visits on three phones against one backend database and compares what game and
 * database hold with a ledger. Before a visit, a fate may change a phone's files or the stored
 * copies. start() then checks that the phone opened a game and an account which the ledger allows,
 * and the steps play, sign in or out, kill or delete. Waiting goes through pass(), which answers
 * popups and runs check() at each moment. For two phones at once the process forks, and both
 * halves hand a turn back and forth over a socket.
 */
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <random>
#include <set>
#include <span>
#include <sstream>

#include "engine/Database.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveAtStart.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"
#include "services/ModelFile.h"
#include "support/ConsoleRecorder.h"
#include "support/PlayedGame.h"
#include "support/Wish.h"
#include "ui/popups/DefaultErrorPopup.h"

namespace mirrowen {
namespace {

// Phones that are played, signed in and out, lost, killed, copied and restored in any order, some of them at
// the same time, and a ledger of whose game lies where. A game is what was done in it, deed after deed. The
// coins tell the last one, so they tell games apart.
//
//   SEED=5 VISITS=100 ./test --gtest_filter='OwnershipTest.*'
class OwnershipTest : public testing::Test {
 protected:
  using Game = std::vector<int>;
  // What the ledger expects of a phone; its real files lie in the folder of the same name. A visit
  // adds each state it sees to games, and a proper leave() or the next start() narrows them to
  // one.
  struct Phone {
    std::string name;
    std::set<Game> games = {};            // it has one of these
    std::set<std::string> accounts = {};  // and plays in one of these; none before the first start
    std::string home = {};                // the account that its game belongs to
  };

  // From 0 to of - 1, so chance(6) == 0 is one in six. The argument must not be 0. The test's own
  // choices are drawn here, which lets a seed repeat them.
  int chance(int of) { return int(random() % uint32_t(of)); }
  // Phones that are played at the same time write into one diary.
  void say(const std::string& what) {
    // Opened, appended to and closed for each entry, so nothing waits in a buffer when the process
    // forks or is left by _exit. The second phone's entries are indented.
    std::ofstream(folder.path / "diary", std::ios::app)
        << std::string(isSecond ? "\t\t\t" : "") + what + "\n";
  }

  // Deeds are stored as completed tutorials with the number as id, see play(), so a saved game
  // carries its whole history.
  static Game gameOf(const PlayerModel& player) {
    Game game;
    for (const CmsId& deed : player.tutorial.saved().m_seenTutorialIdentifiers)
      game.push_back(std::stoi(deed.m_Id));
    return game;
  }
  static std::string nameOf(const Game& game) { return std::to_string(game.empty() ? 0 : game.back()); }
  // Whether before is the beginning of game: {1, 2, 5} goes on from {1, 2}, but {1, 5} does not. A
  // game goes on from itself, and every game from the empty one.
  static bool goesOn(const Game& game, const Game& before) {
    return game.size() >= before.size() && std::ranges::equal(before, std::span(game).first(before.size()));
  }
  // Some deeds bring a level, some two.
  static int levelOf(const Game& game) {
    // Deeds 3, 7 and 8 make level 4: one to begin with, one for 3, two for 7 and none for 8. A
    // multiple of both, such as 21, brings two.
    int level = 1;
    for (const int deed : game) level += deed % 7 == 0 ? 2 : deed % 3 == 0;
    return level;
  }
  // By the player's own choice, on whatever phone.
  std::filesystem::path givenUp(const std::string& name) { return folder.path / ("given up " + name); }
  // The mark is a file and not a member, so that a choice made in one process is known in the
  // other.
  bool isGivenUp(const Game& game) { return std::filesystem::exists(givenUp(nameOf(game))); }
  // Such a game takes the place of another one of its account without a question.
  static bool isBetter(const Game& game, const Game& than) { return levelOf(game) >= levelOf(than) + 2; }

  std::map<std::string, Game> copies() {
    std::map<std::string, Game> copies;
    // Reads the database itself and not what the game says of it. A damaged copy is left out, so
    // its account is missing from the map as if it had none.
    Database database(folder.path / "backend.db");
    Rows rows =
        database.ask("select player, content from file where name = 'Player.dat' and content <> 'damaged'");
    while (rows.next()) {
      const auto copy = make<PlayerModel>();
      copy->Initialize();
      copy->LoadFromDto(*ModelFile::read(*copy, rows.text(1)));
      copies[rows.text(0)] = gameOf(*copy);
    }
    return copies;
  }
  std::string account() { return game->backend->loggedInUser()->masterAccountId; }
  // What the game believes; isTied() asks the database for an identity other than the device's.
  // The two should agree whenever nothing is under way.
  bool saysTied() { return game->identity().state == IdentityLinkageState::IdentityLinked; }
  bool isTied() {
    Database database(folder.path / "backend.db");
    return database.ask("select * from identity where kind <> 'Device' and player = ?", account()).next();
  }

  void start(Phone& started) {
    phone = &started;
    // Each phone has a folder of its own, but the database is the same for all of them.
    game = std::make_unique<PlayedGame>(folder.path / phone->name, folder.path / "backend.db", "");
    atStart = make<CloudSaveAtStart>();
    if (!game->backend->loggedInUser()) {
      say("  its account was deleted");
      // Tries until there is an account, with the clock nine hours further before each attempt.
      for (; !game->backend->loggedInUser(); game->signIn())
        game->services.clock->advance(TimeSpan::fromHours(9));
      game->openTown();
    }
    here = gameOf(game->player());
    say(phone->name + " plays " + nameOf(here) + " in " + account());
    // A phone without a past has to begin with an empty game, any other with one that the ledger
    // knows for it.
    EXPECT_TRUE(phone->games.empty() ? here.empty() : phone->games.contains(here)) << "another game";
    // A brand-new account is fine for any phone. One that was seen before must be among this
    // phone's own.
    const bool isKnown = !accounts.insert(account()).second;
    EXPECT_TRUE(!isKnown || phone->accounts.contains(account())) << "somebody else's account";
    EXPECT_EQ(saysTied(), isTied());
    phone->games = {here};
    phone->accounts = {account()};
    if (phone->home.empty()) phone->home = account();  // whether or not a copy arrives there
    // Taken before the town is entered, so that check() below also judges what entering does to
    // the copies.
    known = copies();
    enterTown();
    check();
  }
  void enterTown() {
    game->models->cloud().enableCloudSaving = false;
    const Async<bool> resolving = atStart->Resolve();
    // Resolve may be waiting for an answer to a popup, so answer() has to run between the frames.
    for (int i = 0; i < 100 && !resolving.done(); ++i) {
      game->frames(3);
      answer();
    }
    ASSERT_TRUE(resolving.done());
    // True means that the game was rebuilt, and all of this begins again with the new one. The
    // flag is cleared here, or pass() would enter a second time.
    if (resolving.value()) {
      game->frames(3);
      ASSERT_TRUE(std::exchange(game->wasRebuilt, false));
      return enterTown();
    }
    (entry = make<CloudSaveOnEntryTask>())->Enter();
  }

  template <class T>
  T* shown() {
    // A popup that is still opening or already closing doesn't count, so no button is pressed too
    // early or twice.
    T* popup = game->open<T>();
    return popup && popup->state() == UiShowHideState::Shown ? popup : nullptr;
  }
  void answer() {
    if (auto* error = shown<DefaultErrorPopup>()) error->Close();
    if (auto* success = shown<IdentityProviderSignOutPopup>()) success->Close();
    if (auto* question = shown<CloudSaveForceSocialOverwriteConfirmationPopup>()) question->OnConfirmClick();
    auto* question = shown<CloudSaveConflictResolutionPopup>();
    if (!question) return;
    // The coins are the number of the last deed, so these texts are names as nameOf() gives them.
    const std::string mine = question->m_localCoinsText->m_text, other = question->m_cloudCoinsText->m_text;
    const bool isMine = chance(2);
    say("    " + mine + " here or " + other + " there? " + (isMine ? mine : other));
    // It may have been played on since the question was written.
    std::ofstream(givenUp(isMine ? other : nameOf(gameOf(game->player()))));
    // Noted before the click, like the mark above, because the click can already replace the game
    // or the copy, and check() must find the choice in the ledger.
    phone->home = account();
    isMine ? question->OnUseLocalDataClick() : question->OnUseCloudDataClick();
  }
  void pass(int moments, bool hasBadLine = false) {
    // Hides the member of the same name: here it is the state of the connection, there the socket
    // to the other phone.
    auto& line = game->backend->client().connection.state;
    for (; moments > 0; --moments) {
      // One moment in six the connection changes over. The line after the loop brings it back, so
      // a bad line ends with its pass.
      if (hasBadLine && chance(6) == 0) {
        line = line == BackendConnection::State::Online ? BackendConnection::State::Offline
                                                        : BackendConnection::State::Online;
      }
      game->wait(0.3);
      game->frames(3);
      answer();
      // After a rebuild the new game has not entered the town yet, and check() should see it once
      // it has.
      if (std::exchange(game->wasRebuilt, false)) enterTown();
      check();
      letOtherPlay();
    }
    line = BackendConnection::State::Online;
  }
  void check() {
    Database database(folder.path / "backend.db");
    // Signing in may lead into whatever account the member's identity belongs to, so that one is
    // allowed before account() is tested below.
    Rows owners = database.ask("select player from identity join socialAccount on secret = id where name = ?",
                               signingIn);
    while (owners.next()) phone->accounts.insert(owners.text(0));
    const auto now = copies();
    for (const auto& [owner, copy] : now) {
      // An owner not seen before gets an empty game here, from which every copy goes on.
      const Game& before = known[owner];
      // Three excuses for a changed copy: it continues the old one, the player gave the old one
      // up, or it is two levels better and comes from a phone whose game belongs to this account.
      EXPECT_TRUE(goesOn(copy, before) || isGivenUp(before) ||
                  (isBetter(copy, before) && phone->home == owner))
          << nameOf(before) << " of " << owner << " was replaced unasked by " << nameOf(copy);
    }
    known = now;
    const Game before = std::exchange(here, gameOf(game->player()));
    // The same for the game on the phone, except that during a sign-in a better one may also come
    // from an account that isn't its home.
    EXPECT_TRUE(goesOn(here, before) || isGivenUp(before) ||
                (isBetter(here, before) && (phone->home == account() || !signingIn.empty())))
        << nameOf(before) << " gave way unasked to " << nameOf(here);
    // Each state seen is kept, since a kill may leave any of them on the phone.
    phone->games.insert(here);
    EXPECT_TRUE(phone->accounts.contains(account())) << account();
    // The game continues the copy of the account it is in, so from now on it belongs there.
    if (now.contains(account()) && goesOn(here, now.at(account()))) phone->home = account();
  }

  void play() {
    // The counter runs on across all phones, so no two deeds share a number and a last deed is
    // enough to name a game.
    here.push_back(++deed);
    say("  does " + nameOf(here));
    game->player().tutorial.SetTutorialCompleted(CmsId(nameOf(here), {}));
    // Level and coins follow from the deeds. The coins are what the question about a conflict
    // shows.
    game->reach(levelOf(here), float(deed));
    phone->games.insert(here);
  }
  void signIn(const std::string& member, bool hasBadLine) {
    const bool isLimited = chance(4) == 0;
    say("  signs in as " + member + (isLimited ? ", limited" : "") + (hasBadLine ? ", with a bad line" : ""));
    auto* network = game->services.manager->GetProvider<ProviderSocialNetwork>();
    // The network keeps its member until logged out, so another one can only come in after that.
    if (network->member != member) network->GetService<IAuthenticationService>()->Logout();
    network->member = member;
    (void)Injection::Get<CloudSaveManager>()->SocialSignIn(!isLimited);
    // Lets check() allow the member's account and a better game from it, until it is cleared after
    // the pass.
    signingIn = member;
    pass(25, hasBadLine);
    signingIn.clear();
  }
  // With a connection, and time for all that is under way.
  void leave() {
    // The first pass ends what the steps began, the second gives the save made on pausing time to
    // arrive.
    pass(15);
    game->models->OnApplicationPause();
    pass(15);
    // Nothing is open any more: the next start has to find exactly this game in this account.
    phone->games = {here};
    phone->accounts = {account()};
    // A second phone in the same account may have saved since, so this holds only for one that is
    // alone.
    if (!hasCompany) EXPECT_EQ(copies()[account()], here) << "not in the cloud";
    if (chance(6) == 0) leaveAsBefore();
    game.reset();
  }
  // Older versions signed in by an id of the account's, and sometimes failed to tie their own to it.
  void leaveAsBefore() {
    say("  leaves as older versions did");
    ServiceFrameworkStorage& storage = game->services.manager->storage();
    ProviderStorage &device = storage.GetStorage("Device"), &backend = storage.GetStorage("Backend");
    // The id moves to the backend's storage and the device's gets a random one. The ledger stays
    // as it is, so the next start must still reach the same account.
    backend.Set(StorageKeys::DeviceId, device.GetString(StorageKeys::DeviceId));
    device.Set(StorageKeys::DeviceId, Guid::unique().toString());
    backend.Save();
    device.Save();
  }
  void kill() {
    say("  is killed");
    game->services.finishWork();
    // The files are copied while the game still runs and put back after it is gone, which undoes
    // whatever it writes on its way out. The ledger keeps several games, because it is open which
    // of them had been saved.
    copy(phone->name, phone->name + " killed");
    game.reset();
    copy(phone->name + " killed", phone->name);
  }
  // Of the ledger only the name is left, so the next start must bring an empty game. The account
  // stays in accounts, and getting back into it would count as somebody else's.
  void deleteAccount() {
    say("  deletes the account");
    ConfirmAccountDeletion();
    game->frames();
    game->open<DeleteAccountPopup>()->OnConfirmDeleteClicked();
    game->frames();
    *phone = {phone->name};
    game.reset();
  }
  void copy(const std::string& from, const std::string& to) {
    // The target goes first, or files that the source lacks would survive in it.
    std::filesystem::remove_all(folder.path / to);
    std::filesystem::copy(folder.path / from, folder.path / to, std::filesystem::copy_options::recursive);
  }

  // Between two visits.
  void meetFate(Phone& phone) {
    // Creates an empty backup at the first visit. So backups has at least one entry when chance()
    // is given its size below.
    Phone& yesterday = backups[phone.name];
    // 0 installs anew, 1 and 2 restore, 3 and 4 back up, 5 damages, 6 writes as newer. The other
    // seven, half of all, change nothing.
    const int fate = chance(14);
    if (fate == 0) {
      say(phone.name + " is installed anew");
      std::filesystem::remove_all(folder.path / phone.name);
      phone = {phone.name};
    } else if (fate < 3) {
      // Any phone's backup will do, so two phones can end up with the same game and account.
      const Phone& source = std::next(backups.begin(), chance(int(backups.size())))->second;
      // No games means that nothing has been backed up yet, and there is no folder to copy.
      if (source.games.empty()) return;
      say(phone.name + " gets what " + source.name + " had yesterday");
      copy(source.name + " yesterday", phone.name);
      phone = {phone.name, source.games, source.accounts, source.home};
    } else if (fate < 5 && !phone.games.empty()) {
      say(phone.name + " is copied");
      copy(phone.name, phone.name + " yesterday");
      yesterday = phone;
    } else if (fate == 5 && !phone.accounts.empty()) {
      say("the copy of " + *phone.accounts.begin() + " is damaged");
      Database(folder.path / "backend.db")
          .run("update file set content = 'damaged' where name = 'Player.dat' and player = ?",
               *phone.accounts.begin());
    } else if (fate == 6 && !accounts.empty()) {
      say("a newer version has saved the copies");
      writeAsNewer();
    }
  }
  void writeAsNewer() {
    Database database(folder.path / "backend.db");
    Rows rows =
        database.ask("select player, content from file where name = 'Player.dat' and content <> 'damaged'");
    // All rows are read before the first update, so the query isn't walked while its table
    // changes.
    std::map<std::string, std::string> copies;
    while (rows.next()) copies[rows.text(0)] = rows.text(1);
    for (const auto& [player, bytes] : copies) {
      const Ref<VeskVersionWrapper> copy = ModelFile::read(*make<PlayerModel>(), bytes);
      // Only the version is raised; the deeds inside stay the same, and copies() goes on reading
      // them.
      copy->m_version = "99.0.0";
      const std::vector<uint8_t> written = copy->ToBuffer();
      database.run("update file set content = ? where name = 'Player.dat' and player = ?",
                   Blob{{reinterpret_cast<const char*>(written.data()), written.size()}},
                   player);
    }
  }
  void visit(Phone& phone) {
    start(phone);
    for (int steps = 1 + chance(4); steps > 0 && !HasFailure(); --steps) {
      play();
      pass(chance(5));
      const bool hasBadLine = chance(2);
      // 0 deletes, 1 and 2 kill, 3 and 4 let time pass. From 5 on an untied phone signs in as P, Q
      // or R; a tied one signs out up to 8 and otherwise just plays. Deleting and killing end the
      // game themselves, so they return without leave().
      const int what = chance(14);
      if (what == 0) return deleteAccount();
      if (what < 3) return kill();
      if (what < 5) {
        pass(10, hasBadLine);
      } else if (!saysTied()) {
        signIn(std::string(1, char('P' + chance(3))), hasBadLine);
      } else if (what < 9) {
        say("  signs out");
        (void)Injection::Get<CloudSaveManager>()->UnlinkIdentity();
        pass(10, hasBadLine);
        // With a bad line the answer may not have arrived, and in company the other phone may have
        // changed the tie.
        if (!hasBadLine && !hasCompany) EXPECT_EQ(saysTied(), isTied());
      }
    }
    leave();
  }

  // ---- Two phones at the same time: two processes that play by turns

  bool isShared() const { return line >= 0; }
  void letOtherPlay() {
    if (!isShared()) return;
    char turn = 0;
    // Gives the turn away with one byte and sleeps until one comes back. If the other has closed
    // its end, this one plays on alone; MSG_NOSIGNAL keeps the failed send from ending the
    // process.
    if (send(line, &turn, 1, MSG_NOSIGNAL) != 1 || recv(line, &turn, 1, 0) != 1) stopSharing();
    // What the other did to the copies in its turn is not this phone's doing, so check() must not
    // compare with the state before it.
    known = copies();
  }
  void stopSharing() { close(std::exchange(line, -1)); }

  void visitBoth(Phone& first, Phone& second) {
    say("-- both at once");
    int ends[2];
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    // Output still in a buffer would be copied by the fork and printed twice.
    std::fflush(nullptr);
    // From here each process has its own ledger and its own copy of the random numbers. They share
    // the folder with the database, the marks and the diary.
    const pid_t other = fork();
    hasCompany = true;
    isSecond = other == 0;
    line = ends[isSecond];
    // Each keeps one end only. Otherwise the socket would stay open after the other is done, and
    // recv would wait for ever.
    close(ends[!isSecond]);
    if (isSecond) {
      char turn = 0;
      (void)recv(line, &turn, 1, 0);
      // A visit plays four deeds at most, so a hundred keeps the two apart: after deed 10 one goes
      // on with 11, the other with 111.
      deed += 100;
      visit(second);
      remember(second);
      // Leaves without destructors or the remaining tests; the folder is still in use by the first
      // process. Failures travel in the exit status.
      _exit(HasFailure());
    }
    visit(first);
    // Must come before waitpid: the second would go on waiting for its turn, and the first for its
    // end.
    if (isShared()) stopSharing();
    hasCompany = false;
    int status = 0;
    waitpid(other, &status, 0);
    EXPECT_EQ(status, 0);
    // Past all numbers that the second process has used, which this counter knows nothing of.
    deed += 200;
    recall(second);
  }
  // The second ledger ends with its process, so it goes into a file: home, number of accounts, the
  // accounts, then one line of deeds for each game.
  void remember(const Phone& phone) {
    std::ofstream file(folder.path / "second phone");
    file << phone.home << "\n" << phone.accounts.size() << "\n";
    for (const std::string& account : phone.accounts) file << account << "\n";
    for (const Game& game : phone.games) {
      for (const int deed : game) file << deed << " ";
      file << "\n";
    }
  }
  void recall(Phone& phone) {
    phone = {phone.name};
    std::ifstream file(folder.path / "second phone");
    std::string text;
    std::getline(file, phone.home);
    std::getline(file, text);
    for (int count = std::stoi(text); count > 0 && std::getline(file, text); --count)
      phone.accounts.insert(text);
    // Games need no count, they fill the rest of the file. A blank line is a game without deeds.
    while (std::getline(file, text)) {
      std::istringstream deeds(text);
      phone.games.emplace(std::istream_iterator<int>(deeds), std::istream_iterator<int>());
    }
  }

  ConsoleRecorder console;
  TemporaryFolder folder;
  std::mt19937 random;
  int deed = 0;
  std::map<std::string, Phone> backups;
  std::map<std::string, Game> known;  // copies, by account
  std::set<std::string> accounts;
  Phone* phone = nullptr;
  Game here;
  std::unique_ptr<PlayedGame> game;
  Ref<CloudSaveAtStart> atStart;
  Ref<CloudSaveOnEntryTask> entry;
  std::string signingIn;  // who
  bool isSecond = false, hasCompany = false;
  int line = -1;  // to the other phone that is played now
};

TEST_F(OwnershipTest, NobodyGetsIntoAnothersAccountOrLosesAGame) {
  // Without SEED it is the same walk each time, eight visits long unless VISITS says otherwise.
  random.seed(uint32_t(wish("SEED", 1)));
  Phone phones[] = {{"mine"}, {"yours"}, {"hers"}};
  for (int visits = wish("VISITS", 8); visits > 0 && !HasFailure(); --visits) {
    const int first = chance(3);
    meetFate(phones[first]);
    // The chance is drawn before ALONE is looked at, so setting it doesn't shift the random
    // numbers here.
    if (chance(4) == 0 && wish("ALONE", 0) == 0) {
      visitBoth(phones[first], phones[(first + 1) % 3]);
    } else {
      visit(phones[first]);
    }
  }
  // The diary is printed only on failure, as the way that led there.
  if (HasFailure()) ADD_FAILURE() << engine::readFile(folder.path / "diary").value_or("");
}

}  // namespace
}  // namespace mirrowen
