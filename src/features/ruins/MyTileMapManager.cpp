#include "features/ruins/MyTileMapManager.h"

#include <climits>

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
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "ui/FlyText.h"
#include "ui/screen.h"

namespace {

constexpr float cellSize = 0.6f;   // in units of the world
constexpr float touching = 1.01f;  // the share of a cell that a picture fills to leave no gaps

TileMapInfoPanel& Cells() {
  return *TileMapInfoPanel::_instance;
}

// Calls `work` first for the tiles at the top of the screen. Tiles further down are drawn later, so
// they cover the tiles behind them.
template <class Work>
void FromBehind(const std::map<Cell, std::string>& tiles, Work work) {
  std::vector<std::pair<Cell, std::string>> sorted(tiles.begin(), tiles.end());
  std::ranges::stable_sort(sorted, std::greater(), [](const auto& tile) { return tile.first.y; });
  for (const auto& [cell, sprite] : sorted) work(cell, sprite);
}

// Returns the name of a floor, or the name of the ruin if the floor has none.
std::string NameOf(const YiJiData& ruin, int floor) {
  for (size_t i = 0; i < std::min(ruin.mapIDs.size(), ruin.mapsNames.size()); ++i)
    if (ruin.mapIDs[i] == floor) return ruin.mapsNames[i];
  return ruin.name;
}

}  // namespace

// Prepares the map of a ruin, on which the player walks from cell to cell.
void MyTileMapManager::OnCreate() {
  Object().Add<TileMapInfoPanel>();
  Bootstrap::SetWindowHeight(map.Object(), /*mid=*/0);
  auto& touch = map.Object().GetOrAdd<TouchArea>();
  touch.pressed.Add({this, &MyTileMapManager::OnPressed});
  touch.released.Add({this, &MyTileMapManager::OnReleased});
  FighEffect.SetActive(false);
  // The player can't move while he waits for a reply. If the server sends an error instead of the
  // reply, he may move again.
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
  // After a reconnect, a fight may still be going on here. The player can't move until the fight
  // ends.
  if (!Cells().GetIsFighting()) mode = PlayerMode::Idle;
  HomeEvent();
}

void MyTileMapManager::ChangeFloor(int mapID, std::optional<Cell> place) {
  if (Player().TilePlayerPosInfo.is_Reconnection)
    Model().CTosUpdateTileInfos(mapID).ShowMask();
  else
    LoadNextMap(mapID, place);
}

void MyTileMapManager::MoveTo(Cell place) {
  SetPlayerPos(place, /*isStep=*/false);
  HomeEvent();
}

Vec2 MyTileMapManager::MiddleOf(Cell cell) {
  return Vec2{cell.x + 0.5f, cell.y + 0.5f} * cellSize;
}

// Adds an object to a layer of the map. Its picture fills `share` of the cell's width.
SceneObject& MyTileMapManager::Draw(SceneObject& layer, Cell cell, const std::string& sprite,
                                    float share) const {
  const MyTile* tile = MyTile::Find(sprite);
  SceneObject& slot = layer.Make(fmt::format("{}_{}", cell.x, cell.y));
  const float side = cellSize * Camera::unit;
  slot.SetSize(Vec2{side, side} * share);
  world->Place(slot, MiddleOf(cell));
  if (!tile) return slot;
  auto& picture = slot.Add<Picture>();
  picture.SetName(tile->mySprite);
  picture.SetMirrored(tile->flipType == FlipType::Horizon, tile->flipType == FlipType::Vertical);
  // ratoteType counts quarter turns.
  slot.SetRotation(-90.0f * static_cast<float>(tile->ratoteType));
  return slot;
}

void MyTileMapManager::DrawLayer(const char* name, float share) {
  SceneObject& layer = world.Object().At(name);
  for (SceneObject* old : layer.Children()) old->DestroyNow();
  if (const TileMapData* tiles = floor.Layer(name))
    FromBehind(tiles->tileInfoList,
               [&](Cell cell, const std::string& sprite) { Draw(layer, cell, sprite, share); });
}

void MyTileMapManager::DrawFloor() {
  DrawLayer("backGround", touching);
  DrawLayer("decorateGround", 0.9f);
  DrawLayer("fooreGround", touching);
  DrawEvents();
  DrawVeil();
}

// Replaces what the last floor had on its cells, such as chests, by what this one has.
void MyTileMapManager::DrawEvents() {
  for (const auto& drawn : {std::exchange(events, {}), std::exchange(names, {})})
    for (const auto& [cell, object] : drawn)
      if (object) object->DestroyNow();
  for (const auto& [cell, waiting] : Cells().Waiting()) DrawEvent(cell);
}

// Makes cells that the player hasn't come near a little darker.
void MyTileMapManager::DrawVeil() {
  for (SceneObject* old : veil.Object().Children()) old->DestroyNow();
  covered.clear();
  for (const Cell cell : CellsOfFloor()) {
    if (uncovered.contains({MapMinid, cell})) continue;
    constexpr char noPicture[] = "";
    SceneObject& shade = Draw(veil.Object(), cell, noPicture, touching);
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

// Draws what is on this cell, such as a monster or a chest, with its name. Replaces what was drawn
// there before.
void MyTileMapManager::DrawEvent(Cell cell) {
  for (auto* drawn : {&events, &names})
    if (const Ref<SceneObject> old = std::exchange((*drawn)[cell], {})) old->DestroyNow();
  const TileInfoData* waiting = Cells().SeenAt(cell);
  if (!waiting || waiting->isHidden) return;
  const TileData& tile = *waiting->data;
  events[cell] = &Draw(world.Object().At("eventGroud"), cell, PictureOf(cell, *waiting), 1);
  // The last character of a monster's name selects its picture, for example 狼 (wolf).
  constexpr size_t bytes = 3;  // of a Chinese character in UTF-8
  if (tile.type == XmTileType::Monster && tile.name.size() >= bytes)
    events[cell]->GetOrAdd<Picture>().SetName("tile foe " +
                                              tile.name.substr(tile.name.size() - bytes));
  if (waiting->isDone) return;
  SceneObject& name = labels.Object().At("pattern").Clone(labels.Object());
  name.Get<Text>()->Set(tile.name);
  constexpr Vec2 belowMiddle{0, -0.26f};
  world->Place(name, MiddleOf(cell) + belowMiddle);
  name.SetActive(true);
  names[cell] = &name;
}

// --- Steps ---

Cell MyTileMapManager::SwitchPos(Vec2 onScreen) const {
  const Vec2 point = world->FromScreen(onScreen) * (1 / cellSize);
  return {static_cast<int>(std::floor(point.x)), static_cast<int>(std::floor(point.y))};
}

Vec2 MyTileMapManager::GridPosTrunLoacalPos(Cell cell) const {
  return world->ToScreen(MiddleOf(cell));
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
  if (Cells().At(target) || IsPassable(target)) ShowArrow(dir);
  Model().CTosTileMapPlayerMove(static_cast<int>(dir));
}

void MyTileMapManager::ShowArrow(DoMoveDirection dir) {
  // The figure is taller than a cell, so an upward arrow begins above its head.
  hand.Object().SetPosition({0, dir == DoMoveDirection::Up ? 52.0f : 0});
  arrow->SetDir(dir);
}

// Returns whether a step can end on the cell. Doors and borders take the player elsewhere instead.
bool MyTileMapManager::IsPassable(Cell cell) const {
  const TileInfoData* waiting = Cells().At(cell);
  const TileMapData* ground = floor.Layer("backGround");
  if (!waiting) return ground && ground->tileInfoList.contains(cell);
  return waiting->data->type != XmTileType::Door && waiting->data->type != XmTileType::Border;
}

// Moves the player by a step that the server has allowed. `dir` is a DoMoveDirection.
void MyTileMapManager::NetMove(int dir) {
  // 0 is no direction.
  if (dir < 1 || dir >= std::ssize(stepWays)) return;
  const Cell target = position + stepWays[dir];
  if (!IsPassable(target)) return;
  SetPlayerPos(target, /*isStep=*/true);
  const bool hasArrow = arrow->Object().IsActive();  // the one that the tap has shown
  if (!hasArrow) ShowArrow(static_cast<DoMoveDirection>(dir));
  HomeEvent();
}

// Returns where to draw the map: as near to `place` as possible, but without empty space at the
// edges of the screen.
Vec2 MyTileMapManager::WithinEdges(Vec2 place) const {
  constexpr float barAbove = 172, barBelow = 186;  // the heights of the bars that cover the map
  constexpr float side = cellSize * Camera::unit;
  const std::vector<Cell> cells = CellsOfFloor();
  if (cells.empty()) return place;
  const auto [left, right] = std::ranges::minmax(cells, {}, &Cell::x);
  const auto [lowest, highest] = std::ranges::minmax(cells, {}, &Cell::y);
  const Vec2 half = map.Object().Size() * 0.5f;
  const auto keep = [](float value, float low, float high) {
    const bool isSmall = low > high;  // a floor that is smaller than the screen stays in the middle
    return isSmall ? (low + high) / 2 : std::clamp(value, low, high);
  };
  // Where the map stands if an edge of the floor touches the same edge of the screen.
  const float atRight = half.x - side * float(right.x + 1), atLeft = -half.x - side * float(left.x);
  const float atTop = half.y - barAbove - side * float(highest.y + 1),
              atBottom = barBelow - half.y - side * float(lowest.y);
  return {keep(place.x, atRight, atLeft), keep(place.y, atTop, atBottom)};
}

// Scrolls the map so that the player's cell is in the middle, or as near to it as the floor's edges
// allow. With `isStep`, the map and the figure glide there.
void MyTileMapManager::SetPlayerPos(Cell cell, bool isStep) {
  constexpr float secondsOfStep = 0.18f;
  position = cell;
  const Vec2 centered = MiddleOf(cell) * -Camera::unit, place = WithinEdges(centered);
  const auto put = [&](SceneObject& object, Vec2 to) {
    if (isStep) {
      ::MoveTo(object, to, secondsOfStep);
      return;
    }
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

// Called when the player has arrived on a cell. If bAutoDeal is 1, the cell's event begins without
// a tap.
void MyTileMapManager::HomeEvent() {
  const TileInfoData* waiting = Cells().At(position);
  if (!waiting) return TileEventPanel::Instance().ShowGround();
  const TileData& tile = *waiting->data;
  if (tile.bAutoDeal != 1) return TileEventPanel::Instance().Show(tile.npcIDs, &tile);
  if (tile.type != XmTileType::NPC) return ExploreTile(tile);
  for (const int id : tile.npcIDs)
    if (const CastleNpcData* person = Tables().castleNpcData.Find(id))
      TalkTo(*person, person->startID);
}

const MyTile* MyTileMapManager::ReturnPlayerPosBg() const {
  if (const TileInfoData* thing = Cells().SeenAt(position))
    return MyTile::Find(PictureOf(position, *thing));
  for (const char* name : {"decorateGround", "fooreGround", "backGround"}) {
    const TileMapData* layer = floor.Layer(name);
    if (!layer) continue;
    const auto tile = layer->tileInfoList.find(position);
    if (tile != layer->tileInfoList.end()) return MyTile::Find(tile->second);
  }
  return nullptr;
}

// --- What happens on cells ---

// Shows what happens when the server has allowed the player to explore a cell. Then triggers the
// events that wait for this, for example for an opened chest.
void MyTileMapManager::TileEvent(const TileData& tile) {
  using enum XmTileType;
  DitionType condition = DitionType::None;
  switch (tile.type) {
    case Door:  // with param4, the server has chosen where it leads
      return ChangeFloor(tile.param4 ? Player().TilePlayerPosInfo.YiJiMinMapId : tile.param1);
    case Border: {
      const int otherFloor = tile.param1;
      const Cell target{tile.param2, tile.param3};
      if (otherFloor != 0)
        ChangeFloor(otherFloor, target);
      else
        MoveTo(target);
      condition = DitionType::TransferMove;
      break;
    }
    case Monster:
      condition = DitionType::MonsterDie;
      break;
    case Treasure:
      if (tile.param4 == 1)  // this treasure disappears
        Cells().RemoveTileInfo(CellOf(tile));
      else
        condition = DitionType::TreasureEnable;
      break;
    // The player has pulled a lever.
    case JiGuan:
      Cells().Finish(CellOf(tile));
      condition = DitionType::JiGuanOpen;
      break;
    case Trap:
      MessageManger::Show(fmt::format("踩中{}，气血受损", tile.name));
      [[fallthrough]];
    case NoMoveTreasure:
    case ResourceType:
      Cells().Finish(CellOf(tile));
      break;
    default:
      break;
  }
  const int floorBefore = MapMinid;
  Cells().DealEventDataType(condition, tile.eventIDs);
  const bool isNothingLeft = floorBefore == MapMinid && !Cells().At(position);
  if (isNothingLeft) TileEventPanel::Instance().ShowGround();
}

// --- Fights ---

// Shows a pulsing sign on the cell of a fight, until FinishTileMapFight.
void MyTileMapManager::SetTileMapFightShowStart(const TileData& tile) {
  mode = PlayerMode::Fight;
  const Vec2 place = MiddleOf(CellOf(tile));
  world->Place(FighEffect, place);
  FighEffect.SetActive(true);
  FighEffect.Object().SetScale(0.8f);
  ScaleTo(FighEffect, 1.25f, 0.35f).SetLoops(Tween::forever, true);
  // If the fight is near the edge of the screen, moves the damage numbers inwards, so that all of
  // them stay visible.
  constexpr float widthOfNumbers = 190 / Camera::unit, aboveMiddle = 0.2f;
  const float scrolled = WithinEdges(MiddleOf(position) * -Camera::unit).x;
  const float middleOfScreen = scrolled / -Camera::unit;
  const float reach = map.Object().Size().x / 2 / Camera::unit - widthOfNumbers;
  const float x = std::clamp(place.x, middleOfScreen - reach, middleOfScreen + reach);
  world->Place(flyTextParent, {x, place.y + aboveMiddle});
}

void MyTileMapManager::FinishTileMapFight() {
  mode = PlayerMode::Idle;
  StopTweens(FighEffect);
  FighEffect.SetActive(false);
}

// Shows a text that floats upwards, such as the damage of a blow. `pos` is the place of the fighter
// whom it concerns. The texts of the player's own side are on the left.
void MyTileMapManager::PlayFlyText(int pos, FlyTextType type, const std::string& text) const {
  using enum FlyTextType;
  if (text.empty()) return;
  // In the order of TileMapFlyTextType.
  static constexpr const char* styles[] = {"Left_Dot",       "Right_Dot",      "Left_Crit",
                                           "Right_Crit",     "Left_Miss",      "Right_Miss",
                                           "Left_RelifeHp",  "Right_RelifeHp", "Left_RelifeMp",
                                           "Right_RelifeMp", "Left_ReduceMp",  "Right_ReduceMp"};
  const bool isMonster = !IsOwnSide(pos);
  const auto style =
      ToolManager::GetTileFlyTextType(isMonster ? TextDirection::Right : TextDirection::Left, type);
  SceneObject* made = PrefabManager::InitTileMapFlyTextPrefab(styles[static_cast<int>(style)]);
  if (!made) return;
  made->SetParent(flyTextParent);
  constexpr float fromMiddle = 76;
  made->SetPosition({isMonster ? fromMiddle : -fromMiddle, 0});
  const bool isGain = type == RelifeHp || type == RelifeMp, isNumber = type != Shanbi;
  const std::string sign = isGain ? "+" : "-";
  made->Get<FlyText>()->Show(isNumber ? sign + text : text);
}
