#include "spare/GroupExten.h"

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
