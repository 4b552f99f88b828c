#pragma once

#include <set>

#include "engine/Camera.h"
#include "features/ruins/ArrowControl.h"
#include "features/ruins/ruins.h"
#include "ui/SinglePanel.h"

enum class FlyTextType;

// The player can only move in the mode Idle, and not during a fight or while he explores a cell.
enum class PlayerMode { Idle, Fight };

// The map of a ruin (yiji), where the player explores cells and fights monsters.
class MyTileMapManager final : public SinglePanel<MyTileMapManager> {
 public:
  PlayerMode mode = PlayerMode::Idle;
  int MapMinid = 0;     // the id of the floor
  std::string mapName;  // the name of the floor

  // Draws a floor whose state has just arrived from the server. Otherwise, call ChangeFloor.
  void LoadNextMap(int mapID, std::optional<Cell> place = {});
  void ChangeFloor(int mapID, std::optional<Cell> place = {});  // by default to its start
  void NetMove(int dir);                                        // a step that the server allowed

  void TileEvent(const TileData& tile);     // carries out the event of an explored cell
  void DrawEvent(Cell cell);                // draws what is on the cell now, if anything
  const MyTile* ReturnPlayerPosBg() const;  // the picture below the player
  Cell Position() const { return position; }

  void SetTileMapFightShowStart(const TileData& tile);  // shows a fight on that tile
  void FinishTileMapFight();
  void PlayFlyText(int pos, FlyTextType type, const std::string& text) const;
  // Returns the middle of a cell on the screen.
  Vec2 GridPosTrunLoacalPos(Cell cell) const { return world->ToScreen(MiddleOf(cell)); }

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  void OnPressed();
  void OnReleased();
  static DoMoveDirection GetAngle(Vec2 way);
  void OnButtonEventClick(Vec2 way);  // `way` leads from the figure to the tap, on the screen
  Cell SwitchPos(Vec2 onScreen) const;
  void ShowArrow(DoMoveDirection dir);
  void HomeEvent();
  void SetPlayerPos(Cell cell, bool isStep);
  void LightUpAround(Cell cell);
  void DrawFloor();
  void DrawLayer(const char* name, float pictureWidth);
  void DrawEvents();
  void DrawVeil();
  std::vector<Cell> CellsOfFloor() const;
  const std::string& PictureOf(Cell cell, const TileInfoData& thing) const;
  SceneObject& AddSlot(SceneObject& layer, Cell cell, float width) const;
  SceneObject& Draw(SceneObject& layer, Cell cell, const std::string& sprite, float width) const;
  bool IsPassable(Cell cell) const;
  static Vec2 MiddleOf(Cell cell);
  Vec2 WithinEdges(Vec2 place) const;
  Vec2 MiddleOfScreen() const;
  void PlaceFlyTexts(Vec2 fight);
  void CrossBorder(const TileData& border);

  Nested<Camera> world{this, "map/world"};
  Group map{this, "map"};
  Group walker{this, "map/walker"};
  Image figure{this, "map/walker/figure"};
  Group hand{this, "map/walker/hand"};
  Nested<ArrowControl> arrow{this, "map/walker/hand/arrow"};
  Image FighEffect{this, "map/world/fight"};
  Group flyTextParent{this, "map/world/texts"};
  Group labels{this, "map/world/labels"};
  Group veil{this, "map/world/veil"};

  TileMapDatas floor;
  Cell position;
  std::map<Cell, Ref<SceneObject>> events, names, covered;
  std::set<std::pair<int, Cell>> uncovered;  // the floor and the cell, for all floors
  float secondsPressed = -1;                 // how long the finger has been down, or -1
  Vec2 seenAt;                               // where the figure was when the finger came down
  bool isShowingMonster = false;
};
