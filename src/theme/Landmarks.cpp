#include "theme/Landmarks.h"

#include <fmt/format.h>

#include "theme/Drawing.h"

// Paints a drawing from assets/drawings/landmarks, which is `height` high from its foot.
void PaintLandmark(Brush& brush, std::string_view drawing, Vec2 foot, float height) {
  // The drawings are 1500 x 1250. In them, the height is 1000, and the foot is at 750, 1150.
  const Vec2 size = Vec2{1.5f, 1.25f} * height, toFoot = Vec2{0.75f, 1.15f} * height;
  PaintDrawing(brush, fmt::format("landmarks/{}", drawing), {foot - toFoot, size});
}

// Paints a pine that has grown over an abyss, with its needles in flat clouds.
void PaintCrookedPine(Brush& brush, Vec2 foot, float height, bool reachesRight) {
  const char* drawing = reachesRight ? "landmarks/crooked-pine-right" : "landmarks/crooked-pine";
  const Vec2 size = Vec2{2, 1} * height;
  PaintDrawing(brush, drawing, {foot - Vec2{size.x / 2, size.y}, size});
}
