#pragma once

#include <string>

class Cost;
struct Skill;
struct SkillPosTypeData;

// A skill with all its levels. The id of the first level stands for the whole skill:
//
//   const SkillLine line(101001);
//   name.SetText(line.Title());  // 御剑诀 3+2/10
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

// Returns the player's record of a skill, or nullptr if he is below this level. withAdded includes
// bonus levels.
const SkillPosTypeData* LearnedUpTo(int skillID, bool withAdded);

// WhyNotLearned returns an empty text if the player can learn this level of a skill.
Cost PriceOf(const Skill& next);
std::string WhyNotLearned(const Skill& next);

// Shows a skill's icon in a colour that depends on the required realm of cultivation.
void ShowSkill(const class Image& icon, const Skill& row);
