#pragma once

#include <deque>
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "config/item.h"
#include "config/table.h"
#include "engine/Component.h"
#include "engine/Event.h"
#include "player/state/Dictionary.h"
#include "spare/localdb/PlayerValues.h"

class CharacterData;
class InventoryItem;
enum class MenpaiJoinType : int32_t;
enum class TaskManner : int32_t;
struct MagicWeaopnItem;
struct MagicWeaponPartItem;

enum class CharacterInfoType { Level, Equip, Exp, Power, All };

// The whole game on the device, without a server: its rules as well as the player's data.
class PlayerInfoManager final : public Component, public PlayerValues {
  template <class Row>
  using Table = config::Table<Row>;
  using Items = std::vector<Shared<InventoryItem>>;

 public:
  static inline Ref<PlayerInfoManager> _instance;
  // Returns the saved game of the account that is logged in. The first call loads it.
  static PlayerInfoManager& Instance();

  // --- The saved game ---
  static inline std::string specialAccount;  // set for a build: its power is always saved as 10000
  bool SaveData(int manner);                 // with 1, a toast tells that it has worked
  void DeleteChongzhiLocalData();            // so that an account can start again
  bool CheckServerVersion() const;           // whether a newer client has saved the game
  static std::string ReadLocalStr(const std::string& fileName, bool panduanPlatform);

  // --- Text files with the state of a new player, or with parts of a saved game ---
  // A path without ".txt" is a file that ships with the client.
  void ReadServerData(const std::string& txtName);
  void LoadLocalSettings(const std::string& filePath);
  bool SaveLocalSettings(const std::string& filePath);
  void LoadPlayerData(const std::string& filePath);
  bool SavePlayerData(const std::string& filePath);
  void LoadCharacterData(const std::string& filePath);
  bool SaveCharacterData(const std::string& filePath);
  void LoadFubenListData(const std::string& filePath);
  bool SaveFubenListData(const std::string& filePath);
  void LoadBossItem(const std::string& filePath);
  void LoadChallengeServerData(const std::string& filePath);
  void LoadChenghaoItem(const std::string& filePath);
  void LoadGetTreasureItemListData(const std::string& filePath);
  void LoadMapSeverData(const std::string& filePath);
  void LoadMenpaiItem(const std::string& filePath);
  void LoadTaskItemDic(const std::string& filePath);
  bool SaveShopBuyTimesData(const std::string& filePath);
  bool SaveInventoryItemListData(const std::string& filePath);
  void ReadInventoryItemList(const std::string& txtName);
  bool SaveEquipInCharacterItemData(const std::string& filePath);
  void ReadEquipCharacterItemData(const std::string& txtName);

  // --- The characters ---
  Records<int, CharacterData> characterData;  // all characters, by the id of their hero
  // The three characters that fight for the player. In the tower called Tianji, three others fight.
  Shared<CharacterData> character01, character02, character03;
  Shared<CharacterData> tianji_character01, tianji_character02, tianji_character03;

  // --- The player's progress ---
  Records<int, struct BossItem> bossItem;
  Records<int, struct QiShuItem> qiShuItem;
  Records<int, struct KezhanHeroItem> kezhanItem;
  Records<int, struct ChenghaoItem> chenghaoItem;
  Records<int, struct FubenListData> fubenListData;
  Records<int, struct ChallengeServerData> challengeServerData;
  Records<int, struct DatiItem> datiItem;
  Records<int, struct ShopBuyTimesData> shopBuyTimesData;
  Records<int, struct DongfuDataItem> dongfuDataItem;
  Records<int, struct TaskItem> taskItemDic;
  Records<int, struct MapSeverData> mapSeverData;
  Records<int, struct MenpaItem> menpaiItem;
  Records<int, struct LearnedSkillDataPerChar> learnedSkillDataPerChar;
  Records<int, struct GetTreayreItem> getTreasureItemList;

  // --- The bags for equipment, for treasures and their parts, for gems and for other items ---
  Items inventoryItemlist, magicWeaponItemList, baoshiItemList, daojuItemList, dazaoEquipItemList;
  // The equipment that the heroes wear. The key is the hero's id × 100 + the slot.
  Records<int, struct EquipInCharacterItemData> equipInCharacterItemData;

  // --- Events ---
  Event<InfoType> OnPlayerInfoChanged;
  Event<> OnInventoryChanged;
  Event<CharacterInfoType> OnCharacterInfoChanged;

  void Tell(const std::string& text) const;  // shows a toast, except while the game is loading

  // --- Adding and removing items ---
  // Returns false when the bag is full. Items that don't stack are only added one by one.
  bool AddInventoryToKnapsack(int id, int num, int laiyuanID = 0);
  // Gives the player items and shows them. Those for which his bags have no space are left out.
  void AddReward(const std::vector<int>& ids, const std::vector<int>& nums,
                 const std::string& title = "获得 ", const char* times = "x");
  bool InventoryCost(int id, int count);            // false if there are fewer; then it takes none
  bool InventoryDestroy(Shared<InventoryItem> it);  // by value, so that the item still exists
  static int64_t ComputeInventoryNum(int id, const Items& list);
  void AddInventoryItemNumMax(int num) { inventoryNumMax += num; }
  InventoryItem& ProduceEquip(InventoryItem& it, bool isQianglian = false,
                              bool isJinglian = false) const;
  MagicWeaopnItem& ProduceMagicWeapon(MagicWeaopnItem& magicWeaopnit) const;
  std::vector<int> DrawFromPool(int pool, int count) const;
  MagicWeaponPartItem& ChangeMagicWeaponPart(MagicWeaponPartItem& magicWeaopnPartIt, int type,
                                             bool isAdd) const;
  Items GetCanEquipItemList(EquipType type) const;

  // For developers: these functions put items into the player's bag. AddputongHong adds common red
  // equipment, and AddXiyouHong adds rare red equipment. If strengthMax, strengthLv, skillLv or lv
  // is 0, the item keeps its random value.
  void AddToolEquipParam(int id, int strengthMax, int strengthLv);
  void AddputongHong(int level, int strengthMax, int strengthLv);
  void AddXiyouHong(int level, int strengthMax, int strengthLv);
  void AddToolsMagicweapon(int id, int skillLv, int lv);
  void AddHighQualityEquipToKnapsack(int id);

  // --- Money, experience and ranks ---
  void ComputeUpAndAddInCombating();
  // If `isTotal` is true, `exp` replaces the experience of the character. Without a character, the
  // leader gets it. In fights, the party has bonuses for experience and coins.
  int64_t AddExp(int64_t exp, bool isTotal = false, bool isCombating = false,
                 const Shared<CharacterData>& character = {});
  int64_t ChangeCoin(int64_t num, bool isComBating = false);
  void ChangeDiamond(int num);
  void AddVipExp(int num);
  void SetVipData();
  void XiuweiAddExp(int num);
  void XiuweiUpgrade();
  void JingJieXiuweiAddExp(int num);
  void JingJieUpGrade();
  void GongxianAdd(int num);
  void AddXiaYiValue(int num);
  void ChangeCharacterLv(int num);
  void ComputTotalPower();
  bool SetChengHaoActive(int id);
  void DealShizhuang(int logicId);
  bool ActiveCharacter(int id);
  void YiwangJinengChuliHuobanBug();

  // --- Sects that invite the player ---
  void CheckMenpaiMeet(int checkID, int param);
  void PanduanMenpaiJiyuan(int id, int param);
  bool ChangeMenpaiJiyuanNum();

  // --- Using items ---
  void InventoryUse(Shared<InventoryItem> it, int count);  // by value, because the bag may change
  void DongfuShujiUse(int id);

  // --- Days, towers, maps, quests ---
  void ShuaxinDataPerDay();
  void ShuaxinTianjiValue();
  void SetHpTianji(bool containChar);
  void InitTianjiCharcterShangzhen();
  bool ChangeChallengeCurrentFloor(int id, int floor);
  void ChanggeBossHp(int bossItemid, float hp);
  void ClearMapToChangeMapID(bool isNext);
  void ClearMapToChangeMapID(const struct MapData* map);
  void ChangeTaskParam(TaskManner manner, int param);
  void InitDatiItem();  // chooses thirty quiz questions

  // --- The meaning of values in the tables, and texts for them ---
  static BattleInfoType ProType(int id);
  static std::string BattleProToString(BattleInfoType type);
  static MenpaiJoinType GetMenpaiJoinTypeFromString(std::string_view input);
  static int EquipIndex(EquipType type);
  static std::string NumShow(int64_t num);
  std::string GetSexIndexIconName() const;
  static std::string GetSexIndexIconName(int sexIndex);

  // --- The tables ---
#define TABLE(Row, table, file) Table<struct Row> table;
#include "spare/localdb/tables.inc"

 protected:
  void OnCreate() override;
  void OnFirstFrame() override;

 private:
  using Json = nlohmann::ordered_json;
  struct Kept;

  void Try(const char* what, const std::function<void()>& step) const;

  void LoadTables();
  void AddTreasuresToItems();
  void ForgetLearnedSkills();
  void ReadPlayer(const Json* record);
  void RepairValues();
  void ReadCharacters(const Json& entries);
  void ReadProgress(const Json* record);
  void ReadTitles(const Json* record);
  void ReadDungeons(const Json* record);
  void ReadTowers(const Json* record);
  void ReadQuests(const Json* record);
  void LoadInitial(const char* name, void (PlayerInfoManager::*load)(const std::string&));
  void ReadItems(const Json* record);
  void ReadItemList(const Json* record, const char* name,
                    const std::function<void(const Json&)>& add);
  bool ReadLinshiDataInfoForGameRead(const std::string& txtName);
  void InitData();
  Json WritePlayer() const;
  void WriteProgress(Json& record) const;
  void WriteItems(Json& record) const;
  void WriteItemList(Json& record, const char* name, Json entries) const;
  void SaveAllData(int manner);
  void SaveAccountInfo(const std::string& record) const;

  void ResetDailyCounters();
  void ResetDailyFights();
  void SetEnemiesHp();

  int Add(int id, int num);
  Shared<InventoryItem> MakeItem(const Inventory& row, int count) const;
  Items& BagOf(InventoryType type);
  void Wear(const InventoryItem& item);
  bool MeetsCondition(MenpaiJoinType condition, int value, int param) const;
  void Meet(int sect);
  void CheckUse(const Inventory& row) const;
  bool UseCard(const Inventory& row, InfoType effect, int value, int count);
  void UseSkillBook(int book, int count);
  void OpenSponsorsGift(int count);
  void ClearReputation();
  float FirstMonsterHp(int mapID) const;

  std::string account;  // whose game this is
  std::string dataSaveTime = "0", dataSaveTime02 = "0";
  std::deque<Inventory> treasures;                    // treasures and their parts, as rows of items
  Dictionary<std::string, std::string> unknownItems;  // see ReadItemList
  bool isMaking = true;
};

inline PlayerInfoManager& OfflineGame() {
  return *PlayerInfoManager::_instance;
}
