#pragma once

#include <utility>

#include "net/refusal.h"

// Runs a callback of Request::Then only if the server has granted the request:
//
//   model.CTosX(…).Then({this, IfDone([this] { Hide(); })});
template <class F>
auto IfDone(F work) {
  return [work = std::move(work)]() mutable {
    if (!isRefusing) work();
  };
}
