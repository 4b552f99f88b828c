#pragma once

#include <functional>
#include <initializer_list>
#include <map>

// Lets several features handle the same type of reply, each for its own kinds of requests:
//
//   Answers<TocCastleNpcOP>::On({AcceptTask}, [](const TocCastleNpcOP& reply) { … });
//
// If only one feature uses a type of reply, it names no kinds and handles all replies:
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
  static void OnRange(int first, int last, const Work& work) {
    for (int kind = first; kind <= last; ++kind) works[kind] = work;
  }

  static void Give(int kind, const Answer& answer) {
    if (const auto work = works.find(kind); work != works.end()) work->second(answer);
  }

 private:
  static inline std::map<int, Work> works;
};
