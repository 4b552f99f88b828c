#include <algorithm>

#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "protocol/gearwork.h"
#include "rules/inheritance.h"
#include "rules/stones.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace Inheritance;

namespace {

// Returns a text with the item's additional attributes: those called hidden (隐藏属性), and those
// from reforging.
std::string PartText(const InventoryItem& it) {
  const auto value = [](const PassiveSkillData& row) {
    return row.units >= 2 ? fmt::format("{:.15g}%", double(row.value1) / row.units * 100)
                          : std::to_string(row.value1);
  };
  std::string hidden;
  for (const int id : it.magicWeaponPartItem->extraProIDs)
    if (const PassiveSkillData* row = id ? Tables().passiveSkillData.Find(id) : nullptr)
      hidden += fmt::format("隐藏属性：{}+{}\n", ToolManager::BattleProToString(row->battleType),
                            value(*row));
  if (!hidden.empty()) hidden = TextManager::SetQualityColor(hidden, 2);
  return hidden + ToolManager::GetReforgedText(it);
}

// The panel that moves an enhancement level or inscription to another piece of equipment.
class EquipChuanCheng final : public Bench {
 public:
  EquipChuanCheng() : Bench("传承") {}

 private:
  void OnOpen(Any, Any) override;
  void Draw() override;
  void OnWay(int chosen);
  void OnTargetClick();
  int ChosenWay() const;
  std::string WhyNot() const;
  void OnChuanChengBtnClick();
  int64_t Cost() const { return InheritancePrice(*target.it->invetory); }

  Label title{this, "texts/title"};
  Label proText{this, "texts/proText"};
  Button targetBtn{this, "target", &EquipChuanCheng::OnTargetClick};
  Nested<PieceCard> targetCard{this, "target"};
  Many<Toggle> ways{this, "options/Tog01", {"签名", "淬炼", "全部"}, &EquipChuanCheng::OnWay};
  Label costText{this, "cost/costText"};
  Button chuanchengBtn{this, "main/chuanchengBtn", &EquipChuanCheng::OnChuanChengBtnClick, "传承",
                       Unless(&EquipChuanCheng::WhyNot)};

  OwnedPiece target;
};

void EquipChuanCheng::OnOpen(Any, Any) {
  target = {};
  OnWay(0);
}

void EquipChuanCheng::OnWay(int chosen) {
  for (int way = Inscription; way <= Both; ++way)
    if (way != chosen) ways[way].Set(false);
}

void EquipChuanCheng::Draw() {
  const bool isPart = IsPart(*it->invetory);
  title.SetText(isPart ? "可传承淬炼属性：" : "可传承签名属性：");
  const std::string text = isPart ? PartText(*it)
                                  : ToolManager::GetQianmingSpecialSkillStr(
                                        *it, Piece().character.get(), Player().playerName);
  proText.SetText(text.empty() ? "无" : text);

  target.it = target.Find();
  targetCard.SetActive(true);
  targetCard->Show(target.it.get(), "请选择接受传承的装备");
  if (!target.it) return costText.SetText("消耗：暂无");
  if (isPart) return costText.SetText("消耗：无");
  costText.SetText("消耗：金钱x{}（当前拥有：{}）", Cost(), ToolManager::NumShow(Player().coin));
}

// Lists the equipment that can take over the enhancement level or the inscription of `source`.
void EquipChuanCheng::OnTargetClick() {
  const Inventory& source = *it->invetory;
  XueJiTanChuangPanel::Pieces pieces = Player().GetCanEquipItemList(source.EquipType, nullptr);
  for (const auto& [id, character] : Player().characterData)
    for (const auto& [index, worn] : character->equipInCharacterItemData)
      if (worn->it->invetory->EquipType == source.EquipType) pieces.push_back(worn->it);
  std::erase_if(pieces, [&](const Shared<InventoryItem>& piece) {
    return !AreKin(source, *piece->invetory) || piece->index == it->index;
  });
  std::ranges::stable_sort(pieces, std::greater(),
                           [](const auto& piece) { return piece->invetory->orderIndex; });
  XueJiTanChuangPanel::Show("接受传承", std::move(pieces),
                            {this, [this](const Shared<InventoryItem>& chosen) {
                               target = {chosen, {}};
                               const int wearer =
                                   Player().ReSerchCharIndexForEquipIndex(chosen->index);
                               for (const auto& [id, character] : Player().characterData)
                                 if (wearer && character->index == wearer)
                                   target.character = character;
                               UpdateShow();
                             }});
}

int EquipChuanCheng::ChosenWay() const {
  for (const int way : {Both, Enhancement, Inscription})
    if (ways[way].IsOn()) return way;
  return 0;
}

std::string EquipChuanCheng::WhyNot() const {
  if (!target.it) return "请选择接受传承的装备";
  const int way = ChosenWay();
  if (!way) return "请选择传承方式！";
  const InventoryItem& heir = *target.it;
  const bool isFurther = IsFurther(*it, heir);
  if (IsPart(*it->invetory)) {
    if (way == Inscription) return "法宝配件无法传承签名！";
    return isFurther ? "" : "淬炼不及对方，无可传承";
  }
  if (Player().coin < Cost()) return "金钱不足，无法传承";
  if (way != Enhancement && heir.specialSkillLv >= 1) return "不可给已签名装备传承签名！";
  if (way != Inscription && heir.strengthLevel >= 1) return "不可给已淬炼装备传承淬炼！";
  if ((way == Inscription || !isFurther) && (way == Enhancement || it->specialSkillLv < 1))
    return way == Inscription   ? "尚未签名，无可传承"
           : way == Enhancement ? "尚未淬炼，无可传承"
                                : "尚未签名与淬炼，无可传承";
  return "";
}

void EquipChuanCheng::OnChuanChengBtnClick() {
  if (IsPart(*it->invetory)) {
    Model().CTosMagicWeaponOpChuanCheng(target.WearerIndex(), *target.it,
                                        VQMAGICWEAPONOPTYPE_CHUANCHENG, it->index, {CharIndex()});
    return;
  }
  const int way = ChosenWay();
  AskBinding(*target.it, "装备传承", "接受传承会导致装备绑定，是否继续操作？",
             {this, [this, way] {
                if (it && target.it)
                  Model().CTosEquipOP(target.WearerIndex(), *target.it, VQEQUIPOPPTYPE_CHUANCHENG,
                                      it->index, {CharIndex(), way});
              }});
}

}  // namespace

void RegisterEquipChuanCheng() {
  MyLauncher::Add<EquipChuanCheng>("EquipChuanChengBg", "传承").LooksLike("Bench");
}
