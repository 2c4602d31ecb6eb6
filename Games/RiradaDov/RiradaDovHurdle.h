#pragma once

// Each kind has beats of its own: walls rise on the kicks, holes open on the snares.
enum class RiradaDovHurdle { Obstacles, Holes };

class IRiradaDovBeatListener {
 public:
  virtual ~IRiradaDovBeatListener() = default;
  virtual void BeatHappened(int index) = 0;  // 1 on the first beat of its kind
};
