#pragma once

#include <functional>
#include <initializer_list>
#include <map>

// What one kind of an answer does that several features ask for. Each adds its own kinds, from its
// door; sharedanswers.cpp says what decides the kind and what every answer does:
//
//   Answers<TocCastleNpcOP>::On({AcceptTask}, [](const TocCastleNpcOP& reply) { … });
//
// Without kinds it is the handler of an answer that the model has no member for, as those of
// later.inc:
//
//   Answers<TocExample>::On([](const TocExample& reply) { … });
template <class Answer>
class Answers {
 public:
  using Work = std::function<void(const Answer&)>;

  static inline Work whole;
  static void On(const Work& work) { whole = work; }

  static void On(std::initializer_list<int> kinds, const Work& work) {
    for (int kind : kinds) works[kind] = work;
  }
  static void On(int first, int last, const Work& work) {
    for (int kind = first; kind <= last; ++kind) works[kind] = work;
  }

  static void Give(int kind, const Answer& answer) {
    if (const auto work = works.find(kind); work != works.end()) work->second(answer);
  }

 private:
  static inline std::map<int, Work> works;
};
