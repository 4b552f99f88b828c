#pragma once

#include <cstdint>

struct LingGenData;

// What an hour in the retreat room brings of cultivation or insight. The table says what it is to
// somebody at the very beginning; it grows with the realm, as the gains of fights do.
int64_t PracticeGain(int perHour, int realm);
// The spirit root quickens cultivation.
int64_t CultivationGain(int perHour, int realm, const LingGenData* root);
// One time on the jade bed lasts a twelfth of an hour. It gives twice the main method, and three
// fifths of the others, whose gains add up to the sum.
int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root);
