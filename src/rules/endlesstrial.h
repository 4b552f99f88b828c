#pragma once

#include <cstdint>
#include <functional>

class CsvManager;
struct WuJinRightValueRewardData;
struct WuJinShiLianRate;

// Return the additional speed and block of a demon of the endless trial. They depend on the floor
// and on the demon's attack.
float SpeedOfFloor(const WuJinShiLianRate& floor, float attack);
float BlockOfFloor(const WuJinShiLianRate& floor, float attack);

// Returns a score for the floors that the player has reached in all four parts of the trial. It
// decides which reward he gets each day.
int TrialWeight(const CsvManager& tables, const std::function<int(int32_t ladder)>& floorOf);
const WuJinRightValueRewardData* TrialRewardFor(const CsvManager& tables, int weight);
