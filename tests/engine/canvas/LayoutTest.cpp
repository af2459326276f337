/*
 * Lays out rectangles, stacks, grids and lists on a canvas and compares where they end up on the
 * screen. The fixture's window makes canvas units equal to pixels, and y grows upwards from the
 * lower left corner, so the expected numbers can be worked out by hand. Changes to anchors,
 * parents or layout settings take effect with the next frame, which is why most checks follow one.
 */
#include "CanvasFixture.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollFit.h"
#include "engine/canvas/ScrollView.h"

namespace engine {
namespace {

// Corner 0 is the lower left and corner 2 the upper right, which is enough for rectangles that are
// not turned.
Rect onScreen(RectTransform& rect) {
  const auto corners = rect.worldCorners();
  return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

TEST_F(CanvasTest, placesRectanglesByAnchorsPivotAndOffsets) {
  // Spans x 300 to 700 and y 400 to 600. In the third case the anchor is its upper right corner,
  // (700, 600). The offset moves that to (690, 580), and as the pivot is the upper right corner
  // too, the child begins at (590, 530). In the fifth the anchors span the width, so the delta of
  // -20 makes it 380 wide.
  RectTransform& parent = box(*m_canvas, {500, 500}, {400, 200});
  const struct {
    Vector2 min, max, pivot, position, delta;
    Rect expected;
  } cases[] = {
      {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0}, {100, 50}, {450, 475, 100, 50}},
      {{0, 0}, {0, 0}, {0, 0}, {10, 20}, {100, 50}, {310, 420, 100, 50}},
      {{1, 1}, {1, 1}, {1, 1}, {-10, -20}, {100, 50}, {590, 530, 100, 50}},
      {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {0, 0}, {300, 400, 400, 200}},
      {{0, 0}, {1, 0}, {0.5f, 0}, {0, 5}, {-20, 30}, {310, 405, 380, 30}},
      {{0.25f, 0}, {0.75f, 1}, {0, 1}, {0, 0}, {0, 0}, {400, 400, 200, 200}},
  };
  for (const auto& c : cases) {
    RectTransform& rect = parent.object().createChild("child").add<RectTransform>();
    rect.m_anchorMin = c.min;
    rect.m_anchorMax = c.max;
    rect.m_pivot = c.pivot;
    rect.m_anchoredPosition = c.position;
    rect.m_sizeDelta = c.delta;
    frame();
    EXPECT_EQ(onScreen(rect), c.expected);
    const Vector2 min = rect.offsetMin(), max = rect.offsetMax();
    // Writing back the offsets that were just read must not move anything.
    rect.setOffsets(min, max);
    EXPECT_EQ(onScreen(rect), c.expected);
  }
}

TEST_F(CanvasTest, followsAnObjectThatIsMovedDirectly) {
  RectTransform& a = box(*m_canvas, {500, 500}, {400, 200});
  RectTransform& b = box(*m_canvas, {100, 100}, {50, 50});
  RectTransform& child = box(a.object(), {10, 10}, {20, 20});
  // Settles the layout first, so that the move below counts as a change made directly to the
  // object.
  frame();
  child.object().place.position.x += 7;
  frame();
  EXPECT_EQ(child.m_anchoredPosition, (Vector2{17, 10}));
  EXPECT_EQ(onScreen(child), (Rect{307, 400, 20, 20}));
  // Keeps the place on the screen, so the position within the parent changes: the centre (317,
  // 410) lies at (242, 335) from the lower left corner of b. Going back with InParent keeps those
  // numbers instead, and from the corner of a, (300, 400), they put the left edge at 300 + 242 -
  // 10 = 532.
  child.object().setParent(b.object(), KeepPlace::InWorld);
  frame();
  EXPECT_EQ(onScreen(child), (Rect{307, 400, 20, 20}));
  child.object().setParent(a.object(), KeepPlace::InParent);
  frame();
  EXPECT_EQ(onScreen(child), (Rect{532, 725, 20, 20}));
}

TEST_F(CanvasTest, showsTheWholeReferenceInEveryWindow) {
  // The canvas may grow beyond 1080 x 1920 but not shrink below it. At 1536 x 2048 the height
  // decides: the scale is 2048 / 1920, and the canvas becomes 1440 x 1920 units.
  for (const Vector2 window :
       {Vector2{1080, 1920}, Vector2{1170, 2532}, Vector2{1536, 2048}, Vector2{540, 960}}) {
    m_stage->setSize(window);
    frame();
    RectTransform& canvas = *rectOf(*m_canvas);
    EXPECT_GE(canvas.size().x, 1079.99f);
    EXPECT_GE(canvas.size().y, 1919.99f);
    const Rect shown = onScreen(canvas);
    EXPECT_NEAR(shown.x, 0, 0.01f);
    EXPECT_NEAR(shown.y, 0, 0.01f);
    EXPECT_NEAR(shown.width, window.x, 0.01f);
    EXPECT_NEAR(shown.height, window.y, 0.01f);
  }
}

TEST_F(CanvasTest, stacksChildrenAndSharesTheRoom) {
  RectTransform& column = box(*m_canvas, {500, 500}, {400, 600});
  StackLayout& stack = column.object().add<StackLayout>();
  // In the order left, top, right, bottom, as the results show: the column spans x 300 to 700 and
  // y 200 to 800, and the first child lies between 310 and 670 with its top at 780.
  stack.m_padding = {10, 20, 30, 40};
  stack.m_spacing = 5;
  RectTransform& first = box(column.object(), {}, {100, 100});
  RectTransform& hidden = box(column.object(), {}, {100, 100});
  hidden.object().setActive(false);
  RectTransform& second = box(column.object(), {}, {100, 50});
  // Takes what the others leave: 600 less 60 of padding, 100 for the first child and 5 of spacing
  // is 435. The inactive child takes no room. Once it is active, it costs another 105, which
  // leaves 330.
  second.object().add<LayoutElement>().m_flexibleHeight = 1;
  frame();
  EXPECT_EQ(onScreen(first), (Rect{310, 680, 360, 100}));
  EXPECT_EQ(onScreen(second), (Rect{310, 240, 360, 435}));

  // Moved in between, a child stays where it is until something changes.
  first.object().place.position.y += 11;
  frame();
  EXPECT_EQ(onScreen(first).y, 691);
  hidden.object().setActive(true);
  frame();
  EXPECT_EQ(onScreen(first).y, 680);
  EXPECT_EQ(onScreen(second), (Rect{310, 240, 360, 330}));

  // Back from a pool within a frame, it stands where its template had it.
  first.m_anchorMin = first.m_anchorMax = {0.5f, 0.5f};
  first.m_anchoredPosition = {};
  frame();
  EXPECT_EQ(onScreen(first).y, 680);

  // Without stretching, the children keep their own sizes and gather in the lower right corner,
  // inside the padding: 700 - 30 = 670 and 200 + 40 = 240.
  stack.m_vertical = stack.m_stretch = false;
  stack.m_alignment = Anchor::LowerRight;
  frame();
  EXPECT_NEAR(onScreen(second).right(), 670, 0.01f);
  EXPECT_NEAR(onScreen(first).y, 240, 0.01f);
}

TEST_F(CanvasTest, AListShowsNoSliverOfARow) {
  RectTransform& view = box(*m_canvas, {500, 500}, {400, 1});
  RectTransform& column = box(view.object(), {}, {400, 1});
  column.object().add<StackLayout>().m_spacing = 10;
  box(column.object(), {}, {400, 100});
  RectTransform& rows = box(column.object(), {}, {400, 1});
  rows.object().add<StackLayout>().m_spacing = 20;
  for (int i = 0; i < 2; ++i) box(rows.object(), {}, {400, 100});
  view.object().add<ScrollView>().m_content = &column;
  ScrollFit& fit = view.object().add<ScrollFit>();
  // From the top, the first box takes 0 to 100, the rows 110 to 210 and 230 to 330. A limit of 280
  // shows half of the last row and stays. At 240 only 10 of it would show, so the view ends at
  // 210, where the row before it ends; 220 falls into the gap and does the same.
  const struct {
    float most, height;
  } cases[] = {{500, 330}, {330, 330}, {280, 280}, {240, 210}, {220, 210}, {160, 160}, {50, 50}};
  for (const auto& c : cases) {
    fit.m_maxHeight = c.most;
    EXPECT_EQ(heightsOf(view, 400).preferred, c.height) << c.most;
  }
  fit.m_avoidsSlivers = false;
  fit.m_maxHeight = 240;
  EXPECT_EQ(heightsOf(view, 400).preferred, 240);
}

TEST_F(CanvasTest, fitsAnObjectToItsGrid) {
  RectTransform& rect = box(*m_canvas, {500, 500}, {330, 1});
  GridLayout& grid = rect.object().add<GridLayout>();
  grid.m_spacing = {10, 10};
  rect.object().add<SizeFitter>();
  std::vector<RectTransform*> cells;
  for (int i = 0; i < 7; ++i) cells.push_back(&box(rect.object(), {}, {}));
  int changes = 0;
  rect.sizeChanged.add(*this->m_stage, [&] { ++changes; });
  // Three cells with their gaps take 320 of the 330, so seven cells make three rows, again 320
  // high. The second frame finds nothing to change, so the size is reported once.
  frame();
  frame();
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(rect.size(), (Vector2{330, 320}));
  EXPECT_EQ(onScreen(*cells[4]), (Rect{445, 450, 100, 100}));
  EXPECT_EQ(onScreen(*cells[6]), (Rect{335, 340, 100, 100}));

  grid.m_alignment = Anchor::MiddleCenter;
  frame();
  // A full row is 320 wide and now begins 5 further in, at 340, so its middle cell is at 450. The
  // last cell is centred by itself and comes to the same x.
  EXPECT_EQ(onScreen(*cells[4]), (Rect{450, 450, 100, 100}));
  EXPECT_EQ(onScreen(*cells[6]), (Rect{450, 340, 100, 100})) << "alone in its row";
}

TEST_F(CanvasTest, AMistakeWhileOneIsPlacedStopsNobodyElse) {
  RectTransform& broken = box(*m_canvas, {100, 100}, {50, 50});
  RectTransform& other = box(*m_canvas, {300, 300}, {50, 50});
  int changes = 0;
  // Thrown in the middle of the layout. The other box was created later, and must still get its
  // size and its signal.
  broken.sizeChanged.add(*m_stage, [] { throw std::runtime_error("a mistake in one screen"); });
  other.sizeChanged.add(*m_stage, [&] { ++changes; });
  frame();
  EXPECT_EQ(changes, 1);
}

}  // namespace
}  // namespace engine
