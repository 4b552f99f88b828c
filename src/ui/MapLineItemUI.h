#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Geometry.h"

// The line of a road between two places on a map.
class MapLineItemUI final : public Component {
 public:
  void Lay(Vec2 from, Vec2 to);
  // Lays a light on the road to a place of the main world. The land shows the road itself.
  void LightUp(const std::string& place);
};
