#include "config/magicweapon.h"
#include "core/MessageManger.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/rebirths.h"
#include "protocol/gearwork.h"
#include "ui/screen.h"

namespace {

// Why the character can't wear it; empty when he can.
std::string_view WhyNot(const InventoryItem& piece, const CharacterData& wearer) {
  constexpr std::string_view tooYoung = "等级不足，无法装备", tooLow = "境界不足，无法装备";
  if (piece.fengYinFlag == Seal::Closed) return "尚未解封，无法装备";
  if (!piece.CheckCanEquipByJob(&wearer))
    return wearer.IsMainCharacter() ? "道侣专用，请到道侣详情中为其装备" : "主角专用，道侣无法装备";
  if (piece.magicWeaponItem) {
    const MagicWeapon& treasure = *piece.magicWeaponItem->magicWeapon;
    if (wearer.lv < treasure.requiredLv) return tooYoung;
    return Player().jingjieLevel < treasure.requiredJingejieLv ? tooLow : "";
  }
  if (piece.magicWeaponPartItem)
    return wearer.lv < piece.magicWeaponPartItem->magicweaponPart->requiredLv ? tooYoung : "";
  const Inventory& row = *piece.invetory;
  if (wearer.zhuanshengLv < RebirthsToHold(row)) return "道侣三转方可佩戴";
  if (!ToolManager::MeetsWearLimit(row, Player().jingjieLevel, Player().sanxianLv)) return tooLow;
  return row.lv > wearer.lv + 10 ? "无法装备超过角色等级10级的装备" : "";
}

// Treasures and their parts lie in a bag of their own, and have a request of their own.
bool IsGear(const InventoryItem& piece) {
  return piece.invetory->InventoryType == InventoryType::Equip;
}

void Ask(const InventoryItem& piece, const CharacterData& wearer, bool isEquip) {
  const int place = static_cast<int>(piece.invetory->EquipType);
  if (IsGear(piece))
    Model().CTosCharEquip(piece.index, wearer.index, isEquip, place);
  else
    Model().CTosCharMagicWeapon(wearer.index, piece.index, isEquip, place);
}

}  // namespace

bool MayWear(const InventoryItem& piece, const CharacterData& wearer) {
  return WhyNot(piece, wearer).empty();
}

bool PutOn(const InventoryItem& piece, const CharacterData& wearer) {
  const std::string_view why = WhyNot(piece, wearer);
  if (!why.empty()) return MessageManger::Show(why), false;
  Ask(piece, wearer, true);
  return true;
}

bool TakeOff(const InventoryItem& piece, const CharacterData& wearer) {
  if (!IsGear(piece) && std::ssize(Player().magicWeaponItemList) >= Player().inventoryNumMax)
    return MessageManger::Show("背包已满，请先清理背包"), false;
  Ask(piece, wearer, false);
  return true;
}
