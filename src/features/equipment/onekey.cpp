#include "features/equipment/onekey.h"

#include <fmt/format.h>

#include "config/skill.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "player/gearstats.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// One type of equipment for each of the hero's slots.
constexpr EquipType places[] = {EquipType::Weapon,   EquipType::Ring,  EquipType::Bracelet,
                                EquipType::Necklace, EquipType::Cloth, EquipType::Trousers,
                                EquipType::Shoes,    EquipType::Helm};

// Returns how good a piece of equipment is, for example its power or one of its attributes.
using Measure = std::function<double(const InventoryItem&)>;

double PowerOf(const InventoryItem& it) {
  CharacterData wearer;
  wearer.battleProperty.job = Player().character01->job;
  AddGear(Tables(), it, Player().character01->minStrongLv, wearer.battleProperty);
  return double(wearer.GetOverAllPower());
}

// Returns the lowest enhancement level at which `candidate` beats `worn`, or nothing. Tries no
// level above that of `worn`, because a beginner couldn't pay for it.
std::optional<int> LevelToSurpass(const InventoryItem& candidate, const InventoryItem& worn) {
  const double powerOfWorn = PowerOf(worn);
  auto isBetterAt = [&, enhanced = candidate](int level) mutable {
    enhanced.strengthLevel = level;
    return PowerOf(enhanced) > powerOfWorn;
  };
  const int highest = std::min(candidate.strengthMax, worn.strengthLevel);
  int level = candidate.strengthLevel;
  if (level > highest || !isBetterAt(highest)) return {};
  while (!isBetterAt(level)) ++level;  // ends at `highest`, or earlier
  return level;
}

// Returns the pieces in the bag that the hero can wear at this place. The place for weapons is for
// two types: common and divine ones.
std::vector<Shared<InventoryItem>> PiecesFor(EquipType place) {
  CharacterData& hero = *Player().character01;
  std::vector<Shared<InventoryItem>> pieces;
  for (const auto& [index, it] : Player().inventoryItemlist)
    if (hero.SlotOf(it->invetory->EquipType) == hero.SlotOf(place) && MayWear(*it, hero))
      pieces.push_back(it);
  return pieces;
}

bool IsForHigherRealm(const InventoryItem& it) {
  return it.invetory->jingJieLv > Player().jingjieLevel;
}

// One tap replaces many pieces at once, but not by pieces that wearing would make untradable, or
// that are meant for a higher realm. The player must put these on one by one.
bool MustBePutOnByHand(const InventoryItem& it) {
  return !it.IsBound() || IsForHigherRealm(it);
}

// Returns the best piece in the bag for this place, or nullptr if none beats the worn one.
Shared<InventoryItem> BestFor(EquipType place, const Measure& measure) {
  const Shared<InventoryItem>& worn = *Player().character01->SlotOf(place);
  double most = worn ? measure(*worn) : 0;
  Shared<InventoryItem> best;
  for (const auto& it : PiecesFor(place)) {
    if (MustBePutOnByHand(*it) || measure(*it) <= most) continue;
    most = measure(*it);
    best = it;
  }
  return best;
}

// Returns the type for requests. A divine weapon keeps its own type in the place for weapons.
CmdEquipPosType PositionOf(const InventoryItem& it) {
  return static_cast<CmdEquipPosType>(it.invetory->EquipType);
}

// Replaces the hero's equipment by better pieces from the bag, or returns false if there are none.
bool PutOnBest(const Measure& measure) {
  std::vector<int64_t> pieces;
  std::vector<CmdEquipPosType> positions;
  for (const EquipType place : places)
    if (const auto best = BestFor(place, measure)) {
      pieces.push_back(best->index);
      positions.push_back(PositionOf(*best));
    }
  if (pieces.empty()) return false;
  Model().CTosCharEquips(Player().character01->index, /*isEquip=*/true, std::move(pieces),
                         std::move(positions));
  return true;
}

// Adds a type of equipment, such as 戒指 (ring), to a list that names each type once.
void AddType(std::vector<std::string>& types, const InventoryItem& it) {
  const std::string& type = it.invetory->equipTypeName;
  if (std::ranges::count(types, type) == 0) types.push_back(type);
}

// Returns a text with the types of equipment of which the bag has better pieces, if the player must
// put these on one by one. Returns "" if there are none.
std::string BetterToPutOnByHand(const Measure& measure) {
  std::vector<std::string> unbound, above;
  for (const EquipType place : places) {
    const Shared<InventoryItem>& worn = *Player().character01->SlotOf(place);
    const double most = worn ? measure(*worn) : 0;
    for (const auto& it : PiecesFor(place))
      if (MustBePutOnByHand(*it) && measure(*it) > most)
        AddType(IsForHigherRealm(*it) ? above : unbound, *it);
  }
  if (!unbound.empty())
    return fmt::format("更合适的{}尚未绑定，请逐件穿戴", fmt::join(unbound, "、"));
  if (!above.empty())
    return fmt::format("更合适的{}超出当前境界，请逐件穿戴", fmt::join(above, "、"));
  return "";
}

// Returns a text with the pieces that would be better than the worn ones after enhancing, such as
// 戒指+12, or "" if there are none. For each place it names the one that needs the lowest level.
std::string BetterAfterEnhancing() {
  std::vector<std::string> promising;
  for (const EquipType place : places) {
    const Shared<InventoryItem>& worn = *Player().character01->SlotOf(place);
    if (!worn) continue;
    const InventoryItem* easiest = nullptr;
    int leastLevel = 0;
    for (const auto& it : PiecesFor(place)) {
      if (MustBePutOnByHand(*it)) continue;
      const std::optional<int> level = LevelToSurpass(*it, *worn);
      if (!level || (easiest && *level >= leastLevel)) continue;
      easiest = it.get();
      leastLevel = *level;
    }
    if (easiest)
      promising.push_back(fmt::format("{}+{}", easiest->invetory->equipTypeName, leastLevel));
  }
  if (promising.empty()) return "";
  return fmt::format("背包中的装备淬炼后更强：{}", fmt::join(promising, "、"));
}

// Returns the number that players see for this attribute. Percentages are stored in smaller units:
// if `units` is 200, the value 3 means 1.5%. Other attributes have the `units` 0 or 1.
double ShownValue(const PassiveSkillData& attribute, int value) {
  const bool isPercentage = attribute.units >= 2;
  return isPercentage ? double(value) / attribute.units * 100 : value;
}

constexpr const char* nothingBetter = "背包中没有更合适的装备";

}  // namespace

bool ToolManager::OneKeyMost() {
  if (PutOnBest(PowerOf)) return true;
  std::string why = BetterToPutOnByHand(PowerOf);
  if (why.empty()) why = BetterAfterEnhancing();
  return Refuse(why.empty() ? nothingBetter : why);
}

bool ToolManager::OneKeyAttribute(const std::string& str, PriorityType type) {
  const auto measure = [&](const InventoryItem& it) { return GetAttributeMax(it, str, type); };
  if (PutOnBest(measure)) return true;
  const std::string why = BetterToPutOnByHand(measure);
  return Refuse(why.empty() ? nothingBetter : why);
}

// Returns by what OneKeyAttribute compares equipment: the enhancement level, the stars of the
// inscription, or the attribute with the name `str`. If a piece has this attribute several times,
// the last one counts.
double ToolManager::GetAttributeMax(const InventoryItem& it, const std::string& str,
                                    PriorityType type) {
  if (type == PriorityType::QiangHua) return it.strengthLevel;
  if (type == PriorityType::QianMing) return it.specialSkillLv;
  for (size_t i = std::min(it.extraProIDs.size(), it.extraProValues.size()); i-- > 0;) {
    const PassiveSkillData* attribute = Tables().passiveSkillData.Find(it.extraProIDs[i]);
    if (attribute && attribute->desc == str) return ShownValue(*attribute, it.extraProValues[i]);
  }
  return 0;
}

// Takes off all equipment of the hero, unless this would fill the bag. From a full bag, worse
// pieces are sold when the player finds new ones.
bool ToolManager::Unload() {
  CharacterData& hero = *Player().character01;
  std::vector<CmdEquipPosType> positions;
  for (const EquipType place : places)
    if (const Shared<InventoryItem>& worn = *hero.SlotOf(place))
      positions.push_back(PositionOf(*worn));
  if (positions.empty()) return Refuse("身上没有装备");
  const auto room = Player().inventoryNumMax - std::ssize(Player().inventoryItemlist);
  if (std::ssize(positions) >= room) return Refuse("背包空位不足");
  Model().CTosCharEquips(hero.index, /*isEquip=*/false, {}, std::move(positions));
  return true;
}
