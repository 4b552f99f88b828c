#include "core/Bootstrap.h"

#include "engine/Log.h"
#include "engine/SceneObject.h"

namespace {

// Attaches an object to the top or the bottom of the screen. It keeps its height.
void AttachToEdge(SceneObject& rect, bool isAtTop, float margin) {
  Placement place = rect.GetPlacement();
  const float height = rect.Size().y;
  if (place.anchorMin.y != place.anchorMax.y) place.size.y = height;  // it was stretched
  place.anchorMin.y = place.anchorMax.y = isAtTop ? 1 : 0;
  const float abovePivot = (1 - place.pivot.y) * height, belowPivot = place.pivot.y * height;
  place.position.y += isAtTop ? -margin - abovePivot : margin + belowPivot;
  rect.SetPlacement(place);
}

// Makes an object that fills the height of the screen lower, so that these margins stay free.
void KeepMargins(SceneObject& rect, float top, float bottom) {
  Placement place = rect.GetPlacement();
  place.size.y -= top + bottom;
  place.position.y += bottom - (top + bottom) * place.pivot.y;
  rect.SetPlacement(place);
}

}  // namespace

void Bootstrap::SetTempScreenHeight(float value) {
  if (std::exchange(bSetScreenHeight, true)) return;
  tempScreenHeight = value;
  Log::Info("{}", value);
}

// Keeps an object out of the space that stays free on a tall screen. `mid` is 1 for an object at
// the top, -1 for one at the bottom, and 0 for one that fills the height.
void Bootstrap::SetWindowHeight(SceneObject& rect, int mid) {
  constexpr float negligible = 10, notch = 49, barBelow = 39;
  if (tempScreenHeight <= negligible) return;
  // An iPhone has a notch above and a bar below. On other phones, panels stay in the middle of a
  // tall screen.
  const float top = isIphone ? notch : tempScreenHeight / 2;
  const float bottom = isIphone ? barBelow : tempScreenHeight / 2;
  const bool isAtTop = mid == 1, isAtBottom = mid == -1;
  if (isAtTop || isAtBottom)
    AttachToEdge(rect, isAtTop, isAtTop ? top : bottom);
  else
    KeepMargins(rect, top, bottom);
}
