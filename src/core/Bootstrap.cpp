#include "core/Bootstrap.h"

#include "engine/Log.h"
#include "engine/SceneObject.h"

void Bootstrap::SetTempScreenHeight(float value) {
  if (std::exchange(bSetScreenHeight, true)) return;
  tempScreenHeight = value;
  Log::Info("{}", value);
}

void Bootstrap::SetWindowHeight(SceneObject& rect, int mid) {
  constexpr float least = 10;
  if (tempScreenHeight <= least) return;
  const float top = isIphone ? 49 : tempScreenHeight / 2;
  const float bottom = isIphone ? 39 : tempScreenHeight / 2;
  const float height = rect.Size().y;
  Placement place = rect.GetPlacement();
  if (mid == 1 || mid == -1) {
    // Attaches the object to the top edge of the screen (mid is 1) or to the bottom edge (mid is
    // -1), and leaves the space `top` or `bottom` free there. The object keeps its height.
    if (place.anchorMin.y != place.anchorMax.y) place.size.y = height;
    place.anchorMin.y = place.anchorMax.y = mid == 1 ? 1 : 0;
    place.position.y +=
        mid == 1 ? -top - (1 - place.pivot.y) * height : bottom + place.pivot.y * height;
  } else {
    place.size.y -= top + bottom;
    place.position.y += bottom - (top + bottom) * place.pivot.y;
  }
  rect.SetPlacement(place);
}
