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
  const Vector2 expected[] = {{0, 0}, {150, 0}, {0, layout.m_step}, {150, 0}, {300, 0}, {550, 0}};
  for (size_t i = 0; i < shortcuts.size(); ++i) {
    const auto place = shortcuts[i]->worldCorners()[0] - row.worldCorners()[0];
    EXPECT_EQ((Vector2{place.x, place.y}), expected[i]) << i;
  }
  EXPECT_EQ(layout.widths().preferred, 700);
  layout.m_least = 800;
  EXPECT_EQ(layout.widths().preferred, 800);
}

}  // namespace
}  // namespace mirrowen
