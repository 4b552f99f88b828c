#pragma once

#include <optional>
#include <string>
#include <vector>

#include "config/ruinfloor.h"

// A tile whose picture is drawn anew each time, or moves.
class XMTile {
 public:
  struct TileData {
    std::string sprite;
    bool isLocked = false;  // what follows holds
    float rotation = 0;     // in degrees against the clock
    float xScale = 1, yScale = 1;
  };
  struct Animation {
    std::vector<std::string> sprites;
    float speed = 1, startTime = 0;
  };

  // Nothing when it has pictures of both kinds.
  std::optional<TileData> GetTileData() const;
  std::optional<Animation> GetTileAnimationData() const;  // nothing for one that stands still

  bool bSetRTS = false;  // it is turned and mirrored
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
