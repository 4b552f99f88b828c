#pragma once

#include <functional>
#include <string_view>

class Brush;

// Paints a dark tile and lays a thing on it, which `paintThing` paints on an empty picture of the
// same size. The tile's border and light have the colour of the quality, a digit.
void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& thing)>& paintThing);
