#pragma once

#include <cstdint>

struct Player;

// Returns whether somebody holds one of the posts that are fought for in the evening. Their holders
// are censors: they can mute other players, and the chat marks their messages. Each player has his
// own list of holders, so it depends on `player`.
bool IsCensor(const Player& player, int32_t actorID);
