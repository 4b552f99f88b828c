#pragma once

#include "ui/SinglePanel.h"

// The opening story of a new character. After its last line the player enters the game.
class DramaStartGame final : public SinglePanel<DramaStartGame> {
 public:
  void Show() override;
  bool IsTelling() const;

 private:
  void OnBtnClick();
  void ShowLine();

  Label text{this, "dramaPanel/text"};
  Group btnPanel{this, "btnPanel"};
  Button btn{this, "btnPanel/btn", &DramaStartGame::OnBtnClick, "继续"};

  size_t index = 0;  // the line that is shown
};
