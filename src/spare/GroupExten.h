#pragma once

#include "engine/RowWindow.h"
#include "engine/SceneObject.h"

// A list that creates only the cells which are visible. If the cells have a C++ class, use LongRows
// instead.
class GroupExten final : public Component {
 public:
  // Sets how many items the list has. `action` gets a cell and an index, and shows the item with
  // this index in the cell.
  void SetAmount(int count, std::function<void(SceneObject& cell, int index)> action);

 private:
  Ref<SceneObject> pattern;
};
