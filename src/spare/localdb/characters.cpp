// Computes characters' stats, experience and skills in the offline version of the game.
#include <algorithm>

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
#include "rules/titles.h"
#include "spare/localdb/PlayerInfoManager.h"

using enum BattleInfoType;

namespace {

// Some abilities give their character a permanent buff. Adds the stats of this buff.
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

// Some titles give the player a privilege, for example a chance of double drops. Returns false if
// this title gives none.
bool GrantPrivilege(int title) {
  PlayerInfoManager& game = OfflineGame();
  switch (title) {
    case Title::masterOfFire:
      game.lianhuaToRedAddRate = 500;
      return true;
    case Title::doubleJoy:
      game.doubleDropRate = 1500;
      return true;
    case Title::swiftHunter:
      game.kuaisuBossTequan = 1;
      return true;
    case Title::profiteer:
      game.saleEquipPrice = 1000;
      return true;
    default:
      return false;
  }
}

int AddedLevels(const CharacterData& character, int skillPosTypeId) {
  return int(std::ranges::count_if(character.abilityList, [&](const Ability* ability) {
    return ability->abilityEffectType == AbilityEffectType::ChangeSkillLevel &&
           ability->effectParam1 == skillPosTypeId;
  }));
}

// Some partners have a talent that strengthens the main character. Adds a part of these partners'
// stats to his.
void AddPartnersGifts(CharacterData& main) {
  for (const auto& [hero, partner] : OfflineGame().characterData) {
    const auto share = [&, &partner = partner](BattleInfoType type, int rate) {
      const float own = partner->battleProperty.GetCharacterProValue(type);
      main.ChangeCharacterPro(type, Truncate(float(rate) * own / 10000));
    };
    for (const auto& [slot, ability] : partner->huobanAbilityDic) {
      if (!ability) continue;
      if (ability->abilityEffectType == AbilityEffectType::HuobanAddProToChar01)
        share(PlayerInfoManager::ProType(ability->effectParam1), ability->effectParam2);
      if (ability->abilityEffectType == AbilityEffectType::HuobanAddAllProToChar01)
        for (int type = int(Str); type <= int(Gangq); ++type)
          share(BattleInfoType(type), ability->effectParam1);
    }
  }
}

void LevelUp(CharacterData& character, int belowLv) {
  const PlayerInfoManager& game = OfflineGame();
  const UpGradeData* row = game.upGradeData.Find(character.lv);
  if (game.isAotoUpgrade != 1 || !row || character.exp < row->upExp || character.lv >= belowLv)
    return;
  character.exp -= row->upExp;
  character.AddLevel(1);
  if (character.IsMainCharacter()) character.UpdateCharacterPro();
}

}  // namespace

// --- Stats ---

void CharacterData::UpdateCharacterPro() {
  PlayerInfoManager& game = OfflineGame();
  const auto before = SaveCharacterProInfo(battleProperty);
  battleProperty.ResetProNums();
  for (auto [line, row] : game.skillPosTypeData) row->addlevelCharDic[id] = 0;

  std::vector<const InventoryItem*> worn;
  for (const auto& [key, entry] : game.equipInCharacterItemData)
    if (key / 100 == id) worn.push_back(&*entry->it);
  int pieces = 0;
  minStrongLv = 0;
  for (const InventoryItem* item : worn)
    if (item->invetory->InventoryType == InventoryType::Equip)
      minStrongLv =
          ++pieces == 1 ? item->strengthLevel : std::min(minStrongLv, item->strengthLevel);
  if (IsMainCharacter() && pieces < 8) minStrongLv = 0;

  AddLevelStats();
  if (IsMainCharacter()) AddRealmStats(game.level, game.jingjieLevel);
  for (const InventoryItem* item : worn) EquipChangePro(*item, 1);
  EquipSuitDataPro();

  for (size_t slot = 0; slot < std::min(daotaiProIds.size(), daotaiProNums.size()); ++slot) {
    const PassiveSkillData& property = *daotaiProIds[slot];
    const int value = daotaiProNums[slot] * daotaiLv;
    ChangeCharacterPro(property.battleType, property.units == 100000 ? value / 100
                                            : property.units == 200  ? value / 200
                                                                     : value);
  }

  if (IsMainCharacter()) {
    for (const auto& [title, item] : game.chenghaoItem)
      if (item->isActive && !GrantPrivilege(title))
        AddAll(*this, item->chenghaoData->proTypeArray, item->chenghaoData->proNumArray);
    if (chenghaoItem && chenghaoItem->chenghaoData) {
      for (int skill : chenghaoItem->chenghaoData->passiveSkillIDs) {
        const PassiveSkillData* passive = game.passiveSkillData.Find(skill);
        if (!passive) continue;
        if (passive->skillType == SkillType::AddPro)
          ChangeCharacterPro(passive->battleType, passive->value1);
        if (passive->skillType == SkillType::Special)
          abilityList.push_back(&game.abilityData[passive->abilityID]);
      }
    }
  }
  if (game.shizhuangActive == 1) {
    game.xiyouDropRatePro = game.shenbingDropRatePro = 5000;
    ChangeCharacterPro(DamageDeepen, 100);
  }
  if (game.jingjieLevel >= 31 && (pos == 2 || pos == 3)) {
    for (const auto& [book, item] : game.qiShuItem) {
      const QiShuData& row = game.qiShuData[book];
      const PassiveSkillData& passive = game.passiveSkillData[row.passiveSkillId];
      if (book == 2001)
        game.qishuyinshiPro = item->lv * passive.value1;
      else if (row.pos == 0 || row.pos == pos)
        ChangeCharacterPro(passive.battleType, passive.value1 * item->lv);
    }
  }
  battleProperty.SaveInitCombatCharacterData();

  if (IsMainCharacter()) {
    AddPartnersGifts(*this);
  } else {
    UpdateTalents();
    for (const auto& [slot, ability] : huobanAbilityDic)
      if (ability) ApplyBuff(*this, *ability);
  }
  battleProperty._hp = battleProperty._hpMax;
  battleProperty._magic = battleProperty._magicMax;
  for (const Ability* ability : abilityList) {
    ApplyBuff(*this, *ability);
    if (ability->abilityEffectType != AbilityEffectType::ChangeSkillLevel) continue;
    if (const auto* line = game.skillPosTypeData.Find(ability->effectParam1))
      line->addlevelCharDic[id] += ability->effectParam2;
  }
  if (IsMainCharacter()) {
    if (const VipData* vip = game.vipData.Find(game.vipLv))
      AddAll(*this, vip->proTypeArray, vip->proNumArray);
    if (game.isTodayGetYueka == 1)
      for (BattleInfoType type : {ExpUp, CoinUp}) ChangeCharacterPro(type, 50);
  }
  JinhuaLvInitSkill();
  ShowChanges(before, PlayerInfoManager::BattleProToString);
}

void CharacterData::EquipChangePro(const InventoryItem& it, int upOrDown) {
  const PlayerInfoManager& game = OfflineGame();
  const Inventory& row = *it.invetory;
  const int sign = upOrDown == 1 ? 1 : -1;
  float rate = 0;  // bonus for the base stats, in thousandths
  const auto grant = [&](const Ability* ability) {
    if (sign == 1)
      abilityList.push_back(ability);
    else if (const auto own = std::ranges::find(abilityList, ability); own != abilityList.end())
      abilityList.erase(own);
  };
  const auto apply = [&](int id, auto amountOf) {
    if (id == 0) return;
    const PassiveSkillData& passive = game.passiveSkillData[id];
    const float amount = amountOf(passive);
    if (passive.skillType == SkillType::AddPro)
      ChangeCharacterPro(passive.battleType, sign * Truncate(amount));
    else if (passive.skillType == SkillType::Special)
      grant(&game.abilityData[passive.abilityID]);
    else
      rate += float(sign) * amount;
  };
  const auto first = [](const PassiveSkillData& passive) { return float(passive.value1); };
  const StrongData* strong = game.strongData.Find(it.strengthLevel);
  const float enhanced = it.strengthLevel > 0 && strong ? float(strong->proRate) / 10000 : 0;

  if (row.InventoryType == InventoryType::Equip) {
    apply(row.specialSkill, first);
    if (it.strengthLevel >= 40) apply(it.chongzhuExtraProid, first);
    for (size_t i = 0; i < it.extraProIDs.size(); ++i)
      apply(it.extraProIDs[i], [&](const PassiveSkillData& passive) {
        return float(passive.skillType == SkillType::AddPro ? it.extraProValues.at(i)
                                                            : passive.value1);
      });
    for (int gem : it.holeIDs)
      if (const Inventory* kind = game.inventory.Find(gem); kind && !kind->proTypes.empty())
        ChangeCharacterPro(kind->proTypes[0], sign * kind->proNums.at(0));
    if (it.specialSkillLv > 0) {
      const float factor = minStrongLv > 29   ? 2
                           : minStrongLv > 19 ? 1.5f
                           : minStrongLv > 9  ? 1.25f
                                              : 1;
      for (int id : it.specialSkillIDs)
        apply(id, [&](const PassiveSkillData& passive) {
          return factor * float(passive.value1 * it.specialSkillLv);
        });
    }
    for (size_t i = 0; i < std::min(row.proTypes.size(), row.proNums.size()); ++i) {
      const float base = float(sign * row.proNums[i]);
      ChangeCharacterPro(row.proTypes[i], Truncate((rate / 1000 + 1) * base));
      ChangeCharacterPro(row.proTypes[i], Truncate(enhanced * base));
    }
  }

  if (row.InventoryType == InventoryType::MagicWeapon && it.magicWeaponItem) {
    const MagicWeaopnItem& treasure = *it.magicWeaponItem;
    const TreasureProperties now = treasure.NowProArray();
    ChangeCharacterPro(AtkMax, Truncate(float(sign * now[0]) * 1.25f));
    ChangeCharacterPro(AtkMin, Truncate(float(sign * now[0]) * 0.75f));
    size_t place = 1;
    for (BattleInfoType type : {Crdt, HpMax, MagicMax, XuanyunKangxing, XuruoKangxing,
                                MeihuoKangxing, HunshuiKangxing, JinfaKangxing})
      ChangeCharacterPro(type, sign * now[place++]);
    for (const Ability* ability : treasure.abilityArray) grant(ability);
    const MagicWeapon& kind = *treasure.magicWeapon;
    for (auto [ability, type, number] :
         {std::tuple(kind.abilityid1, kind.activeType1, kind.activeNum1),
          std::tuple(kind.abilityid2, kind.activeType2, kind.activeNum2),
          std::tuple(kind.abilityid3, kind.activeType3, kind.activeNum3)})
      if (ability != 0 && type == MagicWeaponAbilityActiveCondition::Charater &&
          treasure.lv >= number)
        grant(&game.abilityData[ability]);
  }

  if (row.InventoryType == InventoryType::MagicWeaponPart && it.magicWeaponPartItem) {
    const MagicWeaponPart& part = *it.magicWeaponPartItem->magicweaponPart;
    const int base = sign * part.proValue;
    ChangeCharacterPro(part.battleType, base + Truncate(enhanced * float(base)));
    if (it.strengthLevel >= 40) apply(it.chongzhuExtraProid, first);
    for (int id : it.magicWeaponPartItem->extraProIDs) apply(id, first);
  }
}

// --- Skills ---

// Chooses which skills a partner uses in fights. The skill of his treasure comes first.
void CharacterData::JinhuaLvInitSkill() {
  if (IsMainCharacter()) return;
  const PlayerInfoManager& game = OfflineGame();
  for (int slot = 0; slot < 5; ++slot) posHuobanSkillDic[slot] = nullptr;
  int next = 0;
  size_t lock = 0;
  if (magicWeaponItem) {
    const MagicWeaopnItem& treasure = *magicWeaponItem->magicWeaponItem;
    const int line = treasure.magicWeapon->skillPosTypeId;
    const int level = treasure.magicSkillLocalLevel + AddedLevels(*this, line);
    if (suodingArray[lock++]) posHuobanSkillDic[next++] = game.skillData.Find(level + line - 1);
  }
  const CharacterLocalInfo* row = game.characterLocalInfo.Find(id);
  if (!row || row->skillPostypeIdArray.empty() || row->skillPostypeIdArray[0] == 0) return;
  for (int line : row->skillPostypeIdArray) {
    if (lock >= suodingArray.size()) break;
    if (suodingArray[lock++])
      posHuobanSkillDic[next++] =
          game.skillData.Find(AddedLevels(*this, line) + line + zhuanshengLv);
  }
}

void CharacterData::ForgetSkill(const Skill& skill) {
  PlayerInfoManager& game = OfflineGame();
  const int key = skill.skillPosTypeId + 100000 * id;
  const auto record = game.learnedSkillDataPerChar.find(key);
  if (record == game.learnedSkillDataPerChar.end()) return;
  if (record->second->pos != -1) TakeOffSkillItem(record->second->pos);
  if (const auto* line = game.skillPosTypeData.Find(skill.skillPosTypeId))
    line->localSkillIdCharDic[id] = 0;
  learnedSkillList.erase(skill.skillPosTypeId);
  game.learnedSkillDataPerChar.erase(key);
}

void CharacterData::ChongzhiSkillPoint() {
  const PlayerInfoManager& game = OfflineGame();
  std::vector<const Skill*> forgotten;
  for (const auto& [key, record] : game.learnedSkillDataPerChar) {
    const Skill* skill = key / 100000 == id ? game.skillData.Find(record->skillID) : nullptr;
    const auto* line = skill ? game.skillPosTypeData.Find(skill->skillPosTypeId) : nullptr;
    if (line && (line->skillPosItemType == SkillPosItemType::OrlavinSkill ||
                 line->skillPosItemType == SkillPosItemType::HuobanSkill))
      forgotten.push_back(skill);
  }
  for (const Skill* skill : forgotten) ForgetSkill(*skill);
  skillPoint = lv;
}

// --- Growth ---

void CharacterData::AddExp(float percentRate) {
  exp += Truncate<int64_t>(float(OfflineGame().upGradeData[lv].upExp) * percentRate);
  LevelUp(*this, 155);
}

int64_t CharacterData::AddExp(int64_t exp, bool addOrSet) {
  if (lv >= 200) return 0;
  const int world = OfflineGame().worldLevel;
  if (addOrSet) {
    this->exp = exp;
    LevelUp(*this, world);
    return exp;
  }
  // Characters far below the world level get more experience, so that they catch up.
  const int gap = lv < 135 ? world - lv : 0;
  const float factor = gap >= 126 ? 3 : gap >= 96 ? 2.5f : gap >= 66 ? 2 : gap >= 36 ? 1.5f : 1;
  this->exp += factor == 1 ? exp : Truncate<int64_t>(float(exp) * factor);
  LevelUp(*this, 155);
  return exp;
}

int64_t CharacterData::GetZhuanshengReturnCost(int goalLv) const {
  const auto& costs = OfflineGame().characterCost;
  return costs[goalLv - 1].sum - costs[104].sum;
}

void CharacterData::Zhuansheng() {
  PlayerInfoManager& game = OfflineGame();
  const int64_t refund = GetZhuanshengReturnCost(lv);
  SetLv(1);
  game.ChangeCoin(refund, false);
  game.Tell("转生返还金钱 + " + PlayerInfoManager::NumShow(refund));
  zhuanshengLv = std::max(1, zhuanshengLv);
  game.zhuanshengCharacterId = 0;
  if (const auto tower = game.challengeServerData.find(301);
      tower != game.challengeServerData.end()) {
    tower->second->historyFloor = 0;
    tower->second->currentFloor = 1;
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

void CharacterData::UpgradeDaotaiExp() {
  if (daotaiLv > 20) return OfflineGame().Tell("20级以后需在仙界方可修炼");
  const int needed = OfflineGame().shentongUpgradeData[daotaiLv].exp;
  if (daotaiExp < needed) return;
  daotaiExp -= needed;
  ++daotaiLv;
}
