/*
 * Runs sign-in, account deletion and server time against a backend whose data lies in a file of
 * the test's folder. Installs of the same name share a folder and so stand for restarts, while
 * another name shares only the backend and stands for another device. Refusals such as Busy can be
 * read from the returned request at once; other answers need finish() or runFrames() to let frames
 * pass. Time comes from a clock that the tests move by hand.
 */
#include "engine/Files.h"
#include "services/BackendTest.h"
#include "services/IServerTimeService.h"
#include "services/ITitleDataService.h"

namespace mirrowen {
namespace {

TEST_F(BackendTest, ANewPlayerGetsAnAccountAndKeepsIt) {
  std::string playerId;
  {
    // Ends with its block, before the second start from the same folder.
    Install install = start();
    const auto refused = install.login(false);
    EXPECT_EQ(refused->error().frameworkError, FrameworkError::Authentication_AccountNotFound);
    EXPECT_EQ(install.backend.loggedInUser(), nullptr);
    EXPECT_TRUE(install.login(true)->isSuccess());
    EXPECT_TRUE(install.backend.loggedInUser()->isNewlyCreated);
    EXPECT_FALSE(install.get<IAuthenticationService>().lastLoggedInAt());
    playerId = install.backend.loggedInUser()->masterAccountId;
  }
  Install install = start();
  // Gives this sign-in another date than the first, which was on 1 January: the last sign-in
  // reported below has to be the earlier one, not this one.
  install.services.clock->utc = {2026, 3, 1};
  EXPECT_EQ(install.login(false)->GetResponseData().providerId, playerId);
  EXPECT_FALSE(install.backend.loggedInUser()->isNewlyCreated);
  EXPECT_EQ(install.get<IAuthenticationService>().lastLoggedInAt(), DateTime(2026, 1, 1));
  EXPECT_NE(start("second").login()->GetResponseData().providerId, playerId);

  // The id that leads into the account can be read nowhere.
  const std::string id =
      install.services.manager->storage().GetStorage("Device").GetString(StorageKeys::DeviceId);
  // Makes sure there is an id to look for: an empty text would be found in each file below.
  ASSERT_EQ(id.size(), 36u);
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path)) {
    if (!file.is_regular_file()) continue;
    EXPECT_EQ(readFile(file)->find(id), std::string::npos) << file.path();
  }
}

TEST_F(BackendTest, OneSignInAtATimeAndNotTooOften) {
  Install install = start();
  auto& service = install.get<IAuthenticationService>();
  const Request<User> first = service.Login({AuthenticationMethod::Default, true});
  EXPECT_EQ(service.Login({})->error().frameworkError, FrameworkError::Busy);
  EXPECT_TRUE(install.services.finish(first)->isSuccess());
  // Nine seconds after the first sign-in are too few; the two added below make eleven, which are
  // enough.
  install.services.clock->advance(TimeSpan::fromSeconds(9));
  EXPECT_EQ(service.RetryLogin()->error().frameworkError, FrameworkError::DuplicateRequest);
  install.services.clock->advance(TimeSpan::fromSeconds(2));
  EXPECT_TRUE(install.services.finish(service.RetryLogin())->isSuccess());
}

TEST_F(BackendTest, ADamagedBackendBeginsAnew) {
  for (const char* file : {"backend.db", "backend.db.key"}) {
    EXPECT_TRUE(start().login()->isSuccess());
    // The log beside the database goes too, so that nothing of the old content can come back out
    // of it.
    std::filesystem::remove(folder.path / "backend.db-wal");
    replaceFile(folder.path / file, "washed away");
    Install install = start();
    install.login();
    install.login();
    EXPECT_TRUE(install.get<IAuthenticationService>().IsLoggedIn()) << file;
  }
}

TEST_F(BackendTest, ARetryMakesTheAccountThatIsMissing) {
  Install install = start();
  install.backend.client().connection.state = BackendConnection::State::Failing;
  EXPECT_EQ(install.login(false)->error().frameworkError, FrameworkError::Connection_ServiceUnavailable);
  install.backend.client().connection.state = BackendConnection::State::Online;
  install.services.clock->advance(TimeSpan::fromSeconds(3));
  // The retry ends in an error for want of an account, as the sign-in before it was not allowed to
  // make one. The frames that follow bring the sign-in without another call from here.
  EXPECT_TRUE(install.services.finish(install.get<IAuthenticationService>().RetryLogin())->isError());
  install.services.runFrames();
  EXPECT_TRUE(install.get<IAuthenticationService>().IsLoggedIn());
}

TEST_F(BackendTest, ADeletedAccountIsGoneForAWhileThenForGood) {
  Install install = start();
  install.login();
  const std::string playerId = install.backend.loggedInUser()->masterAccountId;
  EXPECT_TRUE(install.services.finish(install.get<IAccountDeletionService>().DeleteAccount())->isSuccess());
  // Making an account is allowed here, yet none is made while the deletion is pending; an hour
  // later the same call gives a new one.
  EXPECT_EQ(install.login()->error().frameworkError, FrameworkError::Authentication_PendingAccountDeletion);
  install.services.clock->advance(TimeSpan::fromHours(1));
  EXPECT_NE(install.login()->GetResponseData().providerId, playerId);
}

TEST_F(BackendTest, WhoTriesAnotherBackendFileFindsTheAccountOfTheFirstAgain) {
  const auto playerIn = [&](const std::filesystem::path& file) {
    Install install(folder.path / "first", file);
    // Its result is not looked at: in a file without an account it is refused, and that must not
    // cost the id that leads into the account of the other file.
    install.login(false);
    return install.login()->GetResponseData().providerId;
  };
  const std::filesystem::path other = folder.path / "other.db";
  const std::string player = playerIn({}), tried = playerIn(other);
  EXPECT_NE(tried, player);
  EXPECT_EQ(playerIn({}), player);
  EXPECT_EQ(playerIn(other), tried);
}

TEST_F(BackendTest, ServerTimeGoesOnWhateverTheDevicesDateSays) {
  Install install = start();
  auto& time = install.get<IServerTimeService>();
  SettableClock& clock = *install.services.clock;
  EXPECT_FALSE(time.HasTimeSyncedThisSession());
  EXPECT_EQ(time.GetTimeSinceRefresh(), TimeSpan::max());
  EXPECT_EQ(time.RefreshServerTime()->error().frameworkError, FrameworkError::NotConnected);
  install.login();
  EXPECT_EQ(time.GetServerTime(), DateTime(2026, 1, 1));

  clock.advance(TimeSpan::fromHours(1));
  // Only the date jumps here, by years; the server's time must follow the hour that has passed
  // instead.
  clock.utc = {2033, 1, 1};
  EXPECT_EQ(time.GetServerTime(), DateTime(2026, 1, 1, 1));
  const auto refresh = time.RefreshServerTime();
  // While a refresh is under way, asking again gives the same request; right after its end, asking
  // again is an error.
  EXPECT_EQ(time.RefreshServerTime(), refresh);
  clock.utc = {2026, 1, 1, 2};
  EXPECT_TRUE(install.services.finish(refresh)->isSuccess());
  EXPECT_EQ(time.RefreshServerTime()->error().frameworkError, FrameworkError::DuplicateRequest);
}

}  // namespace
}  // namespace mirrowen
