#pragma once

// The chat group of the players, as the store's SDK reaches it.
bool HasPlayersGroup();
// Joins it and tells the player. Where that isn't possible he gets its number to join by himself.
void JoinPlayersGroup();
