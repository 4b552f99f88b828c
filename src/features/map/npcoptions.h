#pragma once

#include <functional>

#include "config/taskrows.h"
#include "config/worldmap.h"
#include "engine/Callback.h"

// What the player gives a person for cultivation points: the parameter of ConsiseXiuWei.
namespace TradeFor {
enum : int { Experience = 1, Coins };
}

// A conversation with a person on the map, and the functions that control its panel.
struct NpcTalk {
  int npcId = 0;
  const Task* taskItem = nullptr;  // the quest that is being talked about
  bool isIsland = false;           // whether the person lives on the island Penglai
  std::function<void(const npcDialogueData&)> say;
  std::function<void()> back;   // Returns to the person's first words.
  std::function<void()> close;  // Ends the conversation.
  std::function<void()> leave;  // Closes the panel, because a fight begins.
  Callback<> hideIfPageOpened;  // Hides the panel until the page that has opened is closed.
};

void RunNpcOption(const NpcTalk& talk, ChosenType type, int param);
