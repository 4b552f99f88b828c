#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "config/item.h"
#include "player/records/MagicWeaopnItem.h"

class CharacterData;

namespace GameServerMessage {
struct EquipInCharData;
struct EquipInfo;
struct MagicWeaponInfo;
struct PackageItemInfo;
}  // namespace GameServerMessage

// One stack of an item that somebody owns: the row of its kind, and what makes this one differ.
class InventoryItem {
 public:
  int64_t index = 0;  // the server's number for it
  const Inventory* invetory = nullptr;
  bool isDressed = false;
  std::vector<int> extraProIDs;  // passive skills
  std::vector<int> holeIDs;      // the gem in each socket, 0 for none
  bool isSuoding = false;        // locked by the player
  std::string playerName, makerName;
  int chongzhuExtraProid = 0;
  std::vector<int> extraProValues;
  int qianmingTimes = 0, qianmingTupoTimes = 0, currentCuilianTimes = 0;
  int count = 0;
  int strengthLevel = 0, holes = 0, strengthMax = 0, chongzhuTimes = 0;
  float lingliValue = 0, lingliValueMax = 0, shaqiLingxing = 0;  // for a tribulation
  std::vector<int> specialProRates, specialSkillIDs;
  int specialSkillLv = 0;  // of the inscription; of a treasure: of its ascension
  int specialSkillExp = 0;
  int fengYinFlag = 0;
  std::vector<int> fengYinSkillIDs;
  int fengYinPro = 0;  // in 1/10000
  int xueJiFlag = 0;
  std::vector<int> xueJiArr;  // the soul in each slot, 0 for none
  int chongzhuProAddID = 0;
  int bindFlag = 0;                                 // 1: not bound, so it can be traded
  Shared<MagicWeaopnItem> magicWeaponItem;          // of a treasure
  Shared<MagicWeaponPartItem> magicWeaponPartItem;  // of a part of one

  // Make an item from the server's record. They throw when no table row has its id.
  static Shared<InventoryItem> From(const GameServerMessage::PackageItemInfo& item);
  static Shared<InventoryItem> From(const GameServerMessage::EquipInfo& equip);
  static Shared<InventoryItem> From(const GameServerMessage::MagicWeaponInfo& magicWeapon);
  static Shared<InventoryItem> From(const GameServerMessage::EquipInCharData& worn);

  void SetEquip(const GameServerMessage::EquipInfo& equip);
  void SetEquip(const GameServerMessage::EquipInCharData& equip);
  void SetMagicWeapon(const GameServerMessage::MagicWeaponInfo& magicWeaopn);
  void SetMagicWeapon(const GameServerMessage::EquipInCharData& magicWeaopn);
  void SetWorn(const GameServerMessage::EquipInCharData& worn);  // as gear or as a treasure

  // Bound items can't be traded.
  bool IsBound() const { return bindFlag != 1; }
  int GetCurStrenghLv() const;  // equipment counts up to its strengthMax
  int ComputePower() const;
  static float Getpower(int protype, float value);
  void BaoshiXiangqian(int inventoryID, int index);
  int GetFullLvInBaoshi() const;  // the sum of the levels of its gems
  int GetBaoShiLvPro() const;     // and how many percent the gems gain by it
  int GetLingQiZhi() const;       // the most spirit energy that its souls may have
  // The suit that the souls of a piece form, found by one soul after the other: pass 0 with the
  // first soul, then the last result. -1 means that they don't belong together.
  static int NextXueJiSuit(int suit, int soulSuit);
  int GetDuJieLingQiZhi() const;
  int GetFabaoPartDuJieLingLi() const;
  bool LiuShiLingLiForShaQi(int shaqi);
  bool CheckCanEquipByJob(const CharacterData* character) const;
  int CompareTo(const InventoryItem& obj) const;  // the order of the bag
  int GetLeijiSpecialSkillExp() const;

  // For the game without a server (src/spare/localdb), where the client makes the items.
  void ProduceEquip(bool isQianglian, bool isJinglian);
  void ProduceChongzhuExtrapro();
  void ProduceMagicWeaponPartItemExtraPro();
  void QianmingXilianSkill();
  void AddQianmExp(int exp);
};
