#include "theme/CastShadow.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/FighterPictures.h"
#include "theme/Palette.h"
#include "theme/Theme.h"

using namespace Palette;

// The small pictures below, from which his shadow is made, show a fighter with this height. Some
// have room around him.
static constexpr int smallHeight = 128;

// Returns the row of such a picture in which he stands.
static int GroundIn(const Bitmap& picture) {
  return static_cast<int>((1 - CastShadow::belowFeet) * picture.height);
}

// Where a shoe, a paw or a hem touches the ground. All lengths are parts of the fighter's height.
struct Sole {
  float left, right;  // its ends, measured from the middle of the picture: below 0 on the left
  float up;           // above the line on which he stands
};

// Returns the lowest row of a picture, between these two, in which this column is opaque.
static std::optional<int> LowestOpaqueRow(const Bitmap& picture, int column, int top, int bottom) {
  for (int row = bottom; row >= top; --row)
    if (picture.pixels[row * picture.width + column].a >= 128) return row;
  return std::nullopt;
}

// Returns the soles of a fighter in his small picture, from left to right. Each is a group of
// neighbouring columns in which he reaches down below his ankles.
static std::vector<Sole> SolesIn(const Bitmap& picture) {
  const int ground = GroundIn(picture), ankles = ground - static_cast<int>(0.09f * smallHeight);
  constexpr float column = 1.0f / smallHeight;  // its width
  std::vector<Sole> soles;
  bool wasInSole = false;  // in the column before
  for (int x = 0; x < picture.width; ++x) {
    const std::optional<int> lowest = LowestOpaqueRow(picture, x, ankles, ground);
    if (lowest) {
      const float left = column * (x - picture.width / 2);  // 0 in the middle of the picture
      const float up = column * (ground - *lowest);
      if (!wasInSole) soles.push_back({left, /*right=*/left, up});
      // Each column makes the sole wider. Its lowest place says how far it is above the ground.
      soles.back().right = left + column;
      soles.back().up = std::min(soles.back().up, up);
    }
    wasInSole = lowest.has_value();
  }
  constexpr float leastWidth = 0.05f;  // Something thinner only hangs down, such as a ribbon.
  std::erase_if(soles, [](const Sole& sole) { return sole.right - sole.left < leastWidth; });
  return soles;
}

// Returns how opaque a small picture of a fighter is at a place, from 0 to 1. The place is on the
// `right` of his feet, or on the left if this is negative, and so far `up` above them. Both are
// parts of his height. Outside the picture there is nothing.
static float OpacityAt(const Bitmap& fighter, float right, float up) {
  const int column = fighter.width / 2 + static_cast<int>(std::floor(right * smallHeight));
  const int row = GroundIn(fighter) - static_cast<int>(up * smallHeight);
  const bool isInside = column >= 0 && column < fighter.width && row >= 0 && row < fighter.height;
  return isInside ? fighter.pixels[row * fighter.width + column].a / 255.0f : 0;
}

// Returns how opaque a fighter is around a place, from 0 to 1: the average of 7 x 7 places, which
// are at most `reach` away on each side. `right` and `up` are measured from his feet, in parts of
// his height. `facing` is -1 if the game shows his picture mirrored.
static float AverageOpacityAround(const Bitmap& fighter, float right, float up, float reach,
                                  float facing) {
  constexpr int steps = 3;  // to each side
  float sum = 0;
  for (int i = -steps; i <= steps; ++i)
    for (int j = -steps; j <= steps; ++j) {
      const float nearUp = up + reach * static_cast<float>(i) / steps;
      const float nearRight = right + reach * static_cast<float>(j) / steps;
      sum += OpacityAt(fighter, facing * nearRight, nearUp);
    }
  constexpr float places = (2 * steps + 1) * (2 * steps + 1);
  return sum / places;
}

// Returns how dark a fighter's shadow is at a point on the ground, from 0 to 1. The point is on the
// `right` of his feet and `behind` them, in parts of his height. `fighter` is a small picture of
// him, and `facing` is -1 if the game shows him mirrored.
static float ShadeOnGround(const Bitmap& fighter, float right, float behind, float facing) {
  // The shadow looks like a low picture of him that lies on the ground and leans to the right. So
  // each point of it belongs to a place on him, which is `up` above his feet.
  constexpr float lengthOfShadow = 0.2f, leaning = 0.62f;
  const float up = behind / lengthOfShadow;
  constexpr float shoes = 0.1f;  // They reach a little below the point where he stands.
  if (up < -shoes || up > 1) return 0;
  const float away = std::max(0.0f, up);  // from 0 at his feet to 1 at the end of the shadow
  const float softness = 0.03f + 0.07f * away, strength = 1 - 0.7f * away;
  return strength * AverageOpacityAround(fighter, right - leaning * up, up, softness, facing);
}

// How dark a fighter's shadow is at the corners of a coarse grid, which lies over its picture.
constexpr int shadeColumns = 80, shadeRows = 24;  // of cells; there is one more corner in each row
using ShadeGrid = std::array<std::array<float, shadeColumns + 1>, shadeRows + 1>;

// Returns how dark the shadow of a fighter is at each corner of a grid that lies over its picture.
// `fighter` is a small picture of him, and `facing` is -1 if the game shows him mirrored.
static ShadeGrid ShadesOnGround(const Bitmap& fighter, float facing) {
  ShadeGrid shades;
  const Vec2 cell = CastShadow::size * Vec2{1.0f / shadeColumns, 1.0f / shadeRows};
  for (int row = 0; row <= shadeRows; ++row)
    for (int column = 0; column <= shadeColumns; ++column) {
      const Vec2 corner = cell * Vec2{static_cast<float>(column), static_cast<float>(row)};
      const Vec2 fromFeet = corner - CastShadow::feet;
      shades[row][column] = ShadeOnGround(fighter, fromFeet.x, /*behind=*/-fromFeet.y, facing);
    }
  return shades;
}

// Returns how dark the shadow is at a place between the corners of the grid: a mixture of the four
// nearest ones. The place is measured in cells of the grid, from its upper left corner.
static float MixedShade(const ShadeGrid& shades, float across, float down) {
  const int left = std::min(static_cast<int>(across), shadeColumns - 1), right = left + 1;
  const int above = std::min(static_cast<int>(down), shadeRows - 1), below = above + 1;
  const float upper = Between(shades[above][left], shades[above][right], across - left);
  const float lower = Between(shades[below][left], shades[below][right], across - left);
  return Between(upper, lower, down - above);
}

// Paints the soft shadow that lies on the ground beside a fighter. `fighter` is a small picture of
// him, and `facing` is -1 if the game shows him mirrored. It takes long to find out how dark the
// shadow is at a point. So this is only done for the corners of a coarse grid.
static void PaintLongShadow(Brush& brush, const Bitmap& fighter, float facing) {
  const ShadeGrid shades = ShadesOnGround(fighter, facing);
  const Vec2 cellsPerUnit{shadeColumns / brush.Size().x, shadeRows / brush.Size().y};
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float across = x * cellsPerUnit.x, down = y * cellsPerUnit.y;  // in cells of the grid
    // The shadow falls to the right, so the picture has less room on the left. What reaches its
    // left edge, such as the shadow of a wing, fades over the last 6 cells.
    const float fading = std::min(1.0f, across / 6);
    return WithOpacity(Rgb(0x101a2c), 0.62f * fading * MixedShade(shades, across, down));
  });
}

// Paints the dark oval under a shoe of a fighter. `fighterHeight` is in units, and `facing` is -1
// if the game shows him mirrored.
static void PaintShadowUnder(Brush& brush, const Sole& sole, float fighterHeight, float facing) {
  // These lengths are parts of his height. The oval is longer than the sole, most of all on the
  // right, away from the light.
  constexpr float beyond = 0.03f, height = 0.05f;
  const float middle = facing * (sole.left + sole.right) / 2;  // 0 is below the middle of him
  const Vec2 place = CastShadow::feet + Vec2{middle + beyond / 2, -sole.up};
  const Vec2 size{sole.right - sole.left + 2 * beyond, height};
  PaintDrawing(brush, "effects/foot-shadow",
               RectAround(place * fighterHeight, size * fighterHeight));
}

// Paints the shadow of a fighter: a long one on the side away from the light, and a dark one under
// each shoe. `pictureName` is that of one of his pictures, such as "strike foe 狼". Some are shown
// mirrored. With `isMirrored`, his figure and his shoes are mirrored here, too, but the shadow
// still falls to the right, because the light always comes from the left.
void PaintCastShadow(Brush& brush, std::string_view pictureName, bool isMirrored) {
  // CastShadow::size is that of the shadow's picture, in parts of the fighter's height.
  const float fighterHeight = brush.Size().x / CastShadow::size.x;
  // The shadow is made from a small picture of him, in which he is `smallHeight` pixels high.
  // RoomIn() says how much larger the whole picture is, since it has room for his weapon.
  const int side = static_cast<int>(RoomIn(pictureName) * smallHeight);
  const Bitmap fighter = Theme::Paint(std::string(pictureName), side, side,
                                      /*pixelsPerUnit=*/smallHeight / fighterHeight);
  const float facing = isMirrored ? -1 : 1;
  PaintLongShadow(brush, fighter, facing);
  for (const Sole& sole : SolesIn(fighter)) PaintShadowUnder(brush, sole, fighterHeight, facing);
}
