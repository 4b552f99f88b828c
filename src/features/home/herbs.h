#pragma once

#include <vector>

struct Inventory;
struct YaoCaiData;

namespace GameServerMessage {
struct YaoTianSingleInfo;
}

bool IsSeed(const Inventory& kind);
bool IsHerb(const Inventory& kind);
const Inventory* HerbOfSeed(const Inventory& seed);
const YaoCaiData* RowOfHerb(const Inventory& herb);
const YaoCaiData* RowOfSeed(int seedID);

// Returns all plots that the player has unlocked, with or without a plant.
const std::vector<GameServerMessage::YaoTianSingleInfo>& Plots();
int PlotPlaces();              // Returns how many plots the garden has room for.
std::vector<int> FreePlots();  // Returns the indexes of unlocked plots on which nothing grows.

// GrownFor returns how many seconds the plant has grown, including the time gained by speed-ups.
// Ripened returns how many herbs have ripened, including those already harvested.
int GrownFor(const GameServerMessage::YaoTianSingleInfo& plot);
int Ripened(const GameServerMessage::YaoTianSingleInfo& plot);
// Returns how often the player has paid to make this plant grow faster.
int SpeedUps(const GameServerMessage::YaoTianSingleInfo& plot);
bool IsFull(const GameServerMessage::YaoTianSingleInfo& plot);

// SpeedUpPrice(0) returns the price of the next speed-up, SpeedUpPrice(1) that of the one after it.
int SpeedUpPrice(int later = 0);
const char* SpeedUpLimit(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUpsADay();
