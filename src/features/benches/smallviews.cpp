// Views of single pieces and drawings.

#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/SoulSlots.h"
#include "features/benches/benches.h"
#include "player/itemtexts.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Takes a piece apart, for the spirit beads in it.
class CommonChoosePanel final : public Bench {
 public:
  CommonChoosePanel() : Bench("装备拆解", "请选择要拆解的装备") {}

 private:
  void OnSlotClick() override {
    Pick("拆解装备", [](const InventoryItem& piece) {
      return piece.invetory->InventoryType == InventoryType::Equip && piece.strengthLevel >= 1 &&
             !piece.isSuoding;
    });
  }
  void Draw() override {
    costText.SetText("淬炼+20以上装备方可拆解得到高级灵珠");
    gainText.SetText(it ? "拆解可得：" + ToolManager::GetEquipFenJieStr(*it) : "");
  }
  void OnJieFengBtnClick() {
    if (!it) return;
    SureDialoguePanel::Show(
        "装备拆解", fmt::format("拆解{},确定拆解该装备吗？拆解后装备将消失！", it->invetory->name),
        {this, [this] {
           constexpr int takeApart = 5;
           if (it) Model().CTosSpecialEquipOp(0, *it, takeApart, {});
         }});
  }

  Label gainText{this, "texts/gainText"};
  Label costText{this, "cost/costText"};
  Button jieFengBtn{this, "main/jieFengBtn", &CommonChoosePanel::OnJieFengBtnClick, "拆解"};
};

// What blood, souls and seals have made of a piece, with the ways to more.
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

  Nested<SoulSlots> souls{this, "souls"};
  Group box{this, "souls/box"};
  Label propertyText{this, "texts/proText"};
  Button btn01{this, "main/btn01", [] { MyLauncher::Show("XueJiPanel"); }, "血祭"};
  Button btn03{this, "main/btn03", [] { MyLauncher::Show("ChongZhuAddPanel"); }, "追加重铸"};
  Button btn04{this, "main/btn04", [] { MyLauncher::Show("JieFengPanel"); }, "解封"};
};

void XianPanel::Draw() {
  souls.SetActive(true);
  souls->Show(Piece());
  box.SetActive(false);  // a tap on a place is enough here
  if (!it) return propertyText.SetText("暂无属性");
  const bool isSealed = it->fengYinFlag == 1;
  propertyText.SetText((isSealed ? TextManager::SetColor("未解封\n", ColorMySelf::Battle_Orange)
                        : it->fengYinFlag == 2 ? TextManager::SetColor("已解封\n", ColorMySelf::Red)
                                               : "") +
                       (it->xueJiFlag == 1
                            ? ToolManager::GetSoulText(*it)
                            : TextManager::SetColor("（尚未血祭）", ColorMySelf::Battle_Orange)));
}

// A drawing, with what it says.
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
  MyLauncher::Add<CommonChoosePanel>("CommonChoosePanel").LooksLike("Bench");
  MyLauncher::Add<XianPanel>("XianPanel").LooksLike("Bench");
  MyLauncher::Add<TuZhiInfoPanel>("TuZhiInfoPanel");
}
