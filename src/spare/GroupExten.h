#pragma once

#include "engine/RowWindow.h"
#include "engine/SceneObject.h"

// A list for templates that shows any number of things in the few cells that are in sight. A panel
// that knows its cells' class has LongRows for that.
class GroupExten final : public Component {
 public:
  // The cell is the template's first one, or a copy. The action fills it with what has that index.
  void SetAmount(int count, std::function<void(SceneObject& cell, int index)> action);

 private:
  Ref<SceneObject> pattern;
};
