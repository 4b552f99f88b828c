#include "config/ability.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "features/treasures/FaBaoSkillSetPanel.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "protocol/gearwork.h"
#include "rules/quality.h"
#include "rules/treasures.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where the player pays to reroll the additional skills of a treasure (guanmo).
class FabaoGuanmoPanel final : public SinglePanel<FabaoGuanmoPanel, TreasureBench> {
 public:
  FabaoGuanmoPanel() { title = "灌魔"; }

 private:
  void Draw() override;
  std::string Effects() const;
  void OnChooseBtnClick() {
    const bool changesCount = chooseIndex == SkillRoll::CountAndType;
    chooseIndex = changesCount ? SkillRoll::TypeOnly : SkillRoll::CountAndType;
    UpdateShow();
  }
  void OnGuanmoBtnClick();
  void OnSkillShaiXuan();
  std::string WhyNoRoll() const {
    return Player().GetIsSatisfyNumber(Stone()) < 1 ? "材料不足，无法灌魔" : "";
  }
  void OnShaiXuanBtnClick() {
    FaBaoSkillSetPanel::Instance().Show(wanted, "技能筛选", {Treasure::skillPool});
  }
  int Stone() const {
    return chooseIndex == SkillRoll::CountAndType ? Goods::primalStone : Goods::arcaneStone;
  }

  Label kindText{this, "texts/kindText"};
  Label effectText{this, "texts/effectText"};
  Label sureText{this, "texts/sureText"};
  Label costText{this, "cost/costText"};
  Button guanmoBtn{this, "main/guanmoBtn", &FabaoGuanmoPanel::OnGuanmoBtnClick, "灌魔",
                   &FabaoGuanmoPanel::WhyNoRoll};
  Button shaixuanBtn{this, "more/shaixuanBtn", &FabaoGuanmoPanel::OnShaiXuanBtnClick, "筛选"};
  Button chooseBtn{this, "more/chooseBtn", &FabaoGuanmoPanel::OnChooseBtnClick, "切换类型"};
  Button guanzhuBtn{this, "more/guanzhuBtn",
                    [this] { OpenTreasureBench("FabaoGuanZhuPanel", piece); }, "灌注"};
  Button helpBtn{this, "more/helpBtn", [] { HelpPanel::Instance().Show(Tables().helpData[2]); },
                 "说明"};

  int chooseIndex = SkillRoll::CountAndType;  // the chosen SkillRoll
  Shared<WantedResults> wanted =
      std::make_shared<WantedResults>(WantedResults{.type = SaiXuanType::Skill});
};

// Shows what random new skills for the treasure (法宝) cost, and when they surely get a high level.
void FabaoGuanmoPanel::Draw() {
  const bool changesCount = chooseIndex == SkillRoll::CountAndType;
  const int left = Treasure::rollsUntilSure - it->magicWeaponItem->guanmoTimes;
  kindText.SetText("灌魔类型：\n{}", changesCount ? "洗技能数量（改变数量和类型）"
                                                  : "洗技能类型（不改变技能数量和等级）");
  costText.SetText("道具消耗：\n{}x1（当前拥有：{}）",
                   ItemLink(Stone(), Tables().inventory[Stone()].name),
                   Player().GetIsSatisfyNumber(Stone()));
  sureText.SetActive(changesCount);
  sureText.SetText("{}，必定出{}级技能", left <= 0 ? "下次灌魔" : fmt::format("继续灌魔{}次", left),
                   Treasure::sureLevel);
  helpBtn.SetActive(changesCount);
  effectText.SetText(TextManager::SetQualityColor(Effects(), Quality::Blue));
}

// Returns the names of the treasure's own skill and of its additional ones.
std::string FabaoGuanmoPanel::Effects() const {
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  const int level = treasure.magicSkillLocalLevel;
  const int firstSkill = treasure.magicWeapon->skillPosTypeId;  // the next levels have the next ids
  const Skill* skill = Tables().skillData.Find(firstSkill + level - 1);
  std::string text = fmt::format("（附加技能）{} {}级", skill ? skill->name : "", level);
  for (const Ability* ability : treasure.abilityArray) text += "\n" + ability->name;
  return text;
}

// Replaces the skills by random ones. If their high level could be lost, the player must confirm.
void FabaoGuanmoPanel::OnGuanmoBtnClick() {
  const int level = it->magicWeaponItem->magicSkillLocalLevel;
  const bool isLevelHigh = level >= Treasure::sureLevel;
  const bool changesLevel = chooseIndex == SkillRoll::CountAndType;
  if (!isLevelHigh || !changesLevel) return OnSkillShaiXuan();
  SureDialoguePanel::Show(
      "确认",
      fmt::format("您当前法宝技能等级已经洗到{}级，灌魔后有可能会消失，确认继续灌魔吗？", level),
      {this, &FabaoGuanmoPanel::OnSkillShaiXuan});
}

// Requests new skills. If the player wants to keep some of the present ones, he must confirm first.
void FabaoGuanmoPanel::OnSkillShaiXuan() {
  std::set<int> present;  // the skills that these abilities bring
  for (const Ability* ability : it->magicWeaponItem->abilityArray)
    present.insert(ability->effectParam1);
  wanted->Check(present,
                {"当前法宝满足您筛选的所有条件,是否仍继续灌魔？",
                 "当前法宝满足您筛选的技能《{}》,是否仍继续灌魔？"},
                {this, [this] { Ask(VQMAGICWEAPONOPTYPE_GUANMO, {chooseIndex}); }});
}

}  // namespace

void RegisterRolls() {
  MyLauncher::Add<FaBaoSkillSetPanel>("FaBaoSkillSetPanel");
  MyLauncher::Add<FabaoGuanmoPanel>("FabaoGuanmoPanel").LooksLike("TreasureBench");
}
