#pragma once

// A married couple can have a child. These are the rules for the doctor's examination, the
// pregnancy and the birth.

constexpr int secondsWithChild = 3600;  // until the child can be born
// The doctor's price is in coins, the midwife's in the couple's own currency.
constexpr int doctorsPrice = 500'000, midwifesPrice = 10;
constexpr int presentsPrice = 1;    // for a towel or hot water, in the couple's currency
constexpr int wholeStrength = 100;  // the mother's full strength
// The husband can help once at each step of the birth. The server saves the last step at which he
// helped, counted from 1, or 0 for none. This is the id of that value (PropCouple).
constexpr int stepOfHelp = 201;

constexpr int RealmOfBoth(int own, int lovers) {
  return (own + lovers) / 2;
}
// Returns the chance of a pregnancy in percent. The higher the couple's realms of cultivation, the
// lower it is.
constexpr int ChanceOfChild(int realmOfBoth) {
  return realmOfBoth < 20 ? 25 : realmOfBoth < 45 ? 45 - realmOfBoth : 1;
}

// Returns how fast a child grows, in thousandths of the usual speed. health is the child's health
// at birth, from 0 to 100.
constexpr int GrowthOfChild(int health) {
  return 1000 + 6 * health;
}
constexpr int talentAtMost = 1500;
