#include "config/skill.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "player/textparts.h"
#include "rules/refining.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"

namespace {

using Goods::immortalStone, Goods::strongStone, Goods::fineStone;

// Returns a text with the random attributes of this equipment. A slot without one shows 无 (none).
std::string ExtraText(const InventoryItem& it) {
  std::string text;
  for (size_t i = 0; i < it.extraProIDs.size() && i < it.extraProValues.size(); ++i) {
    const PassiveSkillData* row = Tables().passiveSkillData.Find(it.extraProIDs[i]);
    text +=
        row ? fmt::format("{}+{} ", row->desc, itemtext::Value(it.extraProValues[i], row->units))
            : "无";
  }
  return text.empty() ? "无" : text;
}

// The panel that gives equipment new random attributes, gem holes and a new maximum level.
class XianLianpanel final : public Bench {
 public:
  XianLianpanel() : Bench("装备仙炼") {}

 private:
  void OnOpen(Any, Any) override {
    strongTog.Set(false);
    fineTog.Set(false);
  }
  void Draw() override;
  void Deselect(const Toggle& other) {
    other.Set(false);
    UpdateShow();
  }
  std::string WhyNoRefining() const;
  std::string Losses() const;
  void OnShengjiBtnClick();
  void DealXianLian() {
    if (!it || !WhyNoRefining().empty()) return;
    AskWork(Piece(), GameServerMessage::VQEQUIPOPPTYPE_XIANLIAN,
            {strongTog.IsOn(), fineTog.IsOn()});
  }

  Label proText{this, "texts/proText"};
  // The player can add only one of the two stones, so choosing one deselects the other.
  Toggle strongTog{this, "options/pushBtn01", [this] { Deselect(fineTog); }, "加入强炼石"};
  Toggle fineTog{this, "options/pushBtn02", [this] { Deselect(strongTog); }, "加入精炼石"};
  Label costText{this, "cost/costText"};
  Button shengjiBtn{this, "main/shengjiBtn", &XianLianpanel::OnShengjiBtnClick, "仙炼",
                    Unless(&XianLianpanel::WhyNoRefining)};
};

// Refining (仙炼) gives equipment a new enhancement limit, new holes and new attributes. Shows the
// present ones, and the price. The player can add one of two special stones.
void XianLianpanel::Draw() {
  std::string cost = "消耗：\n" + Priced(immortalStone, 1);
  if (strongTog.IsOn()) cost += "\n" + Priced(strongStone, 1);
  if (fineTog.IsOn()) cost += "\n" + Priced(fineStone, 1);
  costText.SetText(cost);
  proText.SetText("仙炼属性：\n淬炼等级上限 {}\n宝石孔数 {}\n附加属性 {}", it->strengthMax,
                  it->holes, ExtraText(*it));
}

// Returns why the equipment can't be refined (仙炼) now, or "". Added stones must have an effect.
std::string XianLianpanel::WhyNoRefining() const {
  if (IsAnySet(it->holeIDs)) return "需要先把宝石全部卸下方可仙炼！";
  if (strongTog.IsOn() && !MayRaiseCap(*it->invetory))
    return fmt::format("淬炼上限必为{}，无需强炼石", fullEnhancementCap);
  if (fineTog.IsOn() && !MayChangeCap(*it->invetory, it->strengthMax))
    return "淬炼上限不会改变，无需精炼石";
  return Cost()
      .Item(immortalStone, 1)
      .Item(strongStone, strongTog.IsOn() ? 1 : 0)
      .Item(fineStone, fineTog.IsOn() ? 1 : 0)
      .Lack("{}不足，无法操作！");
}

// Returns a warning that refining removes the enhancement level and the reforged attributes.
std::string XianLianpanel::Losses() const {
  std::string text;
  if (it->strengthLevel >= 1) text += fmt::format("\n淬炼+{}将归零。", it->strengthLevel);
  if (it->chongzhuTimes >= 1 && !fineTog.IsOn())
    text += fmt::format("\n{}次重铸及其属性将作废。", it->chongzhuTimes);
  return text;
}

// Refining can lower the enhancement limit. If it is full, the player must type a confirmation.
void XianLianpanel::OnShengjiBtnClick() {
  if (it->strengthMax >= fullEnhancementCap)
    return SureDealPanel::Show(
        "xianlian", {this, &XianLianpanel::DealXianLian},
        "当前淬炼等级已达到仙炼上限，比较珍贵！\n请输入“确认仙炼”，方可进行下一步操作！" +
            Losses());
  SureDialoguePanel::ShowCheckLoginAction(
      "装备仙炼",
      "仙炼后淬炼等级归零，装备淬炼上限、宝石孔数量、装备附加属性都将会重新生成，是否仙炼？",
      "checkLogin_xianlian", {this, &XianLianpanel::DealXianLian});
}

}  // namespace

void RegisterXianLian() {
  MyLauncher::Add<XianLianpanel>("XianlianPanel", "仙炼").LooksLike("Bench");
}
