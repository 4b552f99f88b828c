#pragma once

#include <functional>

#include "config/taskrows.h"
#include "config/worldmap.h"

// A conversation with a person on the map, and functions that control the panel in which it is
// shown.
struct NpcTalk {
  int npcId = 0;
  const Task* taskItem = nullptr;  // the quest that is being talked about
  // whether the person lives on the island Penglai, where some options do nothing
  bool isIsland = false;
  std::function<void(const npcDialogueData&)> say;
  std::function<void()> back;   // Returns to the person's first words.
  std::function<void()> close;  // Ends the conversation.
  std::function<void()> leave;  // Closes the panel, because a fight begins.
};

// Does what the player has chosen in the conversation. It goes on with the conversation, opens a
// panel, starts a fight or sends a request.
void RunNpcOption(const NpcTalk& talk, ChosenType type, int param);
