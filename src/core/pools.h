#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/CSUtil.h"
#include "engine/SceneObject.h"

// Reuses objects such as floating texts, because creating them each time would be slow.
class NodePool {
 public:
  explicit NodePool(SceneObject* parent = nullptr, SceneObject* prefab = nullptr)
      : parent(parent), prefab(prefab) {}

  SceneObject* getPool();  // nullptr if the pool is empty and no object can be created
  // Puts an object back into the pool, which hides it. Returns false if it is there already.
  bool returnPool(SceneObject* go);
  void clear();  // destroys the objects in the pool

  // Creates new objects. Without this function they are copies of the prefab.
  std::function<SceneObject*()> getPoolisNullCall;

 private:
  Ref<SceneObject> parent, prefab;
  std::deque<Ref<SceneObject>> _pool;
};

// Pools of effects and floating texts. To return one: PrefabManager::ReturnPool(go.Name(), &go).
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
