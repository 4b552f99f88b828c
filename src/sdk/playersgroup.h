#pragma once

// Returns whether this build's players have a group in a chat program.
bool HasPlayersGroup();
// Joins the group or, if that isn't possible, copies the group's number.
void JoinPlayersGroup();
