#pragma once

#include <vector>

#include "ui/Widgets.h"

// A progress bar whose stages look equally long, even if they end at 10, 100 and 5000.
class SegmentedSlider : public Bar {
 public:
  using Bar::Bar;

  void Init(std::vector<float> progressValues) { segmentProgress = std::move(progressValues); }
  void SetValue(float value) const;

 private:
  std::vector<float> segmentProgress;
};
