/*
 * Sets up the fighters of both sides, runs the start of each round and picks targets. The deque
 * `units` owns the fighters, while the three lists only point into it, so InitCombatUnit has to
 * fill them before the other methods are of use. Target methods first narrow a side down to those
 * who are standing, reachable or raisable. Then they take the first in an order of positions, the
 * one with the highest measure, or a random few. The random choices draw from the fight's dice, so
 * changing how often or in what order they draw changes the rest of the fight.
 */
#include "battle/CharacterManager.h"

#include <map>

#include "battle/CombatManager.h"
#include "battle/sides.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "engine/Log.h"

namespace {

// Keeps the order of `side`, on which the choice between equals in Most and the result of a
// shuffle depend.
template <class Condition>
Units Filter(const Units& side, Condition condition) {
  Units fitting;
  for (CombatCharacter* unit : side)
    if (condition(*unit)) fitting.Add(unit);
  return fitting;
}

// Being hidden (Yinshen) protects a fighter only if the caller doesn't pass isAttackYinshen. The
// fallen are never reachable.
bool IsReachable(const CombatCharacter& unit, bool isAttackYinshen) {
  return unit.IsStanding() && (isAttackYinshen || !unit.Has(BuffType::Yinshen));
}

Units Standing(const Units& side) {
  return Filter(side, [](const CombatCharacter& unit) { return unit.IsStanding(); });
}

// A fallen fighter with an UnRelive buff is left out, so neither DeadSelfRndom nor AtkbestTarget
// can choose him.
Units Raisable(const Units& side) {
  return Filter(side, [](const CombatCharacter& unit) {
    return !unit.IsStanding() && !unit.Has(BuffType::UnRelive);
  });
}

Units Reachable(const Units& side, bool isAttackYinshen) {
  return Filter(side, [=](const auto& unit) { return IsReachable(unit, isAttackYinshen); });
}

using Order = std::array<int, fightersOfSide>;

// Returns the first reachable fighter of a side in this order of positions, from 1 to 3.
CombatCharacter* First(const Units& side, const Order& positions, bool isAttackYinshen) {
  for (int position : positions)
    if (CombatCharacter* unit = side[position - 1]; unit && IsReachable(*unit, isAttackYinshen))
      return unit;
  return nullptr;
}

// `posType` must be 1 to 3, because it is used as an index without a check. With 2, for example,
// the order is 2, 1, 3: if the fighter in the middle can't be reached, the first one is tried, and
// then the third.
CombatCharacter* FirstFrom(int posType, const Units& side, bool isAttackYinshen) {
  static constexpr Order orders[] = {{1, 2, 3}, {2, 1, 3}, {3, 2, 1}};
  return First(side, orders[posType - 1], isAttackYinshen);
}

// Returns nullptr if there are no candidates. Only a strictly greater measure replaces the present
// choice, so among equals the earliest in the list wins. To find the lowest value, callers pass a
// negated measure.
template <class Measure>
CombatCharacter* Most(const Units& candidates, Measure measure) {
  CombatCharacter* most = nullptr;
  for (CombatCharacter* unit : candidates)
    if (!most || measure(unit->battleProperty) > measure(most->battleProperty)) most = unit;
  return most;
}

// Returns the monsters in the order of their positions, without those for whom there is no room.
std::vector<const Monster*> MonstersOf(const CombatPoint& point, const CsvManager& tables) {
  // The map sorts by position, and a later monster replaces an earlier one at the same position.
  // For positions {3, 1} and monsters {a, b}, the result is b, a. The positions serve only for
  // sorting: AddMonsters numbers the monsters without gaps.
  std::map<int32_t, const Monster*> byPosition;
  for (size_t i = 0; i < std::min(point.posArray.size(), point.monsteridArray.size()); i++) {
    const int32_t id = point.monsteridArray[i];
    if (const Monster* monster = tables.monster.Find(id))
      byPosition[point.posArray[i]] = monster;
    else
      Log::Warning("combat point {} has an unknown monster {}", point.id, id);
  }
  std::vector<const Monster*> monsters;
  for (const auto& [position, monster] : byPosition)
    if (monsters.size() < fightersOfSide) monsters.push_back(monster);
  return monsters;
}

}  // namespace

// Puts the fighters of both sides into their places.
void CharacterManager::InitCombatUnit(const Fight& fight) {
  // In a chain of fights, the party goes on as it has left the last one. Its buffs may still point
  // to the enemies of that fight, so `units` keeps them, too.
  const bool isPartyKept = fight.isConitueState && !playerCharacterDic.IsEmpty();
  // The lists are emptied along with `units`, since clearing the deque destroys the fighters to
  // which they point. Enemies of the last fight are destroyed here too, and their list is emptied
  // below before anything reads it.
  if (!isPartyKept) {
    playerCharacterDic.Clear();
    units.clear();
    AddCharacters(fight.party, CharacterType::Player);
  }

  // This forgets only the pointers. When the party is kept, the old enemies themselves stay in
  // `units`.
  enemyCharacterDic.Clear();
  if (!fight.rivals.empty())
    AddCharacters(fight.rivals, CharacterType::Enemy);
  else if (fight.combatPoint)
    AddMonsters(*fight.combatPoint, fight.tables);
  const bool isBossWounded = fight.bossHp > 0;  // by earlier fights
  // Only the first enemy counts as the boss. The minimum means that the stored value can lower his
  // hit points but never raise them: with 5000 from the table and a bossHp of 3200, he starts with
  // 3200.
  if (CombatCharacter* boss = enemyCharacterDic[0]; boss && isBossWounded) {
    float& hp = boss->battleProperty._hp;
    hp = std::min(hp, fight.bossHp);
  }

  // The party comes before the enemies, and the loops over all fighters keep this order. It
  // therefore decides whose abilities work first at the start of a round.
  allCharacterDic = playerCharacterDic;
  for (CombatCharacter* enemy : enemyCharacterDic) allCharacterDic.Add(enemy);
}

void CharacterManager::AddMonsters(const CombatPoint& point, const CsvManager& tables) {
  for (const Monster* monster : MonstersOf(point, tables)) {
    // The position must be computed before NewUnit adds the monster, because it depends on the
    // size so far: the first one gets firstOpponent + 0, the next one firstOpponent + 1.
    const int pos = firstOpponent + int(enemyCharacterDic.Size());
    NewUnit(enemyCharacterDic).SetMonster(*monster, pos, CharacterType::Enemy);
  }
}

// Adding to the end of a deque doesn't move its elements, so the pointers in the lists and in
// buffs stay valid. A vector could move them when it grows.
CombatCharacter& CharacterManager::NewUnit(Units& side) {
  CombatCharacter& unit = units.emplace_back(battle);
  side.Add(&unit);
  return unit;
}

// Adds players' heroes to one side of the fight, as far as there is room.
void CharacterManager::AddCharacters(const std::vector<Shared<CharacterData>>& characters,
                                     CharacterType type) {
  const bool isEnemy = type == CharacterType::Enemy;
  Units& side = isEnemy ? enemyCharacterDic : playerCharacterDic;
  const int firstPos = isEnemy ? firstOpponent : 1;
  for (const auto& character : characters) {
    // A null entry leaves no gap, because the next hero takes the position that it would have had.
    if (!character || side.Size() == fightersOfSide) continue;
    const int pos = firstPos + int(side.Size());
    NewUnit(side).SetCharacterInfo(*character, pos, type);
  }
}

// Checks hit points as well as the state, because poison can take the last hit points of a fighter
// who still counts as standing until RemoveFallen runs. An empty side counts as beaten.
bool CharacterManager::IsBeaten(const Units& side) {
  return std::ranges::none_of(side, [](const CombatCharacter* unit) {
    return unit->battleProperty._hp > 0 && unit->IsStanding();
  });
}

const Units& CharacterManager::Own(const CombatCharacter& unit) const {
  return unit.IsEnemy() ? enemyCharacterDic : playerCharacterDic;
}

const Units& CharacterManager::Other(const CombatCharacter& unit) const {
  return unit.IsEnemy() ? playerCharacterDic : enemyCharacterDic;
}

void CharacterManager::SetWave(int wave) {
  for (CombatCharacter* unit : allCharacterDic) unit->wave = wave;
}

// Starts a round: fighters recover, buffs take effect, and so do abilities, even of the fallen.
void CharacterManager::SetEffectInWaveStart(int wave) {
  using enum AbilityConditionType;
  for (CombatCharacter* unit : allCharacterDic) {
    const BattleProperty& stats = unit->battleProperty;
    // A seal (FengYin) stops only the natural recovery. Abilities and the ticks of healing and
    // poison below go on.
    const bool isSealed = unit->Has(BuffType::FengYin);
    if (unit->IsStanding() && !isSealed) {
      const float hp = stats._hp < stats._hpMax ? stats._relife : 0;
      const float magic = stats._magic < stats._magicMax ? stats._reMagic : 0;
      unit->Recover(hp, magic);
    }
    // Some of these abilities work in each round, and others only in certain rounds.
    for (auto type : {WaveStart, MeiJiangeXGEHuiheJieshuShi, QianXGeHuiHe, StartInXHuihe})
      unit->AbilityEffect(type);
    // Comes after the abilities, so buffs that they have just added to or removed from this list
    // are taken into account.
    for (const auto& item : unit->buffItemList)
      if (item->buff->buttType == BuffType::SpaceHeal || item->buff->buttType == BuffType::Poision)
        unit->Tick(*item);
  }
  RecordWaveStart(wave);  // only now, because abilities can also change other fighters
}

// Records for the replay what the fighters have gained and lost at the start of this round (wave),
// and sets these numbers to 0, so that the next step in the record doesn't contain them again.
void CharacterManager::RecordWaveStart(int wave) {
  RoundAllCharInfo round(wave);
  for (CombatCharacter* unit : allCharacterDic) {
    const bool hasChanged = unit->relifeHpValue > 0 || unit->relifeMpValue > 0 ||
                            unit->zhongduHp > 0 || unit->zhongduMp > 0;
    if (hasChanged)
      round.roundStartdataInfos.push_back({.pos = unit->pos,
                                           .zhongduHp = unit->zhongduHp,
                                           .zhongduMp = unit->zhongduMp,
                                           .relifeHpValue = unit->relifeHpValue,
                                           .relifeMPValue = unit->relifeMpValue});
    unit->relifeHpValue = unit->relifeMpValue = unit->zhongduHp = unit->zhongduMp = 0;
  }
  // A round in which nobody gained or lost anything gets no entry, so the entries can't be matched
  // to rounds by their index.
  if (!round.roundStartdataInfos.empty())
    battle.combatInfo->roundAllCharInfos.push_back(std::move(round));
}

// The check for standing keeps Fall, which also triggers abilities, from running again for those
// who have already fallen.
void CharacterManager::RemoveFallen() {
  for (CombatCharacter* unit : allCharacterDic)
    if (unit->IsStanding() && unit->battleProperty._hp <= 0) unit->Fall();
}

// Standing leaves `deathChar` out only if he is already marked as fallen, so this must be called
// after his state has changed. It also returns a separate list, which stays the same if an ability
// makes another friend fall during the loop.
void CharacterManager::FriendDeadth(const CombatCharacter& deathChar) {
  for (CombatCharacter* unit : Standing(Own(deathChar)))
    unit->AbilityEffect(AbilityConditionType::FriendDeadth);
}

Units CharacterManager::GetAliveCharacters() const {
  return Standing(allCharacterDic);
}

Units CharacterManager::GetMyTeamTarget(const CombatCharacter& mainChar) const {
  Units team = Standing(Own(mainChar));
  team.Remove(&mainChar);
  return team;
}

CombatCharacter* CharacterManager::OppseiteSingleTargetForPosType(const CombatCharacter& attackChar,
                                                                  int posType,
                                                                  bool isAttackYinshen) const {
  return FirstFrom(posType, Other(attackChar), isAttackYinshen);
}

CombatCharacter* CharacterManager::SelfSingleTargetForPosType(const CombatCharacter& attackChar,
                                                              int posType,
                                                              bool isAttackYinshen) const {
  return FirstFrom(posType, Own(attackChar), isAttackYinshen);
}

// Each order ends with the fighter himself, so he is chosen only if no other member of the party
// can be reached. From the middle, where both neighbours are equally far, position 3 comes before
// 1.
CombatCharacter* CharacterManager::SelfFarest(const CombatCharacter& attackChar,
                                              bool isAttackYinshen) const {
  if (attackChar.IsEnemy()) return nullptr;
  static constexpr Order farthestFirst[] = {{3, 2, 1}, {3, 1, 2}, {1, 2, 3}};  // from 1, 2 and 3
  return First(playerCharacterDic, farthestFirst[attackChar.pos - 1], isAttackYinshen);
}

CombatCharacter* CharacterManager::SelfNearest(const CombatCharacter& attackChar,
                                               bool isAttackYinshen) const {
  // Enemies must leave here, because their positions begin after those of the party and would lie
  // outside the table of three orders.
  if (attackChar.IsEnemy()) return nullptr;
  static constexpr Order nearestFirst[] = {{1, 2, 3}, {2, 3, 1}, {3, 2, 1}};  // from 1, 2 and 3
  return First(playerCharacterDic, nearestFirst[attackChar.pos - 1], isAttackYinshen);
}

// If everybody fits, the list is returned in its order, without using the dice. Otherwise the
// shuffle draws twice per candidate: choosing 2 of 3 takes six draws, and then the first two stay.
// A negative `num` gives an empty list, but still uses the dice if there are candidates.
Units CharacterManager::Pick(Units candidates, int num) const {
  if (num >= int(candidates.Size())) return candidates;
  Shuffle(candidates, battle.fight->dice);
  candidates.Resize(size_t(std::max(num, 0)));
  return candidates;
}

Units CharacterManager::RandomTarget(const CombatCharacter& attackchar, int num,
                                     bool isAttackYinshen) const {
  return Pick(Reachable(Other(attackchar), isAttackYinshen), num);
}

// The attacker himself can be among those chosen, and so can hidden friends.
Units CharacterManager::RandomSelfTarget(const CombatCharacter& attackchar, int num) const {
  return Pick(Standing(Own(attackchar)), num);
}

// The unit itself is removed, because it may have fallen too and must not be chosen here.
Units CharacterManager::DeadSelfRndom(const CombatCharacter& combatChar, int num) const {
  Units fallen = Raisable(Own(combatChar));
  fallen.Remove(&combatChar);
  return Pick(fallen, num);
}

// For friends, isAttackYinshen has no effect: hiding doesn't keep a fighter from being chosen by
// his own side.
Units CharacterManager::Candidates(const CombatCharacter& attackChar, bool isSelf,
                                   bool isAttackYinshen) const {
  return isSelf ? Standing(Own(attackChar)) : Reachable(Other(attackChar), isAttackYinshen);
}

CombatCharacter* CharacterManager::WeakTarget(const CombatCharacter& attackChar, bool isSelf,
                                              bool isAttackYinshen, bool isHpPercent) const {
  const Units candidates = Candidates(attackChar, isSelf, isAttackYinshen);
  // The two measures can disagree. Of friends with 300 of 1000 and 200 of 400 hit points, the
  // percentage picks the first (-0.3 is greater than -0.5), but the plain number picks the second
  // (-200 is greater than -300).
  if (isSelf && isHpPercent)
    return Most(candidates, [](const auto& stats) { return -stats._hp / stats._hpMax; });
  return Most(candidates, [](const auto& stats) { return -stats._hp; });
}

CombatCharacter* CharacterManager::StrongTarget(const CombatCharacter& attackChar, bool isSelf,
                                                bool isAttackYinshen) const {
  return Most(Candidates(attackChar, isSelf, isAttackYinshen),
              [](const auto& stats) { return stats._hp; });
}

// The sum of the lowest and highest attack ranks fighters just as their average would. Unlike
// DeadSelfRndom, this doesn't leave out attackChar, so he can be the result if he has fallen
// himself.
CombatCharacter* CharacterManager::AtkbestTarget(const CombatCharacter& attackChar) const {
  return Most(Raisable(Own(attackChar)),
              [](const auto& stats) { return stats._atkMin + stats._atkMax; });
}
