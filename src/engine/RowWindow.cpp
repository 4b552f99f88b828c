#include "engine/RowWindow.h"

#include <algorithm>
#include <cmath>

#include "engine/Layout.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/ScrollView.h"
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
  if (count == 0) return Show(0, 0);
  // Creates the first row, because its size determines how many rows fit.
  if (std::ranges::none_of(rows, [](const Row& row) { return row.index >= 0; })) Show(0, 1);
  if (!Object().IsActiveInTree()) return;
  const auto& layout = *Object().Get<Layout>();
  const bool isRow = layout.Get().kind == Layout::Kind::Row;
  const int perLine = isRow ? 1 : layout.Get().columns;

  // `sight` is the area in which the list can be seen. The ScrollView can belong to the list itself
  // or to a page that contains the list.
  const auto* view = Object().GetAbove<ScrollView>();
  const Rect list = Object().ScreenRect();
  const Rect sight = view ? view->Object().ScreenRect() : list;
  const float line = isRow ? layout.Step().x : layout.Step().y;
  if (line <= 0) return;
  const float before = isRow ? sight.min.x - list.min.x + layout.Shift().x
                             : list.Max().y - sight.Max().y + layout.Shift().y;
  const float length = isRow ? sight.size.x : sight.size.y;
  const int lines = static_cast<int>(std::ceil(length / line)) + 1;
  const int all = (count + perLine - 1) / perLine;
  const int first = std::clamp(static_cast<int>(before / line), 0, std::max(0, all - lines));
  Show(first * perLine, std::min(count - first * perLine, lines * perLine));
}

void RowWindow::AddRow() {
  SceneObject& object = make();
  rows.push_back({&object});
  if (!tapped.HasListeners()) return;
  // The object shows another row after each scrolling, so the tap looks up which one it is now.
  const auto tell = [this, &object] {
    const auto row = std::ranges::find(rows, Ref<SceneObject>(&object), &Row::object);
    if (row != rows.end()) tapped.Fire(row->index);
  };
  object.GetOrAdd<TouchArea>().tapped.Add({&object, tell});
}

// Shows `number` rows from `first`, and fills only those that weren't visible before.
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
    const bool isShown = i < number;
    const int index = isShown ? first + i : -1;
    const bool isFilled = row.index == index;
    row.object->SetActive(isShown);
    row.index = index;
    if (!isShown || isFilled) continue;
    // If filling fails, the row stays invisible and the others keep their places.
    row.object->SetAlpha(0);
    Log::Guard(*row.object, "filling", [&] {
      fill(*row.object, index);
      row.object->SetAlpha(1);
    });
  }
  Object().Get<Layout>()->SetWindow(first, count);
}
