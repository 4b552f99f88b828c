#pragma once

#include "core/Bootstrap.h"
#include "engine/SceneObject.h"

namespace Zelph {

// The base of a component that exists only once, and is created when first used.
template <class T>
class SingletonMono : public Component {
 public:
  static T& getInstance() { return Bootstrap::_instance->Object().GetOrAdd<T>(); }

 protected:
  virtual void Init() {}
  void BeforeCreate() override { Init(); }
};

}  // namespace Zelph
