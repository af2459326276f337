#include "economy/AdsManager.h"
#include "engine/Preferences.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "services/FocusManager.h"
#include "support/EndlessAds.h"
#include "support/MetaGame.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

class AdsManagerTest : public MetaGame {
 protected:
  void makeManagers() override {
    MetaGame::makeManagers();
    services->ads = service.get();
    Injection::Map<Preferences>(make<Preferences>(folder.path / "preferences.json"));
    Injection::Map<FocusManager>(focus);
    manager = add<AdsManager>();
  }
  // Shows an ad and, if one really opened, ends it in the given way. The callback may never be
  // called, in which case told stays empty and compares unequal to RewardGiven, so the result is
  // false.
  bool watch(RewardedAdType type, RewardedAdEndState how = RewardedAdEndState::RewardGiven) {
    std::optional<RewardedAdEndState> told;
    manager->ShowAd(type, [&](RewardedAdEndState end) { told = end; });
    if (manager->HasAdShown()) service->end(how);
    EXPECT_FALSE(focus->isIgnoringFocusChanges()) << "nothing would be saved when the player leaves";
    return told == RewardedAdEndState::RewardGiven;
  }

  TemporaryFolder folder;
  const Ref<EndlessAds> service = make<EndlessAds>();
  const Ref<FocusManager> focus = make<FocusManager>();
  AdsManager* manager = nullptr;
};

constexpr auto forGenerator = RewardedAdType::MainGenerator;

TEST_F(AdsManagerTest, AnAdIsThereSoOftenADayWithARestAfterEach) {
  EXPECT_FALSE(watch(forGenerator));  // ads come a little after the game
  for (int i = 0; i < 3; ++i) pass(TimeSpan::fromSeconds(1));
  // A dismissed ad gives no reward, but it costs neither a rest nor one of the day's five, as the
  // loop below starts at once and gets all five.
  EXPECT_FALSE(watch(forGenerator, RewardedAdEndState::Dismissed));
  const TimeSpan rest = TimeSpan::fromMinutes(10);
  for (int i = 0; i < 5; ++i) {
    EXPECT_TRUE(watch(forGenerator)) << i;
    EXPECT_FALSE(manager->CanShowAd(forGenerator)) << i;
    // After exactly ten minutes the rest still holds, and one second later it is over.
    pass(rest);
    EXPECT_FALSE(manager->CanShowAd(forGenerator)) << i;
    pass(TimeSpan::fromSeconds(1));
  }
  // The last rest has passed, so it is the day's limit of five that refuses here. The other places
  // have their own counts and are still open.
  EXPECT_FALSE(watch(forGenerator));
  EXPECT_TRUE(manager->CanShowAd(RewardedAdType::MainBubble));
  EXPECT_TRUE(
      manager->CanShowAd(RewardedAdType::ToyshopGenerator));  // as the main board's, counted by itself
  // The count outlives a restart, or the player could get five more ads by starting the game
  // again.
  restart();
  for (int i = 0; i < 3; ++i) pass(TimeSpan::fromSeconds(1));
  EXPECT_FALSE(manager->CanShowAd(forGenerator));
  pass(TimeSpan::fromDays(1));
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(watch(forGenerator)) << "yesterday's don't count";
    pass(rest + TimeSpan::fromSeconds(1));
  }
}

TEST_F(AdsManagerTest, ASecondTapShowsNoOtherAdOverTheFirst) {
  for (int i = 0; i < 3; ++i) pass(TimeSpan::fromSeconds(1));
  std::string paid;
  manager->ShowAd(forGenerator, [&](RewardedAdEndState) { paid += "generator"; });
  // The first ad is still open, so this request is dropped and its callback is never called.
  // Otherwise the one reward would pay for both.
  manager->ShowAd(RewardedAdType::MainBubble, [&](RewardedAdEndState) { paid += "bubble"; });
  service->end(RewardedAdEndState::RewardGiven);
  EXPECT_EQ(paid, "generator");
}

// What they are for may have gone wrong.
TEST_F(AdsManagerTest, AdsThatWereSwitchedOffAreNotOffered) {
  for (int i = 0; i < 3; ++i) pass(TimeSpan::fromSeconds(1));
  // Only the feature behind the generator's ad is off, so the bubble's ad stays on offer.
  FeatureModel::GetFeature(GameFeature::Ads_GeneratorSpeedup)->SetActive(false);
  EXPECT_FALSE(manager->CanShowAd(forGenerator));
  EXPECT_TRUE(manager->CanShowAd(RewardedAdType::MainBubble));
}

TEST_F(AdsManagerTest, AnAdPaysForWhatCostsTenGemsAtMost) {
  for (int i = 0; i < 3; ++i) pass(TimeSpan::fromSeconds(1));
  EXPECT_TRUE(manager->CanPayWithAd(forGenerator, 10));
  EXPECT_FALSE(manager->CanPayWithAd(forGenerator, 11));
}

TEST_F(AdsManagerTest, WhatOffersOneStaysInItsPlaceWhileTheNextLoads) {
  for (int i = 0; i < 3; ++i) pass(TimeSpan::fromSeconds(1));
  SceneObject& offer = world->root().createChild("offer");
  offer.add<RectTransform>();
  const Button& button = offer.add<Button>();
  offer.setActive(false);
  // Sets whether an ad is loaded, lets the manager update the offer and tells what the player
  // would see: nothing, a button that works or one that doesn't.
  const auto look = [&](bool isLoaded) {
    service->isReady = isLoaded;
    manager->ShowOffer(Weak(&offer), forGenerator, true);
    return !offer.activeSelf() ? "away" : button.m_interactable ? "on" : "off";
  };
  // The same lack of an ad gives two answers. An offer that isn't up yet stays away, while one
  // already on the screen stays there with its button off, so it doesn't flicker between two ads.
  // Only the rest after a watched ad takes it down.
  EXPECT_STREQ(look(false), "away");
  EXPECT_STREQ(look(true), "on");
  EXPECT_STREQ(look(false), "off");
  EXPECT_STREQ(look(true), "on");
  EXPECT_TRUE(watch(forGenerator));
  EXPECT_STREQ(look(false), "away") << "it takes a rest";
}

}  // namespace
}  // namespace mirrowen
