/*
 * Looks up a title's bonuses in a fixed table whose keys are ids from Title. A row names just the
 * fields it raises, and the others keep the default 0 of TitleGains. The caller gets a copy, so
 * changing it leaves the table as it is.
 */
#include "rules/titlegains.h"

#include <map>

#include "rules/titles.h"

// Returns a title's bonuses, most of them in percent (see TitleGains). Unlisted titles give none.
TitleGains GainsOf(int32_t title) {
  // Built on the first call and kept for later ones. The fields in a row must follow the order in
  // which TitleGains declares them, or the code won't compile. Units differ by field: 50 for
  // specialGear means 0.5 percent.
  static const std::map<int32_t, TitleGains> rows = {
      {Title::richest, {.coins = 5}},
      {Title::luckyStar, {.luck = 5}},
      {Title::masterOfFire, {.redGear = 5}},
      {Title::doubleJoy, {.spoils = 20}},
      {Title::profiteer, {.sale = 100}},
      {Title::sweetTalker, {.affection = 3}},
      {Title::polymath, {.quiz = 10}},
      {Title::landlord, {.practice = 10}},
      {Title::goldMaker, {.alchemy = 10}},
      {Title::goodEyeForBulls, {.spoils = 5}},
      {Title::pedlar, {.sale = 10}},
      {Title::enlightened, {.epiphany = 20}},
      {Title::heardByHeaven, {.xiuwei = 2}},
      {Title::marvellousSmith, {.specialGear = 50}},
      {Title::strongArm, {.xiuwei = 1}},
      {Title::fullOfVigour, {.xiuwei = 2}},
      {Title::roadBegins, {.exp = 5, .coins = 5, .xiuwei = 1, .attributes = 2}},
      {Title::onTheRoad, {.exp = 10, .coins = 10, .xiuwei = 2, .attributes = 4}},
      {Title::farDownTheRoad, {.exp = 15, .coins = 15, .xiuwei = 3, .attributes = 6}},
      {Title::endOfTheRoad, {.exp = 20, .coins = 20, .xiuwei = 4, .attributes = 8}},
      {Title::luckyCarp, {.spoils = 5}},
      {Title::safeYears, {.attributes = 2}},
      {Title::richYears, {.attributes = 3}},
      {Title::happyYears, {.attributes = 5}},
      {Title::drinksWithTheMoon, {.exp = 5, .coins = 5, .xiuwei = 1}},
      {Title::walksWithTheMoon, {.exp = 10, .coins = 10, .xiuwei = 2}},
      {Title::strokeByStroke, {.exp = 10, .coins = 10}}};
  const auto row = rows.find(title);
  return row == rows.end() ? TitleGains{} : row->second;
}
