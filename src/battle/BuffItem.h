#pragma once

#include "config/ability.h"
#include "protocol/fight.h"

class CombatCharacter;

namespace BuffTag {
constexpr int32_t Removable = 103, Harmful = 1001, Copied = 1004;
}

// The parameters of a buff: those from its table row, and what a skill adds to the buffs that it
// gives.
struct BuffParam {
  explicit BuffParam(const Buff& buff);

  int32_t times{}, iParam{}, buffParam1{}, buffParam2{}, buffParam3{}, buffParam4{};
  std::vector<int32_t> intArrayParam1, intArrayParam2, intArrayParam3, intArrayParam4;
};

// One buff on one fighter.
class BuffItem {
 public:
  BuffItem(const Buff& buff, int32_t index, CombatCharacter* chaofengTarget);
  // Creates a buff for showing the record of a fight.
  explicit BuffItem(const GameServerMessage::BuffUpdateInfo& info);

  void AddXZBuff(const Buff& buff);
  void ChangeTimes(int num);
  bool Is(BuffType type) const { return buff->buttType == type && buff->isCombat; }
  bool IsPermanent() const { return times == -1; }
  bool IsShown() const { return buff->isCombat && buff->isShow; }
  // Returns an entry for the record of the fight, which says that the buff was added or removed.
  GameServerMessage::BuffUpdateInfo Change(GameServerMessage::CmdPackageUpdateType type) const;

  int32_t index{};  // a unique number within the fight
  const Buff* buff{};
  int32_t times{};  // remaining turns of the fighter who has it; -1: permanent
  // The fighter who gave the buff. A taunted fighter must attack him, and the effect of some marks
  // depends on him.
  CombatCharacter* chaofengTarget{};
  int32_t leftMianyiTimes{};  // how often it still grants immunity; -1: always
  // The damage that a shield can still absorb, or the number of critical hits that are still
  // certain. A shield against buffs (MianYiHuChi) only works while this is 0.
  float leftValues{};
  BuffParam buffParam;
};
