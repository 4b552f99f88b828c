#pragma once

#include <cstdint>

struct LingGenData;

// Returns how much cultivation or insight (two kinds of experience) an hour of practice brings.
int64_t PracticeGain(int perHour, int realm);
// Returns the cultivation for an hour of practice. A spirit root, if any, increases it.
int64_t CultivationGain(int perHour, int realm, const LingGenData* root);

// Return what an hour of cultivation in seclusion brings, with bonuses in percent or thousandths.
double RetreatCultivation(int perHour, int realm, const LingGenData* root, int percentMore);
int64_t RetreatInsight(int perHour, int realm);
double RetreatCoins(int perHour, int level, int thousandthsMore);

// How often a day the player can cultivate on the cold jade bed, and for how long.
constexpr int bedTimesADay = 20, secondsOnBed = 300;
// Returns the cultivation for one use of the bed. The best technique (`main`) counts the most.
int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root);
