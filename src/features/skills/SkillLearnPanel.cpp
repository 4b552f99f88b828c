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
#include "rules/quality.h"
#include "ui/Cost.h"
#include "ui/screen.h"

using enum SkillPosItemType;

namespace {

constexpr int ownSkills = 101, pavilionShop = -1;
constexpr int ownTab = 0, sectTab = 1;
// In this step of the tutorial, the player has to upgrade this skill.
constexpr int guideStep = 6, guidedSkill = 101001;

const char* NameOf(SkillPosItemType kind) {
  constexpr const char* names[] = {"主角技能", "法宝技能", "道侣技能", "门派技能",
                                   "仙法",     "生活技能", "天书技能"};
  if (kind == Rest) return "其他技能";
  return size_t(kind) < std::size(names) ? names[size_t(kind)] : "";
}

// Returns whether a skill has this kind, which is only known if the player has learned the skill.
bool IsOfKind(const SkillLine& line, SkillPosItemType kind) {
  return line.Learned() && line.Learned()->skillPosItemType == kind;
}

// Returns whether a skill levels up by itself, so that the player can't upgrade it here.
bool IsFixed(const SkillLine& line) {
  return IsOfKind(line, MagicWeaponSkill) || IsOfKind(line, SkillPosItemType::Living);
}

// Returns the skills that the player has chosen in his sect's pavilion, each only once.
std::vector<const Skill*> PavilionSkills() {
  std::vector<const Skill*> skills;
  for (const auto& slot : Player().cangjinggeinfos) {
    const Skill* skill = Tables().skillData.Find(slot.skillID);
    if (skill && std::ranges::count(skills, skill) == 0) skills.push_back(skill);
  }
  return skills;
}

// Returns a skill at the level that it has in fights: the learned one, plus bonus levels.
const Skill* AsInFights(const SkillLine& line) {
  return &line.WithBonus();
}

// Returns whether a learned skill stands on the tab for `type`.
bool BelongsTo(SkillPosItemType type, const SkillPosTypeData& learned) {
  const SkillPosItemType kind = learned.skillPosItemType;
  if (type != Rest) return kind == type;
  if (kind == TianshuSkill)
    return SkillLine(learned).Own().activeSkillType != ActiveSkillType::AbilitySkill;
  return kind == Rest || kind == Fairy || kind == MagicWeaponSkill || kind == StuntSkill;
}

}  // namespace

// Shows a skill in the list. `row` can be any of its levels, because the player's own level decides
// what is shown. If he hasn't learned the skill, `type` is its kind.
void SkillLearnItemUIShow::SetSkillInfoShow(const Skill& row, SkillPosItemType type) {
  skill = &row;
  const SkillLine line(row.skillPosTypeId);  // the skill with all its levels
  const SkillPosTypeData* learned = line.Learned();
  const SkillPosItemType kind = learned ? learned->skillPosItemType : type;
  const Skill& level = line.Own();  // the player's level, or the first one
  ShowSkill(skillImage, level);
  if (learned)
    ShowSkillCard(Object(), level);
  else
    Object().Get<Picture>()->SetName("card");
  skillTypeText.SetText(NameOf(kind));
  skillName.SetText(line.Title());  // such as 御剑诀 3/10
  desc.SetText(level.desc);
  // The toggle selects the skill that is cast first in fights. Passive skills and crafts, which
  // have the last types, are never cast there.
  toggle.SetActive(learned && level.activeSkillType < ActiveSkillType::AbilitySkill);
  toggle.Set(learned && learned->bFirst);
  ShowLearnBtn(line, kind);
  ShowRequirement(line.Next(), kind);
  ShowCost();
}

// Skills of treasures and crafts are fixed, and the button says so.
void SkillLearnItemUIShow::ShowLearnBtn(const SkillLine& line, SkillPosItemType kind) {
  learnBtn.SetEnabled(!IsFixed(line));
  if (IsFixed(line)) {
    constexpr int sizeForTwoLines = 17;
    const std::string caption = TextManager::SetColor("不可\n操作", ColorMySelf::Dark);
    return learnBtn.SetText(TextManager::SetSize(caption, sizeForTwoLines));
  }
  learnBtn.SetText(!line.Learned() ? "学习" : kind == Fairy ? "修炼" : "升级");
}

// Says what the player lacks for the next level, or else how many points it costs.
void SkillLearnItemUIShow::ShowRequirement(const Skill* next, SkillPosItemType kind) {
  mask.SetActive(false);
  if (!next) return tipsText.SetText(TextManager::SetQualityColor("已经达到上限", Quality::Green));
  const auto demand = [&](const char* what, const std::string& value) {
    mask.SetActive(next->lv < 2);  // only for skills that he hasn't learned
    tipsText.SetText("{}达到 {} 可学习", what, TextManager::SetRedColor(value));
  };
  if (Player().menpaiWeiwang < next->weiwang)
    return demand("门派威望", std::to_string(next->weiwang));
  if (Player().jingjieLevel < next->jingjieLv)
    return demand("境界", Tables().jingJieData[next->jingjieLv].name);
  ShowPrice(*next, kind);
}

// Says how many points the next level costs. Some types of skills aren't learned with points.
void SkillLearnItemUIShow::ShowPrice(const Skill& next, SkillPosItemType kind) {
  const auto tellPrice = [this](int price, const char* points, int owned) {
    tipsText.SetText("花费 {} 个{}可学习（当前拥有：{}）",
                     TextManager::SetQualityColor(std::to_string(price), Quality::Green), points,
                     owned);
  };
  switch (kind) {
    case OrlavinSkill:
    case MenPai:
    case StuntSkill:
      return tellPrice(next.skillPointCost, "技能点", Player().character01->skillPoint);
    case TianshuSkill:
      return tellPrice(next.tianshuPoint, "天书点", Player().tianshuPoint);
    default:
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

std::string SkillLearnItemUIShow::WhyNoLesson() const {
  if (!skill) return "";  // the row isn't filled yet
  const SkillLine line(skill->skillPosTypeId);
  if (IsFixed(line)) return "不可操作";
  const Skill* next = line.Next();
  if (!next) return "技能已经达到可学习上限";
  // For an immortal art, the button only opens the panel where it is trained.
  if (IsOfKind(line, Fairy)) return "";
  // Skills from the heavenly books cost other points, and often need other skills first.
  if (IsOfKind(line, TianshuSkill)) return WhyNotLearned(*next);
  if (Player().menpaiWeiwang < next->weiwang) return "门派威望不足，无法学习";
  if (Player().jingjieLevel < next->jingjieLv) return "境界不足，无法学习";
  return Player().character01->skillPoint < next->skillPointCost ? "技能点不足，无法学习" : "";
}

// Learns the next level of the skill, or opens the panel where an immortal art (Fairy) is trained.
void SkillLearnItemUIShow::OnLearnBtnClick() {
  const SkillLine line(skill->skillPosTypeId);
  if (IsOfKind(line, Fairy)) return ShowTraining(skill->skillPosTypeId);
  const Skill& next = *line.Next();  // at the last level, WhyNoLesson has disabled the button
  const auto learn = [who = Player().character01->index, id = next.id] {
    Model().CTosSkillLearn(who, id).ShowMask();
  };
  // The list only says how many points a skill costs. To upgrade one from the heavenly books may
  // also take experience, coins and items. So this names the whole price, and asks first.
  if (!IsOfKind(line, TianshuSkill)) return learn();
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

// Opens the panel with the skills in a row of skillShopData.
void SkillLearnPanel::Open(int skillShopID, SkillPosItemType type) {
  SkillLearnPanel& panel = Instance();
  panel.type = type;
  panel.skillShopID = skillShopID;
  panel.tabs.Choose(type == MenPai ? sectTab : ownTab);
  panel.SinglePanel::Show();
  panel.list.ScrollToTop();
}

void SkillLearnPanel::OnTab(int index) {
  constexpr SkillPosItemType types[] = {OrlavinSkill, MenPai, Rest, SkillPosItemType::Living};
  type = types[index];
  skillShopID = type == MenPai ? ShopOfSect() : ownSkills;
  UpdateShow();
  list.ScrollToTop();
}

// Returns what the tab of the sect lists. Usually, that's what the player has chosen in the sect's
// pavilion (pavilionShop). If he has chosen nothing, or has no sect, the tab is empty.
int SkillLearnPanel::ShopOfSect() const {
  const MenpaiData* sect = Tables().menpaiData.Find(Player().menpaiId);
  if (!sect || !PavilionSkills().empty()) return pavilionShop;
  // But a player who leaves a sect only loses his choice, and keeps the skills. If he returns, the
  // tab lists all that the sect teaches (a row of skillShopData), so that he can upgrade them.
  const bool knowsSome = std::ranges::any_of(OfShop(sect->skillList), [](const Skill* skill) {
    return SkillLine(skill->skillPosTypeId).Learned() != nullptr;
  });
  return knowsSome ? sect->skillList : pavilionShop;
}

// Lists the skills on the chosen tab, which the hero knows or can learn.
void SkillLearnPanel::UpdateShow() {
  if (!Player().character01) return;
  const std::vector<const Skill*> offered = Offered();
  pointText.SetText("技能点：{}", Player().character01->skillPoint);
  noneText.SetActive(offered.empty());
  noneText.SetText(type == MenPai && Player().menpaiId <= 0 ? "尚未加入门派" : "暂无此类技能");
  list.Fill(offered, [this](SkillLearnItemUIShow& row, const Skill* skill) {
    row.SetSkillInfoShow(*skill, type);
  });
  if (type == OrlavinSkill && !isGuided) GuideToSkill(offered);
}

// Lets the tutorial point at the button of the skill that the player has to upgrade, if it's here.
void SkillLearnPanel::GuideToSkill(const std::vector<const Skill*>& offered) {
  const auto guided = std::ranges::find(offered, guidedSkill, &Skill::skillPosTypeId);
  if (guided == offered.end()) return;
  const Button& learnBtn = list[size_t(guided - offered.begin())].LearnBtn();
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::ShengJiSkill, learnBtn);
  // A tap on it completes this step of the tutorial, even if the player can't pay for the skill.
  const auto finishStep = [] { PlayerInfoForSocket::_instance->CheckSendYinDaoStep(guideStep); };
  learnBtn.Object().Get<TouchArea>()->tapped.Add({this, finishStep});
  isGuided = true;
}

// Returns the skills in a row of skillShopData.
std::vector<const Skill*> SkillLearnPanel::OfShop(int id) const {
  std::vector<const Skill*> rows;
  if (const SkillShopData* shop = Tables().skillShopData.Find(id))
    for (int line : shop->skillPosTypeIdArray)
      if (Tables().skillData.Find(line)) rows.push_back(AsInFights(SkillLine(line)));
  return rows;
}

// Returns the skills on the chosen tab. Most tabs only have those that the player knows already.
std::vector<const Skill*> SkillLearnPanel::Offered() const {
  if (type == MenPai && skillShopID == pavilionShop) return PavilionSkills();
  if (type == MenPai || type == OrlavinSkill) return OfShop(skillShopID);
  std::vector<const Skill*> known;
  for (const auto& [line, learned] : Player().character01->learnedSkillList)
    if (BelongsTo(type, *learned)) known.push_back(AsInFights(SkillLine(*learned)));
  return known;
}
