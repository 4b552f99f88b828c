#include "ui/SegmentedSlider.h"

// All segments of the bar have the same length, although they stand for ranges of different size.
void SegmentedSlider::SetValue(float value) const {
  const auto next = std::ranges::lower_bound(segmentProgress, value);
  if (next == segmentProgress.begin()) return Set(0);
  if (next == segmentProgress.end()) return Set(1);
  const float from = *(next - 1), part = (value - from) / (*next - from);
  const auto before = static_cast<float>(next - segmentProgress.begin() - 1);
  Set(before + part, static_cast<double>(segmentProgress.size() - 1));
}
