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

// A part of a treasure can have two hidden attributes. In this panel the player copies one of them
// over the other.
class FuKePanel final : public SinglePanel<FuKePanel, TreasureBench> {
 public:
  FuKePanel() { title = "装备复刻"; }

 private:
  // A part of a treasure gets a hidden attribute at level `from` and another one at level `to`. The
  // player pays `stones` to copy the attribute of level `from` over the other one.
  struct Mode {
    int from, to, stones;
  };
  Mode Chosen() const {
    return {LevelOf(index), LevelOf(1 - index), Treasure::stonesToCopy[index]};
  }
  static int LevelOf(size_t property) { return Treasure::levelsPerHidden * (int(property) + 1); }
  void OnOpen() override { index = 0; }
  void Draw() override;
  std::string HiddenAttribute(size_t property) const;
  void OnChosenBtnClick() {
    index = index == 0;
    UpdateShow();
  }
  std::string WhyNoCopy() const;
  void OnFuKeBtnClick();
  void Copy();

  Label nowText{this, "texts/nowText"};
  Label closeText{this, "texts/closeText"};
  Label costText{this, "cost/costText"};
  Button fukeBtn{this, "main/fukeBtn", &FuKePanel::OnFuKeBtnClick, "复刻", &FuKePanel::WhyNoCopy};
  Button chosenBtn{this, "main/chosenBtn", &FuKePanel::OnChosenBtnClick, "切换模式"};

  size_t index = 0;  // the property that is copied, 0 or 1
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

// Shows both hidden attributes as they are now, and as they would be after copying.
void FuKePanel::Draw() {
  const auto both = [](const std::string& first, const std::string& second) {
    return fmt::format("淬炼+{}隐藏属性：{}\n淬炼+{}隐藏属性：{}", LevelOf(0), first, LevelOf(1),
                       second);
  };
  const Mode mode = Chosen();
  // One attribute replaces the other, so both are the same afterwards.
  const std::string copied = HiddenAttribute(index);
  nowText.SetText(both(HiddenAttribute(0), HiddenAttribute(1)));
  closeText.SetText("复刻之后：\n" +
                    TextManager::SetColor(both(copied, copied), ColorMySelf::Green));
  costText.SetText("当前模式：使用+{}属性覆盖+{}属性\n消耗：天机重铸石x{}", mode.from, mode.to,
                   mode.stones);
}

std::string FuKePanel::WhyNoCopy() const {
  if (!it) return "";
  if (HiddenAttribute(index).empty())
    return fmt::format("没有+{}隐藏属性，无法复刻", Chosen().from);
  const std::vector<int>& ids = it->magicWeaponPartItem->extraProIDs;
  if (ids.size() > 1 && ids[0] == ids[1]) return "两条隐藏属性已经相同，无需复刻";
  return Cost().Item(Goods::divineReforgingStone, Chosen().stones).Lack("{}不足，无法复刻");
}

void FuKePanel::OnFuKeBtnClick() {
  const Mode mode = Chosen();
  SureDialoguePanel::Show("装备复刻",
                          fmt::format("确定复刻吗？消耗{}颗天机重铸石，使用+{}属性覆盖+{}属性",
                                      mode.stones, mode.from, mode.to),
                          {this, &FuKePanel::Copy});
}

void FuKePanel::Copy() {
  Ask(VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, {int(index) + 1},
      {this, [this, from = Chosen().from] {
         MessageManger::Show(fmt::format("复刻成功，同步+{}隐藏属性", from));
         Close();
       }});
}

}  // namespace

void RegisterReengraving() {
  MyLauncher::Add<FuKePanel>("FuKePanel").LooksLike("TreasureBench");
}
