#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/enhancement.h"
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

enum Pairs { HelpsToday = Paired::todayKeZhanTimes, BetsToday = Paired::todaySuanGuaTimes };

void CheckLimit(const Visit& visit, int32_t timesToday, int32_t limit, int32_t times) {
  if (visit.ValueOf(timesToday) + times > GameParamNumber(limit))
    throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
}

// --- Cutting stones, which may contain something valuable ---

// Returns how many times its price the player gets for a stone: mostly less than he has paid.
float DrawValue(Dice& dice) {
  constexpr std::pair<int, float> values[] = {
      {820, 0.5f}, {970, 2}, {995, 5}, {999, 10}, {1000, 100}};  // each up to this number
  const int number = dice.Draw(0, 1000);
  return std::ranges::find_if(values, [=](const auto& value) { return number < value.first; })
      ->second;
}

// Returns how many stones of this price the player wants to have cut. Refuses if he can't.
int32_t StonesToCut(const Visit& visit, const TosDuShi& ask, int64_t price) {
  const int32_t cutToday = visit.player.props->LeftDushiTimes;  // in spite of its name
  const int32_t left = GameParamNumber(Parameter::AppraisalsADay) - cutToday;
  const int64_t affordable = visit.player.props->Coin / price;
  const bool wantsAll = ask.type == VQDuShiKeZhan_TenTimes;  // in spite of its name
  const int32_t count = wantsAll ? int32_t(std::min<int64_t>(left, affordable)) : ask.times;
  if (left < 1 || count > left) throw Refusal{RET_OTHER5_DUSHITIMESLIMIT};
  if (count < 1 || count > affordable) throw Refusal{RET_GOLD_NOT_ENOUGH};
  return count;
}

// The player buys stones and has them cut. Each is worth a random multiple of its price, and three
// of ten also contain gems. There are three grades of stones, and each contains other gems.
void CutStones(Visit& visit, const TosDuShi& ask, TocDuShi& reply) {
  if (ask.index < 1 || ask.index > std::ssize(stoneGrades)) throw Refusal{RET_FAIL};
  const StoneGrade& grade = stoneGrades[ask.index - 1];
  if (visit.MainCharacter().mainData->lv < grade.level) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  const int64_t price = grade.coins;
  const int32_t count = StonesToCut(visit, ask, price);
  visit.Pay(VQPROPTYPE_MONEY, price * count);
  Dice& dice = visit.server.dice;
  constexpr int32_t mostGems = 3;  // in one stone
  int32_t gems = 0;
  for (int32_t i = 0; i < count; ++i) {
    const float value = DrawValue(dice);
    reply.results.push_back(value);
    reply.coin += int64_t(float(price) * value);
    if (dice.CheckRate(3, 10)) gems += dice.Draw(1, mostGems + 1);
  }
  visit.Gain(VQPROPTYPE_MONEY, reply.coin);
  const int32_t gemOfGrade = Goods::lowStone + ask.index - 1;  // their ids are consecutive
  if (gems) reply.items = {{.id = gemOfGrade, .count = gems}};
  visit.Give(reply.items);
  visit.player.props->LeftDushiTimes += count;  // in spite of its name, the stones cut today
  visit.PushProps({VQPROPTYPE_DUSHITIMES});
}

// Uses a ticket that lets the player cut stones again today.
void UseTicket(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  int32_t& cutToday = visit.player.props->LeftDushiTimes;
  if (!cutToday) throw Refusal{RET_FAIL};
  visit.TakeFrom(ask.index);
  cutToday = 0;
  visit.PushProps({VQPROPTYPE_DUSHITIMES});
}

// --- The inn ---

struct Inn : wire::Message {
  std::vector<KeZhanInfoData> heroes;
  static const wire::Schema schema;
};
MESSAGE(Inn, REP(1, heroes));

constexpr int32_t firstGuest = 102, lastGuest = 113;  // heroes

KeZhanInfoData& DrawGuest(Dice& dice, std::vector<KeZhanInfoData>& heroes) {
  KeZhanInfoData* hero;
  do hero = &heroes[size_t(dice.Draw(0, int(heroes.size())))];
  while (hero->id == neverAtInn);
  return *hero;
}

// Returns what a hero gives the player who has helped him: his soul, or several other items.
ItemInfo DrawThanks(Dice& dice, int32_t hero) {
  const int32_t soul = 30'000 + hero;
  const int32_t gifts[] = {
      soul, soul, Goods::dragonBlood, Goods::lowStone, Goods::lowStone + 1, Goods::evolutionPill};
  const int32_t gift = gifts[dice.Draw(0, int(std::size(gifts)))];
  return {.id = gift, .count = gift == soul ? 1 : dice.Draw(2, 8)};
}

// The player helps one guest of the inn, or several in a row. Sometimes one of them joins him.
void HelpGuests(Visit& visit, const TosKeZhan& ask, TocKeZhan& reply) {
  const bool isSingle = ask.type == VQDuShiKeZhan_OneTimes;
  const int32_t times = isSingle ? 1 : helpsInARow;
  CheckLimit(visit, HelpsToday, Parameter::HelpsADay, times);
  int32_t& freeHelps = visit.player.props->KezhanFreeTimes;
  if (isSingle && freeHelps > 0) {
    --freeHelps;
    visit.PushProps({VQPROPTYPE_KEZHANFREETIMES});
  } else {
    visit.Take(Goods::spiritTicket, ticketsForHelp * times);
  }
  for (int32_t i = 0; i < times; ++i) {
    KeZhanInfoData& hero = DrawGuest(visit.server.dice, visit.player.Of<Inn>().heroes);
    ++hero.times;
    reply.datas.push_back(hero);
    reply.items.push_back(DrawThanks(visit.server.dice, hero.id));
    const bool wantsToJoin = visit.server.dice.CheckRate(1, 50);
    if (wantsToJoin && Join(visit, hero.id)) reply.charItems.push_back({.id = hero.id, .count = 1});
  }
  visit.Push(TocUpdateKeZhanInfo{.infos = reply.datas});
  visit.AddToValue(HelpsToday, times);
  CountToward(visit, Title::drinker, times);
  visit.Give(reply.items);
}

// --- Fortunes ---

// The player usually gets one random item. If all have the weight `whole`, he gets all of them.
std::vector<ItemInfo> PrizeOf(Dice& dice, const SuanguaData& row) {
  constexpr int32_t whole = 10'000;
  const bool areAllCertain = std::ranges::count(row.weightArr, whole) == std::ssize(row.weightArr);
  const int32_t drawn = areAllCertain ? 0 : dice.RandomFromWeight(row.idArray, row.weightArr);
  std::vector<ItemInfo> prize;
  for (const auto& [item, count] : Counted(row.idArray, row.numArray))
    if (areAllCertain || item == drawn) prize.push_back({.id = item, .count = count});
  return prize;
}

// The player bets on one of the eight trigrams, once or several times in a row.
void Bet(Visit& visit, const TosSuanGua& ask, TocSuanGua& reply) {
  const int32_t trigram = ask.index;
  if (trigram < 1 || trigram > Fortune::trigrams ||
      (ask.count != 1 && ask.count != Fortune::inARow))
    throw Refusal{RET_FAIL};
  CheckLimit(visit, BetsToday, Parameter::DrawsADay, ask.count);
  // The id of a row is the sum of a result and the trigram. All results have the same price.
  const auto& rows = visit.server.tables.suanguaData;
  const auto rowOf = [&](Fortune::Result result) -> auto& {
    return rows[result + trigram];
  };
  const SuanguaData& price = rowOf(Fortune::Missed);
  visit.Take(price.costID, price.costNum * ask.count);
  visit.AddToValue(BetsToday, ask.count);
  for (int32_t i = 0; i < ask.count; ++i) {
    const int32_t drawn = visit.server.dice.Draw(1, Fortune::trigrams + 1);
    reply.randomNums.push_back(drawn);
    const SuanguaData& won = rowOf(Fortune::Of(trigram, drawn));
    for (const ItemInfo& item : PrizeOf(visit.server.dice, won)) reply.itemRewards.push_back(item);
  }
  visit.Give(reply.itemRewards);
  visit.Count(TaskManner::SuanGuaLeijiTimes, ask.count);
}

}  // namespace

// Registers the handlers of games of luck: cutting stones, helping guests of the inn, and bets.
void AnswerLuck(GameServer& server) {
  server.AtStart([](Player& player, Progress) {
    for (int32_t hero = firstGuest; hero <= lastGuest; ++hero)
      player.Of<Inn>().heroes.push_back({.id = hero});
  });
  server.AtNewDay([](Player& player) {
    player.SetValue(HelpsToday, 0);
    player.SetValue(BetsToday, 0);
    player.props->LeftDushiTimes = 0;  // in spite of its name, it counts the stones cut today
    player.props->KezhanFreeTimes = 3;
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateKeZhanInfo{.infos = visit.player.Of<Inn>().heroes});
    visit.PushProps({VQPROPTYPE_DUSHITIMES, VQPROPTYPE_KEZHANFREETIMES});
  });
  server.On(CutStones);
  server.On(&TosUsePackageItem::configID, Goods::appraisalTicket, UseTicket);
  server.On(HelpGuests);
  server.On(&TosSuanGua::specialType, DrawOf::Fortunes, Bet);
}
