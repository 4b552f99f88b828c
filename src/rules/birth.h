#pragma once

// Pregnancy and birth, from the doctor's examination on.

constexpr int secondsWithChild = 3600;                     // until the child can be born
constexpr int doctorsPrice = 500'000, midwifesPrice = 10;  // in coins; in the couple's own currency
constexpr int presentsPrice = 1;    // a towel or hot water, in the couple's currency
constexpr int wholeStrength = 100;  // of the mother
// A paired value: the last step at which the husband helped, from 1; 0 for none.
constexpr int stepOfHelp = 201;

constexpr int RealmOfBoth(int own, int lovers) {
  return (own + lovers) / 2;
}
// In percent. It falls as the couple's realms rise.
constexpr int ChanceOfChild(int realmOfBoth) {
  return realmOfBoth < 20 ? 25 : realmOfBoth < 45 ? 45 - realmOfBoth : 1;
}

// How fast a child grows that was born with this health, from 0 to 100. In thousandths of the usual
// speed.
constexpr int GrowthOfChild(int health) {
  return 1000 + 6 * health;
}
constexpr int talentAtMost = 1500;
