#include "ui/ClickUIManager.h"

#include "core/CSUtil.h"

void ClickUIManager::OnCreate() {
  Object().KeepAcrossScenes();
}

// When the player touches something that reacts to taps, a small effect appears under his finger.
void ClickUIManager::OnFrame(float) {
  const Pointer& pointer = Stage::Get().pointer;
  const bool wasDown = std::exchange(isDown, pointer.IsDown());
  if (wasDown || !isDown || Pointer::Under(pointer.Position()).empty()) return;
  SceneObject* effect = CSUtil::Instantiate("Prefabs/Screenclick_fx");
  if (!effect) return;
  effect->SetParent(Object());
  effect->SetPosition(pointer.Position());
  effect->SetScale(0.3f);
  ScaleTo(*effect, 1, 0.35f);
  FadeTo(*effect, 0, 0.35f).Then({effect, [effect] { effect->Destroy(); }});
}
