#pragma once

#include <string>

class Cost;
struct Skill;
struct SkillPosTypeData;

// A skill with all its levels. The id of the first level stands for the whole skill:
//
//   const SkillLine line(101001);
//   name.SetText(line.Title());  // 御剑诀 3+2/10 (level 3 of 10, plus 2 bonus levels)
class SkillLine {
 public:
  explicit SkillLine(int skillPosTypeId);
  explicit SkillLine(const SkillPosTypeData& learned);

  const SkillPosTypeData* Learned() const { return learned; }  // nullptr if he hasn't learned it
  int Level() const;                                           // the learned level, or 0
  const Skill& Own() const;        // the learned level, or the first one
  const Skill& WithBonus() const;  // the learned level plus bonus levels, at most the last one
  const Skill* Next() const;       // the level to learn next, or nullptr at the top
  std::string Title() const;
  std::string Cost() const;  // says how much true essence it costs to cast the skill

 private:
  const Skill& RowAt(int id) const;

  int line;
  const SkillPosTypeData* learned = nullptr;
};

// Return whether the player has reached this level of a skill. For example, 101003 stands for level
// 3 of the skill 101001. ReachesWithBonus counts bonus levels, too.
bool HasLearned(int skillID);
bool ReachesWithBonus(int skillID);

// Returns the highest level of this skill that the player has ever learned. After a reset, he can
// learn the skill up to this level again for nothing but points.
int EverReached(int skillPosTypeId);

Cost PriceOf(const Skill& next);
std::string WhyNotLearned(const Skill& next);

// Shows a skill's icon in a colour that depends on the required realm of cultivation.
void ShowSkill(const class Image& icon, const Skill& row);
// Lets the skill's light shine on the card behind its icon and its texts.
void ShowSkillCard(const class SceneObject& card, const Skill& row);
