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

// The start and the end of an activity of the calendar.
struct HuoDongStarEndData {
  int startYear = 0, startMonth = 0, startDay = 0;
  int endtYear = 0, endMonth = 0, endDay = 0;
  DateTime newTime, startTime, endTime;
};

// Returns a name that a player has given himself, his team or his sect, as it can stand in a text:
// with broken letters replaced, and with tags that have no effect.
std::string PlayerName(std::string_view written);

// Small helpers for all folders. Headers of other folders add more, about their own types.
namespace ToolManager {

// --- Numbers ---
std::string NumShow(int64_t num);               // 99999, 12万, 1.50亿, 2.00万亿
std::string FightNumShow(float num);            // 999999, 100.00万, 1.23亿
std::string GetNumCN(int num);                  // 一 to 九
std::string SerializeTimeAsString(int i);       // 07
std::string GetEndTimeFormatString(int value);  // 07

// --- Dates, on the device's clock ---
DateTime GetDateTime(int timeStamp);
DateTime ConvertIntDateTime(int d);
std::string LongDateTimeToDateTimeString(int longDateTime);                // 2023-11-15 06:13:20
std::array<int, 3> HuoDongLongDateTimeToDateTimeString(int longDateTime);  // year, month, day
int64_t GetTimeStamp(bool bflag);  // now in seconds, or else in milliseconds
int GetWeek();  // in China; 0 is Sunday. For the game's day see Main::GetGameServerWeekDay
std::string GetShiKe(int shi, int ke);  // 子时一刻

// --- Spans. A stamp is the server's time in seconds ---
std::string GetCommonTimeStateStr(int time);      // 3天, 2小时, 5分钟, 7秒
std::string GetCommonTimeStateStrs(int time);     // 1时2分, 5分钟, 7秒
std::string DaysHoursMinutes(int64_t time);       // 0天2小时5分
std::string GetTimeCommonTimeStateStr(int time);  // since that stamp: 3天
std::string GetTimeCreateStr(int value);          // 3天前
std::string GetTimeExpireStr(int value);          // 3天后
std::string GetTimeStateStr(int offlineTime);     // in colour: 在线, 3天前, 离线
std::string GetGameTimeStrForSub(int time);       // years of the game: 2年, 3个月, 4天

// --- Activities of the calendar ---
int GetHuoDongStartEndStateIndex(int id);  // -1 not yet or closed, 0 it goes on, 1 over
// Runs the action when the activity is open, or else tells the player why it isn't.
void HuoDongReturnVerify(int stateIndex, const std::function<void()>& action);
HuoDongStarEndData GetAcutivityTime(const HuoDongData& data);

// --- Chance ---
int RandomRange(int from, int below);     // `below` itself never comes
bool CheckRate(int rate, int baseValue);  // rate in baseValue
int RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight);

// --- Texts ---
std::string GetUTF8Str(std::string_view str);  // what is no UTF-8 becomes U+FFFD
int CaculateStrLen(std::string_view str);      // a Chinese character counts 2
// Letters and digits only, as many as allowed. Tells the player what is wrong.
bool FnIsDigitOrLetter(std::string_view strMessage, int iMinLong, int iMaxLong,
                       std::string_view tipsName);
std::string GetQulity(int quality);          // bai, lan, lv …
std::string GetStringPosForIntPos(int pos);  // 大, 二, 三 …
std::string GetApplicationName(int type);    // the zone of a server
int GetServerID(std::string_view key);       // of a player's key; 0 when it is none
int CompareVersions(std::string_view version1, std::string_view version2);  // -1, 0, 1
bool CheckArrayContain(std::span<const int32_t> arr, int id);
bool CheckAppStore();

// For sorting what the auction offers: std::ranges::sort(items, ToolManager::CompareByPriceMin).
using PaiMaiItemInfo = GameServerMessage::PaiMaiItemInfo;
bool CompareByTimeMin(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);
bool CompareByTimeMax(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);
bool CompareByPriceMin(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);
bool CompareByPriceMax(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b);

// --- Combat stats ---
BattleInfoType ProType(int id);  // by its number in the tables
std::string BattleProToString(BattleInfoType type);
std::string EquipTypeProToString(EquipType type);  // the name of the soul that belongs to a slot
int GetProPercentUnit(BattleInfoType type);        // 1000 for those in thousandths, else 1
// Returns the text for a value that the player has gained, such as 修为+30. It is empty for a loss.
std::string GetCmdPropTypeAndValue(GameServerMessage::CmdPropType type,
                                   const GameServerMessage::ActorProps& props);

// --- Digests and ciphers ---
std::string EncryptToSHA1(std::string_view str);  // small letters
std::string Sha256(std::string_view data);        // large letters
// AES-GCM under a key of hexadecimal digits. The text is Base64 and differs each time.
std::string EncryptString(std::string_view data, std::string_view key);
std::string DecryptString(std::string_view data, std::string_view keystr);  // throws
std::string GenerateCheckCode(int codeCount);  // large letters and digits that nobody can guess
std::string ImgToBase64String(const std::string& path);
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // throws

// Logs out: after that time the start-up scene begins anew.
void SaveDataExitGame(float time);

}  // namespace ToolManager
