#pragma once

// An advanced player can be the master of beginners, who are his pupils.

constexpr int youngestPupil = 15, oldestPupil = 74, youngestMaster = 105;  // levels
constexpr int levelToGraduate = 90;

// Returns how many pupils a master of this grade can have. So far all masters have the third grade.
constexpr int gradeOfMasters = 3;
constexpr int PupilsOf(int grade) {
  return grade + 2;
}

// Leaving a master or sending a pupil away costs spirit stones. It is free if the other player
// hasn't logged in for some days.
constexpr int partingPrice = 1000, daysUntilFreeParting = 3;

// A pupil fights bossesOfPupils bosses, one after the other. The last one is graduationBoss, which
// he must defeat to graduate. It loses graduationBossFades percent of its full hit points each day.
constexpr int bossesOfPupils = 6, graduationBoss = 6011, graduationBossFades = 20;
