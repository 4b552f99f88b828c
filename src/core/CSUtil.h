#pragma once

#include <string>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/Stage.h"

// Creates scene objects that have a component T: copies of a list row, empty objects, or objects
// that are described in an XML file.
class CSUtil {
 public:
  // Creates `num` copies of a list row, named "0", "1" and so on, and returns their components.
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

  // Creates the object that is described in an XML file in assets/, such as
  // "Prefabs/FlyText/Damaged". Returns nullptr if the file doesn't exist.
  template <class T>
  static T* LoadInstaniate(const std::string& url) {
    SceneObject* made = Instantiate(url);
    return made ? &made->GetOrAdd<T>() : nullptr;
  }
  static SceneObject* Instantiate(const std::string& url);
};
