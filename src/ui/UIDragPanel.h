#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"

// Pages that the player can drag sideways. The last page is followed by the first.
class UIDragPanel final : public Component {
 public:
  float spacing = 20, minScale = 0.8f;
  Event<SceneObject&> UIDragCall;  // receives the page in the middle when the movement has ended

  void Init(const std::vector<SceneObject*>& list);
  void SetRect(SceneObject& rs);  // moves this page to the middle

 protected:
  void OnCreate() override;

 private:
  void MoveClick(float x, bool Dotweeing);
  void MovePages(float distance);
  void ReusePages(float distance);
  float Width() const;

  std::vector<Ref<SceneObject>> listGo;  // from left to right
  Ref<SceneObject> newRect;              // the page in the middle
};
