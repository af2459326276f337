#pragma once

#include "content/framework/VeskItem.h"
#include "engine/AnimationCurve.h"

namespace mirrowen {

class VeskAnimationCurveKeyframe : public VeskItem {
 public:
  float m_time = 0;
  float m_value = 0;
  float m_inTangent = 0;
  float m_outTangent = 0;
  float m_inWeight = 0;
  float m_outWeight = 0;
  int32_t m_inTangentMode = 0;
  int32_t m_outTangentMode = 0;
  bool m_broken = false;
  MIRROWEN_RECORD(VeskAnimationCurveKeyframe, VeskItem)
};

// A curve as content stores it. The tangent modes of its keys only help the tools that draw it.
class VeskAnimationCurve : public VeskItem {
 public:
  AnimationCurve GetCurve() const;
  void SetCurve(const AnimationCurve& curve);

  std::vector<Ref<VeskAnimationCurveKeyframe>> m_keys;
  MIRROWEN_RECORD(VeskAnimationCurve, VeskItem)
};

}  // namespace mirrowen
