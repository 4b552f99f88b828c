#pragma once

#include <string_view>

class Brush;

// Paints a floating island for the player's palace: a meadow on a rock. Its shape is different for
// each number. The meadow is an oval. Its middle is 36 % below the top of the picture, and it
// reaches a third of the height up and down from there.
void PaintIsland(Brush& brush, std::string_view number);

// Paints a building of the palace. `name` is the name of the building's picture in the table of
// buildings. For any other name it returns false. The lowest part of the picture stays free for a
// sign with the building's name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name);

// Paints the night sky with the Milky Way.
void PaintStars(Brush& brush);

// Paints a spring of spiritual energy, which players can occupy. `level` is from 1 to 4, and sets
// the colour of the water.
void PaintSpring(Brush& brush, std::string_view level);
