#pragma once

#include <functional>
#include <optional>

#include "net/LogicModel.h"
#include "ui/Panel.h"
#include "ui/Widgets.h"

// Sends requests one after the other, each after the reply to the one before:
//
//   Series planting{this, &GardenPanel::OnPlanted};
//   planting.Start([this]() -> std::optional<Request> {
//     if (plots.empty()) return {};
//     return Model().CTosYaoYuanOP(TakeFirst(plots), 1, seed).ShowWait();
//   });
//
// The handler is called once, with the reason for the end.
class Series : public Living {
 public:
  enum class End { Done, Stopped, Refused, Unanswered };
  // Sends the next request and returns it, or returns nothing when the series is complete.
  using Next = std::function<std::optional<Request>()>;

  template <std::derived_from<Panel> Owner, HandlerOf<Owner, End> Handler>
  Series(Owner* panel, Handler onEnd, float pause = 0)
      : panel(panel), onEnd(panel, onEnd), pause(pause) {}

  bool Start(Next requests);  // does nothing and returns false if it is running already
  // Waits for the reply to a request that has already been sent, and then calls the handler. If
  // `request` is empty, calls the handler at once.
  void Await(std::optional<Request> request);
  void Stop() { Finish(End::Stopped); }
  bool IsRunning() const { return static_cast<bool>(next); }

 private:
  struct Asked;

  void Go();
  void OnAnswer(int number);
  void GoOn(int number);
  void OnForgotten(int number);
  void Finish(End end);
  bool Awaits(int number) const { return number == awaitedNumber && IsRunning(); }

  Ref<Panel> panel;
  Callback<End> onEnd;
  float pause;  // in seconds
  Next next;
  int awaitedNumber = 0;  // of the request for whose reply it waits
};
