#pragma once

// An advanced player can be the master of beginners, who are his pupils.

constexpr int lowestLevelOfPupils = 15, highestLevelOfPupils = 74, lowestLevelOfMasters = 105;
constexpr int levelToGraduate = 90;

constexpr int gradeOfMasters = 3;
constexpr int PupilsOf(int grade) {
  return grade + 2;
}

// The price for leaving a master or a pupil, in spirit stones. Leaving is free if the other player
// hasn't logged in for daysUntilFreeParting days.
constexpr int partingPrice = 1000, daysUntilFreeParting = 3;

// A pupil can fight six bosses, and must defeat another one (graduationBoss) to graduate. That one
// loses graduationBossFades percent of its full hit points on each day on which the pupil logs in.
constexpr int bossesOfPupils = 6, graduationBoss = 6011, graduationBossFades = 20;
