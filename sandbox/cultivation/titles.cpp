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
#include "protocol/describe.h"
#include "protocol/welfare.h"
#include "rules/posts.h"
#include "rules/realms.h"
#include "rules/sects.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/map/castles.h"
#include "sandbox/realm/tribulation.h"

using namespace GameServerMessage;

namespace {

// Some titles are steps of a series. A player gets only the bonus of the best title in each series.
enum Series { None, Road, NewYear };
Series SeriesOf(int32_t title) {
  if (Title::roadBegins <= title && title <= Title::endOfTheRoad) return Road;
  return Title::safeYears <= title && title <= Title::happyYears ? NewYear : None;
}

// A player gets this title after doing something `howOften` times. If `what` is missing, the server
// doesn't count this by itself, so the request handler must call CountToward.
struct Deed {
  int32_t title;
  std::optional<TaskManner> what;
  int64_t howOften;
  int32_t secondsUntilAward = 0;  // in which the player watches whether he succeeds
};
constexpr Deed deeds[] = {{Title::beginner, TaskManner::KillMonsterNum, 1},
                          {Title::ragpicker, TaskManner::Ronglian, 100},
                          {Title::smithsBoy, TaskManner::Cuilian, 50},
                          {Title::herbBoy, {}, 100},
                          {Title::veteran, TaskManner::CombatIDBeat, 1000},
                          {Title::thunderSurvivor, TaskManner::DuGuoTianJie, 1, thunderLasts},
                          {Title::masterOfFire, {}, 100'000},
                          {Title::doubleJoy, {}, 100},
                          {Title::swiftHunter, TaskManner::TiaozhanSelfBossTimes, 100},
                          {Title::profiteer, {}, 10'000},
                          {Title::sweetTalker, {}, 100},
                          {Title::goldMaker, {}, 100},
                          {Title::goodEyeForBulls, {}, 5},
                          {Title::pedlar, {}, 100},
                          {Title::enlightened, {}, 10},
                          {Title::heardByHeaven, {}, 7},
                          {Title::strongArm, {}, 300},
                          {Title::fullOfVigour, {}, 30},
                          {Title::roadBegins, TaskManner::Qiandao, 30},
                          {Title::onTheRoad, TaskManner::Qiandao, 90},
                          {Title::farDownTheRoad, TaskManner::Qiandao, 180},
                          {Title::endOfTheRoad, TaskManner::Qiandao, 365},
                          {Title::luckyCarp, {}, 10},
                          {Title::safeYears, {}, 10},
                          {Title::richYears, {}, 30},
                          {Title::happyYears, {}, 60},
                          {Title::swordAndZither, {}, 100},
                          {Title::drinker, {}, 10}};

// A title for coming far enough in the game, such as becoming an immortal.
struct Stage {
  int32_t title;
  bool (*isReached)(const ActorProps& props);
};
constexpr int32_t lastChapter = 1028, behindHeavensGate = 1031;
bool HasAscended(const ActorProps& props) {
  return props.JingjieLevel > lastMortalRealm;
}
constexpr Stage stages[] = {
    {Title::beginner, [](const ActorProps& props) { return props.MaxMapID > 1001; }},
    {Title::bambooPupil, [](const ActorProps& props) { return props.MaxMapID > 1001; }},
    {Title::storyteller, [](const ActorProps& props) { return props.DramaId > lastChapter; }},
    {Title::richest, [](const ActorProps& props) { return props.Coin >= 1'000'000; }},
    {Title::goldenCore, [](const ActorProps& props) { return props.JingjieLevel >= 19; }},
    {Title::nascentSoul,
     [](const ActorProps& props) { return props.JingjieLevel >= GreatRealm::infantSoul; }},
    {Title::thunderSurvivor, HasAscended},
    {Title::banishedImmortal, HasAscended},
    {Title::headOfSect, [](const ActorProps& props) { return props.MenpaiJobIndex == Post::head; }},
    {Title::elderOfSect,
     [](const ActorProps& props) {
       return props.MenpaiJobIndex == Post::elder || props.MenpaiJobIndex == Post::highElder;
     }},
    {Title::hiddenHeir, [](const ActorProps& props) { return props.MenpaiId >= firstHiddenSect; }},
    {Title::famousMaster, [](const ActorProps& props) { return props.TaoLiValue >= 10; }},
    {Title::wanderer, [](const ActorProps& props) { return props.MaxMapID >= behindHeavensGate; }}};

struct Deeds : wire::Message {
  std::vector<ItemInfo> counted;  // a title's id, and how often he has done what earns it
  static const wire::Schema schema;
};
MESSAGE(Deeds, REP(1, counted));

// Takes titles from the player that he may keep only for a limited time.
void EndTitles(Visit& visit) {
  auto& titles = visit.player.Of<TocUpdataChengHaoData>();
  for (DressInfo& owned : titles.infos) {
    const ChenghaoData* row = visit.server.tables.chenghaoData.Find(owned.id);
    const bool isLimited = row && row->lastTime > 0;  // in seconds
    if (!owned.bActive || !isLimited || visit.server.now() < owned.activeTime + row->lastTime)
      continue;
    owned.bActive = owned.bDress = false;
    visit.Push(titles);
    visit.Push(TocChengHaoOp{.id = owned.id, .opType = VQDRESSOPTYPE_UNACTIVE, .bSuccess = true});
    visit.PushStats(visit.MainCharacter());  // titles strengthen him
  }
}

}  // namespace

bool HasTitle(const Player& player, int32_t id) {
  const auto& titles = player.Of<TocUpdataChengHaoData>().infos;
  return std::ranges::any_of(
      titles, [id](const DressInfo& owned) { return owned.id == id && owned.bActive; });
}

// Gives the player a title, if he doesn't have it.
void Award(Visit& visit, int32_t id) {
  if (HasTitle(visit.player, id)) return;
  auto& titles = visit.player.Of<TocUpdataChengHaoData>();
  // If he had this title before and it has ended, the new one replaces it.
  std::erase_if(titles.infos, [id](const DressInfo& over) { return over.id == id; });
  titles.infos.push_back({.id = id, .bActive = true, .activeTime = int32_t(visit.server.now())});
  // When this title ends, he must earn it anew.
  std::erase_if(visit.player.Of<Deeds>().counted,
                [id](const ItemInfo& counted) { return counted.id == id; });
  visit.Push(titles);
  visit.Push(TocChengHaoOp{.id = id, .opType = VQDRESSOPTYPE_ACTIVE, .bSuccess = true});
  visit.PushStats(visit.MainCharacter());  // titles strengthen him
  if (id != Title::hiddenHeir) return;
  visit.player.props->KuaiSuBossTeQuan = 1;  // he can speed up the fights against his own bosses
  visit.PushProps({VQPROPTYPE_KUAISUBOSSTEQUAN});
}

static void Add(TitleGains& sum, const TitleGains& gains) {
  for (int32_t TitleGains::*gain :
       {&TitleGains::exp, &TitleGains::coins, &TitleGains::xiuwei, &TitleGains::attributes,
        &TitleGains::spoils, &TitleGains::quiz, &TitleGains::practice, &TitleGains::alchemy,
        &TitleGains::epiphany, &TitleGains::redGear, &TitleGains::specialGear,
        &TitleGains::affection, &TitleGains::luck, &TitleGains::sale})
    sum.*gain += gains.*gain;
}

// Returns the sum of the bonuses of the player's titles. Only the best one of each series counts.
TitleGains GainsOf(const Player& player) {
  TitleGains sum;
  std::map<Series, int32_t> best;  // the ids of titles rise within a series
  for (const DressInfo& owned : player.Of<TocUpdataChengHaoData>().infos) {
    if (!owned.bActive) continue;
    if (const Series series = SeriesOf(owned.id))
      best[series] = std::max(best[series], owned.id);
    else
      Add(sum, GainsOf(owned.id));
  }
  for (const auto& [series, title] : best) {
    const TitleGains gains = GainsOf(title);
    Add(sum, gains);
    // In the immortal world, titles of this series bring twice as much cultivation.
    if (series == Road && IsInImmortalWorld(player)) sum.xiuwei += gains.xiuwei;
  }
  return sum;
}

// Adds the attributes of the player's titles to `stats`, and the skills of those that he wears.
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

// Increases `stats` by the percentages that titles bring. Call this after adding other bonuses.
void RaiseByTitles(const Player& player, BattleProperty& stats) {
  using enum BattleInfoType;
  const TitleGains gains = GainsOf(player);
  const float share = float(gains.attributes) / 100;
  for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
    stats.ChangeCharacterPro(type, int(share * stats.GetCharacterProValue(type)));
  stats._lucky *= 1 + float(gains.luck) / 100;
}

// Brings the player closer to a title that is awarded for doing something many times. When he has
// survived a tribulation, the title comes later: he is still watching it, and doesn't know the end.
static void CountDeed(Visit& visit, const Deed& deed, int64_t howMuch) {
  if (HasTitle(visit.player, deed.title)) return;
  int32_t& count = FindOrAdd(visit.player.Of<Deeds>().counted, &ItemInfo::id, deed.title).count;
  count = int32_t(std::min(count + howMuch, deed.howOften));
  if (count < deed.howOften) return;
  if (deed.secondsUntilAward == 0) return Award(visit, deed.title);
  visit.Later([id = deed.title](Visit& his) { Award(his, id); }, deed.secondsUntilAward);
}

void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch) {
  for (const Deed& deed : deeds)
    if (deed.what == what) CountDeed(visit, deed, howMuch);
}

void CountToward(Visit& visit, int32_t title, int64_t howMuch) {
  CountDeed(visit, *std::ranges::find(deeds, title, &Deed::title), howMuch);
}

int64_t PaidFor(Visit& visit, const Inventory& sold, int32_t count) {
  const int64_t price = int64_t{sold.salePrice} * count;
  if (sold.InventoryType != InventoryType::Equip) return price;
  const int32_t percent = 100 + GainsOf(visit.player).sale;
  CountToward(visit, Title::profiteer, count);
  return price * percent / 100;
}

// Raises the player's rank of chivalry (xiayi) when he has enough points for it.
static void RaiseChivalry(Visit& visit) {
  const auto& ranks = visit.server.tables.xiayiData;
  ActorProps& props = *visit.player.props;
  const int32_t before = props.XiayiLv;
  props.XiayiLv = std::max(before, 1);
  while (ranks.Find(props.XiayiLv + 1) && props.XiayiValue >= ranks[props.XiayiLv].expMax)
    ++props.XiayiLv;
  if (props.XiayiLv != before) visit.PushProps({VQPROPTYPE_XIAYILEVEL});
}

static void AwardStages(Visit& visit) {
  for (const Stage& stage : stages)
    if (stage.isReached(*visit.player.props)) Award(visit, stage.title);
  if (visit.ValueOf(greatestLuck) >= 50) Award(visit, Title::luckyStar);
}

static void AwardNightWalker(Visit& visit) {
  const int hour = DateTime::InChina(visit.server.now()).hour;
  if (hour == 23 || hour == 0) Award(visit, Title::nightWalker);
}

// Awards titles that CountDeed has delayed, if the player left the game in the meantime.
static void AwardOverdue(Visit& visit) {
  const std::vector<ItemInfo> counted = visit.player.Of<Deeds>().counted;
  for (const Deed& deed : deeds)
    for (const ItemInfo& done : counted)
      if (done.id == deed.title && done.count == deed.howOften) Award(visit, deed.title);
}

// Registers all that the server does about titles.
void AnswerTitles(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) {
    // A new player gets these titles silently. AwardStages, which runs later, announces each one.
    for (const Stage& stage : stages)
      if (stage.isReached(*player.props) && !HasTitle(player, stage.title))
        player.Of<TocUpdataChengHaoData>().infos.push_back(
            {.id = stage.title, .bActive = true, .activeTime = int32_t(server.now())});
  });
  server.AtLogin(EndTitles);
  server.AtLogin(AwardStages);
  // Tells each player whether he may speed up the fights against his own bosses, since the login
  // message doesn't. The title hiddenHeir gives him this right.
  server.AtLogin([](Visit& visit) { visit.PushProps({VQPROPTYPE_KUAISUBOSSTEQUAN}); });
  server.AtLogin(AwardNightWalker);
  server.AtLogin(AwardOverdue);
  server.AfterAnswers(EndTitles);
  server.AfterAnswers(RaiseChivalry);
  server.AfterAnswers(AwardStages);
}
