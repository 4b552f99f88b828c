/*
 * Plays whole fights and checks what their records say. Chaos draws tables and heroes from one
 * seed, and the first test plays its fights twice with equal dice, in two managers, and compares
 * the records step by step. The second test starts fights for the player and checks who takes part
 * and when the end is reported. The third plays each combat point of the shipped tables and
 * collects the kinds of skills, buffs and effects it meets, to hold them against fixed lists.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "arena.h"
#include "game.h"

namespace {

// Random tables and random fights, so that all effects meet each other.
class Chaos {
 public:
  // The heroes come last because they point to skills and abilities that must exist by then. All
  // draws come from one engine, so an added or moved draw changes everything behind it for the
  // same seed.
  explicit Chaos(unsigned seed) : engine(seed) {
    for (int id = 200; id < 230; id++) arena.Add(SomeSkill(id));
    for (int id = 1; id <= 40; id++) arena.Add(SomeBuff(id));
    for (int id = 1; id <= 80; id++) arena.Add(SomeAbility(id));
    for (int id = 1; id <= 3; id++) arena.Add(SomeMonster(id));
    arena.Add(CombatPoint{.id = 1, .posArray = {1, 2, 3}, .monsteridArray = {1, 2, 3}});
    arena.Keep(arena.tables.proPoolData, 1, ProPoolData{1, {1, 2, 3}, {1, 2, 3}});
    for (int i = 0; i < 3; i++) party.push_back(SomeHero(101 + i));
  }

  // Draws the manner from the engine too, so two calls may give different fights. To repeat a
  // fight, keep the returned value.
  Fight With(Dice& dice) {
    return {.tables = arena.tables,
            .dice = dice,
            .party = party,
            .combatPoint = arena.tables.combatPoint.Find(1),
            .combatManner = Any(CombatManner::Normal, CombatManner::FengShenBang)};
  }

 private:
  // Both ends can be drawn. For two ints this plain function wins over the template below, which
  // can therefore call it without calling itself.
  int Any(int from, int to) { return std::uniform_int_distribution(from, to)(engine); }
  template <class Enum>
  Enum Any(Enum from, Enum to) {
    return Enum(Any(int(from), int(to)));
  }
  int Number() {
    static constexpr int numbers[] = {-1, 0, 1, 2, 3, 30, 500, 3000, 9999, 10000, 20000};
    return numbers[Any(0, std::size(numbers) - 1)];
  }
  std::vector<int> Several(int from, int to) {
    // The drawn number is the length, so one list in four is empty.
    std::vector<int> list(Any(0, 3));
    for (int& entry : list) entry = Any(from, to);
    return list;
  }

  Skill SomeSkill(int id) {
    // Half of the time intParam3 is 1 to 6 and intParam4 the id of an existing skill. Otherwise
    // each is a tenth of Number(), where 9999 becomes 999 and -1 becomes 0. The array parameters
    // are drawn separately, so their lengths may differ.
    return {.id = id,
            .lv = Any(0, 3),
            .skillPosTypeId = id,
            .targetType = Any(TargetType::OppisiteSingele, TargetType::SelfATKBest),
            .activeSkillType =
                Any(ActiveSkillType::SingeleTime, ActiveSkillType::DamagedHpAndMaigcForAttack),
            .cost = Any(0, 500),
            .xianyuanli = Any(0, 3) == 0 ? Any(1, 30) : 0,
            .tags = Several(0, 3),
            .ditionType = Any(0, 6),
            .ditionParam1 = Number(),
            .ditionParam2 = Number(),
            .intParam1 = Number(),
            .intParam2 = Number(),
            .intParam3 = Any(0, 1) ? Any(1, 6) : Number() / 10,
            .intParam4 = Any(0, 1) ? Any(200, 229) : Number() / 10,
            .stringParam = std::to_string(Any(0, 40)),
            .intArrayParam1 = Several(100, 215),
            .intArrayParam2 = Several(-5000, 5000),
            .slefBuffArray = Several(0, 40),
            .isAttackYinshen = Any(0, 1) == 0,
            .cd = Any(0, 3),
            .costPercent = Any(0, 1000)};
  }

  Buff SomeBuff(int id) {
    return {.id = id,
            .isShow = Any(0, 3) > 0,
            .isCombat = Any(0, 5) > 0,
            .times = Any(-1, 4),
            .mutualid = Any(0, 5),
            .mutuallv = Any(0, 2),
            .tags = {std::array{0, 103, 1001, 1004}[Any(0, 3)]},
            .buttType = Any(BuffType::SpaceHeal, BuffType::RateJianMian),
            .iParam = Any(0, 2),
            .buffParam1 = Number(),
            .buffParam2 = Number(),
            .buffParam3 = Number(),
            .buffParam4 = Number(),
            .intArrayParam1 = Several(100, 215),
            .intArrayParam2 = Several(-3000, 3000),
            .intArrayParam3 = Several(100, 215),
            .intArrayParam4 = Several(-300, 300)};
  }

  Ability SomeAbility(int id) {
    // Abilities that attack are frequent, so that they meet each other.
    const bool attacks = Any(0, 3) == 0;
    // An attacking ability gets the id of an existing skill in effectParam1. The others get an
    // existing buff half of the time, and otherwise a number that may be no id at all.
    return {
        .abilityID = id,
        .abilityConditionType = Any(AbilityConditionType::None, AbilityConditionType::DamgedFinish),
        .conditionParam1 = Number(),
        .targetType = Any(0, 4) ? Any(TargetType::OppisiteSingele, TargetType::SelfATKBest)
                                : Any(TargetType::FollowSkillTarget, TargetType::AttachChar),
        .abilityEffectType =
            attacks ? std::array{AbilityEffectType::DoFanJi, AbilityEffectType::UseSkill,
                                 AbilityEffectType::LianJiAndAddBuff}[Any(0, 2)]
                    : Any(AbilityEffectType::AddBuff, AbilityEffectType::SuckAsBeDamaged),
        .effectParam1 = attacks     ? Any(200, 229)
                        : Any(0, 1) ? Any(1, 40)
                                    : Number(),
        .effectParam2 = Any(0, 1) ? Any(1, 40) : Number(),
        .effectParam3 = Number(),
        .effectParam4 = Number(),
        .effectParam5 = Any(0, 1),
        .effectArrParam1 = Several(200, 229),
        .isCombat = true,
        .bEffectInSkill = Any(0, 5) == 0};
  }

  Monster SomeMonster(int id) {
    // The product for jingjieLv is 0 in half of the cases and otherwise 1 to 120.
    return {.mosterID = id,
            .name = "妖",
            .monsterLv = Any(1, 160),
            .type = Any(0, 3),
            .atk = float(Any(1, 3000)),
            .crdt = float(Any(0, 3000)),
            .hp = float(Any(1, 30000)),
            .job = Any(0, 4),
            .hitRate = Any(0, 500),
            .critRate = Any(0, 500),
            .xianyuan = Any(0, 100),
            .skillIDs = {Any(200, 229), Any(200, 229)},
            .speed = Any(1, 100),
            .jingjieLv = Any(0, 1) * Any(1, 120),
            .abilityIds = {Any(1, 80), Any(1, 80), Any(1, 80), Any(1, 80)}};
  }

  Shared<CharacterData> SomeHero(int id) {
    auto hero = std::make_shared<CharacterData>();
    hero->id = id;
    hero->name = "侠";
    hero->job = Any(1, 3);
    hero->lv = Any(1, 160);
    BattleProperty& stats = hero->battleProperty;
    stats._hpMax = float(Any(1, 30000));
    stats._magicMax = float(Any(1, 3000));
    stats.xianyuanliMax = float(Any(0, 100));
    // The two ranges meet at 1000, so the minimum never exceeds the maximum.
    stats._atkMin = float(Any(1, 1000));
    stats._atkMax = float(Any(1000, 3000));
    stats._speed = Any(1, 100);
    stats._suckBlood = float(Any(0, 300));
    stats._relife = float(Any(0, 100));
    stats.wuxingAtk_huo = float(Any(0, 100));
    std::vector<const Skill*> skills;
    for (int i = 0; i < 4; i++) skills.push_back(&arena.tables.skillData[Any(200, 229)]);
    Learn(*hero, skills);
    for (int i = 0; i < 5; i++) hero->abilityList.push_back(&arena.tables.abilityData[Any(1, 80)]);
    return hero;
  }

  // Declared before the party and so destroyed after it, because the heroes point into its tables.
  Arena arena;
  std::vector<Shared<CharacterData>> party;
  std::mt19937 engine;
};

// What a viewer sees of a step.
auto Told(const RoundInfo& step) {
  // Buffs are compared by their number alone, while the other values must match exactly.
  return std::tuple(step.actionID, step.skill, step.sPos, step.dPos, step.damageType,
                    step.dHPdamged, step.sHp, step.dHp, step.sBuffs.size(), step.dBuffs.size());
}

// Sixty seeds with five fights each, all played twice, make 600 runs. An endless fight would hang
// the test rather than fail it, since Run wouldn't return.
TEST(AnyFight, EndsAndIsTheSameWithTheSameDice) {
  for (unsigned seed = 0; seed < 60; seed++) {
    SCOPED_TRACE(seed);
    Chaos chaos(seed);
    // Both managers live through all five fights in the same order, so what one fight leaves
    // behind for the next is the same in both.
    CombatManager fights, again;
    for (int i = 0; i < 5; i++) {
      Dice dice(i);
      Fight fight = chaos.With(dice);
      // Of the indices 0 to 4 this holds for 2 alone, so two fights without the flag come first.
      fight.isConitueState = i % 3 == 2;
      const auto record = fights.Run(fight);
      int lastAction = 0;
      for (const RoundInfo& step : record->infos) {
        EXPECT_GE(step.actionID, lastAction);
        lastAction = step.actionID;
        // The first position must lead to somebody in each step. The second may lead to nobody,
        // but only in steps of type Xuanyun.
        EXPECT_TRUE(record->At(step.sPos));
        EXPECT_TRUE(record->At(step.dPos) || step.damageType == CombatReultType::Xuanyun);
        // Covers both values, as the sum can't be finite if either of them isn't.
        EXPECT_TRUE(std::isfinite(step.sHp + step.dHp));
      }

      // The first run has used up rolls. Starting again from i gives the second run the same
      // sequence for the same fight.
      dice = Dice(i);
      EXPECT_TRUE(std::ranges::equal(record->infos, again.Run(fight)->infos, {}, Told, Told));
    }
  }
}

class Adventure : public GameTest {};

TEST_F(Adventure, ThePartyFightsInTheNextFrame) {
  for (int id : {101, 102, 103, 104, 105}) {
    auto hero = std::make_shared<CharacterData>();
    hero->id = id;
    hero->job = hero->lv = 1;
    hero->battleProperty._hpMax = 1e6;
    hero->battleProperty._atkMin = hero->battleProperty._atkMax = 1e6;
    player.characterData[id] = hero;
  }
  player.playerName = "云舟";
  player.character01 = player.characterData[101];
  player.character02 = player.characterData[102];
  player.character03 = player.characterData[103];
  for (const int ascended : {103, 104, 105}) player.characterData[ascended]->feishengFlag = 1;
  // With nobody chosen, the player's three characters fight, but realm 1 drops 102, who lacks the
  // flag. A chosen list keeps its order. In realm 1 it loses 7, who doesn't exist, and 102, while
  // 101 stays even without the flag. In realm 0 it loses 7, and 101 finds the party full with
  // three.
  const struct {
    std::vector<int> chosen;
    int realm;
    std::vector<int> fighters;
  } cases[] = {{{}, 0, {101, 102, 103}},
               {{}, 1, {101, 103}},
               {{105, 104, 7, 102, 101}, 1, {105, 104, 101}},
               {{105, 104, 7, 102, 101}, 0, {105, 104, 102}}};

  CombatManager fights;
  int finished = 0;
  fights.onFinished.Add({&fights, [&] { finished++; }});
  for (const auto& [chosen, realm, fighters] : cases) {
    player.chuZhanChars = chosen;
    player.XianFanMapFlag = realm;
    const int before = finished;
    fights.StartAttackJust(CombatSpecialManner::Normal, CombatManner::Normal,
                           tables->combatPoint[100101], 1001, false);
    // The start alone must not report the end. That happens while Settle lets time pass, and
    // exactly once.
    EXPECT_EQ(finished, before);
    Settle(0.2f);
    ASSERT_EQ(finished, before + 1);
    EXPECT_TRUE(fights.combatInfo->IsSuccess);
    EXPECT_EQ(fights.combatInfo->MapID, 1001);
    std::vector<int> ids;
    for (const auto& unit : fights.combatInfo->selfIDs) ids.push_back(unit->id);
    EXPECT_EQ(ids, fighters);
  }
  EXPECT_TRUE(errors.empty());
}

// Everybody in the shipped tables fights once, against heroes of his own strength who know all
// arts and have all abilities. Whatever can happen in fights happens there.
TEST(AnyFight, TheWorldHasAllKindsOfIt) {
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  std::vector<const Skill*> arts;
  for (auto [id, skill] : tables.skillData)
    if (skill->lv == 1 && skill->activeSkillType < ActiveSkillType::AbilitySkill &&
        !skill->isNormalAttack)
      arts.push_back(skill);
  std::vector<const Ability*> abilities;
  for (auto [id, ability] : tables.abilityData) abilities.push_back(ability);

  std::set<ActiveSkillType> skills;
  std::set<BuffType> buffs;
  std::set<AbilityEffectType> effects;
  const auto see = [&](const auto& changes) {
    for (const auto& change : changes) buffs.insert(tables.buffData[change.id].buttType);
  };
  // These run on from fight to fight, so arts and abilities are dealt in turn: each fight takes
  // six arts and three abilities, and the dealing starts over when a list is used up.
  size_t next = 0, given = 0;
  CombatManager fights;
  for (auto [id, point] : tables.combatPoint) {
    // The last monster sets level and properties for all three heroes. back() needs at least one
    // entry.
    const Monster& model = tables.monster[point->monsteridArray.back()];
    std::vector<Shared<CharacterData>> party;
    for (int i = 0; i < 3; i++) {
      auto hero = std::make_shared<CharacterData>();
      hero->id = 101 + i;
      hero->job = 1 + i;
      hero->lv = model.monsterLv;
      hero->battleProperty.SetMonster(model);
      hero->abilityList = {abilities[given++ % abilities.size()]};
      // Braces evaluate from left to right, so in the first fight the heroes get arts 0 and 1, 2
      // and 3, 4 and 5.
      Learn(*hero, {arts[next++ % arts.size()], arts[next++ % arts.size()]});
      party.push_back(std::move(hero));
    }
    // The seed is the point's id, so runs repeat. Changed rules or tables alter the course of
    // fights and can make a rare kind vanish from the sets.
    Dice dice(id);
    const auto record =
        fights.Run({.tables = tables, .dice = dice, .party = party, .combatPoint = point});
    for (const RoundInfo& step : record->infos) {
      skills.insert(tables.skillData[step.skill].activeSkillType);
      see(step.sBuffs);
      see(step.dBuffs);
    }
    // An effect counts as soon as a unit has the ability after the fight. Whether it took effect
    // isn't looked at.
    for (const CombatCharacter* unit : fights.characterManager.allCharacterDic)
      for (const AbilityItem& item : unit->abilityList)
        effects.insert(item.ability->abilityEffectType);
  }

  // The types 112 and 116 to 118 are not asked for.
  for (int type : {101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111, 113, 114, 115, 119})
    EXPECT_TRUE(skills.contains(ActiveSkillType(type))) << "skill " << type;
  for (int type = 102; type <= 135; type++)
    EXPECT_TRUE(buffs.contains(BuffType(type))) << "buff " << type;
  using enum AbilityEffectType;
  // Kept by hand: a kind that isn't listed here goes unchecked.
  for (auto effect : {AddBuff,
                      CriticalDamaged,
                      LianJiAndAddBuff,
                      ProDamagedToGoal,
                      BeattackedDamgedDown,
                      Heal,
                      UseSkill,
                      RemoveBuliBuff,
                      FanTanDamaged,
                      IgnoreCrdt,
                      Relive,
                      ExtraFinalDamage,
                      SkillChangeZhenYuaNCost,
                      SkillAddABSDMGForXianYuan,
                      SkillAddABSDmgCostForXianYuan,
                      AddControlEffect,
                      RateAddBuff,
                      RateIgnoreCrdt,
                      SuckAsTargetMax,
                      SuckAsDmg,
                      IgnoreMianShang,
                      AddFinalDmgForNianLing,
                      Zhenfa_Liuxue,
                      Zhenfa_Atk,
                      Zhenfa_Jiangkang,
                      ChangeZYGCEffect,
                      AddAllSkillDmg,
                      MianYiFanTan,
                      RateRelifeHpPercent,
                      DoFanJi,
                      SuckWuXingDmg,
                      DoFanTan,
                      BaoMing,
                      RateMianYiCritical,
                      RateMianYiFanTan,
                      JieChuBuLiBuff,
                      ChangeBuffTimes,
                      NextUsedSkillLeangQue,
                      SkillTagLengQue,
                      ClearBuffTag,
                      ThiefOneBuff,
                      ProFinalDmgFromXiuWeiRate,
                      IgnoreKangXing,
                      WuXingDmgProAndDown,
                      SkillDmgDown,
                      SuckAsBeDamaged})
    EXPECT_TRUE(effects.contains(effect)) << "ability " << int(effect);
}

}  // namespace
