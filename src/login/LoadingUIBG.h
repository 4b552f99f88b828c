#pragma once

#include "ui/SinglePanel.h"

// Loads the game scene and shows a progress bar, which moves by one percent in each frame. This
// panel isn't used yet, because the login loads the scene itself.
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
