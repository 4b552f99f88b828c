#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/CSUtil.h"
#include "engine/SceneObject.h"

// Scene objects that are used again instead of being made anew: texts that float up, effects, rows.
// One that was destroyed meanwhile is never handed out.

class NodePool {
 public:
  explicit NodePool(SceneObject* parent = nullptr, SceneObject* prefab = nullptr)
      : parent(parent), prefab(prefab) {}

  // The one that waits longest, else a new one, under the parent or the root. None when there is
  // nothing to make it from.
  SceneObject* getPool();
  bool returnPool(SceneObject* go);  // takes it off the screen; false for none
  void clear();                      // destroys those that wait

  std::function<SceneObject*()> getPoolisNullCall;  // makes new ones, in place of the pattern

 private:
  Ref<SceneObject> parent, prefab;
  std::deque<Ref<SceneObject>> _pool;
};

// Effects and floating texts by the path of their template, which is also the name of each object:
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

enum class PrefabName { YiJiBossStar, RedDotItemUI };

// Widgets of one kind; the last one that came back goes out first.
template <class T>
class GamePool {
 public:
  static void Push(PrefabName key, T& value) { m_GoPool[key].push_back(&value); }
  static void PushAll(PrefabName key, std::vector<T*>& values) {
    for (T* value : std::exchange(values, {})) Push(key, *value);
  }

  // From the pool, else from the template, else a plain object with a T.
  static T& GetGobject(PrefabName key, const std::string& url) {
    std::vector<T*> waiting = GetAll(key);
    if (waiting.empty()) {
      if (T* made = CSUtil::LoadInstaniate<T>(url)) return *made;
      return CSUtil::CreatorComponent<T>(key == PrefabName::RedDotItemUI ? "RedDotItemUI"
                                                                         : "YiJiBossStar");
    }
    T& latest = *waiting.front();
    for (size_t i = waiting.size(); --i > 0;) Push(key, *waiting[i]);
    return latest;
  }

  // All of them, the last one first.
  static std::vector<T*> GetAll(PrefabName key) {
    const std::vector<Ref<T>> waiting = std::exchange(m_GoPool[key], {});
    std::vector<T*> all;
    for (auto each = waiting.rbegin(); each != waiting.rend(); ++each)
      if (*each) all.push_back(each->Get());
    return all;
  }

  static void onDisbose() {
    for (const auto& [key, waiting] : std::exchange(m_GoPool, {}))
      for (const Ref<T>& each : waiting)
        if (each) each->Object().Destroy();
  }

 private:
  static inline std::map<PrefabName, std::vector<Ref<T>>> m_GoPool;
};
