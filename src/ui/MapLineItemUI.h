#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"

// The line of a road between two places on a map.
class MapLineItemUI final : public Component {
 public:
  void Lay(Vec2 from, Vec2 to);
};
