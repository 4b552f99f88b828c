#pragma once

#include <vector>

struct Inventory;
struct YaoCaiData;

namespace GameServerMessage {
struct YaoTianSingleInfo;
}

// The player sows seeds on the plots of his garden. Each seed grows into a plant, which produces
// several herbs one after the other.

bool IsSeed(const Inventory& kind);
bool IsHerb(const Inventory& kind);
// Returns the herb that grows from a seed, or nullptr if the tables don't contain it.
const Inventory* HerbOfSeed(const Inventory& seed);
const YaoCaiData* RowOfHerb(const Inventory& herb);
const YaoCaiData* RowOfSeed(int seedID);

// Returns the plots on which the player can sow. He has to open each plot before he can use it.
const std::vector<GameServerMessage::YaoTianSingleInfo>& Plots();
int PlotPlaces();              // Returns how many plots the garden has room for.
std::vector<int> FreePlots();  // Returns the indexes of open plots on which nothing grows.

// GrownFor returns for how many seconds a plant has been growing. Ripened returns how many herbs it
// has produced so far, including those that were harvested.
int GrownFor(const GameServerMessage::YaoTianSingleInfo& plot);
int Ripened(const GameServerMessage::YaoTianSingleInfo& plot);
// Returns how often the player has paid to make this plant grow faster.
int SpeedUps(const GameServerMessage::YaoTianSingleInfo& plot);

bool IsFull(const GameServerMessage::YaoTianSingleInfo& plot);

// SpeedUpPrice returns how much dragon blood it costs to make a plant grow faster. The price
// increases with each time on the same day, so `later` is how many plants come before it.
// SpeedUpLimit returns why it isn't possible, or nullptr.
int SpeedUpPrice(int later = 0);
const char* SpeedUpLimit(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUpsADay();
