#pragma once

// The base of a class that has only one object. The object is created when it is first used, and
// never destroyed:
//
//   class TextManager : public ClassNew<TextManager> …
//   TextManager::_instance->SetRedColor(text)
template <class T>
class ClassNew {
 public:
  struct Access {
    T& operator*() const {
      static T* const made = new T;
      return *made;
    }
    T* operator->() const { return &**this; }
  };
  static constexpr Access _instance{};
};
