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
  const Skill& Own() const;    // the learned level, or the first one
  const Skill& Final() const;  // the learned level plus bonus levels, at most the last one
  const Skill* Next() const;   // the level to learn next, or nullptr at the top
  std::string Title() const;
  std::string Cost() const;  // says how much true essence it costs to cast the skill

 private:
  const Skill& RowAt(int id) const;

  int line;
  const SkillPosTypeData* learned = nullptr;
};

// `skillID` stands for a skill at a certain level, for example 101003 for level 3 of the skill
// 101001. Returns the player's skill if he has reached this level, otherwise nullptr. If withAdded
// is true, bonus levels count too.
const SkillPosTypeData* LearnedUpTo(int skillID, bool withAdded);

Cost PriceOf(const Skill& next);
std::string WhyNotLearned(const Skill& next);

// Shows a skill's icon in a colour that depends on the required realm of cultivation.
void ShowSkill(const class Image& icon, const Skill& row);
