#pragma once

#include "engine/Geometry.h"

// The picture of the shadow that a fighter throws on the ground, in parts of the size of the
// picture in which he waits.
namespace CastShadow {

constexpr Vec2 size{1.5f, 0.31f};
constexpr Vec2 feet{0.5f, 0.06f};   // where he stands, from the upper left corner
constexpr float belowFeet = 0.04f;  // the part of his own picture below his feet

}  // namespace CastShadow
