#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "player/InventoryItem.h"
#include "player/records/BattleProperty.h"
#include "player/state/Dictionary.h"

struct Ability;
struct CharacterLocalInfo;
struct ChenghaoItem;
struct PassiveSkillData;
struct Skill;
struct SkillPosTypeData;

namespace GameServerMessage {
struct CharLearnedSkillData;
struct CharMainData;
struct CharTotalData;
struct EquipInCharData;
struct TocActorCharSingle;
struct TocUpdateCharInfo;
}  // namespace GameServerMessage

struct EquipInCharacterItemData {
  Shared<InventoryItem> it;
  int pos = 0;  // CmdEquipPosType
  // Only the offline version of the game (src/spare/localdb) uses the fields from here on.
  int index = 0, inventoryID = 0;
  bool isDressed = false, isSuoding = false;
  std::vector<int> extraProIDs, extraProValues;
  int holes = 0;
  std::vector<int> holeIDs;
  int chongzhuExtraProid = 0, qianmingTimes = 0, currentCuilianTimes = 0;
  std::vector<int> specialSkillIDs;
  int strengthLevel = 0, strengthMax = 0, specialSkillLv = 0, specialSkillExp = 0,
      chongzhuTimes = 0;
};

// One of the player's characters: the main character or a partner.
class CharacterData {
 public:
  static constexpr int mainCharacter = 101;
  static constexpr int equipSkillMax = 10;  // how many skill slots a character has

  const CharacterLocalInfo* config = nullptr;
  int index = 0;  // the server's id for this character, which requests carry
  int id = 0;     // the hero id, a key of characterLocalInfo
  int pos = 0;    // its place in the line-up, 1 to 3, or 0 for none
  int tianjiPos = 0;
  float power = 0;
  std::string name;
  int job = 0;

  // A partner's random bonuses are listed in daotaiProIds, and their values in daotaiProNums. His
  // special skills are listed in daotaiShentongIds, and their experience in daotaiProExPs.
  std::vector<const PassiveSkillData*> daotaiProIds;
  std::vector<int> daotaiProNums, daotaiShentongIds, daotaiDingZhiIds, daotaiProExPs;
  int daotaiLv = 0, daotaiExp = 0, daotaiGuijieTimes = 0, daotaiGuijieLv = 0;
  int daotaiLingqi = 0, daotaiFanhuiLingqi = 0, xisuichongzhiFreeTimes = 0;

  int feishengFlag = 0, xianYuan = 0;
  int jieduanLv = 1, jieduanExp = 0;
  int xiulianSkillPointNum = 0;  // the sum of the levels of its training skills
  int lv = 0;                    // changed by SetLv, which tells the panels
  int64_t exp = 0;
  int skillPoint = 0;
  // The lowest enhancement level of the worn equipment and treasure parts. 0 if a slot is empty.
  int minStrongLv = 0, minMaigcWeaponStrongLv = 0;
  int jinhuaLv = 0, zhuanshengLv = 0, zhuanshengPoint = 0, lvMax = 0;
  float tianjiHp = 0, tianjiMp = 0;

  BattleProperty battleProperty;
  std::vector<const Ability*> abilityList;           // for fights; may contain an ability twice
  Dictionary<int, const Ability*> huobanAbilityDic;  // a partner's talents by number, from 1

  // Skills
  std::array<bool, 5> suodingArray{true, true, true, true, true};  // only for src/spare/localdb
  std::vector<int> suodingIDArray;                  // switched-off skills, by skillPosTypeId
  Dictionary<int, const Skill*> posHuobanSkillDic;  // only for src/spare/localdb
  Dictionary<int, Shared<SkillPosTypeData>> learnedSkillList;  // by skillPosTypeId
  Dictionary<int, Shared<SkillPosTypeData>> posSkillItemDic;   // by slot; may be null

  // All worn equipment, by the server's ids of the items. The fields from weaponInventoryItem to
  // magicWeaponPartItem02 point to the same items, one for each slot.
  Records<int64_t, EquipInCharacterItemData> equipInCharacterItemData;
  Shared<InventoryItem> weaponInventoryItem, ringInventoryItem, braceletInventoryItem,
      necklaceInventoryItem, clothInventoryItem, trousersInventoryItem, shoesInventoryItem,
      helmInventoryItem, magicWeaponItem, magicWeaponPartItem01, magicWeaponPartItem02;
  Shared<ChenghaoItem> chenghaoItem;
  Dictionary<int, std::vector<Shared<InventoryItem>>> equipSuitDic;
  bool isStartGameJust = true;  // while true, changes of stats aren't shown

  // --- Updates from the server ---
  void SetData(const GameServerMessage::CharTotalData& item, bool isNewChar);
  void SetMainData(const GameServerMessage::CharMainData& mainData, bool isNewChar);
  void SetCharSingle(const GameServerMessage::TocActorCharSingle& l);
  void UpdateCharInfo(const GameServerMessage::TocUpdateCharInfo& l);

  void SetLv(int level);
  void InitLevelData();
  void InitOneChracterToShow(int id, bool isSureNew);
  int CompareTo(const CharacterData& obj) const;
  bool IsMainCharacter() const { return id == mainCharacter; }

  // --- Equipment ---
  Shared<InventoryItem>* SlotOf(EquipType type);
  void DressOn(const Shared<InventoryItem>& it);
  void DressOff(EquipType equipType);
  void TakeOffEquipFromRoleEquipPos(const InventoryItem& it);

  // --- Suits, abilities and sums ---
  void EquipSuitDataPro();     // recomputes the suits and abilityList
  void UpdateEquipSuitData();  // also recomputes the lowest enhancement levels
  int64_t GetOverAllPower() const;
  int GetAllKangXing() const;
  int GetAbilityAddSellPrice() const;
  int GetAbilityAddWenCai() const;
  void ChangeCharacterPro(BattleInfoType type, int proNum) {
    battleProperty.ChangeCharacterPro(type, proNum);
  }
  void ChangeCharacterProPercent(BattleInfoType type, int percentValue) {
    battleProperty.ChangeCharacterProPercent(type, percentValue);
  }
  const Ability* TalentAbility(int tianfuPosid) const;  // nullptr if it isn't unlocked yet
  void UpdateTalents();                                 // recomputes huobanAbilityDic

  // --- Skills ---
  void EquipSkillItem(int pos, const Shared<SkillPosTypeData>& skillItem);
  void TakeOffSkillItem(int pos);
  void InitEquipedSkill();
  void RefreshXiulianSkillPointValue();
  void RefreshXiulianSkillPoint();
  void HuobanJihuoLearnSkill();
  void LearnSkill(const Skill& skill);
  void ChangePosInSkillDic(int pos);
  void ChangePosFromChoosePanel(int pos, const Shared<SkillPosTypeData>& skillPosItem);

  // --- Growth ---
  void Jinhua();
  void AddLevel(int num);
  void Chongzhi();  // sends the request to reset a partner
  int GetCharacterSingleCost() const;

  // --- The dao womb ---
  void AddDaotaiExp(int exp) { daotaiExp += exp; }
  void AddDataoGuijieTime(int times);
  void PrudceShenTongGuiJie();
  void RandProIDs(int secondGroup, int slots);
  std::vector<int> ShenTongRndProNumValue(int xisuiTimes) const;
  void SetXisuiValue(const std::vector<int>& newArray);
  int GetZizhiValue() const;
  static int RandomFromWeight(const Dictionary<int, int>& skillDic);

  // --- For the offline version (src/spare/localdb), where the client computes the stats ---
  void UpdateCharacterPro();
  void UpdateCharacterProPerty();
  void EquipChangePro(const InventoryItem& it, int upOrDown);
  void ResetProNums();
  Dictionary<BattleInfoType, float> SaveCharacterProInfo(const BattleProperty& property) const;
  void SetStartGameJustEquipOnFinished() { isStartGameJust = false; }
  void JinhuaLvInitSkill();
  void ForgetSkill(const Skill& skill);
  void ChongzhiSkillPoint();
  void AddExp(float percentRate);
  int64_t AddExp(int64_t exp, bool addOrSet);
  void Zhuansheng();
  int64_t GetZhuanshengReturnCost(int goalLv) const;
  void SetTianjiCharacterPosOff();
  void UpgradeDaotaiExp();

 private:
  void SetDaoWomb(const GameServerMessage::CharMainData& mainData);
  Shared<InventoryItem> Wear(const GameServerMessage::EquipInCharData& worn);
  void TakeOff(int64_t itemIndex);
  void Learn(const GameServerMessage::CharLearnedSkillData& skill);
  void Unseat(int skillPosTypeId);
  void NotePos(int slot, int pos);
  void UpdateLvMax();
  int Quality(size_t slot) const;
  void AddLevelStats();
  void AddRealmStats(int level, int jingjieLevel);
  void ShowChanges(const Dictionary<BattleInfoType, float>& before,
                   std::string (*nameOf)(BattleInfoType));
};
