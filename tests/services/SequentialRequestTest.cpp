/*
 * Tests the queue that hands requests to services one after another, and the player data that is
 * sent to the backend. The queue is driven by a clock that the tests set and by small services
 * that answer at once or hold on to the request. The player data tests start whole installs, sign
 * in, and change the connection's state or delay between calls. Time passes only where a test
 * advances the clock, so the order of advancing, adding requests and running frames decides what
 * is sent and when.
 */
#include "services/BackendTest.h"
#include "services/IPlayerDataService.h"
#include "services/PlayerDataKeys.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// A service that does what the test says.
struct Ferry : Object, ISequentialService {
  // Answers before it returns, so a request that the queue starts at once is already complete when
  // AddRequestForService comes back.
  void Start(SequentialServiceRequest& request) override {
    trips += request.data + " ";
    if (isSinking) {
      request.RaiseError(FrameworkError::Unknown);
    } else {
      request.RaiseSuccess();
    }
  }
  bool isSinking = false;
  std::string trips;
};

TEST(SequentialRequestTest, TriesThreeTimesWithGrowingWaits) {
  const Ref<SettableClock> clock = make<SettableClock>();
  const auto queue = make<SequentialRequestService>(*clock, [] { return true; });
  queue->Start();
  const Ref<Ferry> ferry = make<Ferry>(), other = make<Ferry>();
  ferry->isSinking = true;
  queue->AddRequestForService(*ferry, "trip");
  // Advancing the clock is not enough here: it is the request for the other service that makes the
  // queue look again at what waits. Each trip adds "trip ", five characters, so the length divided
  // by 5 is the number of tries.
  const auto tripsAfter = [&](double seconds) {
    clock->advance(TimeSpan::fromSeconds(seconds));
    queue->AddRequestForService(*other, "x");
    return ferry->trips.size() / 5;
  };
  // The first try came at 0 seconds. At 9 there is still one, at 11 the second, so the first wait
  // is about ten seconds. At 30 seconds, 19 after the second try, nothing has happened, and at 32
  // comes the third: the second wait is about twice as long. After that, even 1000 seconds bring
  // no fourth.
  EXPECT_EQ(tripsAfter(9), 1u);
  EXPECT_EQ(tripsAfter(2), 2u);
  EXPECT_EQ(tripsAfter(19), 2u);
  EXPECT_EQ(tripsAfter(2), 3u);
  EXPECT_EQ(tripsAfter(1000), 3u);
}

TEST(SequentialRequestTest, ANewerRequestEndsTheOneThatWaits) {
  const Ref<SettableClock> clock = make<SettableClock>();
  bool isLoggedIn = false;
  // While this gives false nothing is started, so both requests below have to wait.
  const auto queue = make<SequentialRequestService>(*clock, [&] { return isLoggedIn; });
  queue->Start();
  const Ref<Ferry> ferry = make<Ferry>(), other = make<Ferry>();
  const auto replaced = queue->AddRequestForService(*ferry, "old");
  const auto newer = queue->AddRequestForService(*ferry, "new");
  // The older request is told that it was cancelled rather than left without an answer.
  EXPECT_EQ(replaced->error().frameworkError, FrameworkError::Cancelled);
  EXPECT_FALSE(newer->isComplete());
  isLoggedIn = true;
  // The queue asks again whether it may go on when a request is added.
  queue->AddRequestForService(*other, "x");
  EXPECT_TRUE(newer->isSuccess());
  // "old" is missing, so the replaced request never reached its service.
  EXPECT_EQ(ferry->trips, "new ");
}

// A service that takes its time.
struct Raft : Object, ISequentialService {
  // Keeps the request and returns without an answer, so that the test can answer later and can
  // count how often the service was started.
  void Start(SequentialServiceRequest& request) override { trips.emplace_back(&request); }
  std::vector<Ref<SequentialServiceRequest>> trips;
};

TEST(SequentialRequestTest, GoesOnWithARequestThatNobodyWantsToHearOf) {
  const Ref<SettableClock> clock = make<SettableClock>();
  const auto queue = make<SequentialRequestService>(*clock, [] { return true; });
  queue->Start();
  const Ref<Raft> raft = make<Raft>();
  const Ref<Ferry> ferry = make<Ferry>();
  // Started at once and left open, so "next" has to wait behind it.
  const auto muted = queue->AddRequestForService(*raft);
  queue->AddRequestForService(*ferry, "next");
  int heard = 0;
  muted->OnGenericComplete(*raft, [&heard](auto&) { ++heard; });
  muted->Mute();
  // The handler is not called, but the queue must still hear of the failure. Otherwise "next"
  // would never get its turn.
  muted->RaiseError(FrameworkError::Unknown);
  EXPECT_EQ(ferry->trips, "next ");
  // Past the first wait of about ten seconds, so the muted request is tried a second time when
  // "last" is added.
  clock->advance(TimeSpan::fromSeconds(11));
  queue->AddRequestForService(*ferry, "last");
  ASSERT_EQ(raft->trips.size(), 2u);
  muted->RaiseSuccess();
  EXPECT_EQ(ferry->trips, "next last ");
  EXPECT_EQ(heard, 0);
}

// Or a language that the player has left would come after the new one.
TEST(SequentialRequestTest, WhatFailsIsNotTriedAgainAfterANewerRequest) {
  const Ref<SettableClock> clock = make<SettableClock>();
  const auto queue = make<SequentialRequestService>(*clock, [] { return true; });
  queue->Start();
  const Ref<Raft> raft = make<Raft>();
  const Ref<Ferry> ferry = make<Ferry>();
  const auto former = queue->AddRequestForService(*raft, "de");
  // The former is already with the service, so it is not cancelled as a waiting one would be. It
  // stays open until it is answered below.
  const auto newer = queue->AddRequestForService(*raft, "fr");
  former->RaiseError(FrameworkError::Unknown);
  newer->RaiseSuccess();
  clock->advance(TimeSpan::fromSeconds(11));
  queue->AddRequestForService(*ferry);
  // Each was started once. Had the former been tried again after its 11 seconds, it would be here
  // a third time, after the newer one.
  EXPECT_EQ(raft->trips, (std::vector{former, newer}));
}

TEST_F(BackendTest, SeveralTextsOfThePlayerAreSentTogether) {
  Install install = start();
  install.login();
  auto& data = install.get<IPlayerDataService>();
  const UserData messages{{"inboxMessage:1", {.Key = "inboxMessage:1", .LastUpdated = {}, .Value = "read"}},
                          {"inboxMessage:2", {.Key = "inboxMessage:2", .LastUpdated = {}, .Value = "new"}}};
  EXPECT_TRUE(install.services.finish(data.SavePlayerData(messages))->isSuccess());
  // The same texts once more change nothing, so there is nothing to send and no request.
  EXPECT_EQ(data.SavePlayerData(messages), nullptr);
  install.services.finish(data.FetchPlayerData());
  // Keys that begin with "inboxMessage:" are found together under the one key for messages.
  EXPECT_EQ(data.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).size(), 2u);
}

TEST_F(BackendTest, AnAnswerUndoesNothingThatWasDoneMeanwhile) {
  const auto priv = UserDataValuePermission::Private;
  Install install = start();
  install.login();
  auto& data = install.get<IPlayerDataService>();
  install.services.finish(data.SavePlayerDataValue("inboxMessage:1", "read", priv));
  install.services.finish(data.SavePlayerDataValue(PlayerDataKeys::Inbox_MessagesStatus, "new", priv));
  // Asked before the two changes below and finished after them, so its answer may still hold the
  // old "read" and "new". What was done on the device in between has to win.
  const auto fetching = data.FetchPlayerData();
  data.ClearPlayerDataValue("inboxMessage:1");
  data.SavePlayerDataValue(PlayerDataKeys::Inbox_MessagesStatus, "taken", priv);
  install.services.finish(fetching);
  EXPECT_TRUE(data.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).empty());
  EXPECT_EQ(data.GetData(PlayerDataKeys::Inbox_MessagesStatus, ""), "taken");
}

// It was asked in each frame.
TEST_F(BackendTest, ABackendThatFailsIsLeftInPeaceForAWhile) {
  Install first = start();
  first.login();
  // Set only after the login, which needs a backend that answers.
  first.backend.client().connection.state = BackendConnection::State::Failing;
  auto& data = first.get<IPlayerDataService>();
  data.SavePlayerDataValue(PlayerDataKeys::ABTestManager, "a", UserDataValuePermission::Private);
  data.FetchPlayerData();
  const Ref<ConsoleRecorder> log = make<ConsoleRecorder>();
  first.services.runFrames(60);
  // One message in each of the 60 frames would be far more than this.
  EXPECT_LT(log->messages.size(), 9u);
}

TEST_F(BackendTest, PlayerDataIsSentAgainUntilItArrives) {
  const auto priv = UserDataValuePermission::Private;
  Install first = start();
  first.login();
  auto& data = first.get<IPlayerDataService>();
  // This key stands for a whole group. A single text needs a key of its own, such as
  // "inboxMessage:42" below, and without one no request is made.
  EXPECT_EQ(data.SavePlayerDataValue(PlayerDataKeys::Inbox_PlayerMessages, "x", priv), nullptr);
  first.backend.client().connection.state = BackendConnection::State::Offline;
  const auto request = data.SavePlayerDataValue(PlayerDataKeys::ABTestManager, "a", priv);
  // The first request is still open, but the value is already the same, so no second one is made.
  // It can also be read at once, before the backend has it.
  EXPECT_EQ(data.SavePlayerDataValue(PlayerDataKeys::ABTestManager, "a", priv), nullptr);
  EXPECT_EQ(data.GetData(PlayerDataKeys::ABTestManager, ""), "a");
  EXPECT_TRUE(first.services.finish(request)->isError());
  first.backend.client().connection.state = BackendConnection::State::Online;
  first.services.clock->advance(TimeSpan::fromSeconds(11));
  // This save is made after the first wait is over, and it lets the queue go on to the one that
  // failed offline.
  data.SavePlayerDataValue("inboxMessage:42", "hello", UserDataValuePermission::Public);
  first.services.runFrames(9);

  // The same player from the same device, which has forgotten all but who it is.
  ProviderStorage& storage = first.backend.storage();
  // With the saved values gone, what the next start knows can only have come from the backend.
  // This shows that both saves arrived in the end.
  storage.Remove("PlayerDataService_Values");
  storage.Save();
  first.services.runFrames();
  Install again = start();
  again.login();
  auto& received = again.get<IPlayerDataService>();
  EXPECT_EQ(received.GetData(PlayerDataKeys::ABTestManager, ""), "a");
  ASSERT_EQ(received.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).size(), 1u);
  again.backend.client().connection.state = BackendConnection::State::Offline;
  EXPECT_TRUE(again.services.finish(received.ClearPlayerDataValue("inboxMessage:42"))->isError());
  again.backend.client().connection.state = BackendConnection::State::Online;
  // The removal failed, so the backend may still have the letter. Fetching must not bring it back
  // to a player who has cleared it.
  again.services.finish(received.FetchPlayerData());
  EXPECT_TRUE(received.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).empty());
}

// The line was stuck until somebody else had signed in.
TEST_F(BackendTest, WhatCouldNotBeSentForOnePlayerIsNotSentForTheNext) {
  Install install = start();
  install.login();
  auto& data = install.get<IPlayerDataService>();
  auto& connection = install.backend.client().connection;
  // Longer than the test waits before the account changes, so the save is still on its way then.
  // The delay is taken back at once to let the next login through.
  connection.delay = TimeSpan::fromSeconds(11);
  data.SavePlayerDataValue("inboxMessage:1", "read", UserDataValuePermission::Private);
  connection.delay = {};
  install.changeAccount();
  install.login();
  // Three rounds of 11 seconds are 33 in all: enough for the late answer, and for a new try after
  // the first wait.
  for (int i = 0; i < 3; ++i) {
    install.services.clock->advance(TimeSpan::fromSeconds(11));
    data.FetchPlayerData();
    install.services.runFrames(9);
  }
  EXPECT_TRUE(data.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).empty());
}

// Else an old game would go on with what a newer one has saved there.
TEST_F(BackendTest, WhatOnePlayerHasSeenIsNothingToTheNext) {
  const auto priv = UserDataValuePermission::Private;
  const auto see = [&](Install& install, const char* version) {
    install.login();
    install.services.finish(install.get<IPlayerDataService>().SavePlayerDataValue(
        PlayerDataKeys::Client_LastSeenAppVersion, version, priv));
  };
  Install tablet = start("tablet"), phone = start("phone");
  see(tablet, "99.0");
  // Makes the phone's "1.0" the later of the two by a day, so that a choice by date alone would
  // keep it.
  phone.services.clock->advance(TimeSpan::fromDays(1));
  see(phone, "1.0");
  const auto device = [](Install& install) -> ProviderStorage& {
    return install.services.manager->storage().GetStorage("Device");
  };
  // With the tablet's device id, the phone signs in as the tablet's player. It still holds what
  // its own player has seen, which must give way to "99.0".
  device(phone).Set(StorageKeys::DeviceId, device(tablet).GetString(StorageKeys::DeviceId));
  phone.login();
  EXPECT_EQ(phone.get<IPlayerDataService>().GetData(PlayerDataKeys::Client_LastSeenAppVersion, ""), "99.0");
}

// The letters were asked for, and came once somebody else had signed in.
TEST_F(BackendTest, ALateAnswerBringsNobodyTheLettersOfAnother) {
  Install install = start();
  install.login();
  auto& data = install.get<IPlayerDataService>();
  install.services.finish(
      data.SavePlayerDataValue("inboxMessage:1", "gift", UserDataValuePermission::Private));
  auto& connection = install.backend.client().connection;
  connection.delay = TimeSpan::fromSeconds(5);
  data.FetchPlayerData();
  connection.delay = {};
  install.changeAccount();
  install.login();
  // The new player starts without letters, so one that is found below can only have come with the
  // late answer.
  ASSERT_TRUE(data.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).empty());
  // The answer takes 5 seconds, so after 6 it is due, with the second player signed in.
  install.services.clock->advance(TimeSpan::fromSeconds(6));
  install.services.runFrames(9);
  EXPECT_TRUE(data.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).empty());
}

// It is made on this device, and comes to whoever plays there.
TEST_F(BackendTest, APaymentStaysWithTheDevice) {
  Install install = start();
  install.login();
  auto& data = install.get<IPlayerDataService>();
  install.services.finish(
      data.SavePlayerDataValue("BankPricePoint:gems", "{}", UserDataValuePermission::Private));
  install.changeAccount();
  install.login();
  install.services.finish(data.FetchPlayerData());
  // Unlike a letter, the record is still there after the change of account and a fetch for the new
  // player.
  EXPECT_EQ(data.TryGetRepeatedData(PlayerDataKeys::Bank_PurchaseRecord).size(), 1u);
}

TEST_F(BackendTest, OldKeysOfPlayerDataAreRenamed) {
  Install install = start();
  install.login();
  auto& data = install.get<IPlayerDataService>();
  const auto priv = UserDataValuePermission::Private;
  for (const char* key : {"Inbox_Message7", "Bank_Offer1", "Client_LastSeenAppVersion"}) {
    install.services.finish(data.SavePlayerDataValue(key, "old", priv));
  }
  // The first fetch brings the old keys and the frames leave time to send the new ones. The second
  // shows that the new names hold against what the backend answers: "Inbox_Message7" is now
  // "inboxMessage:7".
  install.services.finish(data.FetchPlayerData());
  install.services.runFrames(9);
  install.services.finish(data.FetchPlayerData());
  EXPECT_EQ(data.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages)[0].Key, "inboxMessage:7");
  EXPECT_EQ(data.GetData(PlayerDataKeys::Client_LastSeenAppVersion, ""), "old");
  EXPECT_EQ(PlayerDataKeys::Find("Bank_Offer1"), nullptr);
}

}  // namespace
}  // namespace mirrowen
