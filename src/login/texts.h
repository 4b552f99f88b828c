#pragma once

#include <string>

#include "engine/ScrollView.h"
#include "ui/Widgets.h"

// A shipped page of text, "#" between its lines. Empty, with a line in the log, when there is none.
std::string HelpText(const std::string& key);

// Some stores sell the game under another name.
std::string ForThisEdition(std::string text);

// How names and passwords are counted: in UTF-16 units.
size_t LengthOf(std::string_view text);

// The distance between the children of a row.
void SetGap(const Widget& row, float gap);

// A text to scroll through that knows whether the player has seen its end.
class Reading : public Group {
 public:
  Reading(Component* panel, std::string_view path);

  void Begin();  // at the top, unread
  bool IsDone() const { return isDone || IsAtEnd(); }

 private:
  bool IsAtEnd() const;
  bool isDone = false;
};
