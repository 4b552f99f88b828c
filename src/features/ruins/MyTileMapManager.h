#pragma once

#include <set>

#include "engine/Camera.h"
#include "features/ruins/ArrowControl.h"
#include "features/ruins/ruins.h"
#include "ui/OlderPanel.h"

enum class FlyTextType;

// Whether a tap moves the player, or he is busy where he stands.
enum class PlayerMode { Idle, Fight };

// The map of a ruin, which moves beneath the player's figure.
class MyTileMapManager final : public OlderPanel<MyTileMapManager> {
 public:
  PlayerMode mode = PlayerMode::Idle;
  int MapMinid = 0;     // the floor
  std::string mapName;  // its name

  // Another floor, at its start unless the place is known. The old one stays when there is no such
  // floor.
  void LoadNextMap(int mapID, std::optional<Cell> place = {});
  // The same. A visit that goes on after a new start asks first what that floor is like by now.
  void ChangeFloor(int mapID, std::optional<Cell> place = {});
  // Where to the player goes on the same floor.
  void MoveTo(Cell place);
  void NetMove(int dir);  // the server has agreed to the step

  void TileEvent(const TileData& tile);     // it was explored
  void DrawEvent(Cell cell);                // or takes it away, if nothing is to be seen there
  const MyTile* ReturnPlayerPosBg() const;  // the picture under the player
  Cell Position() const { return position; }

  void SetTileMapFightShowStart(const TileData& tile);  // a fight is shown there
  void FinishTileMapFight();
  void PlayFlyText(int pos, FlyTextType type, const std::string& text) const;
  Vec2 GridPosTrunLoacalPos(Cell cell) const;  // its middle, on the screen

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  void OnPressed();
  void OnReleased();
  static DoMoveDirection GetAngle(Vec2 way);
  void OnButtonEventClick(Vec2 way);  // on the screen, from the figure
  Cell SwitchPos(Vec2 onScreen) const;
  void HomeEvent();
  void SetPlayerPos(Cell cell, bool isStep);
  void DrawFloor();
  void DrawLayer(const char* name, float share);
  const std::string& PictureOf(Cell cell, const TileInfoData& thing) const;
  SceneObject& Draw(SceneObject& layer, Cell cell, const std::string& sprite, float share) const;
  bool IsPassable(Cell cell) const;
  static Vec2 MiddleOf(Cell cell);
  Vec2 WithinEdges(Vec2 place) const;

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
  std::set<std::pair<int, Cell>> uncovered;  // of all floors
  float pressed = -1;                        // how long the finger has been there
  Vec2 seenAt;                               // where the figure was when it came down
  bool isShowingMonster = false;
};
