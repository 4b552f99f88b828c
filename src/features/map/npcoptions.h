#pragma once

#include <functional>

#include "config/taskrows.h"
#include "config/worldmap.h"

// Whoever the player talks with, and what his screen does when the talk goes on.
struct NpcTalk {
  int npcId = 0;
  const Task* taskItem = nullptr;  // the quest that they speak of
  bool isIsland = false;           // people there do less
  std::function<void(const npcDialogueData&)> say;
  std::function<void()> back;   // to his first line
  std::function<void()> close;  // he is left alone
  std::function<void()> leave;  // the screen goes: a fight begins
};

// What an answer of the player does: the talk goes on, a screen opens, a fight starts, or the
// server is asked.
void RunNpcOption(const NpcTalk& talk, ChosenType type, int param);
