#pragma once

#include <optional>
#include <string>
#include <vector>

#include "config/ruinfloor.h"

// A tile on the map of a ruin. Its picture is fixed, chosen at random or animated.
class XMTile {
 public:
  struct TileData {
    std::string sprite;
    bool isLocked = false;  // whether rotation and scale are to be used
    float rotation = 0;     // in degrees, counterclockwise
    float xScale = 1, yScale = 1;
  };
  struct Animation {
    std::vector<std::string> sprites;
    float speed = 1, startTime = 0;
  };

  std::optional<TileData> GetTileData() const;
  std::optional<Animation> GetTileAnimationData() const;  // nothing for a tile without animation

  bool bSetRTS = false;  // whether the tile is rotated and mirrored
  XmTileType type{};
  RatoteType ratoteType{};
  FlipType flipType{};
  std::string sprite;
  std::vector<std::string> m_RandomSprites, m_AnimatedSprites;
  float m_MinSpeed = 1, m_MaxSpeed = 1, m_AnimationStartTime = 0;
  std::string TileName, Tiledesc;

 private:
  float GetRotation() const { return -90.0f * static_cast<float>(ratoteType); }
};
