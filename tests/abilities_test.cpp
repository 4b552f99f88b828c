#include <gtest/gtest.h>

#include <set>

#include "battle/CombatManager.h"
#include "config/ability.h"
#include "config/character.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/magicweapon.h"
#include "config/monster.h"
#include "config/shentong.h"
#include "config/shop.h"
#include "config/skill.h"
#include "game.h"
#include "player/CharacterData.h"
#include "sandbox/combat/arena.h"
#include "sandbox/newplayers.h"
#include "server.h"

using namespace GameServerMessage;

namespace {

// Always draws the lowest number, so every chance succeeds, and two fights differ only by their
// fighters.
class LoadedDice : public Dice {
 public:
  int Draw(int from, int) override { return from; }
  float Draw(float from, float) override { return from; }
};

class AbilitiesTest : public GameTest {
 protected:
  void SetUp() override {
    Monster row{.mosterID = brute, .monsterLv = 100, .atk = 1000, .crdt = 1000, .hp = 900'000};
    row.job = 1;
    row.critRate = 100;
    row.physicalDamageDown = 300;
    row.speed = 1005;
    enemies[0] = row;
    // The second enemy poisons, stuns, has a sword skill, resists and reflects.
    row.mosterID = master;
    row.skillIDs = {111021, 111041, 101001};
    row.proTypeArray = {201, 202};
    row.proNumArray = {60, 0, 0, 0, 0};
    row.abilityIds = {1601};
    enemies[1] = row;
    for (const Monster& enemy : enemies) tables->monster.Add(enemy.mosterID, &enemy);
  }

  // Runs a fight in which a hero has this ability, and returns the state of all fighters at its
  // end. The hero loses the short fight.
  std::string EndOf(int32_t ability, bool isShort) {
    std::vector<Shared<CharacterData>> party;
    for (const int32_t id : {101, 102}) {
      auto hero = std::make_shared<CharacterData>();
      hero->id = id;
      hero->job = 1;
      hero->lv = 100;
      BattleProperty& stats = hero->battleProperty;
      stats._atkMin = stats._atkMax = stats._crdt = stats._magicMax = 1000;
      stats._speed = 1000;
      stats._hpMax = isShort ? 10'000 : 1'000'000;
      stats._critRate = stats._final_CriteRate = isShort ? 0 : 100;
      party.push_back(hero);
    }
    constexpr int32_t sword = 101001, healing = 101101, paralysis = 101201, fire = 105081;
    const std::vector<int32_t> arts =
        isShort ? std::vector{sword} : std::vector{sword, healing, paralysis, fire};
    for (const int32_t id : arts) {
      auto art = std::make_shared<SkillPosTypeData>();
      art->skillPosTypeId = art->localSkillId = id;
      party[0]->learnedSkillList[id] = art;
      party[0]->posSkillItemDic[int(party[0]->posSkillItemDic.size())] = art;
    }
    if (ability) party[0]->abilityList.push_back(&tables->abilityData[ability]);

    const int32_t enemy = isShort ? brute : master;
    const CombatPoint point{.posArray = {1, 2}, .monsteridArray = {enemy, enemy}};
    LoadedDice dice;
    CombatManager fights;
    const Shared<CombatInfo> record = fights.Run({.tables = *tables,
                                                  .dice = dice,
                                                  .player = {.level = 100},
                                                  .party = party,
                                                  .combatPoint = &point});
    std::string end = fmt::format("{} steps", record->infos.size());
    for (const CombatCharacter* unit : fights.characterManager.allCharacterDic)
      end += fmt::format(", {} {}", unit->battleProperty._hp, unit->battleProperty._magic);
    return end;
  }

  // Returns all abilities that players can have: by books and training, as a partner's talent or by
  // his wombs, from gear, treasures and bodies.
  std::set<int32_t> AllOfPlayers() {
    std::set<int32_t> lines, all;
    const auto add = [](std::set<int32_t>& to, const std::vector<int32_t>& ids) {
      to.insert(ids.begin(), ids.end());
    };
    for (const auto [id, shop] : tables->skillShopData) add(lines, shop->skillPosTypeIdArray);
    for (const auto [id, partner] : tables->characterLocalInfo) {
      add(lines, partner->xzSkillIDArr);
      add(lines, partner->xiulianSkillIDArr);
    }
    for (const auto [id, art] : tables->skillData)
      if (art->activeSkillType == ActiveSkillType::AbilitySkill &&
          lines.contains(art->skillPosTypeId))
        add(all, art->effectAbilityIDs);
    for (const auto [id, talent] : tables->tianfuPosData)
      add(all, {talent->abilityId1, talent->abilityId2, talent->abilityId3, talent->abilityId4,
                talent->abilityId5});
    for (const auto [star, wombs] : tables->shentaiStarExpDatas) all.insert(wombs->abilityID01);
    for (const auto [id, passive] : tables->passiveSkillData) all.insert(passive->abilityID);
    for (const auto [id, treasure] : tables->magicWeapon) {
      add(all, {treasure->abilityid1, treasure->abilityid2, treasure->abilityid3});
      add(all, treasure->feishengAbilityIDs);
    }
    for (const auto [level, body] : tables->fashendata) {
      add(all, body->abilityIDs);
      add(all, body->abilityIDs02);
    }
    return all;
  }

 private:
  static constexpr int32_t brute = 999'001, master = 999'002;
  Monster enemies[2];
};

// The buffs with which monsters begin a fight would help a player as well, so they are tried, too.
TEST_F(AbilitiesTest, WhateverAPlayerCanHaveChangesHisFights) {
  const std::string shortEnd = EndOf(0, true), longEnd = EndOf(0, false);
  std::set<int32_t> all = AllOfPlayers();
  for (const auto [id, monster] : tables->monster)
    for (const int32_t ability : monster->abilityIds)
      if (const Ability* row = tables->abilityData.Find(ability);
          row && row->abilityEffectType == AbilityEffectType::AddBuff &&
          row->abilityConditionType == AbilityConditionType::CombatStart)
        all.insert(ability);
  for (const int32_t id : all) {
    const Ability* ability = tables->abilityData.Find(id);
    if (!ability || !ability->isCombat) continue;
    EXPECT_FALSE(EndOf(id, true) == shortEnd && EndOf(id, false) == longEnd)
        << id << " " << ability->name << ": " << ability->desc;
  }
}

// A twin who falls alone is revived by the other one, so only a skill that fells both in one round
// ends the fight.
TEST_F(GameTest, TwinsFallTogetherOrNotAtAll) {
  constexpr int32_t firstFloor = 3401001, strikesOne = 101001, strikesAll = 101021;
  const auto wins = [&](int32_t art) {
    auto hero = std::make_shared<CharacterData>();
    hero->id = 101;
    hero->job = 1;
    hero->lv = 100;
    BattleProperty& stats = hero->battleProperty;
    stats._atkMin = stats._atkMax = stats._hpMax = 1'000'000;
    stats._speed = stats._magicMax = 10'000;
    auto learned = std::make_shared<SkillPosTypeData>();
    learned->skillPosTypeId = tables->skillData[art].skillPosTypeId;
    learned->localSkillId = art;
    hero->learnedSkillList[learned->skillPosTypeId] = learned;
    hero->posSkillItemDic[0] = learned;
    LoadedDice dice;
    return CombatManager()
        .Run({.tables = *tables,
              .dice = dice,
              .player = {.level = 100},
              .party = {hero},
              .combatPoint = &tables->combatPoint[firstFloor]})
        ->IsSuccess;
  };
  EXPECT_FALSE(wins(strikesOne));
  EXPECT_TRUE(wins(strikesAll));
}

using AbilitiesServer = ServerTest;

// The hero has a skill that works by itself, and a treasure whose next ability opens at a higher
// level.
TEST_F(AbilitiesServer, PassiveAbilitiesCountInItsFights) {
  Player player = NewPlayer(tables, {.userID = 1, .Name = "云舟"}, Progress::End, 1);
  CharTotalData& hero = player.chars.at(0);
  const auto [id, treasure] = *tables.magicWeapon.begin();
  hero.skills = {{.skillID = 105461}};
  hero.equips = {{.configID = id, .lv = treasure->activeNum2 - 1}};
  std::vector<int> abilities;
  const Shared<CharacterData> fighter = Fighter(tables, player, hero);
  for (const Ability* ability : fighter->abilityList) abilities.push_back(ability->abilityID);
  EXPECT_EQ(abilities, (std::vector{tables.skillData[105461].effectAbilityIDs[0],
                                    treasure->abilityid1, treasure->abilityid3}));
}

}  // namespace
