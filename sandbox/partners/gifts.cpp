#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "sandbox/partners/partners.h"
#include "sandbox/stats.h"

using namespace GameServerMessage;

// Returns what share of a partner's attributes the main character gets too, in 1/10000.
int64_t ShareForMainCharacter(const CsvManager& tables, const CharTotalData& partner) {
  const CharMainData& main = *partner.mainData;
  if (main.configID == CharacterData::mainCharacter) return 0;
  int64_t share = 0;
  const auto addShareOf = [&](const Ability* ability) {
    if (ability && ability->abilityEffectType == AbilityEffectType::HuobanAddAllProToChar01)
      share += ability->effectParam1;
  };
  // His talents depend on how often he has evolved and been reborn.
  CharacterData talented;
  talented.jinhuaLv = main.jinhuaLv;
  talented.zhuanshengLv = main.zhuanshengLv;
  for (const int32_t talent : tables.characterLocalInfo[main.configID].abilityArray)
    addShareOf(talented.TalentAbility(talent));
  for (const CharLearnedSkillData& learned : partner.skills)
    if (const Skill* row = tables.skillData.Find(learned.skillID);
        row && row->activeSkillType == ActiveSkillType::AbilitySkill)
      for (const int32_t id : row->effectAbilityIDs) addShareOf(tables.abilityData.Find(id));
  return share;
}

// Some partners add a share of their own attributes to the main character's stats.
void AddSharesOfPartners(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  for (const CharTotalData& partner : player.chars) {
    const int64_t share = ShareForMainCharacter(tables, partner);  // in 1/10000
    if (share == 0) continue;
    const BattleProperty own = StatsOf(tables, player, partner);
    using enum BattleInfoType;
    for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
      stats.ChangeCharacterPro(type, int(own.GetCharacterProValue(type) * float(share) / 10000));
  }
}
