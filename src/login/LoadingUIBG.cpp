/*
 * Moves the bar at most one percent per frame towards the real progress, and holds the scene back
 * until it shows 100.
 */
#include "login/LoadingUIBG.h"

#include "core/scenes.h"
#include "engine/Stage.h"

void LoadingUIBG::LoadGame() {
  Stage::Get().scenes.LoadInBackground(gameScene).mayActivate = false;
  SetLoadingPercentage(shown = 0);
  Show();
}

void LoadingUIBG::OnFrame(float) {
  if (shown == 100) return;
  SceneLoad& load = Stage::Get().scenes.LoadInBackground(gameScene);  // it has begun already
  const bool isReady = load.progress >= 0.9f;
  // At a progress of 0.5 the bar stops at 50; from 0.9 on it runs through to 100.
  if (isReady || shown < static_cast<int>(load.progress * 100)) SetLoadingPercentage(++shown);
  load.mayActivate = shown == 100;
}

void LoadingUIBG::SetLoadingPercentage(int displayProgress) {
  sliderjindu.Set(static_cast<float>(displayProgress) / 100);
  jinduText.SetText("加载进度：{}%", displayProgress);
}
