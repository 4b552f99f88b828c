#include "engine/RowWindow.h"

#include <algorithm>
#include <cmath>

#include "engine/Layout.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/TouchArea.h"

int RowWindow::Row::Place() const {
  return object->Index();
}

void RowWindow::SetCount(int value) {
  count = std::max(0, value);
  for (Row& row : rows) row.index = -1;
  Update();
}

void RowWindow::Update() {
  auto& layout = *Object().Get<Layout>();
  const bool isRow = layout.Get().kind == Layout::Kind::Row;
  const int perLine = isRow ? 1 : layout.Get().columns;
  if (rows.empty() && count > 0) Show(0, 1);  // whose size says how many there is room for
  const Vec2 size = Object().Size(), step = layout.Step(), shift = layout.Shift();
  const float lineLength = isRow ? step.x : step.y;
  if (count > 0 && (lineLength <= 0 || !Object().IsActiveInTree())) return;
  const int firstLine = count > 0 ? static_cast<int>((isRow ? shift.x : shift.y) / lineLength) : 0;
  const int lines =
      count > 0 ? static_cast<int>(std::ceil((isRow ? size.x : size.y) / lineLength)) + 1 : 0;
  // The last lines stay filled when the list has become shorter.
  const int mostFirst = std::max(0, (count + perLine - 1) / perLine - lines) * perLine;
  const int first = std::min(firstLine * perLine, mostFirst);
  Show(first, std::min(count - first, lines * perLine));
}

void RowWindow::AddRow() {
  SceneObject& object = make();
  rows.push_back({&object});
  if (!tapped.HasListeners()) return;
  object.GetOrAdd<TouchArea>().tapped.Add({&object, [this, &object] {
                                             const auto row = std::ranges::find(
                                                 rows, Ref<SceneObject>(&object), &Row::object);
                                             if (row != rows.end()) tapped.Fire(row->index);
                                           }});
}

// Rows that stay in sight keep what they show; the others are taken for what is new.
void RowWindow::Show(int first, int number) {
  std::erase_if(rows, [](const Row& row) { return !row.object; });
  while (std::ssize(rows) < number) AddRow();
  std::vector<Row> ordered(rows.size()), free;
  for (const Row& row : rows) {
    const int place = row.index - first;
    if (row.index >= 0 && place >= 0 && place < number)
      ordered[place] = row;
    else
      free.push_back(row);
  }
  int at = rows.empty() ? 0 : std::ranges::min(rows, {}, &Row::Place).Place();
  for (Row& row : ordered) {
    if (!row.object) {
      row = free.back();
      free.pop_back();
    }
    row.object->SetIndex(at++);
  }
  rows = std::move(ordered);

  for (int i = 0; i < std::ssize(rows); ++i) {
    Row& row = rows[i];
    row.object->SetActive(i < number);
    if (i >= number) row.index = -1;
    if (i >= number || std::exchange(row.index, first + i) == first + i) continue;
    // A row that can't be filled leaves a gap, so that the others keep their places.
    row.object->SetAlpha(0);
    Log::Guard(*row.object, "filling", [&] {
      fill(*row.object, first + i);
      row.object->SetAlpha(1);
    });
  }
  Object().Get<Layout>()->SetWindow(first, count);
}
