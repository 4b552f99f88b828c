#include "engine/Scenes.h"

#include <map>

#include "engine/Log.h"
#include "engine/Stage.h"

namespace {

struct Scene {
  std::function<void(SceneObject&)> make;
  std::vector<std::string> pictures;
};

std::map<std::string, Scene>& All() {
  static std::map<std::string, Scene> scenes;
  return scenes;
}

}  // namespace

void Scenes::Add(std::string name, std::function<void(SceneObject&)> make,
                 std::vector<std::string> pictures) {
  All()[std::move(name)] = {std::move(make), std::move(pictures)};
}

void Scenes::Load(const std::string& name) {
  LoadInBackground(name).progress = 0.9f;
}

SceneLoad& Scenes::LoadInBackground(const std::string& name) {
  All().at(name);  // throws when there is no such scene
  if (!loading || loading->name != name) {
    painted.clear();
    loading = std::make_unique<SceneLoad>(SceneLoad{name});
  }
  return *loading;
}

void Scenes::Advance() {
  if (!loading) return;
  const auto& pictures = All().at(loading->name).pictures;
  if (loading->progress < 0.9f) {
    Stage& stage = Stage::Get();
    if (painted.size() < pictures.size())
      painted.push_back(stage.pictures.Get(pictures[painted.size()],
                                           stage.screen.Size() * stage.screen.PixelsPerUnit(),
                                           stage.screen));
    const auto finished = std::ranges::count_if(
        painted, [](const auto& picture) { return !picture || picture->isFinished; });
    const float part = pictures.empty() ? 1 : 1.0f * finished / pictures.size();
    loading->progress = 0.9f * part;
    return;
  }
  if (!loading->mayActivate) return;
  const auto ready = std::move(loading);
  Activate(ready->name);
  painted.clear();
}

void Scenes::Activate(const std::string& name) {
  Stage& stage = Stage::Get();
  for (SceneObject* object : stage.Root().Children()) object->LeaveScene();
  stage.FreeDestroyed();
  active = name;
  Log::Guard(stage.Root(), "making the scene " + name, [&] { All().at(name).make(stage.Root()); });
}
