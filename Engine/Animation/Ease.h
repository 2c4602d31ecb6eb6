#pragma once

namespace engine {

// How a change gathers and loses speed: In begins gently, Out ends gently. Elastic and Back swing beyond the ends.
enum class Ease : unsigned char {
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
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InElastic,
  OutElastic,
  InOutElastic,
  InBack,
  OutBack,
  InOutBack,
  InBounce,
  OutBounce,
  InOutBounce,
};

float Evaluate(Ease ease, float factor);  // 0 gives 0 and 1 gives 1

}  // namespace engine
