#pragma once

#include <utility>

#include "net/refusal.h"

// For Request::Then: runs the work only when the request was granted.
//
//   model.CTosX(…).Then({this, IfDone([this] { Hide(); })});
template <class F>
auto IfDone(F work) {
  return [work = std::move(work)]() mutable {
    if (!isRefusing) work();
  };
}
