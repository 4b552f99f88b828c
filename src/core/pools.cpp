/*
 * Hands out scene objects and takes them back for reuse. getPool tries the waiting objects first,
 * then the creation function, then a copy of the prefab. PrefabManager keeps one pool for each
 * resource path and names an object after its path, which is how it finds its way back.
 */
#include "core/pools.h"

#include "engine/Stage.h"

namespace {

// Returns the hidden object in which pooled objects wait until they are needed again.
SceneObject& WaitingRoom() {
  static Ref<SceneObject> room;
  if (!room) {
    room = &Stage::Get().Root().Make("Pool");
    room->SetActive(false);
  }
  return *room;
}

}  // namespace

// Returns an object from the pool, or a new one. An old one still has its last position and scale.
SceneObject* NodePool::getPool() {
  SceneObject& under = parent ? *parent : Stage::Get().Root();
  while (!_pool.empty()) {
    // A copy, because pop_front destroys the entry itself.
    const Ref<SceneObject> oldest = _pool.front();
    _pool.pop_front();
    if (!oldest) continue;
    oldest->SetParent(under);
    return oldest.Get();
  }
  if (getPoolisNullCall) return getPoolisNullCall();
  if (!prefab) return nullptr;
  SceneObject& made = prefab->Clone(under);
  Placement place = made.GetPlacement();
  place.position = {};
  place.pivot = {0.5f, 0.5f};
  made.SetPlacement(place);
  made.SetScale(1);
  return &made;
}

bool NodePool::returnPool(SceneObject* go) {
  // All pools share one waiting room, so an object that waits in any of them is refused and can't
  // be queued twice.
  if (!go || go->Parent() == &WaitingRoom()) return false;
  go->SetParent(WaitingRoom());
  _pool.push_back(go);
  return true;
}

void NodePool::clear() {
  // The queue is emptied before the first object is destroyed.
  for (const Ref<SceneObject>& each : std::exchange(_pool, {}))
    if (each) each->Destroy();
}

NodePool& PrefabManager::GetNodePool(const std::string& resPath) {
  NodePool& pool = mapPool[resPath];
  // Captures the path by copy, since the function outlives this call.
  if (!pool.getPoolisNullCall)
    pool.getPoolisNullCall = [resPath] { return CSUtil::Instantiate(resPath); };
  return pool;
}

SceneObject* PrefabManager::Init(const std::string& resPath) {
  SceneObject* made = GetNodePool(resPath).getPool();
  if (made) made->SetName(resPath);
  return made;
}

SceneObject* PrefabManager::InitFlyTextPrefab(const std::string& prefabName) {
  return Init("Prefabs/FlyText/" + prefabName);
}
SceneObject* PrefabManager::InitTileMapFlyTextPrefab(const std::string& prefabName) {
  return Init("Prefabs/TileMapFlyText/" + prefabName);
}

void PrefabManager::ReturnPool(const std::string& resPath, SceneObject* go) {
  GetNodePool(resPath).returnPool(go);
}
