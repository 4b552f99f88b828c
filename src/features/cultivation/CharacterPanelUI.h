/*
 * Arranges the character page once, in OnCreate, and redraws it in UpdateShow when the player's
 * data changes. OnCreate fills the equipment slots first, because AddGuides looks one of them up.
 * UpdateShow draws nothing until the player has a character.
 */
#pragma once

#include <map>

#include "features/cultivation/Portrait.h"
#include "ui/EquipdBtn.h"
#include "ui/SinglePanel.h"

class BattleProperty;

// The tab with the main character's equipment and attributes.
class CharacterPanelUI final : public SinglePanel<CharacterPanelUI> {
 public:
  void UpdateShow() override;
  // Reads the character without testing for null, so one must exist before a call; UpdateShow
  // checks this first.
  void UpdateShowEquip();

 private:
  void OnCreate() override;
  void AddGuides();
  // Must run just once: it shifts parts from where they are, so a second run would add the
  // distances again.
  void SpreadOut();
  void EnlargeTerrace(float additional);
  void PlaceStats();
  void ShowStats(const BattleProperty& stats);
  void ShowRanks();
  static std::string WhyNoBody();
  static std::string WhyNoAncient();

  Nested<Portrait> photo{this, "charPhoto/photo"};
  Image moon{this, "charPhoto/moon"};  // behind him
  Image wall{this, "charPhoto/wall"};  // below his feet, with the slots for treasures
  Label chenghaoText{this, "charPhoto/chenghaoImage/Text"};
  Image chenghaoImage{this, "charPhoto/chenghaoImage"};
  Label jingjieText{this, "charPhoto/jingjieImage/Text"};
  Label powerText{this, "PowerBg/PowerText/Text"};
  Label xiayiText{this, "PowerBg/xiayiIcon/Text"};
  Image xiayiImage{this, "PowerBg/xiayiIcon"};
  std::map<EquipType, Nested<EquipdBtn>> slots;
  // Numbered from 1, so pro01 is proTextList[1]; ShowStats fills all twelve in order.
  Many<Label> proTextList{this, "proBg/pro01", 12};

  Button shizhuangBtn{this, "charPhoto/shizhuangBtn",
                      [] { MyLauncher::Show("ChangeShizhuangPanel"); }, "时装"};
  // Gets its action in AddGuides, as skillBtn does.
  Button qiehuanBtn{this, "charPhoto/qiehuanBtn", "换装"};
  Button skillBtn{this, "skillBtn", "功法"};
  Button chenghaoBtn{this, "chenghaoBtn", [] { MyLauncher::Show("ChengHaoPanel"); }, "称号"};
  Button jingjieBtn{this, "jingjieBtn", [] { MyLauncher::Show("JingJieBg"); }, "境界"};
  Button fabaoBtn{this, "fabaoBtn", [] { MyLauncher::Show("YueliBg"); }, "阅历"};
  Button proInfoBtn{this, "proBg/Button", [] { MyLauncher::Show("ProInfoBg"); }, "详细属性"};
  Button fashenEquipBtn{this, "fashenEquipBtn",
                        [] { MyLauncher::BaseCreatorShow("NewFaShenInfoPanel"); }, "法身",
                        WhyNoBody};
  Button gubaoBtn{this, "gubaoBtn", [] { MyLauncher::BaseCreatorShow("GubaoPanel"); }, "古宝",
                  WhyNoAncient};
};
