#include "core/PassthoughEffect.h"

#include "engine/Picture.h"
#include "engine/SceneObject.h"
#include "engine/TouchArea.h"
#include "engine/Tween.h"
#include "ui/MyUiManger.h"

// The screen turns black, the action runs unseen, and the screen becomes visible again.
void PassthoughEffect::StartPassThoughEffect(Callback<> action) {
  if (maskbg) maskbg->Destroy();
  maskbg = &MyUiManger::LayerObject(Layer::Alert).Make("maskbg");  // below the toasts
  maskbg->SetPlacement({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
  maskbg->SetAlpha(0);
  maskbg->Add<Picture>().SetName("mask");
  maskbg->Add<TouchArea>();  // blocks taps while the screen is black
  Sequence(this)
      .Append(FadeTo(*maskbg, 1, passThoughTime))
      .Call(std::move(action))
      .Append(FadeTo(*maskbg, 0, passThoughTime / 2))
      .Call({maskbg.Get(), [mask = maskbg] { mask->Destroy(); }});
}
