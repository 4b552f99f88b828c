#pragma once

#include <string>

#include "engine/Geometry.h"

// Where a fighter stands, and how far his body and his weapon reach from there. Points of his body
// are measured from his feet.
struct FighterStance {
  std::string fighter;   // the picture in which he waits, such as "foe 狼"
  Vec2 feet;             // from the middle of the stage
  float height = 1;      // of the fighter
  float facing = 1;      // 1 if he looks to the right, and -1 if to the left
  int depth = 0;         // Those with a greater one stand in front of the others.
  float screenEdge = 0;  // how far it is from the middle of the stage

  static constexpr float frontHeight = -204, backHeight = 76;  // of both rows on the stage
  // Returns how large somebody looks there. What is farther away is higher and smaller.
  static float ScaleAt(float up) { return 1 - 0.0012f * (up - frontHeight); }
  bool IsInFrontRow() const { return feet.y < 0; }
  bool IsEnemy() const { return facing < 0; }

  // How far he leans forwards while he strikes, and while he leaps onto his target, in degrees.
  static constexpr float leanOfBlow = 8, leanOfLeap = 46;
  Vec2 WeaponTip() const;  // while he strikes
  Vec2 WeaponTipInLeap() const;
  Vec2 CommandingHand() const;  // while his weapon flies

  // When a blow has thrown him back, these points are measured from where his feet were.
  Vec2 HeartWhenHit() const;
  Vec2 ChestWhenHit() const;                        // the front of his body
  float TopWhenHit(float left, float right) const;  // how high it reaches between two places
  // Returns how much of the usual way a blow can throw him back, from 0 to 1: less near the edge of
  // the screen, so that all of him is still seen.
  float RoomToReel() const;

  // Returns how far he can go backwards if he reaches this far behind his feet. If he is too near
  // to the edge of the screen, it is less than 0.
  float RoomBehind(float reach) const;
  // Returns which part of a way backwards he can go without leaving the screen, from 0 to 1.
  float PossiblePartOfWayBack(float way) const;
};
