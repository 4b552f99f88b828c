#pragma once

#include <array>
#include <string>
#include <vector>

#include "protocol/enums.h"

enum class ActiveSkillType : int32_t;
enum class ShopSaleType : int32_t;
enum class TaskType : int32_t;
struct ChallengeData;

// The side from which a floating text of the ruins comes, and what it tells.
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

// The short words of the game, and small questions about the player.
namespace ToolManager {

// --- Words. What has none is empty, unless it says otherwise. ---
std::string GetBigJingJieStr(int jingJieLv);                         // 筑基, of realm 10 to 18
std::string RealmName(int jingJieLv);                                // as the table calls it
std::string GetJingjieRateStr(const std::string& temp, float rate);  // how far that realm is
std::string GetXianFlagKuang(int jingJieLv, int sanxianLv);          // the frame of a portrait
std::string MenpaiJobIndex(int level);                               // the rank in a sect
std::string GetMingshengStr(int value);                              // in colour
std::string GetQinMuValueStr(int value);                             // in colour
std::string TaskTypeStr(TaskType type);
std::string GetSkillTypeStr(ActiveSkillType type);  // in colour
std::string GetMenpaiSourceTypeStr(GameServerMessage::CmdMenPaiSourceType type);
std::string GetShopCurrency(ShopSaleType saleType);  // 金钱x
std::string GetSexString(int sex);
bool CheckSexCanMarry(int mySex, int targetSex);
TileMapFlyTextType GetTileFlyTextType(TextDirection direction, FlyTextType type);
std::string GetJiaYuanJiaJUIDPhotoName(int id);  // the picture of a decoration

// --- The player ---
int GetChallengeDataTimes(const ChallengeData& data);  // attempts left, also below 0
std::array<int, 4> GetLingPuInfoArray();               // how the spirit servant is set
// Whether he has so many of each; tells what is missing.
bool GetComputeInventoryNum(const std::vector<int>& ids, const std::vector<int>& nums);
std::string GetGameAi(int userID);  // how the service for the play-time limit names him

}  // namespace ToolManager
