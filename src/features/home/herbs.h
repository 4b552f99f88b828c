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

// Returns the plots that the player can use, both free ones and those with a plant. A new plot must
// first be opened.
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

// SpeedUpPrice returns how much dragon blood it costs to make a plant grow faster. Each time on the
// same day costs more. With `later`, returns the price after that many other plants. SpeedUpLimit
// returns why a plant can't grow faster, or nullptr.
int SpeedUpPrice(int later = 0);
const char* SpeedUpLimit(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUpsADay();
