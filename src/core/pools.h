#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/CSUtil.h"
#include "engine/SceneObject.h"

// Scene objects that are reused instead of being made each time: floating texts, effects, rows. One
// that was destroyed meanwhile is never handed out.

class NodePool {
 public:
  explicit NodePool(SceneObject* parent = nullptr, SceneObject* prefab = nullptr)
      : parent(parent), prefab(prefab) {}

  // Returns the object that has waited longest, or a new one, under the parent or else the root.
  // nullptr when there is nothing to make it from.
  SceneObject* getPool();
  bool returnPool(SceneObject* go);  // takes it off the screen; false for none
  void clear();                      // destroys those that wait

  std::function<SceneObject*()> getPoolisNullCall;  // makes new ones instead of the prefab

 private:
  Ref<SceneObject> parent, prefab;
  std::deque<Ref<SceneObject>> _pool;
};

// The pools of effects and floating texts, by the path of their template. That is also the name of
// each object:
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
