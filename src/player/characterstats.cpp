#include <algorithm>
#include <map>

#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/magicweapon.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/piecebonuses.h"
#include "player/records/dress.h"
#include "player/serverlist.h"
#include "protocol/ruins.h"
#include "rules/partnergrowth.h"
#include "rules/tribulation.h"

using enum BattleInfoType;

// --- Abilities and suits ---

namespace {

std::vector<int> AbilitiesOfSuit(int suitID, size_t pieces) {
  const EquipSuitData& suit = Tables().equipSuitData[suitID];
  std::vector<int> abilities;
  for (size_t step = 0; step < suit.needNum.size(); ++step)
    if (int(pieces) >= suit.needNum[step])
      abilities.push_back(Tables().passiveSkillData[suit.skillIDs.at(step)].abilityID);
  return abilities;
}

std::vector<int> AbilitiesOfSkill(int id) {
  if (id < 1) return {};
  const Skill& skill = Tables().skillData[id];
  if (skill.activeSkillType != ActiveSkillType::AbilitySkill) return {};
  std::vector<int> abilities = skill.effectAbilityIDs;
  abilities.push_back(skill.intParam1);
  return abilities;
}

std::vector<int> AbilitiesOfTitle(const ChenghaoItem& title) {
  if (!title.isDressd || !title.chenghaoData) return {};
  const auto& skills = title.chenghaoData->passiveSkillIDs;
  if (skills.empty() || skills[0] < 1) return {};
  std::vector<int> abilities;
  for (const int skill : skills)
    if (const PassiveSkillData& passive = Tables().passiveSkillData[skill];
        passive.skillType == SkillType::Special)
      abilities.push_back(passive.abilityID);
  return abilities;
}

// Some skills give abilities to all characters who fight, even if the skill's owner isn't one of
// them. Returns these abilities, unless the owner has switched the skill off.
std::vector<int> LentAbilities(const CharacterData& owner, const SkillPosTypeData& learned) {
  const Skill& skill = Tables().skillData[learned.GetFinalSkillID()];
  const bool isLent = skill.activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars &&
                      std::ranges::count(owner.suodingIDArray, learned.skillPosTypeId) == 0;
  return isLent ? skill.effectAbilityIDs : std::vector<int>();
}

// Wombs that have reached a star in all slots give a partner an ability. Returns the one for the
// highest such star, or 0.
int AbilityOfWombs(const CharacterData& partner) {
  constexpr size_t slots = 5;
  if (partner.zhuanshengLv < 1 || partner.daotaiShentongIds.size() < slots ||
      partner.daotaiProExPs.size() < slots)
    return 0;
  int ability = 0;
  for (const auto [star, row] : Tables().shentaiStarExpDatas) {
    for (size_t slot = 0; slot < slots; ++slot)
      if (partner.daotaiShentongIds[slot] < 1 || partner.daotaiProExPs[slot] < row->leijiExp)
        return ability;
    ability = row->abilityID01;
  }
  return ability;
}

}  // namespace

void CharacterData::AddAbility(int abilityID, bool isChecked) {
  if (abilityID <= 0) return;
  const Ability& ability = Tables().abilityData[abilityID];
  if (ability.isCombat || !isChecked) abilityList.push_back(&ability);
}

void CharacterData::EquipSuitDataPro() {
  abilityList.clear();
  equipSuitDic.clear();
  const auto addForFights = [this](const std::vector<int>& abilities) {
    for (const int ability : abilities) AddAbility(ability, /*isChecked=*/true);
  };
  const auto addAll = [this](const std::vector<int>& abilities) {
    for (const int ability : abilities) AddAbility(ability, /*isChecked=*/false);
  };

  ApplyEach(equipInCharacterItemData, "abilities of a worn item", [&](const auto& worn) {
    const Shared<InventoryItem>& it = worn.second->it;
    if (it->invetory->suitID != 0) equipSuitDic[it->invetory->suitID].push_back(it);
    addForFights(AbilitiesOf(*it, id));
  });
  ApplyEach(equipSuitDic, "suit", [&](const auto& suit) {
    addForFights(AbilitiesOfSuit(suit.first, suit.second.size()));
  });
  ApplyEach(learnedSkillList, "skill", [&](const auto& learned) {
    addForFights(AbilitiesOfSkill(learned.second->GetFinalSkillID()));
  });

  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  ApplyEach(player.chenghaoItem, "title",
            [&](const auto& title) { addAll(AbilitiesOfTitle(*title.second)); });

  if (player.fashenInfo) {
    const auto add = [this](int ability) { AddAbility(ability, /*isChecked=*/false); };
    const auto& body = *player.fashenInfo;
    if (const auto* row = Tables().fashendata.Find(body.lv); row && body.lv > 0)
      ApplyEach(row->abilityIDs, "dharma body", add);
    if (const auto* row = Tables().fashendata.Find(body.lv02); row && body.lv02 > 0)
      ApplyEach(row->abilityIDs02, "dharma body", add);
  }

  if (!IsMainCharacter() && config) {
    UpdateTalents();
    for (const auto& [place, ability] : huobanAbilityDic)
      if (ability->isCombat) abilityList.push_back(ability);
    addForFights({AbilityOfWombs(*this)});
  }

  const bool isFighting = pos > 0;
  if (isFighting)
    for (const auto& [hero, owner] : player.characterData)
      ApplyEach(owner->learnedSkillList, "lent skill", [&, &owner = owner](const auto& learned) {
        addForFights(LentAbilities(*owner, *learned.second));
      });

  PlayerInfoForSocket::_instance->UpdateParty();
}

const Ability* CharacterData::TalentAbility(int tianfuPosid) const {
  const TianfuPosData* talent = Tables().tianfuPosData.Find(tianfuPosid);
  if (!talent) return nullptr;
  const int reached = TalentProgress(*talent, jinhuaLv, zhuanshengLv);
  for (auto [needed, ability] : {std::pair(talent->jinhuaLv5, talent->abilityId5),
                                 std::pair(talent->jinhuaLv4, talent->abilityId4),
                                 std::pair(talent->jinhuaLv3, talent->abilityId3),
                                 std::pair(talent->jinhuaLv2, talent->abilityId2),
                                 std::pair(talent->jinhuaLv1, talent->abilityId1)})
    if (ability > 0 && reached >= needed) return Tables().abilityData.Find(ability);
  return nullptr;
}

void CharacterData::UpdateTalents() {
  huobanAbilityDic.clear();
  for (size_t i = 0; i < config->abilityArray.size(); ++i)
    if (const Ability* ability = TalentAbility(config->abilityArray[i]))
      huobanAbilityDic[int(i) + 1] = ability;
}

void CharacterData::UpdateEquipSuitData() {
  EquipSuitDataPro();

  const auto least = [this](InventoryType kind) {
    std::vector<int> levels;
    for (const auto& [itemIndex, worn] : equipInCharacterItemData)
      if (worn->it->invetory->InventoryType == kind) levels.push_back(worn->it->GetCurStrenghLv());
    return LeastEnhanced(levels, kind, IsMainCharacter());
  };
  minStrongLv = least(InventoryType::Equip);
  minMaigcWeaponStrongLv = least(InventoryType::MagicWeaponPart);
}

// --- Sums ---

int64_t CharacterData::GetOverAllPower() const {
  float sum = power;
  for (auto [stat, row] : Tables().powerData) {
    const float value = battleProperty.GetCharacterProValue(ProType(stat));
    sum += row->powerValue.Times(Truncate<int64_t>(value));
  }
  return Truncate<int64_t>(sum);
}

int CharacterData::GetAllKangXing() const {
  float sum = 0;
  for (int type = int(XuanyunKangxing); type <= int(JinfaValue); ++type)
    sum += battleProperty.GetCharacterProValue(BattleInfoType(type));
  for (const int line : skillsAgainstDemon) {
    const auto learned = learnedSkillList.find(line);
    if (learned == learnedSkillList.end()) continue;
    const Skill& skill = Tables().skillData[learned->second->GetFinalSkillID()];
    sum += float(Tables().abilityData[skill.effectAbilityIDs.at(0)].effectParam1);
  }
  return Truncate(sum);
}
