#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"

// A line on a map that shows a way from one place to another.
class MapLineItemUI final : public Component {
 public:
  void Lay(Vec2 from, Vec2 to);
};
