#include "battle/CharacterManager.h"

#include <map>

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "engine/Log.h"

namespace {

constexpr size_t sideSize = 3;

template <class Test>
Units Those(const Units& side, Test test) {
  Units found;
  for (CombatCharacter* unit : side)
    if (test(*unit)) found.Add(unit);
  return found;
}

bool IsReachable(const CombatCharacter& unit, bool isAttackYinshen) {
  return unit.IsStanding() && (isAttackYinshen || !unit.Has(BuffType::Yinshen));
}

Units Standing(const Units& side) {
  return Those(side, [](const CombatCharacter& unit) { return unit.IsStanding(); });
}

Units Raisable(const Units& side) {
  return Those(side, [](const CombatCharacter& unit) {
    return !unit.IsStanding() && !unit.Has(BuffType::UnRelive);
  });
}

Units Reachable(const Units& side, bool isAttackYinshen) {
  return Those(side, [=](const auto& unit) { return IsReachable(unit, isAttackYinshen); });
}

using Order = std::array<int, sideSize>;

CombatCharacter* First(const Units& side, const Order& positions, bool isAttackYinshen) {
  for (int position : positions)
    if (CombatCharacter* unit = side[position - 1]; unit && IsReachable(*unit, isAttackYinshen))
      return unit;
  return nullptr;
}

CombatCharacter* FirstFrom(int posType, const Units& side, bool isAttackYinshen) {
  static constexpr Order orders[] = {{1, 2, 3}, {2, 1, 3}, {3, 2, 1}};
  return First(side, orders[posType - 1], isAttackYinshen);
}

template <class Measure>
CombatCharacter* Most(const Units& candidates, Measure measure) {
  CombatCharacter* most = nullptr;
  for (CombatCharacter* unit : candidates)
    if (!most || measure(unit->battleProperty) > measure(most->battleProperty)) most = unit;
  return most;
}

std::vector<const Monster*> MonstersOf(const CombatPoint& point, const CsvManager& tables) {
  std::map<int32_t, const Monster*> byPosition;
  for (size_t i = 0; i < std::min(point.posArray.size(), point.monsteridArray.size()); i++) {
    if (const Monster* monster = tables.monster.Find(point.monsteridArray[i]))
      byPosition[point.posArray[i]] = monster;
    else
      Log::Warning("combat point {} has an unknown monster {}", point.id, point.monsteridArray[i]);
  }
  std::vector<const Monster*> monsters;
  for (const auto& [position, monster] : byPosition) monsters.push_back(monster);
  if (monsters.size() > sideSize) monsters.resize(sideSize);
  return monsters;
}

}  // namespace

void CharacterManager::InitCombatUnit(const Fight& fight) {
  const auto add = [this](Units& side) -> CombatCharacter& {
    side.Add(&units.emplace_back(battle));
    return units.back();
  };
  const auto addAll = [&](const std::vector<Shared<CharacterData>>& characters, Units& side,
                          int firstPos, CharacterType type) {
    for (const auto& character : characters)
      if (character && side.Size() < sideSize)
        add(side).SetCharacterInfo(*character, firstPos + int(side.Size()) - 1, type);
  };

  if (!fight.isConitueState || playerCharacterDic.IsEmpty()) {
    playerCharacterDic.Clear();
    units.clear();
    addAll(fight.party, playerCharacterDic, 1, CharacterType::Player);
  }
  enemyCharacterDic.Clear();
  addAll(fight.rivals, enemyCharacterDic, 4, CharacterType::Enemy);
  if (fight.combatPoint && fight.rivals.empty())
    for (const Monster* monster : MonstersOf(*fight.combatPoint, fight.tables))
      add(enemyCharacterDic)
          .SetMonster(*monster, 3 + int(enemyCharacterDic.Size()), CharacterType::Enemy);
  if (fight.bossHp > 0 && enemyCharacterDic[0]) {
    float& hp = enemyCharacterDic[0]->battleProperty._hp;
    hp = std::min(hp, fight.bossHp);
  }

  allCharacterDic = playerCharacterDic;
  for (CombatCharacter* enemy : enemyCharacterDic) allCharacterDic.Add(enemy);
}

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

void CharacterManager::SetEffectInWaveStart(int wave) {
  for (CombatCharacter* unit : allCharacterDic) {
    const BattleProperty& stats = unit->battleProperty;
    if (unit->IsStanding() && !unit->Has(BuffType::FengYin))
      unit->Recover(stats._hp < stats._hpMax ? stats._relife : 0,
                    stats._magic < stats._magicMax ? stats._reMagic : 0);

    using enum AbilityConditionType;
    for (auto type : {WaveStart, MeiJiangeXGEHuiheJieshuShi, QianXGeHuiHe, StartInXHuihe})
      unit->AbilityEffect(type);

    for (const auto& item : unit->buffItemList)
      if (item->buff->buttType == BuffType::SpaceHeal || item->buff->buttType == BuffType::Poision)
        unit->Tick(*item);
  }

  // An ability of one fighter may have changed another fighter, so the results are recorded only
  // when all abilities have taken effect.
  RoundAllCharInfo round(wave);
  for (CombatCharacter* unit : allCharacterDic) {
    RoundSingleCharInfo info{.pos = unit->pos,
                             .zhongduHp = std::exchange(unit->zhongduHp, 0),
                             .zhongduMp = std::exchange(unit->zhongduMp, 0),
                             .relifeHpValue = std::exchange(unit->relifeHpValue, 0),
                             .relifeMPValue = std::exchange(unit->relifeMpValue, 0)};
    if (info.relifeHpValue > 0 || info.relifeMPValue > 0 || info.zhongduHp > 0 ||
        info.zhongduMp > 0)
      round.roundStartdataInfos.push_back(std::move(info));
  }
  if (!round.roundStartdataInfos.empty())
    battle.combatInfo->roundAllCharInfos.push_back(std::move(round));
}

void CharacterManager::LetFall() {
  for (CombatCharacter* unit : allCharacterDic)
    if (unit->IsStanding() && unit->battleProperty._hp <= 0) unit->Fall();
}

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

CombatCharacter* CharacterManager::SelfFarest(const CombatCharacter& attackChar,
                                              bool isAttackYinshen) const {
  static constexpr Order orders[] = {{3, 2, 1}, {3, 1, 2}, {1, 2, 3}};
  if (attackChar.pos > 3) return nullptr;
  return First(playerCharacterDic, orders[attackChar.pos - 1], isAttackYinshen);
}

CombatCharacter* CharacterManager::SelfNearest(const CombatCharacter& attackChar,
                                               bool isAttackYinshen) const {
  static constexpr Order orders[] = {{1, 2, 3}, {2, 3, 1}, {3, 2, 1}};
  if (attackChar.pos > 3) return nullptr;
  return First(playerCharacterDic, orders[attackChar.pos - 1], isAttackYinshen);
}

Units CharacterManager::Pick(Units candidates, int num) const {
  const int count = int(candidates.Size());
  if (num >= count) return candidates;
  for (int i = 0; i < count; i++) {
    const int a = battle.fight->dice.Draw(0, count);
    const int b = battle.fight->dice.Draw(0, count);
    std::swap(candidates.begin()[a], candidates.begin()[b]);
  }
  candidates.Resize(size_t(std::max(num, 0)));
  return candidates;
}

Units CharacterManager::RandomTarget(const CombatCharacter& attackchar, int num,
                                     bool isAttackYinshen) const {
  return Pick(Reachable(Other(attackchar), isAttackYinshen), num);
}

Units CharacterManager::RandomSelfTarget(const CombatCharacter& attackchar, int num) const {
  return Pick(Standing(Own(attackchar)), num);
}

Units CharacterManager::DeadSelfRndom(const CombatCharacter& combatChar, int num) const {
  Units fallen = Raisable(Own(combatChar));
  fallen.Remove(&combatChar);
  return Pick(fallen, num);
}

CombatCharacter* CharacterManager::WeakTarget(const CombatCharacter& attackChar, bool isSelf,
                                              bool isAttackYinshen, bool isHpPercent) const {
  if (!isSelf)
    return Most(Reachable(Other(attackChar), isAttackYinshen),
                [](const BattleProperty& stats) { return -stats._hp; });
  return Most(Standing(Own(attackChar)), [=](const BattleProperty& stats) {
    return isHpPercent ? -stats._hp / stats._hpMax : -stats._hp;
  });
}

CombatCharacter* CharacterManager::StrongTarget(const CombatCharacter& attackChar, bool isSelf,
                                                bool isAttackYinshen) const {
  return Most(isSelf ? Standing(Own(attackChar)) : Reachable(Other(attackChar), isAttackYinshen),
              [](const BattleProperty& stats) { return stats._hp; });
}

CombatCharacter* CharacterManager::AtkbestTarget(const CombatCharacter& attackChar) const {
  return Most(Raisable(Own(attackChar)),
              [](const BattleProperty& stats) { return stats._atkMin + stats._atkMax; });
}
