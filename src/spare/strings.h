/*
 * Cleans names and takes elements off a vector's front.
 */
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
  template <class T>
  static T shift(std::vector<T>& list) {
    // With int, an empty list gives 0, just like a stored 0.
    if (list.empty()) return {};
    T first = std::move(list.front());
    list.erase(list.begin());
    return first;
  }
};
