#pragma once

#include <string>
#include <vector>

#include "ui/Widgets.h"

enum class BossType : int32_t;
struct BossData;
struct BossItem;

namespace GameServerMessage {
struct TongXinSuoBossInfo;
}

// A row with the name of a boss, in a list from which the player chooses one. A mark shows that the
// boss is dead.
class SelfBossMenuToggleItemUI : public Component {
 public:
  void SetInfo(const BossItem& item, bool isChosen);

 protected:
  void Show(const std::string& name, bool isKilled, bool isChosen) const;

 private:
  Label NameText{this, "label"};
  Image KillTips{this, "killTips"};
  Image chosen{this, "chosen"};
};

// A row with a boss that only couples can fight. It always shows the boss's level. Rows of other
// bosses may show a rank of cultivation instead.
class SelfFuQiBossMenuToggleItemUI final : public SelfBossMenuToggleItemUI {
 public:
  void SetInfo(const BossData& boss, const GameServerMessage::TongXinSuoBossInfo& info,
               bool isChosen);
};

// Returns the state of a boss, such as its hit points, or nullptr if the server hasn't sent it.
const BossItem* StateOfBoss(int id);
// Returns the bosses of this type whose state is known, in the order of the table.
std::vector<int> KnownBosses(BossType type);
// Returns the boss that the player has chosen or, if it isn't in the list, the first one of the
// list.
int ChosenOf(const std::vector<int>& ids, int chosen);
