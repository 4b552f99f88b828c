#pragma once

#include <vector>

#include "theme/Options.h"
#include "theme/Transform.h"

// Bends a figure as if it had a spine: what is above a point turns around it, the higher the more.
class Bend {
 public:
  // The spine turns by so many `degrees` on each 100 units: to the right, or to the left if this is
  // negative. It bends from the point `root` upwards, on this `length`. Above that, it is straight.
  Bend(float degrees, Vec2 root, float length, const Transform& toPixels)
      : root(toPixels.PlaceOf(root)),
        degreesPerPixel(degrees / (100 * toPixels.Scale())),
        bentLength(length * toPixels.Scale()) {}

  Vec2 PlaceOf(Vec2 point) const;  // of a figure, when it is bent

 private:
  Vec2 root;
  float degreesPerPixel;  // to the right, or to the left if negative
  float bentLength;       // of the spine, in pixels; what is above is straight
};

// Returns all bends of a figure, from top to bottom. It has none without the option `bend`.
std::vector<Bend> BendsOf(const Options& options, const Transform& toPixels);
