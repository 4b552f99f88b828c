/*
 * Builds a set of tables in memory from rows that the caller describes field by field. The Add
 * overloads choose the table and the key for their type of row and pass both to Keep, which owns
 * the row and enters its address in the table. The references they return stay valid as long as
 * the Arena exists. Learn gives a hero skills from such rows.
 */
#pragma once

#include <memory>
#include <vector>

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/monster.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "rules/normalattacks.h"

// Tables and fighters made by hand, for tests and measurements of fights.
class Arena {
 public:
  // Adds the skills that fighters use without having learned them.
  Arena() {
    constexpr int ofAngryBosses = 152;
    for (int id : {plainAttack, monstersAttack, ofAngryBosses})
      Add({.id = id,
           .skillPosTypeId = id,
           .targetType = TargetType::OppisiteSingele,
           .activeSkillType = ActiveSkillType::SingeleTime,
           .intParam1 = 10000});
  }

  const Skill& Add(Skill row) { return Keep(tables.skillData, row.id, std::move(row)); }
  const Buff& Add(Buff row) { return Keep(tables.buffData, row.id, std::move(row)); }
  const Ability& Add(Ability row) {
    return Keep(tables.abilityData, row.abilityID, std::move(row));
  }
  const Monster& Add(Monster row) { return Keep(tables.monster, row.mosterID, std::move(row)); }
  const CombatPoint& Add(CombatPoint row) {
    return Keep(tables.combatPoint, row.id, std::move(row));
  }

  template <class Row, class Table>
  const Row& Keep(Table& table, int id, Row row) {
    auto kept = std::make_shared<Row>(std::move(row));
    rows.push_back(kept);
    table.Add(id, kept.get());
    return *kept;
  }

  CsvManager tables{""};

 private:
  // The tables get plain pointers, so this list has to hold the rows while they are in use. A
  // shared_ptr<void> still destroys each row as its real type.
  std::vector<std::shared_ptr<void>> rows;
};

// Places skills in the slots of a hero, from the first on.
inline void Learn(CharacterData& hero, const std::vector<const Skill*>& skills) {
  for (const Skill* skill : skills) {
    auto learned = std::make_shared<SkillPosTypeData>();
    learned->skillPosTypeId = skill->skillPosTypeId;
    learned->localSkillId = skill->id;
    learned->costRate = 5;
    hero.learnedSkillList[skill->skillPosTypeId] = learned;
    // The size before the insertion is the next free slot: 0 for the first skill.
    hero.posSkillItemDic[int(hero.posSkillItemDic.size())] = learned;
  }
}
