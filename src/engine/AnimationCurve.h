#pragma once

#include <vector>

namespace engine {

// A value over time through given points. Between two of them it runs as smoothly as their tangents say.
class AnimationCurve {
 public:
  struct Key {
    float time = 0;
    float value = 0;
    // Slopes on either side. An infinite one holds the earlier value until the later key.
    float inTangent = 0;
    float outTangent = 0;
    // How far a tangent reaches, as a part of the way to the next key; 0 for the usual third.
    float inWeight = 0;
    float outWeight = 0;
  };

  AnimationCurve() = default;
  explicit AnimationCurve(std::vector<Key> keys);

  // Before the first and after the last key the curve stays level; without keys it is 0.
  float evaluate(float time) const;
  const std::vector<Key>& keys() const { return m_keys; }

 private:
  std::vector<Key> m_keys;  // by time
};

}  // namespace engine
