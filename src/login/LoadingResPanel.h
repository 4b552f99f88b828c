#pragma once

#include <cstdint>

#include "ui/SinglePanel.h"

// Shows the progress while the client unpacks its data, and while it downloads the update.
class LoadingResPanel final : public SinglePanel<LoadingResPanel> {
 public:
  void SetLoadingPercentage(float displayProgress, int64_t max);  // max: total number of bytes
  void SetZipingPercentage(float displayProgress);

 private:
  void OnCreate() override;
  void SetProgress(float part, std::string text);

  Label jinduText{this, "LgoinfInfoBtn/Text"};
  Bar sliderjindu{this, "Slider"};
  Group logo01{this, "logo01"};
  Group logo02{this, "logo02"};  // only in the App Store's edition
};
