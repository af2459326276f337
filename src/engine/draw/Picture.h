#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Surface.h"

namespace engine {

// A picture scaled to the size at which it is shown, with each row cut into runs: what is clear is skipped,
// what is opaque copied, and only edges are blended.
class Sprite : public Object {
 public:
  explicit Sprite(Ref<const Surface> pixels);

  const Surface& pixels() const { return *m_pixels; }
  bool opaque() const { return m_opaque; }
  // Draws `count` pixels of a row from column x on; `tint` as pixels::blendTinted takes it.
  void drawRow(Pixel* to, int x, int y, int count, Pixel tint) const;

 private:
  enum Kind : uint8_t { Clear, Blend, Copy };
  struct Run {
    uint16_t end;
    Kind kind;
  };

  Ref<const Surface> m_pixels;
  std::vector<Run> m_runs;
  std::vector<uint32_t> m_rows;
  bool m_opaque = true;
};

// A picture that does not change once it is made. It keeps smaller versions of itself: levels that each have
// half the area of the one before, for pictures in motion, and finely filtered ones for sizes that stay.
class Picture : public Object {
 public:
  explicit Picture(Ref<Surface> pixels);

  // Reads a file, once for as long as somebody holds its picture. Null when there is no such picture.
  static Ref<Picture> load(const std::string& path);
  // Has files read by other cores while this one goes on. Whoever loads one of them finds it there, for as
  // long as the result is held.
  class Reading;
  using Readings = std::vector<std::shared_ptr<Reading>>;
  static Readings readAhead(const std::vector<std::string>& paths);
  // The files of all pictures that are there, in the order in which they were read.
  static std::vector<std::string> loadedFiles();

  int width() const { return m_pixels->width(); }
  int height() const { return m_pixels->height(); }
  const Surface& pixels() const { return *m_pixels; }
  // The part of it that is not clear, as parts of its width and height.
  const Rect& content() const { return m_content; }
  // The same without its colours.
  const Picture& grey() const;
  // What it takes in memory, with all versions of itself.
  size_t bytes() const;
  // Lets go of those versions. They come back when they are needed.
  void forgetVersions() const;
  // Tells apart all pictures ever made.
  uint64_t id() const { return m_id; }

  // A level, with a clear margin of so many pixels on each side. Level 0 has the full size.
  static constexpr int Levels = 14;
  const Ref<const Surface>& level(int index) const;
  // The level itself or the next larger one, whichever is there without scaling anything.
  int nearestLevel(int index) const;
  // What is clear all around needs none.
  int margin(int level) const { return level == 0 && m_hasClearEdge ? 0 : 1; }

  // The picture at exactly this size, null until it was asked for it a few times in a row. Scaling takes a
  // while: it uses up `pixelsToScale`, and waits for a later frame when none are left.
  Ref<const Sprite> sprite(float width, float height, int& pixelsToScale) const;

 private:
  struct Size {
    float width = 0, height = 0;
    uint32_t asked = 0, lastAsked = 0;
    Ref<const Sprite> sprite;
  };

  Ref<const Surface> m_pixels;
  uint64_t m_id;
  Rect m_content;
  bool m_hasClearEdge = false;
  mutable Ref<Picture> m_grey;
  mutable std::array<Ref<const Surface>, Levels> m_levels;
  mutable std::array<Size, 12> m_sizes;
  mutable uint32_t m_clock = 0;
};

// Scaled with a filter that keeps edges crisp.
Ref<Surface> scaled(const Surface& from, int width, int height);

}  // namespace engine
