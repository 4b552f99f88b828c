#pragma once

#include <functional>

#include "config/taskrows.h"
#include "config/worldmap.h"

// A conversation with a person on the map. The functions let RunNpcOption control the panel that
// shows the conversation.
struct NpcTalk {
  int npcId = 0;
  const Task* taskItem = nullptr;  // the quest that is being talked about
  // true on the island Penglai, where some of the lines that the player can say do nothing
  bool isIsland = false;
  std::function<void(const npcDialogueData&)> say;
  std::function<void()> back;   // Returns to the person's first words.
  std::function<void()> close;  // Ends the conversation.
  std::function<void()> leave;  // Closes the panel, because a fight begins.
};

// Does what the player has chosen to say. `type` decides what happens, such as the next words, a
// shop, a fight or a quest, and `param` says which one.
void RunNpcOption(const NpcTalk& talk, ChosenType type, int param);
