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

// One boss in a list from which the player chooses.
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

// The same for the bosses that a couple fights. Their line always tells the level, never a realm.
class SelfFuQiBossMenuToggleItemUI final : public SelfBossMenuToggleItemUI {
 public:
  void SetInfo(const BossData& boss, const GameServerMessage::TongXinSuoBossInfo& info,
               bool isChosen);
};

// The state of a boss, or nullptr when the server hasn't told of it.
const BossItem* StateOfBoss(int id);
// The bosses of that kind whose state is known, in the order of the table.
std::vector<int> KnownBosses(BossType type);
// The boss that the player has chosen, or the first of the list when that one isn't in it.
int ChosenOf(const std::vector<int>& ids, int chosen);
