#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// The picture of the shadow that a fighter throws on the ground, in parts of the size of the
// picture in which he waits. The light comes from the left, so there is more room on the right.
namespace CastShadow {

constexpr Vec2 size{1.6f, 0.32f};
constexpr Vec2 feet{0.6f, 0.25f};   // where he stands, from the upper left corner
constexpr float belowFeet = 0.04f;  // the part of his own picture below his feet

}  // namespace CastShadow

// Paints the shadow that a fighter throws on the ground in one of his pictures.
void PaintCastShadow(Brush& brush, std::string_view fighter, bool isMirrored);
