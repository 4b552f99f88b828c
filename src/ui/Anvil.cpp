/*
 * Chooses the pictures by names put together from the work, or from a thing's quality and name.
 */
#include "ui/Anvil.h"

#include <fmt/format.h>

#include "config/item.h"

void Anvil::SetWork(std::string_view work) {
  tool.SetPicture(fmt::format("bench {}", work));
}

// With nullptr the old picture stays set, but is hidden together with its parent, the light.
void Anvil::Lay(const Inventory* row) {
  light.SetActive(row != nullptr);
  if (row) Lay(row->name, row->quality);
}

// Quality 3 and the name "x" give the picture "thing 3 x".
void Anvil::Lay(std::string_view name, int quality) {
  light.SetActive(true);
  thing.SetPicture(fmt::format("thing {} {}", quality, name));
}
