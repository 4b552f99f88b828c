#pragma once

#include <vector>

struct Inventory;
struct YaoCaiData;

namespace GameServerMessage {
struct YaoTianSingleInfo;
}

// What grows in the garden.

bool IsSeed(const Inventory& kind);
bool IsHerb(const Inventory& kind);
// The herb that grows from a seed, as an item; nothing when the tables don't know it.
const Inventory* HerbOfSeed(const Inventory& seed);
const YaoCaiData* RowOfHerb(const Inventory& herb);
const YaoCaiData* RowOfSeed(int seedID);

const std::vector<GameServerMessage::YaoTianSingleInfo>& Plots();  // those that are open
int PlotPlaces();                                                  // and the room for more
std::vector<int> FreePlots();                                      // open and empty, in order

// How long it has been growing, in seconds, and how much of it has ripened in all.
int GrownFor(const GameServerMessage::YaoTianSingleInfo& plot);
int Ripened(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUps(const GameServerMessage::YaoTianSingleInfo& plot);  // an hour each

bool IsFull(const GameServerMessage::YaoTianSingleInfo& plot);

// The next speed-up of the day: its price, and why there is none for that plot.
int SpeedUpPrice(int later = 0);
const char* SpeedUpLimit(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUpsADay();
