#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "player/textparts.h"
#include "rules/treasures.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

// The panel where the player copies one hidden attribute of a treasure's part over its other one.
class FuKePanel final : public SinglePanel<FuKePanel, TreasureBench> {
 public:
  FuKePanel() { title = "装备复刻"; }

 private:
  // A part of a treasure gets a hidden attribute at level `from` and another one at level `to`. The
  // player pays `stones` to copy the first one over the other.
  struct Mode {
    int from, to, stones;
  };
  Mode Chosen() const {
    return {LevelOf(copied), LevelOf(1 - copied), Treasure::stonesToCopy[copied]};
  }
  static int LevelOf(size_t property) { return Treasure::levelsPerHidden * (int(property) + 1); }
  void OnOpen() override { copied = 0; }
  void Draw() override;
  std::string HiddenAttribute(size_t property) const;
  void OnChosenBtnClick() {
    copied = 1 - copied;
    UpdateShow();
  }
  std::string WhyNoCopy() const;
  void OnFuKeBtnClick();
  void Copy() {
    Ask(VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, {int(copied) + 1},
        {this, [this, from = Chosen().from] {
           MessageManger::Show(fmt::format("复刻成功，同步+{}隐藏属性", from));
           Close();
         }});
  }

  Label nowText{this, "texts/nowText"};
  Label closeText{this, "texts/closeText"};
  Label costText{this, "cost/costText"};
  Button fukeBtn{this, "main/fukeBtn", &FuKePanel::OnFuKeBtnClick, "复刻", &FuKePanel::WhyNoCopy};
  Button chosenBtn{this, "main/chosenBtn", &FuKePanel::OnChosenBtnClick, "切换模式"};

  size_t copied = 0;  // the attribute that is copied over the other one: 0 or 1
};

// A part of a treasure gets additional attributes at higher levels, which the game calls hidden.
// Returns the text of one, such as "攻击+1.5%", or an empty text if the part doesn't have it yet.
std::string FuKePanel::HiddenAttribute(size_t property) const {
  const std::vector<int>& ids = it->magicWeaponPartItem->extraProIDs;
  const PassiveSkillData* skill =
      property < ids.size() ? Tables().passiveSkillData.Find(ids[property]) : nullptr;
  if (!skill) return "";
  return ToolManager::BattleProToString(skill->battleType) + "+" +
         itemtext::Value(skill->value1, skill->units);
}

// Shows both hidden attributes as they are now, and as they would be after one has been copied over
// the other. The texts call them by the levels at which a part gets them, such as +10.
void FuKePanel::Draw() {
  const auto both = [](const std::string& first, const std::string& second) {
    return fmt::format("淬炼+{}隐藏属性：{}\n淬炼+{}隐藏属性：{}", LevelOf(0), first, LevelOf(1),
                       second);
  };
  nowText.SetText(both(HiddenAttribute(0), HiddenAttribute(1)));
  const std::string after = both(HiddenAttribute(copied), HiddenAttribute(copied));
  closeText.SetText("复刻之后：\n" + TextManager::SetColor(after, ColorMySelf::Green));
  const Mode mode = Chosen();
  costText.SetText("当前模式：使用+{}属性覆盖+{}属性\n消耗：天机重铸石x{}", mode.from, mode.to,
                   mode.stones);
}

// Returns why the player can't copy the chosen hidden attribute over the other, or an empty text.
std::string FuKePanel::WhyNoCopy() const {
  if (!it) return "";  // the panel isn't open yet
  const Mode mode = Chosen();
  if (HiddenAttribute(copied).empty()) return fmt::format("没有+{}隐藏属性，无法复刻", mode.from);
  const std::vector<int>& attributes = it->magicWeaponPartItem->extraProIDs;
  if (attributes.size() > 1 && attributes[0] == attributes[1])
    return "两条隐藏属性已经相同，无需复刻";
  return Cost().Item(Goods::divineReforgingStone, mode.stones).Lack("{}不足，无法复刻");
}

void FuKePanel::OnFuKeBtnClick() {
  const Mode mode = Chosen();
  SureDialoguePanel::Show("装备复刻",
                          fmt::format("确定复刻吗？消耗{}颗天机重铸石，使用+{}属性覆盖+{}属性",
                                      mode.stones, mode.from, mode.to),
                          {this, &FuKePanel::Copy});
}

}  // namespace

void RegisterReengraving() {
  MyLauncher::Add<FuKePanel>("FuKePanel").LooksLike("TreasureBench");
}
