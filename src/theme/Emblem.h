#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "theme/Brush.h"

// The icon of a thing, as a shape that a brush can fill.
class Emblem {
 public:
  // Finds the emblem for a name. `kind` is a list of words in assets/emblems/, such as "skill".
  // Returns nothing if the name ends with none of them. `place` must be a square.
  static std::optional<Emblem> Find(std::string_view kind, std::string_view name, Rect place);
  // Finds the emblem for the last word in a text that has one.
  static std::optional<Emblem> FindWithin(std::string_view kind, std::string_view text, Rect place);

  static constexpr bool tellsDistance = true;
  float operator()(float x, float y) const;

 private:
  Emblem(std::string_view shape, Rect place);

  Rect place;
  std::shared_ptr<const Field> distances;  // shared, because brushes copy shapes
};
