/*
 * Shows a popup that unpacks rewards one at a time, by itself or faster with taps, and reads its
 * state back as a row of letters. The popup is built from a small JSON scene whose intro holds
 * three clips: two that a tap on "next" can skip and one that closes the popup. Place() has to
 * come before Show(), also when the popup is used again.
 */
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/canvas/Button.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/rewards/RewardsPopupController.h"
#include "ui/ScreenFixture.h"

namespace mirrowen {
namespace {

class RewardsPopupTest : public ScreenTest {
 protected:
  RewardsPopupTest() {
    // Mapped before the popup is built, so that it is there for whatever the popup looks up.
    Injection::Map<RewardSettingsController>();
    popup = &build<RewardsPopupController>(R"({
      "RewardsPopupController": {
        "rewardsContainer": "rewards", "intro": "intro", "clearRewardsSize": 3,
        "templateRewardItem": {
          "PlayableDirector": { "duration": 0.5 }, "RewardsPopupItemController": { "showRewardSequence": "/" }
        }
      },
      "children": [
        { "name": "rewards" }, { "name": "next", "Button": {} },
        { "name": "intro", "PlayableDirector": {}, "children": [
          { "RewardPopupItemClip": { "to": 1, "skipButton": "/next" } },
          { "RewardPopupItemClip": { "from": 1.1, "to": 1.2, "skipButton": "/next", "inputStop": true, "skipWhenNoItems": false } },
          { "RewardPopupItemClip": { "from": 1.3, "to": 1.4, "closePopUp": true } }
        ] }
      ]})");
    popup->Place(nullptr);
  }
  ~RewardsPopupTest() override { Injection::DestroyProvider(InjectionContext::Meta); }

  void unpack(int count) {
    // The timer in front gets no place in the row: unpack(5) hands over six rewards, and rewards()
    // gives five letters.
    Rewards rewards{make<RewardItemTimer>()};
    for (int i = 0; i < count; ++i) rewards.push_back(make<RewardItemGem>());
    popup->SetReward(rewards);
    popup->Show();
  }
  // As letters: - unseen, s seen, . put away.
  std::string rewards() const {
    std::string seen;
    for (const auto& reward : popup->m_rewardsContainer->children()) {
      const auto* sequence = reward->find<PlayableDirector>();
      // A reward that was put away is inactive, so this is asked first. Of the rest, a sequence
      // with a speed above zero has been started.
      seen += !reward->activeSelf() ? '.' : sequence->m_speed > 0 ? 's' : '-';
    }
    return seen;
  }

  RewardsPopupController* popup = nullptr;
};

TEST_F(RewardsPopupTest, UnpacksOneByOneAsFastAsThePlayerTaps) {
  Button& next = *popup->object().child("next")->find<Button>();
  // The second round shows that a closed popup starts afresh, with nothing left over from the
  // first.
  for (int round = 0; round < 2; ++round) {
    unpack(5);
    frames(5);
    EXPECT_EQ(rewards(), "s----");
    frames(50);
    EXPECT_EQ(rewards(), "ss---") << "by itself";
    // Two taps without a frame between them must both count. They lead from the second reward to
    // the fourth, and as clearRewardsSize is 3, the first three are put away.
    next.clicked.raise();
    next.clicked.raise();
    frames(2);
    EXPECT_EQ(rewards(), "...s-") << "there is room for three";
    next.clicked.raise();
    // Long enough for the popup to close by itself, if it didn't wait for the tap.
    frames(120);
    EXPECT_EQ(rewards(), "...ss");
    EXPECT_TRUE(popup->isShown()) << "it waits for the last tap";
    next.clicked.raise();
    frames(30);
    EXPECT_FALSE(popup->isVisible());
    popup->Place(nullptr);
  }
}

}  // namespace
}  // namespace mirrowen
