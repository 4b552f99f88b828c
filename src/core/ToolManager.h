#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "core/DateTime.h"

enum class BattleInfoType : int32_t;
enum class EquipType : int32_t;
struct HuoDongData;

namespace GameServerMessage {
enum CmdPropType : int32_t;
struct ActorProps;
struct PaiMaiItemInfo;
}  // namespace GameServerMessage

// When a festival starts and ends, in Chinese time. newTime is the present time.
struct HuoDongStarEndData {
  int startYear = 0, startMonth = 0, startDay = 0;
  int endtYear = 0, endMonth = 0, endDay = 0;
  DateTime newTime, startTime, endTime;
};

// Makes a name that a player has chosen safe to show: tags such as <color> have no effect.
std::string PlayerName(std::string_view written);

// Small functions for the whole client. Other headers add functions for their own types.
namespace ToolManager {

// --- Numbers ---
std::string NumShow(int64_t num);               // 99999, 12万, 1.50亿, 2.00万亿
std::string FightNumShow(float num);            // 999999, 100.00万, 1.23亿
std::string GetNumCN(int num);                  // 一 to 九
std::string SerializeTimeAsString(int i);       // 07
std::string GetEndTimeFormatString(int value);  // 07

// --- Dates, in the time zone of the device ---
DateTime GetDateTime(int timeStamp);
DateTime ConvertIntDateTime(int d);
std::string LongDateTimeToDateTimeString(int longDateTime);                // 2023-11-15 06:13:20
std::array<int, 3> HuoDongLongDateTimeToDateTimeString(int longDateTime);  // year, month, day
// Returns the present Unix time, in seconds if bflag is true, otherwise in milliseconds.
int64_t GetTimeStamp(bool bflag);
int GetWeek();                          // the weekday in China; 0 is Sunday
std::string GetShiKe(int shi, int ke);  // 子时一刻

// --- Periods of time. A time stamp is the server's time in seconds ---
std::string GetCommonTimeStateStr(int time);      // 3天, 2小时, 5分钟, 7秒
std::string GetCommonTimeStateStrs(int time);     // 1时2分, 5分钟, 7秒
std::string DaysHoursMinutes(int64_t time);       // 0天2小时5分
std::string GetTimeCommonTimeStateStr(int time);  // the time since that stamp: 3天
std::string GetTimeCreateStr(int value);          // 3天前
std::string GetTimeExpireStr(int value);          // 3天后
std::string GetTimeStateStr(int offlineTime);  // 在线 (online, for 0), 3天前 or 离线 (offline)
std::string GetGameTimeStrForSub(int time);    // in years of the game: 2年, 3个月, 4天

// --- Festivals, by their rows in huodongData ---
int GetHuoDongStartEndStateIndex(int id);  // 0 while the festival is open, 1 after it, else -1
// Runs the action if stateIndex is 0. Otherwise says that the festival is over or hasn't begun.
void HuoDongReturnVerify(int stateIndex, const std::function<void()>& action);
HuoDongStarEndData GetAcutivityTime(const HuoDongData& data);

// --- Chance ---
int RandomRange(int from, int below);     // `below` itself is never returned
bool CheckRate(int rate, int baseValue);  // true in `rate` of `baseValue` cases
int RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight);

// --- Texts ---
std::string GetUTF8Str(std::string_view str);  // replaces invalid UTF-8 by U+FFFD
int CaculateStrLen(std::string_view str);      // a Chinese character counts as 2
bool FnIsDigitOrLetter(std::string_view strMessage, int iMinLong, int iMaxLong,
                       std::string_view tipsName);
std::string GetQulity(int quality);          // bai, lan, lv …
std::string GetStringPosForIntPos(int pos);  // 大, 二, 三 …
std::string GetApplicationName(int type);    // the name of the server area
int GetServerID(std::string_view key);  // the server in a player's key, 0 if the key is invalid
int CompareVersions(std::string_view version1, std::string_view version2);  // -1, 0, 1
bool CheckArrayContain(std::span<const int32_t> arr, int id);
bool CheckAppStore();

using PaiMaiItemInfo = GameServerMessage::PaiMaiItemInfo;
bool CompareByTimeMin(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);
bool CompareByTimeMax(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);
bool CompareByPriceMin(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);
bool CompareByPriceMax(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);

// --- Combat stats ---
BattleInfoType ProType(int id);  // the stat with this number in the tables
std::string BattleProToString(BattleInfoType type);
std::string EquipTypeProToString(EquipType type);  // the name of the souls that fit into this slot
int GetProPercentUnit(BattleInfoType type);        // 1000 for stats in thousandths, otherwise 1
// Returns the text for a gain, such as 修为+30, or an empty text for a loss.
std::string GetCmdPropTypeAndValue(GameServerMessage::CmdPropType type,
                                   const GameServerMessage::ActorProps& props);

// --- Digests and ciphers ---
std::string EncryptToSHA1(std::string_view str);  // with small letters
std::string Sha256(std::string_view data);        // with capital letters
// Encrypts with AES-GCM. The key is hexadecimal, and the result is Base64.
std::string EncryptString(std::string_view data, std::string_view key);
// Throws if the text is damaged, or if it was encrypted with another key.
std::string DecryptString(std::string_view data, std::string_view keystr);
std::string GenerateCheckCode(int codeCount);  // a random code of capital letters and digits
std::string ImgToBase64String(const std::string& path);
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // throws if the text isn't Base64

void SaveDataExitGame(float time);  // after so many seconds, logs out and shows the start-up scene

}  // namespace ToolManager
