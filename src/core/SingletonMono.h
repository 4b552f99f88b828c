#pragma once

#include "core/Bootstrap.h"
#include "engine/SceneObject.h"

namespace Zelph {

// A component that lives on the bootstrap object, and is added there when it is first asked for.
template <class T>
class SingletonMono : public Component {
 public:
  static T& getInstance() { return Bootstrap::_instance->Object().GetOrAdd<T>(); }

 protected:
  virtual void Init() {}
  void BeforeCreate() override { Init(); }
};

}  // namespace Zelph
