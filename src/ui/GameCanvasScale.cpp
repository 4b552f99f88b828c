#include "ui/GameCanvasScale.h"

#include "core/Bootstrap.h"
#include "engine/Stage.h"
#include "player/LocalCacheData.h"

void GameCanvasScale::OnFirstFrame() {
  const Vec2 size = Stage::Get().screen.Size();
  const float shape = size.y / size.x;
  if (LocalCacheData::isQuanPing02 && !Bootstrap::isIphone)
    return Bootstrap::SetTempScreenHeight(0);
  const float least = LocalCacheData::isQuanPing ? 1.96f : 1.775f;
  if (shape >= least) Bootstrap::SetTempScreenHeight(size.y - least * size.x);
}
