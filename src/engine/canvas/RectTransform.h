#pragma once

#include <array>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Math.h"

namespace engine {

struct ComponentType;

class Canvas;
class CanvasGroup;
class Graphic;
class LayoutElement;
class LayoutGroup;
class LayoutSource;
class Mask;
class SizeFitter;

// The rectangle that an object fills on a canvas. Its place and size follow the parent's rectangle: the
// anchors are points in it, from (0, 0) at its lower left to (1, 1) at its upper right, and the rest is
// measured from them. With both anchors on one spot `m_sizeDelta` is the size; with anchors apart it says how
// much larger the rectangle is than the space between them.
//
// The layout of each frame brings the object's own place in line with these fields. Whoever moves the object
// directly moves the rectangle: the anchored position follows.
class RectTransform final : public Component {
 public:
  static const ComponentType Type;

  Vector2 m_anchorMin{0.5f, 0.5f}, m_anchorMax{0.5f, 0.5f};
  // The point of the rectangle that stands at its position, and around which it turns and grows.
  Vector2 m_pivot{0.5f, 0.5f};
  Vector2 m_anchoredPosition;
  Vector2 m_sizeDelta{100, 100};

  // Makes it look larger or smaller without moving anything: a button while it is pressed.
  float m_swell = 1;

  // Raised by the layout that gave it another size.
  Event<> sizeChanged;

  RectTransform* parent() const;
  Vector2 size() const;
  // The size that it had before a layout group gave it another.
  Vector2 ownSize();
  // Around the pivot, y upwards.
  Rect rect() const;

  // How far the lower left and the upper right corner stand from their anchors.
  Vector2 offsetMin() const {
    return m_anchoredPosition - Vector2{m_sizeDelta.x * m_pivot.x, m_sizeDelta.y * m_pivot.y};
  }
  Vector2 offsetMax() const { return offsetMin() + m_sizeDelta; }
  void setOffsets(Vector2 min, Vector2 max);
  // Covers the whole parent.
  void fillParent();

  // Lower left, upper left, upper right, lower right. On a canvas the world's units are the screen's pixels.
  std::array<Vector3, 4> worldCorners();
  Vector2 toLocal(Vector2 worldPoint);
  bool contains(Vector2 worldPoint);

  // Brings this object and those above it in line with their fields, for who can't wait for the layout.
  void settle();
  // Lays out this object and all below it at once, changed or not.
  void layOutNow();

  // For the canvas's own classes: the components beside it.
  struct Parts {
    std::vector<Graphic*> graphics;
    std::vector<LayoutSource*> sources;
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    Mask* mask = nullptr;
    LayoutGroup* layout = nullptr;
    LayoutElement* element = nullptr;
    SizeFitter* fitter = nullptr;
  };
  const Parts& parts();
  // Brings the object's place in line with the fields, given that those above it are.
  void place();
  void layOut(bool force = false);
  void giveSize(Vector2 size);

 private:
  void settleSize();

  Parts m_parts;
  uint32_t m_knownChanges = 0;
  Vector2 m_placed;
  Vector2 m_ownSize, m_givenSize{-1, -1};
  Vector2 m_lastSize{-1, -1};
};

// The rectangle of an object, or null.
RectTransform* rectOf(const SceneObject& object);
// The same, added where it is missing.
RectTransform& needRect(SceneObject& object);

}  // namespace engine
