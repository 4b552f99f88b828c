#include "sandbox/cultivation/titles.h"

#include <map>
#include <optional>

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "core/DateTime.h"
#include "player/records/BattleProperty.h"
#include "player/sales.h"
#include "protocol/castle.h"
#include "protocol/describe.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/map/castles.h"
#include "sandbox/realm/tribulation.h"

using namespace GameServerMessage;

namespace {

constexpr int32_t luckyStar = 1014, hiddenHeir = 1030, profiteer = 1033;

enum Series { None, Road, NewYear };

struct TitleRow {
  TitleGains gains;
  Series series = None;
};

const std::map<int32_t, TitleRow>& Rows() {
  static const std::map<int32_t, TitleRow> rows = {
      {1008, {{.coins = 5}}},
      {luckyStar, {{.luck = 5}}},
      {1016, {{.spoils = 20}}},
      {1015, {{.redGear = 5}}},
      {profiteer, {{.coins = 10}}},
      {1037, {{.affection = 3}}},
      {1043, {{.quiz = 10}}},
      {1048, {{.practice = 10}}},
      {1049, {{.coins = 5, .alchemy = 10}}},
      {1050, {{.spoils = 5}}},
      {1051, {{.coins = 8}}},
      {1052, {{.epiphany = 20}}},
      {1053, {{.xiuwei = 2}}},
      {1054, {{.specialGear = 1}}},
      {1067, {{.xiuwei = 1}}},
      {1068, {{.xiuwei = 2}}},
      {1069, {{.exp = 5, .coins = 5, .xiuwei = 1, .attributes = 2}, Road}},
      {1070, {{.exp = 10, .coins = 10, .xiuwei = 2, .attributes = 4}, Road}},
      {1071, {{.exp = 15, .coins = 15, .xiuwei = 3, .attributes = 6}, Road}},
      {1072, {{.exp = 20, .coins = 20, .xiuwei = 4, .attributes = 8}, Road}},
      {1074, {{.spoils = 5}}},
      {1075, {{.attributes = 2}, NewYear}},
      {1076, {{.attributes = 3}, NewYear}},
      {1077, {{.attributes = 5}, NewYear}},
      {1078, {{.exp = 5, .coins = 5, .xiuwei = 1}}},
      {1079, {{.exp = 10, .coins = 10, .xiuwei = 2}}},
      {1081, {{.exp = 10, .coins = 10}}}};
  return rows;
}

// --- Deeds ---

// What is done so often. No task asks for some of it: then whoever sees it calls CountToward.
struct Deed {
  int32_t title;
  std::optional<TaskManner> what;
  int64_t howOften;
  int32_t shownFor = 0;  // seconds until the player has seen how it ended
};
constexpr Deed deeds[] = {{1001, TaskManner::KillMonsterNum, 1},
                          {1003, TaskManner::Ronglian, 100},
                          {1004, TaskManner::Cuilian, 50},
                          {1007, {}, 100},
                          {1009, TaskManner::CombatIDBeat, 1000},
                          {1012, TaskManner::DuGuoTianJie, 1, thunderLasts},
                          {1015, {}, 100'000},
                          {1016, {}, 100},
                          {1028, TaskManner::TiaozhanSelfBossTimes, 100},
                          {profiteer, {}, 10'000},
                          {1037, {}, 100},
                          {1049, {}, 100},
                          {1050, {}, 5},
                          {1051, {}, 100},
                          {1052, {}, 10},
                          {1053, {}, 7},
                          {1067, {}, 300},
                          {1068, {}, 30},
                          {1069, TaskManner::Qiandao, 30},
                          {1070, TaskManner::Qiandao, 90},
                          {1071, TaskManner::Qiandao, 180},
                          {1072, TaskManner::Qiandao, 365},
                          {1074, {}, 10},
                          {1075, {}, 10},
                          {1076, {}, 30},
                          {1077, {}, 60},
                          {1121, {}, 100},
                          {1122, {}, 10}};

// How far he has come.
struct Stage {
  int32_t title;
  bool (*isReached)(const ActorProps& props);
};
constexpr int32_t lastChapter = 1028, behindHeavensGate = 1031, firstHiddenSect = 1030;
constexpr int32_t elder = 1401, highElder = 1502, head = 1601;  // posts of a sect
constexpr Stage stages[] = {
    {1001, [](const ActorProps& props) { return props.MaxMapID > 1001; }},
    {1002, [](const ActorProps& props) { return props.MaxMapID > 1001; }},
    {1005, [](const ActorProps& props) { return props.DramaId > lastChapter; }},
    {1008, [](const ActorProps& props) { return props.Coin >= 1'000'000; }},
    {1010, [](const ActorProps& props) { return props.JingjieLevel >= 19; }},
    {1011, [](const ActorProps& props) { return props.JingjieLevel >= 28; }},
    {1012, [](const ActorProps& props) { return props.JingjieLevel >= 73; }},
    {1013, [](const ActorProps& props) { return props.JingjieLevel >= 73; }},
    {1020, [](const ActorProps& props) { return props.MenpaiJobIndex == head; }},
    {1026,
     [](const ActorProps& props) {
       return props.MenpaiJobIndex == elder || props.MenpaiJobIndex == highElder;
     }},
    {hiddenHeir, [](const ActorProps& props) { return props.MenpaiId >= firstHiddenSect; }},
    {1036, [](const ActorProps& props) { return props.TaoLiValue >= 10; }},
    {1123, [](const ActorProps& props) { return props.MaxMapID >= behindHeavensGate; }}};

struct Deeds : wire::Message {
  std::vector<ItemInfo> counted;  // titles, and how often he did what they are for
  static const wire::Schema schema;
};
MESSAGE(Deeds, REP(1, counted));

// Some titles last for a while only, whether he looks at them or not.
void EndTitles(Visit& visit) {
  auto& titles = visit.player.Of<TocUpdataChengHaoData>();
  for (DressInfo& owned : titles.infos) {
    const ChenghaoData* row = visit.server.tables.chenghaoData.Find(owned.id);
    if (!owned.bActive || !row || row->lastTime < 1 ||
        visit.server.now() < owned.activeTime + row->lastTime)
      continue;
    owned.bActive = owned.bDress = false;
    visit.Push(titles);
    visit.Push(TocChengHaoOp{.id = owned.id, .opType = VQDRESSOPTYPE_UNACTIVE, .bSuccess = true});
    visit.PushStats(visit.Character(1));
  }
}

}  // namespace

bool HasTitle(const Player& player, int32_t id) {
  const auto& titles = player.Of<TocUpdataChengHaoData>().infos;
  return std::ranges::any_of(
      titles, [id](const DressInfo& owned) { return owned.id == id && owned.bActive; });
}

void Award(Visit& visit, int32_t id) {
  if (HasTitle(visit.player, id)) return;
  auto& titles = visit.player.Of<TocUpdataChengHaoData>();
  std::erase_if(titles.infos, [id](const DressInfo& over) { return over.id == id; });
  titles.infos.push_back({.id = id, .bActive = true, .activeTime = int32_t(visit.server.now())});
  std::erase_if(visit.player.Of<Deeds>().counted,
                [id](const ItemInfo& counted) { return counted.id == id; });
  visit.Push(titles);
  visit.Push(TocChengHaoOp{.id = id, .opType = VQDRESSOPTYPE_ACTIVE, .bSuccess = true});
  visit.PushStats(visit.Character(1));
  if (id != hiddenHeir) return;
  visit.player.props->KuaiSuBossTeQuan = 1;  // quick fights with bosses of his own
  visit.PushProps({VQPROPTYPE_KUAISUBOSSTEQUAN});
}

TitleGains GainsOf(const Player& player) {
  std::map<int32_t, const TitleRow*> counted;  // by their series, or else by themselves
  for (const DressInfo& owned : player.Of<TocUpdataChengHaoData>().infos) {
    const auto row = Rows().find(owned.id);
    if (!owned.bActive || row == Rows().end()) continue;
    const TitleRow*& best = counted[row->second.series ? row->second.series : owned.id];
    if (!best || best->gains.attributes < row->second.gains.attributes) best = &row->second;
  }
  TitleGains sum;
  for (const auto& [key, row] : counted) {
    const TitleGains& gains = row->gains;
    for (int32_t TitleGains::*gain :
         {&TitleGains::exp, &TitleGains::coins, &TitleGains::xiuwei, &TitleGains::attributes,
          &TitleGains::spoils, &TitleGains::quiz, &TitleGains::practice, &TitleGains::alchemy,
          &TitleGains::epiphany, &TitleGains::redGear, &TitleGains::specialGear,
          &TitleGains::affection, &TitleGains::luck})
      sum.*gain += gains.*gain;
    if (row->series == Road && IsAbove(player)) sum.xiuwei += gains.xiuwei;  // twice as much
  }
  return sum;
}

void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  for (const DressInfo& owned : player.Of<TocUpdataChengHaoData>().infos) {
    const ChenghaoData* title = tables.chenghaoData.Find(owned.id);
    if (!title || !owned.bActive) continue;
    for (size_t i = 0; i < title->proTypeArray.size() && i < title->proNumArray.size(); ++i)
      stats.ChangeCharacterPro(title->proTypeArray[i], title->proNumArray[i]);
    if (!owned.bDress) continue;
    for (const int32_t id : title->passiveSkillIDs)
      if (const PassiveSkillData* passive = tables.passiveSkillData.Find(id);
          passive && passive->skillType == SkillType::AddPro)
        stats.ChangeCharacterPro(passive->battleType, passive->value1);
  }
}

void RaiseByTitles(const Player& player, BattleProperty& stats) {
  using enum BattleInfoType;
  const TitleGains gains = GainsOf(player);
  const float share = float(gains.attributes) / 100;
  for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
    stats.ChangeCharacterPro(type, int(share * stats.GetCharacterProValue(type)));
  stats._lucky *= 1 + float(gains.luck) / 100;
}

static void CountUp(Visit& visit, const Deed& deed, int64_t howMuch) {
  if (HasTitle(visit.player, deed.title)) return;
  int32_t& count = FindOrAdd(visit.player.Of<Deeds>().counted, &ItemInfo::id, deed.title).count;
  count = int32_t(std::min(count + howMuch, deed.howOften));
  if (count < deed.howOften) return;
  const auto award = [id = deed.title](Visit& his) { Award(his, id); };
  deed.shownFor ? visit.Later(award, deed.shownFor) : award(visit);
}

void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch) {
  for (const Deed& deed : deeds)
    if (deed.what == what) CountUp(visit, deed, howMuch);
}

void CountToward(Visit& visit, int32_t title, int64_t howMuch) {
  CountUp(visit, *std::ranges::find(deeds, title, &Deed::title), howMuch);
}

int64_t PaidFor(Visit& visit, const Inventory& sold, int32_t count) {
  const int64_t price = int64_t{sold.salePrice} * count;
  if (sold.InventoryType != InventoryType::Equip) return price;
  int32_t percent = 100;
  for (const DressInfo& owned : visit.player.Of<TocUpdataChengHaoData>().infos)
    if (owned.bActive) percent += SaleGainOf(owned.id);
  CountToward(visit, profiteer, count);
  return price * percent / 100;
}

// Good deeds make a name for him, up to the last rank.
static void RaiseChivalry(Visit& visit) {
  const auto& ranks = visit.server.tables.xiayiData;
  ActorProps& props = *visit.player.props;
  const int32_t before = props.XiayiLv;
  props.XiayiLv = std::max(before, 1);
  while (ranks.Find(props.XiayiLv + 1) && props.XiayiValue >= ranks[props.XiayiLv].expMax)
    ++props.XiayiLv;
  if (props.XiayiLv != before) visit.PushProps({VQPROPTYPE_XIAYILEVEL});
}

void AnswerTitles(GameServer& server) {
  // Whoever has come so far already has them from the start.
  server.AtStart([&server](Player& player, Progress) {
    for (const Stage& stage : stages)
      if (stage.isReached(*player.props) && !HasTitle(player, stage.title))
        player.Of<TocUpdataChengHaoData>().infos.push_back(
            {.id = stage.title, .bActive = true, .activeTime = int32_t(server.now())});
  });
  server.AtLogin(EndTitles);
  server.AfterAnswers(EndTitles);
  server.AfterAnswers(RaiseChivalry);
  const auto awardStages = [](Visit& visit) {
    for (const Stage& stage : stages)
      if (stage.isReached(*visit.player.props)) Award(visit, stage.title);
    constexpr int32_t deepLuck = 50;
    if (visit.Pair(greatestLuck) >= deepLuck) Award(visit, luckyStar);
  };
  server.AtLogin(awardStages);
  server.AfterAnswers(awardStages);
  server.AtLogin([](Visit& visit) {
    visit.PushProps({VQPROPTYPE_KUAISUBOSSTEQUAN});
    constexpr int32_t nightWalker = 1006;
    const int hour = DateTime::InChina(visit.server.now()).hour;
    if (hour == 23 || hour == 0) Award(visit, nightWalker);
    // He may have left before it was given.
    const std::vector<ItemInfo> counted = visit.player.Of<Deeds>().counted;
    for (const Deed& deed : deeds)
      for (const ItemInfo& done : counted)
        if (done.id == deed.title && done.count == deed.howOften) Award(visit, deed.title);
  });
}
