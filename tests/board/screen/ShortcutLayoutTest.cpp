/*
 * Checks how ShortcutLayout packs shortcuts into a row, putting two narrow ones above each other
 * where they fit, and how the row's width follows with a delay when shortcuts come and go.
 */
#include "board/screen/ShortcutLayout.h"
#include "engine/canvas/CanvasFixture.h"

namespace mirrowen {
namespace {

using ShortcutLayoutTest = engine::CanvasTest;

TEST_F(ShortcutLayoutTest, NarrowOnesSharePlacesWithTheNextThatIsThere) {
  RectTransform& row = box(*m_canvas, {500, 500}, {800, 400});
  auto& layout = row.object().add<ShortcutLayout>();
  std::vector<RectTransform*> shortcuts;
  for (const float width : {150.f, 0.f, 150.f, 150.f, 250.f, 150.f}) {
    shortcuts.push_back(&box(row.object(), {}, {width, 400}));
  }
  frame();
  // The second has no width and is skipped, so the third shares the first one's column, a step
  // higher. The fourth can't share with the fifth, which is 250 wide, so they start at 150 and
  // 300, and the last at 300 + 250 = 550.
  const Vector2 expected[] = {{0, 0}, {150, 0}, {0, layout.m_step}, {150, 0}, {300, 0}, {550, 0}};
  for (size_t i = 0; i < shortcuts.size(); ++i) {
    const auto place = shortcuts[i]->worldCorners()[0] - row.worldCorners()[0];
    EXPECT_EQ((Vector2{place.x, place.y}), expected[i]) << i;
  }
  // The upper one's time hangs lower than the lower one's points stand.
  const auto add = [&](RectTransform& place, float height) {
    RectTransform& shortcut = box(place.object(), {}, {150, 400});
    RectTransform& label = box(shortcut.object(), {0, height}, {100, 40});
    label.m_anchorMin.y = label.m_anchorMax.y = 0;
  };
  add(*shortcuts[0], 180);
  add(*shortcuts[2], 20);
  layout.m_step = 160;
  frame();
  // At a step of 160 the two labels would overlap, so the upper one is raised to 200.
  EXPECT_EQ(shortcuts[2]->worldCorners()[0].y - row.worldCorners()[0].y, 200);
  EXPECT_EQ(layout.widths().preferred, 700);
  // One with points on top has a place of its own.
  add(*shortcuts[2], 180);
  frame();
  EXPECT_EQ(shortcuts[2]->worldCorners()[0].y, row.worldCorners()[0].y);
}

TEST_F(ShortcutLayoutTest, WhoStandsBehindIsStillFoundByAFingerOnItsWay) {
  RectTransform& row = box(*m_canvas, {500, 500}, {800, 400});
  auto& layout = row.object().add<ShortcutLayout>();
  const RectTransform& event = box(row.object(), {}, {150, 400});
  // Runs frames for the given time and returns the width that the row then asks for.
  const auto room = [&](float seconds) {
    for (float left = seconds; left > 0; left -= 0.02f) frame();
    return layout.widths().preferred;
  };
  EXPECT_EQ(room(0.02f), 150) << "whoever opens the board finds all in its place";
  room(1);
  RectTransform& gift = box(row.object(), {}, {200, 400});
  // The row grows gradually from 150 towards 150 + 200 = 350.
  EXPECT_LT(room(0.2f), 230);
  EXPECT_EQ(room(0.5f), 350);
  gift.object().setActive(false);
  EXPECT_EQ(room(0.6f), 350) << "a tap too many for a gift opens no event";
  // After the gift has gone the full width is held for a while before it shrinks to the event
  // alone.
  EXPECT_EQ(room(1), event.size().x);
}

}  // namespace
}  // namespace mirrowen
