#pragma once

#include "protocol/task.h"
#include "sandbox/Visit.h"

struct Task;

// The tasks that a player has, under way or done. Visit::Count brings them on.
struct Tasks : wire::Message {
  std::vector<GameServerMessage::TaskInfo> all;
  // Tasks that begin anew while their last reward still waits. Each takes its place once that is
  // claimed.
  std::vector<GameServerMessage::TaskInfo> next;
  static const wire::Schema schema;
};

// Brings on the tasks that ask for the player's levels, riches and power. Returns them.
std::vector<GameServerMessage::TaskInfo> CountLevels(Visit& visit);
// Whether all of these tasks are done. One that the player no longer has was done: the next of its
// chain has taken its place.
bool HasDone(const Player& player, const std::vector<int32_t>& taskIDs);
// Gives the player the rewards of those tasks that are done.
void Claim(Visit& visit, const std::vector<int32_t>& taskIDs);
// Whether the task is done by handing over what it asks for.
bool IsPaidFor(const Task& task);
// Whether the next task of the chain begins with what this one has counted.
bool GoesOnCounting(const Task& task, const Task& next);
