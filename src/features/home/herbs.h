#pragma once

#include <vector>

struct Inventory;
struct YaoCaiData;

namespace GameServerMessage {
struct YaoTianSingleInfo;
}

// Seeds, herbs and the plots of the garden.

bool IsSeed(const Inventory& kind);
bool IsHerb(const Inventory& kind);
// Returns the herb that grows from a seed, or nullptr if the tables don't contain it.
const Inventory* HerbOfSeed(const Inventory& seed);
const YaoCaiData* RowOfHerb(const Inventory& herb);
const YaoCaiData* RowOfSeed(int seedID);

// Returns the plots that the player has opened.
const std::vector<GameServerMessage::YaoTianSingleInfo>& Plots();
int PlotPlaces();              // Returns how many plots the garden has room for.
std::vector<int> FreePlots();  // Returns the indexes of open plots on which nothing grows.

// GrownFor returns for how many seconds a plant has been growing. Ripened returns how many herbs it
// has produced so far, including those that were harvested.
int GrownFor(const GameServerMessage::YaoTianSingleInfo& plot);
int Ripened(const GameServerMessage::YaoTianSingleInfo& plot);
// Returns how often the plot was sped up.
int SpeedUps(const GameServerMessage::YaoTianSingleInfo& plot);

bool IsFull(const GameServerMessage::YaoTianSingleInfo& plot);

// Returns the price in dragon blood for speeding up a plot now or, with `later`, after that many
// other plots. SpeedUpLimit returns why a plot can't be sped up, or nullptr if it can.
int SpeedUpPrice(int later = 0);
const char* SpeedUpLimit(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUpsADay();
