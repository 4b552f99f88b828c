#pragma once

// There are six posts for which players fight each other every evening. hourOfPosts is the hour of
// the fights in Chinese time.
constexpr int eveningPosts = 6, hourOfPosts = 21;
constexpr int restAfterPostFight = 60;  // the pause between two challenges of a player
