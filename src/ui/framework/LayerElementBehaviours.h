#pragma once

#include <vector>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class BaseLayerElement;

// What templates put beside a layer element, such as a popup, so that it needs no code of its own for it.

// Closes the element with the next tap, wherever it lands: one that begins after the element has appeared.
class LayerElementTapClose final : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onEnabled() override;
  void onDestroyed() override { m_touches.stopListening(); }

 private:
  void listen();

  Object m_touches;  // in whose name it hears them
};

// Does something `m_duration` seconds after the element has appeared for the first time, however fast the
// game's time goes. Not when it is hidden before.
class LayerElementTimer : public Component {
 public:
  static const ComponentType Type;

  float m_duration = 1;

 protected:
  void onCreated() override;
  void onDestroyed() override { stop(); }
  virtual void timeIsUp(BaseLayerElement& element) = 0;

  bool m_hasBegun = false;

 private:
  void start();
  void stop();

  Ref<Tween> m_delayTween;
};

enum class DelayedCloseAction : int32_t { Close, Hide };

class LayerElementTimedClose final : public LayerElementTimer {
 public:
  static const ComponentType Type;

  DelayedCloseAction m_action = DelayedCloseAction::Close;

 protected:
  void timeIsUp(BaseLayerElement& element) override;
};

// Holds back some objects of the element, such as its close button, until then. They are there at once when
// it is shown again.
class LayerElementTimedShow final : public LayerElementTimer {
 public:
  static const ComponentType Type;

  std::vector<Weak<SceneObject>> m_showTargets;

 protected:
  void onCreated() override;
  void timeIsUp(BaseLayerElement& element) override;

 private:
  void setTargetsActive(bool active);
};

}  // namespace mirrowen
