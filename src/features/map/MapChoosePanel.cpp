#include "features/map/MapChoosePanel.h"

#include "config/monster.h"
#include "config/worldmap.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/combat/Fights.h"
#include "features/map/mapplaces.h"
#include "player/worlds.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

namespace {

constexpr int firstMap = 1001;
constexpr int gatekeeper = 2151;  // lets players pass between the mortal and immortal worlds

// Returns the immortal world that contains the map, or nullptr for a mortal map.
const WorldMapData* WorldAbove(const MapData& map) {
  const CastleData* place =
      map.type == MapType::WoldPoints ? Tables().castleData.Find(map.castleID) : nullptr;
  const WorldMapData* world = place ? Tables().worldMapDatas.Find(place->worldmapID) : nullptr;
  return world && world->xianfanFlag == 1 ? world : nullptr;
}

// Returns whether the player can fight on this map, which must be in the world where he is.
bool IsOpen(const MapData& map) {
  if (!IsInImmortalWorld())
    return map.type == MapType::Tavrin && (map.mapID == firstMap || map.mapID <= Player().maxMapID);
  const auto place = WorldAbove(map) ? Player().GetCastleInfo(map.castleID) : nullptr;
  return place && place->openFlag >= PlaceState::Open;
}

// Returns why the player can't travel to this map, or an empty text. Only maps of the immortal
// worlds have conditions, such as a realm of cultivation.
std::string WhyNoTravel(const MapData& map) {
  return WorldAbove(map) ? PlaceConditions::WhyNotEntered(Tables().castleData[map.castleID]) : "";
}

std::vector<const MapData*> OpenMaps() {
  std::vector<const MapData*> open;
  for (const auto [id, map] : Tables().mapData)
    if (IsOpen(*map)) open.push_back(map);
  return open;
}

bool IsDone(const MapData& map) {
  if (map.type == MapType::Tavrin) return map.mapID < Player().maxMapID;
  const auto place = Player().GetCastleInfo(map.castleID);
  return place && place->info && place->info->guajiInfo && place->info->guajiInfo->bKillBoss;
}

}  // namespace

// Shows a map of the list. If the player can't travel there, also shows which realm of cultivation
// it requires. Maps that he has finished are green.
void MapChooseItemUI::SetInfo(const Entry& entry) {
  const MapData& map = *entry.map;
  card.SetPicture("land " + map.name);
  posText.SetText("{}", entry.position);
  const bool canTravel = WhyNoTravel(map).empty();
  std::string remark;
  if (!canTravel)
    remark = "（须" + PlaceConditions::Realm(Tables().castleData[map.castleID]) + "）";
  else if (const WorldMapData* world = WorldAbove(map))
    remark = "（" + world->mapName + "）";
  viptext.SetText(TextManager::SetColor(fmt::format("{}级 {}{}", map.level, map.name, remark),
                                        IsDone(map) ? ColorMySelf::Green : ColorMySelf::Dark));
}

void MapChoosePanel::OnCreate() {
  UpdateOn({GameServerMessage::VQPROPTYPE_MAPID, GameServerMessage::VQPROPTYPE_MAXMAPID});
  UpdateOn({PlayerChange::Castles});
}

// Opens the list at the map after the current one, because the player probably wants to go there.
void MapChoosePanel::Show() {
  const std::vector<const MapData*> open = OpenMaps();
  const auto here = std::ranges::find(open, Player().mapID, &MapData::mapID);
  const size_t next = size_t(here - open.begin()) + 1;
  pages.ToItem(std::min(next, std::max<size_t>(open.size(), 1) - 1));
  SinglePanel::Show();
}

// Lists the maps that are open to the player, page by page.
void MapChoosePanel::UpdateShow() {
  std::vector<MapChooseItemUI::Entry> open;
  for (const MapData* map : OpenMaps()) open.push_back({.position = open.size() + 1, .map = map});
  const MapData* here = Tables().mapData.Find(Player().mapID);
  myPaimingText.SetText(here ? fmt::format("当前地图：{}（Lv.{}）", here->name, here->level) : "");
  worldText.SetText(IsInImmortalWorld() ? "当前位面：仙界" : "当前位面：人间");
  const std::span page = pages.Of(open);
  shown.assign(page.begin(), page.end());
  listGo.Fill(shown, &MapChooseItemUI::SetInfo);
  SetAllActive({&firstBtn, &finalBtn}, open.size() > perPage);
}

// Travels to the map in this row of the page, or says why that isn't possible.
void MapChoosePanel::OnMapClick(int row) {
  const MapData& map = *shown.at(row).map;
  if (map.mapID == Player().mapID) return MessageManger::Show("正处于当前地图，无需切换");
  if (!Fights::CheckCurrentFight(CombatManner::ChangeMap)) return;
  if (!IsOpen(map)) return MessageManger::Show("该地图尚未通关，无法切换");
  if (const std::string why = WhyNoTravel(map); !why.empty()) return MessageManger::Show(why);
  Fights::ChanggeMap(map);
  Hide();
}

std::string MapChoosePanel::AsMortal() {
  return Player().XianFanMapFlag == 0 ? WhyNotAbove() : "";
}

void MapChoosePanel::OnChangeWorldBtn() {
  Model().CTosCastleNpcOP(PeopleOp::ChangeRealm, {gatekeeper, Player().XianFanMapFlag == 0 ? 1 : 0},
                          {});
}
