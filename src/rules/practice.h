#pragma once

#include <cstdint>

struct LingGenData;

// What an hour in the retreat room brings of cultivation or insight. The table says what it is to
// somebody at the very beginning; it grows with the realm, as the gains of fights do.
int64_t PracticeGain(int perHour, int realm);
// The spirit root quickens cultivation.
int64_t CultivationGain(int perHour, int realm, const LingGenData* root);

// The same for a retreat, with what else helps there: so many percent more cultivation, and coins
// by the level and by an art, in thousandths.
double RetreatCultivation(int perHour, int realm, const LingGenData* root, int percentMore);
int64_t RetreatInsight(int perHour, int realm);
double RetreatCoins(int perHour, int level, int thousandthsMore);

// The jade bed can be used so often.
constexpr int bedTimesADay = 20, secondsOnBed = 300;
// One time gives twice the main method, and three
// fifths of the others, whose gains add up to the sum.
int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root);
