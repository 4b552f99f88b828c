#pragma once

// Every evening players fight each other for six offices. hourOfPosts is the hour of these fights
// in Chinese time.
constexpr int eveningPosts = 6, hourOfPosts = 21;
constexpr int restAfterPostFight = 60;  // the pause between two challenges of a player
