#pragma once

#include <string>

class CharacterData;
class InventoryItem;
enum class BattleInfoType : int32_t;
enum class MagicWeaponAbilityActiveCondition : int32_t;
struct Inventory;
struct Skill;

namespace GameServerMessage {
struct GubaoInfo;
}

// What panels write about items, in coloured text. The character is the one that wears the item, or
// nullptr.
namespace ToolManager {

// --- Equipment ---
std::string GetEquipProDescText(const InventoryItem& it, const CharacterData* character,
                                const std::string& playerName);
std::string GetEquipProDescTextForCfg(int id);  // of a kind that nobody owns yet
void SetEquipStr(const InventoryItem& it, std::string& xianzhiStr, std::string& nameStr);
// Whether a player of that realm may wear the piece. Some pieces ask for a realm. Others ask a
// loose immortal (散仙) for the tribulations that he has survived.
bool MeetsWearLimit(const Inventory& kind, int jingjieLevel, int sanxianLv);
std::string GetEquipedIconName(const InventoryItem& it, bool isChaKan);
std::string GetEquipFenJieStr(const InventoryItem& it);  // what taking it apart gives
std::string GetSoulText(const InventoryItem& it);  // what the blood sacrifice and the souls give
std::string GetBaoShiTaoZhuangLvStr(const InventoryItem& it, int lowLv);
int GetXueJiSuitRate(int xuejiLv);
void ShowInventoryCfg(int id);  // opens the panel for that kind of item

// --- Treasures ---
// The hidden stats from reforging, or "" until the piece is enhanced enough for them to count.
std::string GetReforgedText(const InventoryItem& it);
std::string GetMagicWeaponProDescText(const InventoryItem& it, const CharacterData* character);
std::string GetFabaoProDescText(const InventoryItem& it, const CharacterData* character);
std::string GetMagicWeaponProDescTextForCfg(int id);  // of a part that nobody owns yet
std::string GetFabaoProDescTextForCfg(int id);
// One of a treasure's abilities, with the condition under which it works; "" without an id.
std::string GetAbilityStr(int lv, int id, MagicWeaponAbilityActiveCondition type, int value);
float ComputDuJieLingQi(BattleInfoType type, float num);  // how it counts in a tribulation

// --- Ancient treasures, heavenly books, inscriptions ---
std::string GetGuBaoAbilityExtraProInfo(int abilityExtraID,
                                        const GameServerMessage::GubaoInfo* info);
std::string GetGuBaoQuality(int quality);
std::string GetTianShuSkillDesStr(const Skill& skill);
std::string GetQianmingSpecialSkillStr(const InventoryItem& it, const CharacterData* character,
                                       const std::string& playerName);
int GetLeijiSpecialSkillExp(const InventoryItem& it);

}  // namespace ToolManager
