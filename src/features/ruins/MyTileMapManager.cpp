#include "features/ruins/MyTileMapManager.h"

#include "battle/sides.h"
#include "config/worldmap.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "core/pools.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/Text.h"
#include "features/ruins/TileMapInfoPanel.h"
#include "features/ruins/panels.h"
#include "player/terms.h"
#include "protocol/ruins.h"
#include "ui/FlyText.h"
#include "ui/screen.h"

namespace {

constexpr float cellSize = 0.6f;  // in units of the world
// The width of a picture, in cells. The larger value leaves no gaps between the cells.
constexpr float wholeCell = 1, withoutGaps = 1.01f;

TileMapInfoPanel& Cells() {
  return *TileMapInfoPanel::_instance;
}

// Returns the name of a floor, or the name of the ruin if the floor has none.
std::string NameOf(const YiJiData& ruin, int floor) {
  for (size_t i = 0; i < std::min(ruin.mapIDs.size(), ruin.mapsNames.size()); ++i)
    if (ruin.mapIDs[i] == floor) return ruin.mapsNames[i];
  return ruin.name;
}

// A part of the horizontal or the vertical axis.
struct Span {
  float begin, end;
};

// Returns at which position, nearest to `wanted`, a floor covers the screen on one axis.
float ClampToCover(Span screen, Span floor, float wanted) {
  const float least = screen.end - floor.end, most = screen.begin - floor.begin;
  const bool isTooSmall = least > most;  // then the floor stays in the middle of the screen
  return isTooSmall ? (least + most) / 2 : std::clamp(wanted, least, most);
}

// Returns the floor to which a door leads. If the door has a param4, the server has chosen it.
int FloorBehind(const TileData& door) {
  return door.param4 ? Player().TilePlayerPosInfo.YiJiMinMapId : door.param1;
}

bool VanishesWhenTaken(const TileData& tile) {
  return tile.type == XmTileType::Treasure && tile.param4 == 1;
}

// Returns whether nothing is left to do on a tile after the player has explored it once. Chests of
// the type Treasure don't count: they vanish when taken, or stay until an event removes them.
bool IsUsedUp(const TileData& tile) {
  using enum XmTileType;
  return tile.type == JiGuan || tile.type == Trap || tile.type == NoMoveTreasure ||
         tile.type == ResourceType;
}

// Returns the condition that the player fulfils when he explores a tile. Some events wait for it.
DitionType ConditionOf(const TileData& tile) {
  using enum XmTileType;
  if (tile.type == Border) return DitionType::TransferMove;
  if (tile.type == Monster) return DitionType::MonsterDie;
  if (tile.type == JiGuan) return DitionType::JiGuanOpen;  // a lever
  const bool opensChest = tile.type == Treasure && !VanishesWhenTaken(tile);
  return opensChest ? DitionType::TreasureEnable : DitionType::None;
}

// Returns the name of the template for a text that floats up in a fight.
const char* StyleOf(TextDirection side, FlyTextType type) {
  // In the order of TileMapFlyTextType.
  static constexpr const char* styles[] = {"Left_Dot",       "Right_Dot",      "Left_Crit",
                                           "Right_Crit",     "Left_Miss",      "Right_Miss",
                                           "Left_RelifeHp",  "Right_RelifeHp", "Left_RelifeMp",
                                           "Right_RelifeMp", "Left_ReduceMp",  "Right_ReduceMp"};
  static_assert(std::size(styles) == size_t(TileMapFlyTextType::Right_ReduceMp) + 1);
  return styles[static_cast<int>(ToolManager::GetTileFlyTextType(side, type))];
}

}  // namespace

// Prepares the map of a ruin, on which the player walks from cell to cell.
void MyTileMapManager::OnCreate() {
  Object().Add<TileMapInfoPanel>();
  Bootstrap::SetWindowHeight(map.Object(), /*mid=*/0);  // fills the screen below a phone's notch
  auto& touch = map.Object().GetOrAdd<TouchArea>();
  touch.pressed.Add({this, &MyTileMapManager::OnPressed});
  touch.released.Add({this, &MyTileMapManager::OnReleased});
  FighEffect.SetActive(false);
  // The player can't move while he waits for a reply. An error from the server ends this wait.
  Notifier::Reg("refused", {this, [this] {
                              if (!Cells().GetIsFighting()) mode = PlayerMode::Idle;
                            }});
}

// --- Floors ---

// Shows the floor where the player is. After a reconnect, he is still where he was.
void MyTileMapManager::OnFirstFrame() {
  const auto& visit = Player().TilePlayerPosInfo;
  const YiJiData* ruin = Tables().yijidata.Find(visit.enterYiJiID);
  if (!ruin) return;
  figure.SetPicture("figure " + Player().GetPlayerIconName());
  if (visit.is_Reconnection)
    LoadNextMap(visit.YiJiMinMapId, Cell{visit.posx, visit.posy});
  else
    LoadNextMap(ruin->startMapID);
}

// Shows a floor of the ruin with the player on it, and begins what waits for him on his cell.
void MyTileMapManager::LoadNextMap(int mapID, std::optional<Cell> place) {
  auto read = TileMapDatas::ReadData(mapID);
  if (!read) return Log::Error("不存在这个地图：{}", mapID);
  floor = std::move(*read);
  MapMinid = mapID;
  const YiJiData* ruin = Tables().yijidata.Find(Player().TilePlayerPosInfo.enterYiJiID);
  mapName = ruin ? NameOf(*ruin, mapID) : "";
  Cells().Init(mapID);
  DrawFloor();
  SetPlayerPos(place.value_or(floor.start), /*isStep=*/false);
  TileInfoPanel::Instance().Show();
  MessageManger::Show("进入:" + mapName);
  // After a reconnect, a fight may still be going on here. Until it ends, the player can't move.
  if (!Cells().GetIsFighting()) mode = PlayerMode::Idle;
  HomeEvent();  // begins what waits for him
}

// Takes the player to another floor. After a reconnect, first requests its state from the server.
void MyTileMapManager::ChangeFloor(int mapID, std::optional<Cell> place) {
  if (Player().TilePlayerPosInfo.is_Reconnection)
    Model().CTosUpdateTileInfos(mapID).ShowMask();
  else
    LoadNextMap(mapID, place);
}

Vec2 MyTileMapManager::MiddleOf(Cell cell) {
  return Vec2{cell.x + 0.5f, cell.y + 0.5f} * cellSize;
}

// Adds an object without a picture to a layer of the map. It is `width` cells wide.
SceneObject& MyTileMapManager::AddSlot(SceneObject& layer, Cell cell, float width) const {
  SceneObject& slot = layer.Make(fmt::format("{}_{}", cell.x, cell.y));
  const float side = cellSize * Camera::unit;
  slot.SetSize(Vec2{side, side} * width);
  world->Place(slot, MiddleOf(cell));
  return slot;
}

// Adds an object with this picture to a layer of the map. It is `width` cells wide.
SceneObject& MyTileMapManager::Draw(SceneObject& layer, Cell cell, const std::string& sprite,
                                    float width) const {
  SceneObject& slot = AddSlot(layer, cell, width);
  const MyTile* tile = MyTile::Find(sprite);
  if (!tile) return slot;
  auto& picture = slot.Add<Picture>();
  picture.SetName(tile->mySprite);
  picture.SetMirrored(tile->flipType == FlipType::Horizon, tile->flipType == FlipType::Vertical);
  slot.SetRotation(-90.0f * static_cast<float>(tile->ratoteType));  // it counts quarter turns
  return slot;
}

// Draws a layer of the floor from top to bottom, so that lower tiles cover those behind them.
void MyTileMapManager::DrawLayer(const char* name, float pictureWidth) {
  SceneObject& layer = world.Object().At(name);
  for (SceneObject* old : layer.Children()) old->DestroyNow();
  const TileMapData* data = floor.Layer(name);
  if (!data) return;
  std::vector<std::pair<Cell, std::string>> tiles(data->tileInfoList.begin(),
                                                  data->tileInfoList.end());
  std::ranges::stable_sort(tiles, std::greater(), [](const auto& tile) { return tile.first.y; });
  for (const auto& [cell, sprite] : tiles) Draw(layer, cell, sprite, pictureWidth);
}

void MyTileMapManager::DrawFloor() {
  DrawLayer("backGround", withoutGaps);
  DrawLayer("decorateGround", 0.9f);
  DrawLayer("fooreGround", withoutGaps);
  DrawEvents();
  DrawVeil();
}

// Replaces what the last floor had on its cells, such as chests, by what this one has.
void MyTileMapManager::DrawEvents() {
  for (const auto& drawn : {std::exchange(events, {}), std::exchange(names, {})})
    for (const auto& [cell, object] : drawn)
      if (object) object->DestroyNow();
  for (const auto& [cell, object] : Cells().Objects()) DrawEvent(cell);
}

// Makes cells that the player hasn't come near a little darker.
void MyTileMapManager::DrawVeil() {
  for (SceneObject* old : veil.Object().Children()) old->DestroyNow();
  covered.clear();
  for (const Cell cell : CellsOfFloor()) {
    if (uncovered.contains({MapMinid, cell})) continue;
    SceneObject& shade = AddSlot(veil.Object(), cell, withoutGaps);
    shade.Add<Picture>().SetName("night");
    covered[cell] = &shade;
  }
}

// Returns all cells with ground, then all cells with walls.
std::vector<Cell> MyTileMapManager::CellsOfFloor() const {
  std::vector<Cell> cells;
  for (const char* name : {"backGround", "fooreGround"})
    if (const TileMapData* layer = floor.Layer(name))
      for (const auto& [cell, sprite] : layer->tileInfoList) cells.push_back(cell);
  return cells;
}

// The floor's data contain the pictures of its objects. Emptied chests, and objects that have
// appeared later, have the picture xmtileName instead.
const std::string& MyTileMapManager::PictureOf(Cell cell, const TileInfoData& thing) const {
  const TileMapData* layer = floor.Layer("eventGroud");
  const bool isEmptied = thing.isDone && !thing.data->strParam.empty();
  const bool isOfFloor = layer && layer->tileInfoList.contains(cell) && !isEmptied;
  return isOfFloor ? layer->tileInfoList.at(cell) : thing.data->xmtileName;
}

// Draws what is on this cell now, such as a monster or a chest, with its name.
void MyTileMapManager::DrawEvent(Cell cell) {
  for (auto* drawn : {&events, &names})
    if (const Ref<SceneObject> old = std::exchange((*drawn)[cell], {})) old->DestroyNow();
  const TileInfoData* object = Cells().SeenAt(cell);
  if (!object || object->isHidden) return;
  const TileData& tile = *object->data;
  events[cell] = &Draw(world.Object().At("eventGroud"), cell, PictureOf(cell, *object), wholeCell);
  if (tile.type == XmTileType::Monster)
    events[cell]->GetOrAdd<Picture>().SetName("tile foe " + tile.name);
  if (object->isDone) return;  // a name would say that there is something to explore
  SceneObject& name = labels.Object().At("pattern").Clone(labels.Object());
  name.Get<Text>()->Set(tile.name);
  constexpr float ends = 20;  // the stroke behind the name is so much longer
  name.SetSize({name.Get<Text>()->PreferredSize().x + ends, name.Size().y});
  constexpr Vec2 belowMiddle{0, -0.36f};
  world->Place(name, MiddleOf(cell) + belowMiddle);
  name.SetActive(true);
  names[cell] = &name;
}

// --- Steps ---

Cell MyTileMapManager::SwitchPos(Vec2 onScreen) const {
  const Vec2 point = world->FromScreen(onScreen) * (1 / cellSize);
  return {static_cast<int>(std::floor(point.x)), static_cast<int>(std::floor(point.y))};
}

void MyTileMapManager::OnPressed() {
  secondsPressed = 0;
  seenAt = walker.Object().ScreenRect().Center();
}

// Holding a finger on monsters for a second opens a window with their strength.
void MyTileMapManager::OnFrame(float seconds) {
  constexpr float delay = 1;
  if (secondsPressed < 0 || isShowingMonster) return;
  secondsPressed += seconds;
  if (secondsPressed < delay) return;
  const Cell cell = SwitchPos(Stage::Get().pointer.Position());
  const auto monster = Cells().GetMonsterInfo(cell);
  if (!monster) return;
  isShowingMonster = true;
  FightInfoPanel::Instance().Show(*monster, cell);
}

void MyTileMapManager::OnReleased() {
  secondsPressed = -1;
  if (std::exchange(isShowingMonster, false)) return FightInfoPanel::Instance().Hide();
  const Vec2 at = Stage::Get().pointer.Position();
  if (map.Object().ScreenRect().Contains(at)) OnButtonEventClick(at - seenAt);
}

// Returns the direction from the player to the tap, or Up for his own cell. A tap exactly on a
// diagonal goes up if it is above him, and otherwise to the side.
DoMoveDirection MyTileMapManager::GetAngle(Vec2 way) {
  using enum DoMoveDirection;
  const Vec2 cells = way * (1 / (cellSize * Camera::unit));
  const auto x = std::lround(cells.x), y = std::lround(cells.y);
  if (std::abs(x) > std::abs(y) || (y < 0 && std::abs(x) == -y)) return x > 0 ? Right : Left;
  return y < 0 ? Down : Up;
}

// Requests one step in the direction of the tap, even if the tap is far away.
void MyTileMapManager::OnButtonEventClick(Vec2 way) {
  const bool isMoving = Model().Awaits<GameServerMessage::TosTileMapPlayerMove>();
  if (mode != PlayerMode::Idle || isMoving) return;
  if (YijiComBatInfoTextPanel::_instance) YijiComBatInfoTextPanel::_instance->Hide();
  const DoMoveDirection dir = GetAngle(way);
  const Cell target = position + stepWays[static_cast<int>(dir)];
  // The server checks whether the player can go there. Only the arrow appears before its reply.
  const bool hasObject = Cells().At(target);  // also a door, which IsPassable leaves out
  if (hasObject || IsPassable(target)) ShowArrow(dir);
  Model().CTosTileMapPlayerMove(static_cast<int>(dir));
}

void MyTileMapManager::ShowArrow(DoMoveDirection dir) {
  // The figure is taller than a cell, so an upward arrow begins above its head.
  hand.Object().SetPosition({0, dir == DoMoveDirection::Up ? 52.0f : 0});
  arrow->SetDir(dir);
}

// Returns whether a step can end on the cell. Doors and borders take the player elsewhere instead.
bool MyTileMapManager::IsPassable(Cell cell) const {
  const TileInfoData* object = Cells().At(cell);
  const TileMapData* ground = floor.Layer("backGround");
  if (!object) return ground && ground->tileInfoList.contains(cell);
  return object->data->type != XmTileType::Door && object->data->type != XmTileType::Border;
}

// Moves the player by a step that the server has allowed. `dir` is a DoMoveDirection, from 1 on.
void MyTileMapManager::NetMove(int dir) {
  if (dir < 1 || dir >= std::ssize(stepWays)) return;
  const Cell target = position + stepWays[dir];
  if (!IsPassable(target)) return;
  SetPlayerPos(target, /*isStep=*/true);
  const bool hasArrow = arrow->Object().IsActive();  // the one that the tap has shown
  if (!hasArrow) ShowArrow(static_cast<DoMoveDirection>(dir));
  HomeEvent();  // begins what waits for him on the new cell
}

// Returns where to draw the map: near `place`, but without empty space at the screen's edges.
Vec2 MyTileMapManager::WithinEdges(Vec2 place) const {
  constexpr float barAbove = 172, barBelow = 186;  // the heights of the bars that cover the map
  constexpr float side = cellSize * Camera::unit;
  const std::vector<Cell> cells = CellsOfFloor();
  if (cells.empty()) return place;
  const auto [left, right] = std::ranges::minmax(cells, {}, &Cell::x);
  const auto [lowest, highest] = std::ranges::minmax(cells, {}, &Cell::y);
  const Span floorX{side * float(left.x), side * float(right.x + 1)};
  const Span floorY{side * float(lowest.y), side * float(highest.y + 1)};
  const Vec2 half = map.Object().Size() * 0.5f;  // the middle of the screen is at {0, 0}
  return {ClampToCover({-half.x, half.x}, floorX, place.x),
          ClampToCover({barBelow - half.y, half.y - barAbove}, floorY, place.y)};
}

// Scrolls the map so that the player's cell is in the middle, or as near to it as the floor's edges
// allow. With `isStep`, the map and the figure glide there.
void MyTileMapManager::SetPlayerPos(Cell cell, bool isStep) {
  constexpr float secondsOfStep = 0.18f;
  position = cell;
  const Vec2 centered = MiddleOf(cell) * -Camera::unit, place = WithinEdges(centered);
  const auto put = [&](SceneObject& object, Vec2 to) {
    if (isStep) return void(::MoveTo(object, to, secondsOfStep));
    StopTweens(object);
    object.SetPosition(to);
  };
  put(world.Object(), place);
  // Near the edges, the map stands still and the figure leaves the middle of the screen.
  const Vec2 fromMiddle = place - centered;
  put(walker.Object(), fromMiddle);
  LightUpAround(cell);
}

// Removes the shade from the cells that the player can reach with two steps.
void MyTileMapManager::LightUpAround(Cell cell) {
  constexpr int steps = 2;
  for (int x = -steps; x <= steps; ++x)
    for (int y = -steps; y <= steps; ++y) {
      if (std::abs(x) + std::abs(y) > steps) continue;
      const Cell near = cell + Cell{x, y};
      if (!uncovered.insert({MapMinid, near}).second) continue;  // it is light already
      if (const Ref<SceneObject> shade = covered[near]) FadeTo(*shade, 0, 0.4f);
    }
}

// Called when the player has arrived on a cell. With bAutoDeal, its event begins without a tap.
void MyTileMapManager::HomeEvent() {
  const TileInfoData* object = Cells().At(position);
  if (!object) return TileEventPanel::Instance().ShowGround();
  const TileData& tile = *object->data;
  if (tile.bAutoDeal != 1) return TileEventPanel::Instance().Show(tile.npcIDs, &tile);
  if (tile.type != XmTileType::NPC) return ExploreTile(tile);
  // The player sees no conversation, but the first words of each person can trigger an event.
  for (const int id : tile.npcIDs)
    if (const CastleNpcData* person = Tables().castleNpcData.Find(id))
      RequestEventOf(*person, person->startID);
}

const MyTile* MyTileMapManager::ReturnPlayerPosBg() const {
  if (const TileInfoData* thing = Cells().SeenAt(position))
    return MyTile::Find(PictureOf(position, *thing));
  for (const char* name : {"decorateGround", "fooreGround", "backGround"}) {
    const TileMapData* layer = floor.Layer(name);
    if (layer && layer->tileInfoList.contains(position))
      return MyTile::Find(layer->tileInfoList.at(position));
  }
  return nullptr;
}

// --- What happens on cells ---

// Shows what happens when the server has allowed the player to explore a cell. Then triggers the
// events that wait for this, for example for an opened chest.
void MyTileMapManager::TileEvent(const TileData& tile) {
  using enum XmTileType;
  if (tile.type == Door) return ChangeFloor(FloorBehind(tile));  // doors trigger no events
  if (tile.type == Border) CrossBorder(tile);
  if (tile.type == Trap) MessageManger::Show(fmt::format("踩中{}，气血受损", tile.name));
  if (VanishesWhenTaken(tile)) Cells().RemoveTileInfo(CellOf(tile));
  if (IsUsedUp(tile)) Cells().Finish(CellOf(tile));
  const int floorBefore = MapMinid;
  Cells().DealEventDataType(ConditionOf(tile), tile.eventIDs);
  // If an event has taken the player to another floor, the panel already shows his new cell.
  const bool isOnSameFloor = MapMinid == floorBefore;
  if (isOnSameFloor && !Cells().At(position)) TileEventPanel::Instance().ShowGround();
}

// Takes the player to the cell behind a border, on the same floor or on another one.
void MyTileMapManager::CrossBorder(const TileData& border) {
  const int otherFloor = border.param1;  // 0 if he stays on this floor
  const Cell target{border.param2, border.param3};
  if (otherFloor != 0) return ChangeFloor(otherFloor, target);
  SetPlayerPos(target, /*isStep=*/false);
  HomeEvent();  // begins what waits for him on the new cell
}

// --- Fights ---

// Shows a pulsing sign on the cell of a fight, until FinishTileMapFight.
void MyTileMapManager::SetTileMapFightShowStart(const TileData& tile) {
  mode = PlayerMode::Fight;
  const Vec2 place = MiddleOf(CellOf(tile));
  PlaceFlyTexts(place);
  world->Place(FighEffect, place);
  FighEffect.SetActive(true);
  FighEffect.Object().SetScale(0.8f);
  ScaleTo(FighEffect, 1.25f, 0.35f).SetLoops(Tween::forever, true);
}

// Returns which point of the map is in the middle of the screen as soon as the map stands still.
Vec2 MyTileMapManager::MiddleOfScreen() const {
  const Vec2 placeOfMap = WithinEdges(MiddleOf(position) * -Camera::unit);
  return {-placeOfMap.x / Camera::unit, -placeOfMap.y / Camera::unit};
}

// Places the damage numbers above a fight, but so far from the screen's edges that all are visible.
// `fight` is a point of the map. All lengths here are in the map's units, too.
void MyTileMapManager::PlaceFlyTexts(Vec2 fight) {
  constexpr float widthOfNumbers = 190 / Camera::unit, aboveMiddle = 0.2f;
  const float widthOfScreen = map.Object().Size().x / Camera::unit;
  const float farthest = widthOfScreen / 2 - widthOfNumbers;  // from the middle
  const float middle = MiddleOfScreen().x;
  const float x = std::clamp(fight.x, middle - farthest, middle + farthest);
  world->Place(flyTextParent, {x, fight.y + aboveMiddle});
}

void MyTileMapManager::FinishTileMapFight() {
  mode = PlayerMode::Idle;
  StopTweens(FighEffect);
  FighEffect.SetActive(false);
}

// Shows a text that floats upwards, such as the damage of the fighter at the place `pos`.
void MyTileMapManager::PlayFlyText(int pos, FlyTextType type, const std::string& text) const {
  using enum FlyTextType;
  if (text.empty()) return;
  const bool isMonster = !IsOwnSide(pos);
  const TextDirection side = isMonster ? TextDirection::Right : TextDirection::Left;
  SceneObject* made = PrefabManager::InitTileMapFlyTextPrefab(StyleOf(side, type));
  if (!made) return;
  made->SetParent(flyTextParent);
  constexpr float fromMiddle = 76;
  made->SetPosition({isMonster ? fromMiddle : -fromMiddle, 0});
  const bool isGain = type == RelifeHp || type == RelifeMp, isNumber = type != Shanbi;
  const std::string sign = isGain ? "+" : "-";
  made->Get<FlyText>()->Show(isNumber ? sign + text : text);
}
