/*
 * Checks how links are read and what a running game does with them: gifts in gems, friends'
 * invitations and opening the shop. The tests feed the app by raising its signals, step a number
 * of frames, and then compare the gem balance with the one at the start or ask whether the bank is
 * open. Gift links also involve a question noted in the preferences, which outlasts a failed
 * answer or save; calling Initialize on the deep link manager plays the part of a new start. The
 * remaining tests bring a link at awkward moments, such as a sign-in or a reload, and expect it to
 * be kept until it can be followed.
 */
#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/SocialDatabase.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "economy/RewardsManager.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "meta/DeepLinks.h"
#include "meta/inbox/PlayerDataUriBuilder.h"
#include "meta/popups/SaveFileErrorPopup.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/IAuthenticationService.h"
#include "services/IGiftLinkService.h"
#include "services/ILocalStorageService.h"
#include "services/IServiceManager.h"
#include "services/ServiceManager.h"
#include "store/IBank.h"
#include "support/KilledRun.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

TEST(DeepLinks, AreReadAsTheyStand) {
  // The scheme matches in capitals too, while parameter values stay encoded: "a%20friend" comes
  // back with its %20.
  const auto link = ParseDeepLink("MIRROWEN://popup/open?id=store&from=a%20friend");
  ASSERT_TRUE(link);
  EXPECT_EQ(link->mainAction, "popup");
  EXPECT_EQ(link->subAction, "open");
  EXPECT_EQ(link->parameter("from"), "a%20friend");
  EXPECT_TRUE(ParseDeepLink("mirrowen://popup/open"));
  EXPECT_EQ(ParseDeepLink(MakeDeepLink("giftlink", "add", "id", "ahoy"))->parameter("id"), "ahoy");
  // Each of these breaks one rule: a foreign scheme, no sub action, a third path part, a question
  // mark with nothing behind it, a second question mark, a second equals sign, and a key given
  // twice.
  for (const char* refused : {"https://popup/open",
                              "mirrowen://popup",
                              "mirrowen://popup/open/store",
                              "mirrowen://popup/open?",
                              "mirrowen://popup/open?id=1?id=2",
                              "mirrowen://popup/open?id=a=b",
                              "mirrowen://popup/open?id=store&id=bank"})
    EXPECT_FALSE(ParseDeepLink(refused)) << refused;
}

// Brings the game to a state in which links are followed at once, with the welcome popup closed
// and the tutorial manager gone. Tests that need a link to wait create the obstacle themselves.
class LinkedGame : public GameWithoutLessons {
 protected:
  LinkedGame() {
    popup<WelcomePopup>()->Close();
    Injection::Get<TutorialManager>()->Destroy();  // links wait while somebody learns something
    frames(120);
  }
  // Returns only after 240 frames, so a test that wants something to happen while the link is
  // still being handled raises linkOpened itself.
  void open(const std::string& link) {
    app.linkOpened.raise(link);
    frames(240);
  }
  void closePopups() {
    for (const auto& shown : Injection::Get<MoravelUIPopupController>()->GetActivePopups())
      shown->instance()->Close();
    frames(120);
  }
  // The player's id is part of the key, so a question noted under one account is not found under
  // another.
  static std::string pendingKey() { return "PendingGiftLink " + PlayerDataUriBuilder::playerId(); }
  // The backend has noted that the player gets the gift, and the game never heard of it.
  void loseAnswer() {
    const GiftLinkDefinition& gift = *CMS::social()->m_giftLinks->GetById("ahoy");
    // Leaves the same trace as an interrupted gift: the question is noted under the player's key,
    // with the gift's id as its text.
    Injection::Need<Preferences>().setText(pendingKey(), gift.id());
    // The service is asked directly and its result dropped, so nothing here hands out the reward.
    IServiceManager::Find<IGiftLinkService>()->CheckGiftLinkReward(
        gift.id(), gift.m_activationLimit, toIsoText(gift.m_expiryDate));
    frames(120);
  }
  static float gems() { return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->GetValue(); }
};

TEST_F(LinkedGame, ALinkGivesItsGiftOnce) {
  const float before = gems();
  open("mirrowen://giftlinks/add?id=nobodyKnowsThis");
  EXPECT_EQ(gems(), before);
  for (int i = 0; i < 2; ++i) {
    open("mirrowen://giftlinks/add?id=ahoy");
    // The balance at the start is read once, before the loop, so the second round expects 10 gems
    // more in total, not 20.
    EXPECT_EQ(gems(), before + 10);
    closePopups();
  }
}

TEST_F(LinkedGame, AGiftThatOnlyNewerContentKnowsComesWithIt) {
  // Taken out of the loaded content only, so the first tap finds no such gift. The link is not
  // tapped again after the reload, which means the game has to remember it.
  CMS::social()->m_giftLinks->Remove(*CMS::social()->m_giftLinks->GetById("ahoy"));
  const float before = gems();
  open("mirrowen://giftlinks/add?id=ahoy");
  ASSERT_EQ(gems(), before);
  app.said.raise("reload");
  frames(5);
  waitForGreeting();
  frames(240);
  EXPECT_EQ(gems(), before + 10);
}

TEST_F(LinkedGame, AFriendsInvitationBringsItsGift) {
  const float before = gems();
  // Comes in as a message with the bare gift id instead of a link, and is worth the same 10 gems.
  app.said.raise("attribution friends ahoy");
  frames(240);
  EXPECT_EQ(gems(), before + 10);
}

TEST_F(LinkedGame, ASecondGiftWaitsForTheAnswerAboutTheFirst) {
  const float before = gems();
  // Raised without any frames after it, so the second link arrives before the first is answered.
  // Both must count: 10 for ahoy and 5 for lostSock.
  app.linkOpened.raise("mirrowen://giftlinks/add?id=ahoy");
  open("mirrowen://giftlinks/add?id=lostSock");
  closePopups();
  frames(120);
  EXPECT_EQ(gems(), before + 15);
}

// The account that the player comes to would give it to the game that this one makes way for.
TEST_F(LinkedGame, AGiftWaitsForTheEndOfASignIn) {
  const float before = gems();
  LockRefCounter& decisions = Injection::Need<ModelManager>().cloud().accountDecisions;
  const auto signIn = make<LockObject>("sign-in");
  // Holding this lock stands for a sign-in in progress. Release needs the same object, and the
  // gift must then arrive without another tap.
  decisions.Retain(*signIn);
  open("mirrowen://giftlinks/add?id=ahoy");
  EXPECT_EQ(gems(), before);
  decisions.Release(*signIn);
  frames(240);
  EXPECT_EQ(gems(), before + 10);
}

TEST_F(LinkedGame, AGiftWhoseAnswerGotLostArrivesAtTheNextStart) {
  const float before = gems();
  loseAnswer();
  // Not even this start can give it.
  Injection::Need<RewardsManager>().AddKind<RewardItemTimer>(
      nullptr, [](auto&, const auto&, auto&) { throw std::runtime_error("not now"); });
  Rewards& gift = CMS::social()->m_giftLinks->GetById("ahoy")->m_rewards[0]->m_rewardItems;
  // Swaps the reward in the live content for one whose handler throws, and keeps the real list to
  // put back before the next start.
  const Rewards content = std::exchange(gift, {make<RewardItemTimer>()});
  Injection::Need<DeepLinkManager>().Initialize();
  frames(120);
  gift = content;
  // The first round must still find the question after the failed start, and the second must find
  // it settled, so the sum stays at 10.
  for (int start = 0; start < 2; ++start) {
    Injection::Need<DeepLinkManager>().Initialize();
    frames(120);
    EXPECT_EQ(gems(), before + 10);
  }
}

TEST_F(LinkedGame, AGiftWhoseAnswerGotLostStaysWithItsAccount) {
  const float before = gems();
  auto& device = Injection::Need<ServiceManager>().storage().GetStorage("Device");
  const std::string own = device.GetString(StorageKeys::DeviceId);
  loseAnswer();
  for (const std::string& account : {std::string("another"), own}) {
    // The device id is changed before the login, which signs in by that id. The other account
    // comes first and must get nothing, and the question must still be there on return to the own
    // one.
    device.Set(StorageKeys::DeviceId, account);
    IServiceManager::Find<IAuthenticationService>()->Login({AuthenticationMethod::DeviceId, true});
    frames(60);
    Injection::Need<DeepLinkManager>().Initialize();
    frames(240);
    EXPECT_EQ(gems(), account == own ? before + 10 : before);
  }
}

TEST_F(LinkedGame, AGiftWhoseAnswerGotLostArrivesAtTheNextTap) {
  const float before = gems();
  loseAnswer();
  // Ahoy is still pending when this gift is asked for, and must not be forgotten over it: 5 and 10
  // make 15.
  open("mirrowen://giftlinks/add?id=lostSock");
  closePopups();
  open("mirrowen://giftlinks/add?id=ahoy");
  EXPECT_EQ(gems(), before + 15) << "also when another gift came in between";
}

// The backend knows that it gave the gift, and the player has it. The device only learnt that there is a
// question, since its answer got lost or the first save failed.
TEST_F(LinkedGame, AQuestionWithoutAnAnswerGivesNothingTwice) {
  {
    // Lasts until the closing brace, so that only the first tap meets a player file that can't be
    // written.
    const BadSector bad(device.folder.path / "mirrowen/Models/Player.dat", BadSector::Refuses::Writing);
    open("mirrowen://giftlinks/add?id=ahoy");
    EXPECT_EQ(Injection::Need<Preferences>().getText(pendingKey()), "ahoy") << "nothing was saved";
  }
  // Read after the first tap, since from here on neither a start nor a tap may add anything.
  const float after = gems();
  closePopups();
  app.said.raise("connection failing");
  open("mirrowen://giftlinks/add?id=ahoy");
  app.said.raise("connection online");
  // No frames have passed since the connection came back, so this shows that the failed attempt
  // kept the question.
  EXPECT_EQ(Injection::Need<Preferences>().getText(pendingKey()), "ahoy");
  Injection::Need<DeepLinkManager>().Initialize();
  frames(240);
  open("mirrowen://giftlinks/add?id=ahoy");
  EXPECT_EQ(gems(), after);
}

// It came with progress from another account, of which the backend knows nothing here.
TEST_F(LinkedGame, AGiftThatTheSaveKnowsIsGivenNoSecondTime) {
  const float before = gems();
  // Gifts are recorded in the player's save as "link " and the gift's id, and this entry alone
  // must be enough to refuse a second one.
  Injection::Need<PlayerModel>().monetisation.AddGrantedTransaction("link ahoy");
  open("mirrowen://giftlinks/add?id=ahoy");
  EXPECT_EQ(gems(), before);
}

TEST_F(LinkedGame, TheShopOpensAtALink) {
  open("mirrowen://popup/open?id=store");
  EXPECT_TRUE(Injection::Need<IBank>().IsBankOpen());
}

TEST_F(LinkedGame, ALinkWaitsUntilTheTownIsBuiltAnew) {
  app.said.raise("reload");
  // These 240 frames run during the reload, so the link has to outlast the change of towns.
  open("mirrowen://popup/open?id=store");
  waitForGreeting();
  frames(240);
  EXPECT_TRUE(Injection::Need<IBank>().IsBankOpen());
}

// Whoever is busy when it comes may close the game before there is a quiet moment.
TEST_F(LinkedGame, AnInvitationWaitsForTheNextRun) {
  const float before = gems();
  Injection::Need<IBank>().ShowBank();
  frames(60);
  // No frames pass between the invitation and the reload, and the bank is open, so the old town
  // gets no chance to give the gift.
  app.said.raise("attribution friends ahoy");
  app.said.raise("reload");
  while (Injection::Get<DeepLinkManager>()) frames(1);
  // With the launch link emptied, the gift has to come from what the game kept of the invitation.
  app.launchLink.clear();  // that run is over
  waitForGreeting();
  frames(240);
  EXPECT_EQ(gems(), before + 10);
}

// On a full disk that takes until the player has made room.
TEST_F(LinkedGame, ALinkWaitsWhileTheLastTownIsWrittenDown) {
  bool& failsToSave = IServiceManager::Find<ILocalStorageService>()->Hooks().failsToSave;
  // Set before the reload, whose save then fails and brings up the error popup on the loading
  // screen.
  failsToSave = true;
  app.said.raise("reload");
  while (!popupOnLoadingScreen<SaveFileErrorPopup>()) frames(1);
  app.linkOpened.raise("mirrowen://popup/open?id=store");
  // Has to be cleared before the retry below, which would otherwise fail again.
  failsToSave = false;
  frames(60);
  popupOnLoadingScreen<SaveFileErrorPopup>()->OnTryAgain();
  waitForGreeting();
  frames(240);
  EXPECT_TRUE(Injection::Need<IBank>().IsBankOpen());
}

TEST_F(LinkedGame, ALinkThatComesBetweenTwoTownsWaitsForTheNext) {
  app.said.raise("reload");
  while (Injection::Get<DeepLinkManager>()) frames(1);
  // No deep link manager exists at this moment, so the link must be kept elsewhere until the next
  // one is there. Here the message carries a whole link instead of a gift id.
  app.said.raise("attribution mirrowen://popup/open?id=store friend");
  waitForGreeting();
  frames(240);
  EXPECT_TRUE(Injection::Need<IBank>().IsBankOpen());
}

}  // namespace
}  // namespace mirrowen
