#pragma once

// The number of posts that are fought for each evening, and the hour of the fights in China.
constexpr int eveningPosts = 6, hourOfPosts = 21;
constexpr int restAfterPostFight = 60;  // seconds before the same player may challenge again
