#pragma once

#include <string_view>

class Brush;

// A floating island for the player's palace: a meadow on a rock. Each number gives another shape.
// The meadow is an oval. Its middle is 36 % below the top of the picture, and it reaches a third of
// the height up and down from there.
void PaintIsland(Brush& brush, std::string_view number);

// Paints a building of the palace. `name` is the picture's name in the table of buildings. Returns
// false for any other name. The lowest part stays free for the sign with the building's name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name);

// The night sky with the Milky Way.
void PaintStars(Brush& brush);

// A spirit spring. `level` is 1 to 4.
void PaintSpring(Brush& brush, std::string_view level);
