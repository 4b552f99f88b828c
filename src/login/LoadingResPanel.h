#pragma once

#include "ui/OlderPanel.h"

// How far the shipped data is unpacked, and then how much of the update has arrived.
class LoadingResPanel final : public OlderPanel<LoadingResPanel> {
 public:
  void SetLoadingPercentage(float displayProgress, int64_t max);
  void SetZipingPercentage(float displayProgress);
};
