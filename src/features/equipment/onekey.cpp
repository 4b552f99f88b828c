#include "features/equipment/onekey.h"

#include <algorithm>
#include <functional>

#include "config/skill.h"
#include "core/MessageManger.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "player/gearstats.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int places = static_cast<int>(EquipType::Helm) + 1;

double PowerOf(const InventoryItem& it) {
  CharacterData wearer;
  wearer.battleProperty.job = Player().character01->job;
  AddGear(Tables(), it, Player().character01->minStrongLv, wearer.battleProperty);
  return double(wearer.GetOverAllPower());
}

// Returns the lowest enhancement level that makes `it` better than `worn`, or 0 if there is none.
int LevelToSurpass(InventoryItem it, const InventoryItem& worn) {
  const double most = PowerOf(worn);
  const auto isBetterAt = [&](int level) {
    it.strengthLevel = level;
    return PowerOf(it) > most;
  };
  const int last = std::min(it.strengthMax, worn.strengthLevel);
  int level = it.strengthLevel + 1;
  if (level > last || !isBetterAt(last)) return 0;
  while (!isBetterAt(level)) ++level;
  return level;
}

void Name(std::string& kinds, const InventoryItem& it) {
  const std::string& kind = it.invetory->equipTypeName;
  if (kinds.find(kind) == std::string::npos) kinds += (kinds.empty() ? "" : "、") + kind;
}

// Replaces the hero's equipment by better pieces from the bag, or returns false if there are none.
// `measure` returns how good a piece is, and isByPower says whether it measures the piece's power.
// If so, the function can also tell the player which pieces would be better after enhancing.
bool DressBest(const std::function<double(const InventoryItem&)>& measure, bool isByPower) {
  CharacterData& hero = *Player().character01;
  std::vector<int64_t> pieces;
  std::vector<CmdEquipPosType> positions;
  // Types of equipment, such as 戒指 (ring), of which the bag has better pieces that this function
  // doesn't put on. Those in `unbound` would become untradable, so the player must decide himself.
  // Those in `above` are meant for players of a higher realm.
  std::string unbound, above;
  std::string plain;  // types that would be better after enhancing, such as 戒指+12
  for (int place = 0; place < places; ++place) {
    const auto type = static_cast<EquipType>(place);
    const Shared<InventoryItem>* slot = hero.SlotOf(type);
    double most = *slot ? measure(**slot) : 0;
    const InventoryItem *best = nullptr, *promising = nullptr;
    int needed = 0;
    for (const auto& [index, it] : Player().inventoryItemlist) {
      if (hero.SlotOf(it->invetory->EquipType) != slot || !MayWear(*it, hero)) continue;
      const double value = measure(*it);
      const bool isAbove = it->invetory->jingJieLv > Player().jingjieLevel;
      if (isAbove || !it->IsBound()) {
        if (value > most) Name(isAbove ? above : unbound, *it);
        continue;
      }
      if (value <= most) {
        const int level = isByPower && *slot ? LevelToSurpass(*it, **slot) : 0;
        if (level && (!promising || level < needed)) {
          promising = it.get();
          needed = level;
        }
        continue;
      }
      most = value;
      best = it.get();
    }
    if (promising)
      plain += fmt::format("{}{}+{}", plain.empty() ? "" : "、", promising->invetory->equipTypeName,
                           needed);
    if (!best) continue;
    pieces.push_back(best->index);
    positions.push_back(static_cast<CmdEquipPosType>(best->invetory->EquipType));
  }
  if (pieces.empty())
    return Refuse(!unbound.empty() ? fmt::format("更合适的{}尚未绑定，请逐件穿戴", unbound)
                  : !above.empty() ? fmt::format("更合适的{}超出当前境界，请逐件穿戴", above)
                  : !plain.empty() ? "背包中的装备淬炼后更强：" + plain
                                   : "背包中没有更合适的装备");
  Model().CTosCharEquips(hero.index, true, std::move(pieces), std::move(positions));
  return true;
}

}  // namespace

bool ToolManager::OneKeyMost() {
  return DressBest(PowerOf, true);
}

bool ToolManager::OneKeyAttribute(const std::string& str, PriorityType type) {
  return DressBest([&](const InventoryItem& it) { return GetAttributeMax(it, str, type); }, false);
}

double ToolManager::GetAttributeMax(const InventoryItem& it, const std::string& str,
                                    PriorityType type) {
  if (type == PriorityType::QiangHua) return it.strengthLevel;
  if (type == PriorityType::QianMing) return it.specialSkillLv;
  double value = 0;
  for (size_t i = 0; i < it.extraProIDs.size() && i < it.extraProValues.size(); ++i) {
    const PassiveSkillData* row = Tables().passiveSkillData.Find(it.extraProIDs[i]);
    if (!row || row->desc != str) continue;
    value = it.extraProValues[i];
    if (row->units >= 2) value = value / row->units * 100;
  }
  return value;
}

bool ToolManager::Unload() {
  CharacterData& hero = *Player().character01;
  std::vector<CmdEquipPosType> positions;
  for (const EquipType type :
       {EquipType::Weapon, EquipType::Ring, EquipType::Bracelet, EquipType::Necklace,
        EquipType::Cloth, EquipType::Trousers, EquipType::Shoes, EquipType::Helm})
    if (const Shared<InventoryItem>& worn = *hero.SlotOf(type))
      positions.push_back(static_cast<CmdEquipPosType>(worn->invetory->EquipType));
  if (positions.empty()) return Refuse("身上没有装备");
  if (std::ssize(positions) >= Player().inventoryNumMax - std::ssize(Player().inventoryItemlist))
    return Refuse("背包空位不足");
  Model().CTosCharEquips(hero.index, false, {}, std::move(positions));
  return true;
}
