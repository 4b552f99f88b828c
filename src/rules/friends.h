/*
 * Caps how many friends and blocked players a player can have.
 */
#pragma once

constexpr int mostFriends = 20, mostBlocked = 50;
