#pragma once

#include "ui/SinglePanel.h"

// Loads the game scene behind a progress bar. Not used yet.
class LoadingUIBG final : public SinglePanel<LoadingUIBG> {
 public:
  void LoadGame();
  void SetLoadingPercentage(int displayProgress);

 private:
  void OnFrame(float seconds) override;

  Label jinduText{this, "LgoinfInfoBtn/Text"};
  Bar sliderjindu{this, "Slider"};

  int shown = 100;  // the percentage that the bar shows, 100 when loading has ended
};
