#pragma once

#include <string>

#include "engine/ScrollView.h"
#include "ui/Widgets.h"

// Returns a text that the client ships, such as an agreement, or "" if it is missing.
std::string HelpText(const std::string& key);

std::string ForThisEdition(std::string text);

// Returns the length of a name or a password, in UTF-16 units.
size_t LengthOf(std::string_view text);

void SpreadButtons(const Widget& row, std::initializer_list<const Button*> buttons, float gapOfTwo,
                   float usualGap);

// A scrollable text that knows whether the player has scrolled to its end.
class Reading : public Group {
 public:
  Reading(Component* panel, std::string_view path);

  void Begin();  // scrolls to the top, and marks the text as unread
  bool IsDone() const { return isDone || IsAtEnd(); }

 private:
  bool IsAtEnd() const;
  bool isDone = false;
};
