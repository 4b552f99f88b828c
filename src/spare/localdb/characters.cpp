// Computes characters' stats, experience and skills in the offline version of the game.
#include "config/ability.h"
#include "config/character.h"
#include "config/cultivationrows.h"
#include "config/enhancement.h"
#include "config/equipmentrows.h"
#include "config/magicweapon.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "config/vip.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "player/records/dungeonrecords.h"
#include "player/records/skills.h"
#include "player/state/Find.h"
#include "rules/reforging.h"
#include "rules/titles.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

using enum BattleInfoType;

namespace {

// Adds the stats of an ability's permanent buff: first the percentages, and then the points.
void ApplyBuff(CharacterData& character, const Ability& ability) {
  if (ability.abilityEffectType != AbilityEffectType::AddBuff) return;
  const Buff* buff = OfflineGame().buffData.Find(ability.effectParam1);
  if (!buff || buff->buttType != BuffType::ProAdd) return;
  const auto type = [](int id) { return PlayerInfoManager::ProType(id); };
  for (size_t i = 0; i < std::min(buff->intArrayParam1.size(), buff->intArrayParam2.size()); ++i)
    character.ChangeCharacterProPercent(type(buff->intArrayParam1[i]), buff->intArrayParam2[i]);
  for (size_t i = 0; i < std::min(buff->intArrayParam3.size(), buff->intArrayParam4.size()); ++i)
    character.ChangeCharacterPro(type(buff->intArrayParam3[i]), buff->intArrayParam4[i]);
}

template <class Types>
void AddAll(CharacterData& character, const Types& types, const std::vector<int>& numbers) {
  for (size_t i = 0; i < std::min(types.size(), numbers.size()); ++i)
    character.ChangeCharacterPro(types[i], numbers[i]);
}

// Some titles give the player a privilege, such as double drops. Returns whether this one does.
bool GrantPrivilege(int title) {
  PlayerInfoManager& game = OfflineGame();
  const auto grant = [](int& privilege, int value) {
    privilege = value;
    return true;
  };
  if (title == Title::swiftHunter) return grant(game.kuaisuBossTequan, 1);
  // Chances are in ten-thousandths, but the gain from selling equipment is in thousandths.
  if (title == Title::masterOfFire) return grant(game.lianhuaToRedAddRate, 500);  // 5 %
  if (title == Title::doubleJoy) return grant(game.doubleDropRate, 1500);         // 15 %
  if (title == Title::profiteer) return grant(game.saleEquipPrice, 1000);         // 100 %
  return false;
}

// Returns how many levels the character's abilities add to a skill.
int AddedLevels(const CharacterData& character, int skillPosTypeId) {
  return int(std::ranges::count_if(character.abilityList, [&](const Ability* ability) {
    return ability->abilityEffectType == AbilityEffectType::ChangeSkillLevel &&
           ability->effectParam1 == skillPosTypeId;
  }));
}

// Some partners have a talent that adds a part of their own stats to the main character's.
void AddPartnersGifts(CharacterData& main) {
  for (const auto& [hero, partner] : OfflineGame().characterData) {
    // `rate` is the part of the partner's stat that the player gets, in ten-thousandths.
    const auto share = [&, &partner = partner](BattleInfoType type, int rate) {
      const float own = partner->battleProperty.GetCharacterProValue(type);
      main.ChangeCharacterPro(type, Truncate(float(rate) * own / 10000));
    };
    for (const auto& [slot, ability] : partner->huobanAbilityDic) {
      if (!ability) continue;
      if (ability->abilityEffectType == AbilityEffectType::HuobanAddProToChar01)
        share(PlayerInfoManager::ProType(ability->effectParam1), ability->effectParam2);
      if (ability->abilityEffectType == AbilityEffectType::HuobanAddAllProToChar01)
        for (BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
          share(type, ability->effectParam1);
    }
  }
}

std::vector<const InventoryItem*> WornBy(int hero) {
  std::vector<const InventoryItem*> worn;
  for (const auto& [key, entry] : OfflineGame().equipInCharacterItemData)
    if (key / slotsPerHero == hero) worn.push_back(&*entry->it);
  return worn;
}

// Returns the lowest enhancement level of worn equipment, or 0 if the main character lacks a piece.
int LowestEnhancement(const CharacterData& character,
                      const std::vector<const InventoryItem*>& worn) {
  constexpr int slots = 8;
  std::vector<int> levels;
  for (const InventoryItem* item : worn)
    if (item->invetory->InventoryType == InventoryType::Equip)
      levels.push_back(item->strengthLevel);
  const bool isIncomplete = character.IsMainCharacter() && std::ssize(levels) < slots;
  return levels.empty() || isIncomplete ? 0 : std::ranges::min(levels);
}

// Returns how many units of a dao womb's (daotai) property are one unit of the stat it raises.
int UnitsPerStat(const PassiveSkillData& property) {
  constexpr int onePoint = 200, hundredPercent = 100'000, hundredPercentInStats = 1000;
  if (property.units == onePoint) return onePoint;
  return property.units == hundredPercent ? hundredPercent / hundredPercentInStats : 1;
}

// A dao womb has random properties, which grow with its level. Adds them to the stats.
void AddWombStats(CharacterData& character) {
  const auto& properties = character.daotaiProIds;
  const auto& values = character.daotaiProNums;
  for (size_t slot = 0; slot < std::min(properties.size(), values.size()); ++slot) {
    const PassiveSkillData& property = *properties[slot];
    const int amount = values[slot] * character.daotaiLv;
    character.ChangeCharacterPro(property.battleType, amount / UnitsPerStat(property));
  }
}

// Active titles give the main character a privilege or stats. The worn one also has passive skills.
void AddTitles(CharacterData& main) {
  const PlayerInfoManager& game = OfflineGame();
  for (const auto& [title, item] : game.chenghaoItem)
    if (item->isActive && !GrantPrivilege(title))
      AddAll(main, item->chenghaoData->proTypeArray, item->chenghaoData->proNumArray);
  if (!main.chenghaoItem || !main.chenghaoItem->chenghaoData) return;
  for (int skill : main.chenghaoItem->chenghaoData->passiveSkillIDs) {
    const PassiveSkillData* passive = game.passiveSkillData.Find(skill);
    if (!passive) continue;
    if (passive->skillType == SkillType::AddPro)
      main.ChangeCharacterPro(passive->battleType, passive->value1);
    if (passive->skillType == SkillType::Special)
      main.abilityList.push_back(&game.abilityData[passive->abilityID]);
  }
}

// A costume (shizhuang) strengthens all characters. Rare equipment and divine weapons drop more.
void AddCostume(CharacterData& character) {
  PlayerInfoManager& game = OfflineGame();
  if (game.shizhuangActive != 1) return;
  constexpr int halfAsOftenAgain = 5000;
  game.xiyouDropRatePro = game.shenbingDropRatePro = halfAsOftenAgain;
  character.ChangeCharacterPro(DamageDeepen, 100);
}

// Strange arts (qishu) strengthen the party's partners. The hermit's art brings coins in seclusion.
void AddStrangeArts(CharacterData& character) {
  constexpr int leastRealm = 31, hermitsArt = 2001;
  PlayerInfoManager& game = OfflineGame();
  const bool isPartner = character.pos == 2 || character.pos == 3;
  if (game.jingjieLevel < leastRealm || !isPartner) return;
  for (const auto& [art, item] : game.qiShuItem) {
    const QiShuData& row = game.qiShuData[art];
    const PassiveSkillData& passive = game.passiveSkillData[row.passiveSkillId];
    const int value = passive.value1 * item->lv;
    const bool isForBoth = row.pos == 0;
    if (art == hermitsArt)
      game.qishuyinshiPro = value;
    else if (isForBoth || row.pos == character.pos)
      character.ChangeCharacterPro(passive.battleType, value);
  }
}

// Applies the abilities that change stats or the levels of skills. The others only act in fights.
void ApplyAbilities(CharacterData& character) {
  for (const Ability* ability : character.abilityList) {
    ApplyBuff(character, *ability);
    if (ability->abilityEffectType != AbilityEffectType::ChangeSkillLevel) continue;
    if (const auto* skill = OfflineGame().skillPosTypeData.Find(ability->effectParam1))
      skill->addlevelCharDic[character.id] += ability->effectParam2;
  }
}

// Adds what the player's VIP level and his month card give to the main character.
void AddPrivileges(CharacterData& main) {
  const PlayerInfoManager& game = OfflineGame();
  if (const VipData* vip = game.vipData.Find(game.vipLv))
    AddAll(main, vip->proTypeArray, vip->proNumArray);
  constexpr int fivePercent = 50;
  if (game.isTodayGetYueka == 1)
    for (BattleInfoType type : {ExpUp, CoinUp}) main.ChangeCharacterPro(type, fivePercent);
}

// Adds the stats and abilities of a worn item to its wearer, or takes them away again.
class ItemEffects {
 public:
  // `sign` is 1 to add the effects, and -1 to take them away.
  ItemEffects(CharacterData& wearer, const InventoryItem& item, int sign)
      : wearer(wearer), item(item), sign(sign) {
    const StrongData* row = game.strongData.Find(item.strengthLevel);
    if (item.strengthLevel > 0 && row) enhancement = float(row->proRate) / 10000;
  }

  // The passive skills of equipment come first, because some of them strengthen its own stats.
  void ApplyEquipment() {
    ApplyPassive(item.invetory->specialSkill);
    ApplyReforging();
    ApplyExtras();
    ApplyGems();
    ApplyInscription();
    ApplyOwnStats();
  }

  // The first property of a treasure is its attack.
  void ApplyTreasure() {
    const MagicWeaopnItem& treasure = *item.magicWeaponItem;
    const TreasureProperties properties = treasure.NowProArray();
    const float attack = float(properties[0]);
    constexpr float strongestHit = 1.25f, weakestHit = 0.75f;
    Change(AtkMax, Truncate(attack * strongestHit));
    Change(AtkMin, Truncate(attack * weakestHit));
    for (size_t i = 1; i < properties.size(); ++i)
      Change(typesOfTreasureProperties[i], properties[i]);
    for (const Ability* ability : treasure.abilityArray) Grant(ability);
    // The abilities that the table gives to treasures of this kind from a certain level on.
    const MagicWeapon& kind = *treasure.magicWeapon;
    for (auto [ability, condition, level] :
         {std::tuple(kind.abilityid1, kind.activeType1, kind.activeNum1),
          std::tuple(kind.abilityid2, kind.activeType2, kind.activeNum2),
          std::tuple(kind.abilityid3, kind.activeType3, kind.activeNum3)})
      if (ability != 0 && condition == MagicWeaponAbilityActiveCondition::Charater &&
          treasure.lv >= level)
        Grant(&game.abilityData[ability]);
  }

  void ApplyTreasurePart() {
    const MagicWeaponPart& part = *item.magicWeaponPartItem->magicweaponPart;
    Change(part.battleType, part.proValue + Truncate(enhancement * float(part.proValue)));
    ApplyReforging();
    for (int id : item.magicWeaponPartItem->extraProIDs) ApplyPassive(id);
  }

 private:
  void Change(BattleInfoType type, int amount) { wearer.ChangeCharacterPro(type, sign * amount); }
  void Grant(const Ability* ability) {
    auto& abilities = wearer.abilityList;
    if (sign == 1) return abilities.push_back(ability);
    if (const auto own = std::ranges::find(abilities, ability); own != abilities.end())
      abilities.erase(own);
  }
  // A passive skill changes a stat, grants an ability, or strengthens the item's own stats. When
  // the item is taken off, `sign` is -1, and then `Change` and `Grant` take these effects away.
  void Apply(const PassiveSkillData& passive, float amount) {
    if (passive.skillType == SkillType::AddPro)
      Change(passive.battleType, Truncate(amount));
    else if (passive.skillType == SkillType::Special)
      Grant(&game.abilityData[passive.abilityID]);
    else
      baseBonus += float(sign) * amount;
  }
  void ApplyPassive(int id, int level = 1, float factor = 1) {
    if (id == 0) return;
    const PassiveSkillData& passive = game.passiveSkillData[id];
    Apply(passive, factor * float(passive.value1 * level));
  }
  // The random properties of equipment. Only stats have a value of their own for each item.
  void ApplyExtras() {
    for (size_t i = 0; i < item.extraProIDs.size(); ++i) {
      const int id = item.extraProIDs[i];
      if (id == 0) continue;
      const PassiveSkillData& passive = game.passiveSkillData[id];
      const bool isStat = passive.skillType == SkillType::AddPro;
      Apply(passive, float(isStat ? item.extraProValues.at(i) : passive.value1));
    }
  }
  void ApplyGems() {
    for (int gem : item.holeIDs)
      if (const Inventory* kind = game.inventory.Find(gem); kind && !kind->proTypes.empty())
        Change(kind->proTypes[0], kind->proNums.at(0));
  }
  // Adds the item's own stats with the bonus of passive skills, and then what enhancement adds.
  void ApplyOwnStats() {
    const Inventory& row = *item.invetory;
    const float bonusFactor = baseBonus / 1000 + 1;
    for (size_t i = 0; i < std::min(row.proTypes.size(), row.proNums.size()); ++i) {
      const float own = float(row.proNums[i]);
      Change(row.proTypes[i], Truncate(bonusFactor * own));
      Change(row.proTypes[i], Truncate(enhancement * own));
    }
  }
  void ApplyReforging() {
    if (item.strengthLevel >= Reforging::activeFrom) ApplyPassive(item.chongzhuExtraProid);
  }
  // Inscriptions are stronger if all of the wearer's equipment is enhanced to level 10, 20 or 30.
  void ApplyInscription() {
    if (item.specialSkillLv <= 0) return;
    const int lowest = wearer.minStrongLv;
    const float factor = lowest >= 30 ? 2 : lowest >= 20 ? 1.5f : lowest >= 10 ? 1.25f : 1;
    for (int id : item.specialSkillIDs) ApplyPassive(id, item.specialSkillLv, factor);
  }

  const PlayerInfoManager& game = OfflineGame();
  CharacterData& wearer;
  const InventoryItem& item;
  const int sign;
  float enhancement = 0;  // what the enhancement level adds to the item's own stats, as a part
  float baseBonus = 0;    // what passive skills add to them, in thousandths
};

// If levels rise automatically, raises a character below `lastLevel` by one level when he has the
// experience. Partners only get here while the game is loaded, and their stats are computed later.
void LevelUpIfDue(CharacterData& character, int lastLevel) {
  const PlayerInfoManager& game = OfflineGame();
  const UpGradeData* row = game.upGradeData.Find(character.lv);
  const bool isAutomatic = game.isAotoUpgrade == 1;
  if (!isAutomatic || !row || character.exp < row->upExp || character.lv >= lastLevel) return;
  character.exp -= row->upExp;
  character.AddLevel(1);
  if (character.IsMainCharacter()) character.UpdateCharacterPro();
}

constexpr int lastAutomaticLevel = 155;

// Characters far below the world level get more experience, so that they catch up.
int64_t WithCatchUp(int64_t exp, int level) {
  constexpr int firstLevelWithout = 135;
  const int gap = level < firstLevelWithout ? OfflineGame().worldLevel - level : 0;
  const float factor = gap >= 126 ? 3 : gap >= 96 ? 2.5f : gap >= 66 ? 2 : gap >= 36 ? 1.5f : 1;
  return factor == 1 ? exp : Truncate<int64_t>(float(exp) * factor);
}

// Adds the stats from all that the character wears, and from what the player has collected.
void AddPossessions(CharacterData& character) {
  const auto worn = WornBy(character.id);
  character.minStrongLv = LowestEnhancement(character, worn);  // strengthens inscriptions
  constexpr int putOn = 1;
  for (const InventoryItem* item : worn) character.EquipChangePro(*item, putOn);
  character.EquipSuitDataPro();  // collects his abilities
  AddWombStats(character);
  if (character.IsMainCharacter()) AddTitles(character);
  AddCostume(character);
  AddStrangeArts(character);
}

void AddTalents(CharacterData& partner) {
  partner.UpdateTalents();
  for (const auto& [number, ability] : partner.huobanAbilityDic)
    if (ability) ApplyBuff(partner, *ability);
}

}  // namespace

// --- Stats ---

// Computes all stats anew in the offline version of the game, and the levels that abilities add to
// skills. Some bonuses are percentages of what the character has without them, so they come last.
void CharacterData::UpdateCharacterPro() {
  const PlayerInfoManager& game = OfflineGame();
  const auto before = SaveCharacterProInfo(battleProperty);
  battleProperty.ResetProNums();
  for (auto [skill, row] : game.skillPosTypeData) row->addlevelCharDic[id] = 0;

  AddLevelStats();
  if (IsMainCharacter()) AddRealmStats(game.level, game.jingjieLevel);
  AddPossessions(*this);
  battleProperty.SaveInitCombatCharacterData();  // the stats to which percentages refer

  if (IsMainCharacter())
    AddPartnersGifts(*this);
  else
    AddTalents(*this);
  battleProperty._hp = battleProperty._hpMax;
  battleProperty._magic = battleProperty._magicMax;
  ApplyAbilities(*this);  // if an ability changes HpMax or MagicMax, it also fills them up again
  if (IsMainCharacter()) AddPrivileges(*this);
  JinhuaLvInitSkill();
  ShowChanges(before, PlayerInfoManager::BattleProToString);
}

// Adds the effects of a worn item if `upOrDown` is 1, and otherwise takes them away.
void CharacterData::EquipChangePro(const InventoryItem& it, int upOrDown) {
  ItemEffects effects(*this, it, upOrDown == 1 ? 1 : -1);
  const InventoryType type = it.invetory->InventoryType;
  if (type == InventoryType::Equip) effects.ApplyEquipment();
  if (type == InventoryType::MagicWeapon && it.magicWeaponItem) effects.ApplyTreasure();
  if (type == InventoryType::MagicWeaponPart && it.magicWeaponPartItem) effects.ApplyTreasurePart();
}

// --- Skills ---

// Chooses which skills a partner uses in fights. The skill of his treasure comes first. The player
// can switch off each of them, and then its flag in suodingArray is false.
void CharacterData::JinhuaLvInitSkill() {
  if (IsMainCharacter()) return;
  const PlayerInfoManager& game = OfflineGame();
  for (int slot = 0; slot < int(suodingArray.size()); ++slot) posHuobanSkillDic[slot] = nullptr;
  std::vector<std::pair<int, int>> skills;  // the type (skillPosTypeId) and level of each skill
  if (magicWeaponItem) {
    const MagicWeaopnItem& treasure = *magicWeaponItem->magicWeaponItem;
    skills.emplace_back(treasure.magicWeapon->skillPosTypeId, treasure.magicSkillLocalLevel);
  }
  const CharacterLocalInfo* row = game.characterLocalInfo.Find(id);
  const std::vector<int> ownTypes = row ? row->skillPostypeIdArray : std::vector<int>();
  if (!ownTypes.empty() && ownTypes[0] != 0)  // 0 stands for an empty list
    for (int type : ownTypes) skills.emplace_back(type, zhuanshengLv + 1);

  int freeSlot = 0;
  for (size_t i = 0; i < std::min(skills.size(), suodingArray.size()); ++i) {
    if (!suodingArray[i]) continue;
    const auto [type, ownLevel] = skills[i];
    const int level = ownLevel + AddedLevels(*this, type);
    // The levels of a skill have consecutive ids, and the first has the id of the skill's type.
    posHuobanSkillDic[freeSlot++] = game.skillData.Find(type + level - 1);
  }
}

// Removes a skill that the character has learned. If he has equipped it, it is taken off first.
void CharacterData::ForgetSkill(const Skill& skill) {
  PlayerInfoManager& game = OfflineGame();
  const int key = LearnedSkillKey(id, skill.skillPosTypeId);
  const auto record = Find(game.learnedSkillDataPerChar, key);
  if (!record) return;
  constexpr int notEquipped = -1;
  if (record->pos != notEquipped) TakeOffSkillItem(record->pos);
  if (const auto* type = game.skillPosTypeData.Find(skill.skillPosTypeId))
    type->localSkillIdCharDic[id] = 0;  // he knows no level of this skill
  learnedSkillList.erase(skill.skillPosTypeId);
  game.learnedSkillDataPerChar.erase(key);
}

// Lets the character forget his own skills, so that he can spend his skill points again: one for
// each level. He keeps the skills that come from a sect, a book or a treasure.
void CharacterData::ChongzhiSkillPoint() {
  const PlayerInfoManager& game = OfflineGame();
  std::vector<const Skill*> forgotten;
  for (const auto& [key, record] : game.learnedSkillDataPerChar) {
    if (HeroOfLearnedSkill(key) != id) continue;
    const Skill* skill = game.skillData.Find(record->skillID);
    const auto* type = skill ? game.skillPosTypeData.Find(skill->skillPosTypeId) : nullptr;
    const bool isOwn = type && (type->skillPosItemType == SkillPosItemType::OrlavinSkill ||
                                type->skillPosItemType == SkillPosItemType::HuobanSkill);
    if (isOwn) forgotten.push_back(skill);
  }
  for (const Skill* skill : forgotten) ForgetSkill(*skill);
  skillPoint = lv;
}

// --- Growth ---

// Adds a part of the experience that the next level needs.
void CharacterData::AddExp(float percentRate) {
  exp += Truncate<int64_t>(float(OfflineGame().upGradeData[lv].upExp) * percentRate);
  LevelUpIfDue(*this, lastAutomaticLevel);
}

// If `isTotal` is true, `exp` replaces the character's experience. Otherwise it is added.
int64_t CharacterData::AddExp(int64_t exp, bool isTotal) {
  constexpr int lastLevel = 200;
  if (lv >= lastLevel) return 0;
  this->exp = isTotal ? exp : this->exp + WithCatchUp(exp, lv);
  LevelUpIfDue(*this, isTotal ? OfflineGame().worldLevel : lastAutomaticLevel);
  return exp;
}

int64_t CharacterData::GetZhuanshengReturnCost(int goalLv) const {
  constexpr int leastLevel = 105;  // what the levels up to here have cost isn't paid back
  const auto& costs = OfflineGame().characterCost;
  return costs[goalLv - 1].sum - costs[leastLevel - 1].sum;
}

// Lets a partner be reborn. He begins again at level 1, and the player gets back the money for the
// levels above 105. If the partner was reborn before, this doesn't count as a second rebirth.
void CharacterData::Zhuansheng() {
  constexpr int rebirthTower = 301;
  PlayerInfoManager& game = OfflineGame();
  const int64_t refund = GetZhuanshengReturnCost(lv);
  SetLv(1);
  game.ChangeCoin(refund);
  game.Tell("转生返还金钱 + " + PlayerInfoManager::NumShow(refund));
  zhuanshengLv = std::max(1, zhuanshengLv);
  game.zhuanshengCharacterId = 0;  // nobody is being reborn any more
  if (const auto tower = Find(game.challengeServerData, rebirthTower)) {
    tower->historyFloor = 0;
    tower->currentFloor = 1;  // for the next rebirth, it is climbed from the bottom again
  }
  UpdateCharacterPro();
}

// For one of the towers, the player has a separate party of three characters. Removes this
// character from the party. Those behind him move one place forward.
void CharacterData::SetTianjiCharacterPosOff() {
  PlayerInfoManager& game = OfflineGame();
  Shared<CharacterData>* places[] = {&game.tianji_character01, &game.tianji_character02,
                                     &game.tianji_character03};
  if (tianjiPos >= 1 && tianjiPos <= 3) {
    for (int place = tianjiPos; place < 3; ++place) {
      *places[place - 1] = *places[place];
      if (*places[place]) (*places[place])->tianjiPos = place;
    }
    places[2]->reset();
  }
  tianjiPos = 0;
}

// Raises the level of a dao womb (daotai) if it has enough experience.
void CharacterData::UpgradeDaotaiExp() {
  constexpr int lastLevelToRise = 20;  // to 21; beyond that, one must be in the immortal world
  if (daotaiLv > lastLevelToRise) return OfflineGame().Tell("20级以后需在仙界方可修炼");
  const int needed = OfflineGame().shentongUpgradeData[daotaiLv].exp;
  if (daotaiExp < needed) return;
  daotaiExp -= needed;
  ++daotaiLv;
}
