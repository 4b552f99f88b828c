#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Geometry.h"

// The line of a road between two places on a map.
class MapLineItemUI final : public Component {
 public:
  // `place` is the name of the place where the road ends. Some roads have bends of their own.
  void Lay(Vec2 from, Vec2 to, const std::string& place = "");
};
