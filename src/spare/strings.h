#pragma once

#include <string>
#include <vector>

class SceneObject;

class StringUtil {
 public:
  static std::string RemoveClone(std::string goName);  // removes "(Clone)" from the name
  static void RemoveClone(SceneObject* go);
};

class ListExtend {
 public:
  // Removes and returns the first item, or returns T{} when there is none.
  template <class T>
  static T shift(std::vector<T>& list) {
    if (list.empty()) return {};
    T first = std::move(list.front());
    list.erase(list.begin());
    return first;
  }
};
