/*
 * Draws with painters into small surfaces and compares the pixels, partly with values worked out
 * by hand and partly with a second drawing of the same scene. A painter remembers earlier frames
 * to save work, so many tests keep one lasting painter and set a fresh one beside it that has
 * nothing to remember: both must give the same picture. Tests with a TimedFrames object let time
 * pass before end(), to see which changes are shown at once and which may wait. The last ones
 * check how pictures are dropped and read again, and how fonts shape text.
 */
#include <gtest/gtest.h>

#include <optional>
#include <random>
#include <thread>

#include "engine/Files.h"
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "support/TemporaryFolder.h"
#include "support/TimedFrames.h"

namespace engine {
namespace {

constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1}, red{1, 0, 0, 1}, clear{};
// Loading gives null where there is no such file, so the tests assert the font before they use it.
constexpr const char* fontPath = "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf";

Ref<Picture> testPicture() {
  Ref<Surface> pixels = make<Surface>(40, 30);
  for (int y = 3; y < 27; ++y) {
    // Red grows with x and blue with y, so that a shifted or mirrored picture gives other pixels.
    // The largest values are 36 * 6 = 216 and 26 * 8 = 208, which still fit into a byte.
    for (int x = 3; x < 37; ++x) pixels->row(y)[x] = 0xFF000000 | uint32_t(x * 6) << 16 | uint32_t(y * 8);
  }
  return make<Picture>(pixels);
}

// Writes the surface as text, one letter a pixel and one line a row. A colour that is not named
// becomes '?', so a blended edge cannot pass for a full one.
std::string map(Surface& surface, std::initializer_list<std::pair<Pixel, char>> names) {
  std::string text;
  for (int y = 0; y < surface.height(); ++y) {
    for (int x = 0; x < surface.width(); ++x) {
      char name = '?';
      for (const auto& [pixel, letter] : names) {
        if (surface.row(y)[x] == pixel) name = letter;
      }
      text += name;
    }
    text += '\n';
  }
  return text;
}

TEST(Painter, keepsStraightEdgesOnWholePixels) {
  Surface surface(8, 5);
  Painter painter;
  painter.begin(surface, white);
  // With this shift the filled box would span 1.3 to 6.3 and 0.8 to 3.8. Its edges are rounded to
  // 1 to 6 and 1 to 4, and the outline's shift rounds to nothing.
  painter.setPlacement(Affine::move(0.3f, -0.2f));
  painter.fill({1, 1, 5, 3}, black);
  painter.outline({0, 0, 8, 5}, red, 0, 1);
  painter.end();
  EXPECT_EQ(map(surface, {{0xFFFFFFFF, '.'}, {0xFF000000, '#'}, {0xFFFF0000, 'r'}}),
            "rrrrrrrr\n"
            "r#####.r\n"
            "r#####.r\n"
            "r#####.r\n"
            "rrrrrrrr\n");
}

TEST(Painter, clipsToTheInsideAndTheOutside) {
  Surface surface(8, 4);
  Painter painter;
  painter.begin(surface, white);
  painter.clip({1, 0, 6, 4});
  // The third argument turns the clip round: what lies inside x 3 to 5 and y 1 to 3 is kept free.
  // Both clips hold together, so black needs to be in the first and out of the second.
  painter.clip({3, 1, 2, 2}, 0, true);
  painter.fill({0, 0, 8, 4}, black);
  painter.unclip();
  painter.unclip();
  // Lies outside the first clip, so it shows only if both have really been taken off.
  painter.fill({7, 3, 1, 1}, red);
  painter.end();
  EXPECT_EQ(map(surface, {{0xFFFFFFFF, '.'}, {0xFF000000, '#'}, {0xFFFF0000, 'r'}}),
            ".######.\n"
            ".##..##.\n"
            ".##..##.\n"
            ".######r\n");
}

// The outer one takes nothing from this part of the picture, so that only the inner one has to keep what lay
// there.
TEST(Painter, clipsWithinAClipInAThreadThatNeverDidBefore) {
  Surface surface(16, 16);
  std::thread([&] {
    Painter painter;
    painter.begin(surface, white);
    painter.clip({-300, -300, 320, 700}, 200);
    // With a radius of 4 on a side of 8 this is a circle around (8, 8): its middle turns black,
    // while the pixel at its corner (4, 4) keeps the white.
    painter.clip({4, 4, 8, 8}, 4);
    painter.fill({0, 0, 16, 16}, black);
    painter.unclip();
    painter.unclip();
    painter.end();
  }).join();
  EXPECT_EQ(surface.row(8)[8], 0xFF000000);
  EXPECT_EQ(surface.row(4)[4], 0xFFFFFFFF);
}

// All that is under the clip together, and none of what was there before.
TEST(Painter, fadesInFromTheLeftOfAClip) {
  Surface surface(100, 2);
  Painter painter;
  painter.begin(surface, white);
  painter.setPlacement(Affine::scale(2, 2));
  // The scale of 2 makes the clip span x from 10 to 90 and its fade 20 pixels wide. Pixel 10 has
  // its centre at 0.5 / 20 of the way, which leaves 255 * 0.975 = 249 of the white; pixel 20 is at
  // 10.5 / 20 and leaves 121.
  painter.clip({5, 0, 40, 1}, 0, false, 10);
  painter.fill({0, 0, 50, 1}, red);
  painter.fill({0, 0, 50, 1}, black);
  painter.unclip();
  painter.end();
  for (const auto& [x, expected] : {std::pair(9, 255), {10, 249}, {20, 121}, {30, 0}, {89, 0}, {90, 255}}) {
    EXPECT_NEAR(int(surface.row(1)[x] & 255), expected, 1) << x;
    // If each fill were faded by itself, the red would shine through the black and lift the red
    // channel above the blue one.
    EXPECT_EQ(surface.row(1)[x] & 255, surface.row(1)[x] >> 16 & 255) << x;
  }
}

TEST(Painter, mixesColorsByAlpha) {
  const struct {
    Color below, above;
    float alpha;
    Pixel expected;
  } cases[] = {
      {white, black, 0.5f, 0xFF7F7F7F},
      {black, white, 0.5f, 0xFF808080},
      {white, red, 0, 0xFFFFFFFF},
      {clear, {1, 0, 0, 0.5f}, 1, 0x80800000},
      {black, {1, 1, 1, 2}, 1, 0xFFFFFFFF},
  };
  for (const auto& c : cases) {
    Surface surface(5, 1);
    Painter painter;
    painter.begin(surface, c.below);
    painter.setPlacement({}, c.alpha);
    painter.fill({0, 0, 5, 1}, c.above);
    painter.end();
    EXPECT_EQ(surface.row(0)[0], c.expected);
    EXPECT_EQ(surface.row(0)[4], c.expected);
  }
}

TEST(Painter, letsShadowsFadeOut) {
  Surface surface(200, 200);
  Painter painter;
  painter.begin(surface, white);
  painter.shadow({50, 50, 100, 100}, 10, 20, black);
  painter.end();
  const auto light = [&](int x) { return int(surface.row(100)[x] & 255); };
  EXPECT_EQ(light(100), 0);
  // The shadow's edge runs through here, where it has half its strength. At 29, which is 21 pixels
  // outside, nothing of it is left.
  EXPECT_NEAR(light(50), 127, 12);
  EXPECT_EQ(light(29), 255);
  for (int x = 29; x < 100; ++x) EXPECT_LE(light(x + 1), light(x)) << x;
  // The box spans 50 to 150 on a surface of 200, so column x and column 199 - x mirror each other.
  for (int x = 0; x < 100; ++x) EXPECT_EQ(light(x), light(199 - x)) << x;
}

// All the cover that black paint leaves on white, in pixels.
double inked(const Surface& surface) {
  double sum = 0;
  for (int y = 0; y < surface.height(); ++y) {
    // White adds 0 and black 1, and a pixel that is half covered adds about a half. One channel is
    // enough, as the paint is grey throughout.
    for (int x = 0; x < surface.width(); ++x) sum += 1 - double(surface.row(y)[x] & 255) / 255;
  }
  return sum;
}

// Slanted, across many tiles, beyond the surface's edges, crossing itself: what is covered is the area.
TEST(Painter, coversAsMuchOfEachPixelAsAFormFills) {
  const std::vector<Vector2> triangle{{-100, 20.5f}, {290.25f, 3}, {130, 170}},
      box{{3, 4}, {3, 104}, {203, 104}, {203, 4}},
      knot{{10, 10}, {110, 10}, {110, 110}, {10, 110}, {10, 10}, {110, 10}, {110, 110}, {10, 110}};
  const auto drawn = [](auto draw) {
    Surface surface(300, 180);
    Painter painter;
    painter.begin(surface, white);
    draw(painter);
    painter.end();
    return inked(surface);
  };
  // The triangle's tip at the left lies outside.
  const double whole = 0.5 * ((290.25 + 100) * (170 - 20.5) - (130 + 100) * (3 - 20.5));
  const double upper = 20.5 - 17.5 * 100 / 390.25, lower = 20.5 + 149.5 * 100 / 230;
  EXPECT_NEAR(drawn([&](Painter& p) { p.polygon(triangle, black); }), whole - (lower - upper) * 50, 3);
  EXPECT_NEAR(drawn([&](Painter& p) { p.polygon(box, black); }), 200 * 100, 0.1);
  // A corner of radius r loses r * r / 6.
  EXPECT_NEAR(drawn([&](Painter& p) { p.polygon(box, black, 30); }), 200 * 100 - 4 * 150, 20);
  EXPECT_NEAR(drawn([&](Painter& p) { p.polygon(knot, black); }), 100 * 100, 0.1);
  EXPECT_NEAR(drawn([&](Painter& p) { p.oval({20, 20, 200, 100}, black); }), 3.14159 * 100 * 50, 30);
  const auto curveAt = [&](float x, float y) {
    return drawn([&](Painter& p) {
      p.setPlacement(Affine::move(x, y));
      p.curve(box, black);
    });
  };
  // Moving the shape by parts of a pixel may shift cover between pixels but must not change the
  // sum.
  EXPECT_NEAR(curveAt(50, 40), curveAt(50.5f, 40.3f), 1);
  EXPECT_GT(curveAt(50, 40), 200 * 100);
  EXPECT_EQ(drawn([&](Painter& p) { p.polygon({}, black); }), 0);
}

// Any mixture of calls, many of them opaque, turned or clipped.
void drawAnything(Painter& painter, const Picture& picture, const Font& font, uint32_t seed) {
  std::mt19937 random(seed);
  const auto number = [&](float from, float to) {
    return std::uniform_real_distribution<float>(from, to)(random);
  };
  for (int i = 0; i < 12; ++i) {
    Affine placement = Affine::move(number(0, 300), number(0, 150));
    if (random() % 2)
      placement = placement * Affine::turn(number(0, 6)) * Affine::scale(number(0.2f, 3), number(0.2f, 3));
    // Replaces the placement rather than adding to it, so what the caller had set does not move
    // these shapes. Two rounds in three are drawn at full alpha.
    painter.setPlacement(placement, random() % 3 ? 1 : number(0, 1));
    const Rect where{number(-200, 0), number(-100, 0), number(1, 500), number(1, 300)};
    const bool clipped = random() % 3 == 0;
    if (clipped)
      painter.clip({number(-100, 0), number(-100, 0), 200, 150},
                   number(0, 40),
                   random() % 2,
                   random() % 2 ? number(0, 90) : 0);
    // The lower colour is half transparent in one case of four, so that many shapes hide what is
    // beneath them and others must not.
    const Paint paint({number(0, 1), number(0, 1), 1, 1}, {number(0, 1), 0, 0, random() % 4 ? 1.f : 0.5f});
    switch (random() % 10) {
      case 0:
        painter.fill(where, paint, number(0, 50));
        break;
      case 1:
        painter.outline(where, paint, number(0, 50), number(1, 30));
        break;
      case 2:
        painter.arc({0, 0}, number(5, 90), number(1, 20), number(0, 1), number(0, 1), paint);
        break;
      case 3:
        painter.shadow(where, number(0, 30), number(0, 30), paint.top);
        break;
      case 4:
        painter.nineSlice(picture, where, {8, 8, 8, 8}, 1);
        break;
      case 5:
        painter.line({where.x, where.y}, {number(0, 200), number(0, 200)}, number(1, 9), paint);
        break;
      case 6: {
        std::vector<Glyph> glyphs;
        font.shape("Wave", glyphs);
        std::vector<PlacedGlyph> placed;
        for (const Glyph& glyph : glyphs)
          placed.push_back({glyph.font, glyph.index, {40.f * float(placed.size()), 0}});
        painter.text(placed, {number(10, 90), paint.top, number(0, 3), number(0, 3)});
        break;
      }
      case 7:
      case 8: {
        std::vector<Vector2> points;
        for (int point = 0; point < 3 + i; ++point) points.push_back({number(-200, 300), number(-100, 200)});
        if (random() % 2) {
          painter.polygon(points, paint, number(0, 30));
        } else {
          painter.curve(points, paint);
        }
        break;
      }
      case 9:
        painter.oval(where, paint);
        break;
    }
    if (clipped) painter.unclip();
  }
}

TEST(Painter, knowsANewSurfaceFromTheLast) {
  Painter painter;
  std::optional<Surface> surface;
  for (int i = 0; i < 2; ++i) {
    // The new surface takes the place of the old one in the same object, so its address is no sign
    // of a change. A painter that took the equal second frame for a still one would leave it
    // unpainted.
    surface.emplace(4, 1);
    painter.begin(*surface, white);
    painter.fill({0, 0, 2, 1}, black);
    // The whole width has to be reported as changed, the second time too.
    EXPECT_EQ(painter.end().width, 4);
    EXPECT_EQ(map(*surface, {{0xFFFFFFFF, '.'}, {0xFF000000, '#'}}), "##..\n");
  }
}

// Tiles that are covered or unchanged are skipped: that must never show.
TEST(Painter, drawsTheSameWhateverItDrewBefore) {
  const Ref<Picture> picture = testPicture();
  const Ref<Font> font = Font::load(fontPath);
  ASSERT_TRUE(font);
  Surface lasting(301, 150);
  // A display is sent nothing but the changes.
  Surface display(301, 150);
  Painter lastingPainter;
  for (uint32_t seed = 0; seed < 40; ++seed) {
    lastingPainter.begin(lasting, white);
    // Halving the seed draws each scene twice running: the even frame changes it, and the odd one
    // must report no change at all.
    drawAnything(lastingPainter, *picture, *font, seed / 2);
    const RectInt changed = lastingPainter.end();
    // Only the reported areas are copied. An area that was changed but not reported would leave
    // the display behind the surface, which the count below catches.
    for (const RectInt& area : lastingPainter.changes()) {
      for (int y = area.y; y < area.y + area.height; ++y)
        std::copy_n(lasting.row(y) + area.x, area.width, display.row(y) + area.x);
    }
    if (seed % 2) {
      EXPECT_EQ(changed.width, 0) << "the same frame drawn again";
      continue;
    }
    Surface fresh(301, 150);
    Painter freshPainter;
    freshPainter.begin(fresh, white);
    drawAnything(freshPainter, *picture, *font, seed / 2);
    freshPainter.end();
    int different = 0;
    for (int y = 0; y < 150; ++y) {
      for (int x = 0; x < 301; ++x) {
        // Counts a pixel once if either the surface or its copied display differs from the fresh
        // drawing.
        different += fresh.row(y)[x] != lasting.row(y)[x] || fresh.row(y)[x] != display.row(y)[x];
      }
    }
    ASSERT_EQ(different, 0) << "seed " << seed / 2;
  }
}

// Only where a part has changed, come or gone are the tiles gone through at all.
TEST(Painter, findsWhatHasChangedAmongManyParts) {
  const Ref<Picture> picture = testPicture();
  const Ref<Font> font = Font::load(fontPath);
  ASSERT_TRUE(font);
  std::mt19937 random(5);
  std::vector<uint32_t> parts{1, 2, 3, 4, 5, 6, 7, 8};
  uint32_t onPlane = 100;
  Surface lasting(601, 300), fresh(601, 300);
  Painter lastingPlane, lastingPainter;
  for (int frame = 0; frame < 200; ++frame) {
    // A reference into the list. Where parts are added or taken away, its index is worked out
    // before the list shifts.
    uint32_t& one = parts[random() % parts.size()];
    const uint32_t other = random();
    switch (random() % 6) {
      case 0:
        one = other;
        break;
      case 1:
        std::swap(one, parts.front());
        break;
      case 2:
        // At least four parts have to stay, because the drawing below looks at the third.
        if (parts.size() > 4) parts.erase(parts.begin() + (&one - parts.data()));
        break;
      case 3:
        parts.insert(parts.begin() + (&one - parts.data()), other);
        break;
      case 4:
        onPlane = other;
        break;
      default:
        break;  // a still frame
    }
    const auto draw = [&](Painter& plane, Painter& painter, Surface& surface) {
      plane.beginPlane({0, 0, 300, 150}, {300, 150}, clear);
      plane.clip({20, 20, 90, 60});
      drawAnything(plane, *picture, *font, onPlane);
      plane.end();
      painter.begin(surface, white);
      for (const uint32_t part : parts) {
        // Places only the clip: what is drawn in it sets placements of its own. The farthest clip
        // ends at 480 + 110 = 590 and 200 + 80 = 280, within the surface.
        painter.setPlacement(Affine::move(float(part % 7 * 80), float(part % 5 * 50)));
        painter.clip({0, 0, 110, 80}, float(part % 3 * 20));
        // A fade opens a level just as a clip does, so it needs an unclip of its own, before that
        // of the clip around it.
        if (part % 4 == 0) painter.fade(0.6f);
        drawAnything(painter, *picture, *font, part);
        if (part % 4 == 0) painter.unclip();
        painter.unclip();
        if (part != parts[2]) continue;
        // Has to be set again, since the part just drawn has left its own placement behind.
        painter.setPlacement(Affine::move(130, 70));
        painter.layer(plane);
      }
      painter.end();
    };
    draw(lastingPlane, lastingPainter, lasting);
    Painter freshPlane, freshPainter;
    draw(freshPlane, freshPainter, fresh);
    int different = 0;
    for (int y = 0; y < 300; ++y) {
      for (int x = 0; x < 601; ++x) different += fresh.row(y)[x] != lasting.row(y)[x];
    }
    ASSERT_EQ(different, 0) << "frame " << frame;
  }
}

// What fades is kept while nothing in it changes.
TEST(Painter, fadesTheSameWhateverItDrewBefore) {
  const Ref<Picture> picture = testPicture();
  const Ref<Font> font = Font::load(fontPath);
  ASSERT_TRUE(font);
  Surface lasting(301, 150);
  Painter lastingPainter;
  const float steps[] = {1, 0.8f, 0.6f, 0.4f, 0.7f, 1, 0.5f, 0.25f};
  for (uint32_t frame = 0; frame < 80; ++frame) {
    const auto draw = [&](Painter& painter, Surface& surface) {
      painter.begin(surface, white);
      // The ground changes every 3 frames, the fading part every 5, the alpha runs through 8
      // steps, and something on top comes and goes every 20. So each of them changes while others
      // stand still.
      drawAnything(painter, *picture, *font, frame / 3);
      const float alpha = steps[frame % std::size(steps)];
      // At full alpha there is no fade at all, so the same part goes back and forth between being
      // drawn as one and being drawn directly.
      if (alpha < 1) painter.fade(alpha);
      drawAnything(painter, *picture, *font, 100 + frame / 5);
      if (alpha < 1) painter.unclip();
      if (frame / 20 % 2) drawAnything(painter, *picture, *font, 200);
      painter.end();
    };
    draw(lastingPainter, lasting);
    Surface fresh(301, 150);
    Painter freshPainter;
    draw(freshPainter, fresh);
    int different = 0;
    for (int y = 0; y < 150; ++y) {
      for (int x = 0; x < 301; ++x) different += fresh.row(y)[x] != lasting.row(y)[x];
    }
    ASSERT_EQ(different, 0) << "frame " << frame;
  }
}

TEST(Painter, letsWhatBeginsToChangeWaitAMomentInALongFrame) {
  const TimedFrames time;
  Surface surface(100, 32);
  Painter painter;
  // Tells whether the colour asked for in this frame has reached the surface by its end. Only the
  // red channel is worked out, so it suits colours without green or blue.
  const auto isSeen = [&](Color color, float width = 100, int milliseconds = 7) {
    painter.begin(surface, white);
    painter.fill({0, 0, width, 32}, color);
    // Passes after the drawing calls and before end(), so that the painter finds the frame already
    // long when it comes to paint.
    time.pass(milliseconds);
    painter.end();
    return surface.row(0)[0] == (0xFF000000 | uint32_t(color.r * 255) << 16);
  };
  EXPECT_TRUE(isSeen(black)) << "nothing else could be shown there";
  EXPECT_TRUE(isSeen(black));
  // Two still frames came before, so this change is a beginning and may be put off: red is missing
  // for two frames and shown in the third.
  EXPECT_FALSE(isSeen(red));
  EXPECT_FALSE(isSeen(red));
  EXPECT_TRUE(isSeen(red)) << "not for ever";
  EXPECT_TRUE(isSeen(black)) << "in motion";
  // Three still frames end the motion. The box is then narrow, so its change of colour is a small
  // one.
  for (int i = 0; i < 3; ++i) isSeen(black, 30);
  EXPECT_TRUE(isSeen(red, 30)) << "it is only one thing";
  isSeen(red);
  // Several long frames in a row count as a slow device, where changes are no longer put off. The
  // single long frame further down must not have that effect.
  for (int i = 0; i < 3; ++i) isSeen(red, 100, 30);
  EXPECT_TRUE(isSeen(black)) << "on a slow device it would be seen half changed";
  for (int i = 0; i < 3; ++i) isSeen(black);
  isSeen(black, 100, 30);
  EXPECT_FALSE(isSeen(red)) << "one long frame makes no slow device";
}

TEST(Painter, showsAtOnceWhatTheDarkStepsInFrontOf) {
  const TimedFrames time;
  Surface surface(100, 32);
  Painter painter;
  const auto isDark = [&](bool isBehind) {
    painter.begin(surface, white);
    if (isBehind) painter.fill({1, 0, 99, 32}, red);
    // Lies over the red in one order and under it in the other, with nothing else changed. The red
    // pixel is pure only if the red comes last, and both changes of order have to show in the same
    // long frame.
    painter.fill({0, 0, 100, 32}, Color{0, 0, 0, 0.5f});
    if (!isBehind) painter.fill({1, 0, 99, 32}, red);
    time.pass(7);
    painter.end();
    return surface.row(0)[50] != 0xFFFF0000;
  };
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(isDark(false));
  EXPECT_TRUE(isDark(true));
  for (int i = 0; i < 2; ++i) isDark(true);
  EXPECT_FALSE(isDark(false));
}

TEST(Painter, showsAScreenThatFadesAsAWhole) {
  const TimedFrames time;
  Surface surface(100, 32);
  Painter painter;
  const auto isBlack = [&](float alpha) {
    painter.begin(surface, white);
    if (alpha < 1) painter.fade(alpha);
    painter.fill({0, 0, 100, 32}, black);
    if (alpha < 1) painter.unclip();
    time.pass(7);
    painter.end();
    return surface.row(0)[50] == 0xFF000000;
  };
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(isBlack(1));
  // A change of the whole screen's alpha has to show at once, although the frame is as long as
  // those in which other changes wait.
  EXPECT_FALSE(isBlack(0.8f));
}

TEST(Painter, letsNoCurtainHaveHoles) {
  const TimedFrames time;
  Surface surface(100, 32);
  Painter painter;
  const auto isBehind = [&](float curtain, Color color = black) {
    painter.begin(surface, white);
    // From 31 the curtain covers just the last row, and row 0 stays white. From -4 it reaches down
    // to 36 and covers the full height of 32, so all of it must come at once if it is opaque.
    painter.fill({0, curtain, 100, 40}, color);
    time.pass(7);
    painter.end();
    return surface.row(0)[50] != 0xFFFFFFFF;
  };
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(isBehind(31));
  EXPECT_TRUE(isBehind(-4));
  for (int i = 0; i < 3; ++i) isBehind(31);
  EXPECT_FALSE(isBehind(-4, Color{0, 0, 0, 0.5f})) << "a popup's shade may wait";
}

TEST(Painter, leavesNoHoleInATownThatIsDrawnPieceByPiece) {
  const TimedFrames time;
  Surface surface(640, 64);
  Painter town, screen;
  const auto isThere = [&](int height, float wave) {
    // Only the given height of the plane is asked for. Row 50 is outside it at 32 and inside at
    // 64, and then must not be left empty however long the frame was.
    town.beginPlane({0, 0, 640, height}, {640, 64}, black);
    town.fill({0, 0, 640, 64}, red);
    // A line that moves each time keeps the plane changing, so the last step does not follow a
    // still picture.
    town.fill({0, wave, 640, 1}, white);
    time.pass(7);
    town.end();
    screen.begin(surface, white);
    screen.plane(town, {0, 0});
    screen.end();
    return surface.row(50)[300] == 0xFFFF0000;
  };
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(isThere(32, float(i)));
  EXPECT_TRUE(isThere(64, 3));
}

// Gulls would be torn where two tiles meet.
TEST(Painter, letsATownWaitOnlyWhereMostOfItHasChanged) {
  const TimedFrames time;
  Surface surface(640, 32);
  Painter town, screen;
  const auto isSeen = [&](Color water, float gull) {
    town.beginPlane({0, 0, 640, 32}, {640, 32}, white);
    town.fill({0, 0, 640, 32}, water);
    town.fill({gull, 10, 20, 10}, black);
    time.pass(7);
    town.end();
    screen.begin(surface, white);
    screen.plane(town, {0, 0});
    screen.end();
    const Pixel* const row = surface.row(15);
    // Both must be right: the water far from the gull, and the last column of the gull itself, for
    // at 118 it covers 118 to 137.
    return row[600] == (0xFF000000 | uint32_t(water.r * 255) << 16) && row[size_t(gull) + 19] == 0xFF000000;
  };
  const Color day{1, 0, 0, 1}, night{0.2f, 0, 0, 1};
  for (int i = 0; i < 4; ++i) isSeen(day, 100);
  EXPECT_TRUE(isSeen(day, 118)) << "it flies into the next tile";
  // A long pause without frames comes before the change of the whole water, which may then be put
  // off.
  time.pass(300);
  EXPECT_FALSE(isSeen(night, 118)) << "it was covered, and comes back piece by piece";
}

// Wherever it has been before, and with something else on it now and then.
TEST(Painter, scrollsAPlaneWithoutATrace) {
  const Ref<Picture> picture = testPicture();
  const Ref<Font> font = Font::load(fontPath);
  ASSERT_TRUE(font);
  std::mt19937 random(3);
  Surface lasting(301, 150), fresh(301, 150);
  Painter plane, screen;
  Vector2Int corner;
  for (int step = 0; step < 60; ++step) {
    const auto move = [&](int farthest) { return int(random() % unsigned(2 * farthest + 1)) - farthest; };
    const int farthest = step % 20 == 19 ? 2000 : 40;
    corner = {corner.x + move(farthest), corner.y + move(farthest)};
    // Every twentieth step leaps somewhere else instead of going on by at most 40, so that little
    // of what was kept can be used again.
    if (farthest > 40) corner = {move(300), move(200)};
    // Pictures are scaled to their size once it was asked for a few times.
    for (int i = 0; i < 8 && step % 7 == 0; ++i) {
      Painter first;
      first.begin(fresh, white);
      drawAnything(first, *picture, *font, uint32_t(step / 7));
      first.end();
    }
    const auto show = [&](Painter& on, Painter& by, Surface& surface) {
      // With its origin at the corner, the plane shows on the screen what lies from minus the
      // corner on: at (70, 40) its column -70 falls on the screen's column 0.
      on.beginPlane({-corner.x, -corner.y, 301, 150}, {301, 150}, white);
      drawAnything(on, *picture, *font, uint32_t(step / 7));
      on.end();
      by.begin(surface, black);
      by.plane(on, {float(corner.x), float(corner.y)});
      by.fill({20, 30, 50, 40}, red, 12);
      by.end();
    };
    show(plane, screen, lasting);
    Painter freshPlane, freshScreen;
    show(freshPlane, freshScreen, fresh);
    int different = 0;
    for (int y = 0; y < 150; ++y) {
      for (int x = 0; x < 301; ++x) different += fresh.row(y)[x] != lasting.row(y)[x];
    }
    ASSERT_EQ(different, 0) << "step " << step;
  }
}

// As it would look if it were drawn anew for that distance, but for the last sharpness.
TEST(Painter, stretchesAPlaneInPlaceOfDrawingItAnew) {
  const auto draw = [](Painter& painter, float scale) {
    painter.setPlacement(Affine::scale(scale, scale));
    painter.fill({-40, -30, 90, 70}, red, 20);
    painter.fill({60, 20, 100, 60}, black);
  };
  Painter plane;
  for (const float stretch : {1.01f, 1.2f, 1.42f, 2.f}) {
    const Vector2 corner{70.3f, 44.8f};
    Surface stretched(301, 150), anew(301, 150);
    Painter screen, fresh;
    plane.beginPlane(
        {int(-corner.x / stretch) - 2, int(-corner.y / stretch) - 2, 301, 150}, {301, 150}, white);
    draw(plane, 1);
    plane.end();
    screen.begin(stretched, white);
    screen.plane(plane, corner, stretch);
    screen.end();
    fresh.begin(anew, white);
    fresh.setPlacement(Affine::move(corner.x, corner.y));
    const Affine moved = fresh.placement();
    fresh.setPlacement(moved * Affine::scale(stretch, stretch));
    fresh.fill({-40, -30, 90, 70}, red, 20);
    fresh.fill({60, 20, 100, 60}, black);
    fresh.end();
    int different = 0;
    for (int y = 0; y < 150; ++y) {
      for (int x = 0; x < 301; ++x) {
        const int there = int(stretched.row(y)[x] >> 8 & 255), here = int(anew.row(y)[x] >> 8 & 255);
        different += std::abs(there - here) > 160;
      }
    }
    EXPECT_LT(different, 30) << stretch;
  }
}

// While the plane moves, all on it is one layer, which nobody can tell from the real thing.
TEST(Painter, showsWhatLiesOnAPlaneAlikeInMotionAndAtRest) {
  Surface lasting(200, 150), fresh(200, 150);
  Painter plane, screen;
  float night = 0;
  const auto show = [&](Painter& by, Surface& surface, int x) {
    plane.beginPlane({-x, 0, 200, 150}, {200, 150}, white);
    plane.fill({0, 0, 90, 150}, Paint(red, black));
    plane.end();
    by.begin(surface, black);
    by.plane(plane, {float(x), 0});
    by.fill({0, 0, 200, 150}, Color{0, 0.3f, 0.6f, 0.2f});
    by.fade(night);
    if (night > 0) by.fill({0, 0, 200, 150}, black);
    by.unclip();
    by.shadow({20, 20, 120, 80}, 20, 12, {0, 0, 0, 0.5f});
    by.fill({20, 20, 120, 80}, Paint({1, 1, 0, 0.4f}, {0, 1, 0, 0.7f}), 20);
    by.clip({30, 30, 60, 60}, 15);
    by.fill({10, 40, 150, 30}, Color{1, 0, 1, 0.5f}, 9);
    by.unclip();
    by.end();
  };
  const auto difference = [&](int x) {
    Painter other;
    show(other, fresh, x);
    int most = 0;
    for (int y = 0; y < 150; ++y) {
      for (int c = 0; c < 200 * 32; c += 8) {
        const int there = int(lasting.row(y)[c / 32] >> c % 32 & 255),
                  here = int(fresh.row(y)[c / 32] >> c % 32 & 255);
        most = std::max(most, std::abs(there - here));
      }
    }
    return most;
  };
  for (int x = 0; x < 60; x += 7) {
    show(screen, lasting, x);
    EXPECT_LE(difference(x), 3) << x;
  }
  for (int i = 0; i < 6; ++i) show(screen, lasting, 56);
  EXPECT_EQ(difference(56), 0);
  for (const int x : {50, 40, 20, 5}) {
    night = float(x) / 50;
    show(screen, lasting, x);
    EXPECT_LE(difference(x), 3) << "as it gets light, at " << night;
  }
}

TEST(Painter, showsAPictureAlikeInMotionAndAtRest) {
  const Ref<Picture> picture = testPicture();
  for (const Vector2 size : {Vector2{40, 30}, Vector2{20, 15}, Vector2{80, 60}, Vector2{9, 7}}) {
    Surface surface(100, 80);
    Painter painter;
    const auto average = [&] {
      painter.begin(surface, black);
      painter.picture(*picture, {5, 5, size.x, size.y});
      painter.end();
      double sum = 0;
      for (int y = 0; y < 80; ++y) {
        for (int x = 0; x < 100; ++x) sum += surface.row(y)[x] >> 16 & 255;
      }
      return sum / double(size.x * size.y);
    };
    const double moving = average();
    for (int i = 0; i < 4; ++i) average();
    EXPECT_NEAR(average(), moving, 5) << size.x;
    EXPECT_GT(moving, 50);
  }
}

TEST(Painter, findsRoomForALayerInASmallerWindow) {
  Surface screen(1000, 1000);
  Painter painter, layer;
  painter.begin(screen, Color{0, 0, 1, 1});
  for (const int size : {1000, 100}) {
    int tries = 0;
    do {
      layer.beginLayer(painter, {0, 0, size, size});
      layer.fill({float(size) * 0.7f, 0, float(size) * 0.2f, 50}, Color{1, 0, 0, 1});
    } while (!layer.endLayer() && ++tries < 5);
    EXPECT_LT(tries, 5) << size;
  }
}

// A list may glide first, and then leave with its popup.
TEST(Painter, showsAPartAlikeAsAListAndAsALayer) {
  Surface surface(400, 300);
  Painter screen, part;
  for (const bool isList : {true, false, true, false}) {
    screen.begin(surface, white);
    const auto draw = [&] { part.fill({70, 40, 150, 90}, red); };
    if (isList) {
      part.beginPlane({-40, -40, 300, 200}, {300, 200}, {0, 0, 0, 0});
      draw();
      part.end();
    } else {
      do {
        part.beginLayer(screen, {0, 0, 400, 300});
        draw();
      } while (!part.endLayer());
    }
    screen.layer(part);
    screen.end();
    const auto isRed = [&](int x, int y) { return surface.row(y)[x] == 0xFFFF0000; };
    EXPECT_TRUE(isRed(70, 40) && isRed(219, 129)) << isList;
    EXPECT_FALSE(isRed(69, 40) || isRed(220, 129)) << isList;
  }
}

TEST(Picture, isReadAgainWhenAnotherSizeIsWanted) {
  const TemporaryFolder folder;
  const std::string file = folder.path / "picture.png";
  Surface pixels(200, 200);
  for (int y = 10; y < 190; ++y) std::fill_n(pixels.row(y) + 10, 180, 0xFF000000 | uint32_t(y));
  ASSERT_TRUE(pixels.savePng(file));
  const Ref<Picture> picture = Picture::load(file);
  const auto draw = [&picture](float size) {
    Surface surface(200, 200);
    Painter painter;
    painter.begin(surface, white);
    painter.setPlacement(Affine::move(0.5f, 0));
    painter.picture(*picture, {0, 0, size, size});
    painter.end();
    return std::vector<Pixel>(surface.row(0), surface.row(199) + 200);
  };
  const auto wait = [] {
    for (int second = 0; second < 20; ++second) Picture::tidy();
  };
  const std::vector<Pixel> small = draw(50), large = draw(150);
  wait();
  EXPECT_LT(picture->bytes(), size_t(200 * 200 * 4));
  EXPECT_EQ(draw(50), small);
  EXPECT_LT(picture->bytes(), size_t(200 * 200 * 4));
  EXPECT_EQ(draw(150), large);

  // Where its file has gone, a blurred one is better than none.
  wait();
  std::filesystem::remove(file);
  EXPECT_EQ(picture->pixels().row(100)[100] >> 24, 255u);
}

TEST(Picture, thatOthersHaveReadIsThereForAWhile) {
  const TimedFrames asOnADevice;
  const Ref<Picture> picture = Picture::load(assetPath("pictures/sailboat.webp").string());
  for (int second = 0; second < 20; ++second) Picture::tidy();
  for (int i = 0; i < 1000 && !picture->isReady(); ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  Picture::tidy();
  EXPECT_TRUE(picture->isReady());
}

// 書 has eight strokes one above the other: as wide as those of simpler characters, they would be one blot.
TEST(Font, leavesGapsBetweenManyStrokes) {
  const Ref<Font> font =
      Font::load("/usr/share/fonts/truetype/motoya-l-maruberi/MTLmr3m.ttf", {.embolden = 0.06f});
  ASSERT_TRUE(font);
  std::vector<Glyph> glyphs;
  font->shape("書", glyphs);
  const Ref<const GlyphMask> mask = font->mask(glyphs.at(0).index, 36, 0, 0, 0);
  const int middle = mask->width / 2;
  int gaps = 0;
  for (int y = 1; y + 1 < mask->height; ++y) {
    const auto cover = [&](int row) { return mask->cover[size_t(row * mask->width + middle + 5)]; };
    gaps += cover(y) < 150 && cover(y) <= cover(y - 1) && cover(y) < cover(y + 1);
  }
  EXPECT_GE(gaps, 5);
}

TEST(Font, takesMissingCharactersFromItsFallbacks) {
  const Ref<Font> font = Font::load(fontPath);
  const Ref<Font> other = Font::load("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf");
  ASSERT_TRUE(font && other);
  // Themes of other tests may have given it some.
  font->m_fallbacks = {};
  const auto lastResort = std::exchange(Font::lastResort(), {});
  EXPECT_FALSE(font->has(U'Ж'));
  font->m_fallbacks = {other};
  EXPECT_TRUE(font->has(U'Ж'));
  std::vector<Glyph> glyphs;
  font->shape("aЖ b\xC3", glyphs);
  ASSERT_EQ(glyphs.size(), 5u);
  EXPECT_EQ(glyphs[0].font, font.get());
  EXPECT_EQ(glyphs[1].font, other.get());
  EXPECT_EQ(glyphs[3].offset, 4u);
  EXPECT_EQ(Font::load("missing.ttf"), nullptr);
  Font::lastResort() = lastResort;
  EXPECT_EQ(Font::load(fontPath), font);

  std::vector<Glyph> apart, together;
  font->shape("V", apart);
  font->shape("A", apart);
  font->shape("VA", together);
  EXPECT_LT(together[0].advance, apart[0].advance) << "kerning";
  font->m_fallbacks.clear();
}

}  // namespace
}  // namespace engine
