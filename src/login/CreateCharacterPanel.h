/*
 * Declares the form for a new character. The figure is kept in sexIndex, while the name and the
 * two choices are read from their controls only when the player taps startBtn.
 */
#pragma once

#include "ui/SinglePanel.h"

// Creates the player's character on a server where he has none yet.
class CreateCharacterPanel final : public SinglePanel<CreateCharacterPanel> {
 public:
  void Show() override;
  void ShowTpis(const std::string& text);

 private:
  void OnCreate() override;
  void ShowHead();
  void OnChanggeSexBtnClick();
  void OnRndBtnClick();
  void OnStartBtnClick();

  Image headSprite{this, "Bg/headSprite/Image"};
  Button changgeSexBtn{this, "Bg/headSprite/Button", &CreateCharacterPanel::OnChanggeSexBtnClick,
                       "换形貌"};
  Input nameInput{this, "Bg/nameInput/InputField", "姓名，至多六字"};
  Button randBtn{this, "Bg/nameInput/Button", &CreateCharacterPanel::OnRndBtnClick, "随机"};
  // An empty handler is enough, because nothing else depends on the choice before the start.
  // OnStartBtnClick adds 1 to it: the fourth option, 孤傲, is sent as 4.
  Choice xingge{this,
                {{"Bg/xinggeText/toggles/Toggle01", "沉稳"},
                 {"Bg/xinggeText/toggles/Toggle02", "豪爽"},
                 {"Bg/xinggeText/toggles/Toggle03", "狡黠"},
                 {"Bg/xinggeText/toggles/Toggle04", "孤傲"}},
                [] {}};
  Choice likeChar{this,
                  {{"Bg/likeCharText/toggles/Toggle01", "剑"},
                   {"Bg/likeCharText/toggles/Toggle02", "酒"},
                   {"Bg/likeCharText/toggles/Toggle03", "琴"},
                   {"Bg/likeCharText/toggles/Toggle04", "棋"},
                   {"Bg/likeCharText/toggles/Toggle05", "书"},
                   {"Bg/likeCharText/toggles/Toggle06", "花"}},
                  [] {}};
  Label tips{this, "Bg/Tips"};
  Button startBtn{this, "Bg/startBtn", &CreateCharacterPanel::OnStartBtnClick, "踏入仙途"};

  // Ranges from 0 to 2. Show replaces it with the saved gender each time.
  int sexIndex = 0;
};
