#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"

// Shows a long list with only as many row objects as fit into the view. A row that leaves the view
// at one end is reused at the other. The object also needs a Layout, and the object or one of its
// parents needs a ScrollView. All rows have the size of the first.
class RowWindow final : public Component {
 public:
  std::function<SceneObject&()> make;
  std::function<void(SceneObject& row, int index)> fill;

  // Sets the length of the list, and fills all visible rows again.
  void SetCount(int value);
  Event<int> tapped;

 protected:
  void OnFrameEnd() override { Update(); }

 private:
  struct Row {
    Ref<SceneObject> object;
    int index = -1;  // which row of the list it shows, or -1
    int Place() const;
  };
  void Update();
  void Show(int first, int number);
  void AddRow();

  std::vector<Row> rows;
  int count = 0;
};
