#include <algorithm>
#include <iterator>

#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/piecebonuses.h"
#include "player/records/dress.h"
#include "player/serverlist.h"
#include "player/state/Find.h"
#include "protocol/ruins.h"
#include "rules/partnergrowth.h"
#include "rules/tribulation.h"

using enum BattleInfoType;

// --- Abilities and suits ---

namespace {

// The more pieces of a suit somebody wears, the more abilities it gives him.
std::vector<int> AbilitiesOfSuit(int suitID, size_t pieces) {
  const EquipSuitData& suit = Tables().equipSuitData[suitID];
  std::vector<int> abilities;
  for (size_t step = 0; step < suit.needNum.size(); ++step)
    if (int(pieces) >= suit.needNum[step])
      abilities.push_back(Tables().passiveSkillData[suit.skillIDs.at(step)].abilityID);
  return abilities;
}

// Some skills aren't cast, but give abilities. Returns their ids. intParam1 has the main one.
std::vector<int> AbilitiesOfSkill(int id) {
  if (id < 1) return {};
  const Skill& skill = Tables().skillData[id];
  if (skill.activeSkillType != ActiveSkillType::AbilitySkill) return {};
  std::vector<int> abilities = skill.effectAbilityIDs;
  abilities.push_back(skill.intParam1);
  return abilities;
}

// Returns the abilities that a title gives while the player shows it.
std::vector<int> AbilitiesOfTitle(const ChenghaoItem& title) {
  if (!title.isDressd || !title.chenghaoData) return {};
  const auto& skills = title.chenghaoData->passiveSkillIDs;
  if (skills.empty() || skills[0] < 1) return {};  // the table has a single 0 for none
  std::vector<int> abilities;
  for (const int skill : skills)
    if (const PassiveSkillData& passive = Tables().passiveSkillData[skill];
        passive.skillType == SkillType::Special)
      abilities.push_back(passive.abilityID);
  return abilities;
}

// Some skills, if switched on, give abilities to all who fight, even if their owner doesn't.
std::vector<int> AbilitiesForAllFighters(const PlayerInfoForSocket& player) {
  std::vector<int> abilities;
  for (const auto& [hero, owner] : player.characterData)
    for (const auto& [typeId, learned] : owner->learnedSkillList) {
      const Skill* skill = Tables().skillData.Find(learned->GetFinalSkillID());
      const bool isForAll =
          skill && skill->activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars;
      const bool isSwitchedOff = std::ranges::count(owner->suodingIDArray, typeId) > 0;
      if (isForAll && !isSwitchedOff)
        std::ranges::copy(skill->effectAbilityIDs, std::back_inserter(abilities));
    }
  return abilities;
}

// A partner has five slots for divine wombs (shentai), which get stars by experience. If all five
// have reached a star, he gets an ability. Returns the one for the highest such star, or 0.
int AbilityOfWombs(const CharacterData& partner) {
  constexpr size_t slots = 5;
  // Before his first rebirth (zhuansheng), he gets none.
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

// Returns the abilities of the player's dharma body and golden body at their present levels.
std::vector<int> AbilitiesOfBodies(const PlayerInfoForSocket& player) {
  if (!player.fashenInfo) return {};
  std::vector<int> abilities;
  if (const FaShenData* dharma = Tables().fashendata.Find(player.fashenInfo->lv))
    std::ranges::copy(dharma->abilityIDs, std::back_inserter(abilities));
  if (const FaShenData* golden = Tables().fashendata.Find(player.fashenInfo->lv02))
    std::ranges::copy(golden->abilityIDs02, std::back_inserter(abilities));
  return abilities;
}

}  // namespace

// Collects the abilities that the character has in fights, from all their sources. If one item
// or skill is damaged, ApplyEach logs the error with the name given here, and the others count.
void CharacterData::EquipSuitDataPro() {
  abilityList.clear();
  equipSuitDic.clear();
  const auto add = [this](const std::vector<int>& abilities) {
    ApplyEach(abilities, "ability", [this](int id) {
      if (id < 1) return;
      const Ability& ability = Tables().abilityData[id];
      if (ability.isCombat) abilityList.push_back(&ability);
    });
  };

  ApplyEach(equipInCharacterItemData, "abilities of a worn item", [&](const auto& worn) {
    const Shared<InventoryItem>& it = worn.second->it;
    if (it->invetory->suitID != 0) equipSuitDic[it->invetory->suitID].push_back(it);
    add(AbilitiesOf(*it, id));
  });
  ApplyEach(equipSuitDic, "suit",
            [&](const auto& suit) { add(AbilitiesOfSuit(suit.first, suit.second.size())); });
  ApplyEach(learnedSkillList, "skill",
            [&](const auto& learned) { add(AbilitiesOfSkill(learned.second->GetFinalSkillID())); });
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  ApplyEach(player.chenghaoItem, "title",
            [&](const auto& title) { add(AbilitiesOfTitle(*title.second)); });
  add(AbilitiesOfBodies(player));

  const bool isPartner = !IsMainCharacter() && config;
  if (isPartner) {
    UpdateTalents();  // fills huobanAbilityDic
    for (const auto& [place, talent] : huobanAbilityDic) add({talent->abilityID});
    add({AbilityOfWombs(*this)});
  }
  const bool isFighting = pos > 0;
  if (isFighting) add(AbilitiesForAllFighters(player));
  PlayerInfoForSocket::_instance->UpdateParty();  // an ability can change the party's normal attack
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

// Recomputes what depends on worn items: the abilities, and the lowest enhancement levels. These
// bring bonuses, for which the main character must wear more items than a partner.
void CharacterData::UpdateEquipSuitData() {
  EquipSuitDataPro();
  const auto lowestLevel = [this](InventoryType kind) {
    std::vector<int> levels;
    for (const auto& [itemIndex, worn] : equipInCharacterItemData)
      if (worn->it->invetory->InventoryType == kind) levels.push_back(worn->it->GetCurStrenghLv());
    return LeastEnhanced(levels, kind, IsMainCharacter());  // 0 if he wears too few
  };
  minStrongLv = lowestLevel(InventoryType::Equip);
  minMaigcWeaponStrongLv = lowestLevel(InventoryType::MagicWeaponPart);
}

// --- Sums ---

// Returns a score for the character's strength. The table says how much each point of a stat adds.
// The server computes this score too, with the same rounding.
int64_t CharacterData::GetOverAllPower() const {
  float sum = power;  // nothing sets this yet, so it is 0
  for (auto [stat, row] : Tables().powerData) {
    const auto points = Truncate<int64_t>(battleProperty.GetCharacterProValue(ProType(stat)));
    sum += row->powerValue.Times(points);
  }
  return Truncate<int64_t>(sum);
}

// Returns how well the character resists inner demons: the sum of these stats and of some skills.
int CharacterData::GetAllKangXing() const {
  float sum = 0;
  for (const BattleInfoType type :
       {XuanyunKangxing, XuruoKangxing, MeihuoKangxing, HunshuiKangxing, JinfaKangxing,
        XuanyunValue, XuruoValue, MeihuoValue, HunshuiValue, JinfaValue})
    sum += battleProperty.GetCharacterProValue(type);
  for (const int typeId : skillsAgainstDemon) {
    const auto learned = Find(learnedSkillList, typeId);
    if (!learned) continue;
    const Skill& skill = Tables().skillData[learned->GetFinalSkillID()];
    sum += float(Tables().abilityData[skill.effectAbilityIDs.at(0)].effectParam1);
  }
  return Truncate(sum);
}
