/*
 * Shows one hero in a card, with equipment and three tabs, whether he has joined the player or
 * not. Show(int) stores his id, and UpdateShow looks up his data by it at each redraw, so
 * `characterData` follows the player's state. The card, the tabs and the reasons that block the
 * buttons all depend on whether that pointer is null.
 */
#pragma once

#include "features/partners/PartnerTabs.h"
#include "features/partners/partners.h"
#include "ui/EquipdBtn.h"
#include "ui/SinglePanel.h"

struct CharacterLocalInfo;

// The details page of a partner, or of a hero who hasn't joined the player.
class HuobanInfoPanel final : public SinglePanel<HuobanInfoPanel> {
 public:
  using SinglePanel::Show;
  // Sets the hero and his first tab before the page opens. The using-declaration above is needed
  // because this overload would otherwise hide those of the base class.
  void Show(int hero);  // by the hero's id
  void UpdateShow() override;

 private:
  // Must keep the order of the entries in `menu`, whose chosen index is compared with these
  // values.
  enum Tab { Attributes, Skills, Talents };

  void OnCreate() override;
  void ShowCard(const CharacterData& partner);
  void ShowCardOfStranger(const CharacterLocalInfo& row);
  void UpdateShowProInfo(int tab);
  void OnShengjiBtnClick();
  // These three return "" if the action is allowed. They check `characterData` for null before
  // they read a partner's rebirths.
  std::string WhyNoTraining() const;
  std::string WhyNoRebirth() const;
  std::string WhyNoWomb() const;

  Image photoIcon{this, "card/photo"};
  Label nameText{this, "card/nameText"};
  Label lvText{this, "card/lvText"};
  Label expText{this, "card/expText"};
  Label jinhuaText{this, "card/jinhuaText"};
  Label xiulianLvText{this, "card/xiulianLvText"};
  Label xiulianExpText{this, "card/xiulianExpText"};
  Label priceText{this, "card/priceText"};
  // Must keep the order of the equipment types that UpdateShow goes through, because it fills
  // these by index.
  Nested<EquipdBtn> equips[5] = {{this, "equips/weaponEquip"},
                                 {this, "equips/clothEquip"},
                                 {this, "equips/fabaoEquip"},
                                 {this, "equips/fabaoPeijianEquip01"},
                                 {this, "equips/fabaoPeijianEquip02"}};
  Choice menu{
      this,
      {{"menu/proMenuBtn", "属性"}, {"menu/skillMenuBtn", "技能"}, {"menu/tianfuMenuBtn", "天赋"}},
      &HuobanInfoPanel::UpdateShowProInfo};
  Nested<HuobanScrollPanelForPro> proScroll{this, "ProScroll"};
  Label notYet{this, "notYet"};
  Nested<HuobanScrollPanelForSkill> skillScroll{this, "SkillScroll"};
  Image figure{this, "SkillScroll/list/ledge/figure"};
  Nested<HuobanScrollPanelForTianFu> tianfuScroll{this, "TianfuScroll"};
  // Has no handler here, because OnCreate registers OnShengjiBtnClick for it with the tutorial.
  Button shengjiBtn{this, "keys/shengjiBtn", "升级"};
  Button jinhuaBtn{this, "keys/jinhuaBtn",
                   [this] { MyLauncher::BaseCreatorShow("ChongwuXiulianPanel", characterData); },
                   "修炼", &HuobanInfoPanel::WhyNoTraining};
  Button zhuanshengBtn{this, "keys/zhuanshengBtn", [this] { ShowPartnerRebirth(characterData); },
                       "转生", &HuobanInfoPanel::WhyNoRebirth};
  Button xitianfuBtn{this, "keys/xitianfuBtn",
                     [this] { MyLauncher::BaseCreatorShow("ShenTongPanel", characterData); },
                     "神通", &HuobanInfoPanel::WhyNoWomb};

  int hero = 0;
  Shared<CharacterData> characterData;  // nullptr while the hero hasn't joined the player
};
