/*
 * Draws shapes described in JSON onto a small surface and checks single pixels or the average
 * difference between two pictures. The shapes take named colours and text styles from the theme in
 * use, and pictures and other drawings from the assets folder, so both have to be in place before
 * a shape is read.
 */
#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/canvas/Shapes.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Surface.h"

namespace engine {
namespace {

class ShapesTest : public testing::Test {
 protected:
  ShapesTest() { Theme::use(Theme::load(assetPath("theme.json"))); }
  // The theme in use is shared by the whole program, so an empty one replaces it, and later tests
  // do not depend on this one.
  ~ShapesTest() override { Theme::use(make<Theme>()); }

  static Ref<Shapes> read(const std::string& json) { return make<Shapes>(json, assetPath("").string()); }

  // The picture of a frame, as it is after `frames` of them.
  Ref<Surface> draw(const Shapes& shapes, const Affine& place, float alpha = 1, int frames = 1) {
    Ref<Surface> surface = make<Surface>(200, 200);
    Painter painter;
    // Draws the same shapes again on the same painter and surface, which gives them the chance to
    // use the picture they keep. Each frame begins anew on white, so the result shows the last one
    // only.
    for (int i = 0; i < frames; ++i) {
      painter.begin(*surface, {1, 1, 1, 1});
      painter.setPlacement(place, alpha);
      shapes.draw(painter);
      painter.end();
    }
    return surface;
  }
};

// Whether it draws its shapes or the picture that it keeps of them must not show.
TEST_F(ShapesTest, LooksTheSameDrawnAndKept) {
  const std::vector<std::string> stall{R"(["soft", [20, 80, 60, 10], 5, 8, "#35406e33"])",
                                       R"(["poly", [10, 40, 90, 40, 80, 90, 20, 90], 6, "sea", "seaDeep"])",
                                       R"(["curve", [10, 40, 50, 10, 90, 40], "coral"])",
                                       R"(["oval", [50, 60, 20, 10], "#FFFFFF"])",
                                       R"(["line", [20, 20, 80, 20], 4, "ink"])",
                                       R"(["arc", [50, 60, 30], 4, 0, 0.75, "sun"])",
                                       R"(["box", [40, 70, 20, 20], 4, "white", "cream"])",
                                       R"(["picture", "tulip", [50, 30, 40], {"turn": 12, "flip": true}])",
                                       R"(["text", "2", [50, 60], "amount", 20])"};
  std::string all;
  std::vector<Ref<Shapes>> single;
  // Builds the shapes twice: all in one list, and each alone in a list of its own. Drawn one after
  // the other, the single ones have to give the same picture as the whole.
  for (const std::string& shape : stall) {
    all += (all.empty() ? "[" : ", ") + shape;
    single.push_back(read("[" + shape + "]"));
  }
  const Ref<Shapes> shapes = read(all + "]");
  for (const float scale : {1.f, 1.5f, 0.7f}) {
    const Affine place = Affine::move(20, 10) * Affine::scale(scale, scale);
    const Ref<Surface> kept = draw(*shapes, place, 1, 5);
    Surface drawn(200, 200);
    Painter painter;
    painter.begin(drawn, {1, 1, 1, 1});
    painter.setPlacement(place);
    for (const Ref<Shapes>& shape : single) shape->draw(painter);
    painter.end();
    double difference = 0;
    for (int y = 0; y < 200; ++y) {
      for (int x = 0; x < 200; ++x) {
        // Compares the lowest byte of a pixel, its blue. The differences may add up to just under
        // 12000 over the 40000 pixels, which leaves room for slightly different edges but not for
        // a missing or shifted shape.
        difference += std::abs(int(kept->row(y)[x] & 255) - int(drawn.row(y)[x] & 255));
      }
    }
    EXPECT_LT(difference / (200 * 200), 0.3) << scale;
  }
  EXPECT_LE(shapes->bounds().y, 10);
  EXPECT_GE(shapes->bounds().bottom(), 98);
}

// Half clear, the upper of two shapes must not show the lower one.
TEST_F(ShapesTest, FadesAsAWhole) {
  const Ref<Shapes> shapes =
      read(R"([["box", [0, 0, 100, 100], 0, "#000000"], ["box", [0, 0, 100, 100], 0, "#FFFFFF"]])");
  // Faded one by one, black would turn the white ground to a middle grey, and white over it would
  // only bring it to about three quarters. Faded together, only the white box counts and the pixel
  // stays fully white.
  EXPECT_EQ(draw(*shapes, {}, 0.5f)->row(50)[50], 0xFFFFFFFF);
}

// A drawing of drawings, such as an envelope with cards.
TEST_F(ShapesTest, ComesInOtherColours) {
  const Ref<Shapes> usual = Shapes::load("drawings/packIcon", assetPath("").string());
  const Color blue{0, 0, 1, 1};
  // The new colours have to reach the drawings inside the drawing as well. The usual one is drawn
  // afterwards, which also proves that it was left as it was.
  const Ref<Shapes> own = usual->inColours({{"SplatR_Highlight", blue}, {"SplatR_Shadow", blue}});
  EXPECT_EQ(draw(*own, {})->row(120)[24], 0xFF0000FF);
  EXPECT_NE(draw(*usual, {})->row(120)[24], 0xFF0000FF);
}

TEST_F(ShapesTest, TellsWhatIsWrong) {
  for (const char* wrong : {"[[\"blob\"]]",
                            "[[\"poly\", [1, 2], 0, \"ink\"]]",
                            "[[\"picture\", \"nothing\", [0, 0, 5]]]",
                            "[[\"box\", [1, 2], 0]]",
                            "{",
                            "[[\"drawing\", \"none\", [0, 0]]]"}) {
    // Mistakes must come out while reading and not at the first drawing: an unknown kind, a
    // polygon of a single point, a picture or drawing that does not exist, a box with two numbers,
    // and JSON that breaks off.
    EXPECT_THROW(read(wrong), std::runtime_error) << wrong;
  }
}

}  // namespace
}  // namespace engine
