#include "ui/effects/TransformTweenerSequencer.h"

#include "engine/Tween.h"

namespace mirrowen {

COMPONENT_TYPE(TransformTweenerSequencer,
               AbstractTweener,
               (m_instanceCount, m_instanceDelay, m_adjustTimingToDuration, m_template, m_settings))

void TransformTweenerSequencer::DoStartFly() {
  float interval = m_instanceDelay;
  const float half = m_duration / 2;
  if (m_adjustTimingToDuration && half > 0 && interval * float(m_instanceCount - 1) > half) {
    interval = half / float(m_instanceCount);
    // Stays so: from here on the flights are as short as those that had to fit.
    m_duration = half;
  }
  m_delay = 0;
  m_onTheWay = m_instanceCount;
  for (int i = 1; i < m_instanceCount; ++i) {
    tweenWait(world(), *this, interval * float(i))->completed.add(*this, [this] { launch(); });
  }
  if (m_instanceCount > 0) launch();
}

void TransformTweenerSequencer::launch() {
  TransformTweener& instance = *m_template.instantiate(object());
  instance.m_settings = m_settings;
  instance.m_duration = m_duration;
  instance.m_delay = 0;
  instance.m_ease = m_ease;
  instance.onComplete.add(*this, [this](AbstractTweener&) { instanceArrived(); });
  instance.StartFly();
}

void TransformTweenerSequencer::instanceArrived() {
  --m_onTheWay;
  onInstanceComplete.raise(*this);
  if (m_onTheWay == 0) onComplete.raise(*this);
}

}  // namespace mirrowen
