#pragma once

#include <cstdint>
#include <functional>

class CsvManager;
struct WuJinRightValueRewardData;
struct WuJinShiLianRate;

// Return the additional speed and block of the demon on this floor of the endless trial.
float SpeedOfFloor(const WuJinShiLianRate& floor, float attack);
float BlockOfFloor(const WuJinShiLianRate& floor, float attack);

// Returns a score for the floors reached in the endless trial, which decides the daily reward.
int TrialWeight(const CsvManager& tables, const std::function<int(int32_t ladder)>& floorOf);
const WuJinRightValueRewardData* TrialRewardFor(const CsvManager& tables, int weight);
