#pragma once

// The players' group in a chat program. Returns whether this build has one.
bool HasPlayersGroup();
// Joins the group and tells the player. Where that isn't possible, copies the group's number so
// that he can join by himself.
void JoinPlayersGroup();
