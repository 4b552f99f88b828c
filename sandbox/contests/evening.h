#pragma once

#include <cstdint>

struct Player;

// Whoever holds a post of the evening is a censor: he may silence others, and his lines in the chat
// say so. The player himself, or one of the others as he knows them.
bool IsCensor(const Player& player, int32_t actorID);
