#include "theme/PalaceGrounds.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Words.h"

// Paints a building of the player's palace, with some room around it. Returns false if none has
// this name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  return PaintDrawingFromList(brush, "palace", name,
                              {size * Vec2{0.09f, 0}, size * Vec2{0.82f, 0.84f}});
}

// Paints a spring of spiritual energy, from which light rises. `level` is from "1" to "4".
void PaintSpring(Brush& brush, std::string_view level) {
  constexpr const char* waters[] = {"#8fb7a8", "#4f9fb0", "#8a6cc0", "#d9a53a"};
  const int number = std::clamp(NumberIn(level), 1, 4);
  PaintDrawing(brush, "places/spring", brush.Whole(), {{"water", waters[number - 1]}});
}
