#pragma once

// One learned skill of one character. The server's state has no need of it; the store of the device
// does.
struct LearnedSkillDataPerChar {
  int index = 0;  // skillPosTypeId + hero id × 100000
  int skillID = 0;
  int pos = -1;
  bool isSuoding = false;
};
