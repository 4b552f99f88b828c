// Panels that open when the player talks to a smith.

#include "config/guide.h"
#include "config/itemnames.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/equipment/equipment.h"
#include "net/reachable.h"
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

std::string HintForReforged() {
  return fmt::format("须淬炼+{}、重铸满{}次；穿在身上的请先卸下", Reforging::activeFrom,
                     Numeral(Reforging::timesPerStage));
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
  ChongZhuAddPanel() : Bench("追加重铸", "请选择要追加重铸的装备", HintForReforged()) {}

 protected:
  void OnOpen(Any kind, Any) override {
    constexpr int forRare = 2;  // what the smith works on, in the table of conversations
    isForRare = Param<int>(kind) == forRare;
  }
  void OnSlotClick() override;
  void Draw() override { costText.SetText("消耗：{}", Priced(Stone(), 1)); }
  virtual std::string WhyNoAddition() const;
  virtual void OnJieFengBtnClick();

  Label costText{this, "cost/costText"};
  Button jieFengBtn{this, "main/jieFengBtn", &ChongZhuAddPanel::OnJieFengBtnClick, "追加重铸",
                    Unless(&ChongZhuAddPanel::WhyNoAddition)};

  bool isForRare = false;  // for equipment of partners and parts of treasures

 private:
  static bool IsRare(const InventoryItem& piece) {
    return Reforging::TakesRareStoneToAdd(*piece.invetory);
  }

  int Stone() const { return Reforging::StoneToAdd(isForRare); }
  void DealChongZhu();
};

// Opens a list of the items that can get another attribute. If isForRare is true, these are
// equipment for partners and parts of treasures. Otherwise they are common equipment.
void ChongZhuAddPanel::OnSlotClick() {
  const auto fits = [this](const InventoryItem& piece) {
    return IsRare(piece) == isForRare && Reforging::MayAdd(piece);
  };
  XueJiTanChuangPanel::Pieces pieces = PiecesOf(Player().magicWeaponItemList, fits);
  std::ranges::copy(PiecesOf(Player().inventoryItemlist, fits), std::back_inserter(pieces));
  XueJiTanChuangPanel::Show("重铸追加", std::move(pieces), {this, &Bench::Lay});
}

std::string ChongZhuAddPanel::WhyNoAddition() const {
  if (CountOf(Stone()) < 1) return "道具不足，无法操作";
  if (it->strengthLevel < Reforging::activeFrom)
    return fmt::format("淬炼等级低于{}，无法追加重铸属性", Reforging::activeFrom);
  return Reforging::MayAdd(*it) ? "" : "不满足追加重铸属性条件";
}

void ChongZhuAddPanel::OnJieFengBtnClick() {
  std::string text = fmt::format("是否愿意花费一颗{},对装备进行追加重铸", ItemName(Stone()));
  if (it->chongzhuProAddID) text += "？已有的追加属性会被替换";
  SureDialoguePanel::Show("追加重铸", text, {this, &ChongZhuAddPanel::DealChongZhu});
}

// Requests the new attribute. After the reply, the item leaves the panel if it is still there.
void ChongZhuAddPanel::DealChongZhu() {
  if (!it) return;
  const Callback<> clear{this, [this, index = it->index] {
                           if (it && it->index == index) Lay({});
                         }};
  if (it->invetory->InventoryType == InventoryType::Equip)
    Model().CTosSpecialEquipOp(CharIndex(), *it, GearOp::AddAttribute, {}).Then(clear);
  else
    Model().CTosMagicWeaponOp(CharIndex(), *it, VQMAGICWEAPONOPTYPE_ADDCHONGZHU, {}).Then(clear);
}

class CommonChoosePanel final : public ChongZhuAddPanel {
 private:
  void OnOpen(Any param1, Any) override;
  void OnSlotClick() override;
  void Draw() override;
  std::string WhyNoAddition() const override {
    return TakesApart() ? "" : ChongZhuAddPanel::WhyNoAddition();
  }
  bool TakesApart() const { return type == EquipShowType::EquipChaiJie; }
  void OnJieFengBtnClick() override;
  void DealChaiJie() {
    if (it) Model().CTosSpecialEquipOp(CharIndex(), *it, GearOp::TakeApart, {});
  }

  // Equipment with a lower enhancement level yields no high-grade spirit beads.
  static constexpr int leastToTakeApart = 20;

  Label gainText{this, "texts/gainText"};

  EquipShowType type = EquipShowType::EquipChaiJie;
};

// The panel takes equipment apart, or adds an attribute to an item. `use` says which.
void CommonChoosePanel::OnOpen(Any use, Any) {
  type = Param(use, EquipShowType::EquipChaiJie);
  // Only this use is for partners' equipment and parts of treasures, which need a rarer stone.
  isForRare = type == EquipShowType::ChongZhuZhuJia02;
  if (TakesApart())
    SetTexts("装备拆解", "请选择要拆解的装备",
             fmt::format("须淬炼+{}以上；穿在身上的请先卸下", leastToTakeApart));
  else
    SetTexts("追加重铸", "请选择要追加重铸的装备", HintForReforged());
}

void CommonChoosePanel::OnSlotClick() {
  if (!TakesApart()) return ChongZhuAddPanel::OnSlotClick();
  Pick("拆解装备", [](const InventoryItem& piece) {
    return piece.invetory->InventoryType == InventoryType::Equip && !piece.invetory->noFenJie &&
           piece.strengthLevel >= leastToTakeApart && !piece.isSuoding;
  });
}

// The panel has two uses: it takes the chosen equipment (it) apart, or adds an attribute to it.
void CommonChoosePanel::Draw() {
  Object().At("texts").SetActive(TakesApart() && it);
  if (!TakesApart()) {
    jieFengBtn.SetText(isForRare ? "追加天机·重铸效果" : "追加重铸效果");
    return ChongZhuAddPanel::Draw();
  }
  jieFengBtn.SetText("拆解");
  costText.SetText("淬炼+20以上装备方可拆解得到高级灵珠");
  gainText.SetText(it ? "拆解可得：" + ToolManager::GetEquipFenJieStr(*it) : "");
}

void CommonChoosePanel::OnJieFengBtnClick() {
  if (!TakesApart()) return ChongZhuAddPanel::OnJieFengBtnClick();
  SureDialoguePanel::Show("装备拆解",
                          fmt::format("拆解{}+{},确定拆解该装备吗？拆解后装备将消失！",
                                      it->invetory->name, it->strengthLevel),
                          {this, &CommonChoosePanel::DealChaiJie});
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
  std::string WhyNoSacrifice() const;
  void AskCost() {
    SureDialoguePanel::Show("血祭装备", "是否愿意花费1枚精血石血祭装备?",
                            {this, &XueJiPanel::XueJiStart});
  }
  void XueJiStart() {
    if (!it || !WhyNoSacrifice().empty()) return;
    NoXueJiClick();
    bTrue = true;
    ShowProgress();
  }
  void NoXueJiClick();
  static bool IsAwaited() { return Model().Awaits<TosSpecialEquipOp>(); }

  Nested<XueJiBtnUI> summary{this, "piece"};  // replaces `card` once equipment is chosen
  Button equipBtn{this, "piece", &XueJiPanel::OnSlotClick};
  Label descText{this, "texts/desc"};
  Label percentText{this, "texts/percentText"};
  Bar slider{this, "bars/slider"};
  Label costText{this, "cost/costText"};
  Button xuejiBtn{this, "main/xuejiBtn", &XueJiPanel::OnXueJiBtnClick, "",
                  Unless(&XueJiPanel::WhyNoSacrifice, "装备为空")};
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
  if (bTrue || IsAwaited()) return;  // no other equipment while the blood sacrifice is under way
  Pick("血祭", [](const InventoryItem& piece) {
    return piece.fengYinFlag > Seal::Closed && piece.xueJiFlag == 0;
  });
}

// Shows the blood sacrifice, which prepares equipment to hold souls.
void XueJiPanel::Draw() {
  const bool isChosen = it != nullptr;
  if (!isChosen) NoXueJiClick();  // ends the sacrifice, because the player has lost the equipment
  card.SetActive(!isChosen);      // asks the player to choose equipment
  summary.SetActive(isChosen);
  if (isChosen) summary->Show(*it);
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

// Counts the seconds of the sacrifice (number) while it is under way (bTrue). After ten seconds,
// asks the server for its result. The bar stays full until the reply comes.
void XueJiPanel::OnFrame(float seconds) {
  if (!bTrue) return;
  time += seconds;
  if (number < steps && time >= 1) {
    time = 0;
    ++number;
    ShowProgress();
  }
  if (number < steps || !IsServerReachable()) return;  // offline, the request would be lost
  bTrue = false;
  if (it)
    Model()
        .CTosSpecialEquipOp(CharIndex(), *it, GearOp::Sacrifice, {})
        .Then({this, &XueJiPanel::NoXueJiClick});
  ShowProgress();  // the button can't cancel the sacrifice any more
}

void XueJiPanel::OnXueJiBtnClick() {
  if (bTrue) return NoXueJiClick();
  if (IsAwaited()) return;
  AskBinding(*it, "血祭装备", "血祭未绑定装备，会导致装备绑定，是否继续操作？",
             {this, &XueJiPanel::AskCost});
}

// Returns why there can't be a blood sacrifice (血祭) for this equipment now, or an empty text.
std::string XueJiPanel::WhyNoSacrifice() const {
  if (bTrue) return "";  // now the button cancels the sacrifice
  if (it->fengYinFlag <= Seal::Closed)
    return it->invetory->EquipType == EquipType::Shenbing ? "神兵尚未点化，无法血祭！"
                                                          : "封印状态中，需要先解封方可血祭！";
  if (it->xueJiFlag != 0) return "此装备已经血祭过";
  return CountOf(Goods::bloodStone) < 1 ? "道具 精血石 不足，无法操作" : "";
}

void XueJiPanel::NoXueJiClick() {
  bTrue = false;
  time = 0;
  number = 0;
  ShowProgress();
}

// Breaks a seal, after the player has confirmed. Returns whether the dialog closes.
bool BreakSeal(const Question& about) {
  if (about.it->fengYinFlag != Seal::Closed) return Refuse("当前装备无法解封");
  constexpr int inBag = 0;  // nobody can wear sealed equipment
  Model().CTosSpecialEquipOp(inBag, *about.it, GearOp::Unseal, /*params=*/{});
  return true;
}

}  // namespace

void RegisterSeals() {
  SureDialoguePanel::AddAction("jiefeng", BreakSeal);
  MyLauncher::Add<JieFengPanel>("JieFengPanel").LooksLike("Bench");
  MyLauncher::Add<ChongZhuAddPanel>("ChongZhuAddPanel").LooksLike("Bench");
  MyLauncher::Add<CommonChoosePanel>("CommonChoosePanel").LooksLike("Bench");
  MyLauncher::Add<XueJiPanel>("XueJiPanel").LooksLike("Bench");
}
