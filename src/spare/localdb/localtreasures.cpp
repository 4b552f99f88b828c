// Improves treasures and equipment in the offline version of the game.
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

namespace {

constexpr int tenThousand = 10'000;  // the unit of chances and of contentRate

// Draws whether blood improves a stat. The chance is 25 % at first, and grows with the stat.
bool ImprovesStat(int times, int limit) {
  const int chance = Truncate(float(times) / float(limit) * tenThousand) + tenThousand / 4;
  return ToolManager::RandomRange(0, tenThousand) <= chance;
}

// Lowers a random one of the treasure's stats, but not the one that was just improved.
void WorsenAnother(MagicWeaopnItem& treasure, const int& improved) {
  std::vector<int*> others;
  for (int& times : treasure.groupTimesArray)
    if (&times != &improved && times > 0) others.push_back(&times);
  if (!others.empty()) --*others[ToolManager::RandomRange(0, int(others.size()))];
}

// Draws `usual` or more. `chances`, in thousandths, are for one more, for two more, and so on.
int DrawRare(int usual, const std::vector<int>& chances) {
  const int drawn = ToolManager::RandomRange(0, 1000);
  return usual + int(std::ranges::count_if(chances, [&](int chance) { return drawn <= chance; }));
}

// Draws how many attributes an inscription gets: mostly one, but more after many attempts.
int DrawInscribedCount(int attempts) {
  constexpr int leastForThree = 50;
  const int drawn = ToolManager::RandomRange(0, 1000);
  const bool hasLuck = drawn <= 10, hasGreatLuck = drawn <= 2;
  if (attempts >= Inscribing::surelyThree || (attempts >= leastForThree && hasGreatLuck)) return 3;
  return attempts >= Inscribing::surelyTwo || hasLuck ? 2 : 1;
}

}  // namespace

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
// chosen, up to singleProLimit times. If all stats together reach a limit, another one gets worse.
void MagicWeaopnItem::Xuelian() {
  if (xiangxingIndex < 1) return;
  content = magicWeapon->contentRate;  // the limit for all stats, as a part of singleProLimit
  int& times = groupTimesArray.at(xiangxingIndex - 1);
  if (times >= singleProLimit) return;
  if (!ImprovesStat(times, singleProLimit)) return OfflineGame().Tell("法宝血炼失败");
  ++times;
  const float limitForAll = float(content) / tenThousand * float(singleProLimit);
  if (float(GetXuelianTimesAll()) >= limitForAll) WorsenAnother(*this, times);
  OfflineGame().Tell("法宝血炼成功");
}

// Draws the level of the treasure's main skill, and the number of its other skills.
void MagicWeaopnItem::ChangeExtraAddSkill() {
  magicSkillLocalLevel = DrawRare(1, {100, 10});
  abilityArray.resize(DrawRare(2, {400, 200, 80, 20}));
  ChangeExtraSkillTypeOnly();
}

void MagicWeaopnItem::ChangeExtraSkillTypeOnly() {
  const int count = int(abilityArray.size());
  abilityArray.clear();
  for (int skill : OfflineGame().DrawFromPool(Treasure::skillPool, count))
    abilityArray.push_back(
        &OfflineGame().abilityData[OfflineGame().passiveSkillData[skill].abilityID]);
}

void InventoryItem::ProduceEquip(bool isQianglian, bool isJinglian) {
  OfflineGame().ProduceEquip(*this, isQianglian, isJinglian);
}

// Draws the extra property of reforged equipment: a resistance for divine weapons and parts of
// treasures, else attack, defence or hit points. Below the level `activeFrom`, it gets none.
void InventoryItem::ProduceChongzhuExtrapro() {
  constexpr int resistances = 3004, otherStats = 3003;  // rows of proPoolData
  chongzhuExtraProid = 0;
  if (strengthLevel < Reforging::activeFrom) return;
  const bool isPartOfTreasure = IsPart(*invetory);
  const bool getsResistance = isPartOfTreasure || invetory->EquipType == EquipType::Shenbing;
  const auto drawn = OfflineGame().DrawFromPool(getsResistance ? resistances : otherStats, 1);
  if (!drawn.empty()) chongzhuExtraProid = drawn[0];
}

// Draws a part's missing hidden stats. It has one from level 10 on, and two from level 20 on.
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

// Draws the attributes of the player's inscription. There are never fewer than before.
void InventoryItem::QianmingXilianSkill() {
  const size_t type = size_t(invetory->EquipType);
  const int pool = type < std::size(Inscribing::pools) ? Inscribing::pools[type] : 0;
  if (pool == 0) return;
  specialSkillLv = std::max(1, specialSkillLv);  // the first inscription brings level 1
  const int count = std::max(DrawInscribedCount(qianmingTimes), int(specialSkillIDs.size()));
  specialSkillIDs = OfflineGame().DrawFromPool(pool, count);
  ++qianmingTimes;
  Log::Info("{}--->签名次数：{}", invetory->name, qianmingTimes);
}

// Adds experience to the item's inscription (qianming), which rises by one level at most.
void InventoryItem::AddQianmExp(int exp) {
  constexpr int breakthroughs = 0;  // they would raise the last level, but are only possible online
  constexpr int lastLevel = Inscribing::StarCap(breakthroughs);
  if (specialSkillLv >= lastLevel) return;
  specialSkillExp += exp;
  const QianmingLvData* row = OfflineGame().qianmingLvData.Find(specialSkillLv);
  if (!row || specialSkillExp < row->exp) return;
  specialSkillExp -= row->exp;
  ++specialSkillLv;
}
