// Improves treasures and equipment in the offline version of the game.
#include "config/equipmentrows.h"
#include "config/inscription.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "core/numbers.h"
#include "engine/Log.h"
#include "player/InventoryItem.h"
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
// chosen before.
void MagicWeaopnItem::Xuelian() {
  if (xiangxingIndex < 1) return;
  content = magicWeapon->contentRate;
  int& times = groupTimesArray.at(xiangxingIndex - 1);
  if (times >= singleProLimit) return;
  const int chance = Truncate(float(times) / float(singleProLimit) * 10000) + 2500;
  if (ToolManager::RandomRange(0, 10000) > chance) return OfflineGame().Tell("法宝血炼失败");
  ++times;
  if (float(GetXuelianTimesAll()) >= float(content) / 10000 * float(singleProLimit)) {
    std::vector<int*> others;
    for (int& other : groupTimesArray)
      if (&other != &times && other > 0) others.push_back(&other);
    if (!others.empty()) --*others[ToolManager::RandomRange(0, int(others.size()))];
  }
  OfflineGame().Tell("法宝血炼成功");
}

void MagicWeaopnItem::ChangeExtraAddSkill() {
  const int level = ToolManager::RandomRange(0, 1000), count = ToolManager::RandomRange(0, 1000);
  magicSkillLocalLevel = level <= 10 ? 3 : level <= 100 ? 2 : 1;
  abilityArray.resize(count < 21 ? 6 : count < 81 ? 5 : count < 201 ? 4 : count <= 400 ? 3 : 2);
  ChangeExtraSkillTypeOnly();
}

void MagicWeaopnItem::ChangeExtraSkillTypeOnly() {
  const int count = int(abilityArray.size());
  abilityArray.clear();
  for (int skill : OfflineGame().DrawFromPool(10001, count))
    abilityArray.push_back(
        &OfflineGame().abilityData[OfflineGame().passiveSkillData[skill].abilityID]);
}

// --- Equipment ---

void InventoryItem::ProduceEquip(bool isQianglian, bool isJinglian) {
  OfflineGame().ProduceEquip(*this, isQianglian, isJinglian);
}

void InventoryItem::ProduceChongzhuExtrapro() {
  chongzhuExtraProid = 0;
  if (strengthLevel < 40) return;
  const bool isPart = invetory->InventoryType == InventoryType::MagicWeaponPart ||
                      (invetory->EquipType >= EquipType::MagicWeaponPart01 &&
                       invetory->EquipType <= EquipType::Shenbing);
  const auto drawn = OfflineGame().DrawFromPool(isPart ? 3004 : 3003, 1);
  if (!drawn.empty()) chongzhuExtraProid = drawn[0];
}

// A part of a treasure has a hidden stat from enhancement level 10 on, and a second one from level
// 20 on.
void InventoryItem::ProduceMagicWeaponPartItemExtraPro() {
  MagicWeaponPartItem& part = *magicWeaponPartItem;
  for (int slot : {0, 1}) {
    int& id = part.extraProIDs.at(slot);
    if (strengthLevel < 10 * (slot + 1)) {
      id = part.extraProValues.at(slot) = 0;
    } else if (id == 0) {
      id = OfflineGame().DrawFromPool(3001 + slot, 1).at(0);
      part.extraProValues.at(slot) = OfflineGame().passiveSkillData[id].value1;
    }
  }
}

void InventoryItem::QianmingXilianSkill() {
  // The pool of skills for each type of equipment, in the order of EquipType.
  constexpr int pools[] = {2001, 2005, 2006, 2008, 2002, 2003, 2004, 2007, 0, 0, 0, 2009};
  const size_t place = size_t(invetory->EquipType);
  const int pool = place < std::size(pools) ? pools[place] : 0;
  if (pool == 0) return;
  specialSkillLv = std::max(1, specialSkillLv);
  const int drawn = ToolManager::RandomRange(0, 1000);
  int count = qianmingTimes >= 50 && drawn <= 2 ? 3 : drawn <= 10 ? 2 : 1;
  if (qianmingTimes >= 100) count = std::max(2, count);
  if (qianmingTimes >= 500) count = 3;
  count = std::max(count, int(specialSkillIDs.size()));
  specialSkillIDs = OfflineGame().DrawFromPool(pool, count);
  ++qianmingTimes;
  Log::Info("{}--->签名次数：{}", invetory->name, qianmingTimes);
}

void InventoryItem::AddQianmExp(int exp) {
  if (specialSkillLv >= 20) return;
  specialSkillExp += exp;
  const QianmingLvData* row = OfflineGame().qianmingLvData.Find(specialSkillLv);
  if (!row || specialSkillExp < row->exp) return;
  specialSkillExp -= row->exp;
  ++specialSkillLv;
}
