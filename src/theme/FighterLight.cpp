#include "theme/FighterLight.h"

#include "theme/Brush.h"
#include "theme/Wash.h"

// Returns by what the sun multiplies the colours at a point of a fighter: 1 changes nothing. The
// point is in parts of his size. The light comes from the upper left.
static float SunlightAt(Vec2 point) {
  constexpr Vec2 brightest{0.1f, 0.1f};
  return Between(1.1f, 0.9f, SmoothStep(Length(point - brightest)));
}

// Returns whether a point of a figure is on its bright rim: 1 if it is, 0 if not, and a number in
// between at the soft edges of the rim. The rim is on the side from which light comes. It begins
// and ends at these depths, measured from the figure's edge, and so leaves out the dark contour.
static float PartOnRim(const Brush& brush, Vec2 point, Vec2 towardsLight, float rimBegins,
                       float rimEnds) {
  const auto opacityAhead = [&](float distance) {
    return brush.OpacityAt((point + towardsLight * distance) * brush.PixelsPerUnit());
  };
  // A point on the rim is near the edge: there is nothing of the figure any more if one goes on by
  // `rimEnds` towards the light. But it isn't on the contour: after `rimBegins`, there still is.
  const float isNearEdge = 1 - opacityAhead(rimEnds);
  if (isNearEdge <= 0) return 0;
  const float isInsideContour = opacityAhead(rimBegins);
  return isNearEdge * isInsideContour;  // Only if both are 1, the point is fully on the rim.
}

// Lights a fighter by the sun, like the ground in the picture behind him. On the side towards the
// sun, he gets a bright rim along the inside of his dark contour.
void LightByDay(Brush& brush, Rect fighter) {
  const float size = fighter.size.x;
  brush.Light([&](Vec2 point) {
    constexpr Vec2 towardsSun{-0.7f, -0.7f};
    const float rim =
        PartOnRim(brush, point, towardsSun, /*rimBegins=*/0.006f * size, /*rimEnds=*/0.016f * size);
    const float brightness = SunlightAt((point - fighter.min) * (1 / size));
    return brightness * (1 + 0.35f * rim);
  });
}

// Lights a fighter by the flash of a blow on the front of his breast. What is farther from it gets
// darker. His edges on the side from which the blow comes are brightest, but for the contour, the
// dark line around him.
void LightByFlash(Brush& brush, Rect fighter, bool comesFromLeft) {
  const float size = fighter.size.x, reach = 0.62f * size;
  const Vec2 breast{comesFromLeft ? 0.3f : 0.7f, 0.5f};  // in parts of his size
  const Vec2 flash = fighter.min + breast * fighter.size;
  const Vec2 towardsAttacker{comesFromLeft ? -1.0f : 1.0f, 0};
  brush.Light([&](Vec2 point) {
    const float rim = PartOnRim(brush, point, towardsAttacker, /*rimBegins=*/0.007f * size,
                                /*rimEnds=*/0.028f * size);
    const float brightness = Between(1.16f, 0.88f, SmoothStep(Length(point - flash) / reach));
    return brightness * (1 + 0.5f * rim);
  });
}
