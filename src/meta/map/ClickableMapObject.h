#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Random.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "meta/map/MapPicture.h"

namespace mirrowen {

// Something in town that does something when it is tapped. It stands on an object of its scene that bears the
// name of the map object.
class ClickableMapObject : public Component {
 public:
  virtual void OnClick() {}
};

// A cat that fidgets now and then, each time as it likes, and jumps up with a word when somebody strokes it.
// All that answers a tap does so like a cat.
class CatClick final : public ClickableMapObject {
 public:
  static const ComponentType Type;

  std::string m_sound = "cat";
  std::vector<MapGesture> m_idleGestures;
  MapGesture m_actionGesture = MapGesture::Hop;
  // The map object that it lies on, which gives way under it; empty for none.
  std::string m_pillow;
  void OnClick() override;

 protected:
  void update() override;

 private:
  void move(MapGesture gesture);

  Random m_random = Random::unpredictable();
  double m_busyUntil = 0, m_nextIdle = 0;
};

// Hears of taps on the map.
class ClickableMapObjectState final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Register();
  void Unregister() { stopListening(); }

 private:
  void onTap(Vector2 screen);
};

}  // namespace mirrowen
