#pragma once

#include "engine/RowWindow.h"
#include "engine/SceneObject.h"

// A list that creates only its visible cells. If the cells have a C++ class, use LongRows instead.
class GroupExten final : public Component {
 public:
  void SetAmount(int count, std::function<void(SceneObject& cell, int index)> action);

 private:
  Ref<SceneObject> pattern;
};
