#pragma once

#include <utility>

// Goes through a list from its end, as std::views::reverse does, which Clang 14 can't compile.
//
//   for (Part& part : Backwards(parts)) …
template <class List>
auto Backwards(List&& list) {
  struct Range {
    List list;  // holds a temporary list, or refers to a lasting one
    auto begin() { return list.rbegin(); }
    auto end() { return list.rend(); }
  };
  return Range{std::forward<List>(list)};
}
