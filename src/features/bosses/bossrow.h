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

// The same for those that a couple fights: they go by their levels alone.
class SelfFuQiBossMenuToggleItemUI final : public SelfBossMenuToggleItemUI {
 public:
  void SetInfo(const BossData& boss, const GameServerMessage::TongXinSuoBossInfo& info,
               bool isChosen);
};

// What the server has told of that boss. It may not have told anything.
const BossItem* StateOfBoss(int id);
// The bosses of that kind that it has told of, in the order of the table.
std::vector<int> KnownBosses(BossType type);
// Whom the player chose; the first one when there is none like that.
int ChosenOf(const std::vector<int>& ids, int chosen);
