#include "engine/Scenes.h"

#include <algorithm>
#include <map>

#include "engine/Log.h"
#include "engine/Stage.h"

namespace {

constexpr float readyProgress = 0.9f;

using Painted = std::vector<std::shared_ptr<const PaintedPicture>>;

struct Scene {
  std::function<void(SceneObject&)> make;
  std::vector<std::string> pictures;
};

std::map<std::string, Scene> known;

// Begins to paint a scene's next picture. Returns the progress with all of them, from 0 to 1.
float PaintMore(const std::vector<std::string>& pictures, Painted& painted) {
  if (pictures.empty()) return 1;
  Stage& stage = Stage::Get();
  const Vec2 size = stage.screen.Size() * stage.screen.PixelsPerUnit();
  if (painted.size() < pictures.size())
    painted.push_back(stage.pictures.Get(pictures[painted.size()], size, stage.screen));
  // A picture that can't be painted in this size is null. The scene doesn't wait for it.
  const auto isDone = [](const auto& picture) { return !picture || picture->isFinished; };
  return 1.0f * std::ranges::count_if(painted, isDone) / pictures.size();
}

}  // namespace

void Scenes::Add(std::string name, std::function<void(SceneObject&)> make,
                 std::vector<std::string> pictures) {
  known[std::move(name)] = {std::move(make), std::move(pictures)};
}

void Scenes::Load(const std::string& name) {
  LoadInBackground(name).progress = readyProgress;
}

// Begins to prepare a scene, unless this has begun already. The result tells the progress.
SceneLoad& Scenes::LoadInBackground(const std::string& name) {
  known.at(name);  // throws when there is no such scene
  if (!loading || loading->name != name) {
    painted.clear();  // the pictures of another scene, which won't begin now
    loading = std::make_unique<SceneLoad>(SceneLoad{name});
  }
  return *loading;
}

// Paints the next scene's pictures in advance. When they are ready, the scene may begin.
void Scenes::Advance() {
  if (!loading) return;
  if (loading->progress < readyProgress) {
    loading->progress = readyProgress * PaintMore(known.at(loading->name).pictures, painted);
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
  Log::Guard(stage.Root(), "making the scene " + name, [&] { known.at(name).make(stage.Root()); });
}
