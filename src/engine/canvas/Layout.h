#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"

namespace engine {

struct ComponentType;

struct Fingerprint;
class RectTransform;

// What a rectangle asks for along one axis. It gets `preferred` where there is room, at least `min`, and of
// what is left over a share in proportion to `flexible`.
struct Lengths {
  float min = 0, preferred = 0, flexible = 0;
};

// A component that knows how large its object would like to be: a text, a picture, a group of others.
class LayoutSource {
 public:
  virtual Lengths widths() = 0;
  virtual Lengths heights(float width) = 0;

 protected:
  ~LayoutSource() = default;
};

// What a rectangle asks for; one without any source wants the size that it has.
Lengths widthsOf(RectTransform& rect);
Lengths heightsOf(RectTransform& rect, float width);

// Says itself what its object asks for. Values below zero leave it to the other components.
class LayoutElement final : public Component {
 public:
  static const ComponentType Type;

  float m_minWidth = -1, m_minHeight = -1;
  float m_preferredWidth = -1, m_preferredHeight = -1;
  float m_flexibleWidth = -1, m_flexibleHeight = -1;
  // Groups leave the object where it is.
  bool m_ignoreLayout = false;
};

// Gives its object the size that its content prefers.
class SizeFitter final : public Component {
 public:
  static const ComponentType Type;

  bool m_fitWidth = false, m_fitHeight = true;
};

enum class Anchor : int32_t {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};

// Arranges the active children of its object, in their order. It does so only when its own size, a setting or
// the wish of a child has changed, so a child may be moved in between.
class LayoutGroup : public Component, public LayoutSource {
 public:
  static const ComponentType Type;

  // Left, top, right, bottom.
  Vector4 m_padding;
  Anchor m_alignment = Anchor::UpperLeft;

  void arrange(bool force);

 protected:
  virtual void place(Vector2 size) = 0;
  // All that the arrangement depends on besides the base's own fields.
  virtual void addSettings(Fingerprint& input) const = 0;
  // The children that take part.
  std::vector<RectTransform*> members() const;
  RectTransform& rect() const;
  // Puts a child at a distance from the upper left corner.
  static void put(RectTransform& child, Vector2 at, Vector2 size);
  // Where something of a size begins in the room within the padding.
  Vector2 aligned(Vector2 size, Vector2 content) const;

 private:
  uint64_t input() const;

  uint64_t m_lastInput = 0;
};

// Children in a row from left to right, or in a column from top to bottom.
class StackLayout final : public LayoutGroup {
 public:
  static const ComponentType Type;

  bool m_vertical = true;
  float m_spacing = 0;
  // Makes all children as wide as the column or as high as the row.
  bool m_stretch = true;

  Lengths widths() override;
  Lengths heights(float width) override;
  // For who shows only so much of a column: less, where no more than a sliver of a row would be seen.
  float endOfRows(float width, float height);

 private:
  void place(Vector2 size) override;
  void addSettings(Fingerprint& input) const override;
  std::vector<float> memberWidths(const std::vector<RectTransform*>& children, float width) const;
};

// Children in cells of one size, row after row.
class GridLayout final : public LayoutGroup {
 public:
  static const ComponentType Type;

  Vector2 m_cellSize{100, 100}, m_spacing;
  // 0 puts as many into a row as there is room for.
  int32_t m_columns = 0;

  Lengths widths() override;
  Lengths heights(float width) override;

 private:
  void place(Vector2 size) override;
  void addSettings(Fingerprint& input) const override;
  int columns(float width, int count) const;
  Vector2 sizeOf(int columns, int rows) const;
};

}  // namespace engine
