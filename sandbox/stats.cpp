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
#include "protocol/describe.h"
#include "protocol/fields.h"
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

constexpr float weakestHit = 0.75f, strongestHit = 1.25f;  // as shares of the attack

void AddAttack(BattleProperty& stats, float attack) {
  stats._atkMin += attack * weakestHit;
  stats._atkMax += attack * strongestHit;
}

// Adds what every character has at his level.
void AddLevel(const CsvManager& tables, int32_t level, BattleProperty& stats) {
  int32_t lastLevel = 1;
  for (const auto [each, row] : tables.upGradeData) lastLevel = std::max(lastLevel, each);
  const UpGradeData& base = tables.upGradeData[std::clamp(level, 1, lastLevel)];
  AddAttack(stats, float(base.atk));
  stats._crdt += float(base.crdt);
  stats._hpMax += float(base.hpMax);
  stats._magicMax += float(base.magicMax);
}

// Returns by which factor a partner's evolution (jinhua) and rebirths (zhuansheng) raise his stats:
// 1, and 1 more for each rebirth, and the gains from all steps of his evolution.
float GrowthOf(const CharMainData& partner) {
  // The gain from the steps since the last rebirth, by their number.
  constexpr float gains[] = {0, 0.1f, 0.2f, 0.4f, 0.6f, 0.9f, 1.2f, 1.6f, 2.2f, 3};
  // A partner must be reborn after every nine steps. Otherwise, further steps have no effect.
  constexpr int32_t stepsPerRebirth = 9;
  const int32_t rebirths = partner.zhuanshengLv;
  const int32_t rounds = std::min(rebirths, partner.jinhuaLv / stepsPerRebirth);
  const int32_t step = std::min(partner.jinhuaLv - stepsPerRebirth * rounds, stepsPerRebirth);
  const float gainFromRounds = gains[stepsPerRebirth] * float(rounds);
  return gains[step] + (gainFromRounds + float(rebirths)) + 1;
}

// Adds a partner's own stats, which grow with his level, his evolution and his rebirths.
void AddPartner(const CharacterLocalInfo& hero, const CharMainData& main, BattleProperty& stats) {
  const float levels = GrowthOf(main) * float(main.lv);
  AddAttack(stats, levels * float(hero.attack));
  stats._crdt += levels * float(hero.defence);
  stats._hpMax += levels * float(hero.hp);
  stats._magicMax += levels * float(hero.magic);
  const int32_t percent = 100 + 20 * main.zhuanshengLv;  // 20 more for each rebirth
  using enum BattleInfoType;
  for (const auto& [type, value] : {std::pair{Str, hero._str},
                                    {Agi, hero._agi},
                                    {Int, hero._int},
                                    {Con, hero._con},
                                    {Jinm, hero._jingmai},
                                    {Gangq, hero._gangqi}})
    stats.ChangeCharacterPro(type, value * main.lv * percent / 100);
}

// Adds the stats that a character has from a treasure that he wears.
void AddTreasure(const MagicWeapon& row, const EquipInCharData& worn, BattleProperty& stats) {
  using enum BattleInfoType;
  const MagicWeaopnItem treasure{.magicWeapon = &row,
                                 .lv = worn.lv,
                                 .specialLv = worn.specialSkillLv,
                                 .groupTimesArray = worn.groupTimesArray,
                                 .startProArray = worn.startProArray,
                                 .proRateArray = worn.proRateArray};
  stats.xianyuanliMax += float(EssenceOf(treasure));
  const TreasureProperties properties = treasure.NowProArray();
  const float attack = float(properties[0]);
  stats.ChangeCharacterPro(AtkMax, int(attack * strongestHit));
  stats.ChangeCharacterPro(AtkMin, int(attack * weakestHit));
  for (size_t i = 1; i < properties.size(); ++i)  // without the attack, which is the first
    stats.ChangeCharacterPro(typesOfTreasureProperties[i], properties[i]);
}

// Adds what a part of a treasure brings. `leastLevel` is the lowest enhancement level of all parts.
void AddPart(const CsvManager& tables, const MagicWeaponPart& part, const EquipInCharData& worn,
             int32_t leastLevel, BattleProperty& stats) {
  const float share = 1 + ShareByEnhancement(tables, worn.strengthLevel);
  stats.ChangeCharacterPro(part.battleType, int(share * float(part.proValue)));
  const auto addProperty = [&](int32_t id, int32_t percent) {
    if (const PassiveSkillData* passive = tables.passiveSkillData.Find(id);
        passive && passive->skillType == SkillType::AddPro)
      stats.ChangeCharacterPro(passive->battleType, passive->value1 * percent / 100);
  };
  for (const int32_t id : worn.extraProIDs) addProperty(id, 100 + HiddenGain(leastLevel));
  // Reforged parts have two more properties, which have no effect below this level.
  if (worn.strengthLevel < Reforging::activeFrom) return;
  addProperty(worn.chongzhuExtraProid, 100);
  addProperty(worn.chongzhuProAddID, 100);
}

// Returns the lowest enhancement level of the worn equipment, or of the worn parts of treasures.
int32_t LowestEnhancementOf(InventoryType type, const CsvManager& tables,
                            const CharTotalData& character) {
  std::vector<int32_t> levels;
  for (const EquipInCharData& worn : character.equips)
    if (const Inventory* kind = tables.inventory.Find(worn.configID);
        kind && kind->InventoryType == type)
      levels.push_back(worn.strengthLevel);
  return LeastEnhanced(levels, type, character.mainData->configID == CharacterData::mainCharacter);
}

// Adds what a worn piece brings. Some gains rise with the lowest enhancement level of all that is
// worn: `leastLevel` for usual equipment, `leastOfParts` for the parts of treasures.
void AddWorn(const CsvManager& tables, const EquipInCharData& worn, int32_t leastLevel,
             int32_t leastOfParts, BattleProperty& stats) {
  if (!tables.inventory.Find(worn.configID)) return;  // the tables don't have this item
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

// Adds the stats from all pills of one kind that the player has swallowed.
void AddPill(const CsvManager& tables, const PackageItemInfo& swallowed, BattleProperty& stats) {
  const DanYaoData& pill = tables.danyaoData[tables.inventory[swallowed.configID].values.at(0)];
  constexpr uint32_t forStats = 1;
  if (pill.type != forStats) return;
  for (size_t i = 0; i < pill.proTypes.size() && i < pill.proNums.size(); ++i)
    stats.ChangeCharacterPro(ToolManager::ProType(pill.proTypes[i]),
                             pill.proNums[i] * swallowed.count);
}

// Adds what the main character gains by the player's level of insight (yueli), the ActorLevel. The
// table has no columns for the last two attributes, which rise like his constitution.
void AddInsight(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  const int32_t level = player.props->ActorLevel;
  const XiuweiData* insight = tables.xiuweiData.Find(level);
  if (!insight || level <= 1) return;  // the first level brings nothing
  using enum BattleInfoType;
  stats.ChangeCharacterPro(Str, insight->_str);
  stats.ChangeCharacterPro(Agi, insight->_agi);
  stats.ChangeCharacterPro(Int, insight->_int);
  for (BattleInfoType type : {Con, Jinm, Gangq}) stats.ChangeCharacterPro(type, insight->_con);
}

// Adds what only the main character has.
void AddMainCharacter(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  using enum BattleInfoType;
  AddInsight(tables, player, stats);
  const int32_t realms = player.props->JingjieLevel - 1;
  const LingGenData* root = RootOf(tables, player);  // his spiritual root raises what realms bring
  const int32_t rate = 10'000 + (root ? root->jingjieRate : 0);
  for (BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
    stats.ChangeCharacterPro(type, attributesPerRealm * realms * rate / 10'000);
  AddTitles(tables, player, stats);
  AddCostumes(tables, player, stats);
  AddBodies(tables, player, stats);
  AddSharesOfPartners(tables, player, stats);
  AddMembership(tables, player, stats);
  for (BattleInfoType type :
       {XuanyunKangxing, XuruoKangxing, MeihuoKangxing, JinfaKangxing, HunshuiKangxing})
    stats.ChangeCharacterPro(type, resistancePerRealm * realms);
  for (const PackageItemInfo& pill : player.pills) AddPill(tables, pill, stats);
}

// Copies the stats from `first` to `last` into the fields from `firstName` on, in the same order.
void CopyStats(const BattleProperty& stats, BattleInfoType first, BattleInfoType last,
               std::string_view firstName, ActorCombatProps& props) {
  const wire::Field* field = &Find(ActorCombatProps::schema.fields, &wire::Field::name, firstName);
  for (int32_t type = int32_t(first); type <= int32_t(last); ++type, ++field) {
    char* place = reinterpret_cast<char*>(&props) + field->offset;
    const float value = stats.GetCharacterProValue(BattleInfoType(type));
    if (field->kind == wire::Field::Int32)
      *reinterpret_cast<int32_t*>(place) = int32_t(value);
    else
      *reinterpret_cast<float*>(place) = value;
  }
}

}  // namespace

int32_t LowestEnhancement(const CsvManager& tables, const CharTotalData& character) {
  return LowestEnhancementOf(InventoryType::Equip, tables, character);
}

BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const CharTotalData& character) {
  const CharMainData& main = *character.mainData;
  const CharacterLocalInfo& hero = tables.characterLocalInfo[main.configID];
  const bool isMainCharacter = main.configID == CharacterData::mainCharacter;
  BattleProperty stats;
  stats.job = hero.job;  // the job decides which attribute increases the attack
  AddLevel(tables, main.lv, stats);
  if (isMainCharacter) {
    AddMainCharacter(tables, player, stats);
  } else {
    AddPartner(hero, main, stats);
    AddWomb(tables, main, stats);
  }
  AddArts(tables, player, main, stats);
  const int32_t leastLevel = LowestEnhancement(tables, character);
  const int32_t leastOfParts =
      LowestEnhancementOf(InventoryType::MagicWeaponPart, tables, character);
  for (const EquipInCharData& worn : character.equips)
    AddWorn(tables, worn, leastLevel, leastOfParts, stats);
  if (!isMainCharacter) AddWombSlots(tables, player, character, stats);
  AddAncient(tables, player, isMainCharacter, stats);
  AddCopybooks(tables, player, isMainCharacter, stats);
  if (isMainCharacter) {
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

// Converts a character's combat stats to the message that tells the client all of them.
TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats) {
  ActorCombatProps props;
  // The message must also list which stats it contains (propTypes): all that the protocol knows.
  for (const auto& type : wire::membersOf<CmdCombatPropertyType>)
    if (type.number != VQCOMBATPROPERTYTYPE_All)
      props.propTypes.push_back(CmdCombatPropertyType(type.number));
  using enum BattleInfoType;
  // Copies two groups of stats, from the first to the last, into the fields from the named one on.
  CopyStats(stats, Str, KillCoinAdd, "str", props);
  CopyStats(stats, XuanyunKangxing, JinfaValue, "xuanyunKangxing", props);
  props.xianYuanLi = props.xianYuanLiMax = stats.xianyuanliMax;  // full, as at the start of a fight
  props.final_HitRate = stats._final_HitRate;
  props.final_DodgeRate = stats._final_DodgeRate;
  props.final_CriteRate = stats._final_CriteRate;
  props.final_ToughRate = stats._final_ToughRate;
  props.final_BlockRate = stats._final_BlockRate;
  return {.props = {std::move(props)}, .index = charIndex};
}
