#pragma once

#include <cstdint>
#include <functional>

class CsvManager;
struct WuJinRightValueRewardData;
struct WuJinShiLianRate;

// What a demon of the endless trial gains on that floor, beside what the row of its ladder says.
float SpeedOfFloor(const WuJinShiLianRate& floor, float attack);
float BlockOfFloor(const WuJinShiLianRate& floor, float attack);

// The floors of all ladders together decide what the trial gives each day.
int TrialWeight(const CsvManager& tables, const std::function<int(int32_t ladder)>& floorOf);
const WuJinRightValueRewardData* TrialRewardFor(const CsvManager& tables, int weight);
