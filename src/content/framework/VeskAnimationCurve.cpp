/*
 * Converts between the curve record that content stores and the engine's AnimationCurve, key by
 * key in the same order. Times, values, tangents and weights are copied both ways, while the
 * tangent modes and m_broken stay behind in the record.
 */
#include "content/framework/VeskAnimationCurve.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The slots don't follow the order of the members: m_outTangent has 4 and m_inWeight has 3. Stored
// curves depend on these numbers, so they must stay as they are.
MIRROWEN_FIELDS(VeskAnimationCurveKeyframe,
                FIELD(0, m_time),
                FIELD(1, m_value),
                FIELD(2, m_inTangent),
                FIELD(4, m_outTangent),
                FIELD(3, m_inWeight),
                FIELD(5, m_outWeight),
                FIELD(6, m_inTangentMode),
                FIELD(7, m_outTangentMode),
                FIELD(8, m_broken))

MIRROWEN_FIELDS(VeskAnimationCurve, FIELD(0, m_keys))

AnimationCurve VeskAnimationCurve::GetCurve() const {
  std::vector<AnimationCurve::Key> keys;
  for (const Ref<VeskAnimationCurveKeyframe>& key : m_keys) {
    // An empty entry becomes a default key instead of being dropped, so positions match those in
    // m_keys.
    keys.push_back(key ? AnimationCurve::Key{key->m_time,
                                             key->m_value,
                                             key->m_inTangent,
                                             key->m_outTangent,
                                             key->m_inWeight,
                                             key->m_outWeight}
                       : AnimationCurve::Key());
  }
  return AnimationCurve(std::move(keys));
}

// Builds new records for all keys, so tangent modes and m_broken go back to 0 and false.
void VeskAnimationCurve::SetCurve(const AnimationCurve& curve) {
  m_keys.clear();
  for (const AnimationCurve::Key& key : curve.keys()) {
    const auto& stored = m_keys.emplace_back(make<VeskAnimationCurveKeyframe>());
    stored->m_time = key.time;
    stored->m_value = key.value;
    stored->m_inTangent = key.inTangent;
    stored->m_outTangent = key.outTangent;
    stored->m_inWeight = key.inWeight;
    stored->m_outWeight = key.outWeight;
  }
}

}  // namespace mirrowen
