// Panels that show details about a piece of equipment or a blueprint.

#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/benches/Bench.h"
#include "features/benches/SoulSlots.h"
#include "features/benches/benches.h"
#include "features/equipment/UnEquipedInfoInChangeList.h"
#include "features/equipment/equipment.h"
#include "player/itemtexts.h"
#include "protocol/gearwork.h"
#include "ui/MyLauncher.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns whether the equipment is sealed, and what the blood sacrifice and the souls give.
std::string StateOf(const InventoryItem& it) {
  std::string text;
  if (it.fengYinFlag == Seal::Closed)
    text = TextManager::SetColor("未解封\n", ColorMySelf::Battle_Orange);
  if (it.fengYinFlag == Seal::Broken) text = TextManager::SetColor("已解封\n", ColorMySelf::Red);
  if (it.xueJiFlag == 1) return text + ToolManager::GetSoulText(it);
  return text + TextManager::SetColor("（尚未血祭）", ColorMySelf::Battle_Orange);
}

// An overview of a piece of equipment. Nothing opens this panel yet.
class XianPanel final : public Bench {
 public:
  XianPanel() : Bench("仙器总览", "请选择装备") {}

 private:
  void OnSlotClick() override {
    Pick("选择装备", [](const InventoryItem& piece) {
      return piece.invetory->InventoryType == InventoryType::Equip;
    });
  }
  void Draw() override;
  void Open(const std::string& bench) {
    it ? OpenBench(bench, Piece()) : MessageManger::Show("装备为空");
  }

  Nested<XueJiBtnUI> summary{this, "piece"};  // replaces `card` once equipment is chosen
  Button equipBtn{this, "piece", &XianPanel::OnSlotClick};
  Nested<SoulSlots> souls{this, "souls"};
  Group box{this, "souls/box"};
  Label propertyText{this, "texts/proText"};
  Button btn01{this, "main/btn01", [this] { Open("XueJiPanel"); }, "血祭"};
  Button btn03{this, "main/btn03", [this] { Open("ChongZhuAddPanel"); }, "追加重铸"};
  Button btn04{this, "main/btn04", [this] { Open("JieFengPanel"); }, "解封"};
};

// Shows the chosen equipment with its souls, and a button for each thing that it lacks. While none
// is chosen, all buttons are there, and a tap on one says that the equipment is missing.
void XianPanel::Draw() {
  const InventoryItem* chosen = it.get();
  card.SetActive(!chosen);  // asks the player to choose equipment
  summary.SetActive(chosen != nullptr);
  if (chosen) summary->Show(*chosen);
  souls.SetActive(true);
  souls->Show(Piece());  // the chosen equipment and who wears it; empty if none is chosen
  box.SetActive(false);  // other panels use it to add a soul, but this one only shows them
  btn01.SetActive(!chosen || chosen->xueJiFlag == 0);               // for the blood sacrifice
  btn04.SetActive(!chosen || chosen->fengYinFlag == Seal::Closed);  // for breaking the seal
  propertyText.SetText(chosen ? StateOf(*chosen) : "暂无属性");
}

// A short details window of equipment. Nothing opens it yet.
class PackageEquipInfo final : public BaseUI {
 private:
  void OnShow(Any param1, Any, Args) override {
    piece = {Param<Shared<InventoryItem>>(param1), {}};
    UpdateShow();
  }
  void OnUpdateShow(Any, Args) override;
  void Open(const std::string& title, const std::string& bench);

  Nested<PieceCard> card{this, "slot"};
  Group texts{this, "texts"};
  Label basedescText{this, "texts/basedescText"};
  Label proText{this, "texts/proText"};
  Button strongBtn{this, "keys/strongBtn", [this] { Open("锻造", "EquipStongPanel"); }, "锻造"};
  Button xilianBtn{this, "keys/xilianBtn", [this] { Open("仙炼", "XianlianPanel"); }, "仙炼"};
  Button xiangqianBtn{this, "keys/xiangqianBtn", [this] { Open("镶嵌", "BaoshiXiangqianPanel"); },
                      "镶嵌"};

  OwnedPiece piece;
};

// Shows a piece of equipment, and the buttons for improving it.
void PackageEquipInfo::OnUpdateShow(Any, Args) {
  const Shared<InventoryItem> it = piece.Find();
  card->Show(it.get(), "没有装备");
  texts.SetActive(it != nullptr);
  basedescText.SetText(it ? it->invetory->des : "");
  proText.SetText(
      it ? ToolManager::GetEquipProDescText(*it, /*character=*/nullptr, Player().playerName) : "");
  SetAllActive({&strongBtn, &xiangqianBtn}, it != nullptr);
  xilianBtn.SetActive(it && !it->invetory->noXianLian);
}

// Opens a panel that improves the equipment. This makes the equipment untradable.
void PackageEquipInfo::Open(const std::string& title, const std::string& bench) {
  const Shared<InventoryItem> it = piece.Find();
  if (!it) return UpdateShow();
  const auto open = [this, bench] {
    Hide();
    OpenBench(bench, piece);
  };
  AskBinding(*it, title, title + "会导致装备绑定，是否继续操作？", {this, open});
}

// Shows the description of a blueprint (tuzhi). Nothing opens this panel yet.
class TuZhiInfoPanel final : public BaseUI {
 private:
  void OnShow(Any param1, Any, Args) override {
    it = Param<Shared<InventoryItem>>(param1);
    UpdateShow();
  }
  void OnUpdateShow(Any, Args) override {
    titleText.SetText(it ? it->invetory->name : "图纸");
    desc.SetText(it ? it->invetory->des : "");
  }

  Label titleText{this, "titleText"};
  Label desc{this, "desc"};

  Shared<InventoryItem> it;
};

}  // namespace

void RegisterSmallViews() {
  MyLauncher::Add<PackageEquipInfo>("PackageEquipInfo", "装备").On(Layer::Dialog);
  MyLauncher::Add<XianPanel>("XianPanel").LooksLike("Bench");
  MyLauncher::Add<TuZhiInfoPanel>("TuZhiInfoPanel");
}
