#pragma once

#include <cstdint>

struct Player;

// Returns whether somebody is a censor for this player. Censors can mute others in the chat.
bool IsCensor(const Player& player, int32_t actorID);
