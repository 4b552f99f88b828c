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

// Coloured texts about items. `character` is the item's wearer, or nullptr.
namespace ToolManager {

// --- Equipment ---
std::string GetEquipProDescText(const InventoryItem& it, const CharacterData* character,
                                const std::string& playerName);
std::string GetEquipProDescTextForCfg(int id);  // for a type of equipment, not an owned piece
void SetEquipStr(const InventoryItem& it, std::string& xianzhiStr, std::string& nameStr);
// Returns whether the player's realm of cultivation is high enough to wear the equipment.
bool MeetsWearLimit(const Inventory& kind, int jingjieLevel, int sanxianLv);
std::string GetEquipedIconName(const InventoryItem& it);
std::string GetEquipFenJieStr(const InventoryItem& it);  // what the player gets for taking it apart
std::string GetSoulText(const InventoryItem& it);  // what the blood sacrifice and the souls give
std::string GetBaoShiTaoZhuangLvStr(const InventoryItem& it, int lowLv);
int GetXueJiSuitRate(int xuejiLv);
void ShowInventoryCfg(int id);  // opens the details of a type of item

// --- Treasures ---
std::string GetReforgedText(const InventoryItem& it);
std::string GetMagicWeaponProDescText(const InventoryItem& it, const CharacterData* character);
std::string GetFabaoProDescText(const InventoryItem& it, const CharacterData* character);
std::string GetMagicWeaponProDescTextForCfg(int id);  // for a type of part, not an owned one
std::string GetFabaoProDescTextForCfg(int id);
std::string GetAbilityStr(int lv, int id, MagicWeaponAbilityActiveCondition type, int needed);
float ComputDuJieLingQi(BattleInfoType type, float num);  // converts a stat to spirit power

// --- Ancient treasures, heavenly books, inscriptions ---
std::string GetGuBaoAbilityExtraProInfo(int abilityExtraID,
                                        const GameServerMessage::GubaoInfo* info);
std::string GetGuBaoQuality(int quality);
std::string GetTianShuSkillDesStr(const Skill& skill);
std::string GetQianmingSpecialSkillStr(const InventoryItem& it, const CharacterData* character,
                                       const std::string& playerName);
int GetLeijiSpecialSkillExp(const InventoryItem& it);

}  // namespace ToolManager
