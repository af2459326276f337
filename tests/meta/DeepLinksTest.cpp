#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "engine/Preferences.h"
#include "meta/DeepLinks.h"
#include "meta/tutorials/TutorialManager.h"
#include "store/IBank.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

TEST(DeepLinks, AreReadAsTheyStand) {
  const auto link = ParseDeepLink("MIRROWEN://popup/open?id=store&from=a%20friend");
  ASSERT_TRUE(link);
  EXPECT_EQ(link->mainAction, "popup");
  EXPECT_EQ(link->subAction, "open");
  EXPECT_EQ(link->parameter("from"), "a%20friend");
  EXPECT_TRUE(ParseDeepLink("mirrowen://popup/open"));
  EXPECT_EQ(ParseDeepLink(MakeDeepLink("giftlink", "add", "id", "ahoy"))->parameter("id"), "ahoy");
  for (const char* refused : {"https://popup/open",
                              "mirrowen://popup",
                              "mirrowen://popup/open/store",
                              "mirrowen://popup/open?",
                              "mirrowen://popup/open?id=1?id=2",
                              "mirrowen://popup/open?id=a=b",
                              "mirrowen://popup/open?id=store&id=bank"})
    EXPECT_FALSE(ParseDeepLink(refused)) << refused;
}

class LinkedGame : public GameWithoutLessons {
 protected:
  LinkedGame() {
    popup<WelcomePopup>()->Close();
    Injection::Get<TutorialManager>()->Destroy();  // links wait while somebody learns something
    frames(120);
  }
  void open(const std::string& link) {
    app.linkOpened.raise(link);
    frames(240);
  }
  static float gems() { return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->GetValue(); }
};

TEST_F(LinkedGame, ALinkGivesItsGiftOnce) {
  const float before = gems();
  open("mirrowen://giftlinks/add?id=nobodyKnowsThis");
  EXPECT_EQ(gems(), before);
  for (int i = 0; i < 2; ++i) {
    open("mirrowen://giftlinks/add?id=ahoy");
    EXPECT_EQ(gems(), before + 10);
    for (const auto& shown : Injection::Get<MoravelUIPopupController>()->GetActivePopups())
      shown->instance()->Close();
    frames(120);
  }
}

// The backend has noted the gift, and the answer never came: the game starts again, or the player taps again.
TEST_F(LinkedGame, AGiftThatWasOnItsWayStillArrives) {
  const float before = gems();
  open("mirrowen://giftlinks/add?id=ahoy");
  const auto lose = [&] {
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->SetValue(before, true);
    Injection::Need<Preferences>().setText("PendingGiftLink", "ahoy");
  };
  lose();
  Injection::Need<DeepLinkManager>().Initialize();
  frames(120);
  EXPECT_EQ(gems(), before + 10);

  for (const auto& shown : Injection::Get<MoravelUIPopupController>()->GetActivePopups())
    shown->instance()->Close();
  frames(120);
  lose();
  open("mirrowen://giftlinks/add?id=ahoy");
  EXPECT_EQ(gems(), before + 10);
}

// The backend knows that it gave the gift, and the player has it.
TEST_F(LinkedGame, AQuestionWithoutAnAnswerGivesNothingTwice) {
  open("mirrowen://giftlinks/add?id=ahoy");
  const float after = gems();
  for (const auto& shown : Injection::Get<MoravelUIPopupController>()->GetActivePopups())
    shown->instance()->Close();
  frames(120);
  app.said.raise("connection failing");
  open("mirrowen://giftlinks/add?id=ahoy");
  app.said.raise("connection online");
  Injection::Need<DeepLinkManager>().Initialize();
  frames(240);
  EXPECT_EQ(gems(), after);
}

TEST_F(LinkedGame, TheShopOpensAtALink) {
  open("mirrowen://popup/open?id=store");
  EXPECT_TRUE(Injection::Need<IBank>().IsBankOpen());
}

}  // namespace
}  // namespace mirrowen
