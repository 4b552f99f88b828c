#pragma once

#include "protocol/task.h"
#include "sandbox/Visit.h"

struct Task;

// The tasks that a player has, under way or done. Visit::Count brings them on.
struct Tasks : wire::Message {
  std::vector<GameServerMessage::TaskInfo> all;
  // Those that begin anew while their last reward still waits. Each takes its place once that is
  // claimed.
  std::vector<GameServerMessage::TaskInfo> next;
  static const wire::Schema schema;
};

// Brings on what waits for his levels, riches and power. Returns those tasks.
std::vector<GameServerMessage::TaskInfo> CountLevels(Visit& visit);
// All of them. A task that made room for the next of its chain was done.
bool HasDone(const Player& player, const std::vector<int32_t>& taskIDs);
// Gives him the rewards of those that are done.
void Claim(Visit& visit, const std::vector<int32_t>& taskIDs);
// Whoever has enough hands it over, and the task is done.
bool IsPaidFor(const Task& task);
// The next task of the chain begins with what the last one counted.
bool GoesOnCounting(const Task& task, const Task& next);
