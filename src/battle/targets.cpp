#include "battle/CombatManager.h"

using enum TargetType;

namespace {

bool AimsAtOwnSide(TargetType type) {
  return (type >= Self && type <= SelfDeadRand1) ||
         (type >= SelfRandomNumRandomTarget && type <= SelfATKBest);
}

}  // namespace

Units CombatCharacter::ChooseSkillTarget(TargetType type, bool ismeihuoAttack,
                                         bool isAttackYinshen) {
  const CharacterManager& units = battle.characterManager;
  const auto upToThree = [this] { return battle.fight->dice.Draw(1, 4); };
  Units targets;

  if (AimsAtOwnSide(type)) {
    switch (type) {
      case SelfRandom1:
        return units.RandomSelfTarget(*this, 1);
      case SelfRandom2:
        return units.RandomSelfTarget(*this, 2);
      case SelfAll:
        return units.RandomSelfTarget(*this, 3);
      case SelfWeak:
        targets.Add(units.WeakTarget(*this, true, isAttackYinshen, false));
        break;
      case SelfStrong:
        targets.Add(units.StrongTarget(*this, true, isAttackYinshen));
        break;
      case SelfDeadRand1:
        return units.DeadSelfRndom(*this, 1);
      case SelfRandomNumRandomTarget:
        targets = units.RandomSelfTarget(*this, upToThree());
        targets.Remove(this);
        break;
      case SelfHpPercentLeast:
        targets.Add(units.WeakTarget(*this, true, isAttackYinshen, true));
        break;
      case SelfFarest:
        targets.Add(units.SelfFarest(*this, isAttackYinshen));
        break;
      case SelfNearest:
        targets.Add(units.SelfNearest(*this, isAttackYinshen));
        break;
      case SelfATKBest:
        targets.Add(units.AtkbestTarget(*this));
        break;
      default:
        targets.Add(this);
    }
    return targets;
  }

  // A charmed fighter attacks his own side, but not himself.
  const auto first = [&](int posType) {
    targets.Add(ismeihuoAttack
                    ? units.SelfSingleTargetForPosType(*this, posType, isAttackYinshen)
                    : units.OppseiteSingleTargetForPosType(*this, posType, isAttackYinshen));
  };
  const auto random = [&](int num) {
    targets = ismeihuoAttack ? units.RandomSelfTarget(*this, num)
                             : units.RandomTarget(*this, num, isAttackYinshen);
  };
  switch (type) {
    case OppisitePos2:
      first(2);
      break;
    case OppisitePos3:
      first(3);
      break;
    case OppisiteRandom1:
      random(1);
      break;
    case OppisiteRandom2:
      random(2);
      break;
    case OppisiteAll:
      random(3);
      break;
    case OppisiteWeak:
      targets.Add(units.WeakTarget(*this, ismeihuoAttack, isAttackYinshen, false));
      break;
    case OppisiteStrong:
      targets.Add(units.StrongTarget(*this, ismeihuoAttack, isAttackYinshen));
      break;
    case OppisiteRandomNumRandomTarget:
      random(upToThree());
      break;
    default:
      first(1);
  }
  if (ismeihuoAttack) targets.Remove(this);
  return targets;
}
