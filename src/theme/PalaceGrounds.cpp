#include "theme/PalaceGrounds.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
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

// Paints the gold mine of a palace in a frame. Each level adds gold, and carts or galleries. The
// ground is always seen, and the mountain above it only in a tall picture.
void PaintGoldMine(Brush& brush, std::string_view level) {
  constexpr Vec2 ownSize{600, 560};
  Options reached;
  for (int i = 2; i <= NumberIn(level); ++i) reached[fmt::format("level{}", i)] = switchedOn;
  const Vec2 card = brush.Size(), size = ownSize * (card.x / ownSize.x);
  PaintFramed(brush, [&](Brush& picture) {
    PaintDrawing(picture, "places/gold-mine", {{0, card.y - size.y}, size}, reached);
  });
}
