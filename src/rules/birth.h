#pragma once

// The rules for the pregnancy and the birth of a married couple's child.

constexpr int secondsWithChild = 3600;  // until the child can be born
// The doctor is paid in coins, the midwife in the couple's currency.
constexpr int doctorsPrice = 500'000, midwifesPrice = 10;
constexpr int presentsPrice = 1;    // for a towel or hot water, in the couple's currency
constexpr int wholeStrength = 100;  // the mother's full strength
// The husband can help his wife at each step of the birth. When he has done so, the server sends
// the number of the step, counted from 1, in a PropCoupleInfo with this type.
constexpr int stepOfHelp = 201;

constexpr int RealmOfBoth(int own, int lovers) {
  return (own + lovers) / 2;
}
// In percent.
constexpr int ChanceOfChild(int realmOfBoth) {
  return realmOfBoth < 20 ? 25 : realmOfBoth < 45 ? 45 - realmOfBoth : 1;
}

// Returns how fast a child grows, in thousandths of the usual speed. `health` is from 0 to 100.
constexpr int GrowthOfChild(int health) {
  return 1000 + 6 * health;
}
constexpr int talentAtMost = 1500;
