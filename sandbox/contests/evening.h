#pragma once

#include <cstdint>

struct Player;

// Returns whether somebody is a censor, who can mute other players and whose chat messages have a
// mark. Players win this office in fights in the evening. The server saves the censors separately
// for each real player, so the result depends on `player`.
bool IsCensor(const Player& player, int32_t actorID);
