#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "battle/CombatManager.h"
#include "config/boss.h"
#include "config/character.h"
#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/monster.h"
#include "config/shop.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "config/worldmap.h"
#include "core/DateTime.h"
#include "game.h"
#include "player/CharacterData.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "rules/partnerrebirth.h"
#include "sandbox/Player.h"
#include "sandbox/combat/arena.h"
#include "sandbox/drops.h"
#include "sandbox/newplayers.h"
#include "sandbox/quests/tasks.h"
#include "server.h"

using namespace GameServerMessage;

namespace {

constexpr int lastLevel = 155, lastRealm = 72;  // before the ascension

// A player who goes through the game's maps from his first sword on, and really fights. He wears
// what he finds, learns what he can, and takes friends when he has found what they cost. At every
// level he attacks the lord (the boss) of his map, until the next map opens. He enhances nothing
// and buys nothing.
class Journey {
 public:
  Journey(const CsvManager& tables, uint32_t seed) : tables(tables), dice(seed) {
    for (const auto [id, map] : tables.mapData)
      if (map->type == MapType::Tavrin) places.push_back(map);
  }

  int Level() const { return player.chars[0].mainData->lv; }
  const MapData& Place() const { return *places[place]; }
  int won = 0;  // of the latest ten fights

  // Fights until the next level, and says how many hours that took. Ten fights are fought; the
  // others go the same way.
  double Rise() {
    constexpr int sample = 10;
    const MapData& map = *places[camp];
    double exp = 0, seconds = 0;
    won = 0;
    const CombatPoint* last = nullptr;
    for (int i = 0; i < sample; ++i) {
      const CombatPoint& point =
          tables.combatPoint[dice.RandomFromWeight(map.combatPointIDs, map.weightArr)];
      if (!Win(player, point, seconds)) continue;
      ++won;
      exp += point.exp;
      last = &point;
    }
    if (won < 7 && camp > 0) return --camp, Rise();
    if (!last) return INFINITY;
    if (won == sample && camp < place) ++camp;

    const double rounds = double(tables.upGradeData[Level()].upExp) / exp;
    const int victories = int(std::ceil(rounds * won));
    ActorProps& props = *player.props;
    props.Coin += int64_t{victories} * last->coin;
    props.Exp += int64_t{victories} * last->xiuwei;
    props.JingjieCurrentXiuwei += int64_t{victories} * last->realXiuwei;
    for (int i = 0; i < victories; ++i) Find(last->dropID);
    ++player.chars[0].mainData->lv;
    Grow();
    return rounds * seconds / 3600;
  }

  // Attacks the lord of the map. Returns whether he falls, which opens the next map.
  bool Challenge() {
    double seconds = 0;
    if (!Win(player, Lord(), seconds)) return false;
    Find(Lord().dropID);
    if (place + 1 < places.size()) camp = ++place;
    return true;
  }

  // Returns how many of ten fights the lord would lose against the best equipment that the party
  // could wear.
  int OddsWithBestGear() {
    Player armed = player;
    for (CharTotalData& character : armed.chars)
      for (EquipInCharData& worn : character.equips) {
        const Inventory* best = &tables.inventory[worn.configID];
        for (const auto [id, item] : tables.inventory)
          if (item->InventoryType == InventoryType::Equip && item->EquipType == best->EquipType &&
              item->job == EquipJobType::None && CanWear(*item) && IsBetter(*item, *best))
            best = item;
        worn.configID = best->id;
        worn.strengthLevel = best->strengthNums.back();
      }
    int won = 0;
    double seconds = 0;
    for (int i = 0; i < 10; ++i) won += Win(armed, Lord(), seconds);
    return won;
  }

 private:
  const CombatPoint& Lord() const { return tables.combatPoint[Place().combatPointBossID]; }

  bool Win(const Player& player, const CombatPoint& point, double& seconds) {
    Fight fight{.tables = tables,
                .dice = dice,
                .player = {.level = Level(), .jingjieLevel = player.props->JingjieLevel},
                .combatPoint = &point};
    for (const CharTotalData& character : player.chars)
      fight.party.push_back(Fighter(tables, player, character));
    const Shared<CombatInfo> record = fights.Run(fight);
    constexpr double secondsOfAction = 0.9;
    int action = 0;
    for (const auto& step : record->infos)
      if (std::exchange(action, step.actionID) != step.actionID) seconds += secondsOfAction;
    seconds += tables.vipData[1].waitTime;
    return record->IsSuccess;
  }

  void Find(int dropBox) {
    for (const ItemInfo& found : Draw(tables, dice, dropBox)) bag[found.id] += found.count;
  }

  // Uses everything that the player has earned: for levels, presents, partners and equipment.
  void Grow() {
    ActorProps& props = *player.props;
    const auto isDone = [&](int id) {
      const Task* task = tables.taskData.Find(id);
      if (!task) return true;
      if (task->manner == TaskManner::Dengji) return Level() >= task->value1;
      return task->manner != TaskManner::TavrinMapID || Place().mapID >= task->value1;
    };
    for (const JingJieData* next = &tables.jingJieData[props.JingjieLevel];
         props.JingjieLevel < lastRealm && props.JingjieCurrentXiuwei >= next->exp &&
         std::ranges::all_of(next->taskIDs, isDone);
         next = &tables.jingJieData[++props.JingjieLevel])
      props.JingjieCurrentXiuwei -= next->exp;
    for (const XiuweiData* next = &tables.xiuweiData[props.ActorLevel];
         props.ActorLevel < lastLevel && props.Exp >= next->upExp;
         next = &tables.xiuweiData[++props.ActorLevel])
      props.Exp -= next->upExp;

    for (const auto [id, gift] : tables.getTreasure)
      if (gift->getTreaSureType == GetTreasureType::LevelTreasure && gift->value == Level())
        for (const auto& [item, count] : Counted(gift->inventoryIDs, gift->inventoryNums))
          bag[item] += count;
    MakeFriends();
    for (CharTotalData& character : player.chars) Train(character);
    Dress();
  }

  // Skills and friends open behind the second lord.
  bool IsOnHisOwn() const { return place < 2; }

  void MakeFriends() {
    if (IsOnHisOwn()) return;
    for (const auto [hero, row] : tables.characterLocalInfo) {
      const auto price = Counted(row->inventoryIDs, row->inventoryNum);
      if (player.chars.size() == 3 || price.empty() ||
          !std::ranges::all_of(price, [&](auto part) { return bag[part.first] >= part.second; }))
        continue;
      for (const auto& [item, count] : price) bag[item] -= count;
      CharMainData main{.id = int(player.chars.size()) + 1, .configID = hero, .lv = 1};
      player.chars.emplace_back().mainData = main;
    }
  }

  // Raises the level of a partner up to the main character's, as far as the money goes. Then raises
  // the skills of the character in turn, for the points that it got with its levels.
  void Train(CharTotalData& character) {
    CharMainData& main = *character.mainData;
    const bool isMainChar = &character == &player.chars[0];
    for (const CharacterCost* cost = &tables.characterCost[main.lv];
         main.lv < Level() && player.props->Coin >= cost->coin;
         cost = &tables.characterCost[++main.lv])
      player.props->Coin -= cost->coin;

    const int realm = player.props->JingjieLevel;
    int points = main.lv;
    character.skills.clear();
    for (int line : isMainChar ? tables.skillShopData[101].skillPosTypeIdArray
                               : tables.characterLocalInfo[main.configID].skillPostypeIdArray)
      if (int(character.skills.size()) < tables.jingJieData[realm].skillMaxNum)
        character.skills.push_back({.pos = int(character.skills.size()), .skillID = line});
    if (IsOnHisOwn()) return character.skills.resize(1);
    for (bool isLearning = true; std::exchange(isLearning, false);)
      for (CharLearnedSkillData& skill : character.skills) {
        const Skill* next = tables.skillData.Find(tables.skillData[skill.skillID].nextSkillID);
        if (!next || next->characterLv > main.lv || next->jingjieLv > realm ||
            next->skillPointCost > points)
          continue;
        points -= next->skillPointCost;
        skill.skillID = next->id;
        isLearning = true;
      }
  }

  bool CanWear(const Inventory& piece) const {
    return piece.lv <= Level() && piece.jingJieLv <= player.props->JingjieLevel;
  }
  static bool IsBetter(const Inventory& piece, const Inventory& other) {
    return std::pair(piece.lv, piece.quality) > std::pair(other.lv, other.quality);
  }

  // Puts on the equipment that was found. The best piece goes to the main character, and the one
  // that he takes off to the next.
  void Dress() {
    for (auto& [id, count] : bag) {
      const Inventory& found = tables.inventory[id];
      if (found.InventoryType != InventoryType::Equip || !CanWear(found)) continue;
      for (; count > 0; --count) {
        const Inventory* piece = &found;
        for (CharTotalData& character : player.chars) {
          const auto worn = std::ranges::find(
              character.equips, piece->EquipType,
              [&](const auto& each) { return tables.inventory[each.configID].EquipType; });
          if (worn == character.equips.end()) {
            character.equips.push_back({.configID = piece->id});
            break;
          }
          const Inventory& old = tables.inventory[worn->configID];
          if (!IsBetter(*piece, old)) continue;
          worn->configID = piece->id;
          piece = &old;
        }
      }
    }
  }

  const CsvManager& tables;
  Dice dice;
  CombatManager fights;
  Player player = NewPlayer(tables, {}, Progress::Beginner, 0);
  std::vector<const MapData*> places;
  size_t place = 0, camp = 0;  // the farthest one, and where he fights
  std::map<int, int> bag;      // counts by item
};

// How many hours a level may take.
double MostHours(int level) {
  for (const auto& [upTo, most] :
       {std::pair{5, 0.05}, {10, 0.25}, {30, 0.5}, {60, 1.25}, {90, 2.5}, {120, 6.5}, {150, 14.0}})
    if (level <= upTo) return most;
  return 18;
}

class Growth : public GameTest {};

TEST_F(Growth, EveryWallFalls) {
  Journey journey(*tables, 7);
  const MapData* blocked = nullptr;
  constexpr int firstPlace = 1001;
  int walls = 0, fallenToGear = 0;
  while (journey.Level() < lastLevel) {
    const int level = journey.Level();
    const MapData& place = journey.Place();
    if (journey.Challenge()) {
      EXPECT_NEAR(journey.Place().level, level, 3 + level / 8) << "the lord of " << place.name;
    } else if (std::exchange(blocked, &place) != &place) {
      ++walls;
      fallenToGear += journey.OddsWithBestGear() >= 8;
    }
    ASSERT_LE(journey.Rise(), MostHours(level)) << "level " << level << ", " << place.name;
    EXPECT_GE(journey.won, journey.Place().mapID == firstPlace ? 10 : 7) << "level " << level;
  }
  EXPECT_EQ(journey.Place().combatPointBossID, 103109) << "the last place";
  EXPECT_GE(walls, 20);
  EXPECT_GE(fallenToGear, walls * 3 / 4);
}

// A player who has only fought his way up, in the gear that the first mountain gives.
TEST_F(Growth, TheFirstLordsFallToABeginner) {
  struct Case {
    int map, level, realm, least, most;
  };
  Dice dice(5);
  // The second lord falls after a breakthrough, but without a partner, because nobody has one yet.
  for (const auto& [map, level, realm, least, most] : {Case{1001, 1, 1, 0, 2},
                                                       {1001, 4, 1, 14, 20},
                                                       {1001, 5, 1, 18, 20},
                                                       {1002, 5, 1, 0, 5},
                                                       {1002, 8, 3, 14, 20}}) {
    const CombatPoint& lord = tables->combatPoint[tables->mapData[map].combatPointBossID];
    Player player = NewPlayer(*tables, {.userID = 1, .Name = "云舟"}, Progress::Beginner, 1);
    player.chars[0].mainData->lv = level;
    player.props->JingjieLevel = realm;
    for (const EquipInfo& found : player.bags->Equips)
      if (level > 1 && tables->inventory[found.configID].quality == 1)
        player.chars[0].equips.push_back({.configID = found.configID});
    int won = 0;
    for (int i = 0; i < 20; ++i) {
      const Fight fight{.tables = *tables,
                        .dice = dice,
                        .player = {.level = level},
                        .party = {Fighter(*tables, player, player.chars[0])},
                        .combatPoint = &lord};
      won += CombatManager().Run(fight)->IsSuccess;
    }
    EXPECT_GE(won, least) << map << ", level " << level;
    EXPECT_LE(won, most) << map << ", level " << level;
  }
}

// Each world of the immortals needs a higher realm. To reach it takes days of fights in the world
// before, with two absences of eight hours and ten quick fights a day.
TEST_F(Growth, EachGroundAboveHoldsAnImmortalForSomeDays) {
  constexpr int firstRealm = lastRealm + 1, realmsOfOneName = 9;
  constexpr double fightsADay = 90 * (2 * 8 + 10 * 2), priceOfEssence = 100'000;
  std::map<int, double> grounds;  // by the realm that they ask for: what a fight brings there
  for (const auto [id, place] : tables->castleData) {
    if (place->type != WorldMapType::GuaJiDian || place->jingjieLv < firstRealm) continue;
    const std::vector<int>& points = tables->mapData[place->mapID].combatPointIDs;
    double sum = 0;
    for (const int point : points) sum += tables->combatPoint[point].realXiuwei;
    grounds[place->jingjieLv] = std::max(grounds[place->jingjieLv], sum / double(points.size()));
  }
  ASSERT_EQ(grounds.size(), 7u);
  EXPECT_EQ(grounds.begin()->first, firstRealm)
      << "there is a place for players who have just ascended";
  for (auto ground = grounds.begin(), next = std::next(ground); next != grounds.end();
       ground = next++) {
    EXPECT_GT(next->second, ground->second) << "nobody would move on";
    double price = 0;
    for (int realm = ground->first; realm < next->first; ++realm) {
      const JingJieData& row = tables->jingJieData[realm];
      price += priceOfEssence * row.reqXianYuan + (realm % realmsOfOneName ? 0 : double(row.exp));
    }
    const double days = price / (fightsADay * ground->second);
    EXPECT_GE(days, 2.5) << "from " << tables->jingJieData[ground->first].name;
    EXPECT_LE(days, 7) << "from " << tables->jingJieData[ground->first].name;
  }
}

using GrowthServer = ServerTest;

// A new player passes every obstacle between the first map and the immortals, by the server's own
// rules. He is given the levels, gear and riches that fights would bring, because Growth tests
// those.
TEST_F(GrowthServer, ABeginnerReachesTheImmortalsAndAPartnerFollowsHim) {
  time_t clock = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return clock; };
  const int32_t me = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  Visit* visit = nullptr;
  server.WithPlayer(me, [&](Visit& own) { visit = &own; });
  Player& player = visit->player;
  ActorProps& props = *player.props;

  const auto growTo = [&](int32_t level) {
    CharTotalData& hero = player.chars.at(0);
    if (hero.mainData->lv >= level) return;
    Player smith;
    smith.props = props;
    smith.lastItem = player.lastItem;
    CharTotalData armed = NewCharacter(tables, smith, CharacterData::mainCharacter, level);
    player.lastItem = smith.lastItem;
    hero.mainData->lv = level;
    hero.equips = std::move(armed.equips);
    for (EquipInCharData& worn : hero.equips) worn.strengthLevel = std::min(level, 60);
  };
  // Each lord is fought until he falls once, which opens the next map.
  const auto walkTo = [&](int32_t map) {
    for (int fights = 0; props.MaxMapID < map && fights < 300; ++fights) {
      growTo(std::max(player.chars[0].mainData->lv + 1, tables.mapData[props.MaxMapID].level));
      if (props.MapID != props.MaxMapID) Answers(TosChangeMap{.mapID = props.MaxMapID});
      Answers(TosFightBoss{});
      Answers(TosFightReward{});
    }
    EXPECT_GE(props.MaxMapID, map);
  };
  const auto isDone = [&](int32_t task) { return HasDone(player, {task}); };
  const auto fulfil = [&](const Task& task) {
    SCOPED_TRACE(task.name);
    constexpr int most = 100;
    switch (task.manner) {
      case TaskManner::Dengji:
        growTo(task.value1);
        break;
      case TaskManner::TavrinMapID:
        walkTo(task.value1);
        break;
      case TaskManner::XiuweiValue:
      case TaskManner::YueliValue:
      case TaskManner::CoinValue:
        props.JingjieCurrentXiuwei += task.value1;
        props.Exp += task.value1;
        props.Coin += task.value1;
        Answers(TosFinishCostTypeTask{.taskID = task.id});
        break;
      case TaskManner::ChallengeServerDataFloorClear:
        for (int fights = 0; !isDone(task.id) && fights < most; ++fights)
          Answers(TosFightFuBen{
              .fubenType = VQINSTANCETYPE_CHALLENGE, .fubenid = task.value1, .combatPointNum = 1});
        break;
      case TaskManner::YuanzhuIDClear:
        for (int fights = 0; !isDone(task.id) && fights < most; ++fights) {
          Answers(TosCreateYuanZhuBoss{.id = task.value1});
          Answers(TosFightYuanZhuBoss{.actorid = me, .bossid = task.value1});
          Answers(TosFinishYuanZhuBoss{.id = task.value1});
        }
        break;
      case TaskManner::CombatIDBeat:  // on the way
        break;
      default:
        visit->Count(task.manner, task.value1);
    }
    CountReached(*visit);  // as after any answer
    EXPECT_TRUE(isDone(task.id));
  };

  constexpr int32_t lastMortal = 72, thunder = 102, start = 101;
  while (props.JingjieLevel < lastMortal) {
    const JingJieData& realm = tables.jingJieData[props.JingjieLevel];
    SCOPED_TRACE(realm.name);
    for (const int32_t task : realm.taskIDs)
      if (const Task* row = tables.taskData.Find(task)) fulfil(*row);
    props.JingjieCurrentXiuwei += realm.exp;
    Answers(TosOPLevelUP{.type = VQPROPTYPE_JINGJIELV});
    ASSERT_EQ(props.JingjieLevel, realm.lv + 1);
  }
  for (const int32_t task : tables.jingJieData[lastMortal].taskIDs) fulfil(tables.taskData[task]);

  // Tasks that ask for lords whom the player had beaten before are done already.
  constexpr int32_t firstLord = 2101;
  const auto isFinished = [&](int32_t task) {
    const std::vector<TaskInfo>& all = player.Of<Tasks>().all;
    const auto known = std::ranges::find(all, task, &TaskInfo::taskID);
    return known != all.end() && known->status == VQTASKSTATUS_FINISH;
  };
  int32_t lords = 0;
  while (isFinished(firstLord + lords))
    Answers(TosOpTask{.taskid = firstLord + lords++, .opType = VQTASKOPTYPE_REWARD});
  EXPECT_EQ(lords, props.MaxMapID - 1001);

  // The treasure that the player is given for his realm strikes back at the thunder.
  constexpr int32_t giftOfRealm = 6014;
  Answers(TosOpBox{.id = giftOfRealm});
  ASSERT_FALSE(player.bags->MagicWeapons.empty());
  Answers(TosCharMagicWeapon{.charIndex = 1,
                             .magicWeaponIndex = player.bags->MagicWeapons.back().index,
                             .isEquip = true,
                             .pos = VQEQUIPTYPE_MAGICWEAPON});
  props.JingjieCurrentXiuwei += tables.jingJieData[lastMortal].exp;
  Answers(TosOPLevelUP{.type = VQPROPTYPE_JINGJIELV});
  for (int attempts = 0; attempts < 6 && !player.Of<TocUpdatePlayerDuJieInfo>().info->DaChengFlag;
       ++attempts) {
    props.JingjieCurrentXiuwei += tables.leiJieData[thunder].costXiuWei;
    Answers(TosDuJieDeal{.type = start, .id = thunder});
    clock += 19 * 3600;
  }
  constexpr int32_t toTheOtherWorld = 13, gateKeeper = 2154;
  Answers(TosCastleNpcOP{.opType = toTheOtherWorld, .param32s = {gateKeeper, 1}});
  ASSERT_EQ(props.JingjieLevel, lastMortal + 1);
  EXPECT_EQ(tables.mapData[props.MapID].type, MapType::WoldPoints);

  // Among the immortals, each breakthrough raises the limit of insight, by ten levels in each great
  // realm.
  props.ActorLevel = 155;
  for (const auto& [realm, most] : {std::pair{81, 165}, {82, 167}, {lastMortal + 1, 167}}) {
    props.JingjieLevel = realm;
    props.Exp = int64_t{1} << 60;
    for (int level = 0; level < 25; ++level) Answers(TosOPLevelUP{.type = VQPROPTYPE_LEVEL});
    EXPECT_EQ(props.ActorLevel, most);
  }

  // The first friend comes with the gifts of the first levels.
  constexpr int32_t shi = 103, firstGift = 1001, partner = 2, hell = 3007, pill = 25;
  Answers(TosOpBox{.id = firstGift});
  Answers(TosDaoLvJiHuo{.id = shi});
  ASSERT_EQ(player.chars.size(), 2u);
  const CharMainData& friendly = *player.chars[1].mainData;
  const auto evolveTo = [&](int32_t grade) {
    while (friendly.jinhuaLv < grade) {
      const int32_t before = friendly.jinhuaLv;
      visit->Give({{.id = pill, .count = 6000}, {.id = 30000 + shi, .count = 200}});
      Answers(TosDaoLvJinHua{.id = partner});
      ASSERT_EQ(friendly.jinhuaLv, before + 1);
    }
  };
  evolveTo(9);
  props.Coin += 10'000'000'000;
  Answers(TosDaoLvShengJi{.id = partner, .targetLv = 105});
  Answers(TosDaoLvStartZhuanSheng{.id = partner});
  for (const int32_t task : RebirthTasks(shi, 0, false))
    if (!isDone(task)) fulfil(tables.taskData[task]);
  Answers(TosDaoLvFinishZhuanSheng{});
  ASSERT_EQ(friendly.zhuanshengLv, 1);
  evolveTo(18);
  // The rarest thing that the partner needs for his ascension is the prize of a dungeon for one
  // player.
  for (const int32_t fight : tables.mapData[tables.fubendata[hell].mapid].combatPointIDs)
    Answers(
        TosNewSingleInstanceReward{.fubenid = hell, .combatPointNum = fight, .isSuccess = true});
  visit->Give({{.id = 1801, .count = 999},
               {.id = 1802, .count = 999},
               {.id = 1803, .count = 999},
               {.id = 1807, .count = 49},
               {.id = 1814, .count = 99},
               {.id = 111, .count = 9999},
               {.id = 416, .count = 29999}});
  Answers(TosDaoLvSpecialOP{.charIndex = partner, .type = 1});
  EXPECT_EQ(friendly.feiShengFlag, 1);
  for (const auto& [rebirth, realm] : {std::pair{1, 73}, {2, 91}, {3, 109}}) {
    props.JingjieLevel = realm;
    evolveTo(9 * (rebirth + 1));
    Answers(TosDaoLvStartZhuanSheng{.id = partner});
    for (const int32_t task : RebirthTasks(shi, rebirth))
      if (!isDone(task)) fulfil(tables.taskData[task]);
    Answers(TosDaoLvFinishZhuanSheng{});
    ASSERT_EQ(friendly.zhuanshengLv, rebirth + 1);
  }
}

}  // namespace
