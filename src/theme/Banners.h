#pragma once

#include <string_view>

class Brush;

// A wide view of a place such as a dungeon, in the light of its own hour. The place is on the
// right, and its left side is so calm and dark that texts can stand there.
void PaintBanner(Brush& brush, std::string_view place);
void PaintDisabledBanner(Brush& brush, std::string_view place);  // at nightfall, with a padlock

// The sky over such a place at nightfall, as the background of a whole page. It is dark, with
// mountains at its foot.
void PaintDusk(Brush& brush, std::string_view place);

// A small world in a ball of glass, with a rim in the colour of its quality. `words` are both, as
// in "3 万兽小界".
void PaintGlobe(Brush& brush, std::string_view words);
