#pragma once

#include <cstdint>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"

namespace engine {

struct ComponentType;

// A plane that screens are built on. One without another above it is a root: it fills the window, scaled so
// that its reference size is always seen whole, and its units are then the reference's pixels. Roots lie on
// each other in their sorting order; so does a canvas within a canvas once it overrides the place that its
// parent gives it.
class Canvas final : public Component {
 public:
  static const ComponentType Type;

  Vector2 m_referenceSize{1080, 1920};
  bool m_overrideSorting = false;
  int32_t m_sortingOrder = 0;
  // False lets all touches through.
  bool m_touchable = true;

  Canvas& root();
};

// Fades everything below its object, and says whether it can be touched.
class CanvasGroup final : public Component {
 public:
  static const ComponentType Type;

  float m_alpha = 1;
  // False lets no button below be pressed.
  bool m_interactable = true;
  // False lets touches through to what lies behind.
  bool m_blocksTouches = true;
  // Takes no notice of the groups above.
  bool m_ignoreParentGroups = false;
  // Fades it like one picture, in which nothing shines through what lies on it. For what is large that takes
  // less time, for small things more.
  bool m_asOne = false;

  // Neither is any while somebody holds them off.
  void holdOff(const Object& holder);
  void letGo(const Object& holder);
  bool interactable() const;

 private:
  std::vector<Weak<const Object>> m_holders;
};

// True when no group above the object keeps its buttons from being pressed.
bool isInteractable(const SceneObject& object);

// Hides what its object's children draw outside its rectangle, or, when inverted, inside it.
class Mask final : public Component {
 public:
  static const ComponentType Type;

  float m_radius = 0;
  bool m_inverted = false;
  // They fade in from its left edge on, over this width.
  float m_fadeIn = 0;
};

}  // namespace engine
