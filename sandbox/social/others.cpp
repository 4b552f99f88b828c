#include "sandbox/social/others.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/taskrows.h"
#include "player/CharacterData.h"
#include "protocol/describe.h"
#include "protocol/fields.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/lineup.h"
#include "rules/titles.h"
#include "sandbox/combat/arena.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/newpieces.h"
#include "sandbox/newplayers.h"
#include "sandbox/sect/sects.h"
#include "sandbox/social/friends.h"
#include "sandbox/social/people.h"
#include "sandbox/stats.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;

MESSAGE(ChosenServer, OPT(1, number));

namespace {

// Returns the best treasure that a player can wear, or nullptr.
const MagicWeapon* BestTreasure(const CsvManager& tables, int32_t level, int32_t realm) {
  const MagicWeapon* best = nullptr;
  for (const auto [id, treasure] : tables.magicWeapon) {
    const bool mayWear = treasure->requiredLv <= level && treasure->requiredJingejieLv <= realm;
    if (mayWear && (!best || treasure->requiredLv > best->requiredLv)) best = treasure;
  }
  return best;
}

// Gives a computer-controlled player the best treasure that he can wear, with its two parts.
void WearTreasure(const CsvManager& tables, Player& player) {
  CharTotalData& hero = player.chars.at(0);
  const MagicWeapon* best = BestTreasure(tables, hero.mainData->lv, player.props->JingjieLevel);
  if (!best) return;
  int32_t place = VQEQUIPTYPE_MAGICWEAPON;
  // The random treasure stays the same after each restart, because the player's id is the seed.
  Dice dice(uint32_t(player.role->ActorID));
  for (const int32_t id : {best->id, best->magicPartid1, best->magicPartid2}) {
    MagicWeaponInfo piece = MakeTreasure(tables, player, id);
    Awaken(tables, dice, piece);
    EquipInCharData& worn = hero.equips.emplace_back();
    CopySame(piece, worn);
    worn.isDressed = true;
    worn.bindFlag = Binding::Bound;
    worn.playerName = player.props->ActorName;
    worn.pos = CmdEquipPosType(place++);
  }
}

// Returns the properties of a computer-controlled player. Most are invented to fit his level.
ActorProps PropsOf(const CsvManager& tables, const Person& person) {
  constexpr int32_t firstMap = 1001, lastOfMaps = 30;
  const XiayiData* rankBefore = tables.xiayiData.Find(person.chivalry - 1);
  return {.ActorName = person.name,
          .ActorLevel = person.level,
          .Coin = int64_t{person.level} * person.level * 4321,
          .Diamond = person.level * 37,
          .VipLevel = 1 + person.level / 15,
          .JingjieLevel = RealmUpTo(tables, person.level * 2 / 3),
          .SexIndex = person.sex,
          .MenpaiId = person.sect,
          .MenpaiJobIndex = person.job,
          .XiayiValue = rankBefore ? rankBefore->expMax : 0,  // the least for his rank
          .XiayiLv = person.chivalry,
          .MaxMapID = firstMap + std::min(person.level / 5, lastOfMaps),
          .NianLing = 16 + person.level};
}

// Creates a computer-controlled player.
Player MakePerson(GameServer& server, int32_t id, const Person& person) {
  constexpr int32_t levelForTreasure = 60;
  const CsvManager& tables = server.tables;
  Player player;
  player.lastItem = int64_t{id} << 32;  // real players' items have lower indexes
  player.role = RoleInfo{.ActorID = id, .UserID = id};
  player.props = PropsOf(tables, person);
  player.lastSeen = person.hoursAway ? int32_t(server.now()) - person.hoursAway * 3600 : 0;
  player.Of<TocUpdataShiZhuangData>().infos = {
      {.id = person.costume, .bActive = true, .bDress = true}};
  if (person.title)
    player.Of<TocUpdataChengHaoData>().infos = {
        {.id = person.title, .bActive = true, .bDress = true}};
  // Immortals gain more insight than heroes have levels. The table has a row for each level.
  const int32_t heroLevel = std::min(person.level, int32_t(tables.upGradeData.size()));
  player.chars.push_back(NewCharacter(tables, player, CharacterData::mainCharacter, heroLevel));
  if (person.level > levelForTreasure) WearTreasure(tables, player);
  for (const int32_t hero : person.partners)
    if (hero) player.chars.push_back(NewCharacter(tables, player, hero, heroLevel));
  player.props->Power = PowerOf(tables, StatsOf(tables, player, player.chars[0]));
  return player;
}

// Returns the costume or title that a player shows, or 0. `Owned` has all his costumes or titles.
template <class Owned>
int64_t Worn(const Player& player) {
  const std::vector<DressInfo>& owned = player.Of<Owned>().infos;
  const auto worn = std::ranges::find(owned, true, &DressInfo::bDress);
  return worn == owned.end() ? 0 : worn->id;
}

template <auto property>
int64_t Prop(const Player& player) {
  return (*player.props).*property;
}

// A value of a player, and the fields that have it in messages about him, in lower case. The names
// of these fields differ between messages, and some misspell "menpai" (a sect).
struct PlayerValue {
  std::array<std::string_view, 4> fields;
  int64_t (*get)(const Player& player);
};
constexpr PlayerValue playerValues[] = {
    {{"id", "actorid", "userid"}, [](auto& player) -> int64_t { return player.role->ActorID; }},
    {{"lv", "level", "maincharlv"},
     [](auto& player) -> int64_t { return player.chars.at(0).mainData->lv; }},
    {{"sex", "sexid", "sexindex", "headicon"}, Prop<&ActorProps::SexIndex>},
    {{"yuelilv"}, Prop<&ActorProps::ActorLevel>},
    {{"jingjielv", "jingjie"}, Prop<&ActorProps::JingjieLevel>},
    {{"jingjieexp", "jingjiexiuwei"}, Prop<&ActorProps::JingjieCurrentXiuwei>},
    {{"shizhuangid"}, Worn<TocUpdataShiZhuangData>},
    {{"chenghaoid"}, Worn<TocUpdataChengHaoData>},
    {{"menpaiid", "maenpaiid"}, Prop<&ActorProps::MenpaiId>},
    {{"menpaidiwei", "menpaijob", "maenpaijobid"}, Prop<&ActorProps::MenpaiJobIndex>},
    {{"menpaiweiwang"}, Prop<&ActorProps::MenpaiWeiwang>},
    {{"viplv", "viplevel"}, Prop<&ActorProps::VipLevel>},
    {{"xiayilv"}, Prop<&ActorProps::XiayiLv>},
    {{"xiayivalue"}, Prop<&ActorProps::XiayiValue>},
    {{"power"}, Prop<&ActorProps::Power>},
    {{"nianling"}, Prop<&ActorProps::NianLing>},
    {{"offlinetime"}, [](auto& player) -> int64_t { return player.lastSeen; }},
};

// Messages name the same value differently. Returns "name" for both "reqName" and "sendName".
std::string CommonName(std::string field) {
  std::ranges::transform(field, field.begin(), [](char c) { return char(std::tolower(c)); });
  for (const std::string_view whose : {"req", "send"})
    if (field.starts_with(whose)) field.erase(0, whose.size());
  return field;
}

void StoreName(const wire::Field& field, void* place, const std::string& name) {
  if (field.kind == wire::Field::String) *static_cast<std::string*>(place) = name;
  if (field.kind == wire::Field::MaybeText) *static_cast<MaybeText*>(place) = name;
}

void StoreNumber(const wire::Field& field, void* place, int64_t number) {
  if (field.kind == wire::Field::Int64) *static_cast<int64_t*>(place) = number;
  if (field.kind == wire::Field::Int32) *static_cast<int32_t*>(place) = int32_t(number);
}

// Returns the number by which a ranking sorts the players.
int64_t ValueIn(CmdRankType ranking, const Player& player) {
  if (ranking == VQRANKTYPE_POWER) return player.props->Power;
  if (ranking == VQRANKTYPE_LEVEL) return player.chars.at(0).mainData->lv;
  if (ranking == VQRANKTYPE_JINGJIE) return player.props->JingjieLevel;
  // In spite of its name, this ranking is about the farthest map that a player has reached.
  if (ranking == VQRANKTYPE_COIN) return player.props->MaxMapID;
  return ranking == VQRANKTYPE_DIAMOND ? player.props->Diamond : 0;
}

bool HasPlainSword(const CsvManager& tables, const Player& player) {
  return std::ranges::any_of(player.chars.at(0).equips, [&](const EquipInCharData& worn) {
    const Inventory* kind = tables.inventory.Find(worn.configID);
    return kind && kind->InventoryType == InventoryType::Equip &&
           kind->EquipType == EquipType::Weapon && kind->quality <= 1;
  });
}

}  // namespace

const std::vector<Player>& GameServer::Others() {
  if (!others.empty()) return others;
  int32_t id = firstPerson;
  for (const Person& person : People()) others.push_back(MakePerson(*this, id++, person));
  std::ranges::stable_sort(others, std::greater(),
                           [](const Player& other) { return other.props->Power; });
  return others;
}

const std::vector<Player>& GameServer::Strangers() {
  if (!strangers.empty()) return strangers;
  int32_t id = firstStranger;
  for (const Person& person : ::Strangers()) strangers.push_back(MakePerson(*this, id++, person));
  return strangers;
}

// Returns a computer-controlled player with the equipment and skills that he had at this level.
Player AsHeWas(GameServer& server, int32_t id, int32_t level) {
  const Player& now = server.PersonWith(id);
  if (now.chars.at(0).mainData->lv <= level) return now;
  Person then = id < firstStranger ? People().at(size_t(id - firstPerson))
                                   : ::Strangers().at(size_t(id - firstStranger));
  then.level = level;
  return MakePerson(server, id, then);
}

const Player& GameServer::PersonWith(int32_t actorID) {
  constexpr int32_t isGone = 1612, hasNoTime = 1681;
  if (IsDisciple(actorID)) throw Refusal{hasNoTime};
  if (actorID == friendWhoLeft) throw Refusal{isGone};
  if (IsRealPlayer(actorID)) {
    // Real players can't become friends or fight with each other. If nobody has this number,
    // WithPlayer says so.
    bool hasCharacter = false;  // he may have deleted it
    WithPlayer(actorID, [&](const Visit& his) { hasCharacter = bool{his.player.role}; });
    throw Refusal{hasCharacter ? hasNoTime : isGone};
  }
  return Find(
      actorID < firstStranger ? Others() : Strangers(),
      [](const Player& person) { return person.role->ActorID; }, actorID,
      QuorinProto::RET_MULTIPLEINSTANCE_CANNOTFINDPLAYER);
}

const Player& Visit::PlayerWith(int32_t actorID) const {
  return player.role && player.role->ActorID == actorID ? player : server.PersonWith(actorID);
}

std::string KeyOf(const GameServer& server, const Player& player) {
  // Computer-controlled players seem to be on the server of whoever has logged in last.
  const int32_t chosen = player.Of<ChosenServer>().number;
  return fmt::format("{}_{}", chosen ? chosen : server.number, player.role->ActorID);
}

const std::string& WordsOf(const Player& other, Dice& dice) {
  static const std::string nothing;
  const int32_t id = other.role->ActorID;
  const std::vector<Person>& people = id < firstStranger ? People() : Strangers();
  const size_t place = size_t(id - (id < firstStranger ? firstPerson : firstStranger));
  if (id < firstPerson || place >= people.size()) return nothing;
  const std::vector<std::string>& words = people[place].words;
  return words[size_t(dice.Draw(0, int(words.size())))];
}

// Returns the heroes who fight for the player, in the order of their places.
std::vector<int32_t> HeroesOf(const Player& player) {
  std::map<int32_t, int32_t> heroes;  // by their places
  for (const CharTotalData& character : player.chars)
    if (character.mainData->pos > 0) heroes[character.mainData->pos] = character.mainData->configID;
  std::vector<int32_t> ids;
  for (const auto& [place, hero] : heroes) ids.push_back(hero);
  return ids;
}

Player WithHeroes(Player player, const std::vector<int32_t>& heroes) {
  for (CharTotalData& character : player.chars) {
    const auto place = std::ranges::find(heroes, character.mainData->configID);
    character.mainData->pos = place == heroes.end() ? 0 : int32_t(place - heroes.begin()) + 1;
  }
  return player;
}

// Throws a Refusal unless these are one to three different heroes of the player.
void CheckHeroes(const Player& player, const std::vector<int32_t>& heroes) {
  const bool areDistinct = std::set(heroes.begin(), heroes.end()).size() == heroes.size();
  const auto idOf = [](const CharTotalData& character) { return character.mainData->configID; };
  const bool areHis = std::ranges::all_of(
      heroes, [&](int32_t hero) { return std::ranges::count(player.chars, hero, idOf) > 0; });
  if (heroes.empty() || std::ssize(heroes) > mostFighters || !areDistinct || !areHis)
    throw Refusal{QuorinProto::RET_OTHER5_YOUHAVENOTSETCHARS};
}

// Returns the total power of the player's three strongest characters who can fight now.
int64_t PowerOfParty(const CsvManager& tables, const Player& player) {
  std::vector<int64_t> powers;
  for (const CharTotalData& character : player.chars)
    if (Arena::ComesAlong(player, *character.mainData))
      powers.push_back(PowerOf(tables, StatsOf(tables, player, character)));
  std::ranges::sort(powers, std::greater());
  powers.resize(mostFighters);  // adds zeros if he has fewer
  return std::accumulate(powers.begin(), powers.end(), int64_t{0});
}

std::vector<const Player*> Listed(GameServer& server, size_t count,
                                  const std::function<bool(const Player&)>& belongs) {
  std::vector<const Player*> listed;
  for (const std::vector<Player>* people : {&server.Others(), &server.Strangers()})
    for (const Player& person : *people)
      if (listed.size() < count && belongs(person)) listed.push_back(&person);
  std::ranges::stable_sort(listed, std::greater(),
                           [](const Player* person) { return person->props->Power; });
  return listed;
}

// Fills all fields whose names stand for a value of the player, in a message of any type.
void Describe(const Player& player, const wire::Schema& schema, void* info) {
  for (const wire::Field& field : schema.fields) {
    if (field.list) continue;
    void* place = static_cast<char*>(info) + field.offset;
    const std::string name = CommonName(field.name);
    if (name == "name" || name == "actorname" || name == "playername")
      StoreName(field, place, player.props->ActorName);
    for (const PlayerValue& value : playerValues)
      if (std::ranges::count(value.fields, name) > 0) StoreNumber(field, place, value.get(player));
  }
}

namespace {

// Shows the player somebody else, with the characters who fight for him.
void ShowPlayer(Visit& visit, const TosViewOtherInfo& ask, TocViewOtherInfo& reply) {
  const auto show = [&](const Player& other) {
    ViewOtherInfo& info = reply.info.Make();
    info.mainInfo = About<ViewOtherMainInfo>(other);
    info.mainInfo->menpaidiwei = PostIn(visit.server, other);
    info.mainInfo->jinyanFlag = IsMuted(visit.player, ask.actorID);
    for (const CharTotalData& character : other.chars)
      if (character.mainData->pos > 0) info.battleChars.push_back(character);
  };
  visit.server.WithPlayerIfReal(ask.actorID, [&](Visit& his) { show(his.player); });
  if (!reply.info) show(visit.PlayerWith(ask.actorID));  // he isn't real, but computer-controlled
}

// The player fights a duel. Victories with a plain sword count toward a title.
void FightPlayer(Visit& visit, const TosPK& ask, TocPK& reply) {
  GameServer& server = visit.server;
  const Player& other = visit.PlayerWith(ask.targetID);
  if (&other == &visit.player) throw Refusal{QuorinProto::RET_FAIL};
  reply.fightInfos = server.Duel(visit.player, other);
  visit.Count(TaskManner::DouFaXTimes);
  if (reply.fightInfos->IsSuccess && HasPlainSword(server.tables, visit.player))
    CountToward(visit, Title::swordAndZither);
}

// Ranks the player among the computer-controlled ones. Those whose value is 0 are left out.
void ShowRanking(Visit& visit, const TosGetRankInfo& ask, TocGetRankInfo& reply) {
  std::vector<const Player*> ranked = {&visit.player};
  for (const Player& other : visit.server.Others()) ranked.push_back(&other);
  const auto value = [&](const Player* player) { return ValueIn(ask.type, *player); };
  std::ranges::stable_sort(ranked, std::greater(), value);
  for (const Player* player : ranked) {
    if (value(player) == 0) continue;
    reply.viewInfos.push_back(About<RankViewInfo>(*player));
    reply.rankDatas.push_back({.rankIndex = int32_t(reply.viewInfos.size()),
                               .actorID = player->role->ActorID,
                               .data = value(player)});
  }
}

}  // namespace

// Registers the handlers of requests about other players, such as duels and rankings.
void AnswerOthers(GameServer& server) {
  for (const Person& person : People()) server.names.insert(person.name);
  server.On(ShowPlayer);
  server.On(VQCommonFightFail_MenPaiDaBi, FightPlayer);
  server.On(ShowRanking);
}
