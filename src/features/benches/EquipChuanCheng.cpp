#include <algorithm>

#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/textparts.h"
#include "protocol/gearwork.h"
#include "rules/inheritance.h"
#include "rules/quality.h"
#include "rules/stones.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace Inheritance;

namespace {

// Returns a text with the hidden attributes of a treasure's part, and those from reforging.
std::string PartText(const InventoryItem& it) {
  std::string hidden;
  for (const int id : it.magicWeaponPartItem->extraProIDs)
    if (const PassiveSkillData* attribute = Tables().passiveSkillData.Find(id))
      hidden +=
          fmt::format("隐藏属性：{}+{}\n", ToolManager::BattleProToString(attribute->battleType),
                      itemtext::Value(attribute->value1, attribute->units));
  if (!hidden.empty()) hidden = TextManager::SetQualityColor(hidden, Quality::Blue);
  return hidden + ToolManager::GetReforgedText(it);
}

// The panel that moves an enhancement level or inscription to another piece of equipment.
class EquipChuanCheng final : public Bench {
 public:
  EquipChuanCheng() : Bench("传承") {}

 private:
  void OnOpen(Any, Any) override {
    target = {};
    OnWay(0);
  }
  void Draw() override;
  void OnWay(int chosen) { SwitchOffOthers(ways, chosen); }
  std::vector<Shared<InventoryItem>> PossibleHeirs() const;
  void OnTargetClick() {
    XueJiTanChuangPanel::Show("接受传承", PossibleHeirs(), {this, &EquipChuanCheng::ChooseHeir});
  }
  void ChooseHeir(const Shared<InventoryItem>& heir);
  std::string WhyNoInheritance() const;
  void OnChuanChengBtnClick();
  int64_t Price() const { return InheritancePrice(*target.it->invetory); }

  Label title{this, "texts/title"};
  Label proText{this, "texts/proText"};
  Button targetBtn{this, "target", &EquipChuanCheng::OnTargetClick};
  Nested<PieceCard> targetCard{this, "target"};
  Many<Toggle> ways{this, "options/Tog01", {"签名", "淬炼", "全部"}, &EquipChuanCheng::OnWay};
  Label costText{this, "cost/costText"};
  Button chuanchengBtn{this, "main/chuanchengBtn", &EquipChuanCheng::OnChuanChengBtnClick, "传承",
                       Unless(&EquipChuanCheng::WhyNoInheritance)};

  OwnedPiece target;  // the heir, which gets the enhancement level or the inscription
};

// Shows what the equipment can pass on, the chosen heir (target), and the price. Parts of treasures
// have no inscription (签名). They pass on their enhancement (淬炼) for free.
void EquipChuanCheng::Draw() {
  const bool isPart = IsPart(*it->invetory);
  title.SetText(isPart ? "可传承淬炼属性：" : "可传承签名属性：");
  const std::string text = isPart ? PartText(*it)
                                  : ToolManager::GetQianmingSpecialSkillStr(
                                        *it, Piece().character.get(), Player().playerName);
  proText.SetText(text.empty() ? "无" : text);
  target.it = target.Find();  // the heir may have been sold since
  targetCard.SetActive(true);
  targetCard->Show(target.it.get(), "请选择接受传承的装备");
  if (!target.it) return costText.SetText("消耗：暂无");
  if (isPart) return costText.SetText("消耗：无");
  costText.SetText("消耗：金钱x{}（当前拥有：{}）", Price(), ToolManager::NumShow(Player().coin));
}

// Returns the equipment that can be the heir, in the bag or worn by a character, the best first.
std::vector<Shared<InventoryItem>> EquipChuanCheng::PossibleHeirs() const {
  const Inventory& source = *it->invetory;
  std::vector<Shared<InventoryItem>> heirs =
      Player().GetCanEquipItemList(source.EquipType, /*wearer=*/nullptr);
  for (const auto& [id, character] : Player().characterData)
    for (const auto& [index, worn] : character->equipInCharacterItemData) heirs.push_back(worn->it);
  std::erase_if(heirs, [&](const Shared<InventoryItem>& heir) {
    return !AreKin(source, *heir->invetory) || heir->index == it->index;
  });
  std::ranges::stable_sort(heirs, std::greater(),
                           [](const auto& heir) { return heir->invetory->orderIndex; });
  return heirs;
}

void EquipChuanCheng::ChooseHeir(const Shared<InventoryItem>& heir) {
  target = {heir, {}};
  for (const auto& [id, character] : Player().characterData)
    if (character->equipInCharacterItemData.contains(heir->index)) target.character = character;
  UpdateShow();
}

// Returns why the equipment can't pass on to the heir (target) what the player has chosen, or "".
std::string EquipChuanCheng::WhyNoInheritance() const {
  if (!target.it) return "请选择接受传承的装备";
  const int way = ChosenWay(ways);
  if (!way) return "请选择传承方式！";
  const InventoryItem& heir = *target.it;
  const bool isFurtherEnhanced = IsFurther(*it, heir);
  if (IsPart(*it->invetory)) {  // parts of treasures have no inscription, and pay nothing
    if (way == Inscription) return "法宝配件无法传承签名！";
    return isFurtherEnhanced ? "" : "淬炼不及对方，无可传承";
  }
  if (Player().coin < Price()) return "金钱不足，无法传承";
  const bool wantsInscription = way != Enhancement, wantsEnhancement = way != Inscription;
  if (wantsInscription && heir.specialSkillLv >= 1) return "不可给已签名装备传承签名！";
  if (wantsEnhancement && heir.strengthLevel >= 1) return "不可给已淬炼装备传承淬炼！";
  const bool isInscribed = it->specialSkillLv >= 1;
  if (way == Inscription) return isInscribed ? "" : "尚未签名，无可传承";
  if (way == Enhancement) return isFurtherEnhanced ? "" : "尚未淬炼，无可传承";
  return isInscribed || isFurtherEnhanced ? "" : "尚未签名与淬炼，无可传承";
}

// Passes on to the heir (target) what the player has chosen. Parts of treasures can only pass on
// their enhancement, so their request doesn't contain the choice.
void EquipChuanCheng::OnChuanChengBtnClick() {
  const auto passOn = [this, way = ChosenWay(ways)] {
    if (!it || !target.it) return;  // one of them may be gone since the question
    const int wearer = CharIndex(), wearerOfHeir = target.WearerIndex();
    if (IsPart(*it->invetory))
      Model().CTosMagicWeaponOpChuanCheng(wearerOfHeir, *target.it, VQMAGICWEAPONOPTYPE_CHUANCHENG,
                                          it->index, {wearer});
    else
      Model().CTosEquipOP(wearerOfHeir, *target.it, VQEQUIPOPPTYPE_CHUANCHENG, it->index,
                          {wearer, way});
  };
  AskBinding(*target.it, "装备传承", "接受传承会导致装备绑定，是否继续操作？", {this, passOn});
}

}  // namespace

void RegisterEquipChuanCheng() {
  MyLauncher::Add<EquipChuanCheng>("EquipChuanChengBg", "传承").LooksLike("Bench");
}
