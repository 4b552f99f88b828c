#include "ui/Series.h"

#include "engine/Schedule.h"
#include "net/refusal.h"

// Goes with the request, also when that is forgotten without an answer.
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
  if (number != out || !IsRunning()) return;  // it was stopped meanwhile
  if (isRefusing) return Finish(End::Refused);
  if (pause <= 0) return GoOn(number);
  After(pause, {this, [this, next = ++out] { GoOn(next); }});  // this one isn't awaited any more
}

void Series::GoOn(int number) {
  if (number != out || !IsRunning()) return;
  if (!panel->IsShown()) return Finish(End::Stopped);
  Go();
}

// Others are being forgotten too, so the end waits for the next frame.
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
