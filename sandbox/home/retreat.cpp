#include "rules/retreat.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "config/item.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/partner.h"
#include "rules/practice.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/pairs.h"
#include "sandbox/palace/palace.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Retreat : wire::Message {
  int32_t epiphanies{};  // how many the player has had today
  static const wire::Schema schema;
};
MESSAGE(Retreat, OPT(1, epiphanies));

enum Pairs { SpiritEnergy = Paired::dongfulingqivalue, CloneArt = Paired::fenshenshu };
constexpr int32_t bookOfClones = 152, second = 1;

int32_t EpiphaniesToday(const Player& player) {
  return epiphaniesADay + (GainsOf(player).epiphany > 0);
}

// Here, a queue holds only one thing that the player studies. With two queues he can study two
// things at the same time.
struct Queue {
  int32_t& id;
  bool& isLearning;
  int32_t &startTime, &addTime;

  void Begin(int32_t what, bool learns, time_t now) {
    id = what;
    isLearning = learns;
    startTime = int32_t(now);
    addTime = 0;
  }
};

Queue QueueOf(Visit& visit, int32_t index) {
  TocUpdateDongFuCanWuInfo& queues = visit.player.Of<TocUpdateDongFuCanWuInfo>();
  if (index < 0 || index > second || (index == second && visit.Pair(CloneArt) != 1))
    throw Refusal{RET_FAIL};
  return index == second
             ? Queue{queues.id02, queues.bIsLearn02, queues.startTime02, queues.addTime02}
             : Queue{queues.id, queues.bIsLearn, queues.startTime, queues.addTime};
}

Queue IdleQueue(Visit& visit, int32_t index) {
  const Queue queue = QueueOf(visit, index);
  if (queue.id) throw Refusal{RET_DONGFU_HADSTARTSHIWU};
  return queue;
}

Queue BusyQueue(Visit& visit, int32_t index) {
  const Queue queue = QueueOf(visit, index);
  if (!queue.id) throw Refusal{RET_FAIL};
  return queue;
}

int32_t SecondsIn(const Visit& visit, const Queue& queue) {
  return int32_t(visit.server.now()) + queue.addTime - queue.startTime;
}

// Returns whether the player is still studying. After `canwuHours` he has learned a new book, but
// he can practise a known book as long as he likes.
bool GoesOn(const Visit& visit, const Queue& queue) {
  const DongfuData* row = visit.server.tables.dongfuData.Find(queue.id);
  return row && !(queue.isLearning && SecondsIn(visit, queue) >= row->canwuHours * 3600);
}

void TellQueues(Visit& visit) {
  visit.Push(visit.player.Of<TocUpdateDongFuCanWuInfo>());
}

DongFuData& Known(Visit& visit, int32_t id) {
  return Find(visit.player.Of<TocUpdateDongFuActiveInfo>().infos, &DongFuData::id, id, RET_FAIL);
}

bool Owns(const Player& player, int32_t item) {
  return std::ranges::any_of(player.bags->Items,
                             [=](const auto& stack) { return stack.configID == item; });
}

// Teaches the player a book after enough hours of study. The book is used up.
void Learn(Visit& visit, const DongfuData& row, int32_t seconds, TocDongFuFinish& reply) {
  if (seconds < row.canwuHours * 3600) return;
  if (!Owns(visit.player, row.inventoryid)) {
    reply.errCode = RET_DONGFU_HAVENOTITEM;
    return;
  }
  DongFuData& entry = Known(visit, row.id);
  if (entry.bActive) return;  // a scroll has taught him the same in the meantime
  visit.Take(row.inventoryid);
  entry.bActive = true;
  visit.Push(TocUpdateDongFuActiveInfo{.infos = {entry}});
  if (row.id == bookOfClones) visit.SetPair(CloneArt, 1);
}

void Practise(Visit& visit, const DongfuData& row, double hours, TocDongFuFinish& reply) {
  ActorProps gains;
  const auto gain = [&](CmdPropType type, auto ActorProps::*field, double perHour) {
    const auto amount = int64_t(perHour * hours);
    if (amount < 1) return;
    gains.propTypes.push_back(type);
    gains.*field = static_cast<std::remove_reference_t<decltype(gains.*field)>>(amount);
    visit.Gain(type, amount);
  };
  const int32_t level = visit.player.chars.at(0).mainData->lv;
  const int32_t realm = visit.player.props->JingjieLevel;
  gain(VQPROPTYPE_DIAMOND, &ActorProps::Diamond, row.lingshi);
  gain(VQPROPTYPE_XIUWEI, &ActorProps::JingjieCurrentXiuwei,
       RetreatCultivation(row.xiuwei, realm, RootOf(visit.server.tables, visit.player),
                          PracticeBonus(visit.player)));
  gain(VQPROPTYPE_EXP, &ActorProps::Exp, double(RetreatInsight(row.yueli, realm)));
  gain(VQPROPTYPE_MONEY, &ActorProps::Coin,
       RetreatCoins(row.coin, level, visit.player.props->QishuyinshiPro));
  gain(VQPROPTYPE_WENCAIVALUE, &ActorProps::WencaiValue, row.wencai);
  if (!gains.propTypes.empty()) reply.props = gains;

  const std::pair<int32_t, double> pills[] = {
      {1102, row.xiuyuandan},
      {1104, row.ningpodan},
      {1105, row.xianlingdan},
      {25, row.chengzhangdan},
      {1111, row.jiuzhuanjindan > 0 ? 1 / row.jiuzhuanjindan : 0},
      {415, row.butiandan > 0 ? 1 / row.butiandan : 0}};
  for (const auto& [id, perHour] : pills)
    if (const int32_t count = int32_t(perHour * hours); count > 0)
      reply.itemRewards.push_back({.id = id, .count = count});
  visit.Give(reply.itemRewards);
}

void Study(Visit& visit, const TosDongFuLearn& ask, TocDongFuLearn&) {
  const DongfuData& row = visit.server.tables.dongfuData[ask.id];
  if (Known(visit, ask.id).bActive || !Owns(visit.player, row.inventoryid))
    throw Refusal{RET_DONGFU_HAVENOTITEM};
  const TocUpdateDongFuCanWuInfo& queues = visit.player.Of<TocUpdateDongFuCanWuInfo>();
  if (queues.id == ask.id || queues.id02 == ask.id) throw Refusal{RET_DONGFU_HADSTARTSHIWU};
  IdleQueue(visit, ask.duilieID).Begin(ask.id, true, visit.server.now());
  TellQueues(visit);
}

void BeginPractice(Visit& visit, const TosDongFuCanWu& ask, TocDongFuCanWu&) {
  const DongfuData& row = visit.server.tables.dongfuData[ask.id];
  if (!Known(visit, ask.id).bActive || visit.player.props->JingjieCurrentXiuwei < row.costxiuwei)
    throw Refusal{RET_FAIL};
  IdleQueue(visit, ask.duilieID).Begin(ask.id, false, visit.server.now());
  TellQueues(visit);
}

void Hasten(Visit& visit, const TosDongFuQuick& ask, TocDongFuQuick&) {
  Queue queue = BusyQueue(visit, ask.duilieID);
  if (!GoesOn(visit, queue)) throw Refusal{RET_FAIL};
  int32_t& times = visit.player.props->RumengTimes;
  visit.Pay(VQPROPTYPE_DIAMOND, DreamPrice(times));
  ++times;
  queue.addTime += hoursOfDream * 3600;
  visit.PushProps({VQPROPTYPE_RUMENGTIMES});
  TellQueues(visit);
}

void Dream(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  const bool isFirst = GoesOn(visit, QueueOf(visit, 0));
  Queue queue = BusyQueue(visit, isFirst ? 0 : second);
  if (!GoesOn(visit, queue)) throw Refusal{RET_FAIL};
  queue.addTime += visit.TakeFrom(ask.index).values.at(0);
  TellQueues(visit);
}

// The player stops studying. The reply contains what he studied and for how long, because the
// client has already deleted this.
void Finish(Visit& visit, const TosDongFuFinish& ask, TocDongFuFinish& reply) {
  Queue queue = BusyQueue(visit, ask.duilieID);
  const DongfuData& row = visit.server.tables.dongfuData[queue.id];
  const int32_t seconds = SecondsIn(visit, queue);
  reply.finishInfo = TocUpdateDongFuCanWuInfo{.id = queue.id,
                                              .bIsLearn = queue.isLearning,
                                              .startTime = queue.startTime,
                                              .addTime = queue.addTime,
                                              .startTime02 = int32_t(visit.server.now())};
  if (queue.isLearning)
    Learn(visit, row, seconds, reply);
  else
    Practise(visit, row, seconds / 3600.0, reply);
  queue.Begin(0, false, 0);
  TellQueues(visit);
}

void SeekEpiphany(Visit& visit, const TosDongfuDunWu&, TocDongfuDunWu& reply) {
  constexpr int32_t enoughForToday = 1356;
  int32_t& today = visit.player.Of<Retreat>().epiphanies;
  TocUpdateDongFuCanWuInfo& queues = visit.player.Of<TocUpdateDongFuCanWuInfo>();
  const bool goesOn = GoesOn(visit, QueueOf(visit, 0)) ||
                      (visit.Pair(CloneArt) == 1 && GoesOn(visit, QueueOf(visit, second)));
  if (visit.Pair(SpiritEnergy) < epiphanyPrice || !goesOn) throw Refusal{RET_FAIL};
  const int32_t moreOften = GainsOf(visit.player).epiphany;
  if (today >= EpiphaniesToday(visit.player)) throw Refusal{enoughForToday};
  visit.AddToPair(SpiritEnergy, -epiphanyPrice);
  const int chance = visit.server.dice.Draw(0, 100);
  reply.result = chance < 40 - moreOften ? Epiphany::Nothing
                 : chance < 90           ? Epiphany::Progress
                                         : Epiphany::GreatProgress;
  if (reply.result == Epiphany::Nothing) return;
  ++today;
  CountToward(visit, Title::enlightened);
  // The player may study two books at the same time. The request names neither of them, so he makes
  // progress in both.
  const int32_t gained =
      (reply.result == Epiphany::Progress ? hoursOfEpiphany : hoursOfGreatEpiphany) * 3600;
  if (queues.id) queues.addTime += gained;
  if (queues.id02) queues.addTime02 += gained;
  TellQueues(visit);
}

// Both a scroll and a book teach the player how to make a clone of himself. If he has used the
// scroll, this function marks the book as learned, too.
void LearnFromScroll(Visit& visit) {
  if (visit.Pair(CloneArt) != 1) return;
  DongFuData& book = Known(visit, bookOfClones);
  if (std::exchange(book.bActive, true)) return;
  visit.Push(TocUpdateDongFuActiveInfo{.infos = {book}});
}

}  // namespace

void AnswerRetreat(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&tables](Player& player, Progress progress) {
    // Every player knows the poems (yinshi) without studying them.
    for (const auto [id, row] : tables.dongfuData)
      player.Of<TocUpdateDongFuActiveInfo>().infos.push_back(
          {.id = id,
           .bActive = row->type == DongfuType::Yinshi ||
                      (progress == Progress::Middle && row->quality <= 3) ||
                      progress > Progress::Middle});
    player.SetPair(SpiritEnergy, progress == Progress::Beginner ? 5 : 30);
    player.SetPair(CloneArt, progress > Progress::Middle);
  });
  server.AtNewDay([](Player& player) {
    player.Of<Retreat>().epiphanies = 0;
    player.SetPair(SpiritEnergy,
                   std::max(player.Pair(SpiritEnergy), epiphanyPrice * EpiphaniesToday(player)));
    player.props->RumengTimes = 0;
  });
  server.AtLogin([](Visit& visit) {
    visit.PushProps({VQPROPTYPE_RUMENGTIMES});
    visit.Push(visit.player.Of<TocUpdateDongFuActiveInfo>());
    TellQueues(visit);
  });

  server.AfterAnswers(LearnFromScroll);

  server.On(Study);
  server.On(BeginPractice);
  server.On(Hasten);
  const auto isDream = [&tables](const TosUsePackageItem& ask) {
    const Inventory* kind = tables.inventory.Find(ask.configID);
    return kind && std::ranges::count(kind->infoTypes, InfoType::RuMengCard) > 0;
  };
  server.On(isDream, true, Dream);
  server.On(Finish);
  server.On(SeekEpiphany);
}
