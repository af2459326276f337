#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Math.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Something in town that does something when it is tapped. It stands on an object of its scene that bears the
// name of the map object.
class ClickableMapObject : public Component {
 public:
  virtual void OnClick() {}
};

// A cat that fidgets now and then, and jumps up with a word when somebody strokes it.
class CatClick final : public ClickableMapObject {
 public:
  static const ComponentType Type;

  std::string m_sound = "cat";
  void OnClick() override;

 protected:
  void update() override;

 private:
  double m_busyUntil = 0, m_nextIdle = 0;
};

// Hears of taps on the map.
class ClickableMapObjectState final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Register();
  void Unregister();

 private:
  void onTap(Vector2 screen);
};

}  // namespace mirrowen
