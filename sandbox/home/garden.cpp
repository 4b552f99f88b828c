#include "rules/garden.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"
#include "player/gameparam.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/goods.h"
#include "rules/parameters.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/home/home.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace GardenOp;

namespace {

constexpr int32_t speedUpsToday = Paired::YaoYuanAddSpeedTimes;

const Inventory* HerbOf(const CsvManager& tables, const Inventory& seed) {
  const bool isSeed = !seed.infoTypes.empty() && seed.infoTypes[0] == InfoType::ZhongZi;
  return isSeed && !seed.values.empty() ? tables.inventory.Find(seed.values[0]) : nullptr;
}

struct Garden {
  GameServer& server;
  Visit& visit;
  YaoYuanInfo& land = *visit.player.Of<TocUpdateJiaYuanInfo>().yaoyuan;

  YaoTianSingleInfo& At(int32_t index) {
    if (index < 0 || index >= std::ssize(land.infos)) throw Refusal{};
    return land.infos[size_t(index)];
  }
  YaoTianSingleInfo& Planted(int32_t index) {
    YaoTianSingleInfo& plot = At(index);
    if (!plot.startTime) throw Refusal{};
    return plot;
  }

  void Plant(YaoTianSingleInfo& plot, int64_t seedIndex) {
    if (plot.startTime || !HerbOf(server.tables, visit.KindOf(seedIndex))) throw Refusal{};
    plot = {.zhongziID = visit.TakeFrom(seedIndex).id, .startTime = int32_t(server.now())};
  }

  const Inventory& HerbIn(const YaoTianSingleInfo& plot) const {
    return *HerbOf(server.tables, server.tables.inventory[plot.zhongziID]);
  }
  const YaoCaiData& GrowthOf(const YaoTianSingleInfo& plot) const {
    return server.tables.yaocaidata[HerbIn(plot).values.at(0)];
  }
  int32_t Ripe(const YaoTianSingleInfo& plot) const {
    return RipeAfter(GrowthOf(plot), server.now() - plot.startTime + plot.addTime);
  }

  // Harvests ripe herbs. With luck, the last herb of a seed counts twice.
  void Reap(YaoTianSingleInfo& plot, std::vector<ItemInfo>& items) {
    const int32_t grown = Ripe(plot), ripe = grown - plot.shouQuNum;
    if (ripe < 1) return;
    const bool isLast = grown == herbsOfOneSeed;
    const int32_t luck = 400 * LevelOf(server.tables, visit.player, Gardening);
    const int32_t extra = isLast && server.dice.CheckRate(luck);
    items.push_back({.id = HerbIn(plot).id, .count = ripe + extra});
    plot.shouQuNum = grown;
    if (isLast) plot = {};
    Practise(visit, Gardening, ripe);
  }

  // Speeds up a plot with dragon's blood, within limits for each herb and each day.
  void Hasten(YaoTianSingleInfo& plot) {
    const int32_t today = visit.Pair(speedUpsToday);
    if (today >= GameParamNumber(Parameter::SpeedUpsADay) ||
        plot.addTime / secondsPerSpeedUp >= GrowthOf(plot).yearadd || Ripe(plot) >= herbsOfOneSeed)
      throw Refusal{};
    visit.Take(Goods::dragonBlood, SpeedUpPriceAfter(today));
    plot.addTime += secondsPerSpeedUp;
    visit.SetPair(speedUpsToday, today + 1);
  }
};

YaoYuanInfo NewGarden(Progress progress, int32_t now) {
  constexpr int32_t firstSeed = 19201;
  YaoYuanInfo garden{.nuMax = progress == Progress::Beginner ? 2
                              : progress == Progress::Middle ? 4
                                                             : 24};
  garden.infos.resize(size_t(progress == Progress::Beginner ? 1
                             : progress == Progress::Middle ? 2
                                                            : 20));
  if (progress > Progress::Middle)
    for (int32_t i = 0; i < 10; ++i)
      garden.infos[size_t(i)] = {.zhongziID = firstSeed + i, .startTime = now - 6 * 3600};
  return garden;
}

}  // namespace

void AnswerGarden(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    player.Of<TocUpdateJiaYuanInfo>().yaoyuan = NewGarden(progress, int32_t(server.now()));
    player.SetPair(speedUpsToday, 0);
    if (progress == Progress::Beginner) return;
    for (PackageItemInfo& stack : player.bags->Items)
      if (stack.configID == Goods::dragonBlood) stack.count = std::max(stack.count, 5000);
  });
  server.AtNewDay([](Player& player) { player.SetPair(speedUpsToday, 0); });

  server.On([&server](Visit& visit, const TosYaoYuanOP& ask, TocYaoYuanOP& reply) {
    Garden garden{server, visit};
    YaoYuanInfo& land = garden.land;
    switch (ask.type) {
      case Sow:
        garden.Plant(garden.At(ask.index), ask.itemIndex);
        break;
      case Harvest:
        garden.Reap(garden.Planted(ask.index), reply.items);
        if (reply.items.empty()) throw Refusal{};
        break;
      case HarvestAll:
        for (YaoTianSingleInfo& plot : land.infos)
          if (plot.startTime) garden.Reap(plot, reply.items);
        break;
      case SpeedUp:
        garden.Hasten(garden.Planted(ask.index));
        break;
      case Open:
        if (std::ssize(land.infos) >= land.nuMax) throw Refusal{};
        visit.Take(Goods::spiritSoil, soilForPlot);
        land.infos.emplace_back();
        break;
      case Extend:
        if (land.nuMax > largestGardenToExtend) throw Refusal{};
        visit.Take(Goods::spiritSoil, SoilToExtend(land.nuMax));
        ++land.nuMax;
        break;
      case Uproot:
        garden.Planted(ask.index) = {};
        break;
      default:
        throw Refusal{};
    }
    for (const ItemInfo& herb : reply.items) CountToward(visit, Title::herbBoy, herb.count);
    visit.Give(reply.items);
    TellHome(visit, HomePart::Garden);
  });
}
