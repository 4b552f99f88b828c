#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"

// The rows of a long list that are in sight, and no others: a row that leaves at one end comes back
// at the other and shows something else. Stands beside a Layout and its ScrollView. All rows are as
// large as the first.
class RowWindow final : public Component {
 public:
  std::function<SceneObject&()> make;
  std::function<void(SceneObject& row, int index)> fill;

  // Fills the rows anew.
  void SetCount(int value);
  Event<int> tapped;

 protected:
  void OnFrameEnd() override { Update(); }

 private:
  struct Row {
    Ref<SceneObject> object;
    int index = -1;  // of what it shows
    int Place() const;
  };
  void Update();
  void Show(int first, int number);
  void AddRow();

  std::vector<Row> rows;
  int count = 0;
};
