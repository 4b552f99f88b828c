#pragma once

#include <functional>
#include <initializer_list>
#include <map>

// The handlers of an answer that several features ask for. Each feature adds those for its own
// kinds of the answer when it registers. sharedanswers.cpp says how the kind is found, and what is
// done for every kind:
//
//   Answers<TocCastleNpcOP>::On({AcceptTask}, [](const TocCastleNpcOP& reply) { … });
//
// Without kinds it adds the only handler, for an answer that isn't a member function of LogicModel,
// as those of later.inc:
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
