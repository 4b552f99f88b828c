#pragma once

#include <string>

class Cost;
struct Skill;
struct SkillPosTypeData;

// A line of skills as the main character has it: how far he has learned it, and which row counts.
//
//   const SkillLine line(101001);
//   name.SetText(line.Title());  // 御剑诀 3+2/10
class SkillLine {
 public:
  explicit SkillLine(int skillPosTypeId);
  explicit SkillLine(const SkillPosTypeData& learned);

  const SkillPosTypeData* Learned() const { return learned; }  // none before that
  int Level() const;                                           // reached by learning, 0 before that
  const Skill& Own() const;    // the row that he has learned, else the line's first one
  const Skill& Final() const;  // with the levels that others add, as far as the line goes
  const Skill* Next() const;   // what he may learn next; none at the top
  std::string Title() const;
  std::string Cost() const;  // of true essence

 private:
  const Skill& RowAt(int id) const;

  int line;
  const SkillPosTypeData* learned = nullptr;
};

// The line of that row, if the main character has learned it and has come so far, with what others
// add or without.
const SkillPosTypeData* LearnedUpTo(int skillID, bool withAdded);

// The next level of a line of the heavenly books: all that it takes, and why it can't be learned.
// What was reached before takes only the books' points again.
Cost PriceOf(const Skill& next);
std::string WhyNotLearned(const Skill& next);

// A skill as a seal: the higher the realm that it asks for, the better its colour.
void ShowSkill(const class Image& icon, const Skill& row);
