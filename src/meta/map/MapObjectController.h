#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/Forward.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What a component is, beside its own class, to decide how its object comes and goes.
class IMapObjectShowHandler {
 public:
  virtual void Show(bool animate) = 0;
  virtual void Hide(bool animate) = 0;

 protected:
  ~IMapObjectShowHandler() = default;
};

// Lets something in a scene of the map come and go by a call: of a clip, or of a button. One that has an
// animator with "Shown" plays it, unless another component of its object knows better.
class MapObjectController final : public Component {
 public:
  static const ComponentType Type;

  Weak<Animator> m_animator;

  void Show(bool animate);
  void Hide(bool animate);
  // For templates.
  void Appear() { Show(true); }
  void Disappear() { Hide(true); }
};

// Shows one group of things in place of another.
class MapObjectGroupToggle final : public Component, public IMapObjectShowHandler {
 public:
  static const ComponentType Type;

  std::vector<Weak<SceneObject>> m_shownObjects, m_hiddenObjects;

  void Show(bool /*animate*/) override { setShown(true); }
  void Hide(bool /*animate*/) override { setShown(false); }

 private:
  void setShown(bool shown);
};

}  // namespace mirrowen
