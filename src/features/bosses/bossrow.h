#pragma once

#include <vector>

#include "ui/Widgets.h"

enum class BossType : int32_t;
struct BossItem;

// One boss in a list from which the player chooses.
class SelfBossMenuToggleItemUI : public Component {
 public:
  void SetInfo(const BossItem& item, bool isChosen);

 private:
  Label NameText{this, "label"};
  Image KillTips{this, "killTips"};
  Image chosen{this, "chosen"};
};

// What the server has told of that boss. It may not have told anything.
const BossItem* StateOfBoss(int id);
// The bosses of that kind that it has told of, in the order of the table.
std::vector<int> KnownBosses(BossType type);
// Whom the player chose; the first one when there is none like that.
int ChosenOf(const std::vector<int>& ids, int chosen);
