#pragma once

#include <deque>

#include "engine/ScrollView.h"
#include "ui/Rows.h"

// A list of the last messages about something that goes on, such as a fight:
//
//   TextLog log{this, "Scroll View/Content", 50};
//   log.Add("你击中了妖狼");
class TextLog {
 public:
  using Lines = std::deque<std::string>;

  TextLog(Component* panel, std::string_view path, size_t most) : rows(panel, path), most(most) {}
  // Keeps the lines in `kept`, which outlives the panel. A new panel then shows them again.
  TextLog(Component* panel, std::string_view path, size_t most, Lines& kept)
      : rows(panel, path), lines(kept), most(most) {
    Show();
  }
  TextLog(const TextLog&) = delete;

  // Adds a line at the end. If the log is full, its first line is removed.
  void Add(std::string line) {
    if (lines.size() == most) {
      ScrollView::ForgetFirst(rows.Object());
      lines.pop_front();
    }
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
    rows.FollowEnd();
    if (auto* view = rows.Object().Get<ScrollView>()) view->showsWholeLines = true;
  }

  Rows<Text> rows;
  Lines own;
  Lines& lines = own;
  size_t most;
};
