#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "sandbox/partners/partners.h"
#include "sandbox/stats.h"

using namespace GameServerMessage;

namespace {

// Returns a partner's abilities from his talents and from the skills that he has learned. Some may
// be nullptr.
std::vector<const Ability*> PassiveAbilitiesOf(const CsvManager& tables,
                                               const CharTotalData& partner) {
  const CharMainData& main = *partner.mainData;
  CharacterData grown;
  grown.jinhuaLv = main.jinhuaLv;
  grown.zhuanshengLv = main.zhuanshengLv;
  std::vector<const Ability*> abilities;
  for (const int32_t talent : tables.characterLocalInfo[main.configID].abilityArray)
    abilities.push_back(grown.TalentAbility(talent));
  for (const CharLearnedSkillData& learned : partner.skills) {
    const Skill* skill = tables.skillData.Find(learned.skillID);
    if (!skill || skill->activeSkillType != ActiveSkillType::AbilitySkill) continue;
    for (const int32_t id : skill->effectAbilityIDs)
      abilities.push_back(tables.abilityData.Find(id));
  }
  return abilities;
}

}  // namespace

// Some abilities of a partner add a share of his attributes to the main character. Returns the sum
// of these shares, in 1/10000.
int64_t GiftOf(const CsvManager& tables, const CharTotalData& partner) {
  if (partner.mainData->configID == CharacterData::mainCharacter) return 0;
  int64_t share = 0;
  for (const Ability* ability : PassiveAbilitiesOf(tables, partner))
    if (ability && ability->abilityEffectType == AbilityEffectType::HuobanAddAllProToChar01)
      share += ability->effectParam1;
  return share;
}

void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  for (const CharTotalData& partner : player.chars) {
    const float share = float(GiftOf(tables, partner));  // in 1/10000
    if (share == 0) continue;
    const BattleProperty own = StatsOf(tables, player, partner);
    using enum BattleInfoType;
    for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
      stats.ChangeCharacterPro(type, int(own.GetCharacterProValue(type) * share / 10000));
  }
}
