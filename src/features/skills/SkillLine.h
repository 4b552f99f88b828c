#pragma once

#include <string>

class Cost;
struct Skill;
struct SkillPosTypeData;

// A skill with all its levels, and how far the main character has learned it. Each level is a row
// of skillData. The id of the first row stands for the whole skill:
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

// `skillID` is the id of one level of a skill. Returns what the main character has learned of this
// skill, or nullptr if he hasn't reached that level. If withAdded is true, bonus levels count as
// well.
const SkillPosTypeData* LearnedUpTo(int skillID, bool withAdded);

// PriceOf returns what this level of a skill from a heavenly book costs. If the player had the
// level before he reset his skills, he only pays the points of the books again. WhyNotLearned
// returns why he can't learn it, or an empty text if he can.
Cost PriceOf(const Skill& next);
std::string WhyNotLearned(const Skill& next);

// Shows a skill's icon in one of the colours that stand for the quality of items. Skills that
// require a higher realm get the colour of a better quality.
void ShowSkill(const class Image& icon, const Skill& row);
