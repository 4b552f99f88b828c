#pragma once

#include "ui/SinglePanel.h"

// Loads the game scene behind a bar that climbs by one percent in each frame. Nothing opens it yet:
// the login loads the scene itself.
class LoadingUIBG final : public SinglePanel<LoadingUIBG> {
 public:
  void LoadGame();
  void SetLoadingPercentage(int displayProgress);

 private:
  void OnFrame(float seconds) override;

  Label jinduText{this, "LgoinfInfoBtn/Text"};
  Bar sliderjindu{this, "Slider"};

  int shown = 100;  // the percentage that the bar shows; at 100 nothing is left to do
};
