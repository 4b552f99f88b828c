#include "ui/UIDragPanel.h"

#include <algorithm>

#include "engine/SceneObject.h"
#include "engine/TouchArea.h"

void UIDragPanel::OnCreate() {
  auto& area = Object().GetOrAdd<TouchArea>();
  area.dragged.Add({this, [this](Vec2 way) { MoveClick(way.x, false); }});
  area.dragEnded.Add({this, [this] {
                        if (newRect) SetRect(*newRect);
                      }});
}

// Places the pages in a row, from left to right, and shows the first one.
void UIDragPanel::Init(const std::vector<SceneObject*>& list) {
  listGo.assign(list.begin(), list.end());
  for (size_t i = 0; i < listGo.size(); ++i)
    listGo[i]->SetPosition({static_cast<float>(i) * (Width() + spacing), 0});
  MoveClick(0, true);
}

void UIDragPanel::SetRect(SceneObject& rs) {
  MoveClick(-rs.GetPlacement().position.x, true);
}

float UIDragPanel::Width() const {
  return listGo.empty() ? 0 : listGo.front()->GetPlacement().size.x;
}

void UIDragPanel::MoveClick(float x, bool Dotweeing) {
  std::erase_if(listGo, [](const auto& page) { return !page; });
  if (listGo.empty()) return;
  MovePages(x);
  ReusePages(x);
  if (Dotweeing && newRect) UIDragCall.Fire(*newRect);
}

// Moves all pages, and enlarges those near the middle. The largest is the chosen page, newRect.
void UIDragPanel::MovePages(float distance) {
  constexpr float growth = 0.34f;  // a page in the middle is larger by this part
  newRect = {};
  float largest = 0;
  for (const auto& page : listGo) {
    const Vec2 at = page->GetPlacement().position + Vec2{distance, 0};
    page->SetPosition(at);
    const float widthsAway = std::abs(at.x) / Width();
    const bool isFar = widthsAway > 1;
    const float scale = isFar ? minScale : 1 + growth * (1 - widthsAway);
    page->SetScale(scale);
    if (isFar || scale <= largest) continue;
    newRect = page;
    largest = scale;
  }
}

// When a page has left the screen on one side, it is moved to the other side. So the player can
// drag on without end. `distance` is how far the pages have just moved to the right.
void UIDragPanel::ReusePages(float distance) {
  const float farthestVisible = Object().Size().x / 2 + Width() / 2, step = Width() + spacing;
  const auto xOf = [](const Ref<SceneObject>& page) { return page->GetPlacement().position.x; };
  const auto moveTo = [&](const Ref<SceneObject>& page, float to) {
    page->SetPosition({to, page->GetPlacement().position.y});
  };
  while (distance < 0 && xOf(listGo.front()) < -farthestVisible) {
    moveTo(listGo.front(), xOf(listGo.back()) + step);
    std::ranges::rotate(listGo, listGo.begin() + 1);  // the first page becomes the last one
  }
  while (distance >= 0 && xOf(listGo.back()) > farthestVisible) {
    moveTo(listGo.back(), xOf(listGo.front()) - step);
    std::ranges::rotate(listGo, listGo.end() - 1);  // the last page becomes the first one
  }
}
