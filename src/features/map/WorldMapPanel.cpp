#include "features/map/WorldMapPanel.h"

#include <set>

#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "features/combat/Adventure.h"
#include "features/map/mapplaces.h"
#include "player/state/Find.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/palace.h"
#include "rules/worlds.h"
#include "ui/MenuBtn.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

using GameServerMessage::CastleInfo;

namespace {

constexpr int inkPool = 14;  // the world that the player enters from the heavenly book

Vec2 PositionOf(const CastleData& row) {
  return Vec2{row.xPos, row.yPos} * 10;
}

// Returns the picture behind the name of a place, which shows where the player is, and where he
// should be careful.
std::string PlateOf(const CastleData& row, bool isHere) {
  if (isHere) return "name-of-here";
  using enum WorldMapType;
  switch (row.type) {
    case SoloFuBen:
    case DuoRenFuBen:
    case WorldRelic:
    case TeamRelic:
    case SoloRelic:
      return fmt::format("name-of-danger {}", row.id % 4);  // Strokes have different shapes.
    default:
      return fmt::format("name-of-wild {}", row.id % 4);
  }
}

// Returns whether the map marks the place as locked.
bool IsLocked(const CastleInfo& castle, const CastleData& row) {
  const bool isLocked = castle.openFlag == PlaceState::Locked;
  using enum WorldMapType;
  switch (row.type) {
    case ResourcePoint:
    case YaoYuan:
    case DiaoYuDian:
    case HanYuChuang:
      return true;  // the game has no pages for these places yet
    case Fairyland:
    case GuanXingLou:
      return false;  // everybody can open their pages
    case SoloRelic:
      return isLocked && LeadsToRuin(row);  // the others lead to challenges, which are always open
    default:
      return isLocked;
  }
}

// Returns the place's row if the map of this world has the place, or nullptr.
const CastleData* RowOnMap(int world, int place) {
  const CastleData* row = Tables().castleData.Find(place);
  const bool isOnMap =
      row && ToolManager::BCaslteFuncOpen(row->type) && row->bHide != 1 && row->worldmapID == world;
  return isOnMap ? row : nullptr;
}

// Returns whether the player has already found the place.
bool IsVisible(const CastleInfo& castle) {
  constexpr int openToo = 3;  // has the same meaning as Open
  return castle.openFlag != PlaceState::Hidden && castle.openFlag <= openToo;
}

// Returns the place on the map of this world where the player's party fights. If it is elsewhere,
// he is in the first town, where all roads begin.
int PlaceOfPlayer(int world) {
  int town = 0;
  for (const auto [id, row] : Tables().castleData) {
    if (!RowOnMap(world, id)) continue;
    if (row->mapID > 0 && row->mapID == Adventure::MapID()) return id;
    if (town == 0) town = id;
  }
  return town;
}

// Returns whether the player can zoom the map. Immortal worlds are always shown in full size.
bool CanZoom(const WorldMapData& world) {
  return world.scaleFlag && !IsInImmortalWorld();
}

}  // namespace

void MapCastleItemUI::SetInfo(const Shared<CastleInfo>& castle) {
  const CastleData& row = Tables().castleData[castle->id];
  Object().SetName(std::to_string(castle->id));
  constexpr Vec2 toMiddle{0, 10};  // Buildings stand above the ground, and can be tapped, too.
  Object().SetPosition(PositionOf(row) + toMiddle);
  const bool isHere = row.id == PlaceOfPlayer(row.worldmapID);
  const float usualScale = row.prefabScale > 0 ? static_cast<float>(row.prefabScale) / 100 : 1;
  Object().SetScale(isHere ? 1.2f * usualScale : usualScale);
  ring.SetActive(isHere);
  castleName.SetText(row.name);
  plate.SetPicture(PlateOf(row, isHere));
  constexpr Vec2 usualPlate{126, 39};
  const bool isVillage = row.type == WorldMapType::Npc && !isHere;
  const float margin = isVillage ? 24 : 18;  // on both sides of the name
  const float neededWidth = castleName.PreferredWidth() + 2 * margin;
  const float plateWidth = std::max(usualPlate.x, neededWidth);
  plate.SetSize({plateWidth, usualPlate.y});
  village.SetActive(isVillage);
  village.Object().SetPosition({-plateWidth / 2, village.Object().GetPlacement().position.y});
  image_false.SetActive(IsLocked(*castle, row));
  image_false.Object().SetPosition(
      {plateWidth / 2, image_false.Object().GetPlacement().position.y});
}

// The edge of the screen would cut through names, so they fade there.
void MapCastleItemUI::OnFrame(float) {
  if (const MapView* view = Object().GetAbove<MapView>())
    Object().SetAlpha(view->OpacityAtEdge(plate.Object()));
}

void WorldMapPanel::OnCreate() {
  UpdateOn({PlayerChange::Castles});
}

// Shows the map of the world in which the player is.
void WorldMapPanel::UpdateShow() {
  const WorldMapData* world = Tables().worldMapDatas.Find(Player().newworldID);
  if (!world) {
    Log::Warning("there is no world {}", Player().newworldID);
    changeBtn.SetText("");
    SetAllActive({&gongdian, &smallBtn, &bigBtn}, false);
    return ShowCastles();  // removes those of the last world
  }
  changeBtn.SetText(world->mapName);
  const bool hasPalace = world->major > 0;  // the ink pool has none
  gongdian.SetActive(IsInImmortalWorld() && hasPalace);
  SetAllActive({&smallBtn, &bigBtn}, CanZoom(*world));
  ShowPalace(*world);
  if (NewWorldIndex != world->id) ShowStart(*world);  // he has just come to this world
  ShowCastles();
}

// Draws the land of a world that the player has just entered, and scrolls to where he begins.
void WorldMapPanel::ShowStart(const WorldMapData& world) {
  NewWorldIndex = world.id;
  map.SetPicture("painted-land " + world.spriteName);
  view->leastZoom = view.Object().Size().x / map.Object().Size().x;
  // The main mortal world begins zoomed out, to show more land. Immortals see all in full size.
  const bool isFullSize = IsInImmortalWorld() || world.id != mortalWorld;
  view->SetZoom(isFullSize ? 1 : 0.81f);
  const auto& shift = world.InitLocalPostion;  // how far the zoomed map is moved to show the start
  if (shift.size() != 2) return;
  const Vec2 start{-1.0f * shift[0], -1.0f * shift[1]};  // measured on the zoomed map
  view->ShowPoint(start * (1 / view->Zoom()));           // measured on the map in full size
}

// Shows who holds the main palace of this world, or a button to move in if nobody does.
void WorldMapPanel::ShowPalace(const WorldMapData& world) {
  const auto palaces = Player().XianZhiInfos.find(world.id);
  const auto post =
      palaces != Player().XianZhiInfos.end() ? Find(palaces->second, world.major) : nullptr;
  SetAllActive({&touxiang, &holder}, post != nullptr);
  ruzhuBtn.SetActive(!post);
  if (!post) return;
  const CastleData* palace = Tables().castleData.Find(post->gongdianID);
  holder.SetText("{}主\n{}", palace ? palace->name : "", PlayerName(post->name));
  portrait.SetPicture("head " +
                      PlayerInfoForSocket::GetSexIndexIconName(post->shizhuangID, post->sexID));
}

// Shows the places that the player knows. Each frame adds only a few, because this takes time.
void WorldMapPanel::ShowCastles() {
  constexpr size_t perFrame = 10;
  shown.clear();
  const int world = Player().newworldID;
  if (const auto* castles = Player().GetCastleInfos(world))
    for (const auto& [id, castle] : *castles)
      if (IsVisible(*castle) && RowOnMap(world, id)) shown.push_back(castle);
  ShowRoutes();
  CoverUnknownPlaces();
  casteList.FillInSteps(shown, &MapCastleItemUI::SetInfo, perFrame);
}

// Hides what the player hasn't found yet. The land shows all places and roads, so mist lies over
// unknown places, and over the middle of each road between two of them.
void WorldMapPanel::CoverUnknownPlaces() {
  std::set<int> known;
  for (const auto& castle : shown) known.insert(castle->id);
  const auto isUnknown = [&](int place) {
    return RowOnMap(Player().newworldID, place) && !known.contains(place);
  };
  std::vector<Vec2> covered;
  for (const auto [id, row] : Tables().castleData) {
    if (!isUnknown(id)) continue;
    covered.push_back(PositionOf(*row));
    for (const int next : row->activeIDs)
      if (isUnknown(next))
        covered.push_back((PositionOf(*row) + PositionOf(Tables().castleData[next])) * 0.5f);
  }
  mists.Fill(covered, [](MistItemUI& mist, Vec2 place) { mist.Object().SetPosition(place); });
}

// Draws a line from each place to those that it unlocks, but never two lines to the same place.
void WorldMapPanel::ShowRoutes() {
  struct Route {
    Vec2 from;
    const CastleData* end;
  };
  std::vector<Route> routes;
  std::set<int> reached;
  const int world = Player().newworldID;
  for (const auto& castle : shown) {
    const CastleData& start = Tables().castleData[castle->id];
    for (const int next : start.activeIDs) {
      const auto unlocked = next > 0 ? Player().GetCastleInfo(next) : nullptr;
      const CastleData* end = unlocked ? RowOnMap(world, next) : nullptr;
      const bool hasLine = end && unlocked->openFlag != PlaceState::Hidden && end->bSetLine == 1;
      if (hasLine && reached.insert(next).second) routes.push_back({PositionOf(start), end});
    }
  }
  // The land of the main world shows all roads, so the line is a light on those that are open.
  const bool landShowsRoads = world == mortalWorld;
  constexpr size_t perFrame = 2;  // because drawing new pictures takes time
  const auto show = [=](MapLineItemUI& line, const Route& route) {
    if (landShowsRoads)
      line.LightUp(route.end->name);
    else
      line.Lay(route.from, PositionOf(*route.end));
  };
  lines.FillInSteps(routes, show, perFrame);
}

void WorldMapPanel::OnCastleClick(int index) {
  ToolManager::OpenWordMapInfo(*shown.at(index));
}

// Zooms out until the whole map is as wide as the page, and in as far as the player likes.
void WorldMapPanel::Zoom(bool isIn) {
  constexpr float step = 0.1f;
  view->SetZoom(std::max(view->Zoom() + (isIn ? step : -step), view->leastZoom));
}

// Immortals choose another world. The button isn't faint for mortals, since it names their world.
void WorldMapPanel::OnChangeBtnClick() {
  if (IsInImmortalWorld())
    MyLauncher::Show("XianJieWorldMapPanel");
  else
    MessageManger::Show("人间只此一方天地");
}

void WorldMapPanel::OnBackBtnClick() {
  if (NewWorldIndex == inkPool) {
    MenuBtn::OnHomeBtnClick();
    MyLauncher::BaseCreatorShow("TianShuQiTanPanel");
  }
  Hide();
}
