#include "config/character.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "protocol/ids.h"
#include "rules/partnergrowth.h"
#include "sandbox/partners/parts.h"
#include "sandbox/skills/skills.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns the training to which a skill belongs, or nullptr. Its levels have consecutive ids.
const SkillPosTypeData* TrainingOf(const CsvManager& tables, const Skill& skill) {
  const SkillPosTypeData* line = tables.skillPosTypeData.Find(skill.skillPosTypeId);
  const bool isTraining =
      line && (line->skillPosItemType == SkillPosItemType::ChongwuXiulianBaseSkill ||
               line->skillPosItemType == SkillPosItemType::ChongwuXiulianLockSkill);
  return isTraining ? line : nullptr;
}

// Returns the sum of a partner's base skill levels, which limits his other training.
int32_t TrainingPoints(const CsvManager& tables, const CharTotalData& partner) {
  int32_t points = 0;
  for (const CharLearnedSkillData& learned : partner.skills) {
    const Skill& row = tables.skillData[learned.skillID];
    const SkillPosTypeData* line = TrainingOf(tables, row);
    if (line && line->skillPosItemType == SkillPosItemType::ChongwuXiulianBaseSkill)
      points += row.lv;
  }
  return points;
}

// Returns whether the partner has learned the skill `id` or a higher level of it.
bool HasTrained(const CsvManager& tables, const CharTotalData& partner, int32_t id) {
  const int32_t line = tables.skillData[id].skillPosTypeId;
  return std::ranges::any_of(partner.skills, [&](const CharLearnedSkillData& learned) {
    return learned.skillID >= id && tables.skillData[learned.skillID].skillPosTypeId == line;
  });
}

bool IsReadyFor(const Visit& visit, const CharTotalData& partner, const Skill& skill,
                const SkillPosTypeData& line) {
  const CsvManager& tables = visit.server.tables;
  const CharacterXiulianData* limit = tables.characterXiulianData.Find(line.xiulianLvLimitd);
  const int32_t pointsNeeded = limit ? limit->value : 0, before = skill.upRequiredskillID;
  return partner.mainData->lv >= skill.characterLv &&
         visit.player.props->JingjieLevel >= skill.jingjieLv &&
         TrainingPoints(tables, partner) >= pointsNeeded &&
         (before <= 0 || HasTrained(tables, partner, before));
}

void PayFor(Visit& visit, const Skill& skill) {
  const ActorProps& purse = *visit.player.props;
  if (purse.Coin < skill.reqCoin) throw Refusal{RET_GOLD_NOT_ENOUGH};
  if (purse.JingjieCurrentXiuwei < skill.reqXiuWei) throw Refusal{RET_LEVELOP_XIUWEILIMIT};
  TakeAll(visit, ToItems(Counted(skill.inventoryIDs, skill.inventoryNums)));
  visit.Pay(VQPROPTYPE_MONEY, skill.reqCoin);
  visit.Pay(VQPROPTYPE_XIUWEI, skill.reqXiuWei);
}

// Teaches a partner the next level of a training skill, which replaces the present one.
void Train(Visit& visit, const TosSkillLearn& ask, TocSkillLearn&) {
  const CsvManager& tables = visit.server.tables;
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  const Skill* skill = tables.skillData.Find(ask.skillID);
  const SkillPosTypeData* line = skill ? TrainingOf(tables, *skill) : nullptr;
  if (!line) throw Refusal{RET_SKILL_CANNOTLEARN};
  CharLearnedSkillData* present = FindLearned(visit, partner, *skill);
  const bool isFirstLevel = !present;
  const int32_t next =
      isFirstLevel ? line->skillID : tables.skillData[present->skillID].nextSkillID;
  if (skill->id != next || !IsReadyFor(visit, partner, *skill, *line))
    throw Refusal{RET_SKILL_CANNOTLEARN};
  PayFor(visit, *skill);
  const CharLearnedSkillData learned{.pos = -1, .skillID = skill->id};  // it needs no place
  if (isFirstLevel)
    partner.skills.push_back(learned);
  else
    *present = learned;
  PushSkills(visit, partner, VQPACKAGEUPDATETYPE_UPDATE, {learned});
  visit.PushStats(visit.MainCharacter());  // some skills of partners also strengthen him
}

// Adds the items that a skill has cost, with all its levels from `first` to `last`.
void AddCost(const CsvManager& tables, int32_t first, int32_t last, std::vector<ItemInfo>& cost) {
  for (int32_t id = first; id <= last; ++id) {
    const Skill& level = tables.skillData[id];
    for (const ItemInfo& spent : ToItems(Counted(level.inventoryIDs, level.inventoryNums)))
      AddUp(cost, spent);
  }
}

// Resets a partner's training. The player gets back nearly all items that it has cost.
void ForgetTraining(Visit& visit, const TosSkillReset& ask, TocSkillReset&) {
  const CsvManager& tables = visit.server.tables;
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  std::vector<CharLearnedSkillData> forgotten;
  std::vector<ItemInfo> back;
  for (const CharLearnedSkillData& learned : partner.skills) {
    const SkillPosTypeData* line = TrainingOf(tables, tables.skillData[learned.skillID]);
    if (!line) continue;
    forgotten.push_back(learned);
    AddCost(tables, /*first=*/line->skillID, /*last=*/learned.skillID, back);
  }
  if (forgotten.empty()) throw Refusal{RET_FAIL};
  std::erase_if(partner.skills, [&](const CharLearnedSkillData& learned) {
    return TrainingOf(tables, tables.skillData[learned.skillID]);
  });
  for (ItemInfo& item : back)
    item.count = int32_t(int64_t{item.count} * percentBackOfTraining / 100);
  visit.Give(back, /*areBound=*/true);
  PushSkills(visit, partner, VQPACKAGEUPDATETYPE_DEL, std::move(forgotten));
  visit.PushStats(visit.MainCharacter());  // some skills of partners also strengthen him
}

}  // namespace

void AnswerTraining(GameServer& server) {
  server.On(Train);
  server.On(ForgetTraining);
}
