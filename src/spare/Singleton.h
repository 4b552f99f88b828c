#pragma once

#include <stdexcept>

#include "engine/SceneObject.h"
#include "engine/Stage.h"

// Finds the only component T in the scene. Returns null until its object has been active.
template <class T>
class Singleton {
 public:
  struct Access {
    T* Get() const {
      static Ref<T> found;
      if (found) return found.Get();
      for (T* each : Stage::Get().Root().AllBelow<T>())
        if (each->Object().IsActiveInTree()) return (found = each).Get();
      return nullptr;
    }
    explicit operator bool() const { return Get(); }
    T& operator*() const {
      if (T* instance = Get()) return *instance;
      throw std::logic_error("it is not in the scene");
    }
    T* operator->() const { return &**this; }
  };
  static constexpr Access _instance{};
};
