#pragma once

#include <cstdint>

struct Player;

// Returns whether this id belongs to a censor, who can mute others in the chat.
bool IsCensor(const Player& player, int32_t actorID);
