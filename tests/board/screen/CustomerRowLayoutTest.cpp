/*
 * Checks that CustomerRowLayout places customers side by side in sibling order and lets one that
 * changes places glide there over several frames.
 */
#include "board/screen/CustomerRowLayout.h"
#include "engine/canvas/CanvasFixture.h"

namespace mirrowen {
namespace {

using CustomerRowLayoutTest = engine::CanvasTest;

TEST_F(CustomerRowLayoutTest, WhoGetsAnotherPlaceWalksThere) {
  RectTransform& row = box(*m_canvas, {500, 500}, {800, 400});
  auto& layout = row.object().add<CustomerRowLayout>();
  layout.m_spacing = 20;
  RectTransform &first = box(row.object(), {}, {200, 400}), &second = box(row.object(), {}, {100, 400});
  const auto place = [&](RectTransform& customer) {
    return customer.worldCorners()[0].x - row.worldCorners()[0].x;
  };
  frame();
  EXPECT_EQ(place(first), 0);
  // 200 wide plus 20 of spacing.
  EXPECT_EQ(place(second), 220);

  second.object().setSiblingIndex(0);
  frame();
  EXPECT_EQ(place(second), 220) << "a finger on its way still finds the card";
  // The new target less the place where it still stands: 0 - 220.
  EXPECT_EQ(layout.wayLeft(second), -220);
  frame(0.1f);
  EXPECT_GT(place(second), 0);
  EXPECT_LT(place(second), 220);
  for (int i = 0; i < 50; ++i) frame();
  EXPECT_EQ(place(second), 0);
  // Now behind the narrower one: 100 + 20.
  EXPECT_EQ(place(first), 120);
}

}  // namespace
}  // namespace mirrowen
