#include "sandbox/combat/abilities.h"

#include <algorithm>
#include <map>
#include <optional>

#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/magicweapon.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/piecebonuses.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"
#include "sandbox/skills/skills.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;

namespace {

// Returns how many levels treasures (fabao) add to this skill, at most up to its highest level.
int32_t LevelsFor(const CsvManager& tables, const CharTotalData& character,
                  const CharLearnedSkillData& art) {
  const Skill* row = tables.skillData.Find(art.skillID);
  if (!row) return 0;
  int32_t levels = 0;
  for (const EquipInCharData& worn : character.equips) {
    for (const int32_t id : worn.abilityArray)
      if (const Ability* ability = tables.abilityData.Find(id);
          ability && ability->abilityEffectType == AbilityEffectType::ChangeSkillLevel &&
          ability->effectParam1 == row->skillPosTypeId)
        levels += ability->effectParam2;
    const MagicWeaponPart* part = tables.magicWeaponPart.Find(worn.configID);
    const MagicWeapon* whole = part ? tables.magicWeapon.Find(part->magicWeaponID) : nullptr;
    if (whole && whole->skillPosTypeId == row->skillPosTypeId) ++levels;
  }
  const auto isThere = [&](int32_t level) {
    const Skill* raised = tables.skillData.Find(art.skillID + level);
    return raised && raised->skillPosTypeId == row->skillPosTypeId;
  };
  while (levels > 0 && !isThere(levels)) --levels;
  return levels;
}

// Finds the skill that the character has from a treasure.
auto FindLentSkill(const CsvManager& tables, CharTotalData& character) {
  return std::ranges::find_if(character.skills, [&](const CharLearnedSkillData& skill) {
    const Skill* row = tables.skillData.Find(skill.skillID);
    const auto* kind = row ? tables.skillPosTypeData.Find(row->skillPosTypeId) : nullptr;
    return kind && kind->skillPosItemType == SkillPosItemType::MagicWeaponSkill;
  });
}

// Makes room for the skill of a treasure. Returns its slot, or -1 if the player has none free.
int32_t MakeRoom(const Visit& visit, CharTotalData& character) {
  std::vector<CharLearnedSkillData>& arts = character.skills;
  int32_t firstFree = 0;
  while (std::ranges::count(arts, firstFree, &CharLearnedSkillData::pos) > 0) ++firstFree;
  if (character.mainData->configID == CharacterData::mainCharacter) {
    const JingJieData& realm = visit.server.tables.jingJieData[visit.player.props->JingjieLevel];
    return firstFree < realm.skillMaxNum ? firstFree : -1;
  }
  // A partner uses the treasure's skill first, so the skills before the free slot move on by one.
  for (CharLearnedSkillData& art : arts)
    if (art.pos >= 0 && art.pos < firstFree) ++art.pos;
  return 0;
}

// Takes back the skill of an earlier treasure, if its type isn't `newType`. Returns its slot.
std::optional<int32_t> TakeBackOldSkill(Visit& visit, CharTotalData& character, int32_t newType) {
  const CsvManager& tables = visit.server.tables;
  const auto lent = FindLentSkill(tables, character);
  if (lent == character.skills.end()) return {};
  if (tables.skillData[lent->skillID].skillPosTypeId == newType) return {};
  const int32_t slot = lent->pos;
  visit.Push(TocUpdateCharInfo{.Updatetype = VQPACKAGEUPDATETYPE_DEL,
                               .charIndex = character.mainData->id,
                               .skills = {*lent}});
  character.skills.erase(lent);
  return slot;
}

// Gives the character the skill of the treasure that he wears, or raises its level. If he has lost
// the skill of another treasure, the new one gets its slot. UpdateAddedLevels tells the client.
void LendSkill(Visit& visit, CharTotalData& character) {
  const CsvManager& tables = visit.server.tables;
  const EquipInCharData* treasure = TreasureOf(tables, character);
  const int32_t type = treasure ? tables.magicWeapon[treasure->configID].skillPosTypeId : 0;
  const std::optional<int32_t> freeSlot = TakeBackOldSkill(visit, character, type);
  if (!treasure) return;
  auto lent = FindLentSkill(tables, character);
  if (lent == character.skills.end()) {
    const int32_t slot = freeSlot ? *freeSlot : MakeRoom(visit, character);
    lent = character.skills.insert(lent, {.pos = slot, .costRate = 1});  // rate 1 uses no essence
  }
  // The id of a skill's first level is its type. The ids of its other levels follow.
  lent->skillID = type + std::max(treasure->magicSkillLocalLevel, 1) - 1;
}

// Updates the levels that treasures add to skills. Sends the client all that differs from `before`.
void UpdateAddedLevels(Visit& visit, CharTotalData& character,
                       const std::vector<CharLearnedSkillData>& before) {
  TocUpdateCharInfo push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                         .charIndex = character.mainData->id};
  for (CharLearnedSkillData& art : character.skills) {
    art.AddLevel = LevelsFor(visit.server.tables, character, art);
    const auto old = std::ranges::find(before, art.skillID, &CharLearnedSkillData::skillID);
    if (old == before.end() || old->pos != art.pos || old->AddLevel != art.AddLevel)
      push.skills.push_back(art);
  }
  if (!push.skills.empty()) visit.Push(push);
}

}  // namespace

std::vector<const Ability*> AbilitiesOf(const CsvManager& tables, const Player& player,
                                        const CharTotalData& character) {
  std::vector<const Ability*> abilities;
  const auto add = [&](int32_t id) {
    const Ability* ability = tables.abilityData.Find(id);
    if (ability && ability->isCombat) abilities.push_back(ability);
  };
  const auto addPassive = [&](int32_t id) {
    const PassiveSkillData* passive = tables.passiveSkillData.Find(id);
    if (passive && passive->abilityID > 0) add(passive->abilityID);
  };
  for (const CharLearnedSkillData& art : character.skills) {
    const Skill* skill = tables.skillData.Find(art.skillID + art.AddLevel);
    if (!skill || skill->activeSkillType != ActiveSkillType::AbilitySkill) continue;
    for (const int32_t id : skill->effectAbilityIDs) add(id);
    add(skill->intParam1);
  }

  // Some skills of partners help the party even if the partner himself doesn't fight.
  if (character.mainData->pos > 0)
    for (const CharTotalData& partner : player.chars)
      for (const CharLearnedSkillData& art : partner.skills)
        if (const Skill* skill = tables.skillData.Find(art.skillID + art.AddLevel);
            skill && skill->activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars &&
            !std::ranges::count(partner.mainData->suodingArray, skill->skillPosTypeId))
          for (const int32_t id : skill->effectAbilityIDs) add(id);

  const int32_t hero = character.mainData->configID;
  std::map<int32_t, int32_t> suits;  // how many pieces of each set are worn
  for (const EquipInCharData& worn : character.equips) {
    if (!tables.inventory.Find(worn.configID)) continue;
    const Shared<InventoryItem> it = InventoryItem::From(worn);
    if (it->invetory->suitID) ++suits[it->invetory->suitID];
    for (const int32_t id : AbilitiesOf(*it, hero)) add(id);
  }
  for (const auto& [id, pieces] : suits)
    if (const EquipSuitData* suit = tables.equipSuitData.Find(id))
      for (size_t i = 0; i < std::min(suit->needNum.size(), suit->skillIDs.size()); ++i)
        if (pieces >= suit->needNum[i]) addPassive(suit->skillIDs[i]);

  if (hero != CharacterData::mainCharacter) {
    CharacterData grown;
    grown.jinhuaLv = character.mainData->jinhuaLv;
    grown.zhuanshengLv = character.mainData->zhuanshengLv;
    for (const int32_t place : tables.characterLocalInfo[hero].abilityArray)
      if (const Ability* talent = grown.TalentAbility(place)) add(talent->abilityID);
    if (const ShentaiStarExpData* lit = LitWomb(tables, *character.mainData)) add(lit->abilityID01);
  }
  // Titles and dharma bodies (fashen) strengthen partners as well as the player himself.
  for (const DressInfo& title : player.Of<TocUpdataChengHaoData>().infos)
    if (const ChenghaoData* row = title.bDress ? tables.chenghaoData.Find(title.id) : nullptr)
      for (const int32_t id : row->passiveSkillIDs) addPassive(id);
  for (const int32_t id : AbilitiesOfBodies(tables, player)) add(id);
  return abilities;
}

void LendArts(Visit& visit) {
  for (CharTotalData& character : visit.player.chars) {
    const std::vector<CharLearnedSkillData> before = character.skills;
    LendSkill(visit, character);
    UpdateAddedLevels(visit, character, before);
  }
}
