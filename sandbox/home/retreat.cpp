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
#include "rules/goods.h"
#include "rules/practice.h"
#include "rules/quality.h"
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
constexpr int32_t bookOfClones = 152;
// A player who can make a clone of himself (CloneArt) can study two things at the same time.
constexpr int32_t ownQueue = 0, cloneQueue = 1;

int32_t EpiphaniesToday(const Player& player) {
  return epiphaniesADay + (GainsOf(player).epiphany > 0 ? 1 : 0);
}

bool HasClone(const Player& player) {
  return player.ValueOf(CloneArt) == 1;
}

// Refers to what the player or his clone studies (`id` is 0 for nothing). Changes are saved.
struct QueueRef {
  int32_t& id;
  bool& isLearning;
  int32_t &startTime, &addTime;

  void Begin(int32_t what, bool learns, time_t now) const {
    id = what;
    isLearning = learns;
    startTime = int32_t(now);
    addTime = 0;
  }
  void Clear() const { Begin(/*what=*/0, /*learns=*/false, /*now=*/0); }
};

QueueRef QueueOf(const Player& player, int32_t index) {
  TocUpdateDongFuCanWuInfo& queues = player.Of<TocUpdateDongFuCanWuInfo>();
  if (index == ownQueue) return {queues.id, queues.bIsLearn, queues.startTime, queues.addTime};
  if (index != cloneQueue || !HasClone(player)) throw Refusal{RET_FAIL};
  return {queues.id02, queues.bIsLearn02, queues.startTime02, queues.addTime02};
}

QueueRef IdleQueue(const Player& player, int32_t index) {
  const QueueRef queue = QueueOf(player, index);
  if (queue.id) throw Refusal{RET_DONGFU_HADSTARTSHIWU};
  return queue;
}
QueueRef BusyQueue(const Player& player, int32_t index) {
  const QueueRef queue = QueueOf(player, index);
  if (!queue.id) throw Refusal{RET_FAIL};
  return queue;
}

int32_t SecondsIn(const Visit& visit, const QueueRef& queue) {
  return int32_t(visit.server.now()) + queue.addTime - queue.startTime;
}

// Returns whether he is still studying. He learns a book in `canwuHours`, but practice never ends.
bool GoesOn(const Visit& visit, const QueueRef& queue) {
  const DongfuData* row = visit.server.tables.dongfuData.Find(queue.id);
  return row && (!queue.isLearning || SecondsIn(visit, queue) < row->canwuHours * 3600);
}

void TellQueues(Visit& visit) {
  visit.Push(visit.player.Of<TocUpdateDongFuCanWuInfo>());
}

DongFuData& Known(Visit& visit, int32_t id) {
  return Find(visit.player.Of<TocUpdateDongFuActiveInfo>().infos, &DongFuData::id, id, RET_FAIL);
}

bool Owns(const Player& player, int32_t item) {
  return std::ranges::count(player.bags->Items, item, &PackageItemInfo::configID) > 0;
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
  if (row.id == bookOfClones) visit.SetValue(CloneArt, 1);
}

// Gives the player money and experience for the hours in which he has practised.
void GainByPractice(Visit& visit, const DongfuData& row, double hours, TocDongFuFinish& reply) {
  ActorProps gains;
  const auto gain = [&](CmdPropType type, double perHour) {
    const auto amount = int64_t(perHour * hours);
    if (amount < 1) return int64_t{0};
    gains.propTypes.push_back(type);
    visit.Gain(type, amount);
    return amount;
  };
  const int32_t level = visit.player.chars.at(0).mainData->lv;
  const int32_t realm = visit.player.props->JingjieLevel;
  const LingGenData* root = RootOf(visit.server.tables, visit.player);
  gains.Diamond = int32_t(gain(VQPROPTYPE_DIAMOND, row.lingshi));
  gains.JingjieCurrentXiuwei = gain(
      VQPROPTYPE_XIUWEI, RetreatCultivation(row.xiuwei, realm, root, PracticeBonus(visit.player)));
  gains.Exp = gain(VQPROPTYPE_EXP, double(RetreatInsight(row.yueli, realm)));
  gains.Coin =
      gain(VQPROPTYPE_MONEY, RetreatCoins(row.coin, level, visit.player.props->QishuyinshiPro));
  gains.WencaiValue = int32_t(gain(VQPROPTYPE_WENCAIVALUE, row.wencai));
  if (!gains.propTypes.empty()) reply.props = gains;
}

// Gives the player the pills that he has made in these hours of practice.
void GivePills(Visit& visit, const DongfuData& row, double hours, TocDongFuFinish& reply) {
  constexpr int32_t peiYuanPill = 1102, lingXiPill = 1104, yangShenPill = 1105, rebirthPill = 1111;
  // For rare pills, the table has the hours per pill. For the others, it has the pills per hour.
  const auto perHour = [](float hoursPerPill) { return hoursPerPill > 0 ? 1 / hoursPerPill : 0; };
  const std::pair<int32_t, double> pills[] = {{peiYuanPill, row.xiuyuandan},
                                              {lingXiPill, row.ningpodan},
                                              {yangShenPill, row.xianlingdan},
                                              {Goods::evolutionPill, row.chengzhangdan},
                                              {rebirthPill, perHour(row.jiuzhuanjindan)},
                                              {Goods::skyPill, perHour(row.butiandan)}};
  for (const auto& [id, pillsPerHour] : pills)
    if (const int32_t count = int32_t(pillsPerHour * hours); count > 0)
      reply.itemRewards.push_back({.id = id, .count = count});
  visit.Give(reply.itemRewards);
}

void BeginStudy(Visit& visit, const TosDongFuLearn& ask, TocDongFuLearn&) {
  const DongfuData& row = visit.server.tables.dongfuData[ask.id];
  // Learning a book uses it up, so one that he already knows counts as missing, too.
  if (Known(visit, ask.id).bActive || !Owns(visit.player, row.inventoryid))
    throw Refusal{RET_DONGFU_HAVENOTITEM};
  const TocUpdateDongFuCanWuInfo& queues = visit.player.Of<TocUpdateDongFuCanWuInfo>();
  if (queues.id == ask.id || queues.id02 == ask.id) throw Refusal{RET_DONGFU_HADSTARTSHIWU};
  IdleQueue(visit.player, ask.duilieID).Begin(ask.id, /*learns=*/true, visit.server.now());
  TellQueues(visit);
}

void BeginPractice(Visit& visit, const TosDongFuCanWu& ask, TocDongFuCanWu&) {
  const DongfuData& row = visit.server.tables.dongfuData[ask.id];
  if (!Known(visit, ask.id).bActive || visit.player.props->JingjieCurrentXiuwei < row.costxiuwei)
    throw Refusal{RET_FAIL};
  IdleQueue(visit.player, ask.duilieID).Begin(ask.id, /*learns=*/false, visit.server.now());
  TellQueues(visit);
}

// The player pays for a dream, which counts as some hours of study.
void BuyDream(Visit& visit, const TosDongFuQuick& ask, TocDongFuQuick&) {
  const QueueRef queue = BusyQueue(visit.player, ask.duilieID);
  if (!GoesOn(visit, queue)) throw Refusal{RET_FAIL};
  int32_t& dreamsToday = visit.player.props->RumengTimes;
  visit.Pay(VQPROPTYPE_DIAMOND, DreamPrice(dreamsToday));
  ++dreamsToday;
  queue.addTime += hoursOfDream * 3600;
  visit.PushProps({VQPROPTYPE_RUMENGTIMES});
  TellQueues(visit);
}

// Uses an item that counts as hours of study: his own or, if he isn't studying, those of his clone.
void UseDreamCard(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  const bool isOwn = GoesOn(visit, QueueOf(visit.player, ownQueue));
  const QueueRef queue = BusyQueue(visit.player, isOwn ? ownQueue : cloneQueue);
  if (!GoesOn(visit, queue)) throw Refusal{RET_FAIL};
  queue.addTime += visit.TakeFrom(ask.index).values.at(0);
  TellQueues(visit);
}

// The player stops studying. The reply says what and how long, because the client has deleted this.
void StopStudying(Visit& visit, const TosDongFuFinish& ask, TocDongFuFinish& reply) {
  const QueueRef queue = BusyQueue(visit.player, ask.duilieID);
  const DongfuData& row = visit.server.tables.dongfuData[queue.id];
  const int32_t seconds = SecondsIn(visit, queue);
  reply.finishInfo = TocUpdateDongFuCanWuInfo{.id = queue.id,
                                              .bIsLearn = queue.isLearning,
                                              .startTime = queue.startTime,
                                              .addTime = queue.addTime};
  reply.finishInfo->startTime02 = int32_t(visit.server.now());  // here, this field means the end
  if (queue.isLearning) {
    Learn(visit, row, seconds, reply);
  } else {
    const double hours = seconds / 3600.0;
    GainByPractice(visit, row, hours, reply);
    GivePills(visit, row, hours, reply);
  }
  queue.Clear();
  TellQueues(visit);
}

// Draws how good the player's epiphany is. `moreOften` lowers the chance that nothing happens.
int32_t DrawEpiphany(Dice& dice, int32_t moreOften) {
  constexpr int percentNothing = 40, percentGreat = 10;
  const int percent = dice.Draw(0, 100);
  if (percent < percentNothing - moreOften) return Epiphany::Nothing;
  return percent < 100 - percentGreat ? Epiphany::Progress : Epiphany::GreatProgress;
}

// The player pays for an epiphany, which may count as hours of study, for him and for his clone.
void SeekEpiphany(Visit& visit, const TosDongfuDunWu&, TocDongfuDunWu& reply) {
  constexpr int32_t enoughForToday = 1356;  // an error code
  Player& player = visit.player;
  const bool isStudying = GoesOn(visit, QueueOf(player, ownQueue)) ||
                          (HasClone(player) && GoesOn(visit, QueueOf(player, cloneQueue)));
  if (visit.ValueOf(SpiritEnergy) < epiphanyPrice || !isStudying) throw Refusal{RET_FAIL};
  int32_t& today = player.Of<Retreat>().epiphanies;
  if (today >= EpiphaniesToday(player)) throw Refusal{enoughForToday};
  visit.AddToValue(SpiritEnergy, -epiphanyPrice);
  reply.result = DrawEpiphany(visit.server.dice, GainsOf(player).epiphany);
  if (reply.result == Epiphany::Nothing) return;
  ++today;
  CountToward(visit, Title::enlightened);
  const bool isGreat = reply.result == Epiphany::GreatProgress;
  const int32_t seconds = (isGreat ? hoursOfGreatEpiphany : hoursOfEpiphany) * 3600;
  TocUpdateDongFuCanWuInfo& queues = player.Of<TocUpdateDongFuCanWuInfo>();
  if (queues.id) queues.addTime += seconds;
  if (queues.id02) queues.addTime02 += seconds;
  TellQueues(visit);
}

// A scroll teaches the same as the book of clones. If he has used it, the book counts as learned.
void LearnFromScroll(Visit& visit) {
  if (!HasClone(visit.player)) return;
  DongFuData& book = Known(visit, bookOfClones);
  if (book.bActive) return;
  book.bActive = true;
  visit.Push(TocUpdateDongFuActiveInfo{.infos = {book}});
}

// All new players know the poems (yinshi). Those who start later also know the easy books, or all.
void TeachBooks(const CsvManager& tables, Player& player, Progress progress) {
  for (const auto [id, row] : tables.dongfuData) {
    const bool isEasy = row->quality <= Quality::Green;
    const bool isKnown = row->type == DongfuType::Yinshi || progress > Progress::Middle ||
                         (progress == Progress::Middle && isEasy);
    player.Of<TocUpdateDongFuActiveInfo>().infos.push_back({.id = id, .bActive = isKnown});
  }
}

void BeginDay(Player& player) {
  player.Of<Retreat>().epiphanies = 0;
  const int32_t enoughEnergy = epiphanyPrice * EpiphaniesToday(player);
  player.SetValue(SpiritEnergy, std::max(player.ValueOf(SpiritEnergy), enoughEnergy));
  player.props->RumengTimes = 0;
}

}  // namespace

// Registers all that the server does about studying books and practising.
void AnswerRetreat(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&tables](Player& player, Progress progress) {
    TeachBooks(tables, player, progress);
    player.SetValue(SpiritEnergy, progress == Progress::Beginner ? 5 : 30);
    player.SetValue(CloneArt, progress > Progress::Middle);
  });
  server.AtNewDay(BeginDay);
  server.AtLogin([](Visit& visit) {
    visit.PushProps({VQPROPTYPE_RUMENGTIMES});
    visit.Push(visit.player.Of<TocUpdateDongFuActiveInfo>());
    TellQueues(visit);
  });
  server.AfterAnswers(LearnFromScroll);
  server.On(BeginStudy);
  server.On(BeginPractice);
  server.On(BuyDream);
  server.On(StopStudying);
  server.On(SeekEpiphany);
  const auto isDreamCard = [&tables](const TosUsePackageItem& ask) {
    const Inventory* kind = tables.inventory.Find(ask.configID);
    return kind && std::ranges::count(kind->infoTypes, InfoType::RuMengCard) > 0;
  };
  server.On(isDreamCard, UseDreamCard);
}
