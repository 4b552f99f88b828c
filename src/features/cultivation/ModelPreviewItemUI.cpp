/*
 * Shows a costume's skeleton in its idle loop and lets a tap interrupt it with another animation.
 * OnClick locks the touch area before it plays; when the skeleton reports the end of an animation
 * other than the idle one, Rest unlocks the area and resumes the loop. The setters and Rest use
 * both components without a null check, so OnCreate has to run first.
 */
#include "features/cultivation/ModelPreviewItemUI.h"

#include "config/item.h"
#include "core/ToolManager.h"
#include "engine/SceneObject.h"
#include "engine/Skeleton.h"
#include "engine/TouchArea.h"

void ModelPreviewItemUI::OnCreate() {
  Object().GetOrAdd<TouchArea>().tapped.Add({this, &ModelPreviewItemUI::OnClick});
  Object().GetOrAdd<Skeleton>().completed.Add({this, [this](const std::string& animation) {
                                                 if (animation != data->idleAnim) Rest();
                                               }});
}

void ModelPreviewItemUI::SetModel(const ShizhuangData* shizhuangData) {
  if (!shizhuangData || shizhuangData == data) return;
  SetModel02(shizhuangData);
  // The table holds percent: 150 gives 1.5, where a division of integers would give 1.
  Object().SetScale(static_cast<float>(data->scale) / 100);
  Object().SetPosition({static_cast<float>(data->offsetX), static_cast<float>(data->offsetY)});
}

void ModelPreviewItemUI::SetModel02(const ShizhuangData* shizhuangData) {
  if (!shizhuangData || shizhuangData == data) return;
  data = shizhuangData;
  Object().Get<Skeleton>()->SetModel(data->modelName, data->skin);
  Rest();
}

void ModelPreviewItemUI::Rest() {
  Object().Get<TouchArea>()->isLocked = false;
  Object().Get<Skeleton>()->Play(data->idleAnim, true);
}

// Plays a random animation of the model, but not the one that it shows all the time (idle).
void ModelPreviewItemUI::OnClick() {
  if (!data) return;
  std::vector<std::string> others = Skeleton::Animations();
  std::erase(others, "idle");
  // Leaves before the lock, because with nothing to play no completion would come to release it.
  if (others.empty()) return;
  Object().Get<TouchArea>()->isLocked = true;  // until the animation has ended
  const int chosen = ToolManager::RandomRange(0, static_cast<int>(others.size()));
  Object().Get<Skeleton>()->Play(others[chosen]);
}
