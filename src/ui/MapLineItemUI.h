#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"

class MapLineItemUI final : public Component {
 public:
  void Lay(Vec2 from, Vec2 to);
};
