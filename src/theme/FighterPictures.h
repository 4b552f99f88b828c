#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Color.h"
#include "engine/Geometry.h"

// What a fight has to know about the pictures of its fighters.

// While a fighter is hit or rejoices, he needs more room, and even more while he attacks or leans
// away from a blow, for his weapon. So his picture is this much larger than the one in which he
// waits. He himself has the same size in all of them, and his feet are at the same part of the
// height.
constexpr float roomToMove = 1.3f, roomToAttack = 1.56f;
// Returns how much larger one of his pictures is, such as "strike foe 狼".
float RoomIn(std::string_view picture);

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

// How a skill reaches its target: the attacker runs there and touches him, or he stays where he is,
// and it appears around the target, flies to him or falls onto him.
enum class SpellWay { Touches, Appears, Flies, Falls };
SpellWay WayOfSpell(std::string_view skill);
bool IsStream(std::string_view skill);        // whether what flies reaches back to the attacker
bool IsRain(std::string_view skill);          // whether many things fall around the target, too
bool IsFlyingWeapon(std::string_view skill);  // which the attacker throws, and then commands
// Returns the colour that a skill gives to its target for a moment, if it has one.
std::optional<Color> StainOfSpell(std::string_view skill);
// Returns the colour of its light, if it has one.
std::optional<Color> LightOfSpell(std::string_view skill);
// Returns whether it is the attacker's own weapon, so that his hand is empty. What falls onto his
// target has risen out of his hand before.
bool IsThrownWeapon(std::string_view skill);

// The picture of the shadow that a fighter throws on the ground, in parts of the size of the
// picture in which he waits. The light comes from the left, so there is more room on the right.
namespace CastShadow {

constexpr Vec2 size{1.6f, 0.32f};
constexpr Vec2 feet{0.6f, 0.25f};   // where he stands, from the upper left corner
constexpr float belowFeet = 0.04f;  // the part of his own picture below his feet

}  // namespace CastShadow
