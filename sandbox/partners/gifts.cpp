#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "sandbox/partners/partners.h"
#include "sandbox/stats.h"

using namespace GameServerMessage;

// Some abilities of a partner add a share of his attributes to the main character. Returns the sum
// of these shares, in 1/10000.
int64_t GiftOf(const CsvManager& tables, const CharTotalData& partner) {
  const CharMainData& main = *partner.mainData;
  if (main.configID == CharacterData::mainCharacter) return 0;
  std::vector<const Ability*> abilities;
  CharacterData grown;
  grown.jinhuaLv = main.jinhuaLv;
  grown.zhuanshengLv = main.zhuanshengLv;
  for (const int32_t place : tables.characterLocalInfo[main.configID].abilityArray)
    abilities.push_back(grown.TalentAbility(place));
  for (const CharLearnedSkillData& learned : partner.skills)
    if (const Skill* row = tables.skillData.Find(learned.skillID);
        row && row->activeSkillType == ActiveSkillType::AbilitySkill)
      for (const int32_t id : row->effectAbilityIDs)
        abilities.push_back(tables.abilityData.Find(id));
  int64_t share = 0;
  for (const Ability* ability : abilities)
    if (ability && ability->abilityEffectType == AbilityEffectType::HuobanAddAllProToChar01)
      share += ability->effectParam1;
  return share;
}

// Some partners strengthen the main character by a share of their own attributes, in
// ten-thousandths.
void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  for (const CharTotalData& partner : player.chars) {
    const int64_t share = GiftOf(tables, partner);
    if (share == 0) continue;
    const BattleProperty own = StatsOf(tables, player, partner);
    using enum BattleInfoType;
    for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
      stats.ChangeCharacterPro(type, int(own.GetCharacterProValue(type) * float(share) / 10000));
  }
}
