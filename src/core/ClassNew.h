#pragma once

// Creates the only object of a class when it is first used:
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
