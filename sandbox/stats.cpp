#include "sandbox/stats.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/gearstats.h"
#include "player/piecebonuses.h"
#include "player/records/MagicWeaopnItem.h"
#include "protocol/fields.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "rules/breakthrough.h"
#include "rules/reforging.h"
#include "sandbox/Player.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/festivals/festivals.h"
#include "sandbox/offers/membership.h"
#include "sandbox/palace/palace.h"
#include "sandbox/partners/partners.h"
#include "sandbox/skills/skills.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;

namespace {

int32_t LastLevel(const CsvManager& tables) {
  int32_t last = 1;
  for (const auto [level, row] : tables.upGradeData) last = std::max(last, level);
  return last;
}

// Adds a partner's own stats, which grow with level, evolution (jinhua) and rebirths (zhuansheng).
void AddPartner(const CharacterLocalInfo& hero, const CharMainData& main, BattleProperty& stats) {
  constexpr float factors[] = {0, 0.1f, 0.2f, 0.4f, 0.6f, 0.9f, 1.2f, 1.6f, 2.2f, 3};
  // A partner must be reborn after every nine evolution steps (jinhuaLv). Otherwise, further steps
  // don't increase his stats.
  constexpr int32_t perRound = 9;
  const int32_t reborn = main.zhuanshengLv, rounds = std::min(reborn, main.jinhuaLv / perRound);
  const int32_t step = std::min(main.jinhuaLv - perRound * rounds, perRound);
  const float growth = factors[step] + float(reborn + 3 * rounds) + 1;
  const float levels = growth * float(main.lv);
  stats._atkMin += levels * float(hero.attack) * 0.75f;
  stats._atkMax += levels * float(hero.attack) * 1.25f;
  stats._crdt += levels * float(hero.defence);
  stats._hpMax += levels * float(hero.hp);
  stats._magicMax += levels * float(hero.magic);
  using enum BattleInfoType;
  for (const auto& [type, value] : {std::pair{Str, hero._str},
                                    {Agi, hero._agi},
                                    {Int, hero._int},
                                    {Con, hero._con},
                                    {Jinm, hero._jingmai},
                                    {Gangq, hero._gangqi}})
    stats.ChangeCharacterPro(type, value * main.lv * (100 + 20 * reborn) / 100);
}

void AddTreasure(const MagicWeapon& row, const EquipInCharData& worn, BattleProperty& stats) {
  using enum BattleInfoType;
  const MagicWeaopnItem treasure{.magicWeapon = &row,
                                 .lv = worn.lv,
                                 .specialLv = worn.specialSkillLv,
                                 .groupTimesArray = worn.groupTimesArray,
                                 .startProArray = worn.startProArray,
                                 .proRateArray = worn.proRateArray};
  const TreasureProperties now = treasure.NowProArray();
  stats.xianyuanliMax += float(EssenceOf(treasure));
  stats.ChangeCharacterPro(AtkMax, int(float(now[0]) * 1.25f));
  stats.ChangeCharacterPro(AtkMin, int(float(now[0]) * 0.75f));
  size_t place = 1;
  for (BattleInfoType type : {Crdt, HpMax, MagicMax, XuanyunKangxing, XuruoKangxing, MeihuoKangxing,
                              HunshuiKangxing, JinfaKangxing})
    stats.ChangeCharacterPro(type, now[place++]);
}

void AddPart(const CsvManager& tables, const MagicWeaponPart& part, const EquipInCharData& worn,
             int32_t leastLevel, BattleProperty& stats) {
  const float share = 1 + ShareOf(tables, worn.strengthLevel);
  stats.ChangeCharacterPro(part.battleType, int(share * float(part.proValue)));
  const auto addHidden = [&](int32_t id, int32_t percent) {
    if (const PassiveSkillData* passive = tables.passiveSkillData.Find(id);
        passive && passive->skillType == SkillType::AddPro)
      stats.ChangeCharacterPro(passive->battleType, passive->value1 * percent / 100);
  };
  for (const int32_t id : worn.extraProIDs) addHidden(id, 100 + HiddenGain(leastLevel));
  if (worn.strengthLevel < Reforging::awake) return;
  for (const int32_t id : {worn.chongzhuExtraProid, worn.chongzhuProAddID}) addHidden(id, 100);
}

int32_t LeastOf(InventoryType type, const CsvManager& tables, const CharTotalData& character) {
  std::vector<int32_t> levels;
  for (const EquipInCharData& worn : character.equips)
    if (const Inventory* kind = tables.inventory.Find(worn.configID);
        kind && kind->InventoryType == type)
      levels.push_back(worn.strengthLevel);
  return LeastEnhanced(levels, type, character.mainData->configID == CharacterData::mainCharacter);
}

void AddWorn(const CsvManager& tables, const EquipInCharData& worn, int32_t leastLevel,
             int32_t leastOfParts, BattleProperty& stats) {
  const Inventory* kind = tables.inventory.Find(worn.configID);
  if (!kind) return;
  if (const MagicWeapon* treasure = tables.magicWeapon.Find(worn.configID))
    return AddTreasure(*treasure, worn, stats);
  if (const MagicWeaponPart* part = tables.magicWeaponPart.Find(worn.configID))
    return AddPart(tables, *part, worn, leastOfParts, stats);
  AddGear(tables, *InventoryItem::From(worn), leastLevel, stats);
}

// Adds the attributes of all activated costumes, whether the player wears them or not.
void AddCostumes(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  for (const DressInfo& owned : player.Of<TocUpdataShiZhuangData>().infos) {
    const ShizhuangData* costume = tables.shizhuangData.Find(owned.id);
    if (!costume || !owned.bActive) continue;
    for (size_t i = 0; i < std::min(costume->proTypeArr.size(), costume->proNumArr.size()); ++i)
      stats.ChangeCharacterPro(costume->proTypeArr[i], costume->proNumArr[i]);
  }
}

void AddPill(const CsvManager& tables, const PackageItemInfo& swallowed, BattleProperty& stats) {
  const DanYaoData& pill = tables.danyaoData[tables.inventory[swallowed.configID].values.at(0)];
  constexpr uint32_t forStats = 1;
  if (pill.type != forStats) return;
  for (size_t i = 0; i < pill.proTypes.size() && i < pill.proNums.size(); ++i)
    stats.ChangeCharacterPro(ToolManager::ProType(pill.proTypes[i]),
                             pill.proNums[i] * swallowed.count);
}

}  // namespace

int32_t LeastLevel(const CsvManager& tables, const CharTotalData& character) {
  return LeastOf(InventoryType::Equip, tables, character);
}

BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const CharTotalData& character) {
  const CharMainData& main = *character.mainData;
  const CharacterLocalInfo& hero = tables.characterLocalInfo[main.configID];
  BattleProperty stats;
  stats.job = hero.job;  // the job decides which attribute increases the attack
  const UpGradeData& base = tables.upGradeData[std::clamp(main.lv, 1, LastLevel(tables))];
  stats._atkMin = float(base.atk) * 0.75f;
  stats._atkMax = float(base.atk) * 1.25f;
  stats._crdt = float(base.crdt);
  stats._hpMax = float(base.hpMax);
  stats._magicMax = float(base.magicMax);
  if (main.configID != CharacterData::mainCharacter) {
    AddPartner(hero, main, stats);
    AddWomb(tables, main, stats);
  } else {
    using enum BattleInfoType;
    const XiuweiData* insight = tables.xiuweiData.Find(player.props->ActorLevel);
    if (insight && player.props->ActorLevel > 1)
      for (const auto& [type, value] : {std::pair{Str, insight->_str},
                                        {Agi, insight->_agi},
                                        {Int, insight->_int},
                                        {Con, insight->_con},
                                        {Jinm, insight->_con},
                                        {Gangq, insight->_con}})
        stats.ChangeCharacterPro(type, value);
    const int32_t realms = player.props->JingjieLevel - 1;
    const LingGenData* root = RootOf(tables, player);
    const int32_t ofRealm =
        attributesPerRealm * realms * (10'000 + (root ? root->jingjieRate : 0)) / 10'000;
    for (BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
      stats.ChangeCharacterPro(type, ofRealm);
    AddTitles(tables, player, stats);
    AddCostumes(tables, player, stats);
    AddBodies(tables, player, stats);
    AddGifts(tables, player, stats);
    AddMembership(tables, player, stats);
    for (BattleInfoType type :
         {XuanyunKangxing, XuruoKangxing, MeihuoKangxing, JinfaKangxing, HunshuiKangxing})
      stats.ChangeCharacterPro(type, resistancePerRealm * realms);
  }
  if (main.configID == CharacterData::mainCharacter)
    for (const PackageItemInfo& pill : player.pills) AddPill(tables, pill, stats);
  AddArts(tables, player, main, stats);
  const int32_t leastLevel = LeastLevel(tables, character);
  const int32_t leastOfParts = LeastOf(InventoryType::MagicWeaponPart, tables, character);
  for (const EquipInCharData& worn : character.equips)
    AddWorn(tables, worn, leastLevel, leastOfParts, stats);
  if (main.configID != CharacterData::mainCharacter) AddWombSlots(tables, player, character, stats);
  AddAncient(tables, player, main.configID == CharacterData::mainCharacter, stats);
  AddCopybooks(tables, player, main.configID == CharacterData::mainCharacter, stats);
  if (main.configID == CharacterData::mainCharacter) {
    AddPalace(player, stats);
    RaiseByTitles(player, stats);
  }
  stats._hp = stats._hpMax;
  stats._magic = stats._magicMax;
  return stats;
}

int64_t PowerOf(const CsvManager& tables, const BattleProperty& stats) {
  float sum = 0;
  for (const auto [stat, row] : tables.powerData)
    sum += row->powerValue.Times(int64_t(stats.GetCharacterProValue(ProType(stat))));
  return int64_t(sum);
}

TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats) {
  ActorCombatProps props;
  for (const auto& kind : ActorCombatProps::schema.fields[0].enumeration->members)
    if (kind.number != VQCOMBATPROPERTYTYPE_All)
      props.propTypes.push_back(CmdCombatPropertyType(kind.number));

  const auto set = [&](int32_t type, int32_t fieldOfType) {
    const wire::Field& field = ActorCombatProps::schema.fields[size_t(fieldOfType)];
    char* place = reinterpret_cast<char*>(&props) + field.offset;
    const float value = stats.GetCharacterProValue(BattleInfoType(type));
    if (field.kind == wire::Field::Int32)
      *reinterpret_cast<int32_t*>(place) = int32_t(value);
    else
      *reinterpret_cast<float*>(place) = value;
  };
  using enum BattleInfoType;
  for (int32_t type = int32_t(Str); type <= int32_t(KillCoinAdd); ++type) set(type, type + 1);
  for (int32_t type = int32_t(XuanyunKangxing); type <= int32_t(JinfaValue); ++type)
    set(type, type - int32_t(XuanyunKangxing) + 43);
  props.xianYuanLi = props.xianYuanLiMax = stats.xianyuanliMax;
  props.final_HitRate = stats._final_HitRate;
  props.final_DodgeRate = stats._final_DodgeRate;
  props.final_CriteRate = stats._final_CriteRate;
  props.final_ToughRate = stats._final_ToughRate;
  props.final_BlockRate = stats._final_BlockRate;
  return {.props = {std::move(props)}, .index = charIndex};
}
