#pragma once

#include "engine/RowWindow.h"
#include "engine/SceneObject.h"

// A list of any length that creates only the cells in sight. It is for cells that have no class of
// their own; for all others use LongRows.
class GroupExten final : public Component {
 public:
  // Sets the length of the list. `action` fills a cell with the item of the given index. All cells
  // are copies of the first one in the template.
  void SetAmount(int count, std::function<void(SceneObject& cell, int index)> action);

 private:
  Ref<SceneObject> pattern;
};
