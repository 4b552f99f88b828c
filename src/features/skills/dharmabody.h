#pragma once

#include <string>
#include <utility>
#include <vector>

#include "ui/Rows.h"

struct FaShenData;
struct Skill;

// A spirit body that helps the hero: the dharma body (fashen) or the golden body (jinshen).
struct Body {
  explicit Body(int index);  // 0 for the dharma body, 1 for the golden one

  const char* Name() const { return isGolden ? "金身" : "法身"; }
  bool IsAtTop() const;
  const FaShenData& Row() const;  // the row of its level; the first one if it isn't activated
  const FaShenData& Next() const;
  // Returns what it takes to reach the level that `row` describes, as pairs of item id and count.
  std::vector<std::pair<int, int>> PriceOf(const FaShenData& row) const;

  bool isGolden;
  int level, exp, booksUsed;
  std::vector<int> skills;
};

// The button for a skill of a spirit body.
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

// The upper part of the panels for spirit bodies, with the body's picture and level.
class BodyHead {
 public:
  explicit BodyHead(Component* panel);
  void Show(const Body& body) const;

 private:
  Image icon;
  Label title, level, exp, need, slots;
};

void FillSkills(Rows<FaShenSkillItemUI>& cells, const Body& body);

// Open the pages where the player trains a spirit body (0 or 1, as above) and teaches it skills.
void ShowCultivation(int body);
void ShowBodySkills(int body);
