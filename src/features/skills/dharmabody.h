#pragma once

#include <string>
#include <utility>
#include <vector>

#include "ui/Rows.h"

struct FaShenData;
struct Skill;

// Helpers for the panels of the dharma body (fashen) and the golden body (jinshen). These are two
// spirit bodies that the player trains, because they give attributes and skills to his hero.

// How far the player has trained one of the two bodies. Each row of fashenData has separate columns
// for the dharma body and the golden body.
struct Body {
  explicit Body(int index);  // 0 for the dharma body, 1 for the golden one

  const char* Name() const { return isGolden ? "金身" : "法身"; }
  bool IsAtTop() const;
  const FaShenData& Row() const;  // the row of its level; the first one if it isn't activated
  const FaShenData& Next() const;
  // Returns the price of the level that the row describes, as pairs of an item's id and a count.
  std::vector<std::pair<int, int>> PriceOf(const FaShenData& row) const;

  bool isGolden;
  int level, exp, booksUsed;
  std::vector<int> skills;
};

// A slot for a skill of the dharma body or the golden body. A tap opens a description of the skill.
class FaShenSkillItemUI final : public Component {
 public:
  void SetInfo(int id);  // 0 for an empty slot

 private:
  void OnBtnClick();

  Image icon{this, "icon"};
  Button btn{this, "icon", &FaShenSkillItemUI::OnBtnClick};
  Label name{this, "name"};

  const Skill* skill = nullptr;
};

// The upper part of each panel for the dharma body and the golden body. It shows the body's
// picture, its level, and what the next level requires.
class BodyHead {
 public:
  explicit BodyHead(Component* panel);
  void Show(const Body& body) const;

 private:
  Image icon;
  Label title, level, exp, need, slots;
};

void FillSkills(Rows<FaShenSkillItemUI>& cells, const Body& body);

// Open the panel where a body is trained, and the one where it learns divine abilities. `body` is 0
// for the dharma body and 1 for the golden body.
void ShowCultivation(int body);
void ShowBodySkills(int body);
