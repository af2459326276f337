/*
 * Checks the two ways of darkening the screen around something: a highlight with one hole that
 * follows its target or a given area, and a grey-out that keeps a list of holes. The fixture puts
 * a highlight and a target of 100 by 50 into the DefaultHUD layer. Transitions take no time, so a
 * test can show, move or hide and then read the hole after a few frames. Highlighted objects may
 * also be lifted by changing their canvas, and what was changed there has to be put back.
 */
#include "engine/canvas/Image.h"
#include "engine/draw/Picture.h"
#include "foundation/PooledInstance.h"
#include "ui/ScreenFixture.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/highlight/MoravelUIHighlightController.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {
namespace {

class HighlightTest : public ScreenTest {
 protected:
  HighlightTest() {
    screen->Initialize();
    screen->ShowAllLayers();
    highlight = &build<BaseHighlight>(
        R"({"RectTransform": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0], "pivot": [0, 0]},
      "BaseHighlight": {"mask": "hole", "screenFade": "hole/dark", "padding": [10, 5], "transitionInTime": 0, "transitionOutTime": 0},
      "children": [{"name": "hole", "RectTransform": {"anchorMin": [0, 0], "anchorMax": [0, 0]}, "Mask": {"inverted": true},
        "children": [{"name": "dark", "RectTransform": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0]}, "Image": {}}]}]})");
    screen->AddElement(DefaultLayers::DefaultHUD, *highlight);
    target = &screen->GetLayer(DefaultLayers::DefaultHUD)->object().createChild("target");
    // Unmoved, it covers {490, 935, 100, 50}, the middle of a stage of 1080 by 1920. The
    // rectangles in the tests start from this.
    needRect(*target).m_sizeDelta = {100, 50};
  }

  // The hole on the screen.
  Rect hole() {
    // The mask is moved and laid out while frames run, so a change made just before shows up only
    // after them.
    frames(2);
    return UILayerUtil::CalculateScreenRect(highlight->m_mask->object());
  }

  BaseHighlight* highlight;
  SceneObject* target;
};

TEST_F(HighlightTest, TheHoleFollowsItsTarget) {
  highlight->TrackObject({target});
  highlight->Show();
  // The padding of 10 and 5 goes on both sides: 490 - 10 = 480, 935 - 5 = 930, 100 + 20 = 120, 50
  // + 10 = 60.
  EXPECT_EQ(hole(), (Rect{480, 930, 120, 60}));
  needRect(*target).m_anchoredPosition = {100, 0};
  EXPECT_EQ(hole(), (Rect{580, 930, 120, 60}));
  // The dark covers the screen all the same.
  EXPECT_EQ(highlight->m_screenFade->worldCorners()[0], (Vector3{0, 0, 0}));
  // The dark is a child of the hole, so it has to make up for each move and change of size of its
  // parent.
  EXPECT_EQ(highlight->m_screenFade->worldCorners()[2], (Vector3{1080, 1920, 0}));
  highlight->Hide();
  // Hiding also forgets the target; it must be given again before the next Show().
  EXPECT_FALSE(highlight->isTrackingObject());

  highlight->ShowScreenArea({100, 100, 200, 100});
  highlight->Show();
  highlight->setSize({100, 100});
  highlight->setCenter({300, 200});
  // A size of 100 by 100 around (300, 200) starts at (250, 150), and the padding is added to that
  // as well.
  EXPECT_EQ(hole(), (Rect{240, 145, 120, 110}));
  highlight->ShowScreenFade();
  EXPECT_EQ(hole().width, 0);
  EXPECT_TRUE(highlight->isFullScreenFade());
  highlight->TrackObject({target});
  EXPECT_FALSE(highlight->isFullScreenFade());
}

TEST_F(HighlightTest, LiftsObjectsAndPutsThemBack) {
  auto& canvas = target->add<Canvas>();
  canvas.m_sortingOrder = 3;
  highlight->TrackObjectOverlay({target});
  // The same target again, now untouchable. The later call decides, yet Hide() must bring back the
  // values from before the first one: the order 3, not the 1000 that the first lift may have set.
  highlight->TrackObjectOverlay({target}, false);
  highlight->Show();
  EXPECT_FALSE(canvas.m_touchable);
  EXPECT_EQ(canvas.m_sortingOrder, 1000);
  EXPECT_TRUE(canvas.m_overrideSorting);
  highlight->Hide();
  EXPECT_TRUE(canvas.m_touchable);
  EXPECT_EQ(canvas.m_sortingOrder, 3);
  EXPECT_FALSE(canvas.m_overrideSorting);
}

// As a customer's card does in the middle of a lesson.
TEST_F(HighlightTest, WhatGoesIntoItsPoolIsPutBackBeforeSomebodyElseUsesIt) {
  auto& card = target->add<PooledInstance>();
  auto& canvas = target->add<Canvas>();
  highlight->TrackObjectOverlay({target}, false);
  ASSERT_FALSE(canvas.m_touchable);
  // There is no Hide() here: going back to the pool must be enough to undo the lift.
  card.ReturnToPool();
  EXPECT_TRUE(canvas.m_touchable);
  EXPECT_FALSE(canvas.m_overrideSorting);
}

TEST_F(HighlightTest, CutsObjectsOutOfTheDark) {
  auto& dark = build<BaseGreyOutController>(
      R"({"RectTransform": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}, "BaseGreyOutController": {}})");
  screen->AddElement(DefaultLayers::DefaultHUD, dark);
  frames(2);
  dark.AddMaskForUIObject(*target);
  dark.ShowScreenArea({0, 0, 10, 20});
  dark.Show();
  // A picture twice as wide as it is high, the left half of it clear.
  const auto pixels = make<Surface>(2, 1);
  pixels->row(0)[1] = 0xffffffff;
  auto& image = target->add<Image>();
  image.m_picture = make<Picture>(pixels);
  // Added after Show(), and still expected among the holes at once.
  dark.AddMaskForUIObjectWithSprite(*target, image);
  const GreyOut& shade = *dark.object().findBelow<GreyOut>();
  ASSERT_EQ(shade.holes.size(), 3u);
  // Unlike the highlight above, this hole has exactly the size of its target, and the holes stand
  // in the order in which they were added.
  EXPECT_EQ(shade.holes[0].area, (Rect{490, 935, 100, 50}));
  EXPECT_EQ(shade.holes[1].area, (Rect{0, 0, 10, 20}));
  EXPECT_EQ(shade.holes[2].area, shade.holes[0].area);
  // The picture is turned round: where it is clear the dark stays, and where it is opaque the dark
  // goes.
  EXPECT_EQ(shade.holes[2].around->pixels().row(0)[0], 0xffffffff);
  EXPECT_EQ(shade.holes[2].around->pixels().row(0)[1], 0u);
  dark.Hide();
  EXPECT_TRUE(shade.holes.empty());
}

}  // namespace
}  // namespace mirrowen
