#pragma once

#include "protocol/task.h"
#include "sandbox/Visit.h"

struct Task;

// The player's tasks. Visit::Count adds to their progress.
struct Tasks : wire::Message {
  std::vector<GameServerMessage::TaskInfo> all;
  // Tasks that have started again, for example on a new day, before the player has claimed their
  // last reward. When he claims it, they move to `all`.
  std::vector<GameServerMessage::TaskInfo> next;
  static const wire::Schema schema;
};

// Updates the progress of tasks that ask for the player's levels, riches or power. Returns the
// tasks that have changed.
std::vector<GameServerMessage::TaskInfo> CountLevels(Visit& visit);
// Returns whether all of these tasks are done. A task that the player no longer has was done,
// because the next one of its chain has taken its place.
bool HasDone(const Player& player, const std::vector<int32_t>& taskIDs);
// Gives the player the rewards of these tasks. Tasks that aren't done are left out.
void Claim(Visit& visit, const std::vector<int32_t>& taskIDs);
// Some tasks ask the player to pay something, such as coins, instead of doing something. Returns
// whether this is one of them.
bool IsPaidFor(const Task& task);
// The tasks of a chain may count the same thing, for example defeated monsters. Returns whether the
// next one starts with the count of this one instead of 0.
bool GoesOnCounting(const Task& task, const Task& next);
