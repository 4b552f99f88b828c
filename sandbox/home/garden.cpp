#include "rules/garden.h"

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"
#include "player/gameparam.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/goods.h"
#include "rules/parameters.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/home/home.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;

namespace {

constexpr int32_t speedUpsToday = Paired::YaoYuanAddSpeedTimes;

// Returns the herb that grows from this seed, or nullptr if the item isn't a seed.
const Inventory* HerbOf(const CsvManager& tables, const Inventory& seed) {
  const bool isSeed = !seed.infoTypes.empty() && seed.infoTypes[0] == InfoType::ZhongZi;
  return isSeed && !seed.values.empty() ? tables.inventory.Find(seed.values[0]) : nullptr;
}

// The player's herb garden, with what he can do there.
struct Garden {
  GameServer& server;
  Visit& visit;
  YaoYuanInfo& land = *visit.player.Of<TocUpdateJiaYuanInfo>().yaoyuan;

  YaoTianSingleInfo& PlotAt(int32_t index) {
    if (index < 0 || index >= std::ssize(land.infos)) throw Refusal{};
    return land.infos[size_t(index)];
  }
  YaoTianSingleInfo& PlantedPlotAt(int32_t index) {
    YaoTianSingleInfo& plot = PlotAt(index);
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
  // Returns how many herbs of this plot are ripe, including those that the player has harvested.
  int32_t RipeHerbs(const YaoTianSingleInfo& plot) const {
    return RipeAfter(GrowthOf(plot), server.now() - plot.startTime + plot.addTime);
  }

  // Harvests ripe herbs. With the last one of a seed, better gardeners more often get an extra one.
  void Reap(YaoTianSingleInfo& plot, std::vector<ItemInfo>& items) {
    const int32_t ripe = RipeHerbs(plot), harvested = ripe - plot.shouQuNum;
    if (harvested < 1) return;
    constexpr int32_t chancePerLevel = 400;  // in ten-thousandths
    const int32_t chance = chancePerLevel * LevelOf(server.tables, visit.player, Gardening);
    const bool isLast = ripe == herbsOfOneSeed;
    const bool hasExtra = isLast && server.dice.CheckRate(chance);
    items.push_back({.id = HerbIn(plot).id, .count = harvested + (hasExtra ? 1 : 0)});
    plot.shouQuNum = ripe;
    if (isLast) plot = {};
    Practise(visit, Gardening, harvested);
  }

  void ReapAll(std::vector<ItemInfo>& items) {
    for (YaoTianSingleInfo& plot : land.infos)
      if (plot.startTime) Reap(plot, items);
  }

  // Makes the herbs of a plot older with dragon blood. This is limited for each plot and each day.
  void Hasten(YaoTianSingleInfo& plot) {
    const int32_t today = visit.ValueOf(speedUpsToday);
    const int32_t speedUpsOfPlot = plot.addTime / secondsPerSpeedUp;
    const bool isPlotAtLimit = speedUpsOfPlot >= GrowthOf(plot).yearadd;
    const bool isAllRipe = RipeHerbs(plot) >= herbsOfOneSeed;
    if (today >= GameParamNumber(Parameter::SpeedUpsADay) || isPlotAtLimit || isAllRipe)
      throw Refusal{};
    visit.Take(Goods::dragonBlood, SpeedUpPriceAfter(today));
    plot.addTime += secondsPerSpeedUp;
    visit.SetValue(speedUpsToday, today + 1);
  }

  void AddPlot() {
    if (std::ssize(land.infos) >= land.nuMax) throw Refusal{};
    visit.Take(Goods::spiritSoil, soilForPlot);
    land.infos.emplace_back();
  }

  // Raises the number of plots that the garden can have.
  void Extend() {
    if (land.nuMax > largestGardenToExtend) throw Refusal{};
    visit.Take(Goods::spiritSoil, SoilToExtend(land.nuMax));
    ++land.nuMax;
  }
};

void WorkInGarden(Visit& visit, const TosYaoYuanOP& ask, TocYaoYuanOP& reply) {
  Garden garden{visit.server, visit};
  switch (ask.type) {
    case GardenOp::Sow:
      garden.Plant(garden.PlotAt(ask.index), ask.itemIndex);
      break;
    case GardenOp::Harvest:
      garden.Reap(garden.PlantedPlotAt(ask.index), reply.items);
      if (reply.items.empty()) throw Refusal{};
      break;
    case GardenOp::HarvestAll:
      garden.ReapAll(reply.items);
      break;
    case GardenOp::SpeedUp:
      garden.Hasten(garden.PlantedPlotAt(ask.index));
      break;
    case GardenOp::Open:
      garden.AddPlot();
      break;
    case GardenOp::Extend:
      garden.Extend();
      break;
    case GardenOp::Uproot:
      garden.PlantedPlotAt(ask.index) = {};
      break;
    default:
      throw Refusal{};
  }
  for (const ItemInfo& herb : reply.items) CountToward(visit, Title::herbBoy, herb.count);
  visit.Give(reply.items);
  TellHome(visit, HomePart::Garden);
}

// Returns the garden of a new player. If he starts near the end, herbs already grow in it.
YaoYuanInfo NewGarden(Progress progress, int32_t now) {
  // The garden has room for `nuMax` plots. The player has already dug those in `infos`.
  using Plots = std::vector<YaoTianSingleInfo>;
  if (progress == Progress::Beginner) return {.nuMax = 2, .infos = Plots(1)};
  if (progress == Progress::Middle) return {.nuMax = 4, .infos = Plots(2)};
  YaoYuanInfo garden{.nuMax = 24, .infos = Plots(20)};
  constexpr int32_t firstSeed = 19201, kindsOfSeeds = 10;  // their ids follow each other
  constexpr int32_t age = 6 * 3600;  // at this age, some plots are ripe, the others in part
  for (int32_t i = 0; i < kindsOfSeeds; ++i)
    garden.infos[size_t(i)] = {.zhongziID = firstSeed + i, .startTime = now - age};
  return garden;
}

}  // namespace

// Registers all that the server does about the herb garden.
void AnswerGarden(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    player.Of<TocUpdateJiaYuanInfo>().yaoyuan = NewGarden(progress, int32_t(server.now()));
    player.SetValue(speedUpsToday, 0);
    // Advanced players have saved some dragon blood, with which they can speed up their herbs.
    if (progress != Progress::Beginner) EnsureAtLeast(player, Goods::dragonBlood, 5000);
  });
  server.AtNewDay([](Player& player) { player.SetValue(speedUpsToday, 0); });
  server.On(WorkInGarden);
}
