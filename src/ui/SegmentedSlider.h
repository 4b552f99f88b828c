#pragma once

#include <vector>

#include "ui/Widgets.h"

// A bar whose stages take equal room, however far apart their thresholds lie.
class SegmentedSlider : public Bar {
 public:
  using Bar::Bar;

  void Init(std::vector<float> progressValues) { segmentProgress = std::move(progressValues); }
  void SetValue(float value) const;

 private:
  std::vector<float> segmentProgress;
};
