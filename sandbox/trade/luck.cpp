#include <array>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "config/taskrows.h"
#include "player/gameparam.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/appraisals.h"
#include "rules/fortunes.h"
#include "rules/goods.h"
#include "rules/inn.h"
#include "rules/parameters.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/pairs.h"
#include "sandbox/partners/partners.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs { HelpsToday = Paired::todayKeZhanTimes, CastsToday = Paired::todaySuanGuaTimes };
void CountToday(Visit& visit, int32_t pair, int32_t limitID, int32_t times) {
  if (visit.Pair(pair) + times > GameParamNumber(limitID)) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  visit.AddToPair(pair, times);
}

// --- Cutting stones, which may contain something valuable ---

void CutStones(Visit& visit, const TosDuShi& ask, TocDuShi& reply) {
  if (ask.index < 1 || ask.index > std::ssize(stoneGrades)) throw Refusal{RET_FAIL};
  const StoneGrade& grade = stoneGrades[ask.index - 1];
  if (visit.Character(1).mainData->lv < grade.level) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  const int64_t price = grade.coins;
  ActorProps& props = *visit.player.props;
  const int32_t left = GameParamNumber(Parameter::AppraisalsADay) - props.LeftDushiTimes;
  int32_t times = ask.times;
  if (ask.type == VQDuShiKeZhan_TenTimes)  // as many as are left and he can pay for
    times = int32_t(std::min<int64_t>(left, props.Coin / price));
  if (left < 1 || times > left) throw Refusal{RET_OTHER5_DUSHITIMESLIMIT};
  if (times < 1) throw Refusal{RET_GOLD_NOT_ENOUGH};
  visit.Pay(VQPROPTYPE_MONEY, price * times);
  constexpr std::pair<int, float> outcomes[] = {
      {820, 0.5f}, {970, 2}, {995, 5}, {999, 10}, {1000, 100}};
  int32_t gems = 0;
  for (int32_t i = 0; i < times; ++i) {
    const int drawn = visit.server.dice.Draw(0, 1000);
    for (const auto& [below, multiple] : outcomes)
      if (drawn < below) {
        reply.results.push_back(multiple);
        reply.coin += int64_t(float(price) * multiple);
        break;
      }
    if (visit.server.dice.CheckRate(3, 10)) gems += visit.server.dice.Draw(1, 4);
  }
  visit.Gain(VQPROPTYPE_MONEY, reply.coin);
  if (gems) reply.items = {{.id = Goods::lowStone + ask.index - 1, .count = gems}};
  visit.Give(reply.items);
  props.LeftDushiTimes += times;
  visit.PushProps({VQPROPTYPE_DUSHITIMES});
}

// --- The inn ---

struct Inn : wire::Message {
  std::vector<KeZhanInfoData> heroes;
  static const wire::Schema schema;
};
MESSAGE(Inn, REP(1, heroes));

KeZhanInfoData& AnyGuest(Dice& dice, std::vector<KeZhanInfoData>& heroes) {
  KeZhanInfoData* hero;
  do hero = &heroes[size_t(dice.Draw(0, int(heroes.size())))];
  while (hero->id == neverAtInn);
  return *hero;
}

void Help(Visit& visit, const TosKeZhan& ask, TocKeZhan& reply) {
  const bool isSingle = ask.type == VQDuShiKeZhan_OneTimes;
  const int32_t times = isSingle ? 1 : helpsInARow;
  ActorProps& props = *visit.player.props;
  const bool isFree = isSingle && props.KezhanFreeTimes > 0;
  if (visit.Pair(HelpsToday) + times > GameParamNumber(Parameter::HelpsADay))
    throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  if (!isFree) visit.Take(Goods::spiritTicket, ticketsForHelp * times);
  if (isFree) {
    --props.KezhanFreeTimes;
    visit.PushProps({VQPROPTYPE_KEZHANFREETIMES});
  }
  TocUpdateKeZhanInfo helped;
  std::vector<KeZhanInfoData>& heroes = visit.player.Of<Inn>().heroes;
  for (int32_t i = 0; i < times; ++i) {
    KeZhanInfoData& hero = AnyGuest(visit.server.dice, heroes);
    ++hero.times;
    reply.datas.push_back(hero);
    helped.infos.push_back(hero);
    const int32_t soul = 30'000 + hero.id;
    const int32_t gifts[] = {
        soul, soul, Goods::dragonBlood, Goods::lowStone, Goods::lowStone + 1, Goods::evolutionPill};
    const int32_t gift = gifts[visit.server.dice.Draw(0, int(std::size(gifts)))];
    reply.items.push_back({.id = gift, .count = gift == soul ? 1 : visit.server.dice.Draw(2, 8)});
    if (visit.server.dice.CheckRate(1, 50) && Join(visit, hero.id))
      reply.charItems.push_back({.id = hero.id, .count = 1});
  }
  visit.Push(helped);
  CountToday(visit, HelpsToday, Parameter::HelpsADay, times);
  CountToward(visit, Title::drinker, times);
  visit.Give(reply.items);
}

// --- Fortunes ---

// The player usually gets one random item. If all items have the weight `whole`, he gets all of
// them.
std::vector<ItemInfo> PrizeOf(Dice& dice, const SuanguaData& row) {
  constexpr int32_t whole = 10'000;
  const bool isSure = std::ranges::count(row.weightArr, whole) == std::ssize(row.weightArr);
  const int32_t drawn = isSure ? 0 : dice.RandomFromWeight(row.idArray, row.weightArr);
  std::vector<ItemInfo> prize;
  for (const auto& [item, count] : Counted(row.idArray, row.numArray))
    if (isSure || item == drawn) prize.push_back({.id = item, .count = count});
  return prize;
}

void Cast(Visit& visit, const TosSuanGua& ask, TocSuanGua& reply) {
  if (ask.index < 1 || ask.index > Fortune::trigrams ||
      (ask.count != 1 && ask.count != Fortune::inARow))
    throw Refusal{RET_FAIL};
  const CsvManager& tables = visit.server.tables;
  const SuanguaData& price = tables.suanguaData[Fortune::Missed + ask.index];
  if (visit.Pair(CastsToday) + ask.count > GameParamNumber(Parameter::DrawsADay))
    throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  visit.Take(price.costID, price.costNum * ask.count);
  CountToday(visit, CastsToday, Parameter::DrawsADay, ask.count);
  for (int32_t i = 0; i < ask.count; ++i) {
    const int32_t drawn = visit.server.dice.Draw(1, Fortune::trigrams + 1);
    reply.randomNums.push_back(drawn);
    const SuanguaData& row = tables.suanguaData[Fortune::Of(ask.index, drawn) + ask.index];
    for (const ItemInfo& item : PrizeOf(visit.server.dice, row)) reply.itemRewards.push_back(item);
  }
  visit.Give(reply.itemRewards);
  visit.Count(TaskManner::SuanGuaLeijiTimes, ask.count);
}

}  // namespace

void AnswerLuck(GameServer& server) {
  server.AtStart([](Player& player, Progress) {
    for (int32_t hero = 102; hero <= 113; ++hero) player.Of<Inn>().heroes.push_back({.id = hero});
  });
  server.AtNewDay([](Player& player) {
    player.SetPair(HelpsToday, 0);
    player.SetPair(CastsToday, 0);
    player.props->LeftDushiTimes = 0;
    player.props->KezhanFreeTimes = 3;
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateKeZhanInfo{.infos = visit.player.Of<Inn>().heroes});
    visit.PushProps({VQPROPTYPE_DUSHITIMES, VQPROPTYPE_KEZHANFREETIMES});
  });
  server.On(CutStones);
  // LeftDushiTimes counts how often the player has bet on raw stones today, in spite of its name.
  // This ticket resets it, so that he can bet again.
  server.On(&TosUsePackageItem::configID, Goods::appraisalTicket,
            [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
              if (!visit.player.props->LeftDushiTimes) throw Refusal{RET_FAIL};
              visit.TakeFrom(ask.index);
              visit.player.props->LeftDushiTimes = 0;
              visit.PushProps({VQPROPTYPE_DUSHITIMES});
            });
  server.On(Help);
  server.On(&TosSuanGua::specialType, DrawOf::Fortunes, Cast);
}
