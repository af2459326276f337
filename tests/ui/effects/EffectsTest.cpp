/*
 * Checks the effects that move, fill, scroll and lay out interface objects. Each test builds a
 * canvas from JSON, steps the world in hundredths of a second and compares positions or states
 * with values worked out by hand. The fixture ties the stage's layout to the world, so a change to
 * a rectangle takes effect in the frames that follow. Tweeners are started by hand, by a sequencer
 * or by the clips of a timeline.
 */
#include <gtest/gtest.h>

#include "content/framework/LocString.h"
#include "engine/World.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Stage.h"
#include "engine/timeline/PlayableDirector.h"
#include "ui/effects/FlyTargets.h"
#include "ui/effects/ImageFillTweener.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/effects/TransformTweener.h"
#include "ui/effects/TransformTweenerSequencer.h"

namespace mirrowen {
namespace {

class EffectsTest : public testing::Test {
 protected:
  EffectsTest() {
    // Without this the world would run its frames but never lay out this stage, and the positions
    // the tests expect would not come about.
    world->layout.add(*stage, [this] { stage->layOut(); });
  }

  // The children of a canvas as large as the window, whose middle is at (500, 500).
  SceneObject& build(const std::string& children) {
    stage->setSize({1000, 1000});
    // The member keeps the template alive after this method returns; the next build replaces it.
    source =
        make<Template>(R"({"Canvas": {"referenceSize": [1000, 1000]}, "children": [)" + children + "]}", "");
    SceneObject& canvas = source->instantiate(world->root());
    // One frame passes before the canvas is handed out, so tests start from a finished layout.
    world->runFrame({});
    return canvas;
  }
  void run(double seconds) {
    // Adding 0.5 rounds to the nearest step. Without it a product such as 0.29 * 100, which comes
    // out just below 29, would lose a frame.
    for (int i = int(seconds * 100 + 0.5); i > 0; --i) world->runFrame(TimeSpan::fromSeconds(0.01));
  }
  static void expectAt(const SceneObject& object, float x, float y) {
    EXPECT_NEAR(object.worldPosition().x, x, 1);
    EXPECT_NEAR(object.worldPosition().y, y, 1);
  }

  // The world has to be declared before the stage, which is constructed from it and is destroyed
  // first.
  Ref<World> world = make<World>();
  Ref<Stage> stage = make<Stage>(*world);
  Ref<Template> source;
};

TEST_F(EffectsTest, ACoinFliesToItsCounter) {
  SceneObject& canvas = build(R"(
    {"name": "counter", "RectTransform": {"anchoredPosition": [300, 400]},
     "children": [{"name": "spot", "RectTransform": {"anchoredPosition": [50, 0]}, "GenericFlyTargetComponent": {}}]},
    {"name": "coin", "active": false,
     "TransformTweener": {"ease": "Linear", "delay": 0.5, "settings": {"offset": [0, 10], "followTransform": true}}})");
  SceneObject &coin = *canvas.child("coin"), &counter = *canvas.child("counter");
  auto& tweener = *coin.find<TransformTweener>();
  tweener.m_settings.m_startPosition = TransformTweenerPosition(Vector2{100, 100});
  // The end is an object, not a point. Its child "spot" carries the fly target, so the coin heads
  // for 500 + 300 + 50 = 850 across and 500 + 400 + 10 = 910 up, with the offset's 10 included.
  tweener.m_settings.m_endPosition = TransformTweenerPosition(counter);
  int started = 0, completed = 0;
  tweener.onStart.add(*world, [&](AbstractTweener&) { ++started; });
  tweener.onComplete.add(*world, [&](AbstractTweener&) { ++completed; });

  tweener.StartFly();
  EXPECT_TRUE(coin.activeSelf());
  // The delay of 0.5 is not over, yet the coin already waits at its start, with the offset added.
  run(0.4);
  expectAt(coin, 100, 110);
  run(0.6);
  // Starting again in flight changes nothing: one second after the first start the coin is
  // halfway, at (100 + 850) / 2 = 475 and (110 + 910) / 2 = 510, and onStart has fired once.
  tweener.StartFly();
  expectAt(coin, 475, 510);
  EXPECT_EQ(started, 1);
  // The counter moves away, and the coin still finds it.
  rectOf(counter)->m_anchoredPosition = {-300, 400};
  // The end is read anew during the flight: 500 - 300 + 50 = 250.
  run(0.6);
  expectAt(coin, 250, 910);
  EXPECT_FALSE(tweener.isPlaying());
  EXPECT_EQ(completed, 1);

  // Setting the progress by hand moves the coin but does not count as a flight, so onComplete
  // stays at one call.
  tweener.SetProgress(0);
  expectAt(coin, 100, 110);
  tweener.SetProgress(1);
  expectAt(coin, 250, 910);
  run(0.1);
  EXPECT_EQ(completed, 1);
}

TEST_F(EffectsTest, ManyCoinsStartOneAfterTheOther) {
  const struct {
    int count;
    size_t after45ms, after105ms;
    // The children are counted after 0.04 and 0.11 seconds. Ten coins follow each other more
    // closely than five, so a third is out by then, and each flies for 0.5 instead of 1.
    float duration;
  } cases[] = {{5, 1, 2, 1}, {10, 1, 3, 0.5f}};
  for (const auto& [count, after45ms, after105ms, duration] : cases) {
    SceneObject& canvas = build(R"({"name": "coins", "TransformTweenerSequencer": {"instanceCount": )" +
                                std::to_string(count) + R"(, "template": {"TransformTweener": {}}}})");
    SceneObject& coins = *canvas.child("coins");
    auto& sequencer = *coins.find<TransformTweenerSequencer>();
    int landed = 0, completed = 0;
    sequencer.onInstanceComplete.add(*world, [&](TransformTweenerSequencer&) { ++landed; });
    sequencer.onComplete.add(*world, [&](AbstractTweener&) { ++completed; });
    sequencer.StartFly();
    // The first coin is made by StartFly itself, before a frame has run.
    EXPECT_EQ(coins.children().size(), 1);
    run(0.04);
    EXPECT_EQ(coins.children().size(), after45ms);
    run(0.07);
    EXPECT_EQ(coins.children().size(), after105ms);
    EXPECT_EQ(coins.children()[0]->find<TransformTweener>()->m_duration, duration);
    // At 0.91 seconds neither sequence is complete, and at 1.51 both are. onInstanceComplete fires
    // once for each coin, onComplete once for the whole.
    run(0.8);
    EXPECT_EQ(completed, 0);
    run(0.6);
    EXPECT_EQ(landed, count);
    EXPECT_EQ(completed, 1);
    // The listeners refer to counters that end with this round, so the sequencer has to go too.
    canvas.destroy();
  }
}

TEST_F(EffectsTest, WhatIsAttachedToAFlightLandsWithIt) {
  SceneObject& canvas = build(R"(
    {"name": "card", "RectTransform": {"anchoredPosition": [-200, 0]}},
    {"name": "album", "RectTransform": {"anchoredPosition": [200, 0]}, "children": [{"name": "old"}]},
    {"name": "flight", "TransformTweener": {"duration": 0.1},
     "TransformTweenerAttachExtension": {"target": "/card", "worldScaleStays": true,
       "endBehaviour": "PlaceInFinalContainer", "useEndTargetAsFinelContainer": true, "cleanFinalContainer": true},
     "TransformTweenerEnableExtension": {"targets": ["/sparks"]}},
    {"name": "sparks", "active": false})");
  SceneObject &card = *canvas.child("card"), &album = *canvas.child("album");
  auto& tweener = *canvas.child("flight")->find<TransformTweener>();
  // The extension names no container of its own; the end target set here becomes the one in which
  // the card is placed.
  tweener.m_settings.m_endPosition = TransformTweenerPosition(album);
  tweener.StartFly();
  run(0.02);
  // In flight the card hangs on the tweener's object at position zero, so it moves along with it.
  EXPECT_EQ(card.parent(), &tweener.object());
  EXPECT_EQ(card.place.position, Vector3());
  EXPECT_TRUE(canvas.child("sparks")->activeSelf());
  run(0.2);
  // One child means that "old" was cleared out and the card took its place.
  ASSERT_EQ(album.children().size(), 1);
  EXPECT_EQ(card.parent(), &album);
  EXPECT_FALSE(canvas.child("sparks")->activeSelf());
}

TEST_F(EffectsTest, TimelinesSetOffTweenersAndScroll) {
  SceneObject& canvas = build(R"(
    {"name": "bar", "Image": {}, "ImageFillTweener": {"startFill": 0.2, "endFill": 0.8, "ease": "Linear"}},
    {"name": "view", "RectTransform": {"sizeDelta": [200, 100]}, "ScrollView": {"content": "content", "horizontal": true},
     "children": [{"name": "content", "RectTransform": {"sizeDelta": [2000, 100]}, "children": [
       {"name": "a", "RectTransform": {"anchoredPosition": [300, 0]}},
       {"name": "b", "RectTransform": {"anchoredPosition": [-400, 0]}}]}]},
    {"name": "show", "PlayableDirector": {"duration": 4}, "children": [
      {"name": "1", "TweenerClip": {"from": 1, "to": 2, "keepEase": true, "target": "/bar"}},
      {"name": "2", "ScrollRectScrollClip": {"from": 0.5, "to": 1, "target": "/view", "targetTransform": "/view/content/a"}},
      {"name": "3", "ScrollRectScrollClip": {"from": 2, "to": 3, "target": "/view", "targetTransform": "/view/content/b"}}]})");
  // These are references, so each check below reads the current value.
  const float& filled = canvas.child("bar")->find<Image>()->m_fillAmount;
  const float& content = rectOf(*canvas.child("view/content"))->m_anchoredPosition.x;
  auto& director = *canvas.child("show")->find<PlayableDirector>();
  director.play();
  run(0.4);
  // At 0.4 no clip has begun: the fill is still the image's own 1, not the tweener's start of 0.2.
  EXPECT_EQ(content, 0);
  EXPECT_EQ(filled, 1);
  run(1.1);
  // To bring "a" at 300 to the middle, the content moves to -300. The fill is halfway through its
  // clip: 0.2 + 0.5 * 0.6 = 0.5.
  EXPECT_NEAR(content, -300, 1);
  EXPECT_NEAR(filled, 0.5f, 0.02f);
  run(1);
  // At 2.5 the second scroll is halfway from -300 to 400, which is 50; the wide tolerance allows
  // for the frame steps.
  EXPECT_NEAR(content, 50, 15);
  run(0.6);
  EXPECT_NEAR(content, 400, 1);
  EXPECT_NEAR(filled, 0.8f, 0.001f);
  // Back before the clip and over it again.
  director.setTime(0.9);
  // The timeline is now at about 1.1, a tenth into the clip, so the fill is near 0.2 + 0.1 * 0.6 =
  // 0.26 and no longer 0.8.
  run(0.2);
  EXPECT_NEAR(filled, 0.25f, 0.03f);
}

TEST_F(EffectsTest, AViewScrollsToTheRowThatIsMeant) {
  // Knows a single row by its address and answers null for others, which lets the test choose the
  // object a row leads to.
  class References final : public IVeskObjectReferenceUtil {
   public:
    SceneObject* FindContextTarget(const VeskTableItem& row) override {
      return &row == known ? shown : nullptr;
    }
    const VeskTableItem* known = nullptr;
    SceneObject* shown = nullptr;
  } references;
  SceneObject& canvas = build(R"(
    {"name": "view", "RectTransform": {"sizeDelta": [200, 400]}, "ScrollView": {"content": "content"}, "ScrollRectDisabler": {},
     "children": [{"name": "content", "RectTransform": {"sizeDelta": [200, 2000]}, "children": [
       {"name": "offer", "RectTransform": {"anchoredPosition": [0, 300]}},
       {"name": "last", "RectTransform": {"anchoredPosition": [0, -950]}}]}]})");
  auto& view = *canvas.child("view")->find<ScrollView>();
  RectTransform& content = *view.m_content;
  const Ref<LocTextDefinition> row = make<LocTextDefinition>(), other = make<LocTextDefinition>();
  references.known = row.get();
  references.shown = content.object().child("offer");
  AutoScrollTarget::SetTarget(*row);
  // Cleaning with a row that is not the target leaves the target alone.
  AutoScrollTarget::CleanTarget(*other);
  ASSERT_EQ(AutoScrollTarget::TargetItem(), row.get());
  // The other row is neither the target nor known to the references, so there is nothing to scroll
  // to.
  EXPECT_FALSE(AutoScrollTarget::Scroll(view, *other, references));
  EXPECT_TRUE(AutoScrollTarget::Scroll(view, *row, references));
  run(0.6);
  EXPECT_NEAR(content.m_anchoredPosition.y, -300, 1);
  references.shown = content.object().child("last");
  AutoScrollTarget::Scroll(view, *row, references);
  run(0.6);
  // Centring "last" would take 950, but the content can move only (2000 - 400) / 2 = 800 before
  // its end meets the edge of the view.
  EXPECT_NEAR(content.m_anchoredPosition.y, 800, 1);
  // The target is kept behind static calls and so would outlast this test if it were not cleaned.
  AutoScrollTarget::CleanTarget(*row);
  EXPECT_EQ(AutoScrollTarget::TargetItem(), nullptr);

  EXPECT_TRUE(view.m_vertical);
  content.m_sizeDelta.y = 300;
  run(0.01);
  EXPECT_FALSE(view.m_vertical);
  // Content exactly as high as the view can still be scrolled; only lower content switches it off.
  content.m_sizeDelta.y = 400;
  run(0.01);
  EXPECT_TRUE(view.m_vertical);
}

TEST_F(EffectsTest, LayoutsFollowTheirSurroundings) {
  SceneObject& canvas = build(R"(
    {"name": "panel", "RectTransform": {"sizeDelta": [400, 200]}, "children": [
      {"name": "bar", "RectTransform": {"anchorMin": [0, 0.5], "anchorMax": [1, 0.5], "sizeDelta": [-20, 50]},
       "LayoutMoveAndReadjust": {"target": "/screen", "targetChildIndex": 5, "stretchLeft": true, "stretchRight": true}}]},
    {"name": "screen", "RectTransform": {"sizeDelta": [800, 800]}, "children": [{"name": "1"}, {"name": "2"}]},
    {"name": "scaled", "RectTransform": {"sizeDelta": [100, 50]}, "UILayoutScaler": {}},
    {"name": "beside", "RectTransform": {"sizeDelta": [90, 50]}, "LeastWidth": {"width": 100}})");
  run(0.02);
  SceneObject& screen = *canvas.child("screen");
  // Index 5 lies past the two children of the screen, so the bar is put at the end, at index 2.
  ASSERT_EQ(screen.children().size(), 3);
  const RectTransform& bar = *rectOf(*screen.child("bar"));
  EXPECT_EQ(screen.child("bar")->siblingIndex(), 2);
  // The margins of 10 on both sides survive the move, and the width follows the new parent: 800 -
  // 20 = 780 instead of 400 - 20 = 380.
  EXPECT_EQ(bar.offsetMin().x, 10);
  EXPECT_EQ(bar.offsetMax().x, -10);
  EXPECT_EQ(bar.size().x, 780);

  SceneObject& scaled = *canvas.child("scaled");
  rectOf(scaled)->m_sizeDelta = {200, 50};
  run(0.02);
  // The scale is the new size over the first one: 200 / 100 = 2 across, 50 / 50 = 1 up.
  EXPECT_EQ(scaled.place.scale, (Vector3{2, 1, 1}));

  SceneObject& beside = *canvas.child("beside");
  EXPECT_EQ(beside.find<CanvasGroup>()->m_alpha, 0);
  // The least width itself is enough: 90 is hidden, 100 is seen.
  rectOf(beside)->m_sizeDelta.x = 100;
  run(0.02);
  EXPECT_EQ(beside.find<CanvasGroup>()->m_alpha, 1);
}

}  // namespace
}  // namespace mirrowen
