#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "battle/CombatManager.h"
#include "config/character.h"
#include "config/cultivation.h"
#include "config/equipment.h"
#include "config/monster.h"
#include "config/shop.h"
#include "config/skill.h"
#include "game.h"
#include "player/CharacterData.h"
#include "sandbox/Player.h"

using namespace GameServerMessage;

namespace {

constexpr int lastLevel = 155;

// Plays the shipped world with the game's own fights.
class Growth : public GameTest {
 protected:
  // The realm that a player has reached at a level, if he keeps both going.
  static int RealmAt(int level) { return std::min(72, 1 + int(std::lround((level - 1) * 0.4765))); }

  // The middle one of the newest pieces for a place.
  static const Inventory* Gear(EquipType place, bool isMainChar, int level) {
    const EquipJobType otherJob = isMainChar ? EquipJobType::HuoBan : EquipJobType::MainChar;
    std::map<std::pair<int, int>, const Inventory*> pieces;
    for (const auto [id, item] : tables->inventory)
      if (item->InventoryType == InventoryType::Equip && item->EquipType == place &&
          item->job != otherJob && item->lv <= level)
        pieces.try_emplace({-item->lv, item->quality}, item);
    return pieces.empty() ? nullptr : std::next(pieces.begin(), pieces.size() > 1)->second;
  }

  static void Learn(CharacterData& fighter, const std::vector<int>& lines, int realm) {
    for (int line : lines) {
      const Skill* best = nullptr;
      for (int id = line; const Skill* row = tables->skillData.Find(id); ++id) {
        if (row->skillPosTypeId != line || row->characterLv > fighter.lv ||
            row->jingjieLv > realm || row->lv > 1 + fighter.lv / 12)
          break;
        best = row;
      }
      const int slot = int(fighter.posSkillItemDic.size());
      if (!best || slot >= tables->jingJieData[realm].skillMaxNum) continue;
      auto learned = std::make_shared<SkillPosTypeData>();
      learned->skillPosTypeId = line;
      learned->localSkillId = best->id;
      learned->costRate = 5;
      fighter.learnedSkillList[line] = fighter.posSkillItemDic[slot] = learned;
    }
  }

  // A party with sound equipment, and with partners as soon as they come along.
  static std::vector<Shared<CharacterData>> Party(int level, int gearLevel) {
    const int realm = RealmAt(level);
    Player player;
    player.props = ActorProps{.ActorLevel = level, .JingjieLevel = realm};
    std::vector<Shared<CharacterData>> party;
    for (const auto& [hero, from] : {std::pair{101, 1}, {103, 8}, {104, 15}}) {
      if (level < from) break;
      const bool isMainChar = hero == CharacterData::mainCharacter;
      const CharacterLocalInfo& row = tables->characterLocalInfo[hero];
      auto fighter = party.emplace_back(std::make_shared<CharacterData>());
      fighter->id = hero;
      fighter->index = int(party.size());
      fighter->lv = level;
      fighter->job = row.job;
      CharTotalData made;
      made.mainData = CharMainData{
          .id = fighter->index, .configID = hero, .lv = level, .jinhuaLv = std::min(9, level / 12)};
      for (int place = 0; place <= int(EquipType::Helm); ++place)
        if (const Inventory* piece = Gear(EquipType(place), isMainChar, gearLevel))
          made.equips.push_back({.configID = piece->id});
      fighter->battleProperty = StatsOf(*tables, player, made);
      Learn(*fighter,
            isMainChar ? tables->skillShopData[101].skillPosTypeIdArray : row.skillPostypeIdArray,
            realm);
    }
    return party;
  }

  // How many of ten fights are won.
  int Wins(const std::vector<Shared<CharacterData>>& party, int combatPoint) {
    int won = 0;
    for (int i = 0; i < 10; ++i) {
      Fight fight{.tables = *tables,
                  .dice = dice,
                  .player = {.level = party[0]->lv, .jingjieLevel = RealmAt(party[0]->lv)},
                  .party = party,
                  .combatPoint = &tables->combatPoint[combatPoint]};
      won += fights.Run(fight)->IsSuccess;
    }
    return won;
  }

  static std::vector<const MapData*> Adventure() {
    std::vector<const MapData*> maps;
    for (const auto [id, map] : tables->mapData)
      if (map->type == MapType::Tavrin) maps.push_back(map);
    return maps;
  }

  CombatManager fights;
  Dice dice{7};
};

// What a level may cost, in fights.
int MostFights(int level) {
  for (const auto& [upTo, most] : {std::pair{10, 30}, {30, 100}, {60, 250}, {90, 600}, {120, 1500}})
    if (level <= upTo) return most;
  return 4500;
}

TEST_F(Growth, NoLevelTakesTooLong) {
  const auto maps = Adventure();
  for (int level = 1; level < lastLevel; level += level < 10 ? 1 : 6) {
    const MapData* map = *std::prev(
        std::ranges::find_if(maps, [&](const MapData* each) { return each->level > level; }));
    const auto party = Party(level, level);
    double exp = 0;
    for (int point : map->combatPointIDs) {
      const int won = Wins(party, point);
      EXPECT_GE(won, 4) << "level " << level << ", point " << point;
      exp += double(tables->combatPoint[point].exp) * won / 10;
    }
    exp /= double(map->combatPointIDs.size());
    EXPECT_LE(double(tables->upGradeData[level].upExp) / exp, MostFights(level)) << level;
  }
}

TEST_F(Growth, NewEquipmentOpensTheWay) {
  const auto maps = Adventure();
  int walls = 0;
  for (size_t i = 0; i < maps.size(); ++i) {
    const int last = i + 1 < maps.size() ? maps[i + 1]->level - 1 : lastLevel;
    const int lord = maps[i]->combatPointBossID;
    EXPECT_GE(Wins(Party(last, last), lord), 8) << maps[i]->name;
    const int first = maps[i]->level;
    const int newest = Gear(EquipType::Weapon, true, first)->lv;
    if (newest > 1) walls += Wins(Party(first, newest - 1), lord) <= 5;
  }
  EXPECT_GE(walls, int(maps.size()) / 2);
}

}  // namespace
