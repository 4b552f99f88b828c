#pragma once

// Masters and their pupils.

constexpr int youngestPupil = 15, oldestPupil = 74, youngestMaster = 105;  // by their levels
constexpr int levelToGraduate = 90;

// How many pupils a master of that grade may have. So far all masters are of the third.
constexpr int gradeOfMasters = 3;
constexpr int PupilsOf(int grade) {
  return grade + 2;
}

// Who parts from somebody who was seen lately pays for it, in spirit stones.
constexpr int partingPrice = 1000, daysUntilFreeParting = 3;

// The bosses that a pupil raises one after the other. The last one loses so much of its whole
// strength each day, in percent.
constexpr int bossesOfPupils = 6, graduationBoss = 6011, graduationBossFades = 20;
