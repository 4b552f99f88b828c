#pragma once

#include <utility>

#include "net/refusal.h"

// Wraps a function for Request::Then, so that it runs only if the server has granted the request:
//
//   model.CTosX(…).Then({this, IfDone([this] { Hide(); })});
template <class F>
auto IfDone(F work) {
  return [work = std::move(work)]() mutable {
    if (!isRefusing) work();
  };
}
