#pragma once

// Masters and their pupils.

constexpr int youngestPupil = 15, oldestPupil = 74, youngestMaster = 105;  // by their levels
constexpr int levelToGraduate = 90;

// How many pupils a master of a grade may have. So far all masters are of the third grade.
constexpr int gradeOfMasters = 3;
constexpr int PupilsOf(int grade) {
  return grade + 2;
}

// Leaving a master or sending a pupil away costs spirit stones, unless the other one hasn't been in
// the game for some days.
constexpr int partingPrice = 1000, daysUntilFreeParting = 3;

// The bosses that a pupil summons one after the other. The last one, for graduation, loses so many
// percent of its full hit points each day.
constexpr int bossesOfPupils = 6, graduationBoss = 6011, graduationBossFades = 20;
