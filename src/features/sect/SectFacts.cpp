/*
 * Turns a sect's record and its row in the config tables into texts that panels can show. The
 * SectFacts constructor builds all of them at once, so a panel makes a new object whenever it
 * refreshes. The free functions answer smaller questions from the same data, and IsOwnSect also
 * decides which standing the constructor writes.
 */
#include "features/sect/SectFacts.h"

#include <fmt/ranges.h>

#include "config/menpai.h"
#include "core/ToolManager.h"
#include "features/sect/MenpanLogPanel.h"
#include "player/LocalCacheData.h"
#include "player/records/MenPaiInfo.h"
#include "player/terms.h"
#include "rules/posts.h"
#include "ui/screen.h"

using GameServerMessage::CmdMenPaiSourceType;

namespace {

std::string LeaderOf(const MenPaiInfo& sect, const MenpaiData& row) {
  const auto leader = sect.membersDic.find(sect.zhangmen);
  // The member found under zhangmen must also hold the office of head. Otherwise, as when
  // membersDic is empty, the founder's name from the table stands in.
  const bool isThere = leader != sect.membersDic.end() && leader->second->type == Post::head;
  return isThere ? leader->second->name : row.zushi;
}

std::string StandingIn(const MenPaiInfo& sect) {
  if (!IsOwnSect(sect)) return "未加入门派\n信息暂无";
  const MenpaiJobData* post = OwnPost();
  return fmt::format("我的职位：{}\n我的威望：{}\n我的贡献：{}", post ? post->name : "",
                     Player().menpaiWeiwang, Player().menpaiGongxian);
}

}  // namespace

// The members are initialized in the order of their declaration, so row must stay before
// leaderName, and leaderName before leader. Callers first check with Find that the table has
// sect.id.
SectFacts::SectFacts(const MenPaiInfo& sect)
    : row(Tables().menpaiData[sect.id]),
      leaderName(LeaderOf(sect, row)),
      leader("掌门-" + leaderName),
      description("门派简介：\n" + row.desc01),
      standing(StandingIn(sect)),
      writer(sect.writer.empty() ? "" : "执笔人:" + sect.writer) {
  const JindiData* ground = Tables().jindiData.Find(row.jindiId);
  origins = fmt::format("开派祖师：{}\n镇派法宝：{}\n镇派宝典：{}\n门派禁地：{}", row.zushi,
                        row.zhenpaifabao, row.zhenpaibaodian, ground ? ground->name : "无");
}

// Opens a sect's chronicle. If it has none, opens that of the sect 东寰剑派.
void ShowChronicle(const MenPaiInfo& sect) {
  const MenpaiData* row = Tables().menpaiData.Find(sect.id);
  if (!row) return;
  const bool hasChronicle = row->log != "0";
  LocalCacheData::PanduanMenpaiLogExist(hasChronicle ? row->log : "donghuanjianpai");
  // Must be set before Show, which reads it for the panel's title.
  LocalCacheData::menpaiTitleText = hasChronicle ? row->name : "东寰剑派";
  MenpanLogPanel::Instance().Show();
}

bool IsOwnSect(const MenPaiInfo& sect) {
  // Without the first test, a blank record with id 0 would match a player whose menpaiId is 0.
  return sect.id > 0 && sect.id == Player().menpaiId;
}

const MenpaiJobData* OwnPost() {
  return Tables().menpaiJobData.Find(Player().menpaiJobIndex);
}

// Lists resources in one line. The pattern "门派{}+{}" gives for example 门派灵石+20、门派粮食+5.
std::string InWords(const SectStores& stores, std::string_view pattern) {
  std::vector<std::string> parts;
  for (const auto& [type, amount] : stores) {
    const std::string name = ToolManager::GetMenpaiSourceTypeStr(CmdMenPaiSourceType(type));
    // The pattern is known only at run time, hence fmt::runtime. Its first placeholder gets the
    // name, its second the amount.
    parts.push_back(fmt::format(fmt::runtime(pattern), name, amount));
  }
  return fmt::format("{}", fmt::join(parts, "、"));
}

int64_t InStore(const MenPaiInfo& sect, CmdMenPaiSourceType type) {
  // Uses find, so that asking for a missing type adds no entry.
  const auto store = sect.sourceDic.find(type);
  return store == sect.sourceDic.end() ? 0 : store->second->value;
}
