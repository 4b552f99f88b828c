/*
 * Turns numbers and enum values of the game state into the words, colours and display codes that
 * the interface shows. The lookups share two helpers: WordAt serves values that count up without
 * gaps, NameIn serves enum keys in any order, and both give a fallback when nothing matches.
 * RealmName and GetChallengeDataTimes also read the tables of CsvManager, so these must be loaded
 * first. GetChallengeDataTimes and GetLingPuInfoArray read the current player from
 * PlayerInfoForSocket::_instance.
 */
#include "player/terms.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/shop.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/ruins.h"
#include "rules/quality.h"
#include "rules/realms.h"
#include "rules/towers.h"

using GameServerMessage::CmdMenPaiSourceType;

namespace {

// The array's length is deduced, so the bounds check follows when a word is added. Places count
// from 0, and callers whose numbers start at 1 subtract 1, so their 0 becomes -1 and gives an
// empty string.
template <size_t count>
std::string WordAt(const char* const (&words)[count], int place) {
  return place >= 0 && place < int(count) ? words[place] : "";
}

// Returns the name for this key, or `others` if the list has none for it.
template <class Key, size_t count>
std::string NameIn(const std::pair<Key, const char*> (&names)[count], Key key, const char* others) {
  // The search takes the first match, so a key listed twice would only ever show its first name.
  const auto* found = std::ranges::find(names, key, &std::pair<Key, const char*>::first);
  return found == std::end(names) ? others : found->second;
}

}  // namespace

std::string ToolManager::GetBigJingJieStr(int jingJieLv) {
  constexpr const char* realms[] = {"炼气", "筑基", "金丹", "元婴", "出窍", "分神",    "合体",
                                    "渡劫", "仙人", "天仙", "真仙", "金仙", "大罗金仙"};
  // The words stand in the order of the great realms: 1 gives 炼气 and 13 gives 大罗金仙.
  return WordAt(realms, GreatRealmOf(jingJieLv) - 1);
}

std::string ToolManager::RealmName(int jingJieLv) {
  // Find gives a null pointer for a level without a row, which becomes an empty name below.
  const JingJieData* realm = CsvManager::_instance->jingJieData.Find(jingJieLv);
  return realm ? realm->name : "";
}

std::string ToolManager::GetJingjieRateStr(const std::string& temp, float rate) {
  // Each limit belongs to the higher stage: 0.3 is already 中期, 0.7 is 后期, and from 1 on it is 大圆满.
  return temp + (rate < 0.3f ? "初期" : rate < 0.7f ? "中期" : rate < 1 ? "后期" : "大圆满");
}

std::string ToolManager::GetXianFlagKuang(int jingJieLv, int sanxianLv) {
  if (jingJieLv > lastMortalRealm) return "kuang_xian";
  // Survived tribulations count only at exactly the last mortal realm; below it sanxianLv has no
  // effect.
  return jingJieLv == lastMortalRealm && sanxianLv > 0 ? "kuang_sanxian" : "kuang_default";
}

// Returns the name of a member's rank in his sect. Only a test uses it.
std::string ToolManager::MenpaiJobIndex(int level) {
  constexpr const char* ranks[] = {"外门弟子", "传教弟子", "入室弟子", "亲传弟子", "首席大弟子",
                                   "长老",     "护法",     "执事长老", "掌门",     "太上长老"};
  // The list starts at level 2, so level 11 reads place 9, the last one. The limits here must
  // change together with the list.
  return level >= 2 && level <= 11 ? ranks[level - 2] : "杂役";
}

// Returns the name for this much reputation, which can be good or bad.
std::string ToolManager::GetMingshengStr(int value) {
  // The tests run from the highest limit down, and the first that holds wins. Only -99 to 99 is
  // neutral: -100 is already 名声不好, and -10000 is 遗臭万年.
  if (value >= 100000) return TextManager::SetQualityColor("万世师表", Quality::Red);
  if (value >= 10000) return TextManager::SetQualityColor("千古流芳", Quality::Orange);
  if (value >= 1000) return TextManager::SetQualityColor("名声极好", Quality::Violet);
  if (value >= 100) return TextManager::SetQualityColor("名声不错", Quality::Green);
  if (value > -100) return "名声一般";
  if (value > -1000) return TextManager::SetColor("名声不好", ColorMySelf::Dark);
  if (value > -10000) return TextManager::SetColor("名声极差", ColorMySelf::Dark);
  return TextManager::SetRedColor("遗臭万年");
}

std::string ToolManager::TaskTypeStr(TaskType type) {
  using enum TaskType;
  // None needs its own entry, because a type that isn't listed is shown as a daily task.
  constexpr std::pair<TaskType, const char*> names[] = {{Achieve, "成就任务"},
                                                        {Jingjie, "境界任务"},
                                                        {Zhuansheng, "转生任务"},
                                                        {MenpaiFabu, "门派日常任务"},
                                                        {MenpaiJob, "门派职位任务"},
                                                        {Activity, "时限日常任务"},
                                                        {LuckyDayly, "奇遇日常任务"},
                                                        {LuckyWeek, "奇遇周任务"},
                                                        {LuckyBranch, "奇遇支线任务"},
                                                        {LuckyWeekPaoHuan, "奇遇每周跑环任务"},
                                                        {None, "未知错误"}};
  return NameIn(names, type, "每日任务");
}

std::string ToolManager::GetSkillTypeStr(ActiveSkillType type) {
  using enum ActiveSkillType;
  constexpr std::pair<ActiveSkillType, const char*> names[] = {
      {AbilitySkill, "<color=#00FF17FF>被动效果</color>"},
      {LivingSkill, "<color=#00DFFFFF>生活技能</color>"},
      {XiuZhengSkillParam, "<color=#BF0BFFFF>技能修正</color>"}};
  return NameIn(names, type, "<color=#FFE300FF>主动技能</color>");
}

std::string ToolManager::GetMenpaiSourceTypeStr(CmdMenPaiSourceType type) {
  constexpr const char* resources[] = {"粮食", "木材", "石料", "布料", "铁矿", "精金铁",
                                       "灵石", "原药", "药材", "火势", "水",   "晨露"};
  constexpr const char* degrees[] = {"防护", "灵气", "整洁", "丹药",
                                     "炼器", "治安", "香火", "俸禄"};
  // Two separate ranges share one enum: 1 to 12 are resources, and 41 to 48 are degrees. For
  // example, 43 reads place 2, 整洁. Values between the ranges or past the end give an empty string.
  return type > 40 ? WordAt(degrees, type - 41) : WordAt(resources, type - 1);
}

// Returns the name of the money for which a shop sells, with the x that stands in front of a price.
std::string ToolManager::GetShopCurrency(ShopSaleType saleType) {
  using enum ShopSaleType;
  constexpr std::pair<ShopSaleType, const char*> names[] = {
      {Coin, "金钱x"},         {Diamond, "灵石x"},         {Exp, "经验x"},
      {Xiuwei, "修为x"},       {WencaiZhi, "文采值x"},     {JiyuanValue, "机缘值x"},
      {Gongxian, "贡献值x"},   {DuiHuan, "兑换x"},         {ShiDe, "师德x"},
      {Zhanhun, "战魂x"},      {LeiTaiScore, "擂台积分x"}, {XianJingSuiPian, "仙晶碎片x"},
      {QiYuanDian, "奇缘点x"}, {WuJinLianYu, "炼狱积分x"}, {FengShenDian, "封神点x"},
      {All, "全部x"}};
  return NameIn(names, saleType, "");
}

std::string ToolManager::GetSexString(int sex) {
  // Any value other than 1 or 2 counts as male here, whereas CheckSexCanMarry refuses unknown
  // values.
  return sex == 1 ? "女" : sex == 2 ? "妖" : "男";
}

bool ToolManager::CheckSexCanMarry(int mySex, int targetSex) {
  const auto isKnown = [](int sex) { return sex >= 0 && sex <= 2; };
  // Any two different known sexes match, so 1 and 2 may marry, but 0 and 0 may not.
  return isKnown(mySex) && isKnown(targetSex) && mySex != targetSex;
}

// Returns how a number flies up in a fight on the map: on which side, and in which look.
TileMapFlyTextType ToolManager::GetTileFlyTextType(TextDirection direction, FlyTextType type) {
  using enum TileMapFlyTextType;
  const bool isLeft = direction == TextDirection::Left;
  switch (type) {
    case FlyTextType::Damaged:
    case FlyTextType::Fantan:
    case FlyTextType::ZhongduHp:
      return isLeft ? Left_Dot : Right_Dot;
    case FlyTextType::Critcal:
      return isLeft ? Left_Crit : Right_Crit;
    case FlyTextType::Shanbi:
      return isLeft ? Left_Miss : Right_Miss;
    case FlyTextType::RelifeHp:
      return isLeft ? Left_RelifeHp : Right_RelifeHp;
    case FlyTextType::RelifeMp:
      return isLeft ? Left_RelifeMp : Right_RelifeMp;
    case FlyTextType::ZhongduMp:
    case FlyTextType::MpDamged:
      return isLeft ? Left_ReduceMp : Right_ReduceMp;
    // A type without a case of its own also ends here and flies up on the left, whatever the
    // direction.
    default:  // FlyTextType::XpDamged, which looks the same on both sides
      return Left_Dot;
  }
}

int ToolManager::GetChallengeDataTimes(const ChallengeData& data) {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const auto tower = Find(player.challengeServerData, data.id);
  // Without a record for this tower, the count rests on the VIP allowance alone.
  const int resets = tower ? tower->leftChongzhiTimes : 0;
  // Towers with their own resets are charged to a separate counter; the others share
  // tiaozhanBuyTimes.
  const int used = HasOwnResets(data.id) ? player.xiantiaozhanBuy : player.tiaozhanBuyTimes;
  // With an allowance of 5, 2 resets and 3 used, 4 remain. Nothing stops the result at 0.
  return CsvManager::_instance->vipData[player.vipLevel].tiaozhanTimes + resets - used;
}

std::array<int, 4> ToolManager::GetLingPuInfoArray() {
  // Call this only once the server has sent lingPuInfo, which is null until then.
  const auto& info = *PlayerInfoForSocket::_instance->lingPuInfo;
  return {info.auToRongLian, info.auToHanYuChuang, info.quicFightAutoBuyTimesc,
          info.singleFubenAutoBuyTimes};
}

std::string ToolManager::GetGameAi(int userID) {
  // The user id is padded with zeros to nine digits, so 42 ends as 000000042. The random number
  // before it means that two calls for one user can differ.
  return fmt::format("BRENNICKEJIPLOMET{}{:09}", RandomRange(100000, 999999), userID);
}
