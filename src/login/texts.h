#pragma once

#include <string>

#include "engine/ScrollView.h"
#include "ui/Widgets.h"

// Returns a page of text that the client ships, with "#" in its file for a new line. Returns "" and
// writes to the log when there is none.
std::string HelpText(const std::string& key);

// Some stores sell the game under another name, which is put in here.
std::string ForThisEdition(std::string text);

// The length of a name or a password, in UTF-16 units.
size_t LengthOf(std::string_view text);

void SetGap(const Widget& row, float gap);

// A text to scroll through that knows whether the player has seen its end.
class Reading : public Group {
 public:
  Reading(Component* panel, std::string_view path);

  void Begin();  // back to the top, as unread
  bool IsDone() const { return isDone || IsAtEnd(); }

 private:
  bool IsAtEnd() const;
  bool isDone = false;
};
