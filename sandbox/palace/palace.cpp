#include "sandbox/palace/palace.h"

#include "config/csvmanager.h"
#include "protocol/contest.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/patrol.h"
#include "rules/realms.h"
#include "sandbox/palace/grounds.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t mansionVisitsADay = 5;
constexpr int32_t founded = 1;  // the yindaoFlag of a palace that exists

void TellAll(Visit& visit) {
  TellChange(visit, PalacePart::All, PalaceOf(visit.player));
}

bool HasName(const Player& player) {
  const std::string& name = PalaceOf(player).name;
  return !name.empty() && name != namelessPalace;
}

struct Site {
  int32_t building;
  std::pair<int32_t, int32_t> cell;
  int32_t upgrades;
};

// Returns the buildings that every palace has, and those on these sites, if the table has them.
std::vector<BuildingInfo> BuildOn(const CsvManager& tables, const std::vector<Site>& sites) {
  std::vector<BuildingInfo> built;
  for (const int32_t id : Building::fixed)
    if (tables.jianzaodata.Find(id)) built.push_back({.cfgID = id});
  for (const auto& [id, cell, upgrades] : sites)
    if (tables.jianzaodata.Find(id + upgrades))  // each upgrade has the next id
      built.push_back({.cfgID = id, .addLv = upgrades, .posX = cell.first, .posY = cell.second});
  return built;
}

constexpr int32_t firstBeast = 20001, kindsOfBeasts = 15;  // their ids are consecutive

// A test account that starts as an immortal gets a palace with some buildings and beasts' nests.
void FoundPalace(const GameServer& server, Player& player) {
  TocUpdateDaoChangInfo& palace = PalaceOf(player);
  palace.yindaoFlag = founded;
  palace.name = "听雪";
  palace.infos = BuildOn(server.tables, {{Building::Mine, {24, 24}, /*upgrades=*/0},
                                         {Building::Mirror, {29, 22}, /*upgrades=*/1}});
  palace.jKShouQuTime = int32_t(server.now()) - 2 * 3600;  // so that there are coins in the mine
  // An arbitrary choice of common and rare beasts. Their kinds are counted from 0.
  for (const auto& [kind, count] : {std::pair{0, 3}, {2, 1}, {3, 1}, {6, 1}, {9, 1}})
    palace.shouyuan->items.push_back(
        {.index = ++player.lastItem, .configID = firstBeast + kind, .count = count});
}

// Prepares a new player's palace. He can found it only when he becomes an immortal.
void StartPalace(const GameServer& server, Player& player) {
  TocUpdateDaoChangInfo& palace = PalaceOf(player);
  palace.shouyuan.Make();
  palace.xuntian = XunTianJingInfo{.Times = patrolsADay};
  // Everybody knows the first five ruins, which he can buy as mansions.
  palace.xianfu = XianFuInfo{.times = mansionVisitsADay, .activeids = {1, 2, 3, 4, 5}};
  palace.name = namelessPalace;
  if (IsImmortal(player)) FoundPalace(server, player);  // some test accounts start so
}

// Makes up the palace of a computer-controlled player from his id, so that it stays the same.
TocUpdateDaoChangInfo PalaceOfOther(const GameServer& server, const Player& host) {
  const int32_t now = int32_t(server.now()), id = host.role->ActorID;
  if (!IsImmortal(host)) throw Refusal{RET_FAIL};
  TocUpdateDaoChangInfo palace{.name = host.props->ActorName, .yindaoFlag = founded};
  palace.infos = BuildOn(server.tables, {{Building::Tower, {23, 27}, /*upgrades=*/id % 7},
                                         {Building::Arena, {28, 27}, /*upgrades=*/id % 5},
                                         {Building::Mine, {22, 23}, /*upgrades=*/id % 4},
                                         {Building::Mirror, {30, 23}, /*upgrades=*/id % 6},
                                         {Building::Mansions, {26, 23}, /*upgrades=*/0}});
  const int32_t secondsSinceMineEmptied = id % 9 * 1000;
  palace.jKShouQuTime = now - secondsSinceMineEmptied;
  palace.shouyuan.Make();
  for (int32_t i = 0; i < 3; ++i) {
    const int32_t kind = (id * 3 + i * 4) % kindsOfBeasts, age = (id + i) % 20 * palaceYear;
    palace.shouyuan->lingshous.push_back({.index = int64_t{id} << 32 | i,
                                          .bornTime = now - age,
                                          .baoShiValue = 10 * i,
                                          .chanChuValue = i,
                                          .cfgID = firstBeast + kind});
  }
  palace.xuntian = XunTianJingInfo{
      .infos = {{.dbID = 1, .cfgID = 1 + id % 8, .createTime = now - 5 * palaceYear}}};
  palace.xianfu = XianFuInfo{.ids = {1 + id % 6}};
  return palace;
}

// A player who has become an immortal founds his palace, or gives it its first name.
void FoundOrName(Visit& visit, const TosDuJieDeal& ask, TocDuJieDeal&) {
  TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
  const bool canBeNamed = palace.yindaoFlag == founded && !HasName(visit.player);
  if (ask.id == ThunderOp::FoundDojo && IsImmortal(visit.player))
    palace.yindaoFlag = founded;
  else if (ask.id == ThunderOp::NameDojo && canBeNamed && !ask.daochangName.empty())
    palace.name = ask.daochangName;
  else
    throw Refusal{};
  TellAll(visit);
}

constexpr int32_t nameCard = 523;

// Refuses the card that renames a palace if it has no name yet. The card is used up in Rename.
void CheckName(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  if (!HasName(visit.player)) throw Refusal{RET_FAIL};
}

void Rename(Visit& visit, const TosModifyUserInfo& ask, TocModifyUserInfo&) {
  std::string& name = PalaceOf(visit.player).name;
  if (!HasName(visit.player) || ask.name.empty() || ask.name == name) throw Refusal{RET_FAIL};
  visit.Take(nameCard);
  name = ask.name;
  TellAll(visit);
}

void Show(Visit& visit, const TosUpdateDaoChangInfo& ask, TocUpdateDaoChangInfo& reply) {
  const bool isOwn = ask.actorID == 0 || ask.actorID == visit.player.role->ActorID;
  reply =
      isOwn ? PalaceOf(visit.player) : PalaceOfOther(visit.server, visit.PlayerWith(ask.actorID));
  reply.actorID = isOwn ? 0 : ask.actorID;
  reply.updateType = PalacePart::All;
}

}  // namespace

bool IsImmortal(const Player& player) {
  return player.props->JingjieLevel > lastMortalRealm;
}

void AnswerPalace(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { StartPalace(server, player); });
  server.AtNewDay([](Player& player) {
    TocUpdateDaoChangInfo& palace = PalaceOf(player);
    if (palace.xuntian) palace.xuntian->Times = patrolsADay;
    if (palace.xianfu) palace.xianfu->times = mansionVisitsADay;
  });
  server.AtLogin(TellAll);
  // The message about thunderstorms (dujie) also founds a palace, which it calls a dojo.
  server.On(&TosDuJieDeal::type, ThunderOp::Dojo, FoundOrName);
  server.On(&TosUsePackageItem::configID, nameCard, CheckName);
  server.On(&TosModifyUserInfo::otherType, Renamed::Dojo, Rename);
  server.On(Show);
}
