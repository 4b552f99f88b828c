#pragma once

#include <cstdint>

struct LingGenData;

// Returns a gain of insight (a kind of experience): `perHour` with the bonus of the player's realm.
int64_t PracticeGain(int perHour, int realm);
// Returns a gain of cultivation (another kind of experience): `perHour` with the bonuses for the
// player's realm and his spirit root. `root` is null if he has none.
int64_t CultivationGain(int perHour, int realm, const LingGenData* root);

// The player can cultivate in seclusion (a retreat). These functions return what he gains in an
// hour. `perHour` is the amount before any bonus.
double RetreatCultivation(int perHour, int realm, const LingGenData* root, int percentMore);
int64_t RetreatInsight(int perHour, int realm);
double RetreatCoins(int perHour, int level, int thousandthsMore);

constexpr int bedTimesADay = 20, secondsOnBed = 300;
// The player can practise on a bed of cold jade. Returns how much cultivation (a kind of
// experience) he gains each time. `main` is the strength of his best technique.
int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root);
