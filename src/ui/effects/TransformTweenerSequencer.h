#pragma once

#include "engine/assets/Template.h"
#include "ui/effects/TransformTweener.h"

namespace mirrowen {

// Sends off several copies of a flying object, one after the other: a handful of coins. It is complete when
// the last one has arrived. The copies stay where they land; what stands beside their tweener sees to them.
class TransformTweenerSequencer final : public AbstractTweener {
 public:
  static const ComponentType Type;

  int32_t m_instanceCount = 1;
  // In seconds.
  float m_instanceDelay = 0.1f;
  // Starts them and lets them fly faster, so that many arrive in the time that is meant for all.
  bool m_adjustTimingToDuration = true;
  TemplateOf<TransformTweener> m_template;
  // The flight of each copy.
  TransformTweenerSettings m_settings;

  Event<TransformTweenerSequencer&> onInstanceComplete;

  bool isPlaying() const override { return m_onTheWay > 0; }
  void SetProgress(float) override {}

 protected:
  void DoStartFly() override;
  Ref<Tween> ConstructTween() override { return nullptr; }

 private:
  void launch();
  void instanceArrived();

  // Those still to be sent off included.
  int m_onTheWay = 0;
};

}  // namespace mirrowen
