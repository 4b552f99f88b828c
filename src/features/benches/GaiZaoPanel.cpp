#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "player/itemtexts.h"
#include "rules/reforging.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

using Reforging::Added, Reforging::Hidden;

// Below the level activeFrom, attributes from reforging have no effect and can't be changed.
std::string TooLow() {
  return fmt::format("淬炼等级{}级以下不可改造！", Reforging::activeFrom);
}

// The panel that gives reforged equipment new random attributes.
class GaiZaoPanel final : public Bench {
 public:
  GaiZaoPanel() : Bench("重铸改造") {}

 private:
  void OnOpen(Any, Any) override {
    OnWay(0);
    doubleTog.Set(false);
  }
  void Draw() override;
  void GoBack(const OwnedPiece& from) const override { OpenBench("EquipStongPanel", from); }
  void OnWay(int chosen) { SwitchOffOthers(ways, chosen); }
  void OnChuanChengBtnClick();
  int Stones() const { return Reforging::StonesToChange(doubleTog.IsOn()); }
  std::string WhyNoChange() const;

  Label proText{this, "texts/proText"};
  Many<Toggle> ways{this, "options/Tog01", {"隐藏属性", "追加属性", "全部"}, &GaiZaoPanel::OnWay};
  Toggle doubleTog{this, "more/Toggle04", &GaiZaoPanel::Redraw, "双倍改造石，两条必不相同"};
  Label costText{this, "cost/costText"};
  Button chuanchengBtn{this, "main/chuanchengBtn", &GaiZaoPanel::OnChuanChengBtnClick, "改造",
                       Unless(&GaiZaoPanel::WhyNoChange)};
};

// Shows the attributes that the item has got by reforging, and the price for changing them.
void GaiZaoPanel::Draw() {
  const std::string text = ToolManager::GetReforgedText(*it);
  proText.SetText(text.empty() ? "无" : text);
  // For twice as many stones, the two attributes of a treasure's part are sure to differ.
  const bool hasTwoAttributes = it->chongzhuProAddID > 0;
  doubleTog.SetActive(IsPart(*it->invetory) && hasTwoAttributes);
  costText.SetText("消耗：{}", Priced(Reforging::StoneToChange(*it->invetory), Stones()));
}

// Returns why the player can't replace the chosen attributes (hidden, added or both), or "".
std::string GaiZaoPanel::WhyNoChange() const {
  const int way = ChosenWay(ways);
  if (!way) return "请选择改造方式！";
  const bool changesHidden = way != Added, changesAdded = way != Hidden;
  const bool lacksHidden = changesHidden && !it->chongzhuExtraProid;
  const bool lacksAdded = changesAdded && !it->chongzhuProAddID;
  if (lacksHidden || lacksAdded) return "该装备没有此类重铸属性，无法改造！";
  if (it->strengthLevel < Reforging::activeFrom) return TooLow();
  return Cost().Item(Reforging::StoneToChange(*it->invetory), Stones()).Lack("{}不足，无法改造");
}

// Asks whether to change the attributes from reforging. Some items need a rarer stone for that.
void GaiZaoPanel::OnChuanChengBtnClick() {
  const char* text =
      TakesRareStone(*it->invetory)
          ? "确定进行高级重铸改造吗？消耗{}个高级重铸改造石可以将当前神兵的重铸属性改变一次！"
          : "确定改造吗？消耗{}个普通重铸改造石可以将当前装备的重铸属性改变一次！";
  SureDialoguePanel::Show(
      "重铸改造", fmt::format(fmt::runtime(text), Stones()), "zhuangbeigaizao",
      {.args = {ChosenWay(ways), doubleTog.IsOn()}, .it = it, .character = Piece().character});
}

// Replaces attributes from reforging (hidden, added or both) by random ones. For a double price,
// the hidden one is certain to differ from the added one. Returns whether the dialog closes.
bool ChangeAttributes(const Question& about) {
  if (about.args.size() != 2) return true;  // only a safeguard, since there are always two
  const int attributes = about.args[0];     // Hidden, Added or Both
  const int paysDouble = about.args[1];     // 1 if he does
  const Cost price = Cost().Item(Reforging::StoneToChange(*about.it->invetory),
                                 Reforging::StonesToChange(paysDouble == 1));
  if (!price.CanPay("{}不足，无法改造")) return false;
  if (about.it->strengthLevel < Reforging::activeFrom) return Refuse(TooLow());
  // The same request resets the enhancement, unless it has three parameters.
  AskWork({about.it, about.character}, VQEQUIPOPPTYPE_GUIYUAN, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN,
          {/*unused=*/1, attributes, paysDouble});
  return true;
}

}  // namespace

void RegisterGaiZao() {
  MyLauncher::Add<GaiZaoPanel>("GaiZaoPanel", "重铸改造").LooksLike("Bench");
  SureDialoguePanel::AddAction("zhuangbeigaizao", ChangeAttributes);
}
