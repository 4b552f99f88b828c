// The bags in the offline version of the game, and the random values of new items.
#include "config/equipmentrows.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "rules/enhancing.h"
#include "spare/localdb/PlayerInfoManager.h"

namespace {

int Roll(int from, int to) {
  return ToolManager::RandomRange(from, to + 1);
}

// Rolls for a table cell. "3#8" means a number from 3 to 8, and "5" means one from 0 to 5.
int RollUpTo(const std::vector<int>& ends) {
  return ends.size() > 1 ? Roll(ends[0], ends[1]) : Roll(0, ends.at(0));
}

// Returns whether all pieces of this item share one place in the bag. Equipment, treasures and
// their parts don't, because each piece has properties of its own. Gems always do.
bool IsStacked(const Inventory& row) {
  using enum InventoryType;
  const auto type = row.InventoryType;
  if (type == Equip || type == MagicWeapon || type == MagicWeaponPart) return false;
  const bool fitsOnlyOne = row.count == 1;  // in a place of the bag, as the table says
  return type == Jewel || !fitsOnlyOne;
}

}  // namespace

PlayerInfoManager::Items& PlayerInfoManager::BagOf(InventoryType type) {
  using enum InventoryType;
  return type == Equip                                    ? inventoryItemlist
         : type == MagicWeapon || type == MagicWeaponPart ? magicWeaponItemList
         : type == Jewel                                  ? baoshiItemList
                                                          : daojuItemList;
}

// Adds items to their bag, and returns how many. Stacks always fit. They get `num` items, or one if
// `num` is 0. Of items that don't stack, only one is added, and none if the bag is full.
int PlayerInfoManager::Add(int id, int num) {
  const Inventory& row = inventory[id];
  Items& bag = BagOf(row.InventoryType);
  const bool isStacked = IsStacked(row);
  if (!isStacked && int(bag.size()) >= inventoryNumMax) return 0;
  const int added = isStacked && num != 0 ? num : 1;
  const auto stack = std::ranges::find_if(bag, [&](auto& it) { return it->invetory->id == id; });
  if (isStacked && stack != bag.end())
    (*stack)->count += added;
  else
    bag.push_back(MakeItem(row, added));
  OnInventoryChanged.Fire();
  return added;
}

// Makes a new item. Equipment and treasures get random properties.
Shared<InventoryItem> PlayerInfoManager::MakeItem(const Inventory& row, int count) const {
  auto item = std::make_shared<InventoryItem>();
  item->invetory = &row;
  item->count = count;
  if (row.InventoryType == InventoryType::Equip) ProduceEquip(*item);
  if (row.InventoryType == InventoryType::MagicWeapon) {
    item->magicWeaponItem = std::make_shared<MagicWeaopnItem>();
    item->magicWeaponItem->magicWeapon = &magicWeapon[row.id];
    ProduceMagicWeapon(*item->magicWeaponItem);
  }
  if (row.InventoryType == InventoryType::MagicWeaponPart) {
    item->magicWeaponPartItem = std::make_shared<MagicWeaponPartItem>();
    item->magicWeaponPartItem->magicweaponPart = &magicWeaponPart[row.id];
  }
  return item;
}

bool PlayerInfoManager::AddInventoryToKnapsack(int id, int num, int) {
  return Add(id, num) > 0;
}

void PlayerInfoManager::AddReward(const std::vector<int>& ids, const std::vector<int>& nums,
                                  const std::string& title, const char* times) {
  for (size_t i = 0; i < std::min(ids.size(), nums.size()); ++i) {
    if (ids[i] == 0) continue;
    Try("a reward", [&] {
      if (const int added = Add(ids[i], nums[i]))
        Tell(fmt::format("{}{}{}{}", title, inventory[ids[i]].name, times, added));
    });
  }
}

int64_t PlayerInfoManager::ComputeInventoryNum(int id, const Items& list) {
  int64_t sum = 0;
  for (const auto& item : list)
    if (item->invetory->id == id) sum += item->count;
  return sum;
}

// Takes items from the player's bag. If he has too few, takes none and returns false.
bool PlayerInfoManager::InventoryCost(int id, int count) {
  const Inventory* row = inventory.Find(id);
  if (!row) return false;
  Items& bag = row->InventoryType == InventoryType::Jewel ? baoshiItemList : daojuItemList;
  if (count < 1 || ComputeInventoryNum(id, bag) < count) return false;
  for (const auto& item : bag) {
    if (item->invetory->id != id) continue;
    const int taken = std::min(count, item->count);
    item->count -= taken;
    count -= taken;
  }
  std::erase_if(bag, [&](auto& item) { return item->invetory->id == id && item->count <= 0; });
  return true;
}

bool PlayerInfoManager::InventoryDestroy(Shared<InventoryItem> it) {
  const InventoryType type = it->invetory->InventoryType;
  if (type == InventoryType::Box || type >= InventoryType::Haorenka) return false;
  if (std::erase(BagOf(type), it) == 0) return false;
  OnInventoryChanged.Fire();
  return true;
}

PlayerInfoManager::Items PlayerInfoManager::GetCanEquipItemList(EquipType type) const {
  const bool isTreasure = type >= EquipType::MagicWeapon && type <= EquipType::MagicWeaponPart02;
  Items fitting;
  for (const auto& item : isTreasure ? magicWeaponItemList : inventoryItemlist)
    if (type != EquipType::None && item->invetory->EquipType == type) fitting.push_back(item);
  return fitting;
}

// Draws up to `count` different passive skills from a pool, by their weights.
std::vector<int> PlayerInfoManager::DrawFromPool(int pool, int count) const {
  const ProPoolData& row = proPoolData[pool];
  Dictionary<int, int> weights;
  for (size_t i = 0; i < row.skillIDs.size(); ++i) weights[row.skillIDs[i]] = row.weight.at(i);
  std::vector<int> drawn;
  while (int(drawn.size()) < count && !weights.empty()) {
    drawn.push_back(CharacterData::RandomFromWeight(weights));
    weights.erase(drawn.back());
  }
  return drawn;
}

// Draws the random properties of equipment, its holes for gems, and the limit for its enhancement.
// Refining (isJinglian) keeps this limit. Strong refining (isQianglian) raises it to
// fullEnhancementCap.
InventoryItem& PlayerInfoManager::ProduceEquip(InventoryItem& it, bool isQianglian,
                                               bool isJinglian) const {
  const Inventory& row = *it.invetory;
  const auto& numbers = row.extraProNums;
  const int count = numbers.size() > 1 ? Roll(numbers[0], numbers[1]) : numbers.at(0);
  it.extraProIDs.clear();
  it.extraProValues.clear();
  if (count > 0) it.extraProIDs = DrawFromPool(row.extraProRandmmPoolID, count);
  for (int id : it.extraProIDs)
    it.extraProValues.push_back(Roll(passiveSkillData[id].value1, passiveSkillData[id].value2));
  if (!isJinglian) it.strengthMax = RollUpTo(row.strengthNums);
  if (isQianglian) it.strengthMax = std::max(fullEnhancementCap, it.strengthMax);
  it.holes = RollUpTo(row.holeNums);
  it.holeIDs.assign(it.holes, 0);
  return it;
}

// Gives a new treasure its random properties and skills, and returns it.
MagicWeaopnItem& PlayerInfoManager::ProduceMagicWeapon(MagicWeaopnItem& treasure) const {
  const MagicWeapon& row = *treasure.magicWeapon;
  treasure.lv = treasure.magicSkillLocalLevel = 1;
  treasure.singleProLimit = Roll(row.singleProRandLimitMin, row.singleProRandLimitMax);
  constexpr size_t properties = std::tuple_size_v<TreasureProperties>;
  treasure.startProArray.resize(properties);
  treasure.groupTimesArray.resize(properties);
  for (int& start : treasure.startProArray)
    start = Roll(row.startProTimesMin, row.startProTimesMax);
  for (int& times : treasure.groupTimesArray)
    times = Roll(row.initGroupTimesRandmLimitMin, row.initGroupTimesRandmLimitMax);
  constexpr int whole = 10'000;  // contentRate is in ten-thousandths
  treasure.content = Truncate(float(row.contentRate * treasure.singleProLimit) / whole);
  treasure.ChangeExtraAddSkill();
  return treasure;
}

// A part of a treasure has two hidden properties. Replaces the first or the second one (`type` is 1
// or 2) by a random one or, if `isAdd` is false, removes it. Returns the part.
MagicWeaponPartItem& PlayerInfoManager::ChangeMagicWeaponPart(MagicWeaponPartItem& part, int type,
                                                              bool isAdd) const {
  const size_t slot = size_t(type - 1);
  const MagicWeaponPart& row = *part.magicweaponPart;
  std::vector<int> drawn;
  if (isAdd) drawn = DrawFromPool(slot == 0 ? row.proRandmmPoolID1 : row.proRandmmPoolID2, 1);
  const PassiveSkillData* skill = drawn.empty() ? nullptr : &passiveSkillData[drawn[0]];
  part.extraProIDs.at(slot) = skill ? skill->id : 0;
  part.extraProValues.at(slot) = skill ? Roll(skill->value1, skill->value2) : 0;
  return part;
}

// --- For developers' tools ---

void PlayerInfoManager::AddToolEquipParam(int id, int strengthMax, int strengthLv) {
  if (inventory[id].InventoryType != InventoryType::Equip || Add(id, 1) == 0) return;
  InventoryItem& item = *inventoryItemlist.back();
  if (strengthMax != 0) item.strengthMax = strengthMax;
  if (strengthLv != 0) item.strengthLevel = strengthLv;
}

void PlayerInfoManager::AddputongHong(int level, int strengthMax, int strengthLv) {
  for (int place = 1; place <= 8; ++place)
    AddToolEquipParam(level + 2'006'000 + place * 10'000, strengthMax, strengthLv);
}

void PlayerInfoManager::AddXiyouHong(int level, int strengthMax, int strengthLv) {
  for (int kind : {5'016'000, 5'036'000, 5'046'000})
    AddToolEquipParam(level + kind, strengthMax, strengthLv);
}

void PlayerInfoManager::AddToolsMagicweapon(int id, int skillLv, int lv) {
  if (inventory[id].InventoryType != InventoryType::MagicWeapon || Add(id, 1) == 0) return;
  MagicWeaopnItem& treasure = *magicWeaponItemList.back()->magicWeaponItem;
  if (skillLv > 0) treasure.magicSkillLocalLevel = skillLv;
  if (lv > 0) treasure.lv = lv;
}

// Adds the equipment even when the bag is full.
void PlayerInfoManager::AddHighQualityEquipToKnapsack(int id) {
  const Inventory& row = inventory[id];
  if (row.InventoryType != InventoryType::Equip) return Tell("不是装备，加入背包失败");
  inventoryItemlist.push_back(MakeItem(row, 1));
}
