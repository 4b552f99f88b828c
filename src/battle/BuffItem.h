#pragma once

#include "config/ability.h"
#include "protocol/fight.h"

class CombatCharacter;

namespace BuffTag {
constexpr int32_t Removable = 103, Harmful = 1001, Copied = 1004;
}

// How long one buff lasts (`times`), and its other numbers, whose meaning depends on the type of
// buff. All begin with the values from the table, and some skills increase them.
struct BuffParam {
  int32_t times{}, iParam{}, buffParam1{}, buffParam2{}, buffParam3{}, buffParam4{};
  std::vector<int32_t> intArrayParam1, intArrayParam2, intArrayParam3, intArrayParam4;
};

// A temporary effect on one fighter. It can also be harmful, such as poison.
class BuffItem {
 public:
  BuffItem(const Buff& buff, int32_t index, CombatCharacter* chaofengTarget);
  // Creates a buff for the replay of a recorded fight.
  explicit BuffItem(const GameServerMessage::BuffUpdateInfo& info);

  void AddXZBuff(const Buff& buff);
  void ChangeTimes(int num);
  bool Is(BuffType type) const { return buff->buttType == type && buff->isCombat; }
  bool IsPermanent() const { return times == permanent; }
  bool IsShown() const { return buff->isCombat && buff->isShow; }
  // Returns an entry for the fight's record, which says whether this buff was given or removed.
  GameServerMessage::BuffUpdateInfo Change(GameServerMessage::CmdPackageUpdateType type) const;

  static constexpr int32_t permanent = -1;  // a value of `times`

  int32_t index{};  // a unique number within the fight
  const Buff* buff{};
  int32_t times{};                    // remaining turns of the fighter who has it, or `permanent`
  CombatCharacter* chaofengTarget{};  // who gave the buff; the bearer of a taunt must attack him
  int32_t leftMianyiTimes{};          // how often it still grants immunity; -1: always
  // Depends on the buff: the damage that a shield can still absorb, or how many critical hits are
  // still guaranteed. A buff that blocks other buffs stops doing so when this is above 0.
  float leftValues{};
  BuffParam buffParam;
};
