#pragma once

#include <cstdint>

struct LingGenData;

// Returns how much cultivation or insight (yueli) an hour of practice brings. Both are kinds of
// experience. perHour is the value in the table of methods. The gain grows with the player's realm
// of cultivation.
int64_t PracticeGain(int perHour, int realm);
// Returns how much cultivation an hour of practice brings. It is more with a spirit root, the
// player's talent for cultivation. root is nullptr for a player who has none.
int64_t CultivationGain(int perHour, int realm, const LingGenData* root);

// Return how much cultivation, insight and coins an hour in retreat brings. percentMore and
// thousandthsMore are bonuses, in percent and in thousandths.
double RetreatCultivation(int perHour, int realm, const LingGenData* root, int percentMore);
int64_t RetreatInsight(int perHour, int realm);
double RetreatCoins(int perHour, int level, int thousandthsMore);

// The player can cultivate on the cold jade bed this often a day, and each time takes secondsOnBed.
constexpr int bedTimesADay = 20, secondsOnBed = 300;
// Returns how much cultivation the player gains each time that he uses the bed. His main method
// brings twice as much as in five minutes of usual practice, and each other method three fifths as
// much.
int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root);
