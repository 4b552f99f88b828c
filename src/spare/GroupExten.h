#pragma once

#include "engine/RowWindow.h"
#include "engine/SceneObject.h"

// A list of any length that creates only the cells in sight. Use it when the cells have no C++
// class of their own, and LongRows when they have one.
class GroupExten final : public Component {
 public:
  // Sets the length of the list. `action` fills a cell with the item of the given index. All cells
  // are copies of the first cell in the panel's XML file.
  void SetAmount(int count, std::function<void(SceneObject& cell, int index)> action);

 private:
  Ref<SceneObject> pattern;
};
