#pragma once

#include "config/ability.h"
#include "protocol/fight.h"

class CombatCharacter;

namespace BuffTag {
constexpr int32_t Removable = 103, Harmful = 1001, Copied = 1004;
}

// The numbers of a buff: those of its row, and what a skill adds to the buffs that it gives.
struct BuffParam {
  explicit BuffParam(const Buff& buff);

  int32_t times{}, iParam{}, buffParam1{}, buffParam2{}, buffParam3{}, buffParam4{};
  std::vector<int32_t> intArrayParam1, intArrayParam2, intArrayParam3, intArrayParam4;
};

// One buff on one fighter.
class BuffItem {
 public:
  BuffItem(const Buff& buff, int32_t index, CombatCharacter* chaofengTarget);
  explicit BuffItem(const GameServerMessage::BuffUpdateInfo& info);  // for showing a record

  void AddXZBuff(const Buff& buff);
  void ChangeTimes(int num);
  bool Is(BuffType type) const { return buff->buttType == type && buff->isCombat; }
  bool IsPermanent() const { return times == -1; }
  bool IsShown() const { return buff->isCombat && buff->isShow; }
  // The entry for the record: the buff has come, or gone.
  GameServerMessage::BuffUpdateInfo Change(GameServerMessage::CmdPackageUpdateType type) const;

  int32_t index{};  // its number in the fight
  const Buff* buff{};
  int32_t times{};  // how many more turns of its carrier it lasts; -1: for ever
  // The fighter who gave the buff. A taunted unit must attack him, and some marks depend on him.
  CombatCharacter* chaofengTarget{};
  int32_t leftMianyiTimes{};  // how often it still grants immunity; -1: always
  // What is left of a shield, or how many critical hits are still certain. A shield against buffs
  // (MianYiHuChi) only works while it is 0.
  float leftValues{};
  BuffParam buffParam;
};
