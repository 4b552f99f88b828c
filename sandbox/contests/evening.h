#pragma once

#include <cstdint>

struct Player;

// Whether somebody holds one of the evening's posts: the player himself, or one of the others as
// this player knows them. The holders are censors, who may silence others, and their lines in the
// chat say so.
bool IsCensor(const Player& player, int32_t actorID);
