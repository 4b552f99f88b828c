#pragma once

#include <cstdint>
#include <functional>

class CsvManager;
struct WuJinRightValueRewardData;
struct WuJinShiLianRate;

// What a demon of the endless trial gains on a floor in speed and in block, besides what the row of
// its ladder adds.
float SpeedOfFloor(const WuJinShiLianRate& floor, float attack);
float BlockOfFloor(const WuJinShiLianRate& floor, float attack);

// The weight of the floors that the player has reached on all ladders. It decides the reward of
// each day.
int TrialWeight(const CsvManager& tables, const std::function<int(int32_t ladder)>& floorOf);
const WuJinRightValueRewardData* TrialRewardFor(const CsvManager& tables, int weight);
