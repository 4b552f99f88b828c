#pragma once

#include <cstdint>

#include "ui/SinglePanel.h"

// Shows how far the shipped data is unpacked, and then how much of the update has arrived.
class LoadingResPanel final : public SinglePanel<LoadingResPanel> {
 public:
  void SetLoadingPercentage(float displayProgress, int64_t max);  // max: bytes in all
  void SetZipingPercentage(float displayProgress);

 private:
  void OnCreate() override;
  void SetProgress(float part, std::string text);

  Label jinduText{this, "LgoinfInfoBtn/Text"};
  Bar sliderjindu{this, "Slider"};
  Group logo01{this, "logo01"};
  Group logo02{this, "logo02"};  // of the App Store's edition
};
