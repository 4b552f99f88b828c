#pragma once

#include <cstdint>
#include <vector>

namespace config {
struct RowType;
}

// Types of table rows and saved records that only the offline version of the game has.

// The record of a learned skill has a key that consists of the hero and the type of the skill.
constexpr int learnedSkillsPerHero = 100'000;
constexpr int LearnedSkillKey(int hero, int skillPosTypeId) {
  return hero * learnedSkillsPerHero + skillPosTypeId;
}
constexpr int HeroOfLearnedSkill(int key) {
  return key / learnedSkillsPerHero;
}

// The record of worn equipment has a key, too: the hero's id × 100 + the slot.
constexpr int slotsPerHero = 100;

// The values of TaskItem::step.
namespace QuestStep {
enum : int { NotAccepted, Accepted, Finished, Rewarded };
}

constexpr int attemptsPerDungeon = 5;  // each day
constexpr int firstMap = 1001;

// Each gift code has a type. These are the items that the player gets for codes of one type.
struct CdkeyData {
  int32_t type{};
  std::vector<int32_t> inventoryidArray, numArray;
  static const config::RowType rowType;
};

struct MapSeverData {
  int mapID = 0;
  bool isClear = false;
  int floor = 0;
};

// After a sect has invited the player, both isMeet and isCheck are true.
struct MenpaItem {
  int id = 0;
  bool isMeet = false, isCheck = false;
  int exitTime = 0;
};
