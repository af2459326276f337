#pragma once

#include <cstdint>

namespace engine {

// How a motion gains and loses speed. `In` starts gently, `Out` ends gently; Back swings past the mark,
// Elastic rings around it, Bounce hits it several times.
enum class Ease : int32_t {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
};

// How far the motion has come after part `t`, from 0 to 1, of its time.
float eased(Ease ease, float t);

}  // namespace engine
