#include "features/home/LianQiPanel.h"

#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/guide.h"
#include "config/item.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/home/home.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "player/worlds.h"
#include "protocol/bag.h"
#include "protocol/operations.h"
#include "rules/forge.h"
#include "ui/HelpPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::vector<std::string> Sets() {
  if (IsInImmortalWorld())
    return {"仙·灵霄套装", "仙·真武套装", "仙·太乙套装", "仙·太虚套装", "仙·三清天尊套装"};
  return {"初尘套装", "两仪套装", "纯阳套装", "离火套装",
          "七曜套装", "沧澜套装", "青莲套装", "乾坤套装"};
}

const SkillPosTypeData* SkillFor(const PeiFangData& recipe) {
  const auto& hero = Player().character01;
  return hero ? Find(hero->learnedSkillList, recipe.skillPosTypeID).get() : nullptr;
}

// Returns the id of the required skill level. The first level has the id of the skill itself.
int NeededSkill(const PeiFangData& recipe) {
  return recipe.skillPosTypeID + recipe.skillLv - 1;
}

std::string NameOfSkill(int id) {
  const Skill* skill = Tables().skillData.Find(id);
  return skill ? fmt::format("{}{}级", skill->name, skill->lv) : "";
}

}  // namespace

void LianQiItemUI::SetInfo(const PeiFangData* recipe) {
  const Inventory& piece = Tables().inventory[recipe->resultIDs];
  const JingJieData* realm = Tables().jingJieData.Find(piece.jingJieLv);
  icon.Show(piece);
  nameText.SetText(piece.name);
  desc.SetText((realm ? realm->bigName + " " : "") + piece.equipTypeName);
}

void LianQiPanel::OnCreate() {
  UpdateOn({PlayerChange::Bag, PropCouple::JingLi});
}

void LianQiPanel::OnHelpClick() {
  HelpPanel::Instance().Show("炼器玩法介绍", "精力值每周一、五恢复，精力值上限跟玩家境界等级挂钩。",
                             HelpTextLoadType::LianQiHelp);
}

void LianQiPanel::Show() {
  hideToggle.Set(false);
  bindToggle.Set(true);
  dropdown.SetOptions(Sets());
  OnSetChange();
  SinglePanel::Show();
}

// Lists the recipes for the chosen set of equipment. Immortals have sets of their own.
void LianQiPanel::OnSetChange() {
  constexpr int firstOfMortals = 1, firstOfImmortals = 9;  // values of rootType
  const int set = (IsInImmortalWorld() ? firstOfImmortals : firstOfMortals) + dropdown.Chosen();
  std::vector<const PeiFangData*> recipes;
  for (const auto [id, recipe] : Tables().peifangdata)
    if (recipe->rootType == set && Tables().inventory.Find(recipe->resultIDs))
      recipes.push_back(recipe);
  listGo.Fill(recipes, &LianQiItemUI::SetInfo);
  listGo.ScrollToTop();
  Choose(recipes.empty() ? nullptr : recipes[0]);
}

void LianQiPanel::Choose(const PeiFangData* recipe) {
  data = recipe;
  putInTimes = 0;
  UpdateShow();
}

// Forging has used up the stones that the player had added, but not those for another recipe.
void LianQiPanel::SetUpDate(int recipe) {
  if (data && data->id == recipe) putInTimes = 0;
  UpdateShow();
}

void LianQiPanel::UpdateShow() {
  jingliText.SetText("精力值：{}", Player().JingLi);
  infoBg.SetActive(data);
  if (data) ShowRecipe();
}

// Shows the chosen piece of equipment, and what the player needs to forge it.
void LianQiPanel::ShowRecipe() {
  const Inventory& piece = Tables().inventory[data->resultIDs];
  icon.Show(piece);
  nameText.SetText(TextManager::SetQualityColor(piece.name, piece.quality));
  descText.SetText(piece.des);
  const SkillPosTypeData* skill = SkillFor(*data);
  skillText.SetText("熟练度：{}\n炼器等级：{}", skill ? skill->exp : 0,
                    skill ? NameOfSkill(skill->GetFinalSkillID()) : "尚未学习");
  needText.SetText("需要：{}", NameOfSkill(NeededSkill(*data)));
  costText.SetText("{}精力", data->jingli);
  listDuanZaoItemUI.Fill(MaterialsOf(*data, /*times=*/1), [](DuanZaoItem& cell, const auto& part) {
    cell.SetInfo(part.first, part.second);
  });
  ShowStones();
}

// Shows the stones that the player has added, and how they improve the equipment.
void LianQiPanel::ShowStones() {
  const Inventory* stone = Tables().inventory.Find(data->intensify);
  const int stones = data->intensifyNum * putInTimes;
  stoneIcon.SetActive(putInTimes > 0 && stone);
  if (stone) stoneIcon.Show(*stone);
  stoneText.SetText(putInTimes > 0 ? std::to_string(stones) : "");
  if (data->intensifyNum < 1) return stoneHint.SetText("该装备不可以进行强化打造！");
  if (putInTimes == 0)
    return stoneHint.SetText("放入{}个五彩神石，有几率出现更好的属性！", data->intensifyNum);
  const std::string percent = fmt::format("{}%", putInTimes * effectRatePerPortion / 100.0);
  std::string text = fmt::format("放入{}个五彩神石，有几率出现更好的属性，当前增加出特效几率{}！",
                                 stones, TextManager::SetRedColor(percent));
  if (putInTimes < mostStonePortions)
    text += TextManager::SetColor("继续放入，出现特效几率将更大！", ColorMySelf::Green);
  stoneHint.SetText(text);
}

std::string LianQiPanel::WhyNoStones() const {
  if (!data || data->intensify == 0) return "当前装备不可强化打造";
  if (putInTimes == mostStonePortions) return "已经达到极限强化水平";
  const int needed = data->intensifyNum * (putInTimes + 1);
  return Player().ComputeInventoryNum(data->intensify) < needed ? "道具不足" : "";
}

void LianQiPanel::OnPutInClick() {
  ++putInTimes;
  MessageManger::Show("放入成功");
  ShowStones();
}

std::string LianQiPanel::WhyNoForging() const {
  if (!data) return "";
  const SkillPosTypeData* skill = SkillFor(*data);
  if (!skill) return "尚未学习炼器术，可去门派藏经阁参阅";
  if (skill->GetFinalSkillID() < NeededSkill(*data)) return "炼器等级不足";
  if (Player().JingLi < data->jingli) return "精力不足";
  return MaterialsInBag(*data, /*times=*/1, bindToggle.IsOn()) ? "" : "道具不足";
}

// Forges the chosen piece. Asks first if mixing bound and unbound materials would make it bound.
void LianQiPanel::OnForgeClick() {
  if (!data) return;
  const int stones = data->intensifyNum * putInTimes;
  if (stones > 0 && Player().ComputeInventoryNum(data->intensify) < stones) {
    putInTimes = 0;
    ShowStones();
    return MessageManger::Show("五彩神石不足");
  }
  // The bag has enough of them, since WhyNoForging has allowed the tap.
  const auto materials = MaterialsInBag(*data, /*times=*/1, bindToggle.IsOn());
  if (!materials->isMixed) return SureLianZhi(materials->items);
  SureDialoguePanel::Show("炼器",
                          "你使用了绑定和未绑定的材料混合炼器，得到的炼器道具将绑定，确定继续吗？",
                          {this, [this, materials] { SureLianZhi(materials->items); }});
}

void LianQiPanel::SureLianZhi(const std::vector<PackageItemInfo>& paid) {
  if (Model().Awaits<TosLianQi>()) return;  // Its materials are still in the bag.
  Model().CTosLianQi(paid, data->id, FurnaceOp::Forge,
                     {putInTimes, bindToggle.IsOn(), hideToggle.IsOn()});
}

void RegisterForge() {
  MyLauncher::Add<LianQiPanel>("LianQiPanel", "锻造台");
}
