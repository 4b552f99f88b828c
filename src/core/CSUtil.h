#pragma once

#include <string>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/Stage.h"

// Creates scene objects with a component T: copies, empty objects, or objects from an XML file.
class CSUtil {
 public:
  // Creates `num` copies of `row` in `Parent`, named 0, 1 and so on. Returns their components.
  template <class T>
  static std::vector<T*> CreatorGo(const SceneObject& row, SceneObject& Parent, int num) {
    std::vector<T*> made;
    for (int i = 0; i < num; ++i) {
      SceneObject& copy = row.Clone(Parent);
      copy.SetName(std::to_string(i));
      copy.SetActive(true);
      made.push_back(&copy.GetOrAdd<T>());
    }
    return made;
  }

  template <class T>
  static T& CreatorComponent(const std::string& name) {
    return Stage::Get().Root().Make(name).Add<T>();
  }

  // Creates an object from an XML file in assets/. Returns nullptr if there is none.
  template <class T>
  static T* LoadInstaniate(const std::string& url) {
    SceneObject* made = Instantiate(url);
    return made ? &made->GetOrAdd<T>() : nullptr;
  }
  static SceneObject* Instantiate(const std::string& url);
};
