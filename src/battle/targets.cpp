#include "battle/CombatManager.h"

namespace {

// Chooses opponents of a fighter, or his friends if he is charmed.
// With isAttackYinshen, he can also choose hidden fighters.
Units ChooseOpponents(const CombatCharacter& attacker, TargetType type, bool isCharmed,
                      bool isAttackYinshen) {
  const CharacterManager& units = attacker.battle.characterManager;
  const auto at = [&](int position) {
    return isCharmed ? units.SelfSingleTargetForPosType(attacker, position, isAttackYinshen)
                     : units.OppseiteSingleTargetForPosType(attacker, position, isAttackYinshen);
  };
  const auto random = [&](int num) {
    return isCharmed ? units.RandomSelfTarget(attacker, num)
                     : units.RandomTarget(attacker, num, isAttackYinshen);
  };
  using enum TargetType;
  switch (type) {
    case OppisitePos2:
      return at(2);
    case OppisitePos3:
      return at(3);
    case OppisiteRandom1:
      return random(1);
    case OppisiteRandom2:
      return random(2);
    case OppisiteAll:
      return random(3);
    case OppisiteWeak:
      return units.WeakTarget(attacker, isCharmed, isAttackYinshen, /*isHpPercent=*/false);
    case OppisiteStrong:
      return units.StrongTarget(attacker, isCharmed, isAttackYinshen);
    case OppisiteRandomNumRandomTarget:
      return random(attacker.battle.fight->dice.Draw(1, 4));
    default:
      return at(1);
  }
}

}  // namespace

// Returns the fighters whom a skill affects. With ismeihuoAttack the caster is charmed, and attacks
// his own side.
// With isAttackYinshen, the skill also reaches hidden fighters.
Units CombatCharacter::ChooseSkillTarget(TargetType type, bool ismeihuoAttack,
                                         bool isAttackYinshen) {
  const CharacterManager& units = battle.characterManager;
  using enum TargetType;
  switch (type) {
    case Self:
      return this;
    case SelfRandom1:
      return units.RandomSelfTarget(*this, 1);
    case SelfRandom2:
      return units.RandomSelfTarget(*this, 2);
    case SelfAll:
      return units.RandomSelfTarget(*this, 3);
    case SelfWeak:
      return units.WeakTarget(*this, /*isSelf=*/true, isAttackYinshen, /*isHpPercent=*/false);
    case SelfStrong:
      return units.StrongTarget(*this, /*isSelf=*/true, isAttackYinshen);
    case SelfDeadRand1:
      return units.DeadSelfRndom(*this, 1);
    case SelfRandomNumRandomTarget: {
      Units friends = units.RandomSelfTarget(*this, battle.fight->dice.Draw(1, 4));
      friends.Remove(this);
      return friends;
    }
    case SelfHpPercentLeast:
      return units.WeakTarget(*this, /*isSelf=*/true, isAttackYinshen, /*isHpPercent=*/true);
    case SelfFarest:
      return units.SelfFarest(*this, isAttackYinshen);
    case SelfNearest:
      return units.SelfNearest(*this, isAttackYinshen);
    case SelfATKBest:
      return units.AtkbestTarget(*this);
    default: {
      Units targets = ChooseOpponents(*this, type, ismeihuoAttack, isAttackYinshen);
      if (ismeihuoAttack) targets.Remove(this);  // nobody attacks himself
      return targets;
    }
  }
}
