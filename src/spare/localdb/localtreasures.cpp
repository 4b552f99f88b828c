// Improves treasures and equipment in the offline version of the game.
#include "config/equipmentrows.h"
#include "config/inscription.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "core/numbers.h"
#include "engine/Log.h"
#include "player/InventoryItem.h"
#include "rules/inscriptions.h"
#include "rules/reforging.h"
#include "rules/treasures.h"
#include "spare/localdb/PlayerInfoManager.h"

// --- Treasures ---

void MagicWeaopnItem::AddExp(int num) {
  exp += num;
  const int needed = OfflineGame().magicWeaponUpgradeData[lv].upExp;
  if (exp < needed || lv > 34) return;
  exp -= needed;
  ++lv;
}

void MagicWeaopnItem::ChangeXiangxing() {
  xiangxingIndex = ToolManager::RandomRange(1, 10);
}

// Refines the treasure with blood. With some luck, that improves the stat which the player has
// chosen before. The chance is 25 % for a new treasure, and grows with the stat. `content` limits
// the sum of all stats. When it is reached, another stat gets worse.
void MagicWeaopnItem::Xuelian() {
  if (xiangxingIndex < 1) return;
  content = magicWeapon->contentRate;
  int& times = groupTimesArray.at(xiangxingIndex - 1);
  if (times >= singleProLimit) return;
  constexpr int leastChance = 2500;
  const int chance = Truncate(float(times) / float(singleProLimit) * 10000) + leastChance;
  if (ToolManager::RandomRange(0, 10000) > chance) return OfflineGame().Tell("法宝血炼失败");
  ++times;
  const bool isFull = float(GetXuelianTimesAll()) >= float(content) / 10000 * float(singleProLimit);
  if (isFull) {
    std::vector<int*> others;
    for (int& other : groupTimesArray)
      if (&other != &times && other > 0) others.push_back(&other);
    if (!others.empty()) --*others[ToolManager::RandomRange(0, int(others.size()))];
  }
  OfflineGame().Tell("法宝血炼成功");
}

// Draws the level of the treasure's main skill, and how many other skills it has. High numbers are
// rare.
void MagicWeaopnItem::ChangeExtraAddSkill() {
  const int forLevel = ToolManager::RandomRange(0, 1000);
  const int forCount = ToolManager::RandomRange(0, 1000);
  magicSkillLocalLevel = forLevel <= 10 ? 3 : forLevel <= 100 ? 2 : 1;
  abilityArray.resize(forCount <= 20    ? 6
                      : forCount <= 80  ? 5
                      : forCount <= 200 ? 4
                      : forCount <= 400 ? 3
                                        : 2);
  ChangeExtraSkillTypeOnly();
}

void MagicWeaopnItem::ChangeExtraSkillTypeOnly() {
  const int count = int(abilityArray.size());
  abilityArray.clear();
  for (int skill : OfflineGame().DrawFromPool(Treasure::skillPool, count))
    abilityArray.push_back(
        &OfflineGame().abilityData[OfflineGame().passiveSkillData[skill].abilityID]);
}

// --- Equipment ---

void InventoryItem::ProduceEquip(bool isQianglian, bool isJinglian) {
  OfflineGame().ProduceEquip(*this, isQianglian, isJinglian);
}

// Draws the additional property of reforged equipment.
void InventoryItem::ProduceChongzhuExtrapro() {
  constexpr int poolOfEquipment = 3003, poolOfParts = 3004;
  chongzhuExtraProid = 0;
  if (strengthLevel < Reforging::awake) return;
  const bool isPart = invetory->InventoryType == InventoryType::MagicWeaponPart ||
                      (invetory->EquipType >= EquipType::MagicWeaponPart01 &&
                       invetory->EquipType <= EquipType::Shenbing);
  const auto drawn = OfflineGame().DrawFromPool(isPart ? poolOfParts : poolOfEquipment, 1);
  if (!drawn.empty()) chongzhuExtraProid = drawn[0];
}

// A part of a treasure has a hidden stat from enhancement level 10 on, and a second one from level
// 20 on. Draws those that are missing.
void InventoryItem::ProduceMagicWeaponPartItemExtraPro() {
  constexpr int pools[] = {3001, 3002};
  MagicWeaponPartItem& part = *magicWeaponPartItem;
  for (int slot : {0, 1}) {
    int &id = part.extraProIDs.at(slot), &value = part.extraProValues.at(slot);
    if (strengthLevel < Treasure::levelsPerHidden * (slot + 1)) {
      id = value = 0;
    } else if (id == 0) {
      id = OfflineGame().DrawFromPool(pools[slot], 1).at(0);
      value = OfflineGame().passiveSkillData[id].value1;
    }
  }
}

namespace {

// Draws how many attributes an inscription gets. Two or three are rare, but certain after many
// attempts.
int DrawInscribedCount(int attempts) {
  constexpr int leastForThree = 50;
  const int drawn = ToolManager::RandomRange(0, 1000);
  const bool hasLuck = drawn <= 10, hasGreatLuck = drawn <= 2;
  if (attempts >= Inscribing::surelyThree || (attempts >= leastForThree && hasGreatLuck)) return 3;
  return attempts >= Inscribing::surelyTwo || hasLuck ? 2 : 1;
}

}  // namespace

// Draws the attributes of the player's inscription. There are never fewer than before.
void InventoryItem::QianmingXilianSkill() {
  const size_t type = size_t(invetory->EquipType);
  const int pool = type < std::size(Inscribing::pools) ? Inscribing::pools[type] : 0;
  if (pool == 0) return;
  specialSkillLv = std::max(1, specialSkillLv);
  const int count = std::max(DrawInscribedCount(qianmingTimes), int(specialSkillIDs.size()));
  specialSkillIDs = OfflineGame().DrawFromPool(pool, count);
  ++qianmingTimes;
  Log::Info("{}--->签名次数：{}", invetory->name, qianmingTimes);
}

// Adds experience to the item's inscription (qianming). If it is enough, the inscription rises by
// one level, up to level 20.
void InventoryItem::AddQianmExp(int exp) {
  if (specialSkillLv >= 20) return;
  specialSkillExp += exp;
  const QianmingLvData* row = OfflineGame().qianmingLvData.Find(specialSkillLv);
  if (!row || specialSkillExp < row->exp) return;
  specialSkillExp -= row->exp;
  ++specialSkillLv;
}
