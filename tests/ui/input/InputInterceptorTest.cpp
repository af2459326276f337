/*
 * Checks who gets a tap: the button under the finger, a component that intercepts, or nobody.
 * Restrictions on the controller are kept per holder, and evaluators are asked before them.
 * Further tests cover the guard that lets one button through at a time, buttons that want a pause
 * before they are pressed, holders that switch off a group, and a notifier that closes things on a
 * touch elsewhere. Each button writes the first letter of its name when clicked, so the order and
 * number of letters tell what got through; the frames between taps are part of what is tested.
 */
#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "ui/ScreenFixture.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/input/InputGuards.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {
namespace {

// Two buttons, the left and the right half of the screen.
class InputInterceptorTest : public ScreenTest {
 protected:
  InputInterceptorTest() {
    interceptor = &screen->object().add<MoravelUIInputInterceptorController>();
    screen->Initialize();
    screen->ShowAllLayers();
    left = &addButton("left", 0);
    right = &addButton("right", 0.5f);
    frames();
  }

  // Fills half of the screen's width from the given anchor, over the full height. A button added
  // later with the same start lies above the earlier one and gets its taps.
  Button& addButton(const std::string& name, float from) {
    SceneObject& object = screen->GetLayer(DefaultLayers::DefaultHUD)->object().createChild(name);
    RectTransform& rect = needRect(object);
    rect.m_anchorMin = {from, 0};
    rect.m_anchorMax = {from + 0.5f, 1};
    rect.setOffsets({}, {});
    object.add<Image>();
    Button& button = object.add<Button>();
    button.clicked.add(*world, [this, name] { taps += name[0]; });
    return button;
  }
  // What taps on both buttons come to.
  std::string tapBoth() {
    // Starts from nothing, whereas a bare tap() adds to what is there. Some tests rely on that to
    // see a whole sequence.
    taps.clear();
    tap({100, 900});
    tap({900, 900});
    return taps;
  }

  MoravelUIInputInterceptorController* interceptor;
  Button *left, *right;
  std::string taps;
};

TEST_F(InputInterceptorTest, BlocksForAsLongAsAnybodyHoldsIt) {
  EXPECT_EQ(tapBoth(), "lr");
  const auto a = make<Object>();
  auto b = make<Object>();
  interceptor->InterceptEverything(a.get());
  // Holding twice counts once: the single release below is enough for this holder, and from then
  // on only the other one blocks.
  interceptor->InterceptEverything(a.get());
  interceptor->InterceptEverything(b.get());
  interceptor->InterceptNothing(a.get());
  EXPECT_EQ(tapBoth(), "");
  // It lets go by ceasing to be.
  b.reset();
  // The controller finds out while frames run that a holder no longer exists, and drops its
  // restriction.
  frames();
  EXPECT_EQ(tapBoth(), "lr");
}

TEST_F(InputInterceptorTest, LeavesOneTargetOpen) {
  interceptor->InterceptInputExcept(right->object());
  EXPECT_EQ(tapBoth(), "r");
  // Moves the left edge of the button from 540 to 840. The tap at 900 still hits it and the one at
  // 600 now misses, so the opening follows the target's present shape.
  needRect(right->object()).setOffsets({300, 0}, {0, 0});
  frames();
  EXPECT_EQ(tapBoth(), "r");
  tap({600, 900});
  EXPECT_EQ(taps, "r");
  // Once its target is gone the restriction ends, instead of blocking the screen for good. Only
  // the left button remains to be tapped.
  right->object().destroy();
  EXPECT_EQ(tapBoth(), "l");
}

// Gives the verdict that the test has set, and counts the clicks that land on it instead of on a
// button.
class Judge final : public Object, public IInputInterceptEvaluator, public ClickListener {
 public:
  InputInterceptResult ShouldIntercept(Vector2) override { return verdict; }
  void pointerClick(const Pointer&) override { ++clicks; }

  InputInterceptResult verdict = InputInterceptResult::Ignore;
  int clicks = 0;
};

TEST_F(InputInterceptorTest, EvaluatorsGoBeforeRestrictions) {
  const auto judge = make<Judge>();
  interceptor->AddInterceptEvaluator(*judge);
  EXPECT_EQ(tapBoth(), "lr");
  judge->verdict = InputInterceptResult::Block;
  EXPECT_EQ(tapBoth(), "");
  // Both blocked taps went to the evaluator itself; while it said Ignore it got none.
  EXPECT_EQ(judge->clicks, 2);
  // Allow has to win over this restriction, which stays in force: it blocks again as soon as the
  // evaluator is removed.
  interceptor->InterceptEverything();
  judge->verdict = InputInterceptResult::Allow;
  EXPECT_EQ(tapBoth(), "lr");
  interceptor->RemoveInterceptEvaluator(*judge);
  EXPECT_EQ(tapBoth(), "");
}

TEST_F(InputInterceptorTest, OneButtonAtATime) {
  // The guard lies on the Popups layer and covers the screen, so touches meet it before the
  // buttons of the HUD.
  SceneObject& guard = screen->GetLayer(DefaultLayers::Popups)->object().createChild("guard");
  needRect(guard).fillParent();
  auto& oneAtATime = guard.add<UISingleButtonInterceptor>();
  frames(1);
  // A finger that slips a little taps all the same.
  stage->pointerDown(0, {100, 900});
  stage->pointerMove(0, {125, 900});
  stage->pointerUp(0, {125, 900});
  // The left button was pressed just before, so the right one is not heard.
  tap({900, 900});
  EXPECT_EQ(taps, "l");
  // After 5 frames even the left button is refused. After 10 more it may be pressed again, and
  // then shuts out the right one in its turn.
  frames(5);
  EXPECT_EQ(tapBoth(), "");
  frames(10);
  EXPECT_EQ(tapBoth(), "l");
  // Long enough for lock and delay to run out, so that the next case starts afresh.
  frames(50);
  taps.clear();
  for (const int finger : {0, 1}) stage->pointerDown(finger, {100, 900});
  for (const int finger : {0, 1}) stage->pointerUp(finger, {100, 900});
  EXPECT_EQ(taps, "l") << "two fingers are one tap";
  frames(50);
  taps.clear();
  stage->pointerDown(1, {900, 900});
  // Both taps count although no frames are run between them, because the other finger is still
  // down.
  for (int i = 0; i < 2; ++i) tap({100, 900});
  stage->pointerUp(1, {900, 900});
  EXPECT_EQ(taps, "ll") << "while a thumb rests beside it";
  Button& gift = addButton("gift", 0);
  // Scaled to nothing, the gift no longer covers the left button, and the second tap goes to that
  // one.
  gift.clicked.add(*world, [&gift] { gift.object().place.scale = {}; });
  frames(50);
  taps.clear();
  stage->pointerDown(1, {900, 900});
  for (int i = 0; i < 2; ++i) tap({100, 900});
  stage->pointerUp(1, {900, 900});
  EXPECT_EQ(taps, "gl") << "also where the last one has shrunk to nothing, like a prize that was taken";
  gift.object().destroy();

  // Others may choose the button.
  frames(50);
  // Locks to the given button before anyone has tapped, so the left one is refused although it
  // comes first.
  oneAtATime.Lock(*right);
  EXPECT_EQ(tapBoth(), "r");
  // With true the lock goes but the delay stays, and nothing is heard until ResetDelay(). With
  // false the right button can be pressed immediately after the left one.
  oneAtATime.ResetLock(true);
  EXPECT_EQ(tapBoth(), "");
  oneAtATime.ResetDelay();
  EXPECT_EQ(tapBoth(), "l");
  oneAtATime.ResetLock(false);
  tap({900, 900});
  EXPECT_EQ(taps, "lr");
}

TEST_F(InputInterceptorTest, ADoubleTapOnWhatClosesReachesNothingBelow) {
  SceneObject& guard = screen->GetLayer(DefaultLayers::Popups)->object().createChild("guard");
  needRect(guard).fillParent();
  guard.add<UISingleButtonInterceptor>();
  Button& close = addButton("x", 0);
  close.clicked.add(*world, [&close] { close.object().setActive(false); });
  frames();
  tap({100, 900});
  // In the test above, the same button could be pressed again after 15 frames. So what still
  // refuses the tap here is the closing of the button that was at this spot; 30 frames later the
  // tap gets through.
  frames(16);
  tap({100, 900});
  EXPECT_EQ(taps, "x");
  frames(30);
  tap({100, 900});
  EXPECT_EQ(taps, "xl");
}

TEST_F(InputInterceptorTest, ADoubleTapReachesNothingThatComesUpOverTheButton) {
  SceneObject& guard = screen->GetLayer(DefaultLayers::Popups)->object().createChild("guard");
  needRect(guard).fillParent();
  guard.add<UISingleButtonInterceptor>();
  SceneObject& popup = addButton("x", 0).object();
  popup.setActive(false);
  // The popup lies over the left button and appears by its tap, so a second tap at the same point
  // would hit something the player has not seen yet.
  left->clicked.add(popup, [&popup] { popup.setActive(true); });
  frames();
  tap({100, 900});
  frames(20);
  // The popup covers this point too, but the first tap was at 100. The distance between the taps
  // is what lets this one through so early.
  tap({450, 900});
  EXPECT_EQ(taps, "lx") << "elsewhere it is pressed at once";
  popup.setActive(false);
  frames(60);
  tap({100, 900});
  frames(20);
  tap({100, 900});
  EXPECT_EQ(taps, "lxl");
  frames(30);
  tap({100, 900});
  EXPECT_EQ(taps, "lxlx");
}

TEST_F(InputInterceptorTest, NobodyPaysByATapThatGoesOn) {
  SceneObject& guard = screen->GetLayer(DefaultLayers::Popups)->object().createChild("guard");
  needRect(guard).fillParent();
  guard.add<UISingleButtonInterceptor>();
  frames();
  // Returns what the given number of taps at one point has pressed, with 15 frames after each. The
  // pause after the last one counts towards the waits that the cases add.
  const auto tapOn = [this](int count) {
    taps.clear();
    for (int i = 0; i < count; ++i) {
      tap({100, 900});
      frames(15);
    }
    return taps;
  };
  EXPECT_EQ(tapOn(2), "ll");
  // Covers the left button, so the same taps now meet a button that wants time before it is
  // pressed.
  auto& price = addButton("$", 0).object().add<ConsideredButton>();
  frames();
  EXPECT_EQ(tapOn(2), "");
  frames(20);
  EXPECT_EQ(tapOn(1), "") << "nor by one at leisure";
  frames(35);
  EXPECT_EQ(tapOn(3), "$") << "a double tap pays once";
  tap({900, 900});
  frames(15);
  EXPECT_EQ(tapOn(1), "$") << "back from elsewhere";
  // Refused taps prolong the wait as well. Otherwise one of twelve taps, 15 frames apart, would
  // get through at some point.
  EXPECT_EQ(tapOn(12), "") << "however long it goes on";
  frames(20);
  EXPECT_EQ(tapOn(1), "$") << "there has been time to look";
  frames(100);
  stage->pointerDown(0, {100, 900});
  // The finger lifts far from where it went down, so this is a drag and not a tap. It must not
  // start a wait for the tap that follows.
  stage->pointerUp(0, {900, 1500});
  EXPECT_EQ(tapOn(1), "$") << "right after a list was moved";
  stage->pointerDown(1, {900, 1500});
  EXPECT_EQ(tapOn(2), "$");
  frames(100);
  EXPECT_EQ(tapOn(1), "$") << "also while a thumb rests beside it";
  stage->pointerUp(1, {900, 1500});
  // The longer rest refuses a tap 55 frames after the one that paid, and another 60 frames after
  // the refused one.
  price.m_rest = 1.5f;
  frames(40);
  EXPECT_EQ(tapOn(1), "") << "of so much, not by a slow double tap either";
  frames(45);
  EXPECT_EQ(tapOn(1), "") << "nor by the next one";
  frames(100);
  // Coming back counts as newly appeared: the tap is refused although more than 100 frames have
  // passed since the last one.
  price.object().setActive(false);
  frames();
  price.object().setActive(true);
  frames();
  EXPECT_EQ(tapOn(1), "") << "meant for what was there before midnight";
  price.m_rest = 0.8f;
  // Lies above the price and closes when tapped, which uncovers the price exactly where the finger
  // is.
  Button& above = addButton("x", 0);
  above.clicked.add(*world, [&above] { above.object().setActive(false); });
  frames(100);
  EXPECT_EQ(tapOn(1), "x");
  frames(20);
  EXPECT_EQ(tapOn(1), "") << "meant for what was above";
  Button& ad = addButton("a", 0);
  // Destroyed rather than switched off, so the wait cannot depend on the button above still
  // existing.
  ad.clicked.add(*world, [&ad] { ad.object().destroy(); });
  frames(100);
  EXPECT_EQ(tapOn(1), "a");
  frames(20);
  EXPECT_EQ(tapOn(1), "") << "nor after what was above has gone for good";
}

TEST_F(InputInterceptorTest, HoldersSwitchButtonsOff) {
  SceneObject& hud = screen->GetLayer(DefaultLayers::DefaultHUD)->object();
  auto& behaviour = hud.add<SingleButtonInterceptorIgnore>();
  const auto a = make<Object>(), b = make<Object>();
  UIDisableInput::BlockInput(behaviour, *a);
  UIDisableInput::BlockInput(behaviour, *b);
  // The other holder is left, so the buttons stay off.
  UIDisableInput::ReleaseInput(behaviour, *a);
  EXPECT_EQ(tapBoth(), "");
  // Nobody else who held them off lets them go.
  hud.find<CanvasGroup>()->letGo(*a);
  EXPECT_EQ(tapBoth(), "");
  // Released through a button inside the group, while the block was set on the layer: both lead to
  // the same group above the buttons.
  UIDisableInput::ReleaseInput(*left, *b);
  EXPECT_EQ(tapBoth(), "lr");
}

TEST_F(InputInterceptorTest, ATouchElsewhereClosesAMenu) {
  auto& notifier = screen->object().add<ScreenInputNotifier>();
  // A touch on an ignored target closes nothing. Any other touch switches off the listed objects,
  // here even the one that was touched.
  notifier.ignoredTargets = {&left->object()};
  notifier.disableTargets = {&right->object()};
  tap({100, 900});
  EXPECT_TRUE(right->object().activeSelf());
  tap({900, 900});
  EXPECT_FALSE(right->object().activeSelf());
}

}  // namespace
}  // namespace mirrowen
