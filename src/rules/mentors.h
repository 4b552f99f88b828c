#pragma once

// An advanced player can be the master of beginners, who are his pupils.

constexpr int youngestPupil = 15, oldestPupil = 74, youngestMaster = 105;  // levels
constexpr int levelToGraduate = 90;

// Returns how many pupils a master of this grade can have.
constexpr int gradeOfMasters = 3;
constexpr int PupilsOf(int grade) {
  return grade + 2;
}

// The price for leaving a master or a pupil, unless he hasn't logged in for some days.
constexpr int partingPrice = 1000, daysUntilFreeParting = 3;

// A pupil must defeat the last of six bosses to graduate. It gets weaker each day.
constexpr int bossesOfPupils = 6, graduationBoss = 6011, graduationBossFades = 20;
