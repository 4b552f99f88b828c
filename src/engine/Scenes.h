#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class SceneObject;
struct PaintedPicture;

// A scene that is being loaded. Set `mayActivate` to false to delay showing it.
struct SceneLoad {
  std::string name;
  float progress = 0;  // 0.9 when it is ready and waits for mayActivate
  bool mayActivate = true;
};

// Loads the scenes: "001" (login), "003" (the game) and "tilemap" (exploring ruins).
class Scenes {
 public:
  // Registers a scene. Its large `pictures` are painted before it appears, to avoid placeholders.
  static void Add(std::string name, std::function<void(SceneObject& root)> make,
                  std::vector<std::string> pictures = {});

  const std::string& Active() const { return active; }

  void Load(const std::string& name);  // when this frame ends
  // Shows the scene when its pictures are painted. Until then, the present scene goes on.
  SceneLoad& LoadInBackground(const std::string& name);

 private:
  friend class Stage;
  void Advance();
  void Activate(const std::string& name);

  std::string active;
  std::unique_ptr<SceneLoad> loading;
  std::vector<std::shared_ptr<const PaintedPicture>> painted;
};
