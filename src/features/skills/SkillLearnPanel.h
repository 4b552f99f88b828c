/*
 * Lists the skills of one tab and sends the requests to learn them. Open and OnTab set the type
 * and skillShopID from which Offered picks the skills, and UpdateShow then fills one row with
 * each. A row looks up the player's learned level again whenever it needs it.
 */
#pragma once

#include "ui/Rows.h"
#include "ui/SinglePanel.h"

class SkillLine;
enum class SkillPosItemType : int32_t;
struct Skill;
struct SkillPosTypeData;

// A row with a skill, what its next level requires, and a button to learn it.
class SkillLearnItemUIShow final : public Component {
 public:
  void SetSkillInfoShow(const Skill& row, SkillPosItemType type);
  const Button& LearnBtn() const { return learnBtn; }

 private:
  void ShowLearnBtn(const SkillLine& line, SkillPosItemType kind);
  void ShowRequirement(const Skill* next, SkillPosItemType kind);
  void ShowPrice(const Skill& next, SkillPosItemType kind);
  void ShowCost();
  // OnLearnBtnClick relies on this for a filled row and an existing next level.
  std::string WhyNoLesson() const;
  void OnLearnBtnClick();
  void OnToggleClick(bool check);
  void OnsettingBtnClick();

  Image skillImage{this, "icon"};
  Image mask{this, "icon/mask"};
  Label skillTypeText{this, "typeText"};
  Label skillName{this, "name"};
  Label cost{this, "cost"};
  Button costBtn{this, "costBtn", &SkillLearnItemUIShow::OnsettingBtnClick, "设置"};
  Label desc{this, "desc"};
  Label tipsText{this, "tips"};
  Toggle toggle{this, "toggle", &SkillLearnItemUIShow::OnToggleClick, "优先释放"};
  Button learnBtn{this, "learnBtn", &SkillLearnItemUIShow::OnLearnBtnClick, "",
                  &SkillLearnItemUIShow::WhyNoLesson};

  // Can be a level raised by bonus levels, so learning starts from its skillPosTypeId, not its id.
  const Skill* skill = nullptr;
};

// The panel where the main character learns skills.
class SkillLearnPanel final : public SinglePanel<SkillLearnPanel> {
 public:
  static void Open(int skillShopID, SkillPosItemType type);
  void UpdateShow() override;

 private:
  using Panel::Show;
  void OnCreate() override;
  void OnTab(int index);
  int ShopOfSect() const;
  // `offered` must be what the list was just filled with, because a skill's index there picks its
  // row.
  void GuideToSkill(const std::vector<const Skill*>& offered);
  std::vector<const Skill*> Offered() const;
  std::vector<const Skill*> OfShop(int id) const;

  Choice tabs{this,
              {{"tabs/leadIngBtn", "主角"},
               {"tabs/menpaiBtn", "门派"},
               {"tabs/restBtn", "其他"},
               {"tabs/livingBtn", "生活"}},
              &SkillLearnPanel::OnTab};
  Label pointText{this, "pointText"};
  Label noneText{this, "noneText"};
  Rows<SkillLearnItemUIShow> list{this, "list"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  // Ignored for the types Rest and Living, which list learned skills instead.
  int skillShopID = 101;  // -1 for the skills in the sect's pavilion
  SkillPosItemType type{};
  // Keeps later updates from adding the tap handler again.
  bool isGuided = false;
};
