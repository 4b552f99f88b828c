#include "ui/SegmentedSlider.h"

#include <algorithm>

// All segments of the bar have the same length, although they stand for ranges of different size.
void SegmentedSlider::SetValue(float value) const {
  const auto end = std::ranges::lower_bound(segmentProgress, value);  // of the value's segment
  if (end == segmentProgress.begin()) return Set(0);
  if (end == segmentProgress.end()) return Set(1);
  const float start = *(end - 1), partOfSegment = (value - start) / (*end - start);
  const auto fullSegments = static_cast<float>(end - segmentProgress.begin() - 1);
  const auto allSegments = static_cast<float>(segmentProgress.size() - 1);
  Set((fullSegments + partOfSegment) / allSegments);
}
