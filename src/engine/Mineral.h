#pragma once

#include "engine/Color.h"

// The mineral pigments of coloured texts on paper and of the borders around items.
namespace Mineral {

constexpr Color red = Rgb(0xa82a25), orange = Rgb(0xa65e25), ochre = Rgb(0x8a6a1f);
constexpr Color green = Rgb(0x3b7358), blue = Rgb(0x2f5d84), purple = Rgb(0x6a4a80);
constexpr Color crimson = Rgb(0x8e2a52), maroon = Rgb(0x6b2320);

}  // namespace Mineral
