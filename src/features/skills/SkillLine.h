#pragma once

#include <string>

class Cost;
struct Skill;
struct SkillPosTypeData;

// A line is a skill with all its levels, each of which is a row of the table. This is a line as the
// main character has learned it:
//
//   const SkillLine line(101001);
//   name.SetText(line.Title());  // 御剑诀 3+2/10
class SkillLine {
 public:
  explicit SkillLine(int skillPosTypeId);
  explicit SkillLine(const SkillPosTypeData& learned);

  const SkillPosTypeData* Learned() const { return learned; }  // nullptr before he has learned it
  int Level() const;                                           // the learned level, 0 before that
  const Skill& Own() const;    // the row of the learned level, or the first one
  const Skill& Final() const;  // the row of the level with bonuses, up to the last one
  const Skill* Next() const;   // the next row to learn, or nullptr at the top
  std::string Title() const;
  std::string Cost() const;  // the true essence that a cast takes

 private:
  const Skill& RowAt(int id) const;

  int line;
  const SkillPosTypeData* learned = nullptr;
};

// Returns the line that contains this row, if the main character has reached it, or else nullptr.
// Bonus levels count only when withAdded is set.
const SkillPosTypeData* LearnedUpTo(int skillID, bool withAdded);

// The price of the next level of a skill from the heavenly books, and why it can't be learned. A
// level that was reached before a reset costs only the books' points.
Cost PriceOf(const Skill& next);
std::string WhyNotLearned(const Skill& next);

// Shows a skill as a seal, in a better colour for a higher realm that it asks for.
void ShowSkill(const class Image& icon, const Skill& row);
