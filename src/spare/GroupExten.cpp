#include "spare/GroupExten.h"

// Shows a list with `count` cells, which are copies of its first child. `action` fills a cell.
void GroupExten::SetAmount(int count, std::function<void(SceneObject& cell, int index)> action) {
  if (!pattern) {
    pattern = Object().Children().at(0);
    pattern->SetActive(false);
  }
  auto& window = Object().GetOrAdd<RowWindow>();
  window.make = [this]() -> SceneObject& { return pattern->Clone(Object()); };
  window.fill = std::move(action);
  window.SetCount(count);
}
