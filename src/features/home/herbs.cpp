/*
 * Follows the tables from a seed to its herb and that herb's growth data, and works out the state
 * of the player's plots. Growth isn't stored but computed from the clock at each call. A missing
 * table row ends the chain with nullptr, which Ripened counts as 0 herbs and SpeedUpLimit as a
 * refusal.
 */
#include "features/home/herbs.h"

#include "config/elixir.h"
#include "config/item.h"
#include "core/Main.h"
#include "player/gameparam.h"
#include "protocol/ruins.h"
#include "rules/garden.h"
#include "rules/parameters.h"
#include "ui/screen.h"
#include "ui/uses.h"

using GameServerMessage::YaoTianSingleInfo;

bool IsSeed(const Inventory& kind) {
  return kind.InventoryType == InventoryType::Herbs && UseOf(kind) == InfoType::ZhongZi;
}

bool IsHerb(const Inventory& kind) {
  return kind.InventoryType == InventoryType::Herbs && UseOf(kind) == InfoType::Herbs;
}

const Inventory* HerbOfSeed(const Inventory& seed) {
  return Tables().inventory.Find(ValueOf(seed));
}

const YaoCaiData* RowOfHerb(const Inventory& herb) {
  return Tables().yaocaidata.Find(ValueOf(herb));
}

const YaoCaiData* RowOfSeed(int seedID) {
  const Inventory* seed = Tables().inventory.Find(seedID);
  const Inventory* herb = seed ? HerbOfSeed(*seed) : nullptr;
  return herb ? RowOfHerb(*herb) : nullptr;
}

const std::vector<YaoTianSingleInfo>& Plots() {
  // Static, because the function returns a reference that must outlive the call.
  static const std::vector<YaoTianSingleInfo> none;
  const auto& gardens = Player().listYaoYuanInfo;
  return gardens.empty() ? none : gardens[0].infos;
}

int PlotPlaces() {
  constexpr int most = 100;  // the panel creates a cell for each plot
  return Player().listYaoYuanInfo.empty() ? 0
                                          : std::clamp(Player().listYaoYuanInfo[0].nuMax, 0, most);
}

std::vector<int> FreePlots() {
  std::vector<int> free;
  // Stops at the smaller number, so an index is always valid in Plots() and below PlotPlaces().
  for (int i = 0; i < std::min<int>(PlotPlaces(), int(Plots().size())); ++i)
    if (Plots()[size_t(i)].startTime == 0) free.push_back(i);
  return free;
}

// Means nothing for a free plot, whose startTime is 0. Planted at 1000 with addTime 600, a plant
// has grown 900 seconds at 1300.
int GrownFor(const YaoTianSingleInfo& plot) {
  return Main::_instance->GetCurrentTime() - plot.startTime + plot.addTime;
}

int Ripened(const YaoTianSingleInfo& plot) {
  const YaoCaiData* herb = RowOfSeed(plot.zhongziID);
  return herb ? RipeAfter(*herb, GrownFor(plot)) : 0;
}

bool IsFull(const YaoTianSingleInfo& plot) {
  return Ripened(plot) >= herbsOfOneSeed;
}

int SpeedUps(const YaoTianSingleInfo& plot) {
  return plot.addTime / secondsPerSpeedUp;
}

int SpeedUpsADay() {
  return GameParamNumber(Parameter::SpeedUpsADay);
}

// After 3 counted speed-ups, a `later` of 1 asks for the price after 4.
int SpeedUpPrice(int later) {
  return SpeedUpPriceAfter(Player().YaoYuanAddSpeedTimes + later);
}

// Returns why the herb on this plot can't be sped up now, or nullptr if it can.
const char* SpeedUpLimit(const YaoTianSingleInfo& plot) {
  // The first reason that applies is shown, so a full plant is reported as full even when the
  // daily limit is reached, too.
  if (IsFull(plot)) return "当前药草存货已满，无需加速";
  if (Player().YaoYuanAddSpeedTimes >= SpeedUpsADay()) return "药田总加速次数上限，无法加速";
  const YaoCaiData* herb = RowOfSeed(plot.zhongziID);
  if (!herb || SpeedUps(plot) >= herb->yearadd) return "当前药草加速上限，无法加速";
  return nullptr;
}
