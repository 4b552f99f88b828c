#include "theme/BossPortrait.h"

#include <cstdlib>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

constexpr float aboveCard = 24;  // how far the picture reaches beyond the upper edge of its card

// Paints the drawn face of an enemy, but only the part of it that is within a shape.
template <class Shape>
void PaintFaceWithin(Brush& brush, std::string_view name, Rect place, Shape shape,
                     float softness = 0) {
  const auto [width, height] = brush.Pixels();
  const float scale = brush.PixelsPerUnit();
  Bitmap whole(width, height);
  Brush drawing(whole, scale);
  PaintListed(drawing, "foes", name, place, Shown::Face);
  const auto pixels = [&](float x, float y) {
    return whole.At(static_cast<int>(x * scale), static_cast<int>(y * scale));
  };
  brush.Fill(shape, pixels, softness);
}

// The dark ink on the left of a card. On its right end the brush has run dry, at a different place
// in each line.
class Wash {
 public:
  Wash(float width, float height) : width(width), height(height) {
    for (float y = 0; y <= height; ++y)
      ends.push_back(width + 0.05f * y + 12 * Cloud(0, y / 26, 5) + 5 * Noise(0, y / 5, 6));
  }
  // Returns how far a point is beyond the end of its line. The number is negative on the ink.
  float Beyond(float x, float y) const {
    return x - ends[static_cast<size_t>(std::clamp(y, 0.0f, height))];
  }
  void Paint(Brush& brush) const {
    const auto shape = [this](float x, float y) { return std::max(Beyond(x, y), aboveCard - y); };
    const Vec2 middle{0.45f * width, 0.5f * height};
    const auto colors = [=, this](float x, float y) {
      const float away = std::hypot(x - middle.x, y - middle.y) / width;
      const float stains = 0.35f * Cloud(x / 60, y / 34, 8);
      return Mix(Rgb(0x8a7562), Rgb(0x2a2322), std::clamp(1.25f * away + stains, 0.0f, 1.0f));
    };
    const Rect region{{0, 0}, {width + 60, height}};
    brush.FillWithin(region, shape, Thin(night, 0.3f), /*softness=*/22);
    brush.FillWithin(region, shape, Soft(colors), /*softness=*/1.6f);
  }

 private:
  float width, height;
  std::vector<float> ends;
};

}  // namespace

void PaintBossPortrait(Brush& brush, std::string_view words) {
  constexpr float largest = 274, washWidth = 206;
  const size_t space = std::min(words.find(' '), words.size());
  const float percent = static_cast<float>(std::atoi(std::string(words.substr(0, space)).c_str()));
  const std::string_view name = words.substr(std::min(space + 1, words.size()));
  const bool isLowCard = brush.Size().y < 1.4f * largest;
  const float height = isLowCard ? brush.Size().y : largest;  // in a high card, he is at the top
  const float side = std::min(largest, height) * percent / 100;
  const Wash wash(washWidth, height);
  wash.Paint(brush);
  const Rect place{{-8, height - side}, {side, side}};
  PaintFaceWithin(brush, name, place,
                  [&](float x, float y) { return std::max(wash.Beyond(x, y), y - height); });
}

void PaintBossMark(Brush& brush, std::string_view name) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 1;
  brush.Fill(Disc(middle, radius), Rgb(0xcdbfa4));
  PaintFaceWithin(brush, name, brush.Whole(), Disc(middle, radius));
  brush.Fill(Outline(Disc(middle, radius - 0.5f), 1.8f), ink);
}
