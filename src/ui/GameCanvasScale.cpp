#include "ui/GameCanvasScale.h"

#include "core/Bootstrap.h"
#include "engine/Stage.h"
#include "player/LocalCacheData.h"

// On tall screens, panels leave some of the height free, so that a notch doesn't cover them. With
// the player's setting isQuanPing ("full screen") they leave less, and with isQuanPing02 nothing.
// iPhones ignore isQuanPing02, because their notch would cover the panels.
void GameCanvasScale::OnFirstFrame() {
  const bool usesWholeScreen = LocalCacheData::isQuanPing02 && !Bootstrap::isIphone;
  if (usesWholeScreen) return Bootstrap::SetTempScreenHeight(0);
  // The greatest height of a panel, in widths of the screen.
  constexpr float usual = 1.775f, larger = 1.96f;
  const float highest = LocalCacheData::isQuanPing ? larger : usual;
  const Vec2 screen = Stage::Get().screen.Size();
  const float heightLeftFree = screen.y - highest * screen.x;
  if (heightLeftFree >= 0) Bootstrap::SetTempScreenHeight(heightLeftFree);
}
