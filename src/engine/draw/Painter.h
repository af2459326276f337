#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/draw/Affine.h"
#include "engine/draw/Surface.h"

namespace engine {

class Font;
class Picture;

// One colour, or two that run into each other from the top of what is painted to its bottom.
struct Paint {
  Color top, bottom;
  Paint(Color color) : top(color), bottom(color) {}
  Paint(Color from, Color to) : top(from), bottom(to) {}
};

// A glyph and where its pen stands.
struct PlacedGlyph {
  const Font* font;
  uint32_t index;
  Vector2 at;
};

// How glyphs are painted: `outline` widens them on all sides, `blur` softens them.
struct GlyphLook {
  float size;
  Color color;
  float outline = 0;
  float blur = 0;
};

// Draws pictures, shapes and text onto a surface, y growing downwards.
//
//   painter.begin(surface, background);
//   painter.setPlacement(where, alpha);   // for all that follows
//   painter.fill({0, 0, 300, 80}, teal, 20);
//   painter.end();
//
// Nothing is drawn before `end`: the calls only note down what they are asked for, tile by tile. So what lies
// wholly under something opaque costs nothing, and a tile that shows the same as in the last frame is not
// touched.
class Painter {
 public:
  Painter();
  ~Painter();

  void begin(Surface& target, Color background);
  // Draws, and returns the area that changed.
  RectInt end();
  // What changed within that area.
  std::vector<RectInt> changes() const;

  // Begins on an endless plane of its own, of which the rectangle is seen, and at `most` so much. When
  // another one is seen in the next frame, only what has come into view is drawn: a town can scroll below the
  // screen. After `end`, another painter shows it by `plane`, and must be at its own end before this one
  // begins anew. While `isPassing`, no pictures are made for later use.
  void beginPlane(const RectInt& shown, Vector2Int most, Color background, bool isPassing = false);
  // With its zero point at `corner`, over all that was drawn there. Its background must be opaque. While a
  // camera comes nearer, a `stretch` from 1 to 2 saves drawing the plane anew in each frame.
  void plane(const Painter& other, Vector2 corner, float stretch = 1);

  // Begins on a clear surface of its own, as large as what is drawn, within `most`. While that grows or
  // shrinks, `other` shows it by `layer`, and it needs not be drawn anew in each size. `endLayer` is false
  // when there was no room for all: then it is to be drawn once more.
  void beginLayer(const Painter& other, const RectInt& most);
  bool endLayer();
  // Shows it at the present placement.
  void layer(const Painter& other);
  // What looks in this frame as it does on a layer is copied from there.
  void takeFrom(const Painter& layer);

  // Draws nothing, but makes ready what takes long when something is drawn for the first time.
  void beginAhead(const RectInt& most);

  // Where the coordinates of the following calls lie on the surface, and how solid they draw.
  void setPlacement(const Affine& placement, float alpha = 1);
  const Affine& placement() const;
  float alpha() const;
  // The pixels that can be drawn on, as far as no turned or round clip takes them away.
  RectInt limits() const;

  // Limits what follows to the inside of a rectangle, or with `outside` to all but it; clips add up until
  // undone. From its left edge on all can fade in over a width.
  void clip(Rect where, float radius = 0, bool outside = false, float fadeIn = 0);
  // Limits what follows to a slice around a centre. Angles in turns, clockwise from the top.
  void clipSlice(Vector2 center, float from, float turns);
  // What follows, until undone like a clip, fades as one picture.
  void fade(float alpha);
  void unclip();

  void fill(Rect where, const Paint& paint, float radius = 0);
  // The border of a rectangle, inside its edge.
  void outline(Rect where, const Paint& paint, float radius, float width);
  // A part of a ring with round ends; the radius reaches its middle.
  void arc(Vector2 center, float radius, float width, float from, float turns, const Paint& paint);
  void line(Vector2 from, Vector2 to, float width, const Paint& paint);
  // Each corner is cut off `radius` before its tip, at most half a side, and bent round.
  void polygon(std::span<const Vector2> points, const Paint& paint, float radius = 0);
  // A closed curve that goes smoothly through every point.
  void curve(std::span<const Vector2> points, const Paint& paint);
  void oval(Rect where, const Paint& paint);
  // The soft shadow of a rounded rectangle, reaching `blur` beyond it.
  void shadow(Rect where, float radius, float blur, Color color);

  // What `isPassing` is shown as it is, since another picture takes its place in a moment.
  void picture(const Picture& picture, Rect where, Color tint = {1, 1, 1, 1}, bool isPassing = false);
  // Stretches only the middle of a picture. `border` says in its pixels how wide the edges are that keep
  // their form: left, top, right, bottom; they are shown at `scale`.
  void nineSlice(const Picture& picture, Rect where, Vector4 border, float scale, Color tint = {1, 1, 1, 1});

  void text(std::span<const PlacedGlyph> glyphs, const GlyphLook& look);

  // True when this frame still has the time to draw a picture of so many pixels for later use.
  bool hasTimeFor(int pixels);

 private:
  struct Drawing;
  std::unique_ptr<Drawing> m_drawing;
};

}  // namespace engine
