#pragma once

// Returns whether players of this build have a group of their own in a chat program.
bool HasPlayersGroup();
// Joins the group and shows a message. If that isn't possible, copies the group's number, so that
// the player can join by himself.
void JoinPlayersGroup();
