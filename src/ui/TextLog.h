#pragma once

#include <deque>

#include "ui/Rows.h"

// The latest lines of something that goes on, such as a fight:
//
//   TextLog log{this, "Scroll View/Content", 50};
//   log.Add("你击中了妖狼");
class TextLog {
 public:
  TextLog(Component* panel, std::string_view path, size_t most) : rows(panel, path), most(most) {}

  void Add(std::string line) {
    if (lines.size() == most) lines.pop_front();
    lines.push_back(std::move(line));
    Show();
  }
  void Clear() {
    lines.clear();
    Show();
  }

 private:
  void Show() {
    rows.Fill(lines, &Text::Set);
    rows.ScrollToEnd();
  }

  Rows<Text> rows;
  std::deque<std::string> lines;
  size_t most;
};
