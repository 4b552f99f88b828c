#pragma once

// A learned skill. Only the offline version of the game (src/spare/localdb) uses it.
struct LearnedSkillDataPerChar {
  int index = 0;  // skillPosTypeId + hero id × 100000
  int skillID = 0;
  int pos = -1;
  bool isSuoding = false;
};
