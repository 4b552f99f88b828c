#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/CSUtil.h"
#include "engine/SceneObject.h"

// Pools of scene objects such as floating texts and effects. The objects are reused, because
// creating them each time would be slow. An object that was destroyed in the meantime is never
// returned.

class NodePool {
 public:
  explicit NodePool(SceneObject* parent = nullptr, SceneObject* prefab = nullptr)
      : parent(parent), prefab(prefab) {}

  // Returns the object that has been in the pool longest, or a new one if the pool is empty.
  // Returns nullptr if there is nothing to make a new one from.
  SceneObject* getPool();
  // Hides the object; returns false for nullptr or an object that is in the pool already.
  bool returnPool(SceneObject* go);
  void clear();  // destroys the objects in the pool

  // If this function is set, it creates new objects. Otherwise they are copies of the prefab.
  std::function<SceneObject*()> getPoolisNullCall;

 private:
  Ref<SceneObject> parent, prefab;
  std::deque<Ref<SceneObject>> _pool;
};

// Keeps a pool for each effect or floating text that is described in an XML file. An object is
// named after that file, so it can be returned to its pool like this:
//
//   PrefabManager::ReturnPool(go.Name(), &go);
class PrefabManager {
 public:
  static NodePool& GetNodePool(const std::string& resPath);
  static SceneObject* InitFx(const std::string& fxName);
  static SceneObject* InitFlyTextPrefab(const std::string& prefabName);
  static SceneObject* InitTileMapFlyTextPrefab(const std::string& prefabName);
  static void ReturnPool(const std::string& resPath, SceneObject* go);
  static void ClearPool();

 private:
  static SceneObject* Init(const std::string& resPath);
  static inline std::map<std::string, NodePool> mapPool;
};
