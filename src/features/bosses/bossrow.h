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

// A row in a list of bosses, with his head in front of his land, and a mark if he is dead. A boss
// is out of reach if the player's level or realm doesn't allow him to fight this one.
class SelfBossMenuToggleItemUI : public Component {
 public:
  void SetInfo(const BossItem& item, bool isChosen, bool isInReach);
  // Makes a boss who can be fought stand out from locked ones. The next SetInfo takes it back.
  void ShowWarmRim() const;

 protected:
  void ShowFrame(bool isChosen) const;  // a golden one around the chosen boss
  void ShowHead(const std::string& boss, bool isKilled, bool isInReach) const;

  Label NameText{this, "texts/label"};

 private:
  Image lair{this, "lair"};
  Image frame{this, "frame"};
  Image head{this, "mark"};
  Image lock{this, "texts/lock"};
  Image KillTips{this, "killTips"};
};

// A row in the list of the bosses that only couples can fight.
class SelfFuQiBossMenuToggleItemUI final : public SelfBossMenuToggleItemUI {
 public:
  void SetInfo(const BossData& boss, const GameServerMessage::TongXinSuoBossInfo& info,
               bool isChosen, bool isInReach = true);
};

// Returns the hit points and other data of a boss, or nullptr if they are unknown.
const BossItem* StateOfBoss(int id);
// Returns the ids of all bosses of this type that the server has sent.
std::vector<int> KnownBosses(BossType type);
// Returns `chosen` if the list contains it, otherwise the first boss.
int ChosenOf(const std::vector<int>& ids, int chosen);
