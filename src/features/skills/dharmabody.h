#pragma once

#include <string>
#include <utility>
#include <vector>

#include "ui/Rows.h"

struct FaShenData;
struct Skill;

// What the pages of the dharma body and the golden body share.

// The present state of one of the two bodies. Each has its own columns in the table.
struct Body {
  explicit Body(int index);  // 0 for the dharma body, 1 for the golden one

  const char* Name() const { return isGolden ? "金身" : "法身"; }
  bool IsAtTop() const;
  const FaShenData& Row() const;  // the row of its level, or the first one before it is activated
  const FaShenData& Next() const;
  std::vector<std::pair<int, int>> PriceOf(const FaShenData& row) const;  // pairs of item and count

  bool isGolden;
  int level, exp, booksUsed;
  std::vector<int> skills;
};

// A slot for an ability. A tap describes the ability.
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

// The head of these pages: the body's picture, its level, and what the next level asks for.
class BodyHead {
 public:
  explicit BodyHead(Component* panel);
  void Show(const Body& body) const;

 private:
  Image icon;
  Label title, level, exp, need, slots;
};

void FillSkills(Rows<FaShenSkillItemUI>& cells, const Body& body);

// These open the page that trains a body, and the one that teaches it abilities.
void ShowCultivation(int body);
void ShowBodySkills(int body);
