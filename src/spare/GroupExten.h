#pragma once

#include "engine/RowWindow.h"
#include "engine/SceneObject.h"

// A list of any length that only makes the few cells in sight, for cells that have no class of
// their own. For others a panel has LongRows.
class GroupExten final : public Component {
 public:
  // Sets how many items the list has. The action fills a cell, which is a copy of the template's
  // first one, with the item of that index.
  void SetAmount(int count, std::function<void(SceneObject& cell, int index)> action);

 private:
  Ref<SceneObject> pattern;
};
