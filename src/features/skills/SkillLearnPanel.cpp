#include "features/skills/SkillLearnPanel.h"

#include <cmath>

#include "config/cultivationrows.h"
#include "config/menpai.h"
#include "config/shop.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "features/guide/YinDaoManager.h"
#include "features/skills/SkillLine.h"
#include "features/skills/training.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "ui/Cost.h"
#include "ui/screen.h"

using enum SkillPosItemType;

namespace {

constexpr int ownSkills = 101, pavilion = -1;
// In step `guide` of the tutorial the player has to upgrade the skill `guidedLine`.
constexpr int guidedLine = 101001, guide = 6;

const char* NameOf(SkillPosItemType kind) {
  constexpr const char* names[] = {"主角技能", "法宝技能", "道侣技能", "门派技能",
                                   "仙法",     "生活技能", "天书技能"};
  if (kind == Rest) return "其他技能";
  return size_t(kind) < std::size(names) ? names[size_t(kind)] : "";
}

// Returns whether a skill levels up by itself, so that the player can't upgrade it here.
bool IsFixed(const SkillLine& line) {
  const SkillPosTypeData* learned = line.Learned();
  return learned && (learned->skillPosItemType == MagicWeaponSkill ||
                     learned->skillPosItemType == SkillPosItemType::Living);
}

// Completes a step of the tutorial when the player taps the button for learning a skill, even if he
// can't pay for the skill.
void FinishGuide() {
  PlayerInfoForSocket::_instance->CheckSendYinDaoStep(guide);
}

}  // namespace

void SkillLearnItemUIShow::SetSkillInfoShow(const Skill& row, SkillPosItemType type) {
  skill = &row;
  const SkillLine line(row.skillPosTypeId);
  const SkillPosTypeData* learned = line.Learned();
  const SkillPosItemType kind = learned ? learned->skillPosItemType : type;
  const bool isFixed = IsFixed(line);

  ShowSkill(skillImage, line.Own());
  skillTypeText.SetText(NameOf(kind));
  skillName.SetText(line.Title());
  desc.SetText(line.Own().desc);
  learnBtn.SetEnabled(!isFixed);
  constexpr int twoLines = 17;
  learnBtn.SetText(isFixed ? TextManager::SetSize(
                                 TextManager::SetColor("不可\n操作", ColorMySelf::Dark), twoLines)
                   : !learned      ? "学习"
                   : kind == Fairy ? "修炼"
                                   : "升级");
  // If isFixed is true, the button is disabled and has grey text, which would be hard to read on
  // red.
  learnBtn.Object().Get<Picture>()->SetName(isFixed ? "button" : "red-button");
  // The toggle selects the skill that is cast first in fights, so passive skills have none.
  toggle.SetActive(learned && line.Own().activeSkillType < ActiveSkillType::AbilitySkill);
  toggle.Set(learned && learned->bFirst);
  ShowRequirement(line.Next(), kind);
  ShowCost();
}

void SkillLearnItemUIShow::ShowRequirement(const Skill* next, SkillPosItemType kind) {
  mask.SetActive(false);
  if (!next) return tipsText.SetText(TextManager::SetQualityColor("已经达到上限", 3));
  const auto ask = [&](const char* what, const std::string& value) {
    mask.SetActive(next->lv < 2);
    tipsText.SetText("{}达到 {} 可学习", what, TextManager::SetRedColor(value));
  };
  if (Player().menpaiWeiwang < next->weiwang) return ask("门派威望", std::to_string(next->weiwang));
  if (Player().jingjieLevel < next->jingjieLv)
    return ask("境界", Tables().jingJieData[next->jingjieLv].name);
  const auto tell = [this](int price, const char* points, int owned) {
    tipsText.SetText("花费 {} 个{}可学习（当前拥有：{}）",
                     TextManager::SetQualityColor(std::to_string(price), 3), points, owned);
  };
  switch (kind) {
    case OrlavinSkill:
    case MenPai:
    case StuntSkill:
      return tell(next->skillPointCost, "技能点", Player().character01->skillPoint);
    case TianshuSkill:
      return tell(next->tianshuPoint, "天书点", Player().tianshuPoint);
    default:  // other types of skills aren't learned with points
      tipsText.SetText("");
  }
}

// Shows what it costs to cast the skill, not to learn it.
void SkillLearnItemUIShow::ShowCost() {
  const SkillLine line(skill->skillPosTypeId);
  const int essence = line.Own().xianyuanli;
  costBtn.SetActive(essence >= 1 && line.Learned());
  if (essence < 1) return cost.SetText("消耗真元：{}", line.Own().cost);
  cost.SetText("消耗仙元：{:.0f}", std::floor(EssenceShare(line.Learned()) * float(essence)));
}

std::string SkillLearnItemUIShow::WhyNot() const {
  if (!skill) return "";
  const SkillLine line(skill->skillPosTypeId);
  if (IsFixed(line)) return "不可操作";
  const Skill* next = line.Next();
  if (!next) return "技能已经达到可学习上限";
  const SkillPosItemType kind = line.Learned() ? line.Learned()->skillPosItemType : None;
  if (kind == Fairy) return "";
  if (kind == TianshuSkill) return WhyNotLearned(*next);
  if (Player().menpaiWeiwang < next->weiwang) return "门派威望不足，无法学习";
  if (Player().jingjieLevel < next->jingjieLv) return "境界不足，无法学习";
  return Player().character01->skillPoint < next->skillPointCost ? "技能点不足，无法学习" : "";
}

void SkillLearnItemUIShow::OnLearnBtnClick() {
  const SkillLine line(skill->skillPosTypeId);
  const SkillPosItemType kind = line.Learned() ? line.Learned()->skillPosItemType : None;
  if (kind == Fairy) return ShowTraining(skill->skillPosTypeId);
  const Skill& next = *line.Next();
  const auto learn = [who = Player().character01->index, id = next.id] {
    Model().CTosSkillLearn(who, id).ShowMask();
  };
  if (kind != TianshuSkill) return learn();
  PriceOf(next).Ask("升级技能", fmt::format("将{}升至{}级", next.name, next.lv), {this, learn});
}

// Requests that this skill is cast first in fights. The toggle changes when the server agrees.
void SkillLearnItemUIShow::OnToggleClick(bool check) {
  const SkillPosTypeData* learned = SkillLine(skill->skillPosTypeId).Learned();
  toggle.Set(learned && learned->bFirst);
  if (learned && check != learned->bFirst)
    Model().CTosSkillSetFirst(Player().character01->index, skill->id, Casting::First, 0);
}

void SkillLearnItemUIShow::OnsettingBtnClick() {
  MyLauncher::BaseCreatorShow("SkillCostRateSetPanel", skill->skillPosTypeId);
}

void SkillLearnPanel::OnCreate() {
  UpdateOn({PlayerChange::Skills, PlayerChange::Characters, PlayerChange::Pavilion,
            PlayerChange::Title});
}

void SkillLearnPanel::Open(int skillShopID, SkillPosItemType type) {
  SkillLearnPanel& panel = Instance();
  panel.type = type;
  panel.skillShopID = skillShopID;
  panel.tabs.Choose(type == MenPai ? 1 : 0);
  panel.SinglePanel::Show();
  panel.list.ScrollToTop();
}

void SkillLearnPanel::OnTab(int index) {
  constexpr SkillPosItemType types[] = {OrlavinSkill, MenPai, Rest, SkillPosItemType::Living};
  type = types[index];
  skillShopID = ownSkills;
  if (type == MenPai) {
    // The tab shows the skills that the player has chosen in his sect's pavilion (cangjinggeinfos).
    // If there are none, it shows the skills in sect->skillList, provided that the player knows one
    // of them.
    const MenpaiData* sect = Tables().menpaiData.Find(Player().menpaiId);
    const auto isKnown = [](const Skill* row) {
      return SkillLine(row->skillPosTypeId).Learned() != nullptr;
    };
    const bool hasBooks = std::ranges::any_of(Player().cangjinggeinfos, [](const auto& slot) {
      return Tables().skillData.Find(slot.skillID) != nullptr;
    });
    skillShopID = pavilion;
    if (sect && !hasBooks && std::ranges::any_of(OfShop(sect->skillList), isKnown))
      skillShopID = sect->skillList;
  }
  UpdateShow();
  list.ScrollToTop();
}

void SkillLearnPanel::UpdateShow() {
  if (!Player().character01) return;
  const std::vector<const Skill*> offered = Offered();
  pointText.SetText("技能点：{}", Player().character01->skillPoint);
  noneText.SetActive(offered.empty());
  noneText.SetText(type == MenPai && Player().menpaiId <= 0 ? "尚未加入门派" : "暂无此类技能");
  list.Fill(offered, [this](SkillLearnItemUIShow& row, const Skill* skill) {
    row.SetSkillInfoShow(*skill, type);
  });
  if (type != OrlavinSkill || isGuided) return;
  for (size_t i = 0; i < offered.size(); ++i)
    if (offered[i]->skillPosTypeId == guidedLine) {
      YinDaoManager::AddYingDaoBtn(YinDaoBtnName::ShengJiSkill, list[i].LearnBtn());
      list[i].LearnBtn().Object().Get<TouchArea>()->tapped.Add({this, FinishGuide});
      isGuided = true;
    }
}

// Returns the skills in a row of skillShopData. Final() is each skill at the player's current
// level, not at its highest one.
std::vector<const Skill*> SkillLearnPanel::OfShop(int id) const {
  std::vector<const Skill*> rows;
  if (const SkillShopData* shop = Tables().skillShopData.Find(id))
    for (int line : shop->skillPosTypeIdArray)
      if (Tables().skillData.Find(line)) rows.push_back(&SkillLine(line).Final());
  return rows;
}

std::vector<const Skill*> SkillLearnPanel::Offered() const {
  if (type == OrlavinSkill || (type == MenPai && skillShopID != pavilion))
    return OfShop(skillShopID);
  std::vector<const Skill*> rows;
  if (type == MenPai) {
    for (const auto& slot : Player().cangjinggeinfos) {
      const Skill* row = Tables().skillData.Find(slot.skillID);
      if (row && std::ranges::count(rows, row) == 0) rows.push_back(row);
    }
    return rows;
  }
  const auto belongs = [this](const SkillPosTypeData& learned) {
    const SkillPosItemType kind = learned.skillPosItemType;
    if (kind == type) return true;
    if (type != Rest) return false;
    if (kind == TianshuSkill)
      return SkillLine(learned).Own().activeSkillType != ActiveSkillType::AbilitySkill;
    return kind == Fairy || kind == MagicWeaponSkill || kind == StuntSkill;
  };
  for (const auto& [line, learned] : Player().character01->learnedSkillList)
    if (belongs(*learned)) rows.push_back(&SkillLine(*learned).Final());
  return rows;
}
