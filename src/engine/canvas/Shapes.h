#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {

class Painter;
class Picture;

// A picture made of shapes, as text. They lie on each other in their order; x counts to the right, y
// downwards, from a point that whoever shows them chooses. Points are [x, y, x, y, …]. Colours are the
// theme's; of two, the first is at the shape's top and the second at its bottom.
//
//   [ ["poly", points, radius of the corners, colour, colour],
//     ["curve", points, colour, colour],                        closed, smoothly through all points
//     ["oval", [x, y, half width, half height], colour, colour],
//     ["box", [x, y, width, height], radius, colour, colour],
//     ["line", [x, y, x, y], width, colour, colour],            with round ends
//     ["arc", [x, y, radius], width, from, turns, colour],      a part of a ring, clockwise from the top
//     ["soft", [x, y, width, height], radius, blur, colour],    a shadow or a glow
//     ["picture", "tulip", [x, y, size], {"turn": 12, "flip": true, "alpha": 0.5}],     x and y of its middle
//     ["text", "20", [x, y], "amount", size],                   a style of the theme; x and y of its middle
//     ["drawing", "drawings/cap", [x, y], scale, turn] ]        others, from a file in the assets
//
// What consists of many is drawn once into a picture of its own, at the scale in which it is seen; but for
// what lies scattered in much space, such as glints on the sea.
class Shapes : public Object {
 public:
  // By their names, in place of the theme's.
  using Colours = std::map<std::string, Color>;

  // Throws a std::runtime_error that says what is wrong. Files named in the text are looked for in `folder`.
  Shapes(std::string_view json, const std::string& folder, const Colours& own = {});
  ~Shapes() override;

  // From a file like "drawings/cap", once for as long as somebody holds it. Throws like the constructor.
  static Ref<Shapes> load(const std::string& path, const std::string& folder);
  // The same file in other colours. Null for what didn't come from a file of its own.
  Ref<Shapes> inColours(const Colours& own) const;

  // Everything that it draws lies within.
  const Rect& bounds() const { return m_bounds; }
  // Around the painter's own zero point.
  void draw(Painter& painter) const;

  // Tells of all pictures that it holds: those that it is made of, and those that it keeps of itself.
  void eachPicture(const std::function<void(const Picture&)>& tell) const;
  // The latter can be let go at any time, or only what nobody has asked for since the last call.
  void forgetPictures() const;
  void forgetUnused() const;

 private:
  struct Shape;
  class Reader;
  // Itself as it looked at a scale, in pixels. Long things lie aslant, and one picture of them would be
  // mostly clear: so it is cut into upright pieces, each as high as what it shows.
  struct Piece {
    Ref<Picture> picture;
    Vector2 corner;
    float left = 0, width = 0;
  };
  struct View {
    float scale = 0;
    uint32_t asked = 0, lastAsked = 0;
    // They come one after the other, as frames have time for them.
    std::vector<Piece> pieces;
    bool isWhole = false;
  };

  void drawEach(Painter& painter) const;
  // Whether its pictures can be drawn at any size at once. If not, others begin to read them.
  bool isReady() const;
  const View* viewFor(Painter& painter) const;
  Piece cut(float scale, float left, float right) const;

  static Ref<Shapes> read(const std::string& path, const std::string& folder, const Colours& own);

  std::vector<Shape> m_shapes;
  std::string m_path, m_folder;
  Rect m_bounds;
  // How many shapes it is, with those of the drawings in it.
  size_t m_count = 0;
  // Whether it is little in much space, and whether some of it lies on other parts.
  bool m_isScattered = false, m_isLayered = false;
  mutable View m_views[3];
  mutable uint32_t m_clock = 0, m_forgottenAt = 0;
};

}  // namespace engine
