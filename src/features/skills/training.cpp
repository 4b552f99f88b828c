#include "features/skills/training.h"

#include <algorithm>

#include "config/counted.h"
#include "config/item.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "features/skills/SkillLearnPanel.h"
#include "features/skills/SkillLine.h"
#include "features/skills/skills.h"
#include "net/IfDone.h"
#include "player/CharacterData.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "rules/essence.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

float EssenceShare(const SkillPosTypeData* learned) {
  return learned ? float(std::max(learned->costRate, 1) - 1) / (lastEssenceRate - 1) : 0;
}

namespace {

// The panel where the player trains an immortal art (xianfa).
class SkillXiuLianPanel final : public SinglePanel<SkillXiuLianPanel> {
 public:
  void ShowFor(int skillPosTypeId) {
    line = skillPosTypeId;
    SinglePanel::Show();
  }

  // Shows the player's level in this art, and what he needs for the next one.
  void UpdateShow() override {
    const SkillLine art(line);  // the art with all its levels
    if (!art.Learned()) return;
    const Skill& present = art.Own();  // the row of his level, with the demands of the next one
    ShowSkill(icon, present);
    titleText.SetText(present.name);
    lvText.SetText("{}/{}", present.lv, present.maxLevel);
    progress.SetActive(art.Next());
    if (!art.Next()) {
      xianziText.SetText("当前技能已经达到上限");
      return expendDescText.SetText("");
    }
    progress.SetCount(art.Learned()->exp, present.upExp);
    xianziText.SetText("境界<color=#00ff1eff>达到{}</color>可突破",
                       ToolManager::RealmName(present.jingjieLv));
    expendDescText.SetText(CostOfTraining(present));
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Skills}); }

  // Returns the cost of training once. Cultivation and experience are always named, even if 0.
  static std::string CostOfTraining(const Skill& row) {
    std::string cost = fmt::format("修为:{} 经验:{}", row.reqXiuWei, row.reqExp);
    if (row.reqCoin > 0) cost += " 金钱:" + ToolManager::NumShow(row.reqCoin);
    if (row.weiwang > 0) cost += fmt::format(" 威望:{}", row.weiwang);
    for (const auto& [id, count] : Counted(row.inventoryIDs, row.inventoryNums))
      if (id > 0) cost += fmt::format(" {}:x{}", Tables().inventory[id].name, count);
    return cost;
  }

  // Returns why the player can't train the art once or ten times (`times`), or an empty text. Each
  // time costs the same, and brings the art a little nearer to its next level.
  std::string WhyNoTraining(int times) const {
    const SkillLine art(line);
    if (!art.Learned()) return "尚未学习该技能";
    const Skill& row = art.Own();
    if (!art.Next()) return "当前技能已经达到上限";
    if (Player().jingjieLevel < row.jingjieLv) return "境界不足";
    const CharacterData& hero = *Player().character01;
    Cost cost;
    cost.Other("经验", hero.exp, int64_t{row.reqExp} * times)
        .Other("金钱", Player().coin, int64_t{row.reqCoin} * times)
        .Other("修为", Player().jingjieCurrentXiuwei, int64_t{row.reqXiuWei} * times)
        .Other("威望", Player().menpaiWeiwang, int64_t{row.weiwang} * times);
    for (const auto& [id, count] : Counted(row.inventoryIDs, row.inventoryNums))
      if (id > 0) cost.Item(id, int64_t{count} * times);
    return cost.Lack();
  }
  void Train(int times) {
    Model()
        .CTosSkillBookLearn(ArtOp::Train, Player().character01->index, 0,
                            {SkillLine(line).Own().id, times == 1 ? ArtOp::One : ArtOp::Ten})
        .ShowMask();
  }

  Image icon{this, "icon"};
  Label titleText{this, "title"};
  Label lvText{this, "lvText"};
  Bar progress{this, "progress"};
  Label xianziText{this, "xianziText"};
  Label expendDescText{this, "expendDescText"};
  Button oneBtn{this, "keys/oneBtn", [this] { Train(1); }, "修炼一次",
                [this] { return WhyNoTraining(1); }};
  Button tenBtn{this, "keys/tenBtn", [this] { Train(10); }, "修炼十次",
                [this] { return WhyNoTraining(10); }};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int line = 0;
};

// The dialog where the player sets how much immortal essence a skill uses. More does more damage.
class SkillCostRateSetPanel final : public BaseUI {
 private:
  void OnShow(Any param1, Any, Args) override {
    line = Param<int>(param1);
    const SkillPosTypeData* learned = SkillLine(line).Learned();
    toggles.Choose(learned ? std::clamp(learned->costRate, 1, lastEssenceRate) - 1 : 0);
    UpdateShow();
  }

  // Shows what the skill gains by the chosen share of essence.
  void OnUpdateShow(Any, Args) override {
    const SkillPosTypeData* learned = SkillLine(line).Learned();
    if (!learned) return;
    const Skill& row = SkillLine(line).WithBonus();  // of the level that the skill has in fights
    const int share = toggles.Chosen() * 25;         // 0%, 25%, 50%, 75% or 100%
    // The table has the gains by all of the essence, always whole percents, such as 5000 for 50%.
    const auto gain = [=](int inTable) {
      const int percentForAll = inTable / 100;
      return percentForAll * share / 100;  // rounded down: a share of 25% brings 12%
    };
    std::string text =
        fmt::format("{}%比例仙元力释放\n技能伤害增幅：{}%", share, gain(row.intParam1));
    std::string extra;
    if (learned->skillPosItemType == SkillPosItemType::MagicWeaponSkill)
      for (const auto& [id, full] : Counted(row.intArrayParam1, row.intArrayParam2))
        if (id > 0)
          extra += fmt::format("{}{}% ", ToolManager::BattleProToString(ToolManager::ProType(id)),
                               gain(full));
    if (!extra.empty()) text += "\n附加属性增幅：" + extra;
    desc.SetText(text);
  }

  void OnSureClick() {
    Model()
        .CTosSkillSetFirst(Player().character01->index, line, Casting::EssenceRate,
                           toggles.Chosen() + 1)
        .ShowMask()
        .Then({this, IfDone([this] { Hide(); })});
  }

  Label desc{this, "desc"};
  Choice toggles{this,
                 {{"toggles/rate1", "0%"},
                  {"toggles/rate2", "25%"},
                  {"toggles/rate3", "50%"},
                  {"toggles/rate4", "75%"},
                  {"toggles/rate5", "100%"}},
                 [this] { UpdateShow(); }};
  Button sureBtn{this, "sureBtn", &SkillCostRateSetPanel::OnSureClick, "确定"};

  int line = 0;
};

}  // namespace

void ShowTraining(int skillPosTypeId) {
  SkillXiuLianPanel::Instance().ShowFor(skillPosTypeId);
}

void RegisterSkillLearning() {
  MyLauncher::Add<SkillLearnPanel>("SkillLearnPanel", "学习功法");
  MyLauncher::Add<SkillXiuLianPanel>("SkillXiuLianPanel", "修炼");
  MyLauncher::Add<SkillCostRateSetPanel>("SkillCostRateSetPanel", "仙元释放");
}
