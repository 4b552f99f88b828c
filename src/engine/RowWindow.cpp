#include "engine/RowWindow.h"

#include <algorithm>
#include <cmath>

#include "engine/Layout.h"
#include "engine/Log.h"
#include "engine/ScrollView.h"
#include "engine/Stage.h"

namespace {

// Which part of a list the player can see, along the direction in which it scrolls.
struct VisiblePart {
  float begin, length;
};

// The ScrollView can belong to the list itself or to a page that contains the list.
VisiblePart VisiblePartOf(const SceneObject& list, const Layout& layout, bool scrollsSideways) {
  const auto* view = list.GetAbove<ScrollView>();
  const Rect whole = list.ScreenRect();
  const Rect visible = view ? view->Object().ScreenRect() : whole;
  if (scrollsSideways) return {visible.min.x - whole.min.x + layout.Shift().x, visible.size.x};
  return {whole.Max().y - visible.Max().y + layout.Shift().y, visible.size.y};
}

}  // namespace

void RowWindow::SetCount(int value) {
  count = std::max(0, value);
  for (Row& row : rows) row.index = -1;
  Update();
}

// Finds out which rows of a long list are visible. Only these have objects.
void RowWindow::Update() {
  if (count == 0) return Show(0, 0);
  // Creates the first row, because its size determines how many rows fit.
  if (std::ranges::none_of(rows, [](const Row& row) { return row.index >= 0; })) Show(0, 1);
  if (!Object().IsActiveInTree()) return;
  Stage::Get().UpdateLayout();  // measures the first row
  // A line is one row of the list, or several that a grid shows side by side.
  const auto& layout = *Object().Get<Layout>();
  const bool isSideways = layout.Get().kind == Layout::Kind::Row;
  const int rowsPerLine = isSideways ? 1 : layout.Get().columns;
  const float lineSize = isSideways ? layout.Step().x : layout.Step().y;
  if (lineSize <= 0) return;
  const VisiblePart visible = VisiblePartOf(Object(), layout, isSideways);
  const int visibleLines = static_cast<int>(std::ceil(visible.length / lineSize)) + 1;
  const int allLines = (count + rowsPerLine - 1) / rowsPerLine;
  const int firstLine = std::clamp(static_cast<int>(visible.begin / lineSize), 0,
                                   std::max(0, allLines - visibleLines));
  const int first = firstLine * rowsPerLine;
  Show(first, std::min(count - first, visibleLines * rowsPerLine));
}

// Creates another object that can show rows of the list.
void RowWindow::AddRow() {
  SceneObject& object = make();
  rows.push_back({&object});
  if (!tapped.HasListeners()) return;  // lists add theirs before their first row is created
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
  if (!rows.empty()) Reorder(first, number);
  for (int i = 0; i < std::ssize(rows); ++i) Fill(rows[i], i < number ? first + i : -1);
  Object().Get<Layout>()->SetWindow(first, count);
}

// Brings `rows` into the order of the list, where the `number` rows from `first` are visible now.
// Objects whose row stays visible go on showing it. Show fills or hides the others afterwards. They
// keep their order, so that SetCount doesn't change which row is under the player's finger.
void RowWindow::Reorder(int first, int number) {
  std::vector<Row> ordered(rows.size()), unused;  // `rows` has at least `number` elements
  for (const Row& row : rows) {
    const bool staysVisible = row.index >= first && row.index < first + number;
    if (staysVisible)
      ordered[row.index - first] = row;
    else
      unused.push_back(row);
  }
  auto nextUnused = unused.begin();
  for (Row& row : ordered)
    if (!row.object) row = *nextUnused++;
  rows = std::move(ordered);
  // Brings the objects into the same order, in the places that they have among their siblings.
  const auto place = [](const Row& row) { return row.object->Index(); };
  int next = place(*std::ranges::min_element(rows, {}, place));
  for (Row& row : rows) row.object->SetIndex(next++);
}

// Lets an object show the row with this index, or hides it for -1.
void RowWindow::Fill(Row& row, int index) {
  const bool isShown = index >= 0, isFilled = row.index == index;
  row.object->SetActive(isShown);
  row.index = index;
  if (!isShown || isFilled) return;
  // If filling fails, the row stays invisible and the others keep their places.
  row.object->SetAlpha(0);
  Log::Guard(*row.object, "filling", [&] {
    fill(*row.object, index);
    row.object->SetAlpha(1);
  });
}
