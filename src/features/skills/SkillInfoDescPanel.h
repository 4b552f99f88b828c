#pragma once

#include "ui/SinglePanel.h"

struct Skill;

// The details window of a skill, without buttons to change it.
class SkillInfoDescPanel final : public SinglePanel<SkillInfoDescPanel> {
 public:
  void Show(const Skill& skill);
  void UpdateShow() override;

 private:
  using SinglePanel::Show;

  Image icon{this, "icon"};
  Label skillNameText{this, "name"};
  Label lvText{this, "lvText"};
  Label cdText{this, "cdText"};
  Label desc{this, "desc"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};

  const Skill* shown = nullptr;
};
