#include "battle/CombatManager.h"
#include "battle/sides.h"

namespace {

// Draws how many fighters a skill affects, from one to all of a side.
int RandomNum(const CombatCharacter& caster) {
  return caster.battle.fight->dice.Draw(1, fightersOfSide + 1);
}

// Chooses opponents of a fighter, or friends if he is charmed. isAttackYinshen adds hidden ones.
Units ChooseOpponents(const CombatCharacter& attacker, TargetType type, bool isCharmed,
                      bool isAttackYinshen) {
  const CharacterManager& units = attacker.battle.characterManager;
  const auto at = [&](int position) {
    return isCharmed ? units.SelfSingleTargetForPosType(attacker, position, isAttackYinshen)
                     : units.OppseiteSingleTargetForPosType(attacker, position, isAttackYinshen);
  };
  // Random friends can be hidden ones, too. Whether the attack reaches them is checked later.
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
      return random(fightersOfSide);
    case OppisiteWeak:
      return units.WeakTarget(attacker, isCharmed, isAttackYinshen, /*isHpPercent=*/false);
    case OppisiteStrong:
      return units.StrongTarget(attacker, isCharmed, isAttackYinshen);
    case OppisiteRandomNumRandomTarget:
      return random(RandomNum(attacker));
    default:
      return at(1);
  }
}

}  // namespace

// Returns the fighters whom a skill affects. With ismeihuoAttack, the caster is charmed and attacks
// his own side. With isAttackYinshen, the skill also reaches hidden fighters.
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
      return units.RandomSelfTarget(*this, fightersOfSide);
    case SelfWeak:
      return units.WeakTarget(*this, /*isSelf=*/true, isAttackYinshen, /*isHpPercent=*/false);
    case SelfStrong:
      return units.StrongTarget(*this, /*isSelf=*/true, isAttackYinshen);
    case SelfDeadRand1:
      return units.DeadSelfRndom(*this, 1);
    case SelfRandomNumRandomTarget: {
      Units friends = units.RandomSelfTarget(*this, RandomNum(*this));
      friends.Remove(this);  // unlike SelfRandom1 and SelfRandom2, this never includes him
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
