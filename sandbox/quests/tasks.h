#pragma once

#include "protocol/task.h"
#include "sandbox/Visit.h"

struct Task;

// The player's tasks. Visit::Count adds to their progress.
struct Tasks : wire::Message {
  std::vector<GameServerMessage::TaskInfo> all;
  // Tasks that start again, for example each day, once the player has claimed the old reward.
  std::vector<GameServerMessage::TaskInfo> next;
  static const wire::Schema schema;
};

std::vector<GameServerMessage::TaskInfo> CountReached(Visit& visit);
// Tells the client how far the player is with these tasks. Does nothing if there are none.
void TellTasks(Visit& visit, std::vector<GameServerMessage::TaskInfo> changed);
// Returns whether these tasks are done. Those that the player no longer has count as done.
bool HasDone(const Player& player, const std::vector<int32_t>& taskIDs);
// Gives the player the rewards of these tasks. Tasks that aren't done are left out.
void Claim(Visit& visit, const std::vector<int32_t>& taskIDs);
// Returns whether a task asks the player to pay something, such as coins.
bool IsPaidFor(const Task& task);
// Returns whether all that the player did for `task` also counts for `next`, the task after it.
bool GoesOnCounting(const Task& task, const Task& next);
