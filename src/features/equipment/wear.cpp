#include "config/magicweapon.h"
#include "core/words.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "protocol/gearwork.h"
#include "rules/divinegear.h"
#include "rules/gearlevel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

constexpr const char* realmTooLow = "境界不足，无法装备";

// Returns why this character can't wear the treasure or its part, or "" if he can.
std::string WhyNoTreasure(const Inventory& row, const CharacterData& wearer) {
  if (wearer.lv < LevelToWear(row)) return "等级不足，无法装备";
  const int realm = row.magicWeapon ? row.magicWeapon->requiredJingejieLv : 0;
  return Player().jingjieLevel < realm ? realmTooLow : "";
}

// Returns why this character can't wear the item, or "" if he can.
std::string WhyNotWearable(const InventoryItem& piece, const CharacterData& wearer) {
  if (piece.fengYinFlag == Seal::Closed) return "尚未解封，无法装备";
  if (!piece.CheckCanEquipByJob(&wearer))
    return wearer.IsMainCharacter() ? "道侣专用，请到道侣详情中为其装备" : "主角专用，道侣无法装备";
  const Inventory& row = *piece.invetory;
  if (row.magicWeapon || row.magicWeaponPart) return WhyNoTreasure(row, wearer);
  const int rebirths = RebirthsToHold(row);
  if (wearer.zhuanshengLv < rebirths) return fmt::format("道侣{}转方可佩戴", Numeral(rebirths));
  if (!ToolManager::MeetsWearLimit(row, Player().jingjieLevel, Player().sanxianLv))
    return realmTooLow;
  const bool isLevelTooLow = wearer.lv < LevelToWear(row);
  return isLevelTooLow ? fmt::format("无法装备超过角色等级{}级的装备", levelsEarly) : "";
}

// Returns false for treasures and their parts, which are put on with CTosCharMagicWeapon.
bool IsGear(const InventoryItem& piece) {
  return piece.invetory->InventoryType == InventoryType::Equip;
}

// Asks the server to put the item on this character, or to take it off.
void SendChange(const InventoryItem& piece, const CharacterData& wearer, bool isPutOn) {
  const int place = static_cast<int>(piece.invetory->EquipType);
  if (IsGear(piece))
    Model().CTosCharEquip(piece.index, wearer.index, isPutOn, place);
  else
    Model().CTosCharMagicWeapon(wearer.index, piece.index, isPutOn, place);
}

}  // namespace

bool MayWear(const InventoryItem& piece, const CharacterData& wearer) {
  return WhyNotWearable(piece, wearer).empty();
}

bool PutOn(const InventoryItem& piece, const CharacterData& wearer) {
  if (const std::string why = WhyNotWearable(piece, wearer); !why.empty()) return Refuse(why);
  SendChange(piece, wearer, /*isPutOn=*/true);
  return true;
}

bool TakeOff(const InventoryItem& piece, const CharacterData& wearer) {
  if (!IsGear(piece) && std::ssize(Player().magicWeaponItemList) >= Player().inventoryNumMax)
    return Refuse("背包已满，请先清理背包");
  SendChange(piece, wearer, /*isPutOn=*/false);
  return true;
}
