#include <algorithm>
#include <limits>

#include "battle/CombatManager.h"
#include "battle/sides.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "player/CharacterData.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "rules/adventure.h"
#include "rules/goods.h"
#include "rules/moonpalace.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/combat/abilities.h"
#include "sandbox/combat/arena.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/drops.h"
#include "sandbox/festivals/festivals.h"
#include "sandbox/map/castles.h"
#include "sandbox/offers/packs.h"
#include "sandbox/pairs.h"
#include "sandbox/palace/palace.h"
#include "sandbox/partners/partners.h"
#include "sandbox/skills/skills.h"
#include "sandbox/social/others.h"
#include "sandbox/stats.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

Shared<CharacterData> Fighter(const CsvManager& tables, const Player& player,
                              const CharTotalData& character) {
  const CharMainData& main = *character.mainData;
  const CharacterLocalInfo& hero = tables.characterLocalInfo[main.configID];
  auto fighter = std::make_shared<CharacterData>();
  fighter->id = main.configID;
  fighter->index = main.id;
  fighter->lv = main.lv;
  fighter->jinhuaLv = main.jinhuaLv;
  fighter->zhuanshengLv = main.zhuanshengLv;
  fighter->suodingIDArray = main.suodingArray;
  fighter->job = hero.job;
  fighter->name = hero.name;
  fighter->battleProperty = StatsOf(tables, player, character);
  std::vector<CharLearnedSkillData> skills = character.skills;
  if (main.configID == CharacterData::mainCharacter)
    for (const int32_t id : SkillsOfBodies(player))
      skills.push_back(
          {.pos = CharacterData::equipSkillMax + int32_t(skills.size()), .skillID = id});
  for (const CharLearnedSkillData& skill : skills) {
    const Skill* row = tables.skillData.Find(skill.skillID);
    if (!row) continue;
    auto learned = std::make_shared<SkillPosTypeData>();
    learned->SetServerInfo(row->skillPosTypeId, skill);
    fighter->learnedSkillList[row->skillPosTypeId] = learned;
    if (skill.pos >= 0) fighter->posSkillItemDic[skill.pos] = learned;
  }
  fighter->abilityList = AbilitiesOf(tables, player, character);
  return fighter;
}

namespace {

// These functions convert the results of the fight simulator to the form of messages.
GameServerMessage::CharData ToMessage(const ::CharData& unit) {
  return {.id = unit.id,
          .level = unit.level,
          .name = unit.name,
          .hpMax = unit.hpMax,
          .magicMax = unit.magicMax,
          .isPlayer = !unit.IsMonster(),
          .hp = unit.hp,
          .magic = unit.magic,
          .shizhuangID = -1,  // the costume that the player wears now
          .xianyuan = int32_t(unit.xianyuan),
          .xianyuanMax = int32_t(unit.xianyuanMax)};
}

GameServerMessage::RoundInfo ToMessage(const ::RoundInfo& step) {
  return {.damageType = CmdCombatReultType(step.damageType),
          .roundNum = step.roundNum,
          .actionID = step.actionID,
          .skill = step.skill,
          .sPos = step.sPos,
          .szhongduHp = int32_t(step.szhongduHp),
          .szhongduMp = int32_t(step.szhongduMp),
          .sRelifeHpValue = int32_t(step.sRelifeHpValue),
          .sRelifeMPValue = int32_t(step.sRelifeMPValue),
          .dPos = step.dPos,
          .dFantanValue = int32_t(step.dFantanValue),
          .dRelifeHpValue = int32_t(step.dRelifeHpValue),
          .dRelifeMPValue = int32_t(step.dRelifeMPValue),
          .dHPdamged = step.dHPdamged,
          .dMPdamged = int32_t(step.dMPdamged),
          .sHp = step.sHp,
          .sMp = int32_t(step.sMp),
          .dHp = step.dHp,
          .dMp = int32_t(step.dMp),
          .dzhongduHp = int32_t(step.dzhongduHp),
          .dzhongduMp = int32_t(step.dzhongduMp),
          .sXp = int32_t(step.sXp),
          .dXp = int32_t(step.dXp),
          .bChuShou = step.bChuShou,
          .sbuffs = step.sBuffs,
          .dbuffs = step.dBuffs,
          .dXPdamged = int32_t(step.dXPdamged)};
}

std::vector<GameServerMessage::RoundSingleCharInfo> ToMessage(
    const std::vector<::RoundSingleCharInfo>& units) {
  std::vector<GameServerMessage::RoundSingleCharInfo> told;
  for (const ::RoundSingleCharInfo& unit : units)
    told.push_back({.pos = unit.pos,
                    .zhongduHp = int32_t(unit.zhongduHp),
                    .zhongduMp = int32_t(unit.zhongduMp),
                    .relifeHpValue = int32_t(unit.relifeHpValue),
                    .relifeMPValue = int32_t(unit.relifeMPValue),
                    .dbuffs = unit.buffs});
  return told;
}

TocFight ToMessage(const CombatInfo& record) {
  TocFight fight{
      .MapID = record.MapID, .IsSuccess = record.IsSuccess, .combatpointID = record.combatPointID};
  for (const auto& unit : record.selfIDs) fight.selfIDs.push_back(ToMessage(*unit));
  for (const auto& unit : record.targetIDs) fight.targetIDs.push_back(ToMessage(*unit));
  for (const ::RoundInfo& step : record.infos) fight.infos.push_back(ToMessage(step));
  for (const ::RoundAllCharInfo& round : record.roundAllCharInfos)
    fight.roundAllCharInfos.push_back({.roundnum = round.roundnum,
                                       .roundStartdataInfos = ToMessage(round.roundStartdataInfos),
                                       .roundEnddataInfos = ToMessage(round.roundEnddataInfos)});
  if (!fight.infos.empty()) fight.RoundCount = fight.infos.back().roundNum;
  fight.curDmg = Arena::HarmIn(fight);
  return fight;
}

// The last fight that the player has won on a map, if he hasn't claimed the reward yet.
struct Victory : wire::Message {
  int32_t combatPoint{};
  bool takesAttempt{};  // one of the day's fights against bosses
  static const wire::Schema schema;
};
MESSAGE(Victory, OPT(1, combatPoint), OPT(2, takesAttempt));

// How many sparring fights (against people on the map) the player has won today.
struct Sparring : wire::Message {
  int32_t bouts{};
  static const wire::Schema schema;
};
MESSAGE(Sparring, OPT(1, bouts));

// Returns the index of the equipment in the bag that is sold to make room for loot of this quality:
// the worst piece below it, or 0. What is locked, sealed, improved or can't be smelted is spared.
int64_t PieceToSellFor(const Visit& visit, int32_t qualityOfLoot) {
  int64_t indexOfWorst = 0;
  std::pair<int32_t, int32_t> lowestWorth(qualityOfLoot, 0);  // a quality and a level
  for (const EquipInfo& piece : visit.player.bags->Equips) {
    const Inventory& kind = visit.server.tables.inventory[piece.configID];
    const std::pair<int32_t, int32_t> worth(kind.quality, kind.lv);
    const bool isValuable = !IsPlain(piece) || kind.noRongLian;
    if (isValuable || worth >= lowestWorth) continue;
    lowestWorth = worth;
    indexOfWorst = piece.index;
  }
  return indexOfWorst;
}

template <class Reward>
void AddSale(Visit& visit, const Inventory& sold, int32_t count, Reward& reward) {
  reward.sellItems.push_back({.id = sold.id, .count = count});
  reward.sellMoney += PaidFor(visit, sold, count);
}

// Makes room in a full bag for equipment that the player has found: sells a worse piece. Returns
// false if there is none. The player keeps the gems and stones in it, which are added to `gems`.
template <class Reward>
bool SellWorse(Visit& visit, const Inventory& found, Reward& reward, std::vector<ItemInfo>& gems) {
  int64_t worse = PieceToSellFor(visit, found.quality);
  if (!worse) worse = OutgrownPiece(visit, found.lv);
  if (!worse) return false;
  const EquipInfo piece = Find(visit.player.bags->Equips, &EquipInfo::index, worse);
  std::ranges::move(ToItems(StonesIn(visit.server.tables, piece)), std::back_inserter(gems));
  AddSale(visit, visit.TakeFrom(worse), /*count=*/1, reward);
  return true;
}

// Returns whether the player has chosen to sell all equipment of this quality that he finds.
bool IsUnwanted(const Player& player, int32_t quality) {
  const auto& settings = player.Of<TocEquipSellSet>().setInfos;
  const auto setting = std::ranges::find(settings, quality, &EquipSellSetData::quality);
  return setting != settings.end() && setting->bAuto;
}

// Gives the player the items of a reward. Equipment that he doesn't keep is sold at once.
template <class Reward>
void GiveOrSellItems(Visit& visit, Reward& reward) {
  // The player can always take off what he wears, so the bag can contain more than it has room for.
  int32_t room =
      std::max(visit.player.props->InventoryNumMax - int32_t(visit.player.bags->Equips.size()), 0);
  std::vector<ItemInfo> kept, gemsOfSold;
  for (const ItemInfo& item : reward.itemRewards) {
    const Inventory* kind = visit.server.tables.inventory.Find(item.id);
    if (!kind || kind->InventoryType != InventoryType::Equip) {
      kept.push_back(item);
      continue;
    }
    const bool isWanted = !IsUnwanted(visit.player, kind->quality);
    // If the bag is too full, sells worse pieces from it. The player gets the gems in them back.
    while (isWanted && room < item.count && SellWorse(visit, *kind, reward, gemsOfSold)) ++room;
    const int32_t keeps = isWanted ? std::min(room, item.count) : 0;
    room -= keeps;
    if (keeps > 0) kept.push_back({.id = item.id, .count = keeps});
    if (keeps < item.count) AddSale(visit, *kind, item.count - keeps, reward);
  }
  if (reward.sellMoney) visit.Gain(VQPROPTYPE_MONEY, reward.sellMoney);
  visit.Give(kept);
  visit.Give(gemsOfSold, /*areBound=*/true);
  std::ranges::move(gemsOfSold, std::back_inserter(reward.itemRewards));
}

// What the party has won in one fight or more.
struct Haul {
  ActorProps props{.propTypes = {VQPROPTYPE_EXP, VQPROPTYPE_MONEY, VQPROPTYPE_XIUWEI}};
  int64_t heroExp = 0;
  std::map<int32_t, int32_t> items;  // ids and counts
  int32_t victories = 0;
};

void GiveExperienceAndCoins(Visit& visit, const Haul& haul) {
  ActorProps& props = *visit.player.props;
  CharTotalData& hero = visit.MainCharacter();
  props.Exp += haul.props.Exp;
  props.Coin += haul.props.Coin;
  props.JingjieCurrentXiuwei += haul.props.JingjieCurrentXiuwei;
  props.TodayDaguaiNum += haul.props.TodayDaguaiNum;
  hero.mainData->exp += haul.heroExp;
  visit.PushProps({VQPROPTYPE_EXP, VQPROPTYPE_MONEY, VQPROPTYPE_XIUWEI, VQPROPTYPE_TODAYDAGUAINUM});
  visit.LevelUpAndPush(hero);
}

// Returns the extra cultivation points for each victory, from titles and spirit root (linggen).
int32_t AddedCultivation(const Visit& visit) {
  const LingGenData* root = RootOf(visit.server.tables, visit.player);
  return (root ? root->addXiuWei : 0) + GainsOf(visit.player).xiuwei;
}

constexpr int32_t thousandthsPerPercent = 10;

// Updates the player's lasting bonuses, which his details window shows.
void TellLastingGains(Visit& visit) {
  const auto update = [&visit](int32_t type, int32_t value) {
    if (visit.ValueOf(type) != value) visit.SetValue(type, value);  // also sends it to the client
  };
  const TitleGains titles = GainsOf(visit.player);
  update(Paired::expTotalUp, thousandthsPerPercent * titles.exp);
  update(Paired::coinTotalUp, thousandthsPerPercent * titles.coins);
  update(Paired::xiuweiAdd, AddedCultivation(visit));       // in points
  update(Paired::dazuoProUp, PracticeBonus(visit.player));  // in percent
}

// Tells the client by how much the rewards for fights are increased at present, in thousandths. New
// characters get double rewards. Only the bonus on drops from the fair's snowman isn't doubled.
void TellPresentGains(Visit& visit) {
  constexpr int32_t usual = 1000;
  const DoubleGain times = DoubleGainOf(visit);
  const int32_t moreExp = thousandthsPerPercent * SnowmanBonus(visit.server, ExperienceSnowman);
  const int32_t moreDrops = thousandthsPerPercent * SnowmanBonus(visit.server, DropSnowman);
  ActorProps& props = *visit.player.props;
  const auto update = [&visit](int32_t& increase, int32_t rate, CmdPropType type) {
    if (increase == rate - usual) return;
    increase = rate - usual;
    visit.PushProps({type});
  };
  update(props.ServerExpRate, times.exp * (usual + moreExp), VQPROPTYPE_SERVEREXPRATE);
  update(props.ServerCoinRate, times.others * usual, VQPROPTYPE_SERVERCOINRATE);
  update(props.ServerEquipRate, times.others * usual + moreDrops, VQPROPTYPE_SERVEREQUIPRATE);
}

// Returns the random items for a victory. Luck and other bonuses can bring a second portion.
std::vector<ItemInfo> Spoils(const Visit& visit, const CombatPoint& point) {
  GameServer& server = visit.server;
  const int32_t percent = SnowmanBonus(server, DropSnowman) + SpoilsBonus(visit, point.id) +
                          GainsOf(visit.player).spoils;
  const int32_t bonusOfLuck = thousandthsPerPercent * visit.ValueOf(greatestLuck) / luckPerPercent;
  const int32_t thousandths = thousandthsPerPercent * percent + bonusOfLuck;
  std::vector<ItemInfo> spoils = Draw(server.tables, server.dice, point.dropID);
  if (thousandths > 0 && server.dice.CheckRate(thousandths, 1000))
    std::ranges::move(Draw(server.tables, server.dice, point.dropID), std::back_inserter(spoils));
  return spoils;
}

void AddMoonShards(GameServer& server, int32_t victories, std::vector<ItemInfo>& finds) {
  if (!server.IsOn(moonPalace)) return;
  int32_t shards = 0;
  for (; victories > 0; --victories) shards += server.dice.CheckRate(1, 10);
  if (shards) finds.push_back({.id = Goods::moonShard, .count = shards});
}

// Returns whether the player has reached this fight's map, so that clients can't cheat.
bool IsWithinReach(const CsvManager& tables, const Player& player, int32_t combatPoint) {
  // MaxMapID doesn't count places of the world map. They have `guajiInfo` if he has been there.
  const auto hasBeenAt = [&](const MapData& map) {
    return map.type == MapType::WoldPoints && DetailsOf(tables, player, map.castleID).guajiInfo;
  };
  for (const auto [id, map] : tables.mapData)
    if (std::ranges::count(map->combatPointIDs, combatPoint) &&
        (id <= player.props->MaxMapID || id == player.props->MapID || hasBeenAt(*map)))
      return true;
  return false;
}

}  // namespace

bool Arena::ComesAlong(const Player& player, const CharMainData& character) {
  return character.id == 1 || character.feiShengFlag == 1 || !IsInImmortalWorld(player);
}

// Returns the characters who fight for the player, in the order of his line-up.
std::vector<Shared<CharacterData>> Arena::PartyOf(const CsvManager& tables, const Player& player) {
  std::vector<Shared<CharacterData>> party;
  for (const int32_t hero : LineUp(player))
    for (const CharTotalData& character : player.chars)
      if (character.mainData->configID == hero && ComesAlong(player, *character.mainData))
        party.push_back(Fighter(tables, player, character));
  return party;
}

// Prepares a fight of the player's party. The caller must set the opponents.
::Fight Arena::Of(GameServer& server, const Player& player) {
  const ActorProps& props = *player.props;
  return {.tables = server.tables,
          .dice = server.dice,
          .player = {.name = props.ActorName,
                     .level = player.chars.at(0).mainData->lv,
                     .jingjieLevel = props.JingjieLevel,
                     .jingjieCurrentXiuwei = props.JingjieCurrentXiuwei,
                     .nianling = props.NianLing,
                     .mapID = props.MapID,
                     .addHuihe = props.AddHuihe,
                     .eyunFlag = HasBadLuck(player)},
          .party = PartyOf(server.tables, player),
          .mapID = props.MapID};
}

// Gives the main character among the fighters this player's name and looks.
void Arena::Portray(std::span<GameServerMessage::CharData> fighters, const Player& player) {
  const auto seen = About<GameServerMessage::CharData>(player);
  for (GameServerMessage::CharData& fighter : fighters) {
    if (fighter.id != CharacterData::mainCharacter) continue;
    fighter.name = seen.name;
    fighter.shizhuangID = seen.shizhuangID;
    fighter.sex = seen.sex;
  }
}

// Updates an opponent's hit points. Returns how many he has lost, or 0 for the player's own party.
static float LossOfOpponent(std::array<float, fightersOfSide>& opponents, int32_t pos, float left) {
  if (IsOwnSide(pos)) return 0;
  const float before = std::exchange(opponents.at(size_t(pos - firstOpponent)), left);
  return std::max(before - left, 0.f);
}

// Returns all damage that the opponents have taken, even if it was healed.
int64_t Arena::HarmIn(const TocFight& fight) {
  std::array<float, fightersOfSide> opponents{};  // their hit points after each step
  for (size_t i = 0; i < std::min(opponents.size(), fight.targetIDs.size()); ++i)
    opponents[i] = fight.targetIDs[i].hp;
  double harm = 0;
  for (const auto& step : fight.infos) {
    // A fighter (s) acts on another one (d). Poison or reflected damage can hurt the first, too.
    harm += LossOfOpponent(opponents, step.sPos, step.sHp);
    const float lost = LossOfOpponent(opponents, step.dPos, step.dHp);
    // A blow counts in full, even if the opponent has healed a part of it in the same step.
    const bool isBlow = IsOwnSide(step.sPos) && !IsOwnSide(step.dPos);
    harm += isBlow ? std::max(lost, step.dHPdamged) : lost;
  }
  return std::llround(harm);
}

// Simulates a fight. `before` can change the fighters, and `after` (if any) sees them in the end.
TocFight Arena::Run(const ::Fight& fight, const Look& before, const Look& after) {
  CombatManager arena;
  arena.Prepare(fight);
  before(arena.characterManager);
  // `before` may have changed hit points, so copies them into the record (`combatInfo`) again.
  const auto tell = [](const Units& side, const std::vector<Shared<::CharData>>& units) {
    for (size_t i = 0; i < units.size(); ++i) units[i]->hp = side[i]->battleProperty._hp;
  };
  tell(arena.characterManager.playerCharacterDic, arena.combatInfo->selfIDs);
  tell(arena.characterManager.enemyCharacterDic, arena.combatInfo->targetIDs);
  arena.StartAttack();
  if (after) after(arena.characterManager);
  return ToMessage(*arena.combatInfo);
}

TocFight GameServer::Fight(const Player& player, const CombatPoint& point, float bossHp) {
  ::Fight fight = Arena::Of(*this, player);
  fight.combatPoint = &point;
  fight.bossHp = bossHp;
  return ToMessage(*CombatManager().Run(fight));
}

// Simulates a fight between two players. The result says whether `player` has won.
TocFight GameServer::Duel(const Player& player, const Player& rival) {
  ::Fight fight = Arena::Of(*this, player);
  fight.combatManner = CombatManner::Pk;
  fight.rivals = Arena::PartyOf(tables, rival);
  TocFight record = ToMessage(*CombatManager().Run(fight));
  Arena::Portray(record.selfIDs, player);
  Arena::Portray(record.targetIDs, rival);
  return record;
}

namespace {

// Adds the gains of a victory to `haul`, except for items.
void AddVictory(const Visit& visit, const CombatPoint& point, Haul& haul) {
  ++haul.victories;
  haul.heroExp += point.exp;
  haul.props.Exp += point.xiuwei;  // despite their names, both are the player's insight (yueli)
  haul.props.Coin += point.coin;
  haul.props.JingjieCurrentXiuwei += point.realXiuwei + AddedCultivation(visit);
  const auto isMonster = [](int32_t id) { return id > 0; };  // 0 stands for an empty place
  haul.props.TodayDaguaiNum += int32_t(std::ranges::count_if(point.monsteridArray, isMonster));
}

// Adds the player's bonuses to what his party has won. For new characters, most of it is doubled.
void AddBonuses(Visit& visit, const DoubleGain& gain, Haul& haul) {
  const TitleGains titles = GainsOf(visit.player);
  const int32_t moreExp = SnowmanBonus(visit.server, ExperienceSnowman) + titles.exp;
  haul.heroExp = haul.heroExp * gain.exp * (100 + moreExp) / 100;
  haul.props.Coin = haul.props.Coin * gain.others * (100 + titles.coins) / 100;
  // Cultivation isn't doubled. Instead, each victory brings two more points.
  if (gain.others > 1) haul.props.JingjieCurrentXiuwei += 2 * haul.victories;
  for (auto& [id, count] : haul.items) count *= gain.others;
}

constexpr int32_t samples = 3;

// Simulates a few fights at each place of the map. Returns how many of them the party wins.
std::map<int32_t, int32_t> WinsOfSamples(GameServer& server, const Player& player,
                                         const MapData& map) {
  std::map<int32_t, int32_t> wins;
  for (const int32_t place : map.combatPointIDs)
    for (int32_t i = 0; i < samples; ++i)
      wins[place] += server.Fight(player, server.tables.combatPoint[place]).IsSuccess;
  return wins;
}

// Lets the party fight this often on the map. To save time, a few samples tell how often it wins.
Haul FightOften(Visit& visit, const MapData& map, int32_t fights) {
  GameServer& server = visit.server;
  std::map<int32_t, int32_t> wins = WinsOfSamples(server, visit.player, map);
  Haul haul;
  for (int32_t i = 0; i < fights; ++i) {
    const CombatPoint& point =
        server.tables.combatPoint[server.dice.RandomFromWeight(map.combatPointIDs, map.weightArr)];
    const bool hasWon = server.dice.Draw(0, samples) < wins[point.id];
    if (!hasWon) continue;
    AddVictory(visit, point, haul);
    if (i % 5 == 0)  // only each fifth fight can bring items
      for (const ItemInfo& item : Spoils(visit, point)) haul.items[item.id] += item.count;
  }
  return haul;
}

}  // namespace

// Rewards the player for winning this fight. Returns what he has gained, not his new totals.
TocFightReward GameServer::RewardVictory(Visit& visit, const CombatPoint& point) {
  const DoubleGain gain = DoubleGainOf(visit);  // for experience (exp) and everything else (others)
  Haul haul;
  AddVictory(visit, point, haul);
  AddBonuses(visit, gain, haul);
  // The message has only 32 bits for experience, so no victory can bring more than that.
  haul.heroExp = std::min<int64_t>(haul.heroExp, std::numeric_limits<int32_t>::max());
  TocFightReward reward{.MapID = visit.player.props->MapID,
                        .IsSuccess = true,
                        .itemRewards = Spoils(visit, point),
                        .props = haul.props,
                        .combatpointID = point.id,
                        .charExp1 = int32_t(haul.heroExp)};
  if (gain.others > 1)  // for some days, new characters get two portions
    std::ranges::move(Draw(tables, dice, point.dropID), std::back_inserter(reward.itemRewards));
  AddMoonShards(*this, haul.victories, reward.itemRewards);
  GiveExperienceAndCoins(visit, haul);
  GiveOrSellItems(visit, reward);
  for (const auto& callback : victoryCallbacks) callback(visit, point);
  return reward;
}

// Gives the player what his party wins in automatic fights, for example while he is offline.
TocLeaveReward GameServer::FightAutomatically(Visit& visit, int seconds) {
  const int32_t fights = seconds / 40;  // each takes 40 seconds
  const MapData& map = tables.mapData[visit.player.props->MapID];
  Haul haul = FightOften(visit, map, fights);
  Explore(visit, haul.victories);
  CountToward(visit, Title::veteran, haul.victories);
  GrowTreasures(visit, TreasureGrowth(fights), /*isSeen=*/false);
  // Bonuses can double items, but not moon shards, which are therefore added afterwards.
  AddBonuses(visit, DoubleGainOf(visit), haul);
  TocLeaveReward report{.mapID = map.mapID, .times = fights, .seconds = seconds};
  report.props = haul.props;
  report.props->Exp = haul.heroExp;  // in this message, the field is the hero's experience
  report.itemRewards = ToItems(haul.items);
  AddMoonShards(*this, haul.victories, report.itemRewards);
  GiveExperienceAndCoins(visit, haul);
  GiveOrSellItems(visit, report);
  visit.Count(TaskManner::KillMonsterNumContainSaoDang, haul.props.TodayDaguaiNum);  // monsters
  return report;
}

namespace {

// Uses a book that gives the player a permanent advantage in fights, such as more rounds.
void Study(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  struct Art {
    int32_t ActorProps::*level;
    int32_t last;
    CmdPropType told;
  };
  constexpr Art arts[] = {{&ActorProps::TiaozhanTequan, 1, VQPROPTYPE_TIAOZHANTEQUAN},
                          {&ActorProps::Bosstequan, 1, VQPROPTYPE_BOSSTEQUAN},
                          {&ActorProps::AddHuihe, 10, VQPROPTYPE_ADDHUIHE},
                          {&ActorProps::AddSpeed, 1, VQPROPTYPE_ADDSPEED},
                          {&ActorProps::KuaisuTiaozhanTequan, 1, VQPROPTYPE_KUAISUTIAOZHANTEQUAN}};
  // The first number of the item says which of the arts it teaches, from 1.
  const size_t which = size_t(visit.server.tables.inventory[ask.configID].values.at(0)) - 1;
  if (which >= std::size(arts)) throw Refusal{RET_FAIL};
  const Art& art = arts[which];
  int32_t& level = (*visit.player.props).*art.level;
  const int32_t books = std::min(ask.count, art.last - level);
  if (books < 1) throw Refusal{RET_SKILL_SKILLMAXLIMIT};
  visit.Take(ask.configID, books);
  level += books;
  visit.PushProps({art.told});
}

// Rewards a fight that the client has run. The server can only check that the player can be there.
void PayAdventure(Visit& visit, const TosNewFightReward& ask, TocNewFightReward& reply) {
  GameServer& server = visit.server;
  const CombatPoint* point = server.tables.combatPoint.Find(ask.combatPoint);
  if (!point || !IsWithinReach(server.tables, visit.player, point->id))
    throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  reply.reward = server.RewardVictory(visit, *point);
}

// Gives the player immediately what his party would win in two hours of fights.
void FightAtOnce(Visit& visit, const TosQuickFight&, TocQuickFight& reply) {
  ActorProps& props = *visit.player.props;
  const VipData* vip = visit.server.tables.vipData.Find(props.VipLevel);
  const int32_t used = props.SaodangBuyTimes;
  if (!vip || used >= vip->saodangTimes) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, QuickFightPrice(used));
  ++props.SaodangBuyTimes;
  visit.PushProps({VQPROPTYPE_SAODANGBUYTIMES});
  visit.Count(TaskManner::Saodang);
  // TocLeaveReward and TocQuickFight have the same fields, so one can be decoded as the other.
  reply = Decode<TocQuickFight>(Encode(visit.server.FightAutomatically(visit, quickFightSeconds)));
}

// Runs a fight. The player claims the reward later, after watching it.
TocFight FightAt(Visit& visit, int32_t combatPoint) {
  const CombatPoint* point = visit.server.tables.combatPoint.Find(combatPoint);
  if (!point) throw Refusal{RET_FAIL};
  TocFight fight = visit.server.Fight(visit.player, *point);
  visit.player.Of<Victory>() = {.combatPoint = fight.IsSuccess ? point->id : 0};
  return fight;
}

// Returns the id of the first fight on this map, a row of the table combatPoint.
int32_t FirstFightOn(const GameServer& server, int32_t mapID) {
  const MapData* map = server.tables.mapData.Find(mapID);
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_FAIL};
  return map->combatPointIDs[0];
}

void FightOnMap(Visit& visit, const TosFight& ask, TocFight& reply) {
  reply = FightAt(visit, FirstFightOn(visit.server, ask.MapID));
}

// Runs a fight for a task. The reward comes from the task, not from the fight.
void FightBeasts(Visit& visit, const TosFightYeWaiMonster& ask, TocFightYeWaiMonster& reply) {
  const int32_t fight = FirstFightOn(visit.server, ask.mapid);
  reply.fightInfos = visit.server.Fight(visit.player, visit.server.tables.combatPoint[fight]);
  if (reply.fightInfos->IsSuccess) visit.Count(TaskManner::AtkServerMonster, 1, ask.mapid);
}

// The player fights against the boss of his present map. At places on the world map, this takes one
// of the day's attempts: at once if he loses, and with the reward if he wins.
void FightBossOfMap(Visit& visit, const TosFightBoss&, TocFightBoss&) {
  const MapData* map = visit.server.tables.mapData.Find(visit.player.props->MapID);
  if (!map) throw Refusal{RET_FAIL};
  const bool takesAttempt = CheckChallenge(visit);  // refuses if he has no attempts left
  const TocFight fight = FightAt(visit, map->combatPointBossID);
  if (takesAttempt && fight.IsSuccess) visit.player.Of<Victory>().takesAttempt = true;
  if (takesAttempt && !fight.IsSuccess) SpendChallenge(visit);
  visit.Push(fight);
}

// Returns the sparring fight on this map, a friendly fight against a resident.
const CombatPoint& SparringAt(const GameServer& server, int32_t mapID) {
  const int32_t fight = FirstFightOn(server, mapID);
  if (server.tables.mapData[mapID].type != MapType::SelfBoss) throw Refusal{RET_FAIL};
  return server.tables.combatPoint[fight];
}

void Spar(Visit& visit, const TosFightNpc& ask, TocFightNpc& reply) {
  reply.fightInfo = visit.server.Fight(visit.player, SparringAt(visit.server, ask.mapID));
}

void PaySparring(Visit& visit, const TosNpcFightReward& ask, TocNpcFightReward& reply) {
  CombatPoint bout = SparringAt(visit.server, ask.mapID);
  if (++visit.player.Of<Sparring>().bouts > 5)  // further ones today only bring a fifth
    for (int32_t* gain : {&bout.exp, &bout.coin, &bout.xiuwei, &bout.realXiuwei}) *gain /= 5;
  reply.reward = visit.server.RewardVictory(visit, bout);
}

// The player can enter the next map after he has defeated the boss of the farthest one so far.
void OpenNextMap(Visit& visit, int32_t wonFight) {
  ActorProps& props = *visit.player.props;
  const auto& maps = visit.server.tables.mapData;
  const bool isFarthest = props.MapID == props.MaxMapID;
  const bool isBoss = wonFight == maps[props.MapID].combatPointBossID;
  if (!isFarthest || !isBoss || !maps.Find(props.MapID + 1)) return;
  ++props.MaxMapID;
  visit.PushProps({VQPROPTYPE_MAXMAPID});
}

// Gives the player the reward for the last fight that he has won on a map.
void PayVictory(Visit& visit, const TosFightReward&, TocFightReward& reply) {
  const Victory victory = std::exchange(visit.player.Of<Victory>(), {});
  const int32_t won = victory.combatPoint;
  if (!won) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  if (victory.takesAttempt) SpendChallenge(visit);
  reply = visit.server.RewardVictory(visit, visit.server.tables.combatPoint[won]);
  OpenNextMap(visit, won);
}

// Sends the client the player's bonuses and today's counters, at login and when a new day begins.
void TellGainsAndCounters(Visit& visit) {
  TellLastingGains(visit);
  TellPresentGains(visit);
  // TellPresentGains only sends rates that have changed, but after login the client knows none.
  visit.PushProps({VQPROPTYPE_SERVEREXPRATE, VQPROPTYPE_SERVERCOINRATE, VQPROPTYPE_SERVEREQUIPRATE,
                   VQPROPTYPE_SAODANGBUYTIMES, VQPROPTYPE_TODAYDAGUAINUM});
}

}  // namespace

// Registers all that the server does about fights on maps.
void AnswerFights(GameServer& server) {
  constexpr int32_t firstFightBook = 534, lastFightBook = 538;
  for (int32_t book = firstFightBook; book <= lastFightBook; ++book)
    server.On(&TosUsePackageItem::configID, book, Study);
  server.AtLogin(TellGainsAndCounters);
  server.AfterAnswers(TellLastingGains);
  server.AfterAnswers(TellPresentGains);
  server.AtNewDay([](Player& player) {
    player.props->SaodangBuyTimes = player.props->TodayDaguaiNum = 0;
    player.Of<Sparring>() = {};
  });

  // If one of these functions refuses, the first argument tells the client what won't happen.
  server.On(VQCommonFightFail_NormalMapReward, PayAdventure);
  server.On(FightAtOnce);
  server.On(VQCommonFightFail_NormalMap, FightOnMap);
  server.On(VQCommonFightFail_NormalMap, FightBossOfMap);
  server.On(VQCommonFightFail_NormalMap, FightBeasts);
  server.On(VQCommonFightFail_NormalMap, Spar);
  server.On(VQCommonFightFail_NormalMapReward, PaySparring);
  server.On(VQCommonFightFail_NormalMapReward, PayVictory);
}
