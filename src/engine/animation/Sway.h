#pragma once

#include "engine/Component.h"
#include "engine/timeline/Clips.h"

namespace engine {

enum class SwayForm : int32_t { Swell, Swing, Round };

// Keeps its object moving a little, for ever, from where it stands: lanterns swing, buttons breathe, mills
// turn. It starts together with others of its kind, however often it is switched on.
class Sway final : public Component {
 public:
  static const ComponentType Type;

  AnimatedValue m_value = AnimatedValue::Scale;
  // How far it goes. Angle and alpha are the first of the three numbers.
  Vector3 m_by;
  // Swell goes there and back, Swing as far to the other side as well; Round goes there and begins anew.
  SwayForm m_form = SwayForm::Swell;
  float m_seconds = 2.4f, m_delay = 0;

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void update() override;

 private:
  void show(float way);

  Vector3 m_shown;
  float m_restAngle = 0, m_restAlpha = 1;
};

}  // namespace engine
