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
// The herb that grows from a seed, as an item; nullptr when the tables don't know it.
const Inventory* HerbOfSeed(const Inventory& seed);
const YaoCaiData* RowOfHerb(const Inventory& herb);
const YaoCaiData* RowOfSeed(int seedID);

const std::vector<GameServerMessage::YaoTianSingleInfo>& Plots();  // those that are open
int PlotPlaces();                                                  // how many there may be
std::vector<int> FreePlots();                                      // open and empty, in order

// For how many seconds the herb on a plot has been growing, and how many have ripened in all.
int GrownFor(const GameServerMessage::YaoTianSingleInfo& plot);
int Ripened(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUps(const GameServerMessage::YaoTianSingleInfo& plot);  // an hour each

bool IsFull(const GameServerMessage::YaoTianSingleInfo& plot);

// The price of the day's next speed-up, or of one that comes after `later` others; and why that
// plot can't have one, or nullptr.
int SpeedUpPrice(int later = 0);
const char* SpeedUpLimit(const GameServerMessage::YaoTianSingleInfo& plot);
int SpeedUpsADay();
