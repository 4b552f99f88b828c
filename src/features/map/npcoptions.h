#pragma once

#include <functional>

#include "config/taskrows.h"
#include "config/worldmap.h"

// The person whom the player talks with, and how the talk's panel goes on.
struct NpcTalk {
  int npcId = 0;
  const Task* taskItem = nullptr;  // the quest that is being talked about
  bool isIsland = false;           // the person stands on the island, where people offer less
  std::function<void(const npcDialogueData&)> say;
  std::function<void()> back;   // returns to the person's first line
  std::function<void()> close;  // ends the talk
  std::function<void()> leave;  // closes the panel because a fight begins
};

// Does what an option of the talk stands for: the talk goes on, a panel opens, a fight starts, or
// the server is asked.
void RunNpcOption(const NpcTalk& talk, ChosenType type, int param);
