/*
 * Checks how layer elements come, go and close, alone, in queues and inside the layers of a
 * screen. Most tests use an element whose animator takes 0.2 seconds each way, act on it after a
 * few frames, and then compare its state or the events it sent. The common rules are that a
 * movement under way is finished, that Hide can be taken back while Close cannot, and that waits
 * end even when the element can no longer move.
 */
#include "engine/FrameBudget.h"
#include "engine/animation/Animator.h"
#include "ui/ScreenFixture.h"
#include "ui/framework/AnimatedLayerElement.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/LayerElementBehaviours.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/framework/UiElementQueueItem.h"

namespace mirrowen {
namespace {

// Writes down what an element says.
class Diary : public Object {
 public:
  // The callbacks hold the address of this diary, and they write in the order of the events, which
  // is what the tests compare.
  explicit Diary(BaseLayerElement& element) {
    element.onShow.add(*this, [this](IUiShowHide&) { text += "show "; });
    element.onShown.add(*this, [this](IUiShowHide&) { text += "shown "; });
    element.onHide.add(*this, [this](IUiShowHide&) { text += "hide "; });
    element.onHidden.add(*this, [this](IUiShowHide&) { text += "hidden "; });
    element.onClosed.add(*this, [this](BaseLayerElement&) { text += "closed "; });
    element.onShowIntent.add(*this, [this](IUiShowHide&) { text += "wants-in "; });
  }
  // Reading also empties the diary, so each check sees only what was said since the last one.
  std::string take() { return std::exchange(text, {}); }
  std::string text;
};

class LayerElementTests : public ScreenTest {
 protected:
  // Comes and goes in 0.2 seconds.
  AnimatedLayerElement& moving(const std::string& type = "AnimatedLayerElement") {
    // The states form a ring: Hidden, In, Shown, Out. While In or Out runs, a change of "Show" has
    // no effect until the motion has ended, because their only way on is "afterMotion". The child
    // "motion" gives both their length. The type is a parameter so that a popup can use the same
    // animator.
    auto& element = build<AnimatedLayerElement>("{ \"" + type + R"(": {},
      "Animator": {
        "parameters": [ { "name": "Show" } ],
        "states": [
          { "name": "Hidden", "mark": "hidden", "ways": [ { "to": "In", "when": [ { "parameter": "Show" } ] } ] },
          { "name": "In", "motion": "motion", "ways": [ { "to": "Shown", "afterMotion": true } ] },
          { "name": "Shown", "mark": "shown", "ways": [ { "to": "Out", "when": [ { "parameter": "Show", "value": 0 } ] } ] },
          { "name": "Out", "motion": "motion", "ways": [ { "to": "Hidden", "afterMotion": true } ] }
        ]
      },
      "children": [ { "name": "motion", "PlayableDirector": { "duration": 0.2 } } ]
    })");
    element.Place(nullptr);
    return element;
  }
};

TEST_F(LayerElementTests, TakesItsTimeToComeAndGo) {
  AnimatedLayerElement& element = moving();
  Diary diary(element);
  EXPECT_FALSE(element.object().activeSelf());
  const Async<> shown = element.ShowAsync();
  // Five frames end within the 0.2 seconds and fifteen after them; the other tests rely on the
  // same margins.
  frames(5);
  EXPECT_EQ(diary.take(), "show ");
  EXPECT_FALSE(shown.done());
  frames(10);
  EXPECT_EQ(diary.take(), "shown ");
  EXPECT_TRUE(shown.done());

  element.Hide();
  frames(5);
  // The element stops taking input as soon as it leaves, not only once it is gone.
  EXPECT_FALSE(element.object().find<CanvasGroup>()->interactable());
  frames(10);
  EXPECT_EQ(diary.take(), "hide hidden ");
  EXPECT_FALSE(element.object().activeSelf());
}

TEST_F(LayerElementTests, HoldsAPartBackOnlyTheFirstTime) {
  AnimatedLayerElement& element = moving();
  element.object().setActive(true);
  auto& timed = element.object().add<LayerElementTimedShow>();
  const Weak<SceneObject> part(&element.object().createChild("close"));
  timed.m_showTargets = {part};
  element.Place(nullptr);
  element.Show();
  frames(30);
  // The part is still held back after 30 frames. Hiding before that time has run out uses up the
  // first showing, so the second brings the part along at once.
  EXPECT_FALSE(part->activeSelf());
  element.Hide();  // before its time
  frames(15);
  element.Show();
  frames(15);
  EXPECT_TRUE(part->activeSelf());
}

TEST_F(LayerElementTests, FinishesItsWayInBeforeItCloses) {
  AnimatedLayerElement& element = moving("PopupBase");
  auto& group = element.object().add<CanvasGroup>();
  group.m_asOne = true;
  group.m_alpha = 0;
  Diary diary(element);
  element.Show();
  element.Close();
  // Closing twice is harmless: the diary below holds one "hide" and one "closed", and this wait
  // ends with the close already asked for.
  const Async<> closed = element.CloseAsync();
  frames(5);
  EXPECT_FALSE(isInteractable(element.object())) << "who taps twice would do twice what has closed it";
  frames(10);
  // The way in is played to its end, and only then does the way out begin.
  EXPECT_EQ(diary.take(), "show shown hide ");
  EXPECT_EQ(element.state(), UiShowHideState::Closing);
  frames(15);
  EXPECT_EQ(diary.take(), "hidden closed ");
  EXPECT_TRUE(closed.done());
}

TEST_F(LayerElementTests, CanBeCalledBackWhileItLeaves) {
  AnimatedLayerElement& element = moving();
  element.Show();
  frames(15);
  // At once, before anything has moved, and on the way out.
  for (const int framesLater : {0, 5}) {
    // With 0 frames the animator has not yet noticed the Hide; with 5 it is in the middle of Out
    // and must finish it before it can come in again. The state says Showing at once in both
    // cases.
    element.Hide();
    frames(framesLater);
    element.Show();
    EXPECT_EQ(element.state(), UiShowHideState::Showing);
    frames(30);
    EXPECT_EQ(element.state(), UiShowHideState::Shown);
    EXPECT_TRUE(element.object().activeSelf());
  }
}

// Layers show what lies in them again and again.
TEST_F(LayerElementTests, GoesWhenItWasClosedOnItsWayInWhoeverShowsIt) {
  AnimatedLayerElement& element = moving();
  element.Show();
  frames(5);
  element.Close();
  // Unlike Hide, a Close is not taken back by a later Show. The 60 frames leave room for both the
  // way in and the way out.
  element.Show();
  frames(60);
  EXPECT_EQ(element.state(), UiShowHideState::Closed);
}

TEST_F(LayerElementTests, ArrivesWhenItIsSwitchedOffOnItsWay) {
  AnimatedLayerElement& element = moving();
  const Async<> shown = element.ShowAsync();
  frames(4);
  // An element that is switched off along with its parent cannot play its motion, so its waits
  // must end at once or whoever waits would hang.
  world->root().setActive(false);
  EXPECT_TRUE(shown.done());
  world->root().setActive(true);
  frames(15);
  const Async<> closed = element.CloseAsync();
  frames(4);
  world->root().setActive(false);
  EXPECT_TRUE(closed.done());
}

TEST_F(LayerElementTests, APopupComesThoughItsLayerWasGoneWhileItGotReady) {
  // The flag is shared by the whole program, so the old value is put back at the end. The checks
  // before that are EXPECT, which carries on after a failure, so the last line is still reached.
  const bool wasUnlimited = std::exchange(engine::FrameBudget::isUnlimited, false);
  AnimatedLayerElement& popup = moving("PopupBase");
  auto& group = popup.object().add<CanvasGroup>();
  group.m_asOne = true;
  group.m_alpha = 0;
  popup.Show();
  frames(5);
  // The popup is switched off 5 frames after Show, stays off for 60, and must still arrive once
  // its parent is back.
  for (const bool isThere : {false, true}) {
    world->root().setActive(isThere);
    frames(60);
  }
  EXPECT_EQ(popup.object().find<Animator>()->state()->m_mark, "shown");
  EXPECT_TRUE(group.interactable());
  engine::FrameBudget::isUnlimited = wasUnlimited;
}

TEST_F(LayerElementTests, ClosesAtOnceWhatIsNotThere) {
  AnimatedLayerElement& element = moving();
  Diary diary(element);
  // It was never shown, so there is no "hide" and no frame is needed: Close reports the end
  // directly.
  element.Close();
  EXPECT_EQ(diary.take(), "hidden closed ");
}

TEST_F(LayerElementTests, EndsAllWaitsWhenItIsDestroyed) {
  AnimatedLayerElement& element = moving();
  const Async<> shown = element.ShowAsync();
  frames(3);
  element.object().destroy();
  EXPECT_TRUE(shown.done());
}

TEST_F(LayerElementTests, StaysAwayWhileTheGameEnds) {
  AnimatedLayerElement& element = moving();
  Diary diary(element);
  // Calling Show from the destruction callback is the hard case: while the world quits, even this
  // must not start a new showing.
  element.onDestroyedCallback.add(diary, [&](BaseLayerElement&) { element.Show(); });
  world->quit();
  EXPECT_EQ(diary.take(), "");
}

TEST_F(LayerElementTests, AQueueWaitsUntilTheElementIsGone) {
  AnimatedLayerElement& element = moving();
  ExecutionQueue queue;
  queue.Add(make<UiElementQueueItem>(&element));
  queue.Start();
  frames(15);
  EXPECT_EQ(element.state(), UiShowHideState::Shown);
  // The first item shows the element and runs until it is gone; this one only waits for the same
  // end and may start when the element is already there.
  UIHideQueueItem behind(element);
  behind.Start();
  EXPECT_TRUE(queue.isRunning() && behind.isRunning());
  element.Close();
  frames(15);
  EXPECT_EQ(queue.result(), ExecutionQueueResult::Success);
  EXPECT_EQ(behind.result(), ExecutionQueueResult::Success);
}

TEST_F(LayerElementTests, TheScreenTellsWhenAllLayersHaveComeAndGone) {
  std::string told;
  const auto hear = [&](Event<MoravelUIController&>& event, const char* what) {
    // The parameter "what" is captured by value because it ends with this call, while "told" lives
    // as long as the test.
    event.add(*world, [&told, what](MoravelUIController&) { told += what; });
  };
  hear(screen->onAllLayersShow, "show ");
  hear(screen->onAllLayersShown, "shown ");
  hear(screen->onAllLayersHide, "hide ");
  hear(screen->onAllLayersHidden, "hidden ");
  screen->Initialize();
  AnimatedLayerElement& element = moving();
  screen->AddElement(DefaultLayers::DefaultHUD, element);
  element.Show();
  screen->ShowAllLayers();
  // The layers count as shown only when the slowest is there, and the HUD waits for its element.
  frames(5);
  EXPECT_EQ(told, "show ") << "one is still on its way";
  frames(10);
  EXPECT_EQ(told, "show shown ");
  // Asking again repeats "show" at once. "shown" does not follow, because the hiding comes before
  // another frame.
  screen->ShowAllLayers();
  EXPECT_EQ(told, "show shown show ") << "all are there";
  screen->HideAllLayers();
  frames(15);
  EXPECT_EQ(told, "show shown show hide hidden ");
}

TEST_F(LayerElementTests, FollowsItsLayer) {
  screen->Initialize();
  BaseUILayer& layer = *screen->GetLayer(DefaultLayers::DefaultHUD);
  int closed = 0;
  layer.onClosed.add(*world, [&](BaseUILayer&) { ++closed; });
  AnimatedLayerElement& element = moving();
  screen->AddElement(DefaultLayers::DefaultHUD, element);
  Diary diary(element);

  // It has to wait for the layer.
  element.Show();
  // An element whose layer is not shown only tells its wish and comes with the layer.
  EXPECT_EQ(diary.take(), "wants-in ");
  layer.Show();
  // The layer is on its way for as long as the element in it is.
  EXPECT_EQ(layer.state(), UiShowHideState::Showing);
  frames(15);
  EXPECT_EQ(diary.take(), "show shown ");
  EXPECT_EQ(layer.state(), UiShowHideState::Shown);

  // The last wish counts, on the way in and on the way out.
  for (const int framesLater : {0, 5}) {
    layer.Hide();
    frames(framesLater);
    layer.Show();
    layer.Hide();
    layer.Show();
    frames(30);
    EXPECT_EQ(layer.state(), UiShowHideState::Shown);
    EXPECT_EQ(element.state(), UiShowHideState::Shown);
  }
  diary.take();

  layer.Hide();
  frames(15);
  EXPECT_EQ(element.state(), UiShowHideState::Hidden);
  EXPECT_EQ(layer.state(), UiShowHideState::Hidden);
  layer.Show();
  // Asked while the layer is on its way, this waits for its turn.
  layer.Close();
  frames(30);
  // The first two words belong to the Hide above. After "show", the close makes the element say
  // "hide" while its way in still runs, so "shown" comes after it; then it leaves and is closed
  // with the layer.
  EXPECT_EQ(diary.take(), "hide hidden show hide shown hidden closed ");
  EXPECT_EQ(layer.state(), UiShowHideState::Closed);
  EXPECT_EQ(closed, 1);
  // Closing a layer also empties it.
  EXPECT_TRUE(layer.GetElements().empty());
}

}  // namespace
}  // namespace mirrowen
