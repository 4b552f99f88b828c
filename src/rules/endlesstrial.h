#pragma once

#include <cstdint>
#include <functional>

class CsvManager;
struct WuJinRightValueRewardData;
struct WuJinShiLianRate;

// In the endless trial the player fights a demon on each floor. Return the additional speed and
// block of the demon on this floor. They also depend on its attack.
float SpeedOfFloor(const WuJinShiLianRate& floor, float attack);
float BlockOfFloor(const WuJinShiLianRate& floor, float attack);

// Returns a score for the floors that the player has reached in the four parts of the endless
// trial. It decides which reward he gets each day.
int TrialWeight(const CsvManager& tables, const std::function<int(int32_t ladder)>& floorOf);
const WuJinRightValueRewardData* TrialRewardFor(const CsvManager& tables, int weight);
