#pragma once

#include <array>
#include <string>
#include <vector>

#include "protocol/enums.h"

enum class ActiveSkillType : int32_t;
enum class ShopSaleType : int32_t;
enum class TaskType : int32_t;
struct ChallengeData;

enum class TextDirection { Left, Right };
enum class FlyTextType {
  Damaged = 1,
  Critcal,
  Shanbi,
  RelifeHp,
  RelifeMp,
  Fantan,
  ZhongduHp,
  ZhongduMp,
  MpDamged,
  XpDamged
};
enum class TileMapFlyTextType {
  Left_Dot,
  Right_Dot,
  Left_Crit,
  Right_Crit,
  Left_Miss,
  Right_Miss,
  Left_RelifeHp,
  Right_RelifeHp,
  Left_RelifeMp,
  Right_RelifeMp,
  Left_ReduceMp,
  Right_ReduceMp
};

// Functions that return names for numbers, such as that of a realm, or facts about the player.
namespace ToolManager {

// --- Names. Most functions return "" for an unknown value. ---
std::string GetBigJingJieStr(int jingJieLv);  // such as 筑基, for realms 10 to 18
std::string RealmName(int jingJieLv);         // as the table calls it, such as 筑基一层
std::string GetJingjieRateStr(const std::string& temp, float rate);  // adds the stage, such as 初期
std::string GetXianFlagKuang(int jingJieLv, int sanxianLv);          // the frame of a portrait
std::string MenpaiJobIndex(int level);                               // the rank in a sect
std::string GetMingshengStr(int value);                              // in colour
std::string GetQinMuValueStr(int value);                             // in colour
std::string TaskTypeStr(TaskType type);
std::string GetSkillTypeStr(ActiveSkillType type);  // in colour
std::string GetMenpaiSourceTypeStr(GameServerMessage::CmdMenPaiSourceType type);
std::string GetShopCurrency(ShopSaleType saleType);  // such as 金钱x
std::string GetSexString(int sex);
bool CheckSexCanMarry(int mySex, int targetSex);
TileMapFlyTextType GetTileFlyTextType(TextDirection direction, FlyTextType type);
std::string GetJiaYuanJiaJUIDPhotoName(int id);  // the picture of a decoration

// --- The player ---
int GetChallengeDataTimes(const ChallengeData& data);  // resets left, with those he can buy
std::array<int, 4> GetLingPuInfoArray();               // the settings of the spirit servant
// Returns whether the player has enough of each item. If not, shows a toast with what is missing.
bool GetComputeInventoryNum(const std::vector<int>& ids, const std::vector<int>& nums);
std::string GetGameAi(int userID);  // the player's name at the service for the play-time limit

}  // namespace ToolManager
