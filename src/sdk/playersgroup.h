/*
 * Offers the players' QQ group: one function tells whether there is one, the other opens it.
 */
#pragma once

bool HasPlayersGroup();
void JoinPlayersGroup();
