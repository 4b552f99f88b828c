#pragma once

#include "engine/RowWindow.h"
#include "engine/SceneObject.h"

// A long list that creates only the visible cells. For cells with a C++ class, use LongRows.
class GroupExten final : public Component {
 public:
  // Sets the list's length. `action` fills a cell with the item at this index.
  void SetAmount(int count, std::function<void(SceneObject& cell, int index)> action);

 private:
  Ref<SceneObject> pattern;
};
