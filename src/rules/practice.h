#pragma once

#include <cstdint>

struct LingGenData;

// The gain of an hour's practice in cultivation or insight. perHour is the table's value for a
// beginner; it grows with the realm, like the gains of fights.
int64_t PracticeGain(int perHour, int realm);
// The same for cultivation, which a spirit root speeds up.
int64_t CultivationGain(int perHour, int realm, const LingGenData* root);

// The gains of an hour in retreat, with its bonuses. Coins depend on the level; thousandthsMore
// comes from a strange art.
double RetreatCultivation(int perHour, int realm, const LingGenData* root, int percentMore);
int64_t RetreatInsight(int perHour, int realm);
double RetreatCoins(int perHour, int level, int thousandthsMore);

// How often a day the cold jade bed can be used, and how long each time takes.
constexpr int bedTimesADay = 20, secondsOnBed = 300;
// Returns the cultivation that the bed gives each time: twice the gain of the main method and three
// fifths of that of the others.
int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root);
