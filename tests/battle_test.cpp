/*
 * Checks the rules of fights on a small board whose numbers can be worked out by hand. Battle
 * prepares a fight, and its step makers return closures that touch no fighter until they are
 * called. Check starts each case afresh with Begin, runs its steps in order and compares the text
 * of Changes, which tells how the fighters differ from their starting values. Other tests look at
 * buffs, or at the steps recorded in fights.combatInfo. Shares in the parameters of skills and
 * abilities count in ten-thousandths, so 15000 means one and a half times the attack.
 */
#include <gtest/gtest.h>

#include "arena.h"
#include "config/character.h"

namespace {

using When = AbilityConditionType;
using enum ActiveSkillType;
using enum TargetType;

// Always draws the lowest number, so every chance succeeds.
class LoadedDice : public Dice {
 public:
  // A skill with two to four hits therefore makes two. A chance of 1 is enough to succeed, while 0
  // still fails, as the RateAddBuff cases show.
  int Draw(int from, int) override { return from; }
  float Draw(float from, float) override { return from; }
};

// Three heroes at positions 1 to 3 against three monsters at 4 to 6. Each has 1000 hit points, and
// loses 100 with each normal hit.
class Battle : public testing::Test {
 protected:
  Battle() {
    for (int id : {101, 102, 103}) {
      auto hero = std::make_shared<CharacterData>();
      hero->id = id;
      hero->job = 2;
      hero->lv = 10;
      BattleProperty& stats = hero->battleProperty;
      stats._hpMax = stats._magicMax = 1000;
      stats.xianyuanliMax = 100;
      stats._atkMin = stats._atkMax = 100;
      party.push_back(std::move(hero));
    }
    // An attack of 112 in a monster's row comes out as the same loss of 100 that a hero's blow
    // causes.
    for (int id : {1, 2, 3})
      arena.Add(Monster{.mosterID = id, .monsterLv = 10, .atk = 112, .hp = 1000, .job = 2});
    // A fight is ready when a test begins. A test that changes the party or its abilities has to
    // call Begin again for the change to count.
    Begin(Point({1, 2, 3}));
  }

  const CombatPoint* Point(std::vector<int> monsters) {
    const std::vector positions{1, 2, 3};
    // The three positions stay the same when fewer monsters are given; they fill position 4 first.
    return &arena.Add(
        CombatPoint{.id = nextId++, .posArray = positions, .monsteridArray = monsters});
  }
  void Begin(const CombatPoint* point = nullptr) {
    // The old point must be read before emplace destroys the fight that holds it.
    if (!point) point = fight->combatPoint;
    fight.emplace(
        Fight{.tables = arena.tables, .dice = dice, .party = party, .combatPoint = point});
    fights.Prepare(*fight);
  }
  // The index counts fighters, not positions. The two agree only while all three heroes are there:
  // with a single hero, At(2) is the monster whose pos is 4.
  CombatCharacter& At(int pos) { return *fights.characterManager.allCharacterDic[pos - 1]; }

  // --- Steps of a fight, which Check carries out in order ---

  using Step = std::function<void()>;

  Step Hit(int from, int to) {
    // The fighters are looked up when the step runs, not when it is made, because Check calls
    // Begin in between.
    return [=, this] { At(from).NormalHit(At(to)); };
  }
  Step Turn(int pos) {
    // Unlike Hit, a turn lets the fighter choose skill and target himself, so buffs such as Dizzy
    // and Chaofeng can change what he does.
    return [=, this] { At(pos).StartAttack(); };
  }
  Step Set(int pos, float BattleProperty::*stat, float value) {
    return [=, this] { At(pos).battleProperty.*stat = value; };
  }
  // The value is absolute, while Changes tells the difference from 1000: after Hp(4, 300) and
  // nothing else, it shows hp-700.
  Step Hp(int pos, float value) { return Set(pos, &BattleProperty::_hp, value); }
  // Sets the fields directly. No blow is struck, so abilities that wait for a death are not set
  // off.
  Step Falls(int pos) {
    return [=, this] {
      At(pos).battleProperty._hp = 0;
      At(pos).characterState = StateCharacterCombat::Deadth;
    };
  }
  // Gives a fighter a buff. `p` holds its iParam and its buffParam1 to 4.
  Step Buffed(int pos, BuffType type, std::array<int, 5> p = {}, int from = 0) {
    // The row enters the tables when the step is made, and the fighter gets the buff when the step
    // runs. A `from` of 0 means that nobody gave it. Chaofeng and the YinJi buffs are given with a
    // giver, since their effect depends on him: with 6, hero 1 must strike monster 6.
    const Buff& buff = NewBuff(type, p);
    return [=, this, id = buff.id] { At(pos).AddBuff(id, from ? &At(from) : nullptr); };
  }
  // Gives a fighter an ability that takes effect at a certain moment. `p` holds its effectParam1 to
  // 5.
  Step Able(int pos, When when, AbilityEffectType effect, std::array<int, 5> p = {},
            TargetType target = Self, int condition = 0) {
    // p[1] is stored twice, as effectParam2 and as the list effectArrParam1, so that effects which
    // read either field can be tried with the same array.
    const Ability& ability = arena.Add(Ability{.abilityID = nextId++,
                                               .abilityConditionType = when,
                                               .conditionParam1 = condition,
                                               .targetType = target,
                                               .abilityEffectType = effect,
                                               .effectParam1 = p[0],
                                               .effectParam2 = p[1],
                                               .effectParam3 = p[2],
                                               .effectParam4 = p[3],
                                               .effectParam5 = p[4],
                                               .effectArrParam1 = {p[1]},
                                               .isCombat = true});
    // The reference names the row that the arena keeps, not a local variable, so it is still valid
    // when the step runs.
    return [=, this, &ability] { At(pos).abilityList.push_back({.ability = &ability}); };
  }
  // Lets the abilities of a fighter take effect that wait for this moment.
  Step Moment(int pos, When when) {
    return [=, this] { At(pos).AbilityEffect(when); };
  }
  // Lets a fighter cast a new skill. `p` holds its intParam1 to 4.
  Step Casts(int pos, ActiveSkillType type, std::array<int, 4> p,
             TargetType target = OppisiteSingele) {
    // For a plain hit, p[0] is the share of the attack and p[1] is added to it: {15000, 20} takes
    // 150 + 20 = 170.
    const Skill& skill = NewSkill(type, p, target);
    return [=, this, &skill] { At(pos).SkillAttack(skill, false); };
  }

  const Buff& NewBuff(BuffType type, std::array<int, 5> p = {}, std::vector<int> tags = {}) {
    return arena.Add(Buff{.id = nextId++,
                          .isShow = true,
                          .isCombat = true,
                          .times = 3,
                          .tags = tags,
                          .buttType = type,
                          .iParam = p[0],
                          .buffParam1 = p[1],
                          .buffParam2 = p[2],
                          .buffParam3 = p[3],
                          .buffParam4 = p[4]});
  }
  // Returns the row without adding it to the tables, so that a test can still set its cd, tags,
  // costs or level.
  Skill SomeSkill(ActiveSkillType type, std::array<int, 4> p, TargetType target = OppisiteSingele) {
    const int id = nextId++;
    return {.id = id,
            .skillPosTypeId = id,
            .targetType = target,
            .activeSkillType = type,
            .intParam1 = p[0],
            .intParam2 = p[1],
            .intParam3 = p[2],
            .intParam4 = p[3]};
  }
  const Skill& NewSkill(ActiveSkillType type, std::array<int, 4> p,
                        TargetType target = OppisiteSingele) {
    return arena.Add(SomeSkill(type, p, target));
  }

  // --- What the steps have changed ---

  // Returns what has changed for the fighter at each position, such as "1 hp-100 mp+20, 4 fell".
  std::string Changes() {
    std::string all;
    for (const CombatCharacter* unit : fights.characterManager.allCharacterDic) {
      std::string own;
      const auto add = [&](const char* name, float now, float before) {
        if (now != before) own += fmt::format(" {}{:+}", name, now - before);
      };
      const BattleProperty& stats = unit->battleProperty;
      // Says that a fighter fell only if he neither stands nor has hit points left. If just one of
      // the two were reset, the text would show a number instead and the case would fail.
      if (unit->IsStanding() || stats._hp != 0)
        add("hp", stats._hp, 1000);
      else
        own = " fell";
      // The starting values differ by side: monsters have 10000 magic and no xianyuanli, heroes
      // have 1000 and 100.
      add("mp", stats._magic, unit->IsEnemy() ? 10000 : 1000);
      add("xp", stats.xianyuanli, unit->IsEnemy() ? 0 : 100);
      if (!own.empty()) all += fmt::format("{}{}{}", all.empty() ? "" : ", ", unit->pos, own);
    }
    return all;
  }

  struct Case {
    const char* what;
    std::vector<Step> steps;
    const char* changes;
  };
  void Check(const std::vector<Case>& cases) {
    for (const Case& one : cases) {
      SCOPED_TRACE(one.what);
      // Without a new start, the losses and buffs of one case would show up in the next. The rows
      // made for the steps stay in the tables.
      Begin();
      for (const Step& step : one.steps) step();
      EXPECT_EQ(Changes(), one.changes);
    }
  }

  Arena arena;
  LoadedDice dice;
  std::vector<Shared<CharacterData>> party;
  std::optional<Fight> fight;
  CombatManager fights;
  // Starts well above the small ids that tests choose by hand, and is shared by all kinds of rows
  // made here.
  int nextId = 1000;
};

TEST_F(Battle, SkillsDoWhatTheirKindSays) {
  const int plain = NewSkill(SingeleTime, {10000}).id;
  const Step rage = Buffed(1, BuffType::MeiHuo);
  // The price of DamagedAttack is a tenth of the maximum of 1000, but it stops at 1: a hero with
  // 50 ends at hp-999. RanshaoZhenyuan burns a tenth of 10000 and 50 more. Heal gives half the
  // attack, 20 and a tenth of the maximum, 50 + 20 + 100 = 170, so 100 becomes 270, shown as
  // hp-730. A fighter raised with 3000 has 300. When there is nobody to raise, Revive turns into a
  // normal hit on monster 4.
  Check({
      {"one hit", {Casts(1, SingeleTime, {15000, 20})}, "4 hp-170"},
      {"three hits on each",
       {Casts(1, RepeatedTimes, {10000, 0, 3}, OppisiteAll)},
       "4 hp-300, 5 hp-300, 6 hp-300"},
      {"two to four hits", {Casts(1, RandomTimesAttack, {10000, 0, 2, 4})}, "4 hp-200"},
      {"the fallen are left alone",
       {Hp(4, 150), Casts(1, RepeatedTimes, {10000, 0, 5}, OppisiteAll)},
       "4 fell, 5 hp-500, 6 hp-500"},
      {"for a tenth of its hit points",
       {Casts(1, DamagedAttack, {10000, 0, 1000})},
       "1 hp-100, 4 hp-100"},
      {"but not for the last one",
       {Hp(1, 50), Casts(1, DamagedAttack, {10000, 0, 1000})},
       "1 hp-999, 4 hp-100"},
      {"instant death, at a price", {Casts(1, RateMiaosha, {10000})}, "1 hp-700, 4 fell"},
      {"burns essence", {Casts(1, RanshaoZhenyuan, {10000, 0, 1000, 50})}, "4 hp-100 mp-1050"},
      {"strengthened by hit points",
       {Casts(1, DamagedHpAndMaigcForAttack, {1000, 0, 5000})},
       "1 hp-100, 4 hp-15"},
      {"another skill follows", {Casts(1, AddUseSkill, {10000, 0, 1, plain})}, "4 hp-200"},
      {"essence for hit points",
       {Set(2, &BattleProperty::_magic, 500), Casts(1, DamagedHealMagic, {1000, 2000}, SelfAll)},
       "1 hp-300, 2 mp-300"},
      {"heals the weakest",
       {Hp(2, 100), Casts(1, Heal, {1, 5000, 20, 1000}, SelfWeak)},
       "2 hp-730"},
      {"heals nobody in a rage",
       {Hp(2, 100), rage, Casts(1, Heal, {1, 5000, 20, 1000}, SelfWeak)},
       "2 hp-900"},
      {"raises the fallen", {Falls(2), Casts(1, Revive, {3000}, SelfDeadRand1)}, "2 hp-700"},
      {"nobody has fallen", {Casts(1, Revive, {3000}, SelfDeadRand1)}, "4 hp-100"},
      {"works outside of fights", {Casts(1, RobPro, {10000})}, ""},
  });

  // These skills also give a buff.
  const int stun = NewBuff(BuffType::Dizzy).id;
  // The pool holds nothing but the stun, so whatever is drawn from it gives the buff that the loop
  // looks for.
  arena.Keep(arena.tables.proPoolData, 1, ProPoolData{.id = 1, .skillIDs = {stun}, .weight = {1}});
  const struct {
    ActiveSkillType type;
    std::array<int, 4> p;
    const char* changes;
  } cases[] = {{SingeleTime, {10000}, "4 hp-100"},
               {AddBuff, {}, ""},
               {AddBuliBuff, {10000, 0, 1}, "4 hp-100"},
               {ValueAddKongzhiBuff, {10000, 0, 0, 201}, "4 hp-100"},
               {MonsterValueAddKongzhiBuff, {10000, 0, 0, 201}, "4 hp-100"},
               {AddUseSkill, {10000}, "4 hp-100"}};
  for (const auto& [type, p, changes] : cases) {
    SCOPED_TRACE(int(type));
    Begin();
    Skill skill = SomeSkill(type, p);
    // Some kinds name their buff in this text and others by a pool. Setting both lets one loop try
    // all of them.
    skill.stringParam = std::to_string(stun);
    At(1).SkillAttack(arena.Add(skill), false);
    EXPECT_TRUE(At(4).Has(BuffType::Dizzy));
    EXPECT_EQ(Changes(), changes);
  }
}

TEST_F(Battle, BuffsWorkOnWhoCarriesThem) {
  using enum BuffType;
  const Step newRound = [this] { fights.characterManager.SetEffectInWaveStart(2); };
  // The row is made once and used for both attempts in its case: the first is kept away, and the
  // second takes 30 at once.
  const Step harm = [this, &buff = NewBuff(Poision, {1, 0, 30}, {1001})] {
    At(1).AddBuff(buff.id, nullptr);
  };
  // With 150 magic, GangqiHuti pays 100 for the first blow and 50 for the second, which costs 50
  // hit points as well and ends the buff. The new 150 then stays untouched while the third blow
  // takes 100: hp-150, and 150 - 10000 = -9850.
  const Step essence = Set(4, &BattleProperty::_magic, 150);
  // SpaceHeal gives 50 and a tenth of 1000, so 150 at once and 150 in the new round lift 500 to
  // 800. DamageXishou leaves 100 / 2 - 10 = 40 of a blow, and XiuzhengSelfDamage makes it 150 + 10
  // = 160. The buff that combines both halves and doubles, which gives 100 again. A shield of 150
  // takes the first blow and half of the second, so 50 + 100 get through. Revive passes over a
  // hero with UnRelive and raises hero 3, or becomes a normal hit if nobody else has fallen.
  Check({
      {"heals at once and each round",
       {Hp(2, 500), Buffed(2, SpaceHeal, {1, 0, 50, 1000}), newRound},
       "2 hp-200"},
      {"heals nobody who is sealed",
       {Hp(2, 500), Buffed(2, FengYin), Buffed(2, SpaceHeal, {1, 0, 50})},
       "2 hp-500"},
      {"poisons at once and each round",
       {Buffed(4, Poision, {1, 0, 50, 1000}), Buffed(4, Poision, {2, 0, 50}), newRound},
       "4 hp-300 mp-100"},
      {"stunned", {Buffed(1, Dizzy), Turn(1)}, ""},
      {"silenced", {Buffed(1, Silent), Turn(1)}, "4 hp-100"},
      {"asleep until it is hit",
       {Buffed(1, HunShui), Turn(1), Hit(4, 1), Turn(1)},
       "1 hp-100, 4 hp-100"},
      {"in a rage against its friends", {Buffed(2, MeiHuo), Turn(2)}, "1 hp-60"},
      {"must strike who taunts it", {Buffed(1, Chaofeng, {}, 6), Turn(1)}, "6 hp-100"},
      {"cannot be found", {Buffed(4, Yinshen), Turn(1)}, "5 hp-100"},
      {"invincible", {Buffed(4, WuDi), Hit(1, 4)}, ""},
      {"immune once", {Buffed(4, MianYi, {1}), Hit(1, 4), Hit(1, 4)}, "4 hp-100"},
      {"takes half and ten less", {Buffed(4, DamageXishou, {0, 5000, 10}), Hit(1, 4)}, "4 hp-40"},
      {"takes half more and ten",
       {Buffed(4, XiuzhengSelfDamage, {0, 5000, 10}), Hit(1, 4)},
       "4 hp-160"},
      {"both of these",
       {Buffed(4, XishouTargetAndXiuzhengSlef, {0, 5000, 0, 10000}), Hit(1, 4)},
       "4 hp-100"},
      {"takes less by chance", {Buffed(4, RateJianMian, {0, 1, 2500}), Hit(1, 4)}, "4 hp-75"},
      {"a shield of essence that breaks",
       {Buffed(4, LingliDun, {10000, 150}), Hit(1, 4), Hit(1, 4), Hit(1, 4)},
       "4 hp-150"},
      {"pays with essence until there is none",
       {essence, Buffed(4, GangqiHuti), Hit(1, 4), Hit(1, 4), essence, Hit(1, 4)},
       "4 hp-150 mp-9850"},
      {"sure to strike hard, once",
       {Buffed(1, MustCritcal, {0, 1}), Hit(1, 4), Hit(1, 4)},
       "4 hp-260"},
      {"keeps one harmful buff away", {Buffed(1, MianYiHuChi, {0, 1, 1}), harm, harm}, "1 hp-30"},
      {"marked by the tiger: its blows come back",
       {Buffed(1, YinJi_bh, {}, 4), Hit(1, 4), Hit(1, 5)},
       "1 hp-30, 4 hp-100, 5 hp-100"},
      {"marked by the tortoise: its friends suffer",
       {Buffed(1, YinJi_xw, {}, 4), Hit(1, 4)},
       "2 hp-15, 3 hp-15, 4 hp-100"},
      {"marked by the bird: strikes its master softly",
       {Buffed(1, YinJi_zq, {}, 4), Hit(1, 4), Hit(1, 5)},
       "4 hp-70, 5 hp-100"},
      {"marked by the dragon: the master's friends feed it",
       {Hp(1, 500), Buffed(1, YinJi_ql, {}, 4), Hit(1, 4), Hit(1, 5)},
       "1 hp-350, 4 hp-100, 5 hp-100"},
      {"may not rise again: its friends raise the other one",
       {Buffed(2, UnRelive), Hp(2, 50), Hit(4, 2), Hp(3, 50), Hit(4, 3),
        Casts(1, Revive, {3000}, SelfDeadRand1)},
       "2 fell, 3 hp-700"},
      {"or nobody, however strong it was",
       {Buffed(2, UnRelive), Hp(2, 50), Hit(4, 2), Casts(1, Revive, {3000}, SelfATKBest)},
       "2 fell, 4 hp-100"},
  });
}

TEST_F(Battle, BuffsComeAndGo) {
  // A buff that raises the attack by half. It loses a turn at the end of each turn of its carrier.
  const auto strengthen = [this](int times, int level) {
    const int id = nextId++;
    arena.Add(Buff{.id = id,
                   .isShow = true,
                   .isCombat = true,
                   .times = times,
                   .mutualid = 7,
                   .mutuallv = level,
                   .buttType = BuffType::ProAdd,
                   .intArrayParam1 = {102},
                   .intArrayParam2 = {5000}});
    At(1).AddBuff(id, nullptr);
    return id;
  };
  // A reference, so that each check below reads the current value. With two turns, the buff still
  // counts after the first turn and is gone after the second.
  const float& attack = At(1).battleProperty._atkMin;
  strengthen(2, 1);
  At(1).StartAttack();
  EXPECT_EQ(attack, 150);
  At(1).StartAttack();
  EXPECT_EQ(attack, 100);

  // Of a group of buffs only the best one stays.
  const int first = strengthen(2, 1);
  // The level decides first: five turns at level 0 lose against two at level 1. At equal levels
  // the longer buff wins, so one turn doesn't replace two, but three do.
  strengthen(5, 0);
  strengthen(1, 1);
  ASSERT_EQ(At(1).buffItemList.size(), 1u);
  // Drops the news of the earlier buffs, so that the list holds just the exchange below: first the
  // removal of the old buff, then the new one.
  At(1).buffUpdateInfos.clear();
  const int longer = strengthen(3, 1);
  EXPECT_EQ(attack, 150) << "the old one's strength is gone";
  ASSERT_EQ(At(1).buffUpdateInfos.size(), 2u);
  EXPECT_EQ(At(1).buffUpdateInfos[0].id, first);
  EXPECT_EQ(At(1).buffUpdateInfos[0].cmdType, GameServerMessage::VQPACKAGEUPDATETYPE_DEL);
  EXPECT_EQ(At(1).buffUpdateInfos[1].id, longer);
  // A times of -1 means permanent. It has to beat a buff of three turns although the number is
  // smaller.
  strengthen(-1, 1);
  strengthen(9, 1);
  EXPECT_TRUE(At(1).buffItemList[0]->IsPermanent())
      << "a buff that ends doesn't replace a permanent one";
  At(1).ClearBuffItemList();
  EXPECT_EQ(attack, 100);

  // A skill strengthens the buff that it gives, once for each of its levels.
  const Buff& poison =
      arena.Add(Buff{.id = 1, .times = 2, .buffParam2 = 100, .intArrayParam1 = {1}});
  arena.Add(Buff{.id = 2, .times = 1, .buffParam2 = 20, .intArrayParam1 = {1, 1}});
  Skill row = SomeSkill(SingeleTime, {});
  // At level 3, the values of buff 2 are added three times to those of buff 1: 2 + 3 * 1 = 5
  // turns, 100 + 3 * 20 = 160, and 1 + 3 * 1 = 4 in the list. The second entry of buff 2's list
  // has no partner in buff 1 and is left out.
  row.lv = 3;
  SkillItem skill(row);
  skill.DealAbilityDic(
      At(1),
      {.abilityEffectType = AbilityEffectType::XZBuffParams, .effectParam1 = 1, .effectParam2 = 2});
  const auto given = skill.GetAddBuff(1, At(1));
  EXPECT_EQ(given->times, 5);
  EXPECT_EQ(given->buffParam.buffParam2, 160);
  EXPECT_EQ(given->buffParam.intArrayParam1, std::vector{4});
  // The strengthened values belong to a copy. If the table row changed, all later fights would
  // start from the stronger buff.
  EXPECT_EQ(poison.buffParam2, 100);
}

TEST_F(Battle, SkillsTakeTurnsButForThoseThatGoFirst) {
  std::vector<const Skill*> skills;
  for (const int cd : {3, 3, 2}) {
    // A share of 1000 takes just 10 hit points, so the target survives all six casts.
    Skill skill = SomeSkill(SingeleTime, {1000});
    skill.cd = cd;
    skills.push_back(&arena.Add(skill));
    At(1).skillItemDic.emplace_back(int(skills.size()) - 1, *skills.back());
  }
  // The skill with bFirst and a cd of 2 is ready on every other turn and then goes before the
  // rest. The two others share the turns between: 0, then 1, and 0 again, whose cd of 3 is over by
  // then.
  At(1).skillItemDic[2].second.bFirst = true;
  std::vector<int> cast;
  for (int turn = 0; turn < 6; ++turn) At(1).StartAttack();
  // The ids were handed out one after another, so the difference is the index of the skill.
  for (const RoundInfo& step : fights.combatInfo->infos) cast.push_back(step.skill - skills[0]->id);
  EXPECT_EQ(cast, (std::vector{2, 0, 2, 1, 2, 0}));
}

TEST_F(Battle, AbilitiesActWhenTheirMomentComes) {
  using enum AbilityEffectType;
  Skill twice = SomeSkill(SingeleTime, {20000});
  twice.tags = {5};
  twice.cd = 3;
  const Skill& skill = arena.Add(twice);
  const auto learns = [&](int pos) -> Step {
    // pos is copied because the parameter is gone by the time the step runs.
    return [&, pos] { At(pos).skillItemDic.emplace_back(1, skill); };
  };
  Skill dear = SomeSkill(SingeleTime, {});
  // The full price is 100 + a tenth of 1000 = 200 magic, and 20 xianyuanli. With {2, 5000, 10},
  // one part of 100 falls to 100 / 2 - 10 = 40 and the other stays, which makes 140. With {3,
  // 5000, 1}, the 20 become 20 / 2 - 1 = 9.
  dear.cost = 100;
  dear.costPercent = 1000;
  dear.xianyuanli = 20;
  const Step pays = [&] { At(1).SkillCost(dear); };
  const int poison = NewBuff(BuffType::Poision, {1, 0, 10}, {1004}).id;
  const Step poisoned = [=, this] { At(4).AddBuff(poison, nullptr); };
  const Step sure = Buffed(1, BuffType::MustCritcal, {0, 1});
  const auto strikesBack = [&](int pos) { return Able(pos, When::Damaged, DoFanJi, {10000}); };

  // The first blow leaves 900 and heals nothing, as that is above half. The second leaves 200, and
  // 100 + 5 come back: 305, shown as hp-695. SuckAsBeDamaged returns half of 100 once, and a
  // second call of the same moment adds nothing. The learned skill takes 200 and then has to wait,
  // so two turns take 200 + 100 = 300, or 400 if SkillLengQue ends the wait. Two fighters who both
  // strike back must stop, here at 200 lost on each side.
  Check({
      {"heals itself when it is weak",
       {Able(4, When::HpLowerTo, Heal, {1, 1000, 5}, Self, 5000), Hit(1, 4), Hp(4, 300), Hit(1, 4)},
       "4 hp-695"},
      {"comes back from death",
       {Able(4, When::DeadSelf, Relive, {10000, 5000}), Hp(4, 50), Hit(1, 4)},
       "4 hp-500"},
      {"but not when that is forbidden",
       {Able(4, When::DeadSelf, Relive, {10000, 5000}), Buffed(4, BuffType::UnRelive), Hp(4, 50),
        Hit(1, 4)},
       "4 fell"},
      {"survives", {Able(4, When::BZhiSiAtk, BaoMing, {0, 1}), Hp(4, 50), Hit(1, 4)}, "4 hp-999"},
      {"but only once",
       {Able(4, When::BZhiSiAtk, BaoMing, {0, 1}), Hp(4, 50), Hit(1, 4), Hit(1, 4)},
       "4 fell"},
      {"feeds on its target",
       {Able(1, When::NormalAttack, SuckAsTargetMax, {1, 1000}), Hp(1, 500), Hit(1, 4)},
       "1 hp-400, 4 hp-100"},
      {"feeds on its strength, and copies a buff",
       {Able(1, When::Critical, SuckAsDmg, {1, 5000, 1}, Self, 10000), sure, poisoned, Hp(1, 500),
        Hit(1, 4)},
       "1 hp-460, 4 hp-170"},
      {"recovers from a blow",
       {Able(4, When::Damaged, SuckAsBeDamaged, {1, 5000}), Hit(1, 4), Moment(4, When::Damaged)},
       "4 hp-50"},
      {"but not from the last one",
       {Able(4, When::DamgedFinish, SuckAsBeDamaged, {1, 5000}), Hp(4, 50), Turn(1)},
       "4 fell"},
      {"is hardly hurt by what strikes all",
       {Able(4, When::Damaged, BeattackedDamgedDown, {5000}, Self, 1),
        Casts(1, SingeleTime, {10000}, OppisiteAll)},
       "4 hp-50, 5 hp-100, 6 hp-100"},
      {"but by what strikes it alone",
       {Able(4, When::Damaged, BeattackedDamgedDown, {5000}, Self, 1), Hit(1, 4)},
       "4 hp-100"},
      {"heals friends by its strength",
       {Able(1, When::AttackFinished, RateRelifeHpPercent, {10000, 1, 1000, 5, 100}, SelfAll),
        Hp(2, 500), Turn(1)},
       "2 hp-475, 4 hp-100"},
      {"bleeds them for essence",
       {Able(1, When::AttackFinished, Zhenfa_Liuxue, {100, 1000}, OppisiteAll),
        Moment(1, When::AttackFinished)},
       "1 mp-100, 4 hp-100, 5 hp-100, 6 hp-100"},
      {"which it doesn't have",
       {Able(1, When::AttackFinished, Zhenfa_Liuxue, {1001, 1000}, OppisiteAll),
        Moment(1, When::AttackFinished)},
       ""},
      {"strikes them for essence",
       {Able(1, When::AttackFinished, Zhenfa_Atk, {100, 3000}, OppisiteAll),
        Moment(1, When::AttackFinished)},
       "1 mp-100, 4 hp-30, 5 hp-30, 6 hp-30"},
      {"gives a buff for essence",
       {Able(1, When::AttackFinished, Zhenfa_Jiangkang, {100, poison}, OppisiteSingele),
        Moment(1, When::AttackFinished)},
       "1 mp-100, 4 hp-10"},
      {"strikes back before it is struck",
       {strikesBack(4), Hp(4, 50), Hit(1, 4)},
       "1 hp-100, 4 fell"},
      {"two who always strike back",
       {strikesBack(1), strikesBack(4), Hit(1, 4)},
       "1 hp-200, 4 hp-200"},
      {"uses its skill again",
       {learns(1), Able(1, When::SkillIDFinished, LianJiAndAddBuff, {}, Self, skill.id), Turn(1)},
       "4 hp-800"},
      {"uses another skill as well",
       {Able(1, When::NormalAttack, UseSkill, {skill.id, 10000}), Turn(1)},
       "4 hp-300"},
      {"pays less essence",
       {Able(1, When::CombatStart, SkillChangeZhenYuaNCost, {2, 5000, 10}),
        Moment(1, When::CombatStart), pays},
       "1 mp-140 xp-20"},
      {"pays less immortal essence",
       {Able(1, When::CombatStart, SkillChangeZhenYuaNCost, {3, 5000, 1}),
        Moment(1, When::CombatStart), pays},
       "1 mp-200 xp-9"},
      {"must wait for its skill", {learns(1), Turn(1), Turn(1)}, "4 hp-300"},
      {"need not wait for its skill",
       {learns(1), Able(1, When::ActionFinished, SkillLengQue, {10000, skill.id}), Turn(1),
        Turn(1)},
       "4 hp-400"},
      {"makes them wait for their next skill",
       {learns(4), Able(1, When::None, NextUsedSkillLeangQue, {}, OppisiteSingele),
        Moment(1, When::None), Turn(4)},
       "1 hp-100"},
      {"makes them wait for skills of a kind",
       {learns(4), Able(1, When::None, SkillTagLengQue, {10000, 5, 1}, OppisiteSingele),
        Moment(1, When::None), Turn(4)},
       "1 hp-100"},
  });
}

TEST_F(Battle, AbilitiesGiveAndTakeBuffs) {
  using enum AbilityEffectType;
  const int harm = NewBuff(BuffType::Dizzy, {}, {103, 1001}).id;
  const int other = NewBuff(BuffType::GanZhi, {}, {9}).id;
  // A hero's ability works on the first monster, which carries the first buff three times and the
  // second one once. The hero has the first one too.
  const struct {
    AbilityEffectType effect;
    std::array<int, 5> p;
    // The numbers of buffs afterwards, starting from 1 and 4. ThiefOneBuff copies: the hero has 2,
    // and the monster keeps its 4. RemoveBuliBuff works on the hero himself, whatever the target.
    // JieChuBuLiBuff with {1, 0} removes all three harmful buffs and spares the other, and with
    // {0, 2} it removes two. ClearBuffTag removes as many buffs with the tag as its third number
    // says: one with tag 9 leaves 3, two with tag 1001 leave 2.
    size_t ofHero, ofMonster;
  } cases[] = {
      {AbilityEffectType::AddBuff, {other}, 1, 5},
      {RateAddBuff, {1, other}, 1, 5},
      {RateAddBuff, {0, other}, 1, 4},
      {IgnoreKangXing, {1, other}, 1, 5},
      {AddControlEffect, {1, 201, other}, 1, 5},
      {ThiefOneBuff, {}, 2, 4},
      {RemoveBuliBuff, {}, 0, 4},
      {JieChuBuLiBuff, {1, 0}, 1, 1},
      {JieChuBuLiBuff, {0, 2}, 1, 2},
      {ClearBuffTag, {1, 9, 1}, 1, 3},
      {ClearBuffTag, {1, 1001, 2}, 1, 2},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(int(one.effect));
    Begin();
    for (int buff : {harm, harm, harm, other}) At(4).AddBuff(buff, nullptr);
    At(1).AddBuff(harm, nullptr);
    // The second pair of parentheses runs the step at once. It only attaches the ability, which
    // takes effect on the next line.
    Able(1, When::None, one.effect, one.p, OppisiteSingele)();
    At(1).AbilityEffect(When::None);
    EXPECT_EQ(At(1).buffItemList.size(), one.ofHero);
    EXPECT_EQ(At(4).buffItemList.size(), one.ofMonster);
  }

  // Every target of an ability has a buff of its own, which ends with its own turns.
  Begin();
  Able(1, When::None, AbilityEffectType::AddBuff, {harm}, OppisiteAll)();
  At(1).AbilityEffect(When::None);
  // Each buff starts with 3 turns. If the targets shared one, these two turns would bring it down
  // to 1.
  for (int pos : {4, 5}) At(pos).StartAttack();
  EXPECT_EQ(At(4).buffItemList[0]->times, 2);
  EXPECT_EQ(At(5).buffItemList[0]->times, 2);

  // A fighter who copies the marks of his target keeps one of each, even when he is the target
  // himself.
  const int mark = NewBuff(BuffType::GanZhi, {}, {1004}).id;
  // When monster 4 is the target, the hero goes from no mark to one and stays there through three
  // copies. When he is the target himself, his two marks must not grow in number.
  for (const int pos : {4, 1}) {
    Begin();
    for (int i = 0; i < 2; ++i) At(pos).AddBuff(mark, nullptr);
    const size_t before = At(1).buffItemList.size();
    Able(1, When::None, SuckAsDmg, {1, 0, 1})();
    for (int i = 0; i < 3; ++i) At(1).AbilityEffect(When::None, &At(1), &At(pos));
    EXPECT_EQ(At(1).buffItemList.size(), std::max<size_t>(before, 1)) << pos;
  }

  // Control must be at least as strong as the target's resistance: 50 and 9 aren't enough against
  // 60.
  Begin();
  At(1).battleProperty._xuanyunValue = 50;
  At(4).battleProperty._xuanyunKangxing = At(5).battleProperty._xuanyunKangxing = 60;
  At(1).ValueAddBuff(harm, At(4), 9, 201);
  // 50 + 10 just reaches 60, so equal strength is enough.
  At(1).ValueAddBuff(harm, At(5), 10, 201);
  EXPECT_FALSE(At(4).Has(BuffType::Dizzy));
  EXPECT_TRUE(At(5).Has(BuffType::Dizzy));

  // An ability that answers a harmful buff with another one isn't set off by its own.
  Begin();
  Able(1, When::AddBuliBuff, AbilityEffectType::AddBuff, {harm}, OppisiteAll)();
  At(4).AddBuff(harm, &At(1));
  // One buff is the one given above and the other is the ability's answer to it. If the answer
  // counted as a new cause, there would be more.
  EXPECT_EQ(At(4).buffItemList.size(), 2u);
}

TEST_F(Battle, HitsWeighWhatBothSidesHave) {
  using enum AbilityEffectType;
  using Stats = BattleProperty;
  const Step hit = Hit(1, 4);
  const Step physical = [this] {
    At(1).job = 1;
    // IgnoreCrdt with {5000, 25} leaves 150 / 2 - 25 = 50 of it, which cancels a quarter. Both
    // results fit defence / (defence + 150).
    At(4).battleProperty._crdt = 150;  // at level 10 this cancels half
  };
  const Step immortal = [this, row = SomeSkill(SingeleTime, {10000})]() mutable {
    // The closure changes its own copy of the row, hence mutable. The row goes straight into the
    // normal attack and never into the tables.
    row.xianyuanli = 3;
    At(1).normalSkillItem.emplace(row);
  };
  const auto levels = [this](int mine, int its) -> Step {
    return [=, this] { At(1).level = mine, At(4).level = its; };
  };
  const auto realms = [this](int mine, int its) -> Step {
    return [=, this] { At(1).jingJieLv = mine, At(4).jingJieLv = its; };
  };
  // An ability that has already worked.
  const auto with = [this](int pos, AbilityEffectType effect, std::array<int, 5> p) -> Step {
    // The ability is made here, when the step is built, so its row is in the tables before Check
    // begins the case.
    return [=, this, able = Able(pos, When::None, effect, p)] {
      able(), At(pos).AbilityEffect(When::None);
    };
  };
  const Step critical = Set(1, &Stats::_final_CriteRate, 1000),
             resistant = Set(4, &Stats::_magicDamageDown, 500),
             fire = Set(1, &Stats::wuxingAtk_huo, 50);

  // A critical blow takes 160, and 400 thousandths more make it 200. A resistance of 500
  // thousandths leaves 50, or 75 once half of it is pierced. Fire adds 50 - 30 = 20. Doubled to
  // 100 it makes 200 in all, and half of the 100 heals. A xianyuanli of 3 at 20 each adds 60. To
  // catch a deadly blow of 100, the monster spends 10 of its 30 at 10 each, so it keeps its 50 hit
  // points and has 20 left.
  Check({
      {"plain", {hit}, "4 hp-100"},
      {"against defence", {physical, hit}, "4 hp-50"},
      {"defence ignored", {physical, with(1, IgnoreCrdt, {5000, 25}), hit}, "4 hp-75"},
      {"defence ignored by chance",
       {physical, with(1, RateIgnoreCrdt, {1, 5000}), with(1, IgnoreCrdt, {0, 25}), hit},
       "4 hp-75"},
      {"critical", {critical, hit}, "4 hp-160"},
      {"critical and harder", {critical, Set(1, &Stats::_critDamageUp, 400), hit}, "4 hp-200"},
      {"never critical", {critical, with(4, RateMianYiCritical, {1}), hit}, "4 hp-100"},
      {"one is stronger", {with(1, CriticalDamaged, {5000, 10}), hit, hit}, "4 hp-260"},
      {"one is stronger than others",
       {with(1, ProDamagedToGoal, {5000, 10}), hit, hit},
       "4 hp-260"},
      {"softened", {with(4, BeattackedDamgedDown, {5000, 10}), hit}, "4 hp-40"},
      {"stronger in the end", {with(1, ExtraFinalDamage, {1000, 10}), hit}, "4 hp-120"},
      {"stronger skills", {with(1, AddAllSkillDmg, {5000}), hit}, "4 hp-150"},
      {"weaker skills", {with(4, SkillDmgDown, {5000}), hit}, "4 hp-50"},
      {"resisted", {resistant, hit}, "4 hp-50"},
      {"resistance pierced", {resistant, with(1, IgnoreMianShang, {5000}), hit}, "4 hp-75"},
      {"blocked",
       {Set(4, &Stats::_final_BlockRate, 1), Set(4, &Stats::_blockValue, 30), hit},
       "4 hp-70"},
      {"with fire", {fire, Set(4, &Stats::wuxingDef_huo, 30), hit}, "4 hp-120"},
      {"with fire that feeds",
       {fire, Hp(1, 900), with(1, WuXingDmgProAndDown, {4, 10000}),
        with(1, SuckWuXingDmg, {4, 1, 5000}), hit},
       "1 hp-50, 4 hp-200"},
      {"comes back", {with(4, FanTanDamaged, {1, 1000, 5}), hit}, "1 hp-15, 4 hp-100"},
      {"comes back, but never kills",
       {with(4, DoFanTan, {1, 10000}), Hp(1, 20), hit},
       "1 hp-999, 4 hp-100"},
      {"comes back in part",
       {with(4, DoFanTan, {1, 1000}), with(1, MianYiFanTan, {5000}), hit},
       "1 hp-5, 4 hp-100"},
      {"doesn't come back",
       {with(4, DoFanTan, {1, 1000}), with(4, RateMianYiFanTan, {1}), hit},
       "4 hp-100"},
      {"immortal essence strikes the invincible",
       {Buffed(4, BuffType::WuDi), immortal, hit},
       "4 hp-100"},
      {"more by immortal essence",
       {immortal, with(1, SkillAddABSDMGForXianYuan, {20}), hit},
       "4 hp-160"},
      {"immortal essence catches what would kill",
       {Hp(4, 50), Set(4, &Stats::xianyuanli, 30), with(4, SkillAddABSDmgCostForXianYuan, {10}),
        hit},
       "4 hp-950 xp+20"},
      {"against one far above the player", {levels(30, 31), hit}, "4 hp-20"},
      {"by one far above", {levels(10, 50), Hit(4, 1)}, "1 hp-340"},
      {"within one realm", {realms(80, 80), hit}, "4 hp-60"},
      {"from a higher realm", {realms(90, 80), hit}, "4 hp-200"},
      {"from far below", {realms(80, 99), hit}, "4 hp-1"},
  });

  // Returns the chance to hit, in thousandths: the highest draw at which the blow still hits.
  struct : Dice {
    // The upper bound of 1000 tells the draw for hitting from the others, which stay at their
    // lowest number.
    int Draw(int from, int to) override { return to == 1000 ? value : from; }
    float Draw(float from, float) override { return from; }
    int value = 0;
  } fixed;
  const auto reach = [&](const Step& change) {
    Begin();
    change();
    // This fight exists just to bring in the other dice. It is local, so each call has to begin
    // with Begin and set the pointer anew.
    const Fight again{.tables = arena.tables, .dice = fixed};
    fights.fight = &again;
    // Tries the draws from the top down and stops at the first blow that lands, so no earlier blow
    // has hurt the target. If nothing hits, the result is 0.
    for (fixed.value = 999; fixed.value > 0; fixed.value--) {
      hit();
      if (At(1).damageType != CombatReultType::NoHit) break;
    }
    return fixed.value;
  };
  EXPECT_EQ(reach([] {}), 950);
  // 950 - 750 = 200 is still used as it is. One point more would give 199, and the chance becomes
  // 300 instead.
  EXPECT_EQ(reach(Set(4, &Stats::_final_DodgeRate, 750)), 200);
  EXPECT_EQ(reach(Set(4, &Stats::_final_DodgeRate, 751)), 300)
      << "there is always some chance to hit";
  EXPECT_EQ(reach(levels(10, 21)), 945);
  EXPECT_EQ(reach(levels(21, 10)), 960);
}

TEST_F(Battle, EveryRuleFindsItsTargets) {
  // Hero 3 has the most hit points, but the smallest share of his maximum.
  for (const auto& [pos, hp, max] : {std::tuple{1, 600, 1000},
                                     {2, 500, 500},
                                     {3, 700, 5000},
                                     {4, 300, 1000},
                                     {5, 200, 1000},
                                     {6, 400, 1000}}) {
    // Set so that the rules disagree: hero 2 has the fewest hit points but all of his maximum,
    // while hero 3 has 700 of 5000, just 14 percent. Among the monsters, number 5 is the lowest by
    // both measures.
    At(pos).battleProperty._hp = float(hp);
    At(pos).battleProperty._hpMax = float(max);
  }
  const auto targets = [this](int pos, TargetType type, bool isCharmed = false) {
    std::string found;
    for (const CombatCharacter* unit : At(pos).ChooseSkillTarget(type, isCharmed, false))
      found += std::to_string(unit->pos);
    return found;
  };
  const struct {
    TargetType type;
    // In a rage, hero 2 looks for opponents among his friends but never finds himself. So
    // OppisiteAll gives 13, and OppisitePos2 and OppisiteWeak, which would both be him, give
    // nobody. The rules that begin with Self are not changed by it.
    const char *ofHero, *ofMonster, *inRage;  // the targets of the middle fighter of each side
  } cases[] = {
      {OppisiteSingele, "4", "1", "1"},
      {OppisitePos2, "5", "2", ""},
      {OppisitePos3, "6", "3", "3"},
      {OppisiteRandom1, "4", "1", "1"},
      {OppisiteRandom2, "45", "12", "1"},
      {OppisiteAll, "456", "123", "13"},
      {OppisiteWeak, "5", "2", ""},
      {OppisiteStrong, "6", "3", "3"},
      {Self, "2", "5", "2"},
      {SelfRandom1, "1", "4", "1"},
      {SelfAll, "123", "456", "123"},
      {SelfWeak, "2", "5", "2"},
      {SelfStrong, "3", "6", "3"},
      {SelfDeadRand1, "", "", ""},
      {OppisiteRandomNumRandomTarget, "4", "1", "1"},
      {SelfRandomNumRandomTarget, "1", "4", "1"},
      {SelfHpPercentLeast, "3", "5", "3"},
      {SelfFarest, "3", "", "3"},
      {SelfNearest, "2", "", "2"},
      {SelfATKBest, "", "", ""},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(int(one.type));
    EXPECT_EQ(targets(2, one.type), one.ofHero);
    EXPECT_EQ(targets(5, one.type), one.ofMonster);
    EXPECT_EQ(targets(2, one.type, true), one.inRage);
  }

  // SelfATKBest looks among the fallen, which is why it found nobody above. Heroes 1 and 3 have
  // fallen now, and the higher attack makes it choose 3, while SelfDeadRand1 draws the first, 1.
  At(3).battleProperty._atkMax = 500;
  for (int pos : {1, 3, 4}) Falls(pos)();
  Buffed(5, BuffType::Yinshen)();
  EXPECT_EQ(targets(2, OppisiteSingele), "6");
  EXPECT_EQ(targets(2, OppisiteAll), "6");
  EXPECT_EQ(targets(2, SelfDeadRand1), "1");
  EXPECT_EQ(targets(2, SelfATKBest), "3");
  EXPECT_EQ(targets(5, SelfAll), "56") << "an invisible fighter is still found by his friends";
}

TEST_F(Battle, TheFastestActFirstAndEveryoneOnce) {
  const int speeds[] = {5, 7, 6};
  for (int i : {0, 1, 2}) party[i]->battleProperty._speed = speeds[i];
  // Hit points of a million keep both monsters standing, so the fight runs into its limit. Monster
  // 4 is as fast as hero 2, who still goes first.
  arena.Add(Monster{.mosterID = 4, .type = 2, .hp = 1e6, .speed = 7});
  arena.Add(Monster{.mosterID = 5, .hp = 1e6, .speed = 1});
  Begin(Point({4, 5}));
  const auto record = fights.Run(*fight);

  // Nobody has won after thirty rounds and one more turn.
  EXPECT_FALSE(record->IsSuccess);
  // Five fighters in thirty rounds make 150 steps. The boss adds one in each of the rounds 25 to
  // 30, which makes 6, and the last step is the single turn in round 31.
  ASSERT_EQ(record->infos.size(), 30u * 5 + 1 + 6);
  EXPECT_EQ(record->infos.back().roundNum, 31);
  std::string order;
  for (const RoundInfo& step : std::span(record->infos).first(10)) {
    order += std::to_string(step.sPos);
    EXPECT_TRUE(step.bChuShou);
  }
  EXPECT_EQ(order, "2431524315");

  // From the fifth round on a boss casts its angry art, and by the 25th it attacks twice a round.
  for (const RoundInfo& step : record->infos)
    if (step.sPos == 4) {
      EXPECT_EQ(step.skill, step.roundNum < 5 ? 3 : 152);
    }
  EXPECT_EQ(std::ranges::count_if(
                record->infos,
                [](const RoundInfo& step) { return step.sPos == 4 && step.roundNum == 25; }),
            2);
  EXPECT_EQ(record->targetIDs[0]->id, 4);
}

TEST_F(Battle, WhoFallsWithTheLastEnemyHasLost) {
  party.resize(1);
  party[0]->battleProperty._speed = 9;
  Begin(Point({1}));
  // With one hero and one monster, At(2) is the monster, which Changes calls 4. It strikes back
  // before the blow lands, so with 50 hit points on each side both fall in the same turn.
  for (const Step& step :
       {Able(2, When::Damaged, AbilityEffectType::DoFanJi, {10000}), Hp(1, 50), Hp(2, 50)})
    step();
  fights.StartAttack();
  EXPECT_FALSE(fights.combatInfo->IsSuccess);
  EXPECT_EQ(Changes(), "1 fell, 4 fell");
}

TEST_F(Battle, TheNextFightOfAChainFindsThePartyAsItWas) {
  arena.Add(
      Buff{.id = 1, .isShow = true, .isCombat = true, .times = -1, .buttType = BuffType::GanZhi});
  party[0]->abilityList = {&arena.Add(Ability{.abilityID = 1,
                                              .abilityConditionType = When::CombatStart,
                                              .targetType = Self,
                                              .abilityEffectType = AbilityEffectType::AddBuff,
                                              .effectParam1 = 1,
                                              .isCombat = true})};
  party[0]->huobanAbilityDic[1] = party[0]->abilityList[0];  // one talent, in both lists
  Begin(Point({1}));
  const auto first = fights.Run(*fight);
  // Success alone isn't enough for the checks below: hero 1 must also have been wounded, or kept
  // and restored hit points would look the same.
  EXPECT_TRUE(first->IsSuccess);
  ASSERT_EQ(first->roundAllCharInfos.size(), 1u);
  EXPECT_EQ(first->roundAllCharInfos[0].roundStartdataInfos[0].buffs.size(), 1u);
  const size_t steps = first->infos.size();
  const float hp = At(1).battleProperty._hp;
  EXPECT_LT(hp, 1000);

  // Calls Prepare directly, since Begin would build a new Fight without this flag. The party keeps
  // its hit points and buffs, while the new enemy starts with all of its 1000.
  fight->isConitueState = true;
  fights.Prepare(*fight);
  EXPECT_EQ(At(1).battleProperty._hp, hp);
  EXPECT_EQ(At(1).buffItemList.size(), 1u)
      << "effects of the start happen only in the first fight of a chain";
  EXPECT_EQ(At(4).battleProperty._hp, 1000);
  EXPECT_EQ(first->infos.size(), steps) << "the record of the first fight stays as it was";
}

TEST_F(Battle, TheRecordTellsThingsInTheirOrder) {
  // The second monster strikes back in the middle of a skill.
  Able(5, When::Damaged, AbilityEffectType::DoFanJi, {10000})();
  At(1).skillItemDic.emplace_back(1, NewSkill(SingeleTime, {10000}, OppisiteAll));
  // Given back to the attacker with a hit, and expected in his first step as sRelifeHpValue.
  At(1).battleProperty._hitRelife = 7;
  Buffed(4, BuffType::GanZhi)();
  // The buff ends with the first turn of monster 4, but only after that turn's step has been
  // recorded. So the removal appears in the step of its second turn, which is why it acts twice.
  At(4).buffItemList[0]->times = 1;
  for (int pos : {1, 4, 4}) At(pos).StartAttack();

  // The answer of monster 5 is recorded before the blow that caused it and gets an action of its
  // own. The rest of the skill then counts as another new action, which the hit on 6 continues.
  // Only the last step of the skill ends the turn.
  const struct {
    int from, to;
    bool isNewAction, endsTurn;
  } expected[] = {{1, 4, true, false}, {5, 1, true, false}, {1, 5, true, false},
                  {1, 6, false, true}, {4, 1, true, true},  {4, 1, true, true}};
  const auto& steps = fights.combatInfo->infos;
  ASSERT_EQ(steps.size(), std::size(expected));
  int action = -1;
  for (size_t i = 0; i < steps.size(); i++) {
    SCOPED_TRACE(i);
    EXPECT_EQ(steps[i].sPos, expected[i].from);
    EXPECT_EQ(steps[i].dPos, expected[i].to);
    EXPECT_EQ(steps[i].bChuShou, expected[i].endsTurn);
    EXPECT_EQ(steps[i].actionID > action, expected[i].isNewAction);
    action = steps[i].actionID;
  }
  EXPECT_EQ(steps[0].attackChar.charData, fights.combatInfo->selfIDs[0]);
  EXPECT_EQ(steps[0].sRelifeHpValue, 7);
  // The record shows each change once: the buff came before the first step, and ended with its
  // carrier's turn.
  ASSERT_EQ(steps[0].dBuffs.size(), 1u);
  EXPECT_TRUE(steps[4].sBuffs.empty());
  ASSERT_EQ(steps[5].sBuffs.size(), 1u);
  EXPECT_EQ(steps[5].sBuffs[0].cmdType, GameServerMessage::VQPACKAGEUPDATETYPE_DEL);
}

TEST_F(Battle, RoundsBeginWithWhatAddsUp) {
  // The order matters: hero 1 must be down to 500 before the buff heals its first 50. Afterwards
  // each of the four rounds gives 20 + 50 = 70, which makes 830. The ability of hero 2 works in
  // every second round.
  for (const Step& step : {Hp(1, 500), Set(1, &BattleProperty::_relife, 20),
                           Buffed(1, BuffType::SpaceHeal, {1, 0, 50}), Hp(2, 900),
                           Able(2, When::WaveStart, AbilityEffectType::Heal, {1, 0, 5}, Self, 2)})
    step();
  std::string wounded;
  for (int wave : {2, 3, 4, 5}) {
    fights.characterManager.SetEffectInWaveStart(wave);
    // Must come after the effects. At the start of round 3 the abilities still see 2 and heal, at
    // the start of round 4 they see 3 and don't, and in round 5 they heal again.
    fights.characterManager.SetWave(wave);
    wounded += fmt::format("{} ", At(2).battleProperty._hp);
  }
  EXPECT_EQ(wounded, "900 905 905 910 ")
      << "at the start of a round, abilities still see the number of the last one";
  EXPECT_EQ(At(1).battleProperty._hp, 500 + 50 + 4 * 70);
  const auto& rounds = fights.combatInfo->roundAllCharInfos;
  ASSERT_EQ(rounds.size(), 4u);
  ASSERT_EQ(rounds[0].roundStartdataInfos.size(), 1u);
  EXPECT_EQ(rounds[0].roundStartdataInfos[0].relifeHpValue, 50 + 70)
      << "the buff also healed when it was added";
  // Hero 2 had no entry in the round before, when nothing happened to him.
  ASSERT_EQ(rounds[1].roundStartdataInfos.size(), 2u);
  EXPECT_EQ(rounds[1].roundStartdataInfos[1].relifeHpValue, 5) << "healed by the ability";
}

TEST_F(Battle, ABlowMayFallAsAFightBegins) {
  const auto gains = [this](When when, AbilityEffectType effect, int param) {
    // The ability goes to the hero in the party, not to a fighter on the board, because it has to
    // be there when Begin prepares the fight.
    party[0]->abilityList.push_back(&arena.Add(Ability{.abilityID = nextId++,
                                                       .abilityConditionType = when,
                                                       .targetType = OppisiteSingele,
                                                       .abilityEffectType = effect,
                                                       .effectParam1 = param,
                                                       .isCombat = true}));
  };
  gains(When::CombatStart, AbilityEffectType::AddBuff, NewBuff(BuffType::Dizzy, {}, {1001}).id);
  gains(When::AddBuliBuff, AbilityEffectType::DoFanJi, 10000);
  // Holds the record of the fight from the constructor, which Begin must replace with a new one
  // instead of filling it further.
  const Shared<CombatInfo> before = fights.combatInfo;
  Begin();
  EXPECT_TRUE(before->infos.empty()) << "an earlier fight's record stays as it is";
  ASSERT_EQ(fights.combatInfo->infos.size(), 1u);
  const BattleProperty& struck = At(1).battleProperty;
  EXPECT_LT(struck._hp, struck._hpMax);
  EXPECT_EQ(fights.combatInfo->selfIDs[0]->hp, struck._hpMax) << "the blow is yet to be shown";
}

TEST_F(Battle, ABlowFollowsTheOneThatGaveRiseToIt) {
  At(1).skillItemDic.emplace_back(1, NewSkill(ActiveSkillType::SingeleTime, {10000}));
  // The first blow is critical and uses up the buff, so the extra blow that it sets off is a
  // normal one and sets off nothing more.
  for (const Step& step :
       {Able(1, When::Critical, AbilityEffectType::LianJiAndAddBuff, {}, Self, 10000),
        Buffed(1, BuffType::MustCritcal, {0, 1}), Turn(1)})
    step();
  const std::vector<RoundInfo>& steps = fights.combatInfo->infos;
  ASSERT_EQ(steps.size(), 2u);
  EXPECT_EQ(steps[0].damageType, CombatReultType::Critcal);
  EXPECT_EQ(steps[1].damageType, CombatReultType::NoramlAttack);
  // dHp is what the target has left after the step, so a smaller number shows that this blow came
  // later.
  EXPECT_LT(steps[1].dHp, steps[0].dHp);
}

TEST_F(Battle, NobodyFightsOnWithoutHitPoints) {
  Buffed(4, BuffType::Poision, {1, 0, 10})();
  // The poison has already taken 10 when it was added. The start of the round takes 10 more, so
  // the record tells 20, and the monster with 5 hit points has to fall with exactly 0.
  At(4).battleProperty._hp = 5;
  fights.characterManager.SetEffectInWaveStart(2);
  EXPECT_EQ(fights.combatInfo->roundAllCharInfos.back().roundStartdataInfos[0].zhongduHp, 20);
  fights.characterManager.RemoveFallen();
  EXPECT_FALSE(At(4).IsStanding());
  EXPECT_EQ(At(4).battleProperty._hp, 0);
}

TEST_F(Battle, TheServersFightsBecomeRecords) {
  namespace Sent = GameServerMessage;
  arena.Keep(arena.tables.characterLocalInfo, 102,
             CharacterLocalInfo{.id = 102, .name = "师妹", .combatIcon = "shimei"});
  Sent::TocFight fought{.MapID = 5, .IsSuccess = true, .combatpointID = 9, .curDmg = 1LL << 40};
  fought.selfIDs = {{.id = 101, .name = "云舟", .hpMax = 10, .isPlayer = true, .hp = 9},
                    {.id = 102, .name = "别名", .isPlayer = true}};
  fought.targetIDs = {{.id = 1, .hpMax = 77, .hp = 70}, {.id = 999, .name = "无名"}};
  // Positions 1 to 3 stand for selfIDs and 4 to 6 for targetIDs, so the first step goes from the
  // second hero to the second target. The next two are dropped: there is no third target at 6, and
  // no fighter at 0. The last one has no dPos either, but a stunned fighter needs none, so it
  // stays.
  fought.infos = {{.damageType = Sent::VQCOMBATREULTTYPE_NORMALATTACK,
                   .actionID = 3,
                   .skill = 1,
                   .sPos = 2,
                   .dPos = 5,
                   .dHPdamged = 12,
                   .dHp = 65,
                   .sbuffs = {{.index = 1}}},
                  {.damageType = Sent::VQCOMBATREULTTYPE_NORMALATTACK, .sPos = 1, .dPos = 6},
                  {.damageType = Sent::VQCOMBATREULTTYPE_NORMALATTACK, .sPos = 0, .dPos = 4},
                  {.damageType = Sent::VQCOMBATREULTTYPE_XUANYUN, .sPos = 4}};
  fought.roundAllCharInfos = {
      {.roundnum = 2, .roundStartdataInfos = {{.pos = 9}, {.pos = 4, .relifeHpValue = 3}}}};

  CombatInfo record;
  // Reading the same message twice must replace the lists. Otherwise there would be four heroes
  // and four steps.
  for (int i = 0; i < 2; i++) record.SerServerInfo(fought);
  EXPECT_EQ(record.curDmg, 1LL << 40);
  ASSERT_EQ(record.selfIDs.size(), 2u);
  EXPECT_EQ(record.selfIDs[0]->name, "云舟");
  EXPECT_EQ(record.selfIDs[1]->name, "师妹") << "partners are called as the tables say";
  EXPECT_EQ(record.targetIDs[0]->hpMax, 77);
  EXPECT_EQ(record.targetIDs[0]->magicMax, 10000);
  EXPECT_EQ(record.targetIDs[1]->name, "无名");
  ASSERT_EQ(record.infos.size(), 2u) << "steps without a known fighter are left out";
  EXPECT_EQ(record.infos[0].attackChar.charData, record.selfIDs[1]);
  EXPECT_EQ(record.infos[0].damagedChar.charData, record.targetIDs[1]);
  EXPECT_EQ(record.infos[0].damagedChar.hp, 65);
  EXPECT_EQ(record.infos[0].attackChar.skill, arena.tables.skillData.Find(1));
  EXPECT_FALSE(record.infos[1].damagedChar.charData) << "a stunned fighter hits nobody";
  // The entry for position 9 names nobody and is dropped, so the one for 4 moves to the front.
  ASSERT_EQ(record.roundAllCharInfos[0].roundStartdataInfos.size(), 1u);
  EXPECT_EQ(record.roundAllCharInfos[0].roundStartdataInfos[0].relifeHpValue, 3);
}

}  // namespace
