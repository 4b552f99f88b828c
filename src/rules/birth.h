#pragma once

// From the doctor's first look to the child.

constexpr int secondsWithChild = 3600;                     // until it can be born
constexpr int doctorsPrice = 500'000, midwifesPrice = 10;  // in coins, and in those of the two
constexpr int presentsPrice = 1;    // a towel or hot water, in the same coins
constexpr int wholeStrength = 100;  // of the mother
constexpr int stepOfHelp = 201;     // a paired value: the last at which he helped her, from 1

constexpr int RealmOfBoth(int own, int lovers) {
  return (own + lovers) / 2;
}
// In percent: the higher the two have come, the rarer it is.
constexpr int ChanceOfChild(int realmOfBoth) {
  return realmOfBoth < 20 ? 25 : realmOfBoth < 45 ? 45 - realmOfBoth : 1;
}

// How fast a child grows that was born so healthy, in thousandths. Nobody is healthier than 100.
constexpr int GrowthOfChild(int health) {
  return 1000 + 6 * health;
}
constexpr int talentAtMost = 1500;
