#include "config/itemnames.h"
#include "core/TextManager.h"
#include "features/benches/benches.h"
#include "features/equipment/PieceSheet.h"
#include "features/equipment/equipment.h"
#include "features/equipment/sheettexts.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/OwnedPiece.h"
#include "player/decompose.h"
#include "player/itemtexts.h"
#include "protocol/bag.h"
#include "rules/treasures.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Base class of the details windows of treasures and their parts.
class TreasureSheet : public PieceSheet {
 protected:
  void Lock() override {
    Model().CTosMagicWeaponOp(WearerIndex(), *it, VQMAGICWEAPONOPTYPE_SUODING, {});
  }
  // Opens a panel that improves the item. Closing that panel brings this window back.
  void GoTo(const char* bench, decltype(OpenTreasureBench)* open = OpenTreasureBench) {
    const OwnedPiece piece{it, character};
    Hide();
    open(bench, piece);
  }
  bool HasParts() const { return !GetFenJieGain(*it->invetory, /*times=*/1).items.empty(); }
  // Returns a function that tells why the item can't be taken apart. `what` names its kind.
  Hindrance AgainstFenJie(const char* what) const {
    return [this, what]() -> std::string {
      if (!it) return "";
      if (character) return "请卸下后再进行分解操作";
      if (it->isSuoding) return "已锁定，无法分解";
      return HasParts() ? "" : std::string(what) + "品质太低，分解后什么也不会留下";
    };
  }
  void AskFenJie(const std::string& title, const std::string& what, const std::string& methodName) {
    SureDialoguePanel::Show(title,
                            fmt::format("确认要分解该{}吗？分解后，可找不回哦，道友谨慎啊！", what),
                            methodName, {.it = it});
    Hide();
  }
  // Adds whether the item is bound, below the first of its facts.
  Texts WithBinding(Texts texts) const {
    texts.facts.insert(texts.facts.begin() + 1, TextManager::SetBindText(*it));
    return texts;
  }
};

class FabaoInfo final : public SinglePanel<FabaoInfo, TreasureSheet> {
  Texts Describe() const override {
    return WithBinding({TreasureName(*it), TreasureFacts(*it->invetory, it->magicWeaponItem.get()),
                        ToolManager::GetFabaoProDescText(*it, character.get())});
  }

  Button juqiBtn{this, "btnList/juqiBtn", [this] { GoTo("FabaoJuqiPanel"); }, "聚气"};
  Button guanmoBtn{this, "btnList/guanmoBtn", [this] { GoTo("FabaoGuanmoPanel"); }, "灌魔"};
  Button xuelianBtn{this, "btnList/xuelianBtn", [this] { GoTo("FabaoXuelianPanel"); }, "血炼"};
  Button chuanchengBtn{this, "btnList/chuanchengBtn", [this] { GoTo("FaBaoChuanChengPanel"); },
                       "传承"};
  Button fenjieBtn{this, "btnList/fenjieBtn",
                   [this] { AskFenJie("法宝分解", "法宝", "fabaofenjie"); }, "分解",
                   AgainstFenJie("法宝")};
};

// The details window of a part for a treasure.
class FabaoPartInfo final : public SinglePanel<FabaoPartInfo, TreasureSheet> {
  Texts Describe() const override {
    return WithBinding({PartName(*it), PartFacts(*it->invetory),
                        ToolManager::GetMagicWeaponProDescText(*it, character.get())});
  }
  void ShowButtons() override { selloutBtn.SetActive(!character && it->invetory->salePrice > 0); }
  void GoTo(const char* bench) { TreasureSheet::GoTo(bench, OpenBench); }

  Button strongBtn{this, "btnList/strongBtn", [this] { GoTo("EquipStongPanel"); }, "淬炼"};
  Button fukeBtn{this, "btnList/fukeBtn", [this] { TreasureSheet::GoTo("FuKePanel"); }, "复刻",
                 [this] {
                   return it && it->strengthLevel < Treasure::leastLevelToCopy
                              ? fmt::format("装备淬炼等级小于{}级", Treasure::leastLevelToCopy)
                              : "";
                 }};
  Button chuanchengBtn{this, "btnList/chuanchengBtn", [this] { GoTo("EquipChuanChengBg"); },
                       "传承"};
  Button fenjieBtn{this, "btnList/fenjieBtn",
                   [this] { AskFenJie("配件分解", "法宝配件", "peiJianfenjie"); }, "分解",
                   AgainstFenJie("法宝配件")};
  Button selloutBtn{this, "btnList/selloutBtn", &FabaoPartInfo::AskSelling, "卖出"};
};

// Tells the player what he has got. `values` are the stones that come back for an enhanced item.
void OnTakenApart(const TocMagicWeaponOp& reply) {
  if (reply.params.empty()) return;
  const Inventory& takenApart = Tables().inventory[reply.params[0]];
  MessageManger::Show("分解成功");
  for (const auto& [id, count] : GetFenJieGain(takenApart, /*times=*/1).items)
    MessageManger::Show(fmt::format("获得 {}x{}", Tables().inventory[id].name, count));
  if (reply.values.size() != 2) return;
  const int stone = reply.values[0], count = reply.values[1];
  MessageManger::Show(fmt::format("分解返还 获得 {}", ItemName(stone, count)));
}

// Registers what happens when the player answers this question with OK: the item is taken apart.
void TakeApartIfConfirmed(const char* question, CmdMagicWeaponOpType operation) {
  SureDialoguePanel::AddAction(question, [operation](const Question& about) {
    const int takenApart = about.it->invetory->id;  // comes back in the reply, for OnTakenApart
    // Nobody wears the item, because the player must take it off first. So charIndex is 0.
    Model().CTosMagicWeaponOp(/*charIndex=*/0, *about.it, operation, {takenApart});
  });
}

}  // namespace

// Registers the details windows of treasures and their parts, which look like that of equipment
// (EquipInofo), and what happens when the player takes such an item apart there.
void RegisterTreasureSheets() {
  MyLauncher::Add<FabaoInfo>("FabaoInfoBg").LooksLike("EquipInofo");
  MyLauncher::Add<FabaoPartInfo>("FabaoPartInfoBg").LooksLike("EquipInofo");
  TakeApartIfConfirmed("fabaofenjie", VQMAGICWEAPONOPTYPE_FENJIE);
  TakeApartIfConfirmed("peiJianfenjie", VQMAGICWEAPONOPTYPE_PEIJIANFENJIE);
  Answers<TocMagicWeaponOp>::On({VQMAGICWEAPONOPTYPE_FENJIE, VQMAGICWEAPONOPTYPE_PEIJIANFENJIE},
                                OnTakenApart);
}
