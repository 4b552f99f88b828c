#pragma once

#include <vector>

struct Inventory;
struct YaoCaiData;

namespace GameServerMessage {
struct YaoTianSingleInfo;
}

// Seeds in the player's garden grow into plants, which produce herbs.

bool IsSeed(const Inventory& kind);
bool IsHerb(const Inventory& kind);
// Returns the herb that grows from a seed, or nullptr if the tables lack it.
const Inventory* HerbOfSeed(const Inventory& seed);
const YaoCaiData* RowOfHerb(const Inventory& herb);
const YaoCaiData* RowOfSeed(int seedID);

// Returns the plots that the player has unlocked, free or planted.
const std::vector<GameServerMessage::YaoTianSingleInfo>& Plots();
int PlotPlaces();              // Returns how many plots the garden has room for.
std::vector<int> FreePlots();  // Returns the indexes of open plots on which nothing grows.

// GrownFor returns seconds. Ripened counts all ripe herbs, including those already harvested.
int GrownFor(const GameServerMessage::YaoTianSingleInfo& plot);
int Ripened(const GameServerMessage::YaoTianSingleInfo& plot);
// Returns how often the player has paid to make this plant grow faster.
int SpeedUps(const GameServerMessage::YaoTianSingleInfo& plot);

bool IsFull(const GameServerMessage::YaoTianSingleInfo& plot);

// Returns the price of the next speed-up (0), of the one after it (1), and so on.
int SpeedUpPrice(int later = 0);
const char* SpeedUpLimit(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUpsADay();
