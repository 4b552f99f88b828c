#pragma once

#include <cstdint>

struct LingGenData;

// Returns how much cultivation or insight an hour of practice brings. perHour is the value in the
// table of methods. The gain grows with the player's realm.
int64_t PracticeGain(int perHour, int realm);
// Returns how much cultivation an hour of practice brings. A spirit root increases it. root may be
// nullptr.
int64_t CultivationGain(int perHour, int realm, const LingGenData* root);

// Return what an hour in retreat brings, with all bonuses. percentMore is a bonus in percent,
// thousandthsMore one in thousandths.
double RetreatCultivation(int perHour, int realm, const LingGenData* root, int percentMore);
int64_t RetreatInsight(int perHour, int realm);
double RetreatCoins(int perHour, int level, int thousandthsMore);

// The player can cultivate on the cold jade bed this often a day, and each time takes secondsOnBed.
constexpr int bedTimesADay = 20, secondsOnBed = 300;
// Returns how much cultivation the bed brings each time. The player's main method counts twice as
// much as in the same time of usual practice, and the other methods three fifths as much.
int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root);
