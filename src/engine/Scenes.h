#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class SceneObject;
struct PaintedPicture;

// A scene that is being loaded. It becomes the active one when it is ready and mayActivate is true.
struct SceneLoad {
  std::string name;
  float progress = 0;  // 0.9 when it is ready and waits for mayActivate
  bool mayActivate = true;
};

// The scenes of the game: "001" (start and login), "003" (the game) and "tilemap" (exploring
// ruins). Only one is active. When the next one takes its place, all objects are destroyed except
// those with SceneObject::KeepAcrossScenes.
class Scenes {
 public:
  // Registers a scene. `make` creates its objects under the root, and OnFirstFrame runs when all of
  // them exist. `pictures` are names of pictures that fill the screen. They are painted while the
  // scene is loading.
  static void Add(std::string name, std::function<void(SceneObject& root)> make,
                  std::vector<std::string> pictures = {});

  const std::string& Active() const { return active; }

  void Load(const std::string& name);  // when this frame ends
  // Loads a part of the scene in each frame. If the scene is being loaded already, returns the same
  // SceneLoad as before.
  SceneLoad& LoadInBackground(const std::string& name);

 private:
  friend class Stage;
  void Advance();
  void Activate(const std::string& name);

  std::string active;
  std::unique_ptr<SceneLoad> loading;
  std::vector<std::shared_ptr<const PaintedPicture>> painted;
};
