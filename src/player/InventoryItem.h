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

class InventoryItem {
 public:
  int64_t index = 0;                    // the server's id for this item
  const Inventory* invetory = nullptr;  // the type of the item
  bool isDressed = false;
  std::vector<int> extraProIDs;  // ids of passive skills
  std::vector<int> holeIDs;      // the gem in each socket, 0 for none
  bool isSuoding = false;        // locked by the player
  std::string playerName, makerName;
  int chongzhuExtraProid = 0;
  std::vector<int> extraProValues;
  int qianmingTimes = 0, qianmingTupoTimes = 0, currentCuilianTimes = 0;
  int count = 0;
  int strengthLevel = 0, holes = 0, strengthMax = 0, chongzhuTimes = 0;
  float lingliValue = 0, lingliValueMax = 0, shaqiLingxing = 0;  // for tribulations
  std::vector<int> specialProRates, specialSkillIDs;
  int specialSkillLv = 0;  // the stars of the inscription, or a treasure's ascension level
  int specialSkillExp = 0;
  int fengYinFlag = 0;
  std::vector<int> fengYinSkillIDs;
  int fengYinPro = 0;  // in 1/10000
  int xueJiFlag = 0;
  std::vector<int> xueJiArr;  // the item id of the soul in each slot, 0 for none
  int chongzhuProAddID = 0;
  int bindFlag = 0;                                 // 1: not bound, so it can be traded
  Shared<MagicWeaopnItem> magicWeaponItem;          // only for a treasure
  Shared<MagicWeaponPartItem> magicWeaponPartItem;  // only for a part of a treasure

  // Create an item from a server message. They throw if the item's id is unknown.
  static Shared<InventoryItem> From(const GameServerMessage::PackageItemInfo& item);
  static Shared<InventoryItem> From(const GameServerMessage::EquipInfo& equip);
  static Shared<InventoryItem> From(const GameServerMessage::MagicWeaponInfo& magicWeapon);
  static Shared<InventoryItem> From(const GameServerMessage::EquipInCharData& worn);

  void SetEquip(const GameServerMessage::EquipInfo& equip);
  void SetEquip(const GameServerMessage::EquipInCharData& equip);
  void SetMagicWeapon(const GameServerMessage::MagicWeaponInfo& magicWeaopn);
  void SetMagicWeapon(const GameServerMessage::EquipInCharData& magicWeaopn);
  void SetWorn(const GameServerMessage::EquipInCharData& worn);  // updates equipment or a treasure

  // Bound items can't be traded. Any flag other than 1 means bound.
  bool IsBound() const { return bindFlag != 1; }
  int GetCurStrenghLv() const;  // the level that counts, at most strengthMax
  int ComputePower() const;
  static float Getpower(int protype, float value);
  void BaoshiXiangqian(int inventoryID, int index);
  int GetFullLvInBaoshi() const;  // the sum of the levels of its gems
  int GetBaoShiLvPro() const;     // how many percent stronger this sum makes the gems
  int GetLingQiZhi() const;       // the limit for the spirit energy of its souls
  // The souls in an item can form a set. To get the id of this set, call the function for one soul
  // after another. In the end, `suit` is the id, or -1 if the souls don't form a set:
  //
  //   int suit = 0;
  //   for (const Inventory* soul : souls) suit = NextXueJiSuit(suit, soul->suitID);
  static int NextXueJiSuit(int suit, int soulSuit);
  int GetDuJieLingQiZhi() const;
  int GetFabaoPartDuJieLingLi() const;
  bool LiuShiLingLiForShaQi(int shaqi);
  bool CheckCanEquipByJob(const CharacterData* character) const;
  int CompareTo(const InventoryItem& obj) const;  // sorts items as in the bag
  int GetLeijiSpecialSkillExp() const;

  // For the offline version of the game (src/spare/localdb), where the client creates the items.
  void ProduceEquip(bool isQianglian, bool isJinglian);
  void ProduceChongzhuExtrapro();
  void ProduceMagicWeaponPartItemExtraPro();
  void QianmingXilianSkill();
  void AddQianmExp(int exp);
};
