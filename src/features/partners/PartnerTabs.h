#pragma once

#include "engine/Shared.h"
#include "ui/Rows.h"

class CharacterData;
struct Skill;

// The tab of HuobanInfoPanel with the partner's attributes, such as attack, speed and resistances.
class HuobanScrollPanelForPro final : public Component {
 public:
  void Show(const CharacterData& character);

 private:
  Many<Label> mainPro{this, "main/mainPro01", 7};
  Many<Label> basePro{this, "base/basePro01", 7};
  Many<Label> kangxing{this, "resist/kangxing01", 5};
  Many<Label> otherPro{this, "other/otherPro01", 11};
};

// A row with one of the partner's skills. In fights he uses them in the order of the list.
class HuoBanSkillItemUI final : public Component {
 public:
  // `place` is the skill's number in the list, counted from 1.
  void SetInfo(const Skill& shown, int place, const Shared<CharacterData>& owner);

 private:
  void SetSuoding();
  void OnSuodingToggleValueChanged();
  void OnSkillSettingBtnClick();

  Image icon{this, "icon"};
  Label posText{this, "seal/pos"};
  Label skillName{this, "name"};
  Label skillDesc{this, "desc"};
  Label costText{this, "cost"};
  Toggle suodingToggle{this, "toggle", &HuoBanSkillItemUI::OnSuodingToggleValueChanged, "已启用"};
  Button skillSettingBtn{this, "up", &HuoBanSkillItemUI::OnSkillSettingBtnClick, "上移"};

  int pos = 0;
  const Skill* skill = nullptr;
  Shared<CharacterData> character;
};

// The tab with the partner's skills, in the order of their use in fights.
class HuobanScrollPanelForSkill final : public Component {
 public:
  void Show(const Shared<CharacterData>& character);

 private:
  Rows<HuoBanSkillItemUI> list{this, "list"};
};

// The tab with the partner's talents, and what their next levels require.
class HuobanScrollPanelForTianFu final : public Component {
 public:
  void Show(const CharacterData& character);

 private:
  Label showText{this, "Text"};
};
