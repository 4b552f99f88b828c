#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class SceneObject;
struct PaintedPicture;

// A scene on its way. It takes over when it is ready and may.
struct SceneLoad {
  std::string name;
  float progress = 0;  // 0.9 when only the permission is missing
  bool mayActivate = true;
};

// The scenes of the game: "001" (start-up and login), "003" (the game) and "tilemap" (the ruins).
// One is active; the next one takes its place, and only objects that are kept stay
// (SceneObject::KeepAcrossScenes).
class Scenes {
 public:
  // `make` builds the scene under the root. All of it is made before any first-frame hook runs.
  // Pictures as large as the screen can be painted while the scene is loading.
  static void Add(std::string name, std::function<void(SceneObject& root)> make,
                  std::vector<std::string> pictures = {});

  const std::string& Active() const { return active; }

  void Load(const std::string& name);  // when this frame ends
  // Some of it in each frame. It is the same one when that scene is on its way already.
  SceneLoad& LoadInBackground(const std::string& name);

 private:
  friend class Stage;
  void Advance();
  void Activate(const std::string& name);

  std::string active;
  std::unique_ptr<SceneLoad> loading;
  std::vector<std::shared_ptr<const PaintedPicture>> painted;
};
