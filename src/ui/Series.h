#pragma once

#include <functional>
#include <optional>

#include "net/LogicModel.h"
#include "ui/Panel.h"
#include "ui/Widgets.h"

// Requests of which each waits for the answer to the one before, for as long as the panel is shown:
//
//   Series planting{this, &GardenPanel::OnPlanted};
//   planting.Start([this]() -> std::optional<Request> {
//     if (plots.empty()) return {};
//     return Model().CTosYaoYuanOP(TakeFirst(plots), 1, seed).ShowWait();
//   });
//
// The end always comes, once. With a pause between the requests there is time to stop them.
class Series : public Living {
 public:
  enum class End { Done, Stopped, Refused, Unanswered };
  using Next = std::function<std::optional<Request>()>;  // sends one; nothing when there is none

  template <std::derived_from<Panel> Owner, HandlerOf<Owner, End> Handler>
  Series(Owner* panel, Handler onEnd, float pause = 0)
      : panel(panel), onEnd(panel, onEnd), pause(pause) {}

  bool Start(Next requests);  // false while it runs already
  // For one request that was just sent: hears that it is answered, or that it never will be.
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

  Ref<Panel> panel;
  Callback<End> onEnd;
  float pause;  // in seconds
  Next next;
  int out = 0;  // the number of the request that is awaited
};
