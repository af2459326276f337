/*
 * Drives the panel that describes the selected item and offers what can be done with it: selling
 * and buying back, opening a chest, speeding it up, and watching an ad. Most taps go through the
 * stage as pointer events at the middle of a button, so layout and input guards take part as they
 * do in play. Many waits are counted in frames on purpose, since several tests are about a second
 * tap that comes too early or a label that hasn't caught up yet.
 */
#include <gtest/gtest.h>

#include "board/entities/GameComponents.h"
#include "board/hud/CoreInfoPanel.h"
#include "board/hud/MergerUIBuybackPanel.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "economy/AdsManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/RectTransform.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "support/EndlessAds.h"
#include "support/OpenBoard.h"
#include "ui/input/InputGuards.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {
namespace {

class CoreInfoPanelTest : public OpenBoard {
 protected:
  void SetUp() override {
    OpenBoard::SetUp();
    // Laid over the whole parent of the screen, so that the taps of these tests pass the guard
    // against several buttons at a time.
    SceneObject& guard = screen->object().parent()->createChild("oneButtonAtATime");
    needRect(guard).fillParent();
    guard.add<UISingleButtonInterceptor>();
  }
  CoreInfoPanel& panel() { return *screen->object().findBelow<CoreInfoPanel>(); }
  void tap(const Button& button) {
    // The middle of a button is only right once the layout is up to date.
    stage->layOut();
    const Vector2 middle = UILayerUtil::CalculateScreenCenter(button.object());
    stage->pointerDown(0, middle);
    stage->pointerUp(0, middle);
  }
  // Of the buttons that are there.
  void clickOnly(int framesAfter = 30) {
    std::vector<Button*> buttons;
    for (Button* button : panel().object().findAllBelow<Button>()) {
      // The panel's own object is left out, in case it is a button too.
      if (&button->object() != &panel().object()) buttons.push_back(button);
    }
    // A failed assertion leaves only this helper, not the test that called it, which then goes on
    // without the tap.
    ASSERT_EQ(buttons.size(), 1u);
    tap(*buttons[0]);
    frame(framesAfter);
  }
};

TEST_F(CoreInfoPanelTest, TheSelectedItemCanBeThrownAwayAndComesBack) {
  const Vector2Int seedling{2, 4};
  frame(2);
  EXPECT_FALSE(panel().target());
  EXPECT_FALSE(panel().m_item->activeSelf());
  press(seedling);
  frame(10);
  ASSERT_EQ(panel().target(), at(seedling));
  EXPECT_EQ(panel().m_name->m_text, "Seedling");
  // The second tap comes after only 15 frames, and must not buy back at once what the first threw
  // away.
  clickOnly(15);
  clickOnly();
  EXPECT_FALSE(at(seedling)) << "also after a double tap";
  EXPECT_FALSE(panel().m_item->activeSelf());
  ASSERT_TRUE(panel().m_buyback->object().activeSelf());
  // The same helper now hits the button that buys back, as it is the only one left.
  clickOnly();
  EXPECT_TRUE(at(seedling));
  EXPECT_FALSE(panel().m_buyback->object().activeSelf());

  // So does the next one.
  press(otherSeedling);
  frame(10);
  clickOnly();
  ASSERT_FALSE(at(otherSeedling));
  clickOnly();
  EXPECT_TRUE(at(otherSeedling));
}

TEST_F(CoreInfoPanelTest, TellsOfACrateAndNotOfWhatIsInIt) {
  press({0, 0});
  frame(10);
  ASSERT_TRUE(panel().target());
  EXPECT_EQ(panel().m_name->m_text, "Crate");
}

struct GenerousTutorial final : Object, ITutorialManager {
  bool IsTutorialCompleted(const CmsId&) const override { return false; }
  bool IsFreePurchase(TutorialFreePurchaseId) const override { return isFree; }
  // Switched by the tests to make a purchase free or not while the panel is open.
  bool isFree = true;
};

TEST_F(CoreInfoPanelTest, NothingCostsMoreThanItsButtonSays) {
  const auto tutorial = make<GenerousTutorial>();
  Injection::Map<ITutorialManager>(tutorial);
  GameEntity& chest = contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById("luggage"));
  chest.set<GridPositionComponent>(handler()->gridGraph()->emptyNodes().nodes().front()->position);
  frame(30);
  panel().SetItem(chest);
  frame();
  // Hides the fixture's press, which takes a cell: this one taps the button of an action and
  // expects it to be visible.
  const auto press = [this](ItemAction action) {
    Button& button = *panel().m_actions[size_t(action)];
    EXPECT_TRUE(button.object().activeSelf());
    tap(button);
  };
  press(ItemAction::OpenChest);
  // Only 15 frames lie between opening and speeding up, so the second tap counts as part of a
  // double tap and must not finish the chest.
  frame(15);
  press(ItemAction::Speedup);
  frame(50);
  EXPECT_FALSE(chest.has<GeneratorInventoryComponent>()) << "by a double tap";
  const auto& price = *panel().m_actions[size_t(ItemAction::Speedup)]->object().find<CurrencyButtonContent>();
  EXPECT_TRUE(price.m_freeLabel->activeSelf());
  setBalance(CurrencyId::Gems, 100);
  tutorial->isFree = false;
  // The button still says it is free when this tap comes, so nothing may be paid: the 100 gems
  // stay, and only the label changes.
  press(ItemAction::Speedup);
  frame(50);
  EXPECT_EQ(balance(CurrencyId::Gems), 100);
  EXPECT_FALSE(price.m_freeLabel->activeSelf());
  const int cost = std::stoi(price.m_costLabel->m_text);
  pass(TimeSpan::fromMinutes(20));
  frame(70);
  EXPECT_LT(std::stoi(price.m_costLabel->m_text), cost);
  // With 20 minutes gone and 39 and a bit left, the wait had begun at just under an hour.
  EXPECT_TRUE(panel().m_timeLeft->m_text.starts_with("39m")) << panel().m_timeLeft->m_text;
  tutorial->isFree = true;
  // Time for the panel to notice that it is free again, so that this tap meets a label that agrees
  // and may go through.
  frame(70);
  press(ItemAction::Speedup);
  frame(50);
  EXPECT_EQ(balance(CurrencyId::Gems), 100);
  EXPECT_TRUE(chest.has<GeneratorInventoryComponent>());
  // The chest is open, so there is nothing left to speed up.
  EXPECT_FALSE(price.object().activeSelf());
}

class AdInPanelTest : public CoreInfoPanelTest {
 protected:
  void makeManagers() override {
    CoreInfoPanelTest::makeManagers();
    // The services get the bare pointer, and the fixture's own reference keeps the ads alive.
    services->ads = service.get();
    add<AdsManager>();
    service->InitialiseSdk();
  }
  const Ref<EndlessAds> service = make<EndlessAds>();
};

TEST_F(AdInPanelTest, AnAdThatCouldNotBeShownIsNotOfferedAgainAtOnce) {
  GameEntity& bucket = *at({3, 3});
  // Without its inventory and with a charge timer, the bucket is an empty generator, for which an
  // ad is offered.
  bucket.remove<GeneratorInventoryComponent>();
  bucket.set<ChargeTimerComponent>(clock->utc, TimeSpan());
  const auto select = [this](GameEntity& item) {
    panel().SetItem(item);
    frame(70);
  };
  select(bucket);
  Button& ad = *panel().m_actions[size_t(ItemAction::WatchAd)];
  // The check at the top of the second round shows that a dismissed ad is offered again. Only the
  // one that failed to display takes the button away, which is checked after the loop.
  for (const RewardedAdEndState end : {RewardedAdEndState::Dismissed, RewardedAdEndState::FailedToDisplay}) {
    ASSERT_TRUE(ad.object().activeSelf());
    ad.click();
    service->end(end);
    frame(70);
  }
  EXPECT_FALSE(ad.object().activeSelf());
  // Turning to another item and back is enough to bring the offer again.
  select(*at({2, 4}));
  select(bucket);
  EXPECT_TRUE(ad.object().activeSelf());
}

TEST_F(AdInPanelTest, HasRoomForAllThatCanBeDoneWithASpareGenerator) {
  const auto put = [](Vector2Int cell) -> GameEntity& {
    GameEntity& tractor = contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById("tractor"));
    tractor.set<GridPositionComponent>(cell);
    return tractor;
  };
  GameEntity& spare = put({2, 2});
  // A second tractor on the board makes the first one spare, so that it can be sold as well.
  put({3, 2});
  frame(30);
  spare.remove<GeneratorInventoryComponent>();
  spare.set<ChargeTimerComponent>(clock->utc, TimeSpan());
  spare.set<SelectedComponent>();
  frame(70);
  for (const ItemAction action : {ItemAction::Speedup, ItemAction::WatchAd, ItemAction::Sell}) {
    SceneObject& button = panel().m_actions[size_t(action)]->object();
    ASSERT_TRUE(button.activeSelf()) << int(action);
    RectTransform& column = needRect(*button.parent());
    // Compares the least height the column needs at its present width with the height of the
    // panel, so buttons that would have to stick out fail here.
    EXPECT_LE(heightsOf(column, column.size().x).min, needRect(panel().object()).size().y);
  }
}

}  // namespace
}  // namespace mirrowen
