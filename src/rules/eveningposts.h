#pragma once

// Every evening at 21:00 (Chinese time) players fight each other for six offices.
constexpr int eveningPosts = 6, hourOfPosts = 21;
constexpr int restAfterPostFight = 60;  // the pause between two challenges of a player
