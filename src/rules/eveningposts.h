#pragma once

// The posts that are fought for in the evening, during this hour of China.
constexpr int eveningPosts = 6, hourOfPosts = 21;
constexpr int restAfterPostFight = 60;  // of the challenger, in seconds
