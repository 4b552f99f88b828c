/*
 * Runs one whole fight per iteration and reports the average steps, rounds and victories. `Ground`
 * fills the tables of an arena with rows that refer to one another by id. The benchmark builds its
 * heroes from these tables once, and then passes tables, party and dice to the `CombatManager` for
 * each fight. Making the heroes is therefore not part of the measured time.
 */
#include <benchmark/benchmark.h>

#include "arena.h"

// Whole fights of three against three, in which everybody has skills, buffs and abilities.

namespace {

// Returns an arena that lives until the program ends, so pointers to its rows can be kept. Only
// the arena itself is static: a second call would add the rows again, which is why the caller
// keeps the result in a static reference.
Arena& Ground() {
  static Arena arena;
  using enum TargetType;
  arena.Add(Buff{.id = 1,
                 .isShow = true,
                 .isCombat = true,
                 .times = 3,
                 .tags = {103, 1001},
                 .buttType = BuffType::Poision,
                 .iParam = 1,
                 .buffParam3 = 200});
  arena.Add(Buff{.id = 2,
                 .isShow = true,
                 .isCombat = true,
                 .times = 3,
                 .buttType = BuffType::ProAdd,
                 .intArrayParam1 = {101, 102},
                 .intArrayParam2 = {2000, 2000}});
  arena.Add(Buff{.id = 3,
                 .isShow = true,
                 .isCombat = true,
                 .times = 2,
                 .buttType = BuffType::DamageXishou,
                 .buffParam1 = 2000});
  arena.Add(Skill{.id = 11,
                  .skillPosTypeId = 11,
                  .targetType = OppisiteSingele,
                  .activeSkillType = ActiveSkillType::SingeleTime,
                  .cost = 40,
                  .intParam1 = 14000,
                  .intParam4 = 5000,
                  .stringParam = "1",
                  .cd = 2});
  arena.Add(Skill{.id = 12,
                  .skillPosTypeId = 12,
                  .targetType = OppisiteAll,
                  .activeSkillType = ActiveSkillType::SingeleTime,
                  .cost = 60,
                  .intParam1 = 8000,
                  .cd = 3,
                  .costPercent = 100});
  arena.Add(Skill{.id = 13,
                  .skillPosTypeId = 13,
                  .targetType = SelfWeak,
                  .activeSkillType = ActiveSkillType::Heal,
                  .cost = 50,
                  .intParam1 = 1,
                  .intParam2 = 10000,
                  .cd = 4});
  arena.Add(Skill{.id = 14,
                  .skillPosTypeId = 14,
                  .targetType = SelfAll,
                  .activeSkillType = ActiveSkillType::AddBuff,
                  .cost = 30,
                  .intParam1 = 10000,
                  .stringParam = "2",
                  .cd = 5});
  using When = AbilityConditionType;
  using enum AbilityEffectType;
  // The position in this list decides the id: `CombatStart` gets 1 and `None` gets 6. The monsters
  // name their abilities by these numbers, so a row inserted at the front would change what they
  // can do.
  const struct {
    When when;
    int condition;
    AbilityEffectType effect;
    int param1, param2;
  } abilities[] = {
      {When::CombatStart, 0, AddBuff, 3, 0}, {When::Critical, 10000, CriticalDamaged, 2000, 0},
      {When::Damaged, 0, DoFanJi, 1000, 0},  {When::HpLowerTo, 3000, BeattackedDamgedDown, 2000, 0},
      {When::WaveStart, 2, Heal, 1, 300},    {When::None, 0, AddAllSkillDmg, 1000, 0}};
  int id = 0;
  for (const auto& one : abilities)
    arena.Add(Ability{.abilityID = ++id,
                      .abilityConditionType = one.when,
                      .conditionParam1 = one.condition,
                      .targetType = Self,
                      .abilityEffectType = one.effect,
                      .effectParam1 = one.param1,
                      .effectParam2 = one.param2,
                      .isCombat = true});
  // The three differ only in id and speed, which is 21, 22 and 23. They have the first three
  // abilities of the list above, while the heroes get whatever the ability table holds.
  for (int monster : {1, 2, 3})
    arena.Add(Monster{.mosterID = monster,
                      .name = "妖",
                      .monsterLv = 20,
                      .atk = 90,
                      .crdt = 40,
                      .hp = 1500,
                      .job = 1,
                      .critRate = 100,
                      .skillIDs = {11, 12},
                      .speed = 20 + monster,
                      .abilityIds = {1, 2, 3}});
  // The benchmark finds this row by its id, 1. The monster ids must be those added above.
  arena.Add(CombatPoint{.id = 1, .posArray = {1, 2, 3}, .monsteridArray = {1, 2, 3}});
  return arena;
}

void FightThreeAgainstThree(benchmark::State& state) {
  // The library can call this function several times to find a good number of iterations. The
  // static reference makes sure that the tables are filled only the first time.
  static Arena& arena = Ground();
  std::vector<Shared<CharacterData>> party;
  for (int id : {101, 102, 103}) {
    auto hero = std::make_shared<CharacterData>();
    hero->id = id;
    hero->job = 1;
    hero->lv = 20;
    BattleProperty& stats = hero->battleProperty;
    stats._hpMax = 1500;
    stats._magicMax = 500;
    stats._atkMin = 80;
    stats._atkMax = 100;
    stats._crdt = 40;
    // Gives 21, 22 and 23 for the ids 101, 102 and 103, so each hero has a monster of the same
    // speed.
    stats._speed = 20 + id % 5;
    stats._final_CriteRate = 100;
    stats._reMagic = 10;
    std::vector<const Skill*> skills;
    // These point into the arena's tables, so the skills must have been added there before.
    for (int skill : {11, 12, 13, 14}) skills.push_back(&arena.tables.skillData[skill]);
    Learn(*hero, skills);
    for (auto [ability, row] : arena.tables.abilityData) hero->abilityList.push_back(row);
    party.push_back(std::move(hero));
  }

  CombatManager fights;
  Dice dice(1);
  size_t steps = 0, rounds = 0, won = 0;
  for (auto _ : state) {
    const auto record = fights.Run({.tables = arena.tables,
                                    .dice = dice,
                                    .party = party,
                                    .combatPoint = arena.tables.combatPoint.Find(1)});
    steps += record->infos.size();
    // The last entry tells how many rounds there were. This needs a record with at least one
    // entry.
    rounds += size_t(record->infos.back().roundNum);
    won += record->IsSuccess;
  }
  // Divides each sum by the number of iterations. For example, 400 victories in 1000 fights are
  // shown as 0.4, so `won` is the share of fights that the party wins.
  const auto perFight = benchmark::Counter::kAvgIterations;
  state.counters["steps"] = benchmark::Counter(double(steps), perFight);
  state.counters["rounds"] = benchmark::Counter(double(rounds), perFight);
  state.counters["won"] = benchmark::Counter(double(won), perFight);
  // One item is one fight, so the report also shows fights per second.
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(FightThreeAgainstThree);

}  // namespace
