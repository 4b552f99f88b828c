#include "config/character.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "protocol/ids.h"
#include "rules/partnergrowth.h"
#include "sandbox/partners/parts.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

const SkillPosTypeData* TrainingOf(const CsvManager& tables, const Skill& row) {
  const SkillPosTypeData* line = tables.skillPosTypeData.Find(row.skillPosTypeId);
  if (!line || (line->skillPosItemType != SkillPosItemType::ChongwuXiulianBaseSkill &&
                line->skillPosItemType != SkillPosItemType::ChongwuXiulianLockSkill))
    return nullptr;
  return line;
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

bool HasTrained(const CharTotalData& partner, const CsvManager& tables, int32_t id) {
  const Skill* wanted = id > 0 ? tables.skillData.Find(id) : nullptr;
  return !wanted || std::ranges::any_of(partner.skills, [&](const CharLearnedSkillData& learned) {
    return learned.skillID >= id &&
           tables.skillData[learned.skillID].skillPosTypeId == wanted->skillPosTypeId;
  });
}

void Learn(Visit& visit, const TosSkillLearn& ask, TocSkillLearn&) {
  const CsvManager& tables = visit.server.tables;
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  const Skill* row = tables.skillData.Find(ask.skillID);
  const SkillPosTypeData* line = row ? TrainingOf(tables, *row) : nullptr;
  if (!line) throw Refusal{RET_SKILL_CANNOTLEARN};
  const auto known = std::ranges::find_if(partner.skills, [&](const CharLearnedSkillData& each) {
    return tables.skillData[each.skillID].skillPosTypeId == row->skillPosTypeId;
  });
  const bool isKnown = known != partner.skills.end();
  const int32_t next = isKnown ? tables.skillData[known->skillID].nextSkillID : line->skillID;
  const CharacterXiulianData* opens = tables.characterXiulianData.Find(line->xiulianLvLimitd);
  if (next != row->id || partner.mainData->lv < row->characterLv ||
      visit.player.props->JingjieLevel < row->jingjieLv ||
      !HasTrained(partner, tables, row->upRequiredskillID) ||
      (opens && TrainingPoints(tables, partner) < opens->value))
    throw Refusal{RET_SKILL_CANNOTLEARN};
  const ActorProps& purse = *visit.player.props;
  if (purse.Coin < row->reqCoin) throw Refusal{RET_GOLD_NOT_ENOUGH};
  if (purse.JingjieCurrentXiuwei < row->reqXiuWei) throw Refusal{RET_LEVELOP_XIUWEILIMIT};
  TakeAll(visit, Items(Counted(row->inventoryIDs, row->inventoryNums)));
  visit.Pay(VQPROPTYPE_MONEY, row->reqCoin);
  visit.Pay(VQPROPTYPE_XIUWEI, row->reqXiuWei);
  CharLearnedSkillData learned{.pos = -1, .skillID = row->id};
  if (isKnown)
    *known = learned;
  else
    partner.skills.push_back(learned);
  PushSkills(visit, partner, VQPACKAGEUPDATETYPE_UPDATE, {learned});
  visit.PushStats(visit.player.chars.at(0));
}

// Resets a partner's training. The player gets back nearly all items that it has cost.
void Forget(Visit& visit, const TosSkillReset& ask, TocSkillReset&) {
  const CsvManager& tables = visit.server.tables;
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  std::vector<CharLearnedSkillData> forgotten;
  std::map<int32_t, int64_t> spent;
  for (const CharLearnedSkillData& learned : partner.skills) {
    const SkillPosTypeData* line = TrainingOf(tables, tables.skillData[learned.skillID]);
    if (!line) continue;
    forgotten.push_back(learned);
    for (int32_t id = line->skillID; id <= learned.skillID; ++id)
      for (const auto& [item, count] :
           Counted(tables.skillData[id].inventoryIDs, tables.skillData[id].inventoryNums))
        spent[item] += count;
  }
  if (forgotten.empty()) throw Refusal{RET_FAIL};
  std::erase_if(partner.skills, [&](const CharLearnedSkillData& learned) {
    return TrainingOf(tables, tables.skillData[learned.skillID]);
  });
  std::vector<ItemInfo> back;
  for (const auto& [item, count] : spent)
    back.push_back({.id = item, .count = int32_t(count * backOfTraining / 100)});
  visit.Give(back, true);
  PushSkills(visit, partner, VQPACKAGEUPDATETYPE_DEL, std::move(forgotten));
  visit.PushStats(visit.player.chars.at(0));
}

}  // namespace

void AnswerTraining(GameServer& server) {
  server.On(Learn);
  server.On(Forget);
}
