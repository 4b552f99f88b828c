#pragma once

bool HasPlayersGroup();
// Joins the players' group in the chat program. If that fails, copies the group's number to the
// clipboard.
void JoinPlayersGroup();
