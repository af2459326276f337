#include <gtest/gtest.h>

#include <random>
#include <set>

#include "engine/Database.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveAtStart.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"
#include "services/ModelFile.h"
#include "support/ConsoleRecorder.h"
#include "support/PlayedGame.h"
#include "ui/popups/DefaultErrorPopup.h"

namespace mirrowen {
namespace {

// Phones that are played, signed in and out, lost, killed and restored in any order, and a ledger of whose
// game lies where. A game is what was done in it. Each deed is done once, and the coins tell the last one: so
// they tell games apart.
class OwnershipTest : public testing::Test {
 protected:
  using Game = std::set<int>;
  struct Phone {
    std::string name, id = {};
    std::set<Game> games = {};            // it has one of these
    std::set<std::string> accounts = {};  // and plays in one of these; none before the first start
  };

  int chance(int of) { return int(random() % uint32_t(of)); }
  void say(const std::string& what) { story += what + "\n"; }

  static Game gameOf(const PlayerModel& player) {
    Game game;
    for (int i = 1; i <= 200; ++i) {
      if (player.tutorial.IsTutorialCompleted(CmsId(std::to_string(i), {}))) game.insert(i);
    }
    return game;
  }
  // What the backend has.
  std::string ask(const char* question, const std::string& value) {
    Database database(folder.path / "backend.db");
    Rows answer = database.ask(question, value);
    return answer.next() ? answer.text(0) : std::string();
  }
  std::map<std::string, Game> copies() {
    std::map<std::string, Game> copies;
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
  bool saysTied() { return game->identity().state == IdentityLinkageState::IdentityLinked; }
  bool isTied() {
    return !ask("select player from identity where kind <> 'Device' and player = ?", account()).empty();
  }

  void start(Phone& started) {
    phone = &started;
    game = std::make_unique<PlayedGame>(folder.path / phone->name, folder.path / "backend.db", "");
    atStart = make<CloudSaveAtStart>();
    if (!game->backend->loggedInUser()) {
      say("  its account was deleted");
      game->services.clock->advance(TimeSpan::fromHours(9 * ++deletions));
      game->services.finish(
          IServiceManager::Find<IAuthenticationService>()->Login({AuthenticationMethod::Default, true}));
      game->openTown();
    }
    phone->id = game->services.manager->storage().GetStorage("Device").GetString(StorageKeys::DeviceId);
    const Game here = gameOf(game->player());
    say(phone->name + " plays " + std::to_string(here.empty() ? 0 : *here.rbegin()) + " in " + account());
    EXPECT_TRUE(phone->games.empty() ? here.empty() : phone->games.contains(here)) << "another game";
    const bool isKnown = !accounts.insert(account()).second;
    EXPECT_TRUE(!isKnown || phone->accounts.contains(account())) << "somebody else's account";
    EXPECT_EQ(saysTied(), isTied());
    phone->games = {here};
    phone->accounts = {account()};
    known = copies();
    enterTown();
  }
  void enterTown() {
    game->models->cloud().enableCloudSaving = false;
    const Async<bool> resolving = atStart->Resolve();
    for (int i = 0; i < 100 && !resolving.done(); ++i) {
      game->frames(3);
      answer();
    }
    ASSERT_TRUE(resolving.done());
    if (!resolving.value()) (entry = make<CloudSaveOnEntryTask>())->Enter();
  }

  template <class T>
  T* shown() {
    T* popup = game->open<T>();
    return popup && popup->state() == UiShowHideState::Shown ? popup : nullptr;
  }
  void answer() {
    if (auto* error = shown<DefaultErrorPopup>()) error->Close();
    if (auto* success = shown<IdentityProviderSignOutPopup>()) success->Close();
    if (auto* question = shown<CloudSaveForceSocialOverwriteConfirmationPopup>()) question->OnConfirmClick();
    auto* question = shown<CloudSaveConflictResolutionPopup>();
    if (!question) return;
    const std::string here = question->m_localCoinsText->m_text, there = question->m_cloudCoinsText->m_text;
    const bool isHere = chance(2);
    say("    " + here + " here or " + there + " there? " + (isHere ? here : there));
    givenUp.insert(std::stoi(isHere ? there : here));
    isHere ? question->OnUseLocalDataClick() : question->OnUseCloudDataClick();
  }
  void pass(int moments, bool hasBadLine = false) {
    auto& line = game->backend->client().connection.state;
    for (; moments > 0; --moments) {
      if (hasBadLine && chance(6) == 0) {
        line = line == BackendConnection::State::Online ? BackendConnection::State::Offline
                                                        : BackendConnection::State::Online;
      }
      game->wait(0.3);
      game->frames(3);
      answer();
      if (std::exchange(game->wasRebuilt, false)) enterTown();
      check();
    }
    line = BackendConnection::State::Online;
  }
  void check() {
    const auto now = copies();
    for (const auto& [owner, copy] : now) {
      const Game& before = known[owner];
      EXPECT_TRUE(std::ranges::includes(copy, before) || givenUp.contains(*before.rbegin()))
          << *before.rbegin() << " of " << owner << " was replaced unasked";
    }
    known = now;
    phone->games.insert(gameOf(game->player()));
    EXPECT_TRUE(phone->accounts.contains(account())) << account();
  }

  void play() {
    say("  does " + std::to_string(++deed));
    game->player().tutorial.SetTutorialCompleted(CmsId(std::to_string(deed), {}));
    game->reach(1, float(deed));
  }
  void signIn(const std::string& member, bool hasBadLine) {
    say("  signs in as " + member + (hasBadLine ? " with a bad line" : ""));
    auto* network = game->services.manager->GetProvider<ProviderSocialNetwork>();
    if (network->member != member) network->GetService<IAuthenticationService>()->Logout();
    network->member = member;
    phone->accounts.insert(
        ask("select player from identity join socialAccount on secret = id where name = ?", member));
    (void)Injection::Get<CloudSaveManager>()->SocialSignIn(true);
    pass(25, hasBadLine);
  }
  // With a connection, and time for all that is under way.
  void leave() {
    pass(15);
    game->models->OnApplicationPause();
    pass(15);
    phone->games = {gameOf(game->player())};
    EXPECT_EQ(copies()[account()], *phone->games.begin()) << "not in the cloud";
    game.reset();
  }
  void kill() {
    say("  is killed");
    game->services.finishWork();
    copy(phone->name, "killed");
    game.reset();
    copy("killed", phone->name);
  }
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
    std::filesystem::remove_all(folder.path / to);
    std::filesystem::copy(folder.path / from, folder.path / to, std::filesystem::copy_options::recursive);
  }

  // Between two visits.
  void meetFate(Phone& phone) {
    Phone& yesterday = backups[phone.name];
    const int fate = chance(12);
    if (fate == 0) {
      say(phone.name + " is installed anew");
      std::filesystem::remove_all(folder.path / phone.name);
      phone = {phone.name};
    } else if (fate == 1 && !yesterday.id.empty()) {
      say(phone.name + " is restored");
      copy(phone.name + " yesterday", phone.name);
      // Where it has gone since, the backend knows.
      if (yesterday.id == phone.id) yesterday.accounts = phone.accounts;
      phone = yesterday;
    } else if (fate == 2 && !phone.id.empty()) {
      say(phone.name + " is copied");
      copy(phone.name, phone.name + " yesterday");
      yesterday = phone;
    } else if (fate == 3 && !phone.accounts.empty()) {
      say("the copy of " + *phone.accounts.begin() + " is damaged");
      Database(folder.path / "backend.db")
          .run("update file set content = 'damaged' where name = 'Player.dat' and player = ?",
               *phone.accounts.begin());
    }
  }
  void visit(Phone& phone) {
    meetFate(phone);
    start(phone);
    for (int steps = 1 + chance(4); steps > 0 && !HasFailure(); --steps) {
      play();
      pass(chance(5));
      const bool hasBadLine = chance(2);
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
      }
    }
    leave();
  }

  ConsoleRecorder console;
  TemporaryFolder folder;
  std::mt19937 random;
  std::string story;
  int deed = 0, deletions = 0;
  std::map<std::string, Phone> backups;
  std::map<std::string, Game> known;  // copies, by account
  std::set<int> givenUp;              // the last deeds of games
  std::set<std::string> accounts;
  Phone* phone = nullptr;
  std::unique_ptr<PlayedGame> game;
  Ref<CloudSaveAtStart> atStart;
  Ref<CloudSaveOnEntryTask> entry;
};

TEST_F(OwnershipTest, NobodyGetsIntoAnothersAccountOrLosesAGame) {
  random.seed(getenv("SEED") ? std::stoul(getenv("SEED")) : 1);
  Phone phones[] = {{"mine"}, {"yours"}, {"hers"}};
  for (int visits = 0; visits < 15 && !HasFailure(); ++visits) visit(phones[chance(3)]);
  if (HasFailure()) ADD_FAILURE() << story;
}

}  // namespace
}  // namespace mirrowen
