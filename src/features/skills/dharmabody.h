#pragma once

#include <string>
#include <utility>
#include <vector>

#include "ui/Rows.h"

struct FaShenData;
struct Skill;

// What the pages of the second body share.

// One of the two bodies, as it is now. Each has its own columns in the table.
struct Body {
  explicit Body(int index);  // 0 the dharma body, 1 the golden one

  const char* Name() const { return isGolden ? "金身" : "法身"; }
  bool IsAtTop() const;
  const FaShenData& Row() const;  // the first one tells what a body will be that isn't there yet
  const FaShenData& Next() const;
  std::vector<std::pair<int, int>> PriceOf(const FaShenData& row) const;  // items and counts

  bool isGolden;
  int level, exp, booksUsed;
  std::vector<int> skills;
};

// A place for an ability. A tap tells what the ability does.
class FaShenSkillItemUI final : public Component {
 public:
  void SetInfo(int id);  // 0 for an empty one

 private:
  void OnBtnClick();

  Image icon{this, "icon"};
  Button btn{this, "icon", &FaShenSkillItemUI::OnBtnClick};
  Label name{this, "name"};

  const Skill* skill = nullptr;
};

// Its picture, its level and what the next one asks for.
class BodyHead {
 public:
  explicit BodyHead(Component* panel);
  void Show(const Body& body) const;

 private:
  Image icon;
  Label title, level, exp, need, slots;
};

void FillSkills(Rows<FaShenSkillItemUI>& cells, const Body& body);

// Open the pages that raise a body, and teach it.
void ShowCultivation(int body);
void ShowBodySkills(int body);
