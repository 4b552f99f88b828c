#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"

// Pages side by side that follow the finger, for ever round. The one in the middle is large.
class UIDragPanel final : public Component {
 public:
  float spacing = 20, minScale = 0.8f;
  Event<SceneObject&> UIDragCall;  // the page that has come to rest in the middle

  void Init(const std::vector<SceneObject*>& list);
  void SetRect(SceneObject& rs);  // brings that page there

 protected:
  void OnCreate() override;

 private:
  void MoveClick(float x, bool Dotweeing);
  float Width() const;

  std::vector<Ref<SceneObject>> listGo;  // from the left
  Ref<SceneObject> newRect;              // the page in the middle
};
