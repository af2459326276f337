#pragma once

#include <array>
#include <memory>
#include <optional>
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
// half the area of the one before, for pictures in motion, and finely filtered ones for sizes that stay. One
// from a file keeps its full size only until it has these, and reads it again when others are wanted.
class Picture : public Object {
 public:
  class Reading;

  explicit Picture(Ref<Surface> pixels);
  // For load().
  Picture(const std::string& path, Vector2Int size, std::shared_ptr<Reading> reading);

  // A file, once for as long as somebody holds its picture. Null when there is no such picture. Its pixels
  // are read when they are first needed.
  static Ref<Picture> load(const std::string& path);
  // Has files read by other cores while this one goes on. Whoever loads one of them finds it there, for as
  // long as the result is held.
  using Readings = std::vector<std::shared_ptr<Reading>>;
  static Readings readAhead(const std::vector<std::string>& paths);
  // The files of all pictures that have been shown and are there, in the order in which they were loaded.
  static std::vector<std::string> loadedFiles();
  // Once a second: lets go of what files still have, and of versions that nobody has shown for the longest
  // time when there are many.
  static void tidy();

  int width() const { return m_size.x; }
  int height() const { return m_size.y; }
  const Surface& pixels() const { return *full(); }
  // Whether it can be scaled without reading its file. If not, others begin to read it.
  bool isReady() const;
  // The part of it that is not clear, as parts of its width and height.
  const Rect& content() const { return seen().content; }
  // The same without its colours.
  const Picture& grey() const;
  // What it takes in memory, with all versions of itself.
  size_t bytes() const;
  // Lets go of those versions. They come back when they are needed.
  void forgetVersions() const { forgetVersions(UINT32_MAX); }
  // Tells apart all pictures ever made.
  uint64_t id() const { return m_id; }

  // A level, with a clear margin of so many pixels on each side. Level 0 has the full size.
  static constexpr int Levels = 14;
  const Ref<const Surface>& level(int index) const;
  // The level itself or the next larger one, whichever is there without scaling anything.
  int nearestLevel(int index) const;
  // What is clear all around needs none.
  int margin(int level) const { return level == 0 && seen().hasClearEdge ? 0 : 1; }

  // The picture at exactly this size, null until it was asked for it a few times in a row. Scaling takes a
  // while: it uses up `pixelsToScale`, and waits for a later frame when none are left; but for what
  // `isToStay`.
  Ref<const Sprite> sprite(float width, float height, int& pixelsToScale, bool isToStay = false) const;

 private:
  struct Size {
    float width = 0, height = 0;
    uint32_t asked = 0, lastAsked = 0, shownAt = 0;
    Ref<const Sprite> sprite;
  };
  struct Level {
    uint32_t shownAt = 0;
    Ref<const Surface> pixels;
  };

  // What its pixels tell about it.
  struct Seen {
    Rect content;
    bool hasClearEdge = false;
  };

  const Ref<const Surface>& full() const;
  static Seen lookAt(const Surface& pixels);
  const Seen& seen() const;
  void forgetVersions(uint32_t shownBefore) const;

  // Of one from a file, the pixels may be missing.
  std::string m_path;
  mutable std::shared_ptr<Reading> m_reading;
  mutable Ref<const Surface> m_pixels;
  mutable uint32_t m_scaledAt;
  Vector2Int m_size;
  uint64_t m_id;
  mutable std::optional<Seen> m_seen;
  mutable Ref<Picture> m_grey;
  mutable std::array<Level, Levels> m_levels;
  mutable std::array<Size, 12> m_sizes;
  mutable uint32_t m_clock = 0;
};

// Scaled with a filter that keeps edges crisp.
Ref<Surface> scaled(const Surface& from, int width, int height);

}  // namespace engine
