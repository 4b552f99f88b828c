#include "ui/Series.h"

#include "engine/Schedule.h"
#include "net/refusal.h"

// Belongs to a request's callback, and notices when that is destroyed without a reply.
struct Series::Asked {
  ~Asked() {
    if (series) series->OnForgotten(number);
  }
  Ref<Series> series;
  int number;
};

bool Series::Start(Next requests) {
  if (IsRunning()) return false;
  next = std::move(requests);
  Go();
  return true;
}

void Series::Await(std::optional<Request> request) {
  Stop();
  Start([request]() mutable { return std::exchange(request, std::nullopt); });
}

void Series::Go() {
  std::optional<Request> request;
  if (!Log::Guard(*panel, "a series", [&] { request = next(); })) return Finish(End::Stopped);
  if (!request) return Finish(End::Done);
  const std::shared_ptr<Asked> asked(new Asked{this, ++out});
  std::move(*request).Then({this, [this, asked] { OnAnswer(asked->number); }});
}

void Series::OnAnswer(int number) {
  if (number != out || !IsRunning()) return;  // the series was stopped in the meantime
  if (isRefusing) return Finish(End::Refused);
  if (pause <= 0) return GoOn(number);
  // The new number tells OnForgotten that this request has got its reply.
  After(pause, {this, [this, next = ++out] { GoOn(next); }});
}

void Series::GoOn(int number) {
  if (number != out || !IsRunning()) return;
  if (!panel->IsShown()) return Finish(End::Stopped);
  Go();
}

// Waits for the next frame, because LogicModel is deleting its list of requests now.
void Series::OnForgotten(int number) {
  if (number != out || !IsRunning()) return;
  const End end = isRefusing ? End::Refused : End::Unanswered;
  NextFrame({this, [=, this] {
               if (number == out) Finish(end);
             }});
}

void Series::Finish(End end) {
  if (std::exchange(next, nullptr)) onEnd(end);
}
