#pragma once

#include "config/ability.h"
#include "protocol/fight.h"

class CombatCharacter;

// What the tags of buffs mean.
namespace BuffTag {
constexpr int32_t Removable = 103, Harmful = 1001, Copied = 1004;
}

// What a buff does, in numbers. A skill can strengthen the buffs that it gives.
struct BuffParam {
  explicit BuffParam(const Buff& buff);

  int32_t times{}, iParam{}, buffParam1{}, buffParam2{}, buffParam3{}, buffParam4{};
  std::vector<int32_t> intArrayParam1, intArrayParam2, intArrayParam3, intArrayParam4;
};

// One buff on one fighter.
class BuffItem {
 public:
  BuffItem(const Buff& buff, int32_t index, CombatCharacter* chaofengTarget);
  explicit BuffItem(const GameServerMessage::BuffUpdateInfo& info);  // to be shown in a replay

  void AddXZBuff(const Buff& buff);
  void ChangeTimes(int num);
  bool Is(BuffType type) const { return buff->buttType == type && buff->isCombat; }
  bool IsPermanent() const { return times == -1; }
  bool IsShown() const { return buff->isCombat && buff->isShow; }
  // What the record says of it.
  GameServerMessage::BuffUpdateInfo Change(GameServerMessage::CmdPackageUpdateType type) const;

  int32_t index{};  // its number in the fight
  const Buff* buff{};
  int32_t times{};  // turns of its carrier that are left; -1: it stays
  // Who gave it: whom a taunted unit must attack, and whom a mark serves.
  CombatCharacter* chaofengTarget{};
  int32_t leftMianyiTimes{};  // how often it still grants immunity; -1: always
  float leftValues{};         // what is left of a shield, or of sure critical hits
  BuffParam buffParam;
};
