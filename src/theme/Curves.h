#pragma once

#include <array>
#include <span>

#include "theme/Brush.h"

// Shapes with curved edges, for living things and cloth.

// Returns a closed line that runs smoothly through some corners. Each side becomes four pieces.
inline std::vector<Vec2> SmoothLoop(std::span<const Vec2> corners) {
  constexpr int pieces = 4;
  const size_t count = corners.size();
  std::vector<Vec2> loop;
  for (size_t i = 0; i < count; ++i) {
    const Vec2 before = corners[(i + count - 1) % count], from = corners[i];
    const Vec2 to = corners[(i + 1) % count], after = corners[(i + 2) % count];
    for (int piece = 0; piece < pieces; ++piece) {
      const float part = static_cast<float>(piece) / pieces, rest = 1 - part;
      const Vec2 bend = (from * 2 - before - to) * rest + (to * 2 - from - after) * part;
      loop.push_back(from * rest + to * part + bend * (part * rest * 0.5f));
    }
  }
  return loop;
}

// A closed shape whose edge runs smoothly through all of these corners.
inline auto Blob(std::span<const Vec2> corners) {
  return Distance([loop = SmoothLoop(corners)](float x, float y) {
    float nearest = 1e9f;  // the squared distance from the edge
    bool isInside = false;
    Vec2 from = loop.back();
    for (const Vec2 to : loop) {
      const Vec2 way = to - from, here = Vec2{x, y} - from;
      const float squared = std::max(way.x * way.x + way.y * way.y, 1e-6f);
      const float along = std::clamp((here.x * way.x + here.y * way.y) / squared, 0.0f, 1.0f);
      const Vec2 away = here - way * along;
      nearest = std::min(nearest, away.x * away.x + away.y * away.y);
      // A point is inside if a line from it to the right crosses the edge an odd number of times.
      if ((from.y > y) != (to.y > y) && here.x < way.x * here.y / way.y) isInside = !isInside;
      from = to;
    }
    return isInside ? -std::sqrt(nearest) : std::sqrt(nearest);
  });
}

// A curved stroke, like one of a brush. It begins and ends with different widths.
struct Curve {
  Vec2 from, over, to;  // it bends towards `over`, but doesn't reach it
  float startWidth, endWidth;

  Vec2 At(float part) const {
    const float rest = 1 - part;
    return from * (rest * rest) + over * (2 * part * rest) + to * (part * part);
  }
  float WidthAt(float part) const { return startWidth + (endWidth - startWidth) * part; }
};

inline auto Stroke(const Curve& curve) {
  constexpr int pieces = 8;
  std::array<Vec2, pieces + 1> points;
  for (int i = 0; i <= pieces; ++i) points[i] = curve.At(static_cast<float>(i) / pieces);
  return Distance([=](float x, float y) {
    float nearest = 1e9f;
    for (int i = 0; i < pieces; ++i) {
      const Vec2 way = points[i + 1] - points[i], here = Vec2{x, y} - points[i];
      const float squared = std::max(way.x * way.x + way.y * way.y, 1e-6f);
      const float along = std::clamp((here.x * way.x + here.y * way.y) / squared, 0.0f, 1.0f);
      const Vec2 away = here - way * along;
      const float half = curve.WidthAt((static_cast<float>(i) + along) / pieces) / 2;
      nearest = std::min(nearest, std::sqrt(away.x * away.x + away.y * away.y) - half);
    }
    return nearest;
  });
}
