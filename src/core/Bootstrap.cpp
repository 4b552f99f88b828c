#include "core/Bootstrap.h"

#include "engine/Log.h"
#include "engine/SceneObject.h"

namespace {

// Attaches an object to the top or the bottom of the screen. It keeps its height. The vertical
// position in its template stays, too, but as an offset from the new place.
void AttachToEdge(SceneObject& rect, bool isAtTop, float margin) {
  Placement place = rect.GetPlacement();
  const float height = rect.Size().y, offset = place.position.y;
  if (place.anchorMin.y != place.anchorMax.y) place.size.y = height;  // it was stretched
  place.anchorMin.y = place.anchorMax.y = isAtTop ? 1 : 0;
  const float abovePivot = (1 - place.pivot.y) * height, belowPivot = place.pivot.y * height;
  place.position.y = offset + (isAtTop ? -margin - abovePivot : margin + belowPivot);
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

// On a tall screen, keeps an object out of the margins that stay free above and below the panels.
void Bootstrap::SetWindowHeight(SceneObject& rect, int mid) {
  constexpr int atTop = 1, atBottom = -1;  // any other `mid`: it fills the height
  constexpr float negligible = 10, notch = 49, barBelow = 39;
  const float heightLeftFree = tempScreenHeight;  // by both margins together
  if (heightLeftFree <= negligible) return;
  // An iPhone's margins are as high as its notch above and its bar below.
  const float top = isIphone ? notch : heightLeftFree / 2;
  const float bottom = isIphone ? barBelow : heightLeftFree / 2;
  if (mid == atTop) return AttachToEdge(rect, /*isAtTop=*/true, top);
  if (mid == atBottom) return AttachToEdge(rect, /*isAtTop=*/false, bottom);
  KeepMargins(rect, top, bottom);
}
