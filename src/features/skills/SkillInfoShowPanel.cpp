#include "features/skills/SkillInfoShowPanel.h"

#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/shop.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/skills/SkillInfoDescPanel.h"
#include "features/skills/SkillLine.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "ui/Cost.h"
#include "ui/PagesAbove.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string InColor(ColorMySelf color, const std::string& text) {
  return TextManager::SetColor(text, color);
}

std::string Met(bool isMet, const std::string& text) {
  return fmt::format("<color={}>{}</color>", isMet ? "#35FF47FF" : "#FF0000FF", text);
}

// Returns what a level of a skill costs besides points, with a line for each kind of item.
std::string CostText(const Skill& level) {
  std::string text;
  const auto add = [&](const std::string& what, int64_t amount, const std::string& written) {
    if (amount > 0)
      text += (text.empty() ? "需要 " : "、") + InColor(ColorMySelf::Green, what + written);
  };
  add("修为", level.reqXiuWei, std::to_string(level.reqXiuWei));
  add("经验", level.reqExp, std::to_string(level.reqExp));
  add("金钱", level.reqCoin, ToolManager::NumShow(level.reqCoin));
  if (!text.empty()) text += "\n";
  for (const auto& [id, count] : Counted(level.inventoryIDs, level.inventoryNums)) {
    const std::string item = fmt::format("{}x{}", Tables().inventory[id].name, count);
    text += fmt::format("需要 {}\n", InColor(ColorMySelf::Orange, item));
  }
  return text;
}

// Returns which other skill the player needs before he can learn this level, if any.
std::string NeededSkillText(const Skill& level) {
  if (level.upRequiredskillID < 1) return "";
  const Skill& needed = Tables().skillData[level.upRequiredskillID];
  return needed.name + "达到" + Met(ReachesWithBonus(needed.id), fmt::format("{}级\n", needed.lv));
}

// Returns the level that the player can learn next or, at the top, the one that he has.
const Skill& NextOrLast(const SkillLine& line) {
  const Skill* next = line.Next();
  return next ? *next : line.Own();
}

// A skill in the tree. A mask covers it until the player has learned the skill before it.
class SkillInfoShowTianShuItemUI final : public Component {
 public:
  // Shows the skill at this place of the tree, with the lines that lead to its neighbours.
  void SetInfo(const SkillPosTypeData& place, bool isChosen) {
    const SkillLine line(place.skillPosTypeId);  // the skill, named by the id of its first level
    const Skill& skill = NextOrLast(line);
    ShowSkill(skillIcon, skill);
    skillLvText.SetText("{}/{}", line.Level(), skill.maxLevel);
    nameText.SetText(skill.name);
    const int neededSkill = Tables().skillData[place.skillPosTypeId].upRequiredskillID;
    maskBg.SetActive(neededSkill > 0 && !HasLearned(neededSkill));
    chosen.SetActive(isChosen);
    SetLine(place);
  }

 private:
  // Draws the lines to the neighbouring skills. Each skill draws only the half of a line that
  // begins at its own icon. A line downwards begins below the skill's name.
  void SetLine(const SkillPosTypeData& place) {
    constexpr float gapAtIcon = 48, gapAtName = 82, thickness = 6;
    for (const Image* line : {&rightLine, &leftLine, &upLine, &downLine}) line->SetActive(false);
    for (const int id : place.strParam) {
      const SkillPosTypeData* other = Tables().skillPosTypeData.Find(id);
      if (id == 0 || !other) continue;
      const int x = other->param1 - place.param1, y = other->param2 - place.param2;
      const bool isInRowOrColumn = (x == 0) != (y == 0);
      if (!isInRowOrColumn) continue;
      const int distance = std::abs(x) + std::abs(y);
      const float length = float(distance) / 2 - (y < 0 ? gapAtName : gapAtIcon);
      const Image& line = LineTowards(x, y);
      line.SetSize(x != 0 ? Vec2{length, thickness} : Vec2{thickness, length});
      line.SetActive(length > 0);
    }
  }
  const Image& LineTowards(int x, int y) const {
    if (x != 0) return x > 0 ? rightLine : leftLine;
    return y > 0 ? upLine : downLine;
  }

  Image rightLine{this, "rightLine"};
  Image leftLine{this, "leftLine"};
  Image upLine{this, "upLine"};
  Image downLine{this, "downLine"};
  Image skillIcon{this, "icon"};
  Image maskBg{this, "icon/maskBg"};
  Image chosen{this, "chosen"};
  Label skillLvText{this, "icon/skillLvText"};
  Label nameText{this, "nameText"};
};

// The panel of a heavenly book (tianshu), with the book's skills as a tree.
class SkillInfoShowPanel final : public SinglePanel<SkillInfoShowPanel> {
 public:
  void ShowFor(TianShuType which, const char* title) {
    type = which;
    name = title;
    chosen = 0;
    SinglePanel::Show();
    PagesAbove::SetTitle(uiName, name);
    view.ScrollToTop();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Skills, PlayerChange::Elixirs, PropCouple::tianshuPoint,
              PlayerChange::Characters});
  }

  std::vector<int> Lines() const {
    std::vector<int> lines;
    if (const SkillShopData* shop = Tables().skillShopData.Find(int(type)))
      for (const int line : shop->skillPosTypeIdArray)
        if (Tables().skillPosTypeData.Find(line)) lines.push_back(line);
    return lines;
  }

  void ShowTree(const std::vector<int>& lines);
  void ShowDetails();
  std::string Conditions(const SkillLine& line, const Skill& next) const;
  void OnNodeClick(int index) {
    chosen = Lines().at(index);
    UpdateShow();
    contentView.ScrollToTop();
  }
  std::string WhyNoUpgrade() const;
  void OnUpGradetBtnClick() {
    Model().CTosSkillLearn(Player().character01->index, SkillLine(chosen).Next()->id).ShowMask();
  }
  static std::string WhyNoReset();
  void OnRestBtnClick();

  Label surplusText{this, "surplusText"};
  Group view{this, "view"};
  Rows<SkillInfoShowTianShuItemUI> nodes{this, "view/tree", &SkillInfoShowPanel::OnNodeClick};
  Image skillIcon{this, "info/icon"};
  Label skillName{this, "info/name"};
  Label content{this, "info/view/content"};
  Group contentView{this, "info/view"};
  Button upgradeBtn{this, "info/upgradeBtn", &SkillInfoShowPanel::OnUpGradetBtnClick, "",
                    &SkillInfoShowPanel::WhyNoUpgrade};
  Button resetBtn{this, "resetBtn", &SkillInfoShowPanel::OnRestBtnClick, "重置", WhyNoReset};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  TianShuType type = TianShuType::Ren;
  const char* name = "人书";
  int chosen = 0;  // the id of the chosen skill's first level
};

// Shows the book's skills, and the points that the player has put into them. By a rule of the game,
// bonus levels count, too, as if he had paid for them. A line is a skill with all its levels.
void SkillInfoShowPanel::UpdateShow() {
  if (!Player().character01) return;
  const std::vector<int> lines = Lines();
  if (!std::ranges::count(lines, chosen)) chosen = lines.empty() ? 0 : lines[0];
  int spent = 0;
  for (const int line : lines)
    if (const SkillLine skill(line); skill.Learned())
      spent += skill.WithBonus().sumTianShuPoints;  // for all levels up to this one
  surplusText.SetText("{}已投入{}点，剩余天书点：{}", name, spent, Player().tianshuPoint);
  ShowTree(lines);
  ShowDetails();
}

// Puts each skill at its place in the tree: param1 to the right, and param2 upwards (0 is the top).
void SkillInfoShowPanel::ShowTree(const std::vector<int>& lines) {
  int lowest = 0;
  for (const int line : lines) lowest = std::min(lowest, Tables().skillPosTypeData[line].param2);
  constexpr float nodeHeight = 130, margin = 12;
  nodes.SetSize({nodes.Object().Size().x, float(-lowest) + nodeHeight + 2 * margin});
  nodes.Fill(lines, [&](SkillInfoShowTianShuItemUI& row, int line) {
    const SkillPosTypeData& place = Tables().skillPosTypeData[line];
    row.Object().SetPosition({float(place.param1), float(place.param2) - margin});
    row.SetInfo(place, line == chosen);
  });
}

// Describes the chosen skill, and what its next level brings and needs.
void SkillInfoShowPanel::ShowDetails() {
  if (!Tables().skillData.Find(chosen)) return;
  const SkillLine line(chosen);
  const Skill& skill = NextOrLast(line);
  const int bonus = line.Learned() ? line.Learned()->addlevel : 0;  // in levels
  ShowSkill(skillIcon, skill);
  skillName.SetText("{}  {}/{}{}", InColor(ColorMySelf::Battle_Blue, skill.name), line.Level(),
                    skill.maxLevel,
                    bonus >= 1 ? InColor(ColorMySelf::Green, fmt::format("+{}", bonus)) : "");
  std::string text = ToolManager::GetSkillTypeStr(skill.activeSkillType) + "\n";
  if (line.Learned()) text += line.Own().descRead + "\n";
  if (const Skill* next = line.Next()) {
    text += InColor(ColorMySelf::Battle_Red, "下一阶：") + "\n" + next->descRead + "\n\n";
    text += Conditions(line, *next);
  }
  content.SetText(text);
  upgradeBtn.SetText(line.Learned() ? "升级" : "学习");
}

// Lists what the next level needs. If the player has reached it before, it costs only points.
std::string SkillInfoShowPanel::Conditions(const SkillLine& line, const Skill& next) const {
  const CharacterData& hero = *Player().character01;
  std::string text = line.Level() < 1 ? "学习条件：\n" : "升级条件：\n";
  if (next.characterLv >= 1)
    text += "等级达到" + Met(hero.lv >= next.characterLv, fmt::format("{}级\n", next.characterLv));
  if (next.jingjieLv >= 1)
    text += "境界达到" + Met(Player().jingjieLevel >= next.jingjieLv,
                             Tables().jingJieData[next.jingjieLv].name + "\n");
  if (next.tianshuPoint > 0)
    text += "需要天书点" +
            InColor(ColorMySelf::Battle_Orange, fmt::format("{}点\n", next.tianshuPoint));
  if (const int once = EverReached(chosen); line.Level() < once)
    text += "无消耗" + InColor(ColorMySelf::Red, fmt::format("（曾学习到{}级）", once)) + "\n";
  else
    text += CostText(next);
  text += NeededSkillText(next) + ToolManager::GetTianShuSkillDesStr(next);
  if (next.sanXianLv != 0) text += fmt::format("散仙等级：{}期\n", next.sanXianLv);
  return text;
}

std::string SkillInfoShowPanel::WhyNoUpgrade() const {
  if (!Tables().skillData.Find(chosen) || !Player().character01) return "请先选择功法";
  const Skill* next = SkillLine(chosen).Next();
  return next ? WhyNotLearned(*next) : "技能已经达到可学习上限";
}

std::string SkillInfoShowPanel::WhyNoReset() {
  const auto isFromBook = [](const auto& known) {
    return known.second->skillPosItemType == SkillPosItemType::TianshuSkill;
  };
  const auto& hero = Player().character01;
  if (hero && std::ranges::none_of(hero->learnedSkillList, isFromBook))
    return "尚未学习天书技能，无需重置";
  return Cost().Item(Goods::oblivionPill, 1).Lack();
}

void SkillInfoShowPanel::OnRestBtnClick() {
  Cost()
      .Item(Goods::oblivionPill, 1)
      .Ask("重置技能", "重置天书技能，恢复天书点并遗忘所有天书技能",
           {this, [] { Model().CTosSkillReset(Player().character01->index, ArtsOf::Books); }});
}

}  // namespace

void ShowBook(TianShuType type, const char* name) {
  SkillInfoShowPanel::Instance().ShowFor(type, name);
}

void SkillInfoDescPanel::Show(const Skill& skill) {
  shown = &skill;
  SinglePanel::Show();
}

// Describes a skill. Its `cd` is the number of rounds until it can be cast again.
void SkillInfoDescPanel::UpdateShow() {
  if (!shown) return;
  ShowSkill(icon, *shown);
  skillNameText.SetText(shown->name);
  lvText.SetText("等级：{}", shown->lv);
  cdText.SetText("冷却：{}回合", shown->cd);
  desc.SetText(shown->desc);
}

void RegisterBookPages() {
  MyLauncher::Add<SkillInfoShowPanel>("SkillInfoShowPanel", "天书");
  MyLauncher::Add<SkillInfoDescPanel>("SkillInfoDescPanel", "神通");
}
