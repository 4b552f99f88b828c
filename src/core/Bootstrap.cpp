#include "core/Bootstrap.h"

#include "engine/Log.h"
#include "engine/SceneObject.h"

void Bootstrap::SetTempScreenHeight(float value) {
  if (std::exchange(bSetScreenHeight, true)) return;
  tempScreenHeight = value;
  Log::Info("{}", value);
}

// Keeps an object out of the space that stays free on a tall screen. `mid` is 1 for an object at
// the top, -1 for one at the bottom, and 0 for one that fills the height.
void Bootstrap::SetWindowHeight(SceneObject& rect, int mid) {
  constexpr float negligible = 10;
  if (tempScreenHeight <= negligible) return;
  // How much stays free at the top and at the bottom of the screen. An iPhone has a notch above and
  // a bar below. On other phones, panels stay in the middle of a tall screen.
  const float top = isIphone ? 49 : tempScreenHeight / 2;
  const float bottom = isIphone ? 39 : tempScreenHeight / 2;
  const bool isAtTop = mid == 1, isAtBottom = mid == -1;
  Placement place = rect.GetPlacement();
  if (isAtTop || isAtBottom) {
    // Attaches the object to this edge of the screen. It keeps its height.
    const float height = rect.Size().y;
    if (place.anchorMin.y != place.anchorMax.y) place.size.y = height;
    place.anchorMin.y = place.anchorMax.y = isAtTop ? 1 : 0;
    place.position.y +=
        isAtTop ? -top - (1 - place.pivot.y) * height : bottom + place.pivot.y * height;
  } else {
    // Makes the object lower, so that it ends where the free space begins.
    place.size.y -= top + bottom;
    place.position.y += bottom - (top + bottom) * place.pivot.y;
  }
  rect.SetPlacement(place);
}
