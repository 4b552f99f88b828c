// Panels that open when the player talks to a smith.

#include "config/guide.h"
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/equipment/equipment.h"
#include "net/heard.h"
#include "player/itemtexts.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "rules/reforging.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string TakesReforged() {
  return fmt::format("须淬炼+{}、重铸满{}次；穿在身上的请先卸下", Reforging::awake,
                     Numeral(Reforging::first));
}

// The panel that breaks the seal of equipment. Nobody can wear the equipment before that.
class JieFengPanel final : public Bench {
 public:
  JieFengPanel() : Bench("装备解封", "请选择要解封的装备") {}

 private:
  void OnSlotClick() override {
    Pick("解封", [](const InventoryItem& piece) { return piece.fengYinFlag == Seal::Closed; });
  }
  void Draw() override { costText.SetText("消耗：{}", Priced(Goods::unsealingStone, 1)); }
  void OnJieFengBtnClick() {
    SureDialoguePanel::Show("装备解封", "是否愿意花费一颗解封石,解封装备", "jiefeng", {.it = it});
  }

  Label costText{this, "cost/costText"};
  Button jieFengBtn{this, "main/jieFengBtn", &JieFengPanel::OnJieFengBtnClick, "解封",
                    Unless([this] {
                      return it->fengYinFlag == Seal::Closed
                                 ? Cost().Item(Goods::unsealingStone, 1).Lack("{}数量不足")
                                 : "不可解封";
                    })};
};

// The panel that adds a second attribute to equipment that was reforged at least ten times.
class ChongZhuAddPanel : public Bench {
 public:
  ChongZhuAddPanel() : Bench("追加重铸", "请选择要追加重铸的装备", TakesReforged()) {}

 protected:
  void OnOpen(Any param1, Any) override { isForRare = Param<int>(param1) == 2; }
  void OnSlotClick() override;
  void Draw() override { costText.SetText("消耗：{}", Priced(Stone(), 1)); }
  virtual std::string WhyNot() const;
  virtual void OnJieFengBtnClick();

  Label costText{this, "cost/costText"};
  Button jieFengBtn{this, "main/jieFengBtn", &ChongZhuAddPanel::OnJieFengBtnClick, "追加重铸",
                    Unless(&ChongZhuAddPanel::WhyNot)};

  bool isForRare = false;

 private:
  static bool IsRare(const InventoryItem& piece) {
    return Reforging::TakesRareStoneToAdd(*piece.invetory);
  }

  int Stone() const { return Reforging::StoneToAdd(isForRare); }
  void DealChongZhu();
};

void ChongZhuAddPanel::OnSlotClick() {
  if (!isForRare)
    return Pick("重铸追加", [](const InventoryItem& piece) {
      return piece.invetory->InventoryType == InventoryType::Equip && !IsRare(piece) &&
             Reforging::MayAdd(piece);
    });
  const auto fits = [](const InventoryItem& piece) {
    return IsRare(piece) && Reforging::MayAdd(piece);
  };
  auto pieces = PiecesOf(Player().magicWeaponItemList, fits);
  for (auto& piece : PiecesOf(Player().inventoryItemlist, fits)) pieces.push_back(piece);
  XueJiTanChuangPanel::Show("重铸追加", std::move(pieces), {this, &Bench::Lay});
}

std::string ChongZhuAddPanel::WhyNot() const {
  if (CountOf(Stone()) < 1) return "道具不足，无法操作";
  if (it->strengthLevel < Reforging::awake)
    return fmt::format("淬炼等级低于{}，无法追加重铸属性", Reforging::awake);
  return Reforging::MayAdd(*it) ? "" : "不满足追加重铸属性条件";
}

void ChongZhuAddPanel::OnJieFengBtnClick() {
  std::string text = fmt::format("是否愿意花费一颗{},对装备进行追加重铸", ItemName(Stone()));
  if (it->chongzhuProAddID) text += "？已有的追加属性会被替换";
  SureDialoguePanel::Show("追加重铸", text, {this, &ChongZhuAddPanel::DealChongZhu});
}

void ChongZhuAddPanel::DealChongZhu() {
  if (!it) return;
  const Callback<> clear{this, [this, index = it->index] {
                           if (it && it->index == index) Lay({});
                         }};
  if (it->invetory->InventoryType == InventoryType::Equip)
    Model().CTosSpecialEquipOp(0, *it, GearOp::AddAttribute, {}).Then(clear);
  else
    Model().CTosMagicWeaponOp(0, *it, VQMAGICWEAPONOPTYPE_ADDCHONGZHU, {}).Then(clear);
}

// A panel with two uses. Depending on `type`, the player adds an attribute to equipment here, or
// takes equipment apart.
class CommonChoosePanel final : public ChongZhuAddPanel {
 private:
  void OnOpen(Any param1, Any) override;
  void OnSlotClick() override;
  void Draw() override;
  std::string WhyNot() const override {
    return type == EquipShowType::EquipChaiJie ? "" : ChongZhuAddPanel::WhyNot();
  }
  void OnJieFengBtnClick() override;
  void DealChaiJie();

  // Only equipment with this enhancement level or a higher one yields high-grade spirit beads when
  // it is taken apart.
  static constexpr int leastToTakeApart = 20;

  Label gainText{this, "texts/gainText"};

  EquipShowType type = EquipShowType::EquipChaiJie;
};

void CommonChoosePanel::OnOpen(Any param1, Any) {
  type = Param(param1, EquipShowType::EquipChaiJie);
  isForRare = type == EquipShowType::ChongZhuZhuJia02;
  if (type == EquipShowType::EquipChaiJie)
    SetTexts("装备拆解", "请选择要拆解的装备", "须淬炼+20以上；穿在身上的请先卸下");
  else
    SetTexts("追加重铸", "请选择要追加重铸的装备", TakesReforged());
}

void CommonChoosePanel::OnSlotClick() {
  if (type != EquipShowType::EquipChaiJie) return ChongZhuAddPanel::OnSlotClick();
  Pick("拆解装备", [](const InventoryItem& piece) {
    return piece.invetory->InventoryType == InventoryType::Equip && !piece.invetory->noFenJie &&
           piece.strengthLevel >= leastToTakeApart && !piece.isSuoding;
  });
}

void CommonChoosePanel::Draw() {
  const bool takesApart = type == EquipShowType::EquipChaiJie;
  Object().At("texts").SetActive(takesApart && it);
  if (!takesApart) {
    jieFengBtn.SetText(isForRare ? "追加天机·重铸效果" : "追加重铸效果");
    return ChongZhuAddPanel::Draw();
  }
  jieFengBtn.SetText("拆解");
  costText.SetText("淬炼+20以上装备方可拆解得到高级灵珠");
  gainText.SetText(it ? "拆解可得：" + ToolManager::GetEquipFenJieStr(*it) : "");
}

void CommonChoosePanel::OnJieFengBtnClick() {
  if (type != EquipShowType::EquipChaiJie) return ChongZhuAddPanel::OnJieFengBtnClick();
  SureDialoguePanel::Show("装备拆解",
                          fmt::format("拆解{}+{},确定拆解该装备吗？拆解后装备将消失！",
                                      it->invetory->name, it->strengthLevel),
                          {this, &CommonChoosePanel::DealChaiJie});
}

void CommonChoosePanel::DealChaiJie() {
  if (it) Model().CTosSpecialEquipOp(0, *it, GearOp::TakeApart, {});
}

// The panel for a ten-second blood sacrifice (xueji), after which equipment can hold souls.
class XueJiPanel final : public Bench {
 public:
  XueJiPanel()
      : Bench("血祭", "请选择要血祭的装备", "须已解封，神兵须已点化；穿在身上的请先卸下") {}
  void Hide() override {
    NoXueJiClick();
    Bench::Hide();
  }

 private:
  static constexpr int steps = 10;

  void OnOpen(Any, Any) override { NoXueJiClick(); }
  void OnSlotClick() override;
  void Draw() override;
  void OnFrame(float seconds) override;
  void ShowProgress();
  void OnXueJiBtnClick();
  std::string WhyNot() const;
  void AskCost();
  void XueJiStart();
  void NoXueJiClick();
  static bool IsAwaited() { return Model().Awaits<TosSpecialEquipOp>(); }

  Nested<XueJiBtnUI> summary{this, "piece"};  // replaces `card` once equipment is chosen
  Button equipBtn{this, "piece", &XueJiPanel::OnSlotClick};
  Label descText{this, "texts/desc"};
  Label percentText{this, "texts/percentText"};
  Bar slider{this, "bars/slider"};
  Label costText{this, "cost/costText"};
  Button xuejiBtn{this, "main/xuejiBtn", &XueJiPanel::OnXueJiBtnClick, "",
                  Unless(&XueJiPanel::WhyNot, "装备为空")};
  Button helpBtn{this, "keys/helpBtn",
                 [] {
                   HelpPanel::Instance().Show("血祭玩法介绍", "xuejijieshao",
                                              HelpTextLoadType::HelpTextPath);
                 },
                 "玩法说明"};

  bool bTrue = false;  // whether the sacrifice is under way
  float time = 0;
  int number = 0;  // how many steps are done
};

void XueJiPanel::OnSlotClick() {
  // The player can't choose other equipment while the blood sacrifice is under way.
  if (bTrue || IsAwaited()) return;
  Pick("血祭", [](const InventoryItem& piece) {
    return piece.fengYinFlag > Seal::Closed && piece.xueJiFlag == 0;
  });
}

void XueJiPanel::Draw() {
  if (!it) NoXueJiClick();
  card.SetActive(!it);
  summary.SetActive(it != nullptr);
  if (it) summary->Show(*it);
  costText.SetText("消耗：{}", Priced(Goods::bloodStone, 1));
  descText.SetText("以精血祭炼兵器，须静候十息。祭成之后，灵气自生，可纳五行灵魄。");
  ShowProgress();
}

void XueJiPanel::ShowProgress() {
  slider.Set(number, steps);
  const bool isUnderWay = bTrue || IsAwaited();
  slider.SetActive(isUnderWay);
  percentText.SetText(isUnderWay ? fmt::format("血祭中……{}%", number * 100 / steps) : "");
  xuejiBtn.SetText(bTrue ? "取消血祭" : "血祭");
}

void XueJiPanel::OnFrame(float seconds) {
  if (!bTrue) return;
  if (number < steps && (time += seconds) >= 1) {
    time = 0;
    ++number;
    ShowProgress();
  }
  if (number < steps || !IsHeard()) return;
  bTrue = false;
  if (it)
    Model()
        .CTosSpecialEquipOp(0, *it, GearOp::Sacrifice, {})
        .Then({this, &XueJiPanel::NoXueJiClick});
  ShowProgress();  // the bar stays full until the reply comes
}

void XueJiPanel::OnXueJiBtnClick() {
  if (bTrue) return NoXueJiClick();
  if (IsAwaited()) return;
  AskBinding(*it, "血祭装备", "血祭未绑定装备，会导致装备绑定，是否继续操作？",
             {this, &XueJiPanel::AskCost});
}

void XueJiPanel::AskCost() {
  SureDialoguePanel::Show("血祭装备", "是否愿意花费1枚精血石血祭装备?",
                          {this, &XueJiPanel::XueJiStart});
}

std::string XueJiPanel::WhyNot() const {
  if (bTrue) return "";
  if (it->fengYinFlag <= Seal::Closed)
    return it->invetory->EquipType == EquipType::Shenbing ? "神兵尚未点化，无法血祭！"
                                                          : "封印状态中，需要先解封方可血祭！";
  if (it->xueJiFlag != 0) return "此装备已经血祭过";
  return CountOf(Goods::bloodStone) < 1 ? "道具 精血石 不足，无法操作" : "";
}

void XueJiPanel::XueJiStart() {
  if (!it || !WhyNot().empty()) return;
  NoXueJiClick();
  bTrue = true;
  ShowProgress();
}

void XueJiPanel::NoXueJiClick() {
  bTrue = false;
  time = 0;
  number = 0;
  ShowProgress();
}

}  // namespace

void RegisterSeals() {
  MyLauncher::Add<JieFengPanel>("JieFengPanel").LooksLike("Bench");
  SureDialoguePanel::AddAction("jiefeng", [](const Question& about) {
    if (about.it->fengYinFlag != Seal::Closed) return Refuse("当前装备无法解封");
    Model().CTosSpecialEquipOp(0, *about.it, GearOp::Unseal, {});
    return true;
  });
  MyLauncher::Add<ChongZhuAddPanel>("ChongZhuAddPanel").LooksLike("Bench");
  MyLauncher::Add<CommonChoosePanel>("CommonChoosePanel").LooksLike("Bench");
  MyLauncher::Add<XueJiPanel>("XueJiPanel").LooksLike("Bench");
}
