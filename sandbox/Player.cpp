#include "sandbox/Player.h"

#include <algorithm>
#include <cstring>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "protocol/describe.h"
#include "protocol/partner.h"

using namespace GameServerMessage;

MESSAGE(TopicState, REQ(1, name), REQ(2, bytes));
MESSAGE(Player, REQ(1, role), REQ(2, props), REP(3, chars), REQ(4, bags), REQ(5, lastItem),
        REP(9, pairs), OPT(14, lastSeen), REP(17, pills), OPT(18, today), OPT(19, progress),
        REP(20, begun), REP(21, saved));

std::string Player::SavedAs(const wire::Schema& schema) const {
  const auto topic = std::ranges::find(saved, schema.name, &TopicState::name);
  return topic == saved.end() ? "" : topic->bytes;
}

const PropCoupleInfo& Player::SetPair(int32_t type, int32_t value) {
  auto pair = std::ranges::find(pairs, type, &PropCoupleInfo::proType);
  if (pair == pairs.end()) pair = pairs.insert(pair, {.proType = type});
  pair->proNum = value;
  return *pair;
}

std::string Player::ToFile() {
  for (const auto& [schema, loaded] : states) {
    auto topic = std::ranges::find(saved, schema->name, &TopicState::name);
    if (topic == saved.end()) topic = saved.insert(topic, {.name = schema->name});
    topic->bytes = loaded.write(loaded.state);
  }
  return Encode(*this);
}

namespace {

// What tells the kinds of ready-made players apart.
struct Start {
  int32_t level, jingjie, partners;
  int64_t coin;
  int32_t diamond, vip, leijidengluDays;
};

constexpr Start starts[] = {
    {.level = 1, .jingjie = 1, .coin = 1000, .vip = 1, .leijidengluDays = 1},
    {.level = 60,
     .jingjie = 31,
     .partners = 2,
     .coin = 5'000'000,
     .diamond = 3000,
     .vip = 2,
     .leijidengluDays = 40},
    {.level = 150,
     .jingjie = 100,
     .partners = 5,
     .coin = 90'000'000'000,
     .diamond = 100000,
     .vip = 10,
     .leijidengluDays = 400},
    {.level = 144,
     .jingjie = 72,
     .partners = 5,
     .coin = 9'000'000'000,
     .diamond = 50000,
     .vip = 8,
     .leijidengluDays = 300}};

template <class Row>
int32_t LastKey(const config::Table<Row>& table, int32_t wanted) {
  int32_t last = 0;
  for (const auto [key, row] : table)
    if (key <= wanted) last = std::max(last, key);
  return last;
}

// The best piece for a place that a character of this level can wear.
const Inventory* BestGear(const CsvManager& tables, EquipType place, bool isMainChar,
                          int32_t level) {
  const Inventory* best = nullptr;
  const EquipJobType otherJob = isMainChar ? EquipJobType::HuoBan : EquipJobType::MainChar;
  for (const auto [id, item] : tables.inventory)
    if (item->InventoryType == InventoryType::Equip && item->EquipType == place &&
        item->job != otherJob && item->lv <= level &&
        (!best || std::pair(item->lv, item->quality) > std::pair(best->lv, best->quality)))
      best = item;
  return best;
}

CharTotalData NewCharacter(const CsvManager& tables, Player& player, int32_t hero,
                           const Start& start) {
  const int32_t place = int32_t(player.chars.size()) + 1;
  const bool isMainChar = place == 1;
  CharTotalData made;
  made.mainData = CharMainData{.id = place,
                               .configID = hero,
                               .pos = place <= 3 ? place : 0,
                               .lv = start.level,
                               .skillPoint = start.level,
                               .daotaiLv = 1,
                               .daotaiGuijieLv = 1};
  // A beginner holds a sword and finds the rest.
  for (int32_t place = 0; place <= int32_t(start.level > 1 ? EquipType::Helm : EquipType::Weapon);
       ++place)
    if (const Inventory* best = BestGear(tables, EquipType(place), isMainChar, start.level)) {
      EquipInCharData& worn = made.equips.emplace_back();
      CopySame(MakeEquip(player, *best), worn);
      worn.isDressed = true;
      worn.pos = CmdEquipPosType(place);
    }

  int32_t slot = 0;
  for (int32_t id : tables.characterLocalInfo[hero].skillPostypeIdArray)
    if (const SkillPosTypeData* kind = tables.skillPosTypeData.Find(id))
      made.skills.push_back({.pos = slot++, .skillID = kind->skillID});
  return made;
}

// What everybody sets out with: medicine, and boxes to open.
bool IsSupply(const Inventory& item) {
  return item.InventoryType == InventoryType::Drag ||
         (item.InventoryType == InventoryType::Card &&
          (item.infoTypes.at(0) == InfoType::QiFuGuoShi ||
           item.infoTypes.at(0) == InfoType::RandomNumTreature));
}

// Something to compare, and room for more: the best for each place that he may wear.
void AddSpareGear(const CsvManager& tables, Player& player, int32_t level) {
  constexpr size_t most = 5;
  std::map<EquipType, std::vector<const Inventory*>> places;
  for (const auto [id, item] : tables.inventory)
    if (item->InventoryType == InventoryType::Equip && item->lv <= level)
      places[item->EquipType].push_back(item);
  for (auto& [place, pieces] : places) {
    std::ranges::stable_sort(pieces, std::greater(), [](const Inventory* item) {
      return std::pair(item->quality, item->lv);
    });
    pieces.resize(std::min(pieces.size(), most));
    for (const Inventory* item : pieces) player.bags->Equips.push_back(MakeEquip(player, *item));
  }
}

void FillBags(const CsvManager& tables, Player& player, Progress progress) {
  TocPackageAll& bags = player.bags.Make();
  if (progress != Progress::Beginner) AddSpareGear(tables, player, starts[int(progress)].level);
  for (const auto [id, item] : tables.inventory) {
    if (IsSupply(*item)) {
      bags.Items.push_back({.index = ++player.lastItem, .configID = id, .count = 5});
      continue;
    }
    switch (item->InventoryType) {
      case InventoryType::Equip:
        if (progress == Progress::Beginner && item->lv <= 1 && item->EquipType == EquipType::Cloth)
          bags.Equips.push_back(MakeEquip(player, *item));  // something to put on at once
        break;
      case InventoryType::Jewel:
      case InventoryType::LingPo:
        if (progress != Progress::Beginner)
          bags.BaoShis.push_back({.index = ++player.lastItem, .configID = id, .count = 9});
        break;
      case InventoryType::Herbs:
      case InventoryType::SkillBook:
        if (progress != Progress::Beginner)
          bags.skillBooks.push_back({.index = ++player.lastItem, .configID = id, .count = 20});
        break;
      case InventoryType::MagicWeapon:
      case InventoryType::MagicWeaponPart:
        if (progress != Progress::Beginner) bags.MagicWeapons.push_back(MakeTreasure(player, id));
        break;
      default:
        if (progress != Progress::Beginner)
          bags.Items.push_back({.index = ++player.lastItem, .configID = id, .count = 99});
    }
  }
}

// The last one of the road that a player of this level has come to.
const MapData& MapOf(const CsvManager& tables, int32_t level) {
  const MapData* last = nullptr;
  for (const auto [id, map] : tables.mapData)
    if (map->type == MapType::Tavrin && (!last || map->level <= level)) last = map;
  if (!last) throw std::runtime_error("the tables have no map to fight on");
  return *last;
}

}  // namespace

EquipInfo MakeEquip(Player& player, const Inventory& kind) {
  EquipInfo piece{.index = ++player.lastItem, .configID = kind.id, .count = 1};
  for (size_t i = 0; i < kind.extraProIDs.size() && i < kind.extraProNums.size(); ++i)
    if (kind.extraProIDs[i]) {
      piece.extraProIDs.push_back(kind.extraProIDs[i]);
      piece.extraProValues.push_back(kind.extraProNums[i]);
    }
  if (!kind.strengthNums.empty()) piece.strengthMax = kind.strengthNums.back();
  if (!kind.holeNums.empty()) piece.holes = kind.holeNums.back();
  piece.holeIDs.resize(size_t(std::max(piece.holes, 0)));
  return piece;
}

MagicWeaponInfo MakeTreasure(Player& player, int32_t id) {
  return {
      .index = ++player.lastItem, .configID = id, .count = 1, .lv = 1, .magicSkillLocalLevel = 1};
}

Player NewPlayer(const CsvManager& tables, const TosSetChar& wish, Progress progress, int now) {
  const Start& start = starts[int(progress)];
  const int32_t jingjie = LastKey(tables.jingJieData, start.jingjie);
  const MapData& map = MapOf(tables, start.level);
  // Whoever has come far has beaten the lord of his map.
  const MapData* beaten =
      progress == Progress::Beginner ? nullptr : tables.mapData.Find(map.mapID + 1);

  Player player;
  player.progress = int32_t(progress);
  player.lastItem = int64_t{wish.userID} << 32;  // no two players' items share an index
  player.role = RoleInfo{
      .ActorID = wish.userID, .UserID = wish.userID, .Age = 16, .HardIndex = 1, .CreateTime = now};
  player.props = ActorProps{.ActorName = wish.Name,
                            .ActorLevel = start.level,
                            .Coin = start.coin,
                            .Diamond = start.diamond,
                            .MapID = map.mapID,
                            .InventoryNumMax = 60,
                            .VipLevel = start.vip,
                            .LeijidengluDays = start.leijidengluDays,
                            .JingjieLevel = jingjie,
                            .SexIndex = wish.Head,
                            .BaoguiIndex = wish.BaoGui,
                            .ChushengIndex = wish.ChuSheng,
                            .XiayiLv = 1,
                            .QishuIndex = 1,
                            .MaxMapID = beaten ? beaten->mapID : map.mapID,
                            .NianLing = 16,
                            .WorldLevel = 155,
                            .ActorCreateTime = now};

  for (const auto [hero, row] : tables.characterLocalInfo)
    if (int32_t(player.chars.size()) <= start.partners)
      player.chars.push_back(NewCharacter(tables, player, hero, start));
  FillBags(tables, player, progress);
  return player;
}

namespace {

// A partner's stats grow with its evolution and its rebirths.
void AddPartner(const CharacterLocalInfo& hero, const CharMainData& main, BattleProperty& stats) {
  constexpr float factors[] = {0, 0.1f, 0.2f, 0.4f, 0.6f, 0.9f, 1.2f, 1.6f, 2.2f, 3};
  const int32_t reborn = main.zhuanshengLv;
  const int32_t step = main.jinhuaLv - 9 * reborn >= 0 ? main.jinhuaLv - 9 * reborn : main.jinhuaLv;
  const float growth = (step < 10 ? factors[step] : 0) + float(reborn) +
                       (main.jinhuaLv >= 9 ? 3 * float(reborn) : 0) + 1;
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

void AddGear(const CsvManager& tables, const EquipInCharData& worn, BattleProperty& stats) {
  const Inventory* kind = tables.inventory.Find(worn.configID);
  if (!kind || kind->InventoryType != InventoryType::Equip) return;
  int32_t thousandths = 0;  // that the piece's own stats gain
  const auto addPassive = [&](int32_t id, const int32_t* value) {
    const PassiveSkillData* passive = tables.passiveSkillData.Find(id);
    if (!passive) return;
    if (passive->skillType == SkillType::AddPro)
      stats.ChangeCharacterPro(passive->battleType, value ? *value : passive->value1);
    else if (passive->skillType != SkillType::Special)
      thousandths += passive->value1;
  };
  addPassive(kind->specialSkill, nullptr);
  if (worn.strengthLevel >= 40) addPassive(worn.chongzhuExtraProid, nullptr);
  for (size_t i = 0; i < worn.extraProIDs.size() && i < worn.extraProValues.size(); ++i)
    addPassive(worn.extraProIDs[i], &worn.extraProValues[i]);
  for (int32_t id : worn.holeIDs)
    if (const Inventory* gem = id ? tables.inventory.Find(id) : nullptr;
        gem && !gem->proTypes.empty() && !gem->proNums.empty())
      stats.ChangeCharacterPro(gem->proTypes[0], gem->proNums[0]);

  const StrongData* strength = tables.strongData.Find(worn.strengthLevel);
  const float share =
      1 + float(thousandths) / 1000 + (strength ? float(strength->proRate) / 10000 : 0);
  for (size_t i = 0; i < kind->proTypes.size() && i < kind->proNums.size(); ++i)
    stats.ChangeCharacterPro(kind->proTypes[i], int(share * float(kind->proNums[i])));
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

BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const CharTotalData& character) {
  const CharMainData& main = *character.mainData;
  BattleProperty stats;
  const UpGradeData& base = tables.upGradeData[LastKey(tables.upGradeData, std::max(main.lv, 1))];
  stats._atkMin = float(base.atk) * 0.75f;
  stats._atkMax = float(base.atk) * 1.25f;
  stats._crdt = float(base.crdt);
  stats._hpMax = float(base.hpMax);
  stats._magicMax = float(base.magicMax);
  if (main.configID != CharacterData::mainCharacter) {
    AddPartner(tables.characterLocalInfo[main.configID], main, stats);
  } else {
    using enum BattleInfoType;
    const XiuweiData* insight = tables.xiuweiData.Find(player.props->ActorLevel);
    if (insight && player.props->ActorLevel > 1)
      for (const auto& [type, value] : {std::pair{Str, insight->_str},
                                        {Agi, insight->_agi},
                                        {Int, insight->_int},
                                        {Con, insight->_con}})
        stats.ChangeCharacterPro(type, value);
    const int32_t realms = player.props->JingjieLevel - 1;
    for (BattleInfoType type : {Str, Agi, Int, Con, Jinm})
      stats.ChangeCharacterPro(type, 50 * realms);
    for (BattleInfoType type :
         {XuanyunKangxing, XuruoKangxing, MeihuoKangxing, JinfaKangxing, HunshuiKangxing})
      stats.ChangeCharacterPro(type, 2 * realms);
  }
  if (main.configID == CharacterData::mainCharacter)
    for (const PackageItemInfo& pill : player.pills) AddPill(tables, pill, stats);
  for (const EquipInCharData& worn : character.equips) AddGear(tables, worn, stats);
  stats._hp = stats._hpMax;
  stats._magic = stats._magicMax;
  return stats;
}

TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats) {
  ActorCombatProps props;
  for (const auto& kind : ActorCombatProps::schema.fields[0].enumeration->members)
    if (kind.number != VQCOMBATPROPERTYTYPE_All)
      props.propTypes.push_back(CmdCombatPropertyType(kind.number));

  // The fields stand in the order of the stats, in two runs.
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
  props.final_HitRate = stats._final_HitRate;
  props.final_DodgeRate = stats._final_DodgeRate;
  props.final_CriteRate = stats._final_CriteRate;
  props.final_ToughRate = stats._final_ToughRate;
  props.final_BlockRate = stats._final_BlockRate;
  return {.props = {std::move(props)}, .index = charIndex};
}

void CopySame(const wire::Schema& from, const void* source, const wire::Schema& to, void* target) {
  for (const wire::Field& field : from.fields)
    for (const wire::Field& same : to.fields) {
      if (same.name != std::string_view(field.name) || same.kind != field.kind || field.message ||
          same.enumeration != field.enumeration || !field.list != !same.list)
        continue;
      const char* value = static_cast<const char*>(source) + field.offset;
      char* place = static_cast<char*>(target) + same.offset;
      if (field.list) {
        const auto [items, count] = field.list->items(value);
        if (field.kind != wire::Field::String && count)
          std::memcpy(same.list->grow(place, count), items, count * field.size);
      } else if (field.kind == wire::Field::String) {
        *reinterpret_cast<std::string*>(place) = *reinterpret_cast<const std::string*>(value);
      } else if (field.kind == wire::Field::RequiredText) {
        *reinterpret_cast<MaybeText*>(place) = *reinterpret_cast<const MaybeText*>(value);
      } else {
        std::memcpy(place, value, field.size);
      }
    }
}
