#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

class Brush;

// What a fight has to know about the pictures of its fighters.

// While a fighter is hit or rejoices, he needs more room, and even more while he attacks or leans
// away from a blow, for his weapon. So his picture is this much larger than the one in which he
// waits. He himself has the same size in all of them, and his feet are at the same part of the
// height.
constexpr float roomToMove = 1.3f, roomToAttack = 1.56f;
// Returns how much larger one of his pictures is, such as "strike foe 狼".
float RoomIn(std::string_view picture);
// Returns where he is in such a picture. `room` is how much larger it is than he is.
Rect PlaceWithRoomAround(const Brush& brush, float room = roomToMove);

constexpr int fallPictures = 4;  // in which a fallen fighter bursts into flakes and vanishes

// How far a fighter reaches forwards from his feet, in parts of his height.
struct Reach {
  Vec2 weaponTip;     // or his claw, while he strikes; y is how high it is
  Vec2 tipInLeap;     // the same in the picture in which he leaps, if he has one
  float heightOfHit;  // at which a blow hits his chest
  float trunk;        // the middle of his body at this height, while the blow throws him back
  float chest;        // the front of his body there, without his arms
  std::vector<Vec2> outline;  // the highest points of his body then, from back to front
};
// `fighter` is the picture in which he waits, such as "foe 狼".
const Reach& ReachOf(const std::string& fighter);
// Returns where his fingers are while he commands his flying weapon, in the same way.
Vec2 CommandingHandOf(const std::string& fighter);
// Returns whether a fighter has a picture in which he leaps onto his target, such as "leap fighter
// 石阿磐". Others look then as they do when they strike.
bool HasLeap(std::string_view fighter);
// Returns whether he hops after a victory. Others smile calmly, or hold a weapon that stands on the
// ground.
bool HopsForJoy(std::string_view fighter);
