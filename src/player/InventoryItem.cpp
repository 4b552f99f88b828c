#include "player/InventoryItem.h"

#include <algorithm>
#include <cmath>

#include "config/ability.h"
#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/inscription.h"
#include "config/skill.h"
#include "core/numbers.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/itemtexts.h"
#include "player/spirit.h"
#include "protocol/bag.h"

using namespace GameServerMessage;

namespace {

template <class Record>
Shared<InventoryItem> Make(const Record& record) {
  auto item = std::make_shared<InventoryItem>();
  item->index = record.index;
  item->invetory = &Tables().inventory[record.configID];
  return item;
}

bool IsTreasure(const Inventory& kind) {
  return kind.InventoryType == InventoryType::MagicWeapon ||
         kind.InventoryType == InventoryType::MagicWeaponPart;
}

// Copies what equipment and treasures have in common. The server sends worn items and items in the
// bag as different messages with the same fields. In the names, chongzhu means reforging.
template <class Record>
void CopyGear(InventoryItem& item, const Record& record) {
  item.chongzhuExtraProid = record.chongzhuExtraProid;
  item.chongzhuTimes = record.chongzhuTimes;
  item.chongzhuProAddID = record.chongzhuProAddID;
  item.isDressed = record.isDressed;
  item.isSuoding = record.isSuoding;
  item.specialSkillLv = record.specialSkillLv;  // for treasures, the number of ascensions
  item.strengthLevel = record.strengthLevel;
  item.strengthMax = record.strengthMax;
  item.count = record.count;
  item.bindFlag = record.bindFlag;
}

// In the names, qianming means the inscription, fengYin a seal, and xueJi a blood sacrifice.
template <class Record>
void CopyEquip(InventoryItem& item, const Record& equip) {
  CopyGear(item, equip);
  constexpr int mostHoles = 100;  // limits the list of gems, whatever the server sends
  item.extraProIDs = equip.extraProIDs;
  item.extraProValues = equip.extraProValues;
  item.extraProValues.resize(item.extraProIDs.size());  // the server may send fewer values than ids
  item.holes = std::clamp(equip.holes, 0, mostHoles);
  item.holeIDs = equip.holeIDs;
  item.holeIDs.resize(item.holes);
  item.specialSkillExp = equip.specialSkillExp;
  item.specialSkillIDs = equip.specialSkillIDs;
  item.specialProRates = equip.specialProRates;
  item.qianmingTimes = equip.qianmingTimes;
  item.currentCuilianTimes = equip.cuilianTimes;
  item.qianmingTupoTimes = equip.qianmingTupoTimes;
  item.fengYinFlag = equip.fengYinFlag;
  item.fengYinSkillIDs = equip.fengYinSkillIDs;
  item.fengYinPro = equip.fengYinPro;
  item.xueJiFlag = equip.xueJiFlag;
  item.xueJiArr = equip.xueJiArr;
  item.makerName = equip.maker;
}

// Copies what the server tells about a treasure, either from the bag or from whoever wears it.
template <class Record>
void CopyTreasure(MagicWeaopnItem& treasure, const Record& record) {
  treasure.magicWeapon = &Tables().magicWeapon[record.configID];
  treasure.abilityArray.clear();
  for (int id : record.abilityArray) {
    if (const Ability* ability = Tables().abilityData.Find(id))
      treasure.abilityArray.push_back(ability);
    else
      Log::Error("treasure {} has the unknown ability {}", record.configID, id);
  }
  treasure.exp = record.exp;
  treasure.groupTimesArray = record.groupTimesArray;
  treasure.lv = record.lv;
  treasure.specialLv = record.specialSkillLv;
  treasure.magicSkillLocalLevel = record.magicSkillLocalLevel;
  treasure.playerName = record.playerName.empty() ? "未认主" : record.playerName;  // no owner
  treasure.singleProLimit = record.singleProLimit;
  treasure.startProArray = record.startProArray;
  treasure.xiangxingIndex = record.xiangxingIndex;
  treasure.guanmoTimes = record.guanmotimes;
  treasure.proRateArray = record.proRateArray;
}

// Copies what the server tells about a treasure, or about a part that improves one.
template <class Record>
void CopyMagicWeapon(InventoryItem& item, const Record& record) {
  if (Tables().inventory[record.configID].EquipType == EquipType::MagicWeapon) {
    if (!item.magicWeaponItem) item.magicWeaponItem = std::make_shared<MagicWeaopnItem>();
    CopyTreasure(*item.magicWeaponItem, record);
  } else {
    if (!item.magicWeaponPartItem)
      item.magicWeaponPartItem = std::make_shared<MagicWeaponPartItem>();
    MagicWeaponPartItem& part = *item.magicWeaponPartItem;
    part.magicweaponPart = &Tables().magicWeaponPart[record.configID];
    part.extraProIDs = record.extraProIDs;
    part.extraProValues = record.extraProValues;
    part.extraProValues.resize(part.extraProIDs.size());
  }
  CopyGear(item, record);
  item.specialSkillExp = 0;  // treasures have no inscription like equipment
  item.specialSkillIDs.clear();
}

// Returns how much enhancement adds to an item's stats, in 1/10000: 5000 means 50% more.
int ProRate(int strengthLevel) {
  const StrongData* row = Tables().strongData.Find(strengthLevel);
  return row ? row->proRate : 0;
}

}  // namespace

Shared<InventoryItem> InventoryItem::From(const PackageItemInfo& item) {
  Shared<InventoryItem> made = Make(item);
  made->count = item.count;
  made->bindFlag = item.bindFlag;
  return made;
}

Shared<InventoryItem> InventoryItem::From(const EquipInfo& equip) {
  Shared<InventoryItem> made = Make(equip);
  made->SetEquip(equip);
  return made;
}

Shared<InventoryItem> InventoryItem::From(const MagicWeaponInfo& magicWeapon) {
  Shared<InventoryItem> made = Make(magicWeapon);
  made->SetMagicWeapon(magicWeapon);
  return made;
}

Shared<InventoryItem> InventoryItem::From(const EquipInCharData& worn) {
  Shared<InventoryItem> made = Make(worn);
  made->SetWorn(worn);
  return made;
}

void InventoryItem::SetEquip(const EquipInfo& equip) {
  CopyEquip(*this, equip);
}

void InventoryItem::SetEquip(const EquipInCharData& equip) {
  index = equip.index;
  playerName = equip.playerName;
  CopyEquip(*this, equip);
}

void InventoryItem::SetMagicWeapon(const MagicWeaponInfo& magicWeaopn) {
  CopyMagicWeapon(*this, magicWeaopn);
}

void InventoryItem::SetMagicWeapon(const EquipInCharData& magicWeaopn) {
  index = magicWeaopn.index;
  CopyMagicWeapon(*this, magicWeaopn);
}

void InventoryItem::SetWorn(const EquipInCharData& worn) {
  if (IsTreasure(*invetory))
    SetMagicWeapon(worn);
  else
    SetEquip(worn);
}

int InventoryItem::GetCurStrenghLv() const {
  return invetory->InventoryType == InventoryType::Equip ? std::min(strengthLevel, strengthMax)
                                                         : strengthLevel;
}

// Returns how much power each hole for a gem adds to equipment of this level.
static int PowerOfHole(int level) {
  if (level >= 150) return 2000;
  if (level >= 120) return 1000;
  if (level >= 90) return 500;
  if (level >= 60) return 300;
  if (level >= 45) return 160;
  return level >= 30 ? 80 : 40;
}

// Returns a score that compares equipment by what the player can make of it. The stats that a piece
// has already count twice as much as those that its highest enhancement will add to them. Each hole
// for a gem counts, too. Its present enhancement and gems don't.
int InventoryItem::ComputePower() const {
  const Inventory& kind = *invetory;
  float power = 0;
  const auto addBaseStats = [&](float weight) {
    for (size_t i = 0; i < kind.proTypes.size(); ++i)
      power += Getpower(int(kind.proTypes[i]), weight * float(kind.proNums.at(i)));
  };
  constexpr float weightOfOwn = 2;
  addBaseStats(weightOfOwn);
  for (size_t i = 0; i < extraProIDs.size(); ++i) {
    const PassiveSkillData* extra = Tables().passiveSkillData.Find(extraProIDs[i]);
    if (extra && extra->skillType == SkillType::AddPro)
      power += Getpower(int(extra->battleType), weightOfOwn * float(extraProValues.at(i)));
  }
  const float addedByEnhancement = float(ProRate(strengthMax)) / 10000;  // as a share of them
  addBaseStats(addedByEnhancement);
  return Truncate(power + float(holes * PowerOfHole(kind.lv)));
}

// Returns what a stat adds to an item's score. Stats with larger values have smaller weights.
float InventoryItem::Getpower(int protype, float value) {
  using enum BattleInfoType;
  const auto type = BattleInfoType(protype);
  if (type >= Str && type <= Gangq) return 2 * value;  // attributes such as strength
  if (type == HpMax || type == MagicMax) return 0.2f * value;
  if (type == Lucky) return 10 * value;
  return type == All || type == None ? 0 : value;
}

int InventoryItem::GetFullLvInBaoshi() const {
  int levels = 0;
  for (int gem : holeIDs)
    if (const Inventory* kind = Tables().inventory.Find(gem)) levels += kind->lv;
  return levels;
}

int InventoryItem::GetBaoShiLvPro() const {
  const int levels = GetFullLvInBaoshi();
  if (levels >= 40) return 80;
  if (levels >= 36) return 60;
  if (levels >= 32) return 45;
  return levels / 4 * 5;
}

// Returns how much spirit energy the souls in this item may have together. This limit grows with
// the item's enhancement. It is the sum of two parts, both multiples of a `base` value: one depends
// on the level of enhancement, the other on how much this level adds to the item's stats.
int InventoryItem::GetLingQiZhi() const {
  if (xueJiFlag < 1) return 0;  // only after a blood sacrifice (xueji) the item takes souls
  const int base = invetory->baseLingQi;
  const int byLevel = strengthLevel >= 40 ? 4 * base : strengthLevel >= 30 ? 2 * base : base;
  constexpr float rateForBase = 8500;  // 85 % more stats bring `base` once; rates are in 1/10000
  const float byStats = float(ProRate(strengthLevel)) / rateForBase * float(base);
  return byLevel + Truncate(std::nearbyint(byStats));  // Truncate only makes it an int
}

int InventoryItem::NextXueJiSuit(int suit, int soulSuit) {
  if (suit == 0) return soulSuit;
  if (suit < 0 || soulSuit - suit > 50 || suit - soulSuit > 10) return -1;
  return std::min(suit, soulSuit);
}

int InventoryItem::GetDuJieLingQiZhi() const {
  const PlayerInfoForSocket* player = PlayerInfoForSocket::_instance.Get();
  return SpiritOfGear(*this, player && player->character01 ? player->character01->minStrongLv : 0);
}

int InventoryItem::GetFabaoPartDuJieLingLi() const {
  return SpiritOfPart(*this, PlayerInfoForSocket::_instance->jingjieLevel);
}

bool InventoryItem::CheckCanEquipByJob(const CharacterData* character) const {
  if (!character || invetory->job == EquipJobType::None) return true;
  return (invetory->job == EquipJobType::MainChar) == character->IsMainCharacter();
}

// Equipment and treasures come first, the best at the top. The others have the table's order.
int InventoryItem::CompareTo(const InventoryItem& obj) const {
  if (this == &obj) return 0;
  const auto key = [](const InventoryItem& item) {
    const Inventory& kind = *item.invetory;
    const bool isGear = IsTreasure(kind) || kind.InventoryType == InventoryType::Equip;
    return std::tuple(!isGear, isGear ? -kind.quality : kind.orderIndex, item.index);
  };
  const auto order = key(*this) <=> key(obj);
  return order < 0 ? -1 : order > 0;
}

// Returns all points that the player has spent on the inscription, with those for earlier levels.
int InventoryItem::GetLeijiSpecialSkillExp() const {
  int exp = specialSkillExp;
  for (auto [lv, row] : Tables().qianmingLvData) {
    if (lv >= specialSkillLv) break;
    exp += row->exp;
  }
  return exp;
}
