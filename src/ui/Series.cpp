#include "ui/Series.h"

#include "engine/Schedule.h"
#include "net/refusal.h"

// Each request of the series holds such an object. If the request is deleted without a reply, the
// destructor ends the series, which would otherwise wait forever.
struct Series::Asked {
  ~Asked() {
    if (series && !isAnswered) series->OnForgotten(number);
  }
  Ref<Series> series;
  int number;
  bool isAnswered = false;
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

// Sends the next request, or ends the series if there is none. If the request is deleted without a
// reply, the destructor of `endsSeriesIfLost` ends the series. By the request's number, OnAnswer
// sees whether the series still waits for this reply.
void Series::Go() {
  std::optional<Request> request;
  if (!Log::Guard(*panel, "a series", [&] { request = next(); })) return Finish(End::Stopped);
  if (!request) return Finish(End::Done);
  const auto endsSeriesIfLost = std::make_shared<Asked>(this, ++awaitedNumber);
  const auto onReply = [this, endsSeriesIfLost] {
    endsSeriesIfLost->isAnswered = true;
    OnAnswer(endsSeriesIfLost->number);
  };
  std::move(*request).ShowSign().Then({this, onReply});
}

// Ends the series if the server has refused the request. Otherwise goes on, after a pause if any.
void Series::OnAnswer(int number) {
  if (!Awaits(number)) return;  // the series was stopped in the meantime
  if (isRefusing) return Finish(End::Refused);
  if (pause <= 0) return GoOn(number);
  After(pause, {this, [this, number] { GoOn(number); }});
}

void Series::GoOn(int number) {
  if (!Awaits(number)) return;
  if (!panel->IsShown()) return Finish(End::Stopped);
  Go();
}

// Called when a request is deleted without a reply. Then the series ends in the next frame. The
// client may be deleting all requests now, and would delete those that `onEnd` sends, too.
void Series::OnForgotten(int number) {
  if (!Awaits(number)) return;
  const End end = isRefusing ? End::Refused : End::Unanswered;
  NextFrame({this, [=, this] {
               if (Awaits(number)) Finish(end);
             }});
}

void Series::Finish(End end) {
  if (std::exchange(next, nullptr)) onEnd(end);
}
