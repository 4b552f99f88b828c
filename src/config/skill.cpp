#include "config/skill.h"

#include "config/columns.h"
#include "config/csvmanager.h"
#include "protocol/role.h"

using namespace config;

namespace {

SkillType ToSkillType(std::string_view cell) {
  return FromCode<SkillType>(cell, {{1, 5, SkillType::AddPro}});
}

TargetType ToTargetType(std::string_view cell) {
  return FromCode<TargetType>(cell, {{1, 21, TargetType::OppisiteSingele}});
}

ActiveSkillType ToActiveSkillType(std::string_view cell) {
  return FromCode<ActiveSkillType>(
      cell, {{101, 120, ActiveSkillType::SingeleTime}, {200, 202, ActiveSkillType::AbilitySkill}});
}

// A range of codes stands for consecutive enumerators: 103 is Fairy, and 104 is the next one.
SkillPosItemType ToSkillPosItemType(std::string_view cell) {
  using enum SkillPosItemType;
  return FromCode(cell,
                  {{101, 101, OrlavinSkill},
                   {1001, 1001, MagicWeaponSkill},
                   {2001, 2001, HuobanSkill},
                   {3001, 3001, MenPai},
                   {103, 109, Fairy}},
                  Rest);
}

// The price of a skill can contain several kinds of items. There must be a number for each.
void ReadItemNumbers(Skill& row, const Cells& cells) {
  row.inventoryNums = FirstInts(cells["inventoryNums"], row.inventoryIDs.size());
}

// Adds to a skill's description that it is never cast (passive), or how many rounds it rests (CD).
void CompleteDescription(Skill& row, const Cells&) {
  if (row.activeSkillType == ActiveSkillType::AbilitySkill)
    row.desc = "被动效果：" + row.descRead;
  else if (row.activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars)
    row.desc = row.descRead;  // never cast either, but the page has a line of its own for that
  else
    row.desc = "CD:" + std::to_string(row.cd) + "回合，" + row.descRead;
}

}  // namespace

void SkillPosTypeData::SetInfo(int32_t skillPosTypeId) {
  const SkillPosTypeData& row = CsvManager::_instance->skillPosTypeData[skillPosTypeId];
  this->skillPosTypeId = skillPosTypeId;
  skillPosItemType = row.skillPosItemType;
  skillID = row.skillID;
}

void SkillPosTypeData::SetServerInfo(int32_t skillPosTypeId,
                                     const GameServerMessage::CharLearnedSkillData& skill) {
  SetInfo(skillPosTypeId);
  localSkillId = skill.skillID;
  addlevel = skill.AddLevel;
  pos = skill.pos;
  bFirst = skill.bFirst;
  exp = skill.exp;
  costRate = skill.costRate;
}

ROWS(Skill, id,
     COLS(id, name, spriteName, lv, skillPosTypeId, upRequiredskillID, needSkillIDs, jingjieLv,
          weiwang, characterLv, skillPointCost, tianshuPoint),
     COL_AS(ToTargetType, targetType), COL_AS(ToActiveSkillType, activeSkillType),
     COLS(cost, xianyuanli, tags, xzSkillTypeID, xzCrit, xzHit, intParam1, intParam2, intParam3,
          intParam4, stringParam, nextSkillID, maxLevel, intArrayParam1, intArrayParam2,
          slefBuffArray, effectAbilityIDs, attackJiange, isNormalAttack, isAttackYinshen, cd,
          costPercent, effectName, effctFanweiName, atkProtectTime, atkAnimation, dmgAnimation,
          dmgTimeArray, offsetX, offsetY, inventoryIDs, upExp, reqXiuWei, reqExp, reqCoin,
          sumTianShuPoints),
     COL(descRead, "desc"), THEN(ReadItemNumbers), THEN(CompleteDescription));

ROWS(SkillPosTypeData, skillPosTypeId, COLS(skillPosTypeId),
     COL_AS(ToSkillPosItemType, skillPosItemType),
     COLS(skillID, name, strParam, param1, param2, param3, xiulianLvLimitd));
ROWS(PassiveSkillData, id, COLS(id, name), COL_AS(ToSkillType, skillType), COLS(battleType),
     COL(quality, "quility"), COLS(abilityID, value1, value2, desc, units));
