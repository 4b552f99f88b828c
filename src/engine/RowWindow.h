#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"

// Creates only the visible rows of a long list. All rows have the same size.
class RowWindow final : public Component {
 public:
  std::function<SceneObject&()> make;
  std::function<void(SceneObject& row, int index)> fill;

  void SetCount(int value);  // the length of the list; fills all visible rows again
  Event<int> tapped;

 protected:
  void OnFrameEnd() override { Update(); }

 private:
  struct Row {
    Ref<SceneObject> object;
    int index = -1;  // which row of the list it shows, or -1
  };
  void Update();
  void Show(int first, int number);
  void AddRow();
  void Reorder(int first, int number);
  void Fill(Row& row, int index);

  std::vector<Row> rows;
  int count = 0;
};
