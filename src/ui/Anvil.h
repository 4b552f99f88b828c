#pragma once

#include <string_view>

#include "ui/Widgets.h"

struct Inventory;

// The smithy at the foot of pages where equipment or treasures are changed: <Forge/> in templates.
class Anvil final : public Component {
 public:
  // Shows what this work needs, such as a cup of blood for 血祭. The list `benches` has all kinds.
  void SetWork(std::string_view work);
  // Shows the thing above the anvil. Without one (nullptr), only the anvil is seen.
  void Lay(const Inventory* row);
  void Lay(std::string_view name, int quality);

 private:
  Image tool{this, "tool"};
  Group light{this, "light"};
  Image thing{this, "light/thing"};
};
