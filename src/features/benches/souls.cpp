// The panels that put souls (lingpo) into equipment, and turn yin souls into yang souls or back.

#include "core/MessageManger.h"
#include "features/benches/Bench.h"
#include "features/benches/SoulSlots.h"
#include "features/benches/benches.h"
#include "features/equipment/LingPoPanel.h"
#include "net/Answers.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/goods.h"
#include "rules/soulturning.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where the player puts souls (lingpo) into equipment that nobody wears.
class LingPoXiangQianPanel final : public Bench {
 public:
  LingPoXiangQianPanel() : Bench("灵魄镶嵌", "请选择血祭过的装备", "穿在身上的请先卸下") {}

 private:
  void OnOpen(Any, Any) override { souls->Forget(); }
  void OnSlotClick() override {
    Pick("灵魄镶嵌", [](const InventoryItem& piece) { return piece.xueJiFlag >= 1; });
  }
  void Draw() override {
    souls.SetActive(true);
    souls->Show(Piece());
  }

  Nested<SoulSlots> souls{this, "souls"};
  Button xiangqianBtn{this, "main/xiangqianBtn", [this] { souls->SetIn(); }, "镶嵌",
                      [this] { return souls->WhyNotSettable(); }};
};

// The panel that turns a yin soul into a yang soul, or the other way round.
class LingPoChangePanel final : public Bench {
 public:
  LingPoChangePanel() : Bench("灵魄转换", "请选择灵魄") {}

 private:
  void OnOpen(Any param1, Any) override {
    npcID = Param<int>(param1);
    soul = {};
  }
  void OnSlotClick() override {
    LingPoPanel::Show("灵魄", IsSoul, {this, [this](const Shared<InventoryItem>& chosen) {
                                         soul = chosen;
                                         UpdateShow();
                                       }});
  }
  void Draw() override;
  void OnChuanChengBtnClick();

  Nested<PieceCard> to{this, "target"};
  Label descText{this, "texts/desc"};
  Label costText{this, "cost/costText"};
  Button chuanchengBtn{
      this, "main/chuanchengBtn", &LingPoChangePanel::OnChuanChengBtnClick, "转换", [this] {
        return !soul ? "请选择灵魄" : Cost().Item(Goods::magicKey, keysToTurnSoul).Lack();
      }};

  int npcID = 0;  // the person on the map who does it
  Shared<InventoryItem> soul;
};

// Each soul is yin or yang. Shows the chosen one, and the opposite one that it can be turned into.
void LingPoChangePanel::Draw() {
  if (soul && !Player().baoshiItemList.contains(soul->index)) soul = {};
  const Inventory* row = soul ? soul->invetory : nullptr;
  // For a soul, the column lianhuaRate has the id of the opposite one.
  const Inventory* opposite = row ? Tables().inventory.Find(row->lianhuaRate) : nullptr;
  card->Show(row, "请选择灵魄");
  anvil->Lay(row);
  to.SetActive(true);
  to->Show(opposite, "转换后的灵魄");
  descText.SetText("阴魄化阳，阳魄化阴。五行不改，灵气不减。");
  costText.SetText("消耗：{}", Priced(Goods::magicKey, keysToTurnSoul));
}

void LingPoChangePanel::OnChuanChengBtnClick() {
  if (Model().Awaits<TosCastleNpcOP>()) return;
  Model().CTosCastleNpcOP(PeopleOp::TurnSoul, {npcID}, {soul->index});
  soul = {};  // otherwise the slot would offer the next soul of the same stack
  UpdateShow();
}

}  // namespace

void RegisterSouls() {
  MyLauncher::Add<LingPoXiangQianPanel>("LingPoXiangQianPanel").LooksLike("Bench");
  MyLauncher::Add<LingPoChangePanel>("LingPoChangePanel").LooksLike("Bench");
  Answers<TocCastleNpcOP>::On({PeopleOp::TurnSoul}, [](const TocCastleNpcOP& reply) {
    if (reply.bSuccess) MessageManger::Show("转换成功");
  });
}
